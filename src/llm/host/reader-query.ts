/*
 * Turns the checking model's JSON into a look-up that the ledger can answer. One table of fields
 * drives the reading's type, the check on parsed text and the order in which a reading is written
 * back, so a field added there reaches all three. Mapping starts from a plain sum of spending,
 * lets the measure override parts of it, then applies average or extreme, exclusions, amount
 * limits and comparison in turn. Later steps look at the grouping and period that earlier ones
 * left, so their order matters.
 */
import { isMonth } from '../../bridge/days.ts'
import {
  type AccountKind,
  type Exclusion,
  type MerchantScope,
  type Period,
  plainTotal,
  type Scope,
  type Worksheet,
} from '../../budget/query/worksheet.ts'
import type { ReaderLists } from './reader-lists.ts'

/** What the checking model writes of a question, in this order: its values, or the kind of value that a field has. */
export const readerFields = {
  act: ['lookup', 'decision', 'cannot', 'clarify', 'other'],
  measure: [
    ...(['spend', 'income', 'money_out', 'kept', 'savings_rate', 'count', 'balance', 'debt_total'] as const),
    ...(['net_worth', 'budget_target', 'budget_left', 'over_budget_lines', 'latest_charge'] as const),
    ...(['yearly_cost', 'price_change', 'previous_charge', 'recurring', 'refunds', 'fees'] as const),
    'new_merchants',
  ],
  subject_kind: [
    ...(['everything', 'category', 'merchant', 'account', 'savings_accounts', 'checking_accounts'] as const),
    ...(['cash_accounts', 'cards', 'loans'] as const),
  ],
  subject: 'string',
  period: ['month', 'months', 'all'],
  month: 'string',
  from: 'string',
  to: 'string',
  breakdown: ['none', 'by_category', 'by_merchant', 'by_month', 'list'],
  pick: ['total', 'average', 'biggest', 'smallest'],
  rank: 'integer',
  exclude: 'names',
  versus_month: 'string',
  min_amount: 'number',
  max_amount: 'number',
  top: 'integer',
} as const

/**
 * Derives a field's type from its table entry: a list of values becomes their union, and the last
 * branch covers both 'integer' and 'number'.
 */
type FieldValue<Field> = Field extends readonly (infer Value)[]
  ? Value
  : Field extends 'string'
    ? string
    : Field extends 'names'
      ? string[]
      : number

/** A question as the checking model reads it. */
export type ReaderQuery = {
  -readonly [Field in keyof typeof readerFields]: FieldValue<(typeof readerFields)[Field]>
}

/** A reading from its JSON; null for a text that was cut off, or that an older version has saved in another form. */
export function parseReaderQuery(json: string): ReaderQuery | null {
  try {
    const read = JSON.parse(json)
    // Text that parses to null throws at the first field and ends in the catch, so it gives null
    // as well. Fields outside the table are not looked at.
    return Object.entries(readerFields).every(([field, type]) => isOfType(read[field], type)) ? read : null
  } catch {
    return null
  }
}

function isOfType(value: unknown, type: string | readonly string[]): boolean {
  if (typeof type !== 'string') return type.includes(value as string)
  if (type === 'names') return Array.isArray(value) && value.every((name) => typeof name === 'string')
  // Whole and fractional numbers pass alike here. Numbers written as strings fail, since
  // Number.isFinite converts nothing.
  return type === 'string' ? typeof value === 'string' : Number.isFinite(value)
}

/** The JSON that the next question shows the model again. */
export function serializeReaderQuery(reading: ReaderQuery): string {
  // The list of keys also fixes their order and drops every other property, so the text follows
  // the table however the reading was built.
  return JSON.stringify(reading, Object.keys(readerFields))
}

/** A look-up: a worksheet, or how the price of a merchant's charge has moved. */
type LookUp = { query: Worksheet } | { priceOf: MerchantScope }

/** Gives a merchant with its names in the ledger. */
type FindMerchant = (name: string) => MerchantScope | null

