import { formatAmount, formatDecimal, roundMoney } from '../money/money-format.ts'
import { nameInAnswer } from '../names/name-in-answer.ts'
import { formatWorksheetMoney } from './claims.ts'
import { onlyDayOf } from './periods.ts'
import type { ResultRow } from './query-records.ts'
import type { Period, Scope, Worksheet } from './worksheet.ts'

/** What stands before a period's label: "in" June 2026, "on" June 3, "from" March to May, "across" the whole history. */
export function periodPreposition(period: Period, worksheet?: Worksheet): 'in' | 'on' | 'from' | 'across' {
  if (worksheet?.among?.kind === 'month') return 'in'
  if (period.kind === 'all') return 'across'
  if (period.kind === 'months') return 'from'
  if (period.kind === 'range') return onlyDayOf(period) ? 'on' : 'from'
  return 'in'
}

/** The same for what went on through the whole period: "during" a month. */
export function periodPrepositionDuring(
  period: Period,
  worksheet?: Worksheet,
): 'during' | 'on' | 'from' | 'across' {
  const preposition = periodPreposition(period, worksheet)
  return preposition === 'in' ? 'during' : preposition
}

/** The bounds on an amount, each in words: "over $50", "$100 or less". */
function amountBoundWords({ minAmount, maxAmount, minInclusive, maxInclusive }: Worksheet): string[] {
  if (minAmount !== undefined && minAmount === maxAmount) return [`exactly ${formatAmount(minAmount)}`]
  const words: string[] = []
  if (minAmount !== undefined) {
    words.push(minInclusive ? `${formatAmount(minAmount)} or more` : `over ${formatAmount(minAmount)}`)
  }
  if (maxAmount !== undefined) {
    words.push(maxInclusive ? `${formatAmount(maxAmount)} or less` : `under ${formatAmount(maxAmount)}`)
  }
  return words
}

/** The bounds behind what they bound, " over $50 and under $100", " of $50 or more"; empty without any. */
export function amountBoundPhrase(worksheet: Worksheet): string {
  const words = amountBoundWords(worksheet)
  if (words.length === 0) return ''
  return `${/^(?:over|under) /.test(words[0]!) ? ' ' : ' of '}${words.join(' and ')}`
}

/** A number of rows, or an average of such numbers with one decimal. */
export function countText(count: number): string {
  return Number.isInteger(count) ? String(count) : formatDecimal(count)
}

export function capitalizeFirst(text: string): string {
  return text.charAt(0).toUpperCase() + text.slice(1)
}

/** The amount of a row; of a plan's line, what is left or over. */
export function rowAmountPhrase(worksheet: Worksheet, amount: number): string {
  if (worksheet.metric !== 'remaining') return formatAmount(amount)
  if (amount >= 0) return `${formatAmount(amount)} left`
  return `${formatWorksheetMoney(roundMoney(-amount), worksheet, 'over by')} over`
}

/** The day and the merchant of a row in a listing, whose label is both. */
export function rowParts({ label }: Pick<ResultRow, 'label'>): { date: string; merchant: string } {
  const date = /^\d{4}-\d{2}-\d{2}(?= |$)/.exec(label)?.[0] ?? ''
  return { date, merchant: nameInAnswer(label.slice(date.length)) }
}

/** What stands before a name: "at" Costco, "in" Groceries, "on" Visa, "in" May. */
export const placePrepositions = { merchant: 'at', category: 'in', account: 'on', month: 'in' } as const

/** Where the scope's rows lie, behind a blank: " at Costco", " in Groceries", " on Visa"; empty for the whole ledger. */
export function scopePhrase(scope: Scope, merchantPreposition = 'at'): string {
  if (scope.kind === 'all') return ''
  const preposition = scope.kind === 'merchant' ? merchantPreposition : placePrepositions[scope.kind]
  return ` ${preposition} ${nameInAnswer(scope.name)}`
}

const ordinals = ['second', 'third', 'fourth', 'fifth', 'sixth', 'seventh', 'eighth', 'ninth', 'tenth']

const ordinalRules = new Intl.PluralRules('en', { type: 'ordinal' })
const ordinalEndings: Partial<Record<Intl.LDMLPluralRule, string>> = { one: 'st', two: 'nd', few: 'rd' }

/** "second " for rank 2, blank included; empty for the first. */
export function ordinalWord(rank = 1): string {
  if (rank <= 1) return ''
  return `${ordinals[rank - 2] ?? `${rank}${ordinalEndings[ordinalRules.select(rank)] ?? 'th'}`} `
}

/** "1 charge", "3 charges". */
export function counted(count: number, one: string, several = `${one}s`): string {
  return `${countText(count)} ${count === 1 ? one : several}`
}

/** What the rows of a grouping are called, one and several. */
export const groupNouns = {
  none: ['row', 'rows'],
  transaction: ['transaction', 'transactions'],
  category: ['category', 'categories'],
  merchant: ['merchant', 'merchants'],
  account: ['account', 'accounts'],
  month: ['month', 'months'],
} as const satisfies Record<Worksheet['groupBy'], readonly [string, string]>

/** Sentences behind one another; those that are missing or empty are passed over. */
export function joinSentences(sentences: readonly (string | false | undefined)[]): string {
  return sentences.filter(Boolean).join(' ')
}

/** The same for a field that is missing where nothing is to say. */
export function noteOf(sentences: readonly (string | false | undefined)[]): string | undefined {
  return joinSentences(sentences) || undefined
}
