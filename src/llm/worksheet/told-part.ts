import { monthsFromTo } from '../../bridge/days.ts'
import { taxonomyParentOf } from '../../budget/names/taxonomy.ts'
import { onDay } from '../../budget/query/periods.ts'
import type { RunQuery } from '../../budget/query/query-records.ts'
import {
  isExtreme,
  isNamedMerchant,
  isOneRow,
  type Worksheet,
  withAllRows,
  withoutComparison,
} from '../../budget/query/worksheet.ts'
import { answeredRows } from './answered-rows.ts'
import { isPartOfList } from './apply-order.ts'
import { onAccount, withThing } from './with-thing.ts'

/**
 * What an answer told out of a longer list, and nothing else: the dearest month, the five biggest shops, the categories
 * over their plan, the shops whose charges repeat. Any other worksheet as it is.
 */
export function onlyTold(worksheet: Worksheet, runQuery: RunQuery): Worksheet {
  const { metric, groupBy, onlyOver } = worksheet
  const isPart = metric === 'recurring' || isExtreme(worksheet) || isPartOfList(worksheet) || onlyOver
  const kind = metric === 'recurring' ? 'merchant' : isPart || groupBy === 'account' ? groupBy : 'none'
  if (kind === 'none' || kind === 'transaction') return worksheet
  const rows = answeredRows(worksheet, runQuery)
  // "Which card?" is answered with one where all of it was on that, and else with a list.
  if (rows.length === 0 || (!isPart && rows.length > 1)) return worksheet
  const whole = withAllRows(withoutComparison(worksheet))
  // What repeats may be a loan, and paying that is no spending.
  const ofKind: Worksheet =
    metric === 'recurring' ? { ...whole, metric: 'outflow', period: { kind: 'all' } } : whole
  if (kind === 'month') return inMonths(ofKind, rows.map(({ key, label }) => key ?? label).toSorted())
  const [name, ...others] = rows.map(({ label }) => label)
  if (others.length > 0) return { ...ofKind, among: { kind, names: [name, ...others] } }
  const one: Worksheet = { ...ofKind, groupBy: 'none' }
  if (kind === 'account') return onAccount(one, name)
  return withThing(one, kind === 'merchant' ? { kind, name, members: [name] } : { kind, name })
}

/** The single purchase that an answer told, if it was one. */
export function toldRow(
  worksheet: Worksheet,
  runQuery: RunQuery,
): { day: string; merchant: string; amount: number } | null {
  if (!isOneRow(worksheet)) return null
  const row = answeredRows(worksheet, runQuery).at(0)
  const [, day, merchant] = /^(\d{4}-\d\d-\d\d) (.+)$/.exec(row?.label ?? '') ?? []
  return row && day ? { day, merchant, amount: Math.abs(row.amount) } : null
}

/** The worksheet of that purchase alone. It is known by its shop and its day, and where there were several, by its amount. */
export function rowAlone(worksheet: Worksheet, runQuery: RunQuery): Worksheet | null {
  const row = toldRow(worksheet, runQuery)
  if (!row) return null
  const { day, merchant, amount } = row
  const ofDay: Worksheet = {
    ...withAllRows(withoutComparison(worksheet)),
    ...{ latest: undefined, exclude: undefined, groupBy: 'transaction', period: onDay(day) },
  }
  const there = withThing(ofDay, { kind: 'merchant', name: merchant, members: [merchant] })
  const isAlone = answeredRows(there, runQuery).length === 1
  const bounds = { minAmount: amount, minInclusive: true, maxAmount: amount, maxInclusive: true } as const
  return { ...there, groupBy: 'none', ...(!isAlone && bounds) }
}

function inMonths(worksheet: Worksheet, months: string[]): Worksheet {
  const [from, to] = [months[0], months.at(-1)!]
  if (from === to) return { ...worksheet, groupBy: 'none', period: { kind: 'month', month: from } }
  const isRun = monthsFromTo(from, to).length === months.length
  return {
    ...worksheet,
    period: { kind: 'months', from, to },
    ...(!isRun && { among: { kind: 'month', names: months } }),
  }
}

/** The newest earlier answer of which the last one told a part. */
export function wholeOf(query: Worksheet, earlier: readonly Worksheet[]): Worksheet | null {
  const name = toldName(query)
  if (name === undefined) return null
  const isWider = ({ scope }: Worksheet) =>
    scope.kind === 'category' && query.scope.kind === 'category'
      ? taxonomyParentOf(name) === scope.name
      : scope.kind !== 'merchant'
  // Be it by their money or their number.
  const measureOf = ({ metric }: Worksheet) => (metric === 'count' ? 'spend' : metric)
  const isWhole = (other: Worksheet) =>
    measureOf(other) === measureOf(query) && toldName(other) !== name && isWider(other)
  return earlier.find(isWhole) ?? null
}

/** What an answer is about by name, if it is about one thing. */
export function toldName({ scope, category, account }: Worksheet): string | undefined {
  const isNamed = isNamedMerchant(scope) || scope.kind === 'category' || scope.kind === 'account'
  return isNamed ? scope.name : (category ?? account)
}