/** Makes a look-up of a reading; null where it asks for no figure. */
export function mapReaderQuery(
  reading: ReaderQuery,
  lists: ReaderLists,
  findMerchant: FindMerchant,
): LookUp | null {
  const { act, measure, subject, breakdown, pick, rank, top } = reading
  if (act !== 'lookup') return null
  // An account narrows the rows through its own field, so the scope stays 'all'. A name that is
  // both account and category counts as the account.
  const account = lists.accounts.some(({ name }) => name === subject) ? subject : undefined
  const scope = account === undefined ? scopeOf(subject, lists, findMerchant) : ({ kind: 'all' } as const)
  if (measure === 'price_change' || measure === 'previous_charge') {
    return scope.kind === 'merchant' ? { priceOf: scope } : null
  }
  // No merchant has a balance.
  if (measure === 'balance' && subject !== '' && account === undefined) return null
  const start: Worksheet = {
    ...plainTotal('spend', scope, periodOf(reading, lists)),
    groupBy: groupings[breakdown],
    sort: breakdown === 'by_month' ? 'name' : 'amount',
    ...(account !== undefined && { account }),
  }
  // The measure is spread last and wins over the breakdown: 'count' with 'by_category' ends with
  // groupBy 'none'.
  const query: Worksheet = { ...start, ...measures[measure](start, reading) }
  // A balance ignores the period that was read. This has to come before the average, which may
  // widen the single month to a range.
  if (query.metric === 'balance') query.period = { kind: 'month', month: lists.month }
  if (pick === 'average') Object.assign(query, averageOf(query, lists))
  if (pick === 'biggest' || pick === 'smallest') {
    query.aggregate = pick === 'biggest' ? 'max' : 'min'
    // Without a breakdown the extreme is sought among single transactions; with 'by_category' it
    // is the biggest or smallest category.
    if (query.groupBy === 'none') query.groupBy = 'transaction'
    if (rank > 1) query.rank = rank
  }
  const exclude = reading.exclude.flatMap((name) => exclusionOf(name, lists, findMerchant))
  if (exclude.length > 0) query.exclude = exclude
  if (reading.min_amount > 0) {
    query.minAmount = reading.min_amount
    // A minimum lists the matching rows instead of summing them, except for a count, which stays
    // one number. Groupings already set are kept.
    if (query.metric !== 'count' && query.groupBy === 'none') query.groupBy = 'transaction'
  }
  if (reading.max_amount > 0) query.maxAmount = reading.max_amount
  // Replaces a limit set by the measure, such as the large one of 'refunds'.
  if (top > 0) Object.assign(query, { limit: top, ranked: true })
  // Compared last, because an average may have turned the month into a range, which takes no
  // comparison.
  return { query: { ...query, ...comparisonOf(query, reading.versus_month) } }
}

function scopeOf(name: string, { categories }: ReaderLists, findMerchant: FindMerchant): Scope {
  if (name === '') return { kind: 'all' }
  if (categories.includes(name)) return { kind: 'category', name }
  // A name that nothing matches widens the question to all rows, whereas an unmatched exclusion is
  // dropped.
  return findMerchant(name) ?? { kind: 'all' }
}

function periodOf({ period, month, from, to, breakdown }: ReaderQuery, lists: ReaderLists): Period {
  // A breakdown by month without a valid month covers the whole ledger, as one month would give a
  // single group.
  if (period === 'all' || (period === 'month' && !isMonth(month) && breakdown === 'by_month')) {
    return { kind: 'all' }
  }
  if (period === 'months' && isMonth(from) && isMonth(to)) return { kind: 'months', from, to }
  // Also reached by 'months' with an invalid end; it then uses the month field, or failing that
  // the month of the lists.
  return { kind: 'month', month: isMonth(month) ? month : lists.month }
}

const groupings = {
  none: 'none',
  by_category: 'category',
  by_merchant: 'merchant',
  by_month: 'month',
  list: 'transaction',
} as const

