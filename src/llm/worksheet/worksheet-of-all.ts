/*
 * Folds several answers into one worksheet, either by listing their things side by side or by
 * joining their periods. The newest answer lends everything that isn't combined, such as the
 * metric. Null comes back wherever one worksheet couldn't hold them all. Profit is built apart
 * from this, as a net sum over the merchants.
 */
import { addDays, addMonths, monthsFromTo } from '../../bridge/days.ts'
import { joinWithAnd } from '../../budget/names/joined-names.ts'
import { type Period, plainTotal, type Worksheet } from '../../budget/query/worksheet.ts'
import { periodOf, spanOfPeriod } from '../reader/time-spans.ts'
import { namedThings } from './alike-answers.ts'
import type { CombinedTurns } from './combine-turns.ts'

/** One worksheet that counts all the figures of several answers, and tells each by itself where it can; null where none does. */
export function worksheetOfAll({ figures, by }: CombinedTurns): Worksheet | null {
  const [newest] = figures
  // The biggest, the latest or a rate from each answer can't be added up into one figure.
  if (figures.some(({ aggregate, latest, asRate }) => aggregate !== 'total' || latest || asRate)) return null
  if (by === 'thing') return amongThings(newest, figures)
  return by === 'period' ? overPeriods(newest, figures) : null
}

/** What the shops of several answers brought in less what was spent at them. */
export function profitOf(figures: readonly Worksheet[]): Worksheet {
  // Scopes other than merchants drop out, and a shop found in two answers counts once. The period
  // is that of the first figure, so the list must not be empty.
  const shops = figures.flatMap(({ scope }) =>
    scope.kind === 'merchant' ? (scope.members ?? scope.name) : [],
  )
  const members = [...new Set(shops)]
  return plainTotal('net', { kind: 'merchant', name: joinWithAnd(members), members }, figures[0].period)
}

function amongThings(newest: Worksheet, figures: readonly Worksheet[]): Worksheet | null {
  const things = figures.map(namedThings)
  const [first] = things
  if (!first || things.some((thing) => thing?.kind !== first.kind)) return null
  const names = [...new Set(things.flatMap((thing) => thing!.names))]
  const { kind } = first
  const { scope, category, account, ...rest } = newest
  // "Groceries on my Visa" and "coffee on my Visa" share the card.
  const isScope = scope.kind === kind
  // For the two Visa questions the scope opens to all, the account stays Visa, and among holds
  // both categories. Had the newest category stayed as the scope, it would shut out the other one.
  return {
    ...rest,
    scope: isScope ? { kind: 'all' } : scope,
    ...(category !== undefined && (isScope || kind !== 'category') && { category }),
    ...(account !== undefined && (isScope || kind !== 'account') && { account }),
    among: { kind, names },
    groupBy: kind,
  }
}

function overPeriods(newest: Worksheet, figures: readonly Worksheet[]): Worksheet | null {
  const { among, ...rest } = newest
  if (figures.some((figure) => figure.among?.kind === 'month')) return null
  const kept = among ? { ...rest, among } : rest
  const months = figures.flatMap(({ period }) => (period.kind === 'month' ? [period.month] : [])).sort()
  if (months.length === figures.length) {
    const [from, to] = [months[0], months.at(-1)!]
    const isRun = monthsFromTo(from, to).length === months.length
    // A worksheet has one among: when it already lists things, it can't also list months with
    // gaps. March and May span 3 months but are 2, so among must name them to leave April out.
    if (!isRun && among) return null
    const period: Period = { kind: 'months', from, to }
    return {
      ...kept,
      period,
      ...(!isRun && { among: { kind: 'month', names: months } }),
      groupBy: 'month',
      sort: 'date',
    }
  }
  // Sorted by start, because joined only extends forward; one null on the way makes the whole
  // result null.
  const [first, ...others] = figures
    .map(({ period }) => period)
    .sort((one, other) => (startOf(one) < startOf(other) ? -1 : 1))
  const period = others.reduce<Period | null>(joined, first)
  return period && { ...kept, period }
}

function startOf(period: Period): string {
  return spanOfPeriod(period)?.from ?? ''
}

/** Two periods as one, when the second begins where the first ends. */
function joined(first: Period | null, second: Period): Period | null {
  const [start, end] = [first && spanOfPeriod(first), spanOfPeriod(second)]
  if (!start || !end || start.unit !== end.unit) return null
  // The 1st to 10th and the 11th to 20th become the 1st to 20th. A gap or an overlap gives null.
  const next = start.unit === 'day' ? addDays(start.to, 1) : addMonths(start.to, 1)
  return next === end.from ? periodOf({ ...start, to: end.to }) : null
}
