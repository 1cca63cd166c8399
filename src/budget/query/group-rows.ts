import { addMonths, monthEnd, monthOf, monthStart } from '../../bridge/days.ts'
import type { LedgerRow } from '../figures/ledger-rows.ts'
import { usualMonth } from '../figures/outlook.ts'
import { nameOfCategory } from '../figures/row-category.ts'
import { knownSpan, lacksBankRows, wholeMonths } from '../figures/whole-months.ts'
import { categoriesById } from '../ledger/category-list.ts'
import { formatMonthLabel } from '../money/day-labels.ts'
import { isSameAmount, roundMoney } from '../money/money-format.ts'
import { currentMonth, todayIso } from '../money/today.ts'
import { claimMetric, formatReceiptMoney, formatWorksheetMoney } from './claims.ts'
import { comparedSide } from './compared-side.ts'
import { addUpGroups, type Group, isEmpty, type MonthRows } from './measures.ts'
import { byLabel, bySize, pickNote, pickSlice, rowTotal, sortWord } from './order.ts'
import { periodRange } from './periods.ts'
import type { QueryBase, QueryResult, ResultRow } from './query-records.ts'
import { groupNouns, noteOf } from './sentence-words.ts'
import { countsRows, isOfAll, type Worksheet } from './worksheet.ts'

/** Sentences for the end of a result. `isFew` when only some of its groups were asked for. */
type Explain = (figures: { sum: number; whole: number; isFew: boolean }) => string[]

/**
 * The rows of a worksheet by month, category, merchant or account: listed, ranked, averaged or counted, for every metric
 * that goes over rows.
 */
export function runGroupQuery(
  worksheet: Worksheet,
  base: QueryBase,
  months: readonly MonthRows[],
  explain: Explain = () => [],
): QueryResult {
  const { rows: groups, whole } = groupRows(worksheet, months)
  const result = { ...base, empty: isEmpty(worksheet, months) }
  if (worksheet.aggregate === 'average') return { ...result, ...averageGroup(worksheet, groups, whole) }
  if (worksheet.aggregate !== 'total') return { ...result, ...rankedGroup(worksheet, groups, whole) }
  return { ...result, ...listGroups(worksheet, groups, whole, explain) }
}

type Findings = Omit<QueryResult, keyof QueryBase | 'empty'>

function averageGroup(worksheet: Worksheet, groups: ResultRow[], whole: number): Findings {
  const { rows, leftOut } = comparableGroups(worksheet, sinceFirstRow(worksheet, groups))
  const all = rowTotal(rows)
  const total = rows.length > 0 ? roundMoney(all / rows.length) : 0
  return {
    total,
    ...(!countsRows(worksheet) && { wholeTotal: whole, groups: { sum: all, count: rows.length } }),
    rows: sortGroups(rows, worksheet),
    coverage: noteOf([
      ...leftOut.map((words) => `${words} of the average.`),
      tellUsualMonth(worksheet, total, rows),
    ]),
  }
}

/** A tax refund makes an average month richer than a usual one is, and a deposit makes it dearer. */
function tellUsualMonth(
  worksheet: Worksheet,
  average: number,
  months: readonly ResultRow[],
): string | undefined {
  const { metric, groupBy } = worksheet
  const isOfLate = months.some(({ key }) => key === addMonths(currentMonth(), -1))
  if (groupBy !== 'month' || !isOfLate || countsRows(worksheet) || !isOfAll(worksheet)) return undefined
  const { income, spend, left } = usualMonth()
  // Incomes are much the same, and no two months cost the same.
  const usual = new Map([
    ['income', { value: income, apart: income / 100, words: 'brings' }],
    ['spend', { value: spend, apart: spend / 10, words: 'costs' }],
    ['net', { value: left, apart: income / 10, words: left < 0 ? 'lacks' : 'leaves' }],
  ]).get(metric)
  if (!usual || Math.abs(usual.value - average) < usual.apart) return undefined
  const told = formatReceiptMoney(usual.value, claimMetric(worksheet), { label: 'usual', rounded: true })
  return `Without what comes only now and then, a usual month now ${usual.words} about ${told}.`
}

