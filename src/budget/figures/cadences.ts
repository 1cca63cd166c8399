import { addDays, addMonths, monthOf, sameDayIn } from '../../bridge/days.ts'

/** How each cadence, in small letters, is told behind a price, and how many charges of it a year has. */
export const cadences: ReadonlyMap<string, { words: string; aYear: number }> = new Map([
  ['weekly', { words: 'a week', aYear: 52 }],
  ['biweekly', { words: 'every two weeks', aYear: 26 }],
  ['semimonthly', { words: 'twice a month', aYear: 24 }],
  ['monthly', { words: 'a month', aYear: 12 }],
  ['quarterly', { words: 'a quarter', aYear: 4 }],
  ['yearly', { words: 'a year', aYear: 1 }],
])

/**
 * When a charge comes again after `date`. Rent paid on July 1st is due on August 1st; thirty days later would be a second
 * one in July.
 */
export function nextAfter(
  date: string,
  { cadence, lastDate, periodDays }: { cadence: string; lastDate: string; periodDays: number },
): string {
  const { aYear } = cadences.get(cadence.toLowerCase())!
  return aYear > 12 ? addDays(date, periodDays) : sameDayIn(addMonths(monthOf(date), 12 / aYear), lastDate)
}
