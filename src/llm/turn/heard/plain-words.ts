/*
 * Puts a worksheet into a short English phrase, and takes leading prepositions off such phrases
 * again. The phrase is built in a fixed order: what is measured, what it is about, how it is
 * grouped, and when. A piece that does not apply comes back empty and is dropped before joining,
 * so no double spaces arise. Everything here works on its arguments alone and keeps no state.
 */
import { formatMonthLabel, plainDayLabel } from '../../../budget/money/day-labels.ts'
import { joinWithAnd } from '../../../budget/names/joined-names.ts'
import { ordinalWord } from '../../../budget/query/sentence-words.ts'
import type { Metric, Period, Worksheet } from '../../../budget/query/worksheet.ts'

/** What was counted, in the words in which the reader model knows the question before: "spending on Groceries in May 2026". */
export function inPlainWords(worksheet: Worksheet): string {
  const { metric, rows, period, groupBy, aggregate, latest, rank, sortAsc, pick, asRate } = worksheet
  const isRows = groupBy === 'transaction'
  const biggest = { max: 'biggest ', min: 'smallest ', average: 'average ', total: '' }[aggregate]
  // Rows sorted upwards with a pick of one read as "first purchase", which replaces any "biggest"
  // or "smallest".
  const isFirst = isRows && sortAsc && pick?.count === 1
  const noun = asRate ? 'savings rate' : nouns[metric]
  const rowsOf = metric === 'spend' || metric === 'count' ? 'purchases' : noun
  const purchases = isFirst ? 'first purchase' : biggest + rowsOf
  const place = latest && rank ? `${ordinalWord(rank)}latest ` : ''
  const taken = metric === 'debit' && rows === 'savings' ? 'taken from ' : ''
  // The first that applies wins: the kind of rows, a ranked or plain latest charge, single
  // purchases, then the noun of the metric. Single rows of spend with aggregate "max" give
  // "biggest purchases".
  const measure =
    place + taken + (rows ?? (place ? 'charge' : latest ? 'latest charge' : isRows ? purchases : noun))
  const by =
    isRows || groupBy === 'none' || metric === 'remaining' || metric === 'planned' ? '' : `by ${groupBy}`
  return [measure, aboutWords(worksheet), by, timeWords(period)].filter(Boolean).join(' ')
}

const nouns: Readonly<Record<Metric, string>> = {
  spend: 'spending',
  count: 'number of purchases',
  income: 'income',
  outflow: 'money out',
  net: 'money left over',
  credit: 'money in',
  debit: 'charges',
  any: 'transactions',
  balance: 'balance',
  recurring: 'subscriptions',
  planned: 'budget',
  remaining: 'left of the budget',
}

type About = Pick<Worksheet, 'scope' | 'category' | 'account' | 'accountKind' | 'among'>

/** "At Costco", "on Groceries with Travel Visa"; empty for everything. */
export function aboutWords({ scope, category, account, accountKind, among }: About): string {
  const parts = [
    scope.kind !== 'all' && `${prepositions[scope.kind]} ${scope.name}`,
    category && `on ${category}`,
    among && among.kind !== 'month' && `${prepositions[among.kind]} ${joinWithAnd(among.names)}`,
    account && !(scope.kind === 'account' && scope.name === account) && `with ${account}`,
    accountKind && `in ${accountKind} accounts`,
  ]
  return parts.filter(Boolean).join(' ')
}

/**
 * There is no entry for "month", so aboutWords has to rule that kind out before it looks up a
 * preposition.
 */
const prepositions = { merchant: 'at', category: 'on', account: 'with' } as const

/** "In May 2026"; empty for all time. */
export function timeWords(period: Period): string {
  if (period.kind === 'all') return ''
  if (period.kind === 'month') return `in ${formatMonthLabel(period.month)}`
  const { from, to } = period
  if (period.kind === 'range')
    return from === to ? `on ${plainDayLabel(from)}` : `from ${plainDayLabel(from)} to ${plainDayLabel(to)}`
  // What remains runs from month to month, written as year and month: 2025-01 to 2025-12 becomes
  // "in 2025", while 2025-01 to 2025-11 names both ends.
  const year = from.slice(0, 4)
  if (from === `${year}-01` && to === `${year}-12`) return `in ${year}`
  return `from ${formatMonthLabel(from)} to ${formatMonthLabel(to)}`
}

/** "At Costco" keeps its word where a question is written. */
export const startsWithPlace: RegExp = /^(?:at|on|with|in) /

export function withoutPlace(about: string): string {
  // Only the first word goes: "on Groceries with Travel Visa" keeps its "with".
  return about.replace(startsWithPlace, '')
}

export function withoutPreposition(time: string): string {
  return time.replace(/^(?:in|on|from) /, '')
}

/** A percentage as it is told. */
export const percentage = /\d\s?%/
