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

function balanceQuestion(name: string): string {
  return `What is my ${name.replace(/^(?:my|our|the)\s+/i, '')} balance?`
}

/** "What is in checking, minus what I owe on the card?" A debt that is passed over would raise what there is. */
export function lessDebt(turn: Turn): Answer | null {
  const { question, plan, last } = turn
  const { body = '', all, debt } = taking.exec(question)?.groups ?? {}
  // "After subtracting everything I owe" names no account.
  const owed = debt ? balanceOf(debt, turn) : all ? readQuestionQuery('How much do I owe?', plan) : null
  // "And minus the card?" goes on from what was told.
  const held = /^\W*(?:(?:and|after)\W*)*$/i.test(body) ? last?.query : readQuestionQuery(body, plan)
  if (held?.metric !== 'balance' || !owed || rowsOf(owed, turn).some((row) => !row.owed)) return null
  return together([held, owed], turn)
}

const taking =
  /^(?<body>.*?)[\s,]*\b(?:minus|less(?! than\b)|subtracting|deducting) (?<all>(?:what|all|everything)(?: that)? (?:i|we)(?: still)? owe\b(?: on)?[\s,]*)?(?<debt>.*?)[\s?.!]*$/i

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