/** Who took up climbing in March did not spend nothing on it for years; a time that was named counts in full. */
function sinceFirstRow({ groupBy, period, rows }: Worksheet, groups: ResultRow[]): ResultRow[] {
  const first = groups.findIndex(({ count }) => count > 0)
  if (first < 0) return []
  if (groupBy !== 'month') return groups.filter(({ count }) => count > 0)
  // A fee comes now and then, and the months before the first one had none.
  return period.kind === 'all' && rows !== 'fees' ? groups.slice(first) : groups
}

function rankedGroup(worksheet: Worksheet, groups: ResultRow[], whole: number): Findings {
  const { metric, aggregate, rank = 1 } = worksheet
  // A difference can lie below zero. Any other group without an amount is neither large nor small.
  const candidates = groups.filter(({ amount, count }) => (metric === 'net' ? count > 0 : amount > 0))
  const isSmallest = aggregate === 'min'
  const { rows, leftOut } = isSmallest
    ? comparableGroups(worksheet, candidates)
    : { rows: candidates, leftOut: [] }
  const none = isSmallest && metric !== 'net' ? monthsOfNone(worksheet, groups) : 0
  const direction = isSmallest ? 1 : -1
  const isMonthly = worksheet.groupBy === 'month'
  const ordered = (isMonthly ? rows : rows.toSorted(byLabel)).toSorted(
    (one, other) => direction * (one.amount - other.amount),
  )
  const found = ordered.at(rank - 1)
  const tied = ordered.filter((row) => found && row !== found && isSameAmount(row.amount, found.amount))
  return {
    total: found?.amount ?? 0,
    ...(tied.length > 0 && { tied }),
    ...(!countsRows(worksheet) && { wholeTotal: whole }),
    rows: found ? [found] : [],
    ...(!found && { beyond: ordered.length }),
    ...(none > 0 && { none }),
    coverage: noteOf(leftOut.map((words) => `${words}.`)),
  }
}

/** A month without an amount is not the smallest one; how many there are is told beside it. */
function monthsOfNone(worksheet: Worksheet, groups: ResultRow[]): number {
  if (worksheet.groupBy !== 'month') return 0
  const { rows } = comparableGroups(worksheet, sinceFirstRow(worksheet, groups))
  return rows.filter(({ amount }) => amount <= 0).length
}

function listGroups(worksheet: Worksheet, groups: ResultRow[], whole: number, explain: Explain): Findings {
  const { groupBy, metric, limit, ranked, pick } = worksheet
  const isMonthly = groupBy === 'month'
  const isCounted = countsRows(worksheet)
  // The months of the ledger are told as they are; elsewhere only purchases that were all returned leave a row of 0.
  const all = isMonthly || metric === 'spend' ? groups.filter(isListed(worksheet)) : groups.filter(hasAmount)

  const isCutShort = ranked || (!isMonthly && (metric === 'spend' || metric === 'count'))
  // "The next three" may reach past what was shown before.
  const most = pick && !pick.fromEnd && !ranked ? Math.max(limit, pick.start + pick.count) : limit
  const inSize = largestFirst(all, worksheet)
  if (isSmallestFirst(worksheet)) inSize.reverse()
  const listed = sortGroups(isCutShort ? inSize.slice(0, Math.max(1, most)) : all, worksheet)
  const rows = !pick ? listed : pickSlice(pick.byRank ? largestFirst(all, worksheet) : listed, pick)

  const { against, note } = comparedSide(worksheet)
  const total = { sum: rowTotal(all), shown: rowTotal(rows) }
  const isPart = rows.length < all.length
  const isChosen = isPart && (ranked === true || pick !== undefined)
  // By amount, a place among those listed is one among all of them.
  const isOfAll = pick?.byRank || (worksheet.sort === 'amount' && !pick?.fromEnd && !ranked)
  const picked = pick && pickNote(pick, isOfAll ? all.length : listed.length, worksheet)
  if (isCounted) {
    const largest = `The ${rows.length} ${groupNouns[groupBy][1]} with the ${isSmallestFirst(worksheet) ? 'fewest' : 'most'} are listed, out of ${all.length}.`
    return { total: whole, rows, against, coverage: noteOf([picked ?? (isPart && largest), note]) }
  }
  return {
    total: isChosen && !against ? total.shown : whole,
    wholeTotal: whole,
    groups: { sum: total.sum, count: all.length },
    rows,
    against,
    note: noteOf([
      picked,
      isPart && !isChosen && restNote(worksheet, rows.length, all.length, total.sum - total.shown),
      note,
      ...explain({ sum: total.sum, whole, isFew: isChosen }),
    ]),
    coverage: note,
  }
}

