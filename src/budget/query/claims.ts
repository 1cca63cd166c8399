import { formatAmount, formatAmountRounded } from '../money/money-format.ts'
import { monthsOfPeriod, previousPeriod } from './periods.ts'
import type { Claim, ClaimMetric, QueryResult } from './query-records.ts'
import { countsRows, isKeyword, isMoneyIn, isTimeless, type RowsOfKind, type Worksheet } from './worksheet.ts'

// An answer may state only figures that are claimed. `resultClaims` claims the fields of a result; every other figure
// of a sentence is written by one of the two writers here, which claim it as they write.

type ClaimOptions = { months?: string[]; source?: Claim['source']; label?: string }

/** An amount of money that an answer may state. */
export function moneyClaim(
  value: number,
  metric: ClaimMetric,
  { months, source = 'skill', label }: ClaimOptions = {},
): Claim {
  return { value, unit: 'money', metric, ...(months && { months }), source, ...(label && { label }) }
}

/** A percentage that an answer may state: 45.5 for 45.5%. */
export function percentClaim(
  value: number,
  { source = 'skill', label }: Omit<ClaimOptions, 'months'> = {},
): Claim {
  return { value, unit: 'percent', metric: 'rate', source, ...(label && { label }) }
}

let collector: Claim[] | null = null

/** Runs `work` and gives with its value every claim made meanwhile. An answer within an answer keeps its own. */
export function collectClaims<Value>(work: () => Value): { value: Value; claims: Claim[] } {
  const outer = collector
  const claims: Claim[] = []
  collector = claims
  try {
    return { value: work(), claims }
  } finally {
    collector = outer
  }
}

/** Adds a claim to those of the answer that is being made. */
export function recordClaim(claim: Claim): void {
  collector?.push(claim)
}

/** Writes an amount and claims it. `rounded` writes whole units without a sign. */
export function formatReceiptMoney(
  value: number,
  metric: ClaimMetric,
  { months, label, rounded = false }: { months?: string[]; label?: string; rounded?: boolean } = {},
): string {
  // What is claimed is what can be read: a claim of -200 does not stand for "$200".
  recordClaim(moneyClaim(rounded ? Math.abs(value) : value, metric, { months, source: 'receipt', label }))
  return rounded ? formatAmountRounded(value) : formatAmount(value)
}

/** Writes an amount and claims it as what the worksheet measures, in its months. */
export function formatWorksheetMoney(
  value: number,
  worksheet: Worksheet,
  label?: string,
  metric: ClaimMetric = claimMetric(worksheet),
): string {
  return formatReceiptMoney(value, metric, { months: claimMonths(worksheet), label })
}

const kindClaims: Readonly<Record<RowsOfKind, ClaimMetric>> = {
  refunds: 'refunds',
  'tax refunds': 'refunds',
  fees: 'fees',
  interest: 'interest',
  pay: 'income',
  salary: 'income',
  bonus: 'income',
  'side income': 'income',
  cash: 'rows',
  'card payments': 'payments',
  'loan payments': 'payments',
  savings: 'rows',
}

/** What the figures of a worksheet are claimed as. */
export function claimMetric(worksheet: Worksheet): ClaimMetric {
  const { rows, scope, metric } = worksheet
  if (rows) {
    const earned = rows === 'interest' && isMoneyIn(worksheet)
    return earned ? 'interestIncome' : kindClaims[rows]
  }
  if (isKeyword(scope)) {
    if (scope.name !== 'interest') return scope.name === 'fee' ? 'fees' : 'rows'
    return isMoneyIn(worksheet) ? 'interestIncome' : 'interest'
  }
  return metric === 'count' || metric === 'any' ? 'rows' : metric
}

/** The months that the figures of a worksheet belong to; undefined where they belong to none. */
export function claimMonths(worksheet: Worksheet): string[] | undefined {
  const { period, among, share } = worksheet
  if (isTimeless(worksheet) || period.kind === 'all') return undefined
  return listOrNone([
    ...monthsOfPeriod(period),
    ...(among?.kind === 'month' ? among.names : []),
    ...(share?.parts ?? []).flatMap((part) => (part.period ? monthsOfPeriod(part.period) : [])),
  ])
}

