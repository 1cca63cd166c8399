import type { DateRange } from './import-records.ts'

/** The first and the last of some days; null of none. */
export function dateRangeOf(dates: Iterable<string>): DateRange | null {
  let range: DateRange | null = null
  for (const date of dates) {
    range ??= { first: date, last: date }
    if (date < range.first) range.first = date
    if (date > range.last) range.last = date
  }
  return range
}

/** The days from the first to the last of several such ranges. */
export function joinedRange(ranges: readonly (DateRange | null | undefined)[]): DateRange | null {
  return dateRangeOf(ranges.flatMap((range) => (range ? [range.first, range.last] : [])))
}
