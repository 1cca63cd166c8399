import type { Receipt, RunQuery } from '../../budget/query/query-records.ts'
import type { Worksheet } from '../../budget/query/worksheet.ts'
import type { PlanContext } from '../../payloads/plan-context.ts'
import { merchantNames } from '../reader/ledger-names.ts'
import { transpositionDistance } from '../reader/letter-distance.ts'
import { plainKey } from '../reader/name-forms.ts'

/** Up to three names of the ledger that one which it lacks may mean; `nearest` was found by other means. */
export function nearNames(typed: string, plan: PlanContext, nearest: string | null = null): string[] {
  const asked = wordsOf(typed).filter((word) => !smallWords.has(word))
  const last = nearest === null ? [] : [nearest]
  if (asked.length === 0) return last
  const names = new Map<string, string>()
  const add = (name: string) => names.has(plainKey(name)) || names.set(plainKey(name), name)
  for (const name of plan.categories) if (isNear(asked, name)) add(name)
  for (const { display } of merchantNames(plan).all) if (isNear(asked, display)) add(display)
  for (const name of last) add(name)
  return [...names.values()].slice(0, 3)
}

const smallWords = new Set('the and for from with our'.split(' '))

function wordsOf(text: string): string[] {
  return plainKey(text)
    .split(' ')
    .filter((word) => word.length > 2 || /[^\p{ASCII}]/u.test(word))
}

function isNear(asked: readonly string[], name: string): boolean {
  const words = wordsOf(name)
  if (words.length === 0) return false
  return (
    asked.every((word) => words.some((other) => isNearWord(word, other))) ||
    words.every((word) => asked.includes(word))
  )
}

function isNearWord(asked: string, word: string): boolean {
  if (asked === word) return true
  if (asked.length > 3 && word.startsWith(asked)) return true
  if (asked.length < 5) return false
  if (word.length > 3 && asked.startsWith(word)) return true
  if (beginsAlike(asked, word)) return true
  const slips = asked.length > 7 ? 2 : 1
  if (word.length < 5 || Math.abs(word.length - asked.length) > slips) return false
  return transpositionDistance(asked, word) <= slips
}

/** "Starbux" sounds like "Starbucks", and is three letters away from it. */
function beginsAlike(asked: string, word: string): boolean {
  const differs = [...asked].findIndex((letter, at) => letter !== word[at])
  return differs >= 5 && differs * 3 >= Math.max(asked.length, word.length) * 2
}

/** Whether a worksheet comes to anything: nobody is offered an empty answer. */
export function worksheetHasFigures(worksheet: Worksheet, runQuery: RunQuery): boolean {
  const answer = runQuery(worksheet)
  if (answer.error !== undefined) return false
  const { empty, otherKind, against } = answer.result
  return !(empty || otherKind) || Math.abs(against?.total ?? 0) >= half
}

/** Half a cent: stored amounts are binary fractions. */
const half = 0.005

/**
 * Whether the worksheet of a near name still answers all else that the question named. What it has lost is put back: when
 * that changes its figures, the near name answers another question.
 */
export function nearKeepsNamed(
  answered: Worksheet,
  near: Worksheet,
  nearName: string,
  runQuery: RunQuery,
): boolean {
  if (namesOf(answered).length === 0) return true
  if (!namesOf(near).some((name) => plainKey(name) === plainKey(nearName))) return false
  const merged = withNamesOf(near, answered)
  if (merged === near) return true
  const nearResult = resultOf(near, runQuery)
  if (!nearResult) return true
  const mergedResult = merged && resultOf(merged, runQuery)
  if (!mergedResult || mergedResult.empty || mergedResult.otherKind) return false
  if (isSameFigure(mergedResult, nearResult)) return true
  const answeredResult = resultOf(answered, runQuery)
  return answeredResult !== null && isSameFigure(mergedResult, answeredResult)
}

function namesOf({ scope, category, account, among }: Worksheet): string[] {
  return [
    ...(scope.kind === 'all' || (scope.kind === 'merchant' && scope.keyword)
      ? []
      : [scope.name, ...(scope.kind === 'merchant' ? (scope.members ?? []) : [])]),
    ...(category ? [category] : []),
    ...(account ? [account] : []),
    ...(among && among.kind !== 'month' ? among.names : []),
  ]
}

/** `near` with the names of `answered` that it lacks; itself when it has them all, null when both cannot stand together. */
function withNamesOf(near: Worksheet, answered: Worksheet): Worksheet | null {
  const { scope, category, account, among } = answered
  let merged: Worksheet | null = near
  if (scope.kind === 'category') merged = withConstraint(merged, 'category', scope.name)
  merged = merged && withConstraint(merged, 'category', category)
  if (scope.kind === 'account') merged = merged && withConstraint(merged, 'account', scope.name)
  merged = merged && withConstraint(merged, 'account', account)
  if (scope.kind === 'merchant' && !scope.keyword) merged = merged && withMerchant(merged, scope)
  if (!merged || !among || among.kind === 'month' || among.names.length === 0) return merged
  if (!merged.among) return { ...merged, among }
  const key = ({ kind, names }: NonNullable<Worksheet['among']>) => JSON.stringify([kind, names.toSorted()])
  return key(merged.among) === key(among) ? merged : null
}

function withConstraint(
  worksheet: Worksheet,
  field: 'category' | 'account',
  name?: string,
): Worksheet | null {
  const { scope } = worksheet
  const has = (other?: string) =>
    name === undefined || (other !== undefined && plainKey(other) === plainKey(name))
  if (has(worksheet[field]) || (scope.kind === field && has(scope.name))) return worksheet
  return worksheet[field] ? null : { ...worksheet, [field]: name }
}

function withMerchant(
  worksheet: Worksheet,
  merchant: Worksheet['scope'] & { kind: 'merchant' },
): Worksheet | null {
  const { scope } = worksheet
  if (scope.kind === 'all') return { ...worksheet, scope: merchant }
  if (scope.kind === 'merchant') return plainKey(scope.name) === plainKey(merchant.name) ? worksheet : null
  return worksheet[scope.kind] ? null : { ...worksheet, scope: merchant, [scope.kind]: scope.name }
}

function resultOf(worksheet: Worksheet, runQuery: RunQuery): Receipt | null {
  const answer = runQuery(worksheet)
  return answer.error === undefined ? answer.result : null
}

function isSameFigure(one: Receipt, other: Receipt): boolean {
  const isSame = (amount: number, second: number) => Math.abs(amount - second) < half
  return (
    one.empty === other.empty &&
    isSame(one.total, other.total) &&
    one.rows.length === other.rows.length &&
    one.rows.every(
      ({ amount, count }, at) => isSame(amount, other.rows[at].amount) && count === other.rows[at].count,
    )
  )
}
