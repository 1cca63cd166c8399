import { formatMonthLabel } from '../../../budget/money/day-labels.ts'
import { noFigure } from '../../worksheet/run-worksheet.ts'
import { starters } from '../starters.ts'
import type { Stage, Turn } from '../turn.ts'
import type { Answer } from '../turn-records.ts'

/** Always answers: without a figure, and with what to ask instead. */
export const nothingRead: Stage = { name: 'nothingRead', steps: [emptyLedger, whatToAsk] }

function emptyLedger({ context }: Turn): Answer | null {
  if (context.ledgerFacts().transactions > 0) return null
  return askAgain(
    'There is nothing in your ledger yet, so there is nothing to look up. Import a file from your bank, and ask again.',
  )
}

function whatToAsk({ context, plan, last, history }: Turn): Answer {
  const before = history.findLast(({ role }) => role === 'assistant')?.text
  const example = `"Largest purchases in ${formatMonthLabel(plan.screenMonth)}"`
  const wholeQuestion = `I did not understand that. Please ask it as a whole question, with what it is about and when: ${example}, for example.`
  const anyQuestion = `I did not understand that. I can look up what you spent, what came in, your plan, your subscriptions and your balances, and change nothing. Say what you want to know and for when: ${example}, for example.`
  const text = last?.query ? wholeQuestion : anyQuestion
  // Who reads the same again has not been heard.
  if (before !== wholeQuestion && before !== anyQuestion) return askAgain(text)
  const questions = starters(context).map((question) => `"${question}"`)
  return askAgain(`I did not understand that either. I do understand ${questions.join(' and ')}`)
}

function askAgain(text: string): Answer {
  return { path: 'clarify', text, state: noFigure }
}
