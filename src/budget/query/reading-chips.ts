/*
 * Describes a worksheet as a row of short labels, so that a reader can see how a question was
 * understood. `readingChips` asks one helper for each aspect, and a helper gives null or an empty
 * string when its aspect has nothing to add. The helpers read the worksheet alone and never its
 * result. They therefore depend on the same precedence among fields being kept here as where the
 * worksheet is answered, for instance a list of months standing before the period.
 */
import { formatMonthLabel } from '../money/day-labels.ts'
import { formatAmount } from '../money/money-format.ts'
import { sortWord } from './order.ts'
import { periodRange } from './periods.ts'
import { isNamedKind } from './result-words.ts'
import { measureWord, rowNouns } from './row-nouns.ts'
import { capitalizeFirst, ordinalWord } from './sentence-words.ts'
import {
  type AskedAccountKind,
  hasGroups,
  isExtreme,
  isKeyword,
  isPlan,
  type Metric,
  type Period,
  type Pick,
  type Worksheet,
} from './worksheet.ts'

/** What a worksheet counts, in short labels: always its measure, whom it is about and when, then what else is set. */
export function readingChips(worksheet: Worksheet): { key: string; label: string }[] {
  // The order of these properties is the order of the chips, and their names become the keys.
  const labels = {
    measure: measureLabel(worksheet),
    scope: scopeLabel(worksheet),
    period: periodChipLabel(worksheet.period, worksheet.among),
    grouping: groupingLabel(worksheet),
    compare: compareLabel(worksheet),
    exclusions: exclusionsLabel(worksheet),
    share: shareLabel(worksheet),
    threshold: thresholdLabel(worksheet),
    order: orderLabel(worksheet),
    position: positionLabel(worksheet),
  }
  // Drops null and empty labels alike, which is why the helpers may return either.
  return Object.entries(labels).flatMap(([key, label]) => (label ? [{ key, label }] : []))
}

/** The same in one line, for a sentence. */
export function chipLine(worksheet: Worksheet): string {
  return readingChips(worksheet)
    .map(({ label }) => label)
    .join(' · ')
}

/** The time of a worksheet, by its months where it names them. */
function periodChipLabel(period: Period, among?: Worksheet['among']): string {
  // Named months replace the period altogether, as they need not follow one another: they are
  // joined with a plus and not told as a run.
  if (among?.kind === 'month' && among.names.length > 0) return monthsLabel(among.names)
  if (period.kind === 'month') return formatMonthLabel(period.month)
  if (period.kind === 'months') return `${formatMonthLabel(period.from)} to ${formatMonthLabel(period.to)}`
  return period.kind === 'range' ? periodRange(period).label : 'All time'
}

/**
 * Typed over every metric, so a new metric does not compile until it has a label here.
 */
const metricChipLabels: Record<Metric, string> = {
  spend: 'Spending',
  income: 'Money in',
  outflow: 'Money out',
  net: 'Money in minus money out',
  count: 'Count of transactions',
  any: 'Every transaction',
  credit: 'Credits',
  debit: 'Debits',
  planned: 'Planned',
  remaining: 'Left of the plan',
  balance: 'Balances',
  recurring: 'Repeating charges',
}

const accountKindChipLabels: Record<AskedAccountKind, string> = {
  checking: 'Checking accounts',
  savings: 'Savings accounts',
  credit: 'Credit cards',
  loan: 'Loans',
  investment: 'Investment accounts',
  cash: 'Cash accounts',
  debt: 'Debts',
}

function measureLabel(worksheet: Worksheet): string {
  const { metric, asRate, yearly, latest, onlyOver, withoutBills } = worksheet
  // Null when the worksheet names no kind of rows; the wording below then falls back to the
  // metric's own label.
  const rowsOfKind = isNamedKind(worksheet) ? rowNouns(worksheet)[1] : null
  // `asCount` matters only for a total. With an average or an extreme the label stays that of the
  // money.
  const isCount = metric === 'count' || (worksheet.asCount === true && worksheet.aggregate === 'total')
  // The first match wins: a count, then a savings rate, then a named kind of rows, then
  // subscriptions, and the plain metric last. A count of income without a named kind reads "Count
  // of deposits".
  const name = isCount
    ? `Count of ${rowsOfKind ?? countedRows[metric] ?? 'transactions'}`
    : asRate && metric === 'net'
      ? 'Savings rate'
      : rowsOfKind
        ? capitalizeFirst(measureWord(worksheet))
        : withoutBills
          ? 'Subscriptions'
          : metricChipLabels[metric]
  // A listing of single transactions gets a mark for three of the metrics, so "Spending (rows)"
  // can be told from the sum "Spending". Counts and named kinds are left out.
  const listsRows =
    !isCount && !rowsOfKind && worksheet.groupBy === 'transaction' && worksheet.aggregate === 'total'
  const mark = listsRows && ['spend', 'outflow', 'debit'].includes(metric) ? ' (rows)' : ''
  const parts = [
    name + mark,
    aggregatePart(worksheet),
    yearly && 'as a yearly rate',
    latest && `${ordinalWord(worksheet.rank)}latest ${metric === 'income' ? 'payment' : 'charge'}`,
    onlyOver && 'only past its target',
  ]
  return parts.filter(Boolean).join(', ')
}

/**
 * Partial on purpose of its use: a metric that is missing here is counted as "transactions".
 */
const countedRows: Partial<Record<Metric, string>> = {
  income: 'deposits',
  debit: 'debits',
  credit: 'credits',
}

