import { previousPeriod } from '../../budget/query/periods.ts'
import type { RunQuery } from '../../budget/query/query-records.ts'
import { type Among, isExtreme, type Worksheet, withoutComparison } from '../../budget/query/worksheet.ts'
import { changedFields, worksheetFieldRoles } from '../../budget/query/worksheet-fields.ts'
import type { ChatTurn } from '../turn/turn-records.ts'
import { answeredRows } from './answered-rows.ts'
import { onlyTold, rowAlone } from './told-part.ts'

/** An earlier answer as a follow-up on several of them sees it. */
export type ToldAnswer = {
  /** What it came to in all, however it was listed; null where it holds no one figure. */
  whole: Worksheet | null
  /** The figures that it set side by side, when it did. */
  parts: readonly Worksheet[]
  /** Its rows are what "them" and "the most expensive" mean. */
  isList: boolean
}

/** The answers with a figure, the newest first. */
export function toldAnswers(history: readonly ChatTurn[], runQuery: RunQuery): ToldAnswer[] {
  return history.toReversed().flatMap(({ state }) => {
    if (!state || state.declined) return []
    const { query, combined } = state
    if (!query && !combined) return []
    const parts = combined ?? (query ? partsOf(query, runQuery) : [])
    return {
      ...{ whole: query ? (singleRow(query, runQuery) ?? figureOf(query)) : null, parts },
      isList: parts.length === 0 && query !== undefined && listsRows(query),
    }
  })
}

/** The newest paycheck, or the one before it, and the dearest month. The biggest purchase stays one of all that there are. */
function singleRow(worksheet: Worksheet, runQuery: RunQuery): Worksheet | null {
  const { latest, pick, groupBy } = worksheet
  if (groupBy === 'month' && isExtreme(worksheet)) return onlyTold(worksheet, runQuery)
  return latest || pick?.count === 1 ? rowAlone(worksheet, runQuery) : null
}

function listsRows({ groupBy, pick, aggregate }: Worksheet): boolean {
  return aggregate === 'total' && (groupBy !== 'none' || pick !== undefined)
}

function figureOf(worksheet: Worksheet): Worksheet | null {
  const { pick, ranked, newMerchants, share, onlyOver, aggregate, latest } = worksheet
  if (pick || ranked || newMerchants || share || onlyOver) return null
  const figure = {
    ...withoutComparison(worksheet),
    sortAsc: undefined,
    reading: undefined,
    framing: undefined,
  }
  return aggregate === 'total' && !latest ? { ...figure, groupBy: 'none', limit: 10 } : figure
}

const mostParts = 6

/** Two times that were compared, or names that were counted one by one. */
function partsOf(worksheet: Worksheet, runQuery: RunQuery): Worksheet[] {
  const { metric, compare, compareWith, compareMonths, period, among } = worksheet
  // "Is my paycheck more than last year?" sets one row against another.
  const row = compareWith && worksheet.pick ? rowAlone(worksheet, runQuery) : null
  const figure = row && row.minAmount === undefined ? row : figureOf(worksheet)
  if (figure?.aggregate !== 'total') return []
  if (compare === 'previous' && !compareMonths?.length && among?.kind !== 'month') {
    const other = compareWith ?? previousPeriod(period)
    return other ? [figure, { ...figure, period: other }] : []
  }
  return metric === 'balance' && !among ? twoAccounts(figure, runQuery) : eachNamed(figure, among)
}

/** The accounts of a balance that has no more than two: "which one is higher?" */
export function twoAccounts(balance: Worksheet, runQuery: RunQuery): Worksheet[] {
  const names = answeredRows({ ...balance, groupBy: 'account' }, runQuery).map(({ label }) => label)
  return names.length === 2 ? each(balance, 'account', names) : []
}

/** A figure of several shops, accounts or categories as one of each. */
export function eachNamed(figure: Worksheet, among = figure.among): Worksheet[] {
  return among && among.kind !== 'month' ? each(figure, among.kind, among.names) : []
}

function each(figure: Worksheet, kind: Among['kind'], names: readonly string[]): Worksheet[] {
  if (names.length < 2 || names.length > mostParts) return []
  return names.map((name) => ({ ...figure, among: { kind, names: [name] } }))
}

/** Whether two worksheets come to the same figure by the same rows. */
export function isSameFigure(one: Worksheet, other: Worksheet): boolean {
  return differences(one, other).length === 0
}

function differences(one: Worksheet, other: Worksheet): (keyof Worksheet)[] {
  return changedFields(one, other).filter((field) => worksheetFieldRoles[field] !== 'presentation')
}

/** The one thing in which two worksheets differ: when, or who and what they are about. Null where it is more. */
export function onlyDifference(one: Worksheet, other: Worksheet): 'period' | 'thing' | null {
  const changed = differences(one, other)
  if (changed.length === 0) return null
  const namesMonths = [one, other].some(({ among }) => among?.kind === 'month')
  if (changed.every((field) => field === 'period' || (field === 'among' && namesMonths))) return 'period'
  // Supermarkets are groceries without the bakery, and still another thing than restaurants.
  const isThing = (field: keyof Worksheet) =>
    thingFields.has(field) || (field === 'exclude' && changed.length > 1)
  return changed.every(isThing) && !namesMonths ? 'thing' : null
}

const thingFields: ReadonlySet<keyof Worksheet> = new Set([
  'scope',
  'category',
  'account',
  'among',
  'accountKind',
] as const)

/** The names that a worksheet counts one by one, or the one that it is about. */
export function namedThings(
  worksheet: Worksheet,
): { kind: 'merchant' | 'category' | 'account'; names: string[] } | null {
  const { scope, among, category, account, accountKind } = worksheet
  if (among && among.kind !== 'month') return { kind: among.kind, names: among.names }
  if (scope.kind === 'merchant') {
    return scope.keyword
      ? null
      : { kind: 'merchant', names: scope.members?.length ? scope.members : [scope.name] }
  }
  if (scope.kind !== 'all') return { kind: scope.kind, names: [scope.name] }
  if (accountKind) return null
  if (category) return { kind: 'category', names: [category] }
  return account ? { kind: 'account', names: [account] } : null
}