/** The months of the other side of a comparison. */
function againstMonths(worksheet: Worksheet): string[] | undefined {
  const { compare, compareWith, compareMonths = [], period } = worksheet
  if (compare === 'average') return undefined
  const other = compareWith ?? (compare === 'previous' ? previousPeriod(period) : null)
  return listOrNone([...(other ? monthsOfPeriod(other) : []), ...compareMonths])
}

function listOrNone(months: string[]): string[] | undefined {
  return months.length > 0 ? [...new Set(months)] : undefined
}

/** A claim for each figure that stands in a result. */
export function resultClaims(
  result: Pick<QueryResult, 'query' | 'total' | 'rows'> & Partial<QueryResult>,
): Claim[] {
  const { query, total, against, wholeTotal, excludedWhole, sides, listingSides, averageOf, groups, rows } =
    result
  const metric = claimMetric(query)
  const isCounted = countsRows(query)
  const rowMetric = query.metric === 'balance' ? 'balance' : metric
  // All rows of such a listing go one way, so its sides are the listing itself.
  const isOneSided = query.metric === 'debit' || query.metric === 'credit'
  const months = claimMonths(query)

  const figures: [number | undefined, ClaimMetric, string][] = [
    [isCounted ? undefined : total, metric, 'total'],
    [against?.total, metric, 'against'],
    [wholeTotal, metric, 'wholeTotal'],
    [excludedWhole, metric, 'excludedWhole'],
    [sides?.income, isOneSided ? metric : 'income', 'sides.income'],
    [sides?.outflow, isOneSided ? metric : 'outflow', 'sides.outflow'],
    [sides?.refundCredit, 'refundCredit', 'sides.refundCredit'],
    [sides?.purchases, 'purchases', 'sides.purchases'],
    [sides?.refunds, 'refunds', 'sides.refunds'],
    [listingSides?.purchases, 'purchases', 'listing.purchases'],
    [listingSides?.refunds, 'refunds', 'listing.refunds'],
    [listingSides?.signed, metric, 'listing.signed'],
    [averageOf?.sum, metric, 'averageOf.sum'],
    [groups?.sum, metric, 'groups.sum'],
    ...rows.flatMap(({ amount, planned, delta }, i): typeof figures => [
      [isCounted ? undefined : amount, rowMetric, `rows[${i}].amount`],
      [planned, 'planned', `rows[${i}].planned`],
      [delta, 'remaining', `rows[${i}].delta`],
    ]),
  ]
  return figures.flatMap(([value, claimed, label]) => {
    if (value === undefined || !Number.isFinite(value)) return []
    if (label !== 'against') return [moneyClaim(value, claimed, { months, source: 'receipt', label })]
    const claim = moneyClaim(value, claimed, { months: againstMonths(query), source: 'receipt', label })
    return [{ ...claim, role: 'against' as const }]
  })
}

const acceptedMetrics: Partial<Record<ClaimMetric, readonly ClaimMetric[]>> = {
  rows: [
    ...(['spend', 'purchases', 'income', 'refunds', 'payments'] as const),
    ...(['outflow', 'debit', 'credit', 'fees', 'interest'] as const),
  ],
  debit: ['debit', 'outflow', 'spend', 'fees', 'interest', 'payments', 'purchases'],
  credit: ['credit', 'income', 'refunds'],
  outflow: ['outflow', 'payments', 'spend', 'refunds', 'purchases'],
  payments: ['payments', 'outflow'],
  spend: ['spend', 'purchases'],
  purchases: ['purchases', 'spend'],
  remaining: ['remaining', 'planned'],
  projected: ['projected', 'spend'],
  income: ['income', 'credit'],
  interestIncome: ['interestIncome', 'interest', 'income'],
  refunds: ['refunds', 'credit'],
  refundCredit: ['refundCredit', 'refunds', 'purchases', 'credit', 'income'],
  question: [],
  bound: [],
  rate: [],
}

/** What the words around a figure may say it is, when a claim of this metric stands behind it. */
export function acceptedClaimMetrics(metric: ClaimMetric): readonly ClaimMetric[] {
  return acceptedMetrics[metric] ?? [metric]
}