const accountKinds: Partial<Record<ReaderQuery['subject_kind'], AccountKind>> = {
  savings_accounts: 'savings',
  checking_accounts: 'checking',
  cash_accounts: 'cash',
  cards: 'credit',
  loans: 'loan',
}

/**
 * The explicit undefined matters: spread over the start, it clears an account that was set there.
 */
const everything = { scope: { kind: 'all' }, account: undefined } as const

/** What a measure changes about a plain sum of spending. */
const measures: Record<
  Exclude<ReaderQuery['measure'], 'price_change' | 'previous_charge'>,
  (start: Worksheet, reading: ReaderQuery) => Partial<Worksheet>
> = {
  spend: () => ({}),
  income: () => ({ metric: 'income' }),
  money_out: () => ({ metric: 'outflow' }),
  kept: () => ({ metric: 'net' }),
  savings_rate: () => ({ metric: 'net', asRate: true }),
  count: () => ({ metric: 'count', groupBy: 'none' }),
  // Moves the account from the row filter into the scope. A subject kind such as 'cards' adds
  // accountKind 'credit'; kinds outside the table add nothing.
  balance: ({ account }, { subject_kind }) => ({
    ...{ metric: 'balance', groupBy: 'none', account: undefined },
    ...(account !== undefined && { scope: { kind: 'account', name: account } }),
    ...(accountKinds[subject_kind] && { accountKind: accountKinds[subject_kind] }),
  }),
  debt_total: () => ({ metric: 'balance', groupBy: 'none', ...everything, accountKind: 'debt' }),
  net_worth: () => ({ metric: 'balance', groupBy: 'none', ...everything }),
  budget_target: () => ({ metric: 'planned', groupBy: 'category' }),
  budget_left: () => ({ metric: 'remaining', groupBy: 'category' }),
  over_budget_lines: () => ({ metric: 'remaining', groupBy: 'category', onlyOver: true, ...everything }),
  latest_charge: () => ({ groupBy: 'transaction', latest: true }),
  yearly_cost: () => ({ metric: 'recurring', yearly: true, groupBy: 'none' }),
  // Only a merchant narrows this; a category or an account is widened to everything.
  recurring: ({ scope }) => ({
    ...{ metric: 'recurring', groupBy: 'none' },
    ...(scope.kind !== 'merchant' && everything),
  }),
  refunds: () => ({ rows: 'refunds', groupBy: 'transaction', limit: 100_000 }),
  fees: () => ({ metric: 'debit', rows: 'fees', scope: { kind: 'all' } }),
  new_merchants: ({ scope }) => ({
    newMerchants: true,
    groupBy: scope.kind === 'merchant' ? 'none' : 'merchant',
  }),
}

/** An average is one by month, and this month has only begun. */
function averageOf({ groupBy, period }: Worksheet, { months, month }: ReaderLists): Partial<Worksheet> {
  // With months 2024-01 to 2024-03 and 2024-03 as the current one, a single-month period becomes
  // 2024-01 to 2024-02. With no earlier month the period stays, and groupings such as by category
  // keep both grouping and period.
  const byMonth = groupBy === 'none' || groupBy === 'month'
  const before = months.filter((other) => other < month)
  return {
    aggregate: 'average',
    ...(byMonth && { groupBy: 'month', sort: 'name' }),
    ...(byMonth &&
      period.kind === 'month' &&
      before.length > 0 && { period: { kind: 'months', from: before[0], to: before.at(-1)! } }),
  }
}

function exclusionOf(name: string, { categories }: ReaderLists, findMerchant: FindMerchant): Exclusion[] {
  if (categories.includes(name)) return [{ label: name, category: name }]
  const scope = findMerchant(name)
  return scope ? [{ label: scope.name, scope }] : []
}

function comparisonOf({ period }: Worksheet, versus: string): Partial<Worksheet> {
  // A month is not compared with itself, and an empty or malformed month means no comparison.
  if (!isMonth(versus) || period.kind !== 'month' || period.month === versus) return {}
  return { compare: 'previous', compareWith: { kind: 'month', month: versus } }
}
