import { addDays, addMonths, daysBetween, monthOf, sameDayIn } from '../../bridge/days.ts'
import { mean } from './averages.ts'

export type Cadence =
  | 'Weekly'
  | 'Biweekly'
  | 'Fourweekly'
  | 'Semimonthly'
  | 'Monthly'
  | 'Bimonthly'
  | 'Quarterly'
  | 'Halfyearly'
  | 'Yearly'

/** How often a charge comes. */
export type Schedule = { cadence: Cadence; periodDays: number }

/** How each cadence, in small letters, is told behind a price, and how many charges of it a year has. */
export const cadences: ReadonlyMap<string, { words: string; aYear: number }> = new Map([
  ['weekly', { words: 'a week', aYear: 52 }],
  ['biweekly', { words: 'every two weeks', aYear: 26 }],
  ['fourweekly', { words: 'every four weeks', aYear: 13 }],
  ['semimonthly', { words: 'twice a month', aYear: 24 }],
  ['monthly', { words: 'a month', aYear: 12 }],
  ['bimonthly', { words: 'every two months', aYear: 6 }],
  ['quarterly', { words: 'a quarter', aYear: 4 }],
  ['halfyearly', { words: 'every six months', aYear: 2 }],
  ['yearly', { words: 'a year', aYear: 1 }],
])

/** How many charges of a cadence a year has. */
export function timesAYear(cadence: string): number {
  return cadences.get(cadence.toLowerCase())!.aYear
}

const goByWeeks: readonly Cadence[] = ['Weekly', 'Biweekly', 'Fourweekly']

/** What tells when a charge comes next. */
type Rhythm = {
  cadence: string
  periodDays: number
  lastDate: string
  /** Days with the number in the month on which it is due, two for what comes twice a month. None where it goes by weeks. */
  dueOn: readonly string[]
}

/**
 * When a charge comes again after `date`. Rent paid on July 1st is due on August 1st; thirty days later would be a second
 * one in July.
 */
export function nextAfter(date: string, { cadence, periodDays, dueOn }: Omit<Rhythm, 'lastDate'>): string {
  if (dueOn.length === 0) return addDays(date, periodDays)
  const months = 12 / timesAYear(cadence)
  const about = months < 1 ? addDays(date, periodDays) : sameDayIn(addMonths(monthOf(date), months), date)
  return nearestDue(about, dueOn, date)
}

/** When what has a rhythm comes again, from one day to another. The ledger may end before today, so some days are over. */
export function datesAhead(rhythm: Rhythm, from: string, to: string): string[] {
  const dates: string[] = []
  for (let date = nextAfter(rhythm.lastDate, rhythm); date <= to; date = nextAfter(date, rhythm)) {
    if (from <= date) dates.push(date)
  }
  return dates
}

/** The due day nearest to another, and behind `after`. */
function nearestDue(about: string, dueOn: readonly string[], after = ''): string {
  return [-1, 0, 1]
    .flatMap((step) => dueOn.map((day) => sameDayIn(addMonths(monthOf(about), step), day)))
    .filter((day) => day > after)
    .reduce((best, day) => (daysApart(day, about) < daysApart(best, about) ? day : best))
}

function daysApart(one: string, other: string): number {
  return Math.abs(daysBetween(one, other))
}

/** A weekend or a holiday moves a charge by so many days. */
const mostMoved = 4

/** On which days of the month what came on these dates, in their order, is due. */
export function dueDays(cadence: Cadence, dates: readonly string[]): string[] {
  if (goByWeeks.includes(cadence)) return []
  return dates.slice(cadence === 'Semimonthly' ? -2 : -1).map((date) => {
    const alike = dates.slice(-24).filter((each) => daysApart(each, nearestDue(each, [date])) <= mostMoved)
    const timesOn = (day: string) => alike.filter((each) => nearestDue(each, [day]) === each).length
    return alike.reduce((best, day) => (timesOn(day) >= timesOn(best) ? day : best))
  })
}

const cadenceBands: (Schedule & { from: number; to: number })[] = [
  { cadence: 'Weekly', periodDays: 7, from: 6, to: 8 },
  { cadence: 'Biweekly', periodDays: 14, from: 12, to: 16 },
  { cadence: 'Monthly', periodDays: 30, from: 26, to: 35 },
  { cadence: 'Bimonthly', periodDays: 61, from: 56, to: 66 },
  { cadence: 'Quarterly', periodDays: 91, from: 85, to: 95 },
  { cadence: 'Halfyearly', periodDays: 182, from: 175, to: 190 },
  { cadence: 'Yearly', periodDays: 365, from: 350, to: 380 },
]

/** The cadence of charges that lie this many days apart. */
export function cadenceBand(days: number): Schedule | null {
  const band = cadenceBands.find(({ from, to }) => from <= days && days <= to)
  return band ? { cadence: band.cadence, periodDays: band.periodDays } : null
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
  return dates.every((date, at) => daysApart(date, nearestDue(date, [dates[at % 2]])) <= 3)
}

/** Whether gaps are four weeks and no month. Before Christmas pay comes early; on each last Friday, each fifth gap is longer. */
export function isFourWeekly(gaps: readonly number[]): boolean {
  return gaps.length > 4 && Math.abs(mean(gaps) - 28) < 0.7
}
