import { addDays, addMonths, dayOfMonth, monthOf, sameDayIn } from '../../bridge/days.ts'

export type Cadence = 'Weekly' | 'Biweekly' | 'Semimonthly' | 'Monthly' | 'Quarterly' | 'Yearly'

/** How often a charge comes. */
export type Schedule = { cadence: Cadence; periodDays: number }

/** How each cadence, in small letters, is told behind a price, and how many charges of it a year has. */
export const cadences: ReadonlyMap<string, { words: string; aYear: number }> = new Map([
  ['weekly', { words: 'a week', aYear: 52 }],
  ['biweekly', { words: 'every two weeks', aYear: 26 }],
  ['semimonthly', { words: 'twice a month', aYear: 24 }],
  ['monthly', { words: 'a month', aYear: 12 }],
  ['quarterly', { words: 'a quarter', aYear: 4 }],
  ['yearly', { words: 'a year', aYear: 1 }],
])

/** What tells when a charge comes next: its last day, and the one before that. */
type Rhythm = { cadence: string; lastDate: string; otherDate: string; periodDays: number }

/**
 * When a charge comes again after `date`. Rent paid on July 1st is due on August 1st; thirty days later would be a second
 * one in July. What comes twice a month has two such days.
 */
export function nextAfter(date: string, { cadence, lastDate, otherDate, periodDays }: Rhythm): string {
  const { aYear } = cadences.get(cadence.toLowerCase())!
  const month = monthOf(date)
  if (aYear === 24) {
    const days = [month, addMonths(month, 1)].flatMap((each) => [
      sameDayIn(each, lastDate),
      sameDayIn(each, otherDate),
    ])
    return days.sort().find((day) => day > date)!
  }
  return aYear > 12 ? addDays(date, periodDays) : sameDayIn(addMonths(month, 12 / aYear), lastDate)
}

/** When what has a rhythm comes again, from one day to another. The ledger may end before today, so some days are over. */
export function datesAhead(rhythm: Rhythm, from: string, to: string): string[] {
  const dates: string[] = []
  for (let date = nextAfter(rhythm.lastDate, rhythm); date <= to; date = nextAfter(date, rhythm)) {
    if (from <= date) dates.push(date)
  }
  return dates
}

const cadenceBands: (Schedule & { from: number; to: number })[] = [
  { cadence: 'Weekly', periodDays: 7, from: 6, to: 8 },
  { cadence: 'Biweekly', periodDays: 14, from: 12, to: 16 },
  { cadence: 'Monthly', periodDays: 30, from: 26, to: 35 },
  { cadence: 'Quarterly', periodDays: 91, from: 85, to: 95 },
  { cadence: 'Yearly', periodDays: 365, from: 350, to: 380 },
]

/** The cadence of charges that lie this many days apart. */
export function cadenceBand(days: number): Schedule | null {
  const band = cadenceBands.find(({ from, to }) => from <= days && days <= to)
  return band ? { cadence: band.cadence, periodDays: band.periodDays } : null
}

/** How many charges of a cadence a month has on average. */
export function chargesPerMonth(cadence: Cadence, periodDays: number): number {
  if (cadence === 'Semimonthly') return 2
  if (cadence === 'Quarterly') return 1 / 3
  return 30 / periodDays
}

/** Whether a charge comes every month or more often. */
export function comesEachMonth({ periodDays }: Pick<Schedule, 'periodDays'>): boolean {
  return periodDays <= 35
}

/** So many days late a bill or the pay may come: it waits for a bank to open. */
export const lateDays = 3

/** Whether dates, in their order, fall on the same two days of each month: every 14 days, the days would drift. */
export function isSemimonthly(dates: readonly string[]): boolean {
  if (dates.length < 5) return false
  const months = Map.groupBy(dates, monthOf)
  if ([...months.values()].some((each) => each.length > 2)) return false
  return dates.every((date, index) => Math.abs(dayOfMonth(date) - dayOfMonth(dates[index % 2])) <= 3)
}
