import { formatAmount, roundMoney } from '../../../budget/money/money-format.ts'
import { joinWithAnd } from '../../../budget/names/joined-names.ts'
import { nameInAnswer } from '../../../budget/names/name-in-answer.ts'
import { moneyClaim } from '../../../budget/query/claims.ts'
import type { Worksheet } from '../../../budget/query/worksheet.ts'
import { readQuestionQuery } from '../../reader/read-question.ts'
import { runWorksheet } from '../../worksheet/run-worksheet.ts'
import type { Turn } from '../turn.ts'
import type { Answer } from '../turn-records.ts'
import { accountsIn, together } from './balance-follow-ups.ts'

/** "What is in checking, minus what I owe on the card?" A debt that is left out would raise what there is. */
export function lessDebt(turn: Turn): Answer | null {
  const { question, plan, last, context } = turn
  const { body = '', debt = '' } = taking.exec(question)?.groups ?? {}
  const owed = debt === '' ? null : readQuestionQuery(debtQuestion(debt), plan)
  const held = /[\p{L}\p{N}]/u.test(body.replace(opener, '')) ? readQuestionQuery(body, plan) : last?.query
  if (held?.metric !== 'balance' || owed?.metric !== 'balance') return null
  const debts = rowsOf(owed, turn).filter((row) => row.owed)
  const names = accountsIn(held, context.runQuery)
  // "The card, minus the loan" has nothing that a debt could be taken from.
  if (debts.length === 0 || rowsOf(held, turn).every((row) => row.owed)) return null
  if (!debts.every(({ label }) => names.includes(label))) return together(turn, [held, owed])
  const answer = runWorksheet(held, context.runQuery)
  const total = roundMoney(debts.reduce((sum, { amount }) => sum + Math.abs(amount), 0))
  const on = joinWithAnd(debts.map(({ label }) => nameInAnswer(label)))
  return {
    ...answer,
    text: `${answer.text} The ${formatAmount(total)} owed on ${on} is already taken off.`,
    claims: [...(answer.claims ?? []), moneyClaim(total, 'balance', { label: 'taken off' })],
    readAs: 'What are my balances?',
  }
}

const opener = /^\W*(?:(?:and|so|ok|okay|now|then|but)\b\W*)+/i
const taking =
  /^(?<body>.*?)[\s,]*\b(?:minus|less(?! than\b)|subtract(?:ing)?|deduct(?:ing)?|tak(?:e|ing) (?:off|away))\s+(?<debt>\S.*?)[\s?.!]*$/iu

/** "What I owe on the card" says it itself, "the card" does not. */
function debtQuestion(debt: string): string {
  return owing.test(debt)
    ? `How much do I owe ${debt.replace(owing, '')}?`
    : `What is my ${debt.replace(/^(?:my|our|the)\s+/i, '')} balance?`
}

const owing = /^.*?\bow(?:e|ed|ing)\b/i

function rowsOf(worksheet: Worksheet, { context }: Turn) {
  const answer = context.runQuery(worksheet)
  return answer.error === undefined ? answer.result.rows : []
}