function restNote(worksheet: Worksheet, shown: number, count: number, rest: number): string {
  const others = count - shown === 1 ? 'other one is' : `other ${count - shown} add up to`
  const amount = formatWorksheetMoney(roundMoney(rest), worksheet, 'rest')
  return `The ${shown} ${isSmallestFirst(worksheet) ? 'smallest' : 'largest'} are listed; the ${others} ${amount}.`
}

function isSmallestFirst({ sort, sortAsc, ranked }: Worksheet): boolean {
  return sort === 'amount' && sortAsc === true && !ranked
}

/** A month without rows is no row of a person's spending, and one of the ledger's money in and out. */
function isListed({ metric }: Worksheet): (row: ResultRow) => boolean {
  return ({ count }) => count > 0 || (metric !== 'spend' && metric !== 'count')
}

function hasAmount({ amount }: ResultRow): boolean {
  return !isSameAmount(amount, 0)
}

/** Of two equal months the earlier one stands first. */
function largestFirst(rows: readonly ResultRow[], { groupBy }: Worksheet): ResultRow[] {
  if (groupBy !== 'month') return bySize(rows)
  return rows.toSorted((one, other) => Math.abs(other.amount) - Math.abs(one.amount))
}

function sortGroups(rows: readonly ResultRow[], worksheet: Worksheet): ResultRow[] {
  if (worksheet.groupBy !== 'month') {
    const sorted = worksheet.sort === 'name' ? rows.toSorted(byLabel) : bySize(rows)
    return worksheet.sortAsc ? sorted.reverse() : sorted
  }
  const inTime = rows.toSorted((one, other) => (one.key! < other.key! ? -1 : 1))
  const size = ({ amount }: ResultRow) => Math.abs(amount)
  switch (sortWord(worksheet)) {
    case 'oldest':
      return inTime
    case 'newest':
      return inTime.reverse()
    case 'biggest':
      return inTime.sort((one, other) => size(other) - size(one))
    case 'smallest':
      return inTime.sort((one, other) => size(one) - size(other))
  }
}

/**
 * The groups that can be set against each other. A month that the ledger knows in part looks cheap, so it stays out while
 * there is a whole one.
 */
function comparableGroups(
  worksheet: Worksheet,
  groups: ResultRow[],
): { rows: ResultRow[]; leftOut: string[] } {
  if (worksheet.groupBy !== 'month' || groups.length < 2) return { rows: groups, leftOut: [] }
  const reasons = new Map(groups.map((row) => [row, partOfMonth(row, worksheet)]))
  const whole = groups.filter((row) => reasons.get(row) === null)
  const finished = groups.filter(({ key }) => key !== currentMonth())
  const rows = [whole, finished, groups].find((some) => some.length > 0)!
  const leftOut = groups.filter((row) => !rows.includes(row)).map((row) => `${row.label}${reasons.get(row)}`)
  return { rows, leftOut }
}