/**
 * A total is the plain case and adds nothing to the measure.
 */
function aggregatePart(worksheet: Worksheet): string | null {
  const { aggregate, groupBy, rank = 1 } = worksheet
  if (aggregate === 'total') return null
  if (aggregate === 'average') {
    // A plan is averaged over its categories whatever the grouping says; otherwise the group
    // counts, and without groups the single transaction.
    const group = isPlan(worksheet) ? 'category' : hasGroups(worksheet) ? groupBy : 'transaction'
    return `average per ${group}`
  }
  // No space stands between the two words, so `ordinalWord` has to bring its own.
  return `${ordinalWord(rank)}${aggregate === 'max' ? 'biggest' : 'smallest'}`
}

function scopeLabel(worksheet: Worksheet): string {
  const { scope, category, account, among, accountKind, newMerchants, rows } = worksheet
  // "Fee" has been said, the "late" of late fees has not.
  const isNamed = scope.kind !== 'all' && (!isKeyword(scope) || rows !== undefined)
  // Months in `among` are skipped because the period chip shows them. For a named merchant, new
  // merchants turn into "first charge", since only that merchant is meant.
  const names = [
    isNamed && scope.name,
    category,
    account,
    among && among.kind !== 'month' && among.names.join(', '),
    accountKind && accountKindChipLabels[accountKind],
    newMerchants && (isNamed && scope.kind === 'merchant' ? 'first charge' : 'New merchants'),
  ]
  // The fallback keeps this chip from ever being empty.
  return names.filter(Boolean).join(' · ') || 'All accounts'
}

function groupingLabel(worksheet: Worksheet): string | null {
  return hasGroups(worksheet) ? `by ${worksheet.groupBy}` : null
}

function compareLabel({ compare, compareWith, compareMonths }: Worksheet): string | null {
  if (compare === 'average') return 'vs the average month'
  if (compare === 'plan') return 'vs the plan'
  if (compare === 'none') return null
  // Named months go before `compareWith`, and the general wording is used only when neither is
  // set.
  if (compareMonths?.length) return `vs ${monthsLabel(compareMonths)}`
  return `vs ${compareWith ? periodChipLabel(compareWith) : 'the month before'}`
}

function exclusionsLabel({ exclude = [] }: Worksheet): string | null {
  const labels = exclude.map(({ label }) => label)
  if (labels.length === 0) return null
  // Two exclusions read "leaves out A and B"; three read "leaves out 3 things: A, B, C".
  return labels.length < 3
    ? `leaves out ${labels.join(' and ')}`
    : `leaves out ${labels.length} things: ${labels.join(', ')}`
}

function shareLabel({ share }: Worksheet): string | null {
  if (!share?.parts.length) return null
  // A part is called by its scope, unless that is missing or covers everything; then its category
  // or its account is used.
  const names = share.parts.map(({ scope, category, account }) =>
    scope && scope.kind !== 'all' ? scope.name : (category ?? account),
  )
  return `share ${names.filter(Boolean).join(' + ')}`.trim()
}

function thresholdLabel({ minAmount, maxAmount, minInclusive, maxInclusive }: Worksheet): string {
  // Compared with undefined, so a bound of 0 still shows. With both bounds set the label reads
  // like "at least X and under Y"; with none it is empty and gets no chip.
  const bounds = [
    minAmount !== undefined && `${minInclusive ? 'at least' : 'over'} ${formatAmount(minAmount)}`,
    maxAmount !== undefined && `${maxInclusive ? 'at most' : 'under'} ${formatAmount(maxAmount)}`,
  ]
  return bounds.filter(Boolean).join(' and ')
}

function orderLabel(worksheet: Worksheet): string | null {
  const { groupBy, sort, sortAsc } = worksheet
  // Months running from the oldest on need no chip, nor does a single extreme month, where there
  // is no order to show.
  if (groupBy === 'month') {
    const word = sortWord(worksheet)
    return word === 'oldest' || isExtreme(worksheet) ? null : `${word} first`
  }
  if (sort === 'name') return sortAsc ? 'by name, Z to A' : 'by name, A to Z'
  // Without a chosen direction nothing is said about dates or amounts. Names are handled before
  // this check, so sorting by name always gets its chip.
  if (sortAsc === undefined) return null
  if (sort === 'date') return sortAsc ? 'oldest first' : 'newest first'
  return sortAsc ? 'smallest first' : 'biggest first'
}

function positionLabel({ pick, ranked, limit }: Worksheet): string | null {
  // A pick hides the ranking, because it already says which rows are shown.
  return pick ? pickLabel(pick) : ranked ? `top ${limit}` : null
}

function pickLabel({ start, count, fromEnd, byRank }: Pick): string {
  // Counted from the end, neither `start` nor `byRank` plays a part in the label.
  if (fromEnd) return count === 1 ? 'the last one' : `the last ${count}`
  // `start` counts from 0 and the label from 1: a start of 3 with a count of 2 gives "rows 4 to
  // 5".
  const rows = count === 1 ? `row ${start + 1}` : `rows ${start + 1} to ${start + count}`
  return byRank ? `${rows} by size` : rows
}

function monthsLabel(months: readonly string[]): string {
  // Sorted before they are formatted, since the labels would fall into alphabetical order.
  // `toSorted` makes a copy and leaves the worksheet's list as it was.
  return months
    .toSorted()
    .map((month) => formatMonthLabel(month))
    .join(' + ')
}
