import { formatMonthLabel } from '../../budget/money/day-labels.ts'
import type { ChatTurnContext } from './turn-records.ts'

/** Questions to begin with, for who asked something that the chat could not read. */
export function starters(context: ChatTurnContext): string[] {
  if (context.ledgerFacts().transactions === 0) {
    return ['What can you do?', 'Is my data really staying on this machine?']
  }
  const month = formatMonthLabel(context.planContext().screenMonth)
  return [`What did I spend the most on in ${month}?`, `How much did I spend in ${month}?`]
}