/** How a sentence goes on to say why a month is not there in full; null when it is. */
function partOfMonth({ key }: ResultRow, { period }: Worksheet): string | null {
  const month = key!
  if (month === currentMonth()) return ' is still running and is left out'
  const { from, to } = periodRange(period)
  const isAskedWhole = from <= monthStart(month) && monthEnd(month) <= to
  if (!isAskedWhole) return ', only a part of which was asked for, is left out'
  if (wholeMonths(month, month).length > 0) return null
  if (lacksBankRows(month)) return ', whose bank transactions are missing, is left out'
  const span = knownSpan(todayIso())
  if (span && monthOf(span.first) === month) return ', where your ledger begins, is left out'
  return span && monthOf(span.last) === month ? ', where your ledger ends, is left out' : null
}

/** Every group of a worksheet with its figure, months in their order, and the figure of them all. */
function groupRows(worksheet: Worksheet, months: readonly MonthRows[]): { rows: ResultRow[]; whole: number } {
  switch (worksheet.groupBy) {
    case 'month': {
      const { groups, whole } = addUpGroups(worksheet, months, (_, month) => month)
      const found = new Map(groups.map((each) => [each.key, each]))
      const rows = months.map(({ month }) =>
        rowOf(found.get(month) ?? { key: month, amount: 0, count: 0 }, formatMonthLabel(month)),
      )
      return { rows, whole }
    }
    case 'category': {
      const { groups, whole } = categoryGroups(worksheet, months)
      return { rows: groups.map((group) => rowOf(group, nameOfCategory(group.key))), whole }
    }
    default: {
      const field = worksheet.groupBy === 'account' ? 'account' : 'display'
      const { groups, whole } = addUpGroups(worksheet, months, (row) => row[field])
      return { rows: groups.map((group) => rowOf(group, group.key)), whole }
    }
  }
}

function rowOf({ key, amount, count }: Group<string | number>, label: string): ResultRow {
  return { key: String(key), label, amount: roundMoney(amount), count }
}

/** By the groups of the category list; the categories themselves where all rows lie in one group, or they were named. */
function categoryGroups(
  worksheet: Worksheet,
  months: readonly MonthRows[],
): ReturnType<typeof addUpGroups<number>> {
  const { among } = worksheet
  if (among?.kind === 'category') {
    const isNamed = ({ category }: LedgerRow) => category !== null && among.names.includes(category.name)
    return addUpGroups(worksheet, months, (row) => (isNamed(row) ? leafOf(row) : topOf(row)))
  }
  const leaves = () => addUpGroups(worksheet, months, leafOf)
  if (worksheet.scope.kind === 'category') return leaves()
  const tops = addUpGroups(worksheet, months, topOf)
  if (tops.groups.filter(({ key }) => key !== notFiled).length !== 1) return tops
  const inside = leaves()
  return inside.groups.length > 1 ? inside : tops
}

const notFiled = 0

function leafOf({ category }: LedgerRow): number {
  return category?.id ?? notFiled
}

function topOf({ category }: LedgerRow): number {
  return category?.parentId ?? category?.id ?? notFiled
}

/** The largest category inside each group, for groups that hold more than one. */
export function largestLeaves(
  worksheet: Worksheet,
  months: readonly MonthRows[],
): Map<string, { label: string; amount: number }> {
  const categories = categoriesById()
  const { groups: leaves } = addUpGroups(worksheet, months, leafOf)
  const groups = Map.groupBy(
    leaves.filter(({ amount }) => amount > 0.005),
    ({ key }) => String(categories.get(key)?.parentId ?? key),
  )
  const largest = new Map<string, { label: string; amount: number }>()
  for (const [group, inside] of groups) {
    if (inside.length < 2) continue
    const { key, amount } = inside.toSorted(
      (one, other) => other.amount - one.amount || one.key - other.key,
    )[0]
    largest.set(group, { label: nameOfCategory(key), amount: roundMoney(amount) })
  }
  return largest
}
