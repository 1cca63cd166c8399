import { daysBetween } from '../bridge/days.ts'
import { answersByLine } from '../budget/names/answers-by-text.ts'
import { categoryWordMap } from '../categories/category-words.ts'
import { foldWord } from '../categories/word-folding.ts'
import type { ImportRow } from './import-records.ts'
import { longestText } from './row-words.ts'

/**
 * The rows of a file that say nothing but that a credit card was paid. What comes more often than a bill tells only how
 * one paid.
 */
export function findCardBills(
  rows: readonly ImportRow[],
  cardAccounts: ReadonlySet<string>,
): ReadonlySet<ImportRow> {
  const bills = rows.filter(
    ({ name, merchant, amount, account }) =>
      amount < 0 && !cardAccounts.has(account) && saysOnlyCardBill(merchant) && saysOnlyCardBill(name),
  )
  const alike = Map.groupBy(bills, ({ account, name }) => JSON.stringify([account, name]))
  return new Set([...alike.values()].filter(areMonthly).flat())
}

/** Whether a text names nobody and says in some language what files call the bill of a credit card. */
const saysOnlyCardBill = answersByLine((text) => {
  const words = foldWord(text.slice(0, longestText).replace(kindOrNumber, ' '))
  return categoryWordMap().get(words) === 'Credit Card Payment'
}, 5_000)

// The bank's own cards are told by kind and number.
const kindOrNumber = /\b(?:visa|master ?card|amex|maestro)\b|\S*\d\S*/gi

function areMonthly(rows: readonly ImportRow[]): boolean {
  const days = rows.map(({ date }) => date).sort()
  return days.every((day, at) => at === 0 || daysBetween(days[at - 1], day) >= fewestDaysBetweenBills)
}

// Bills are a month apart, but for weekends and the end of February.
const fewestDaysBetweenBills = 25
