import { formatAmount, roundMoney } from '../../../budget/money/money-format.ts'
import { joinWithAnd } from '../../../budget/names/joined-names.ts'
import { nameInAnswer } from '../../../budget/names/name-in-answer.ts'
import { moneyClaim } from '../../../budget/query/claims.ts'
import type { ResultRow } from '../../../budget/query/query-records.ts'
import type { Worksheet } from '../../../budget/query/worksheet.ts'
import { readQuestionQuery } from '../../reader/read-question.ts'
import { checkReading } from '../../worksheet/reading-check.ts'
import { runWorksheet } from '../../worksheet/run-worksheet.ts'
import type { Turn } from '../turn.ts'
import type { Answer } from '../turn-records.ts'

/** The accounts that an answer told. */
export function accountsIn(worksheet: Worksheet, turn: Turn): string[] {
  return rowsOf(worksheet, turn).map(({ label }) => label)
}

function rowsOf(worksheet: Worksheet, { context }: Turn): readonly ResultRow[] {
  const answer = context.runQuery(worksheet)
  return answer.error === undefined ? answer.result.rows : []
}

/** "What is in checking, minus what I owe on the card?" A debt that is left out would raise what there is. */
export function lessDebt(turn: Turn): Answer | null {
  const { question, plan, last, context } = turn
  const { body = '', debt = '' } = taking.exec(question)?.groups ?? {}
  const owed = debt === '' ? null : readQuestionQuery(debtQuestion(debt), plan)
  const from = body.replace(opener, '')
  // "Savings minus the cards" names the account alone.
  const held = /[\p{L}\p{N}]/u.test(from)
    ? (balanceOf(from, turn) ?? readQuestionQuery(body, plan))
    : last?.query
  if (held?.metric !== 'balance' || owed?.metric !== 'balance') return null
  const debts = rowsOf(owed, turn).filter((row) => row.owed)
  const rows = rowsOf(held, turn)
  // "The card, minus the loan" has nothing that a debt could be taken from.
  if (debts.length === 0 || rows.every((row) => row.owed)) return null
  if (!debts.every((debt) => rows.some(({ label }) => label === debt.label)))
    return together([held, owed], turn)
  const answer = runWorksheet(held, context.runQuery)
  const total = roundMoney(debts.reduce((sum, { amount }) => sum + Math.abs(amount), 0))
  const on = joinWithAnd(debts.map(({ label }) => nameInAnswer(label)))
  return {
    ...answer,
    text: `${answer.text} The ${formatAmount(total)} owed on ${on} is already taken off.`,
    claims: [moneyClaim(total, 'balance', { label: 'taken off' })],
    readAs: '',
  }
}

const opener = /^\W*(?:(?:and|so|ok|okay|now|then|but)\b\W*)+/i
const taking =
  /^(?<body>.*?)[\s,]*\b(?:minus|less(?! than\b)|subtract(?:ing)?|deduct(?:ing)?|tak(?:e|ing) (?:off|away))\s+(?<debt>\S.*?)[\s?.!]*$/iu

/** "What I owe on the card" says it itself, "the card" does not. */
function debtQuestion(debt: string): string {
  return owing.test(debt) ? `How much do I owe ${debt.replace(owing, '')}?` : balanceQuestion(debt)
}

const owing = /^.*?\bow(?:e|ed|ing)\b/i

function balanceQuestion(name: string): string {
  return `What is my ${name.replace(/^(?:my|our|the)\s+/i, '')} balance?`
}

/** "Plus the car loan" behind a balance */
export function moreAccounts(turn: Turn): Answer | null {
  const [, phrase] = adding.exec(turn.question) ?? addingToo.exec(turn.question) ?? []
  const worksheet = phrase === undefined ? null : balanceOf(phrase, turn)
  return worksheet && together([turn.last!.query!, worksheet], turn)
}

const adding =
  /^\s*(?:(?:and|ok|okay|now|then|so)\s+)*(?:plus|add|adding|including|include|with|along with|together with|and also|on top of (?:that|it))\s+(?:in\s+)?(\S.*?)(?:\s+(?:too|as well|in|to (?:it|that)))?[\s?.!]*$/i

const addingToo = /^\s*(?:and\s+)?(\S.*?)[\s,]+(?:too|as well|on top|included)[\s?.!]*$/i

/** The balance of the accounts that a phrase names, and of nothing else. */
function balanceOf(phrase: string, { plan }: Turn): Worksheet | null {
  const question = balanceQuestion(phrase)
  const worksheet = readQuestionQuery(question, plan)
  if (worksheet?.metric !== 'balance' || worksheet.pick || worksheet.ranked) return null
  const { scope, accountKind, account, among } = worksheet
  const isNarrow = scope.kind === 'account' || accountKind || account || among?.kind === 'account'
  return isNarrow && checkReading(question, worksheet, plan).length === 0 ? worksheet : null
}

/** The accounts of several balances in one. */
function together(worksheets: readonly Worksheet[], turn: Turn): Answer | null {
  const names = new Set(worksheets.flatMap((each) => accountsIn(each, turn)))
  if (names.size < 2) return null
  const { scope, account, accountKind, pick, ranked, ...rest } = worksheets[0]
  const worksheet: Worksheet = {
    ...rest,
    scope: { kind: 'all' },
    groupBy: 'none',
    among: { kind: 'account', names: [...names] },
  }
  return { ...runWorksheet(worksheet, turn.context.runQuery), readAs: '' }
}
