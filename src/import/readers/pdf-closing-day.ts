import { addDays, calendarDate, daysBetween } from '../../bridge/days.ts'

/** A day of any year. */
type DayOfYear = { month: number; day: number }

/**
 * The day up to which a statement goes. Of the days that it names the latest counts, unless the rows lie far closer to
 * another one: an offer may end next year. Where they follow such a day, it is that of the opening balance.
 */
export function closingDay(named: readonly string[], rows: readonly DayOfYear[]): string {
  const [latest, ...earlier] = [...new Set(named)].sort().reverse()
  let best = closingNear(latest, rows)
  for (const day of earlier) {
    const found = closingNear(day, rows)
    if (found.span < 0.6 * best.span) best = found
  }
  return best.closing
}

/** How far the rows reach from a day, when it is the last or, where that is far closer, the first of the statement. */
function closingNear(day: string, rows: readonly DayOfYear[]): { closing: string; span: number } {
  const [first, last] = [addDays(day, 7), addDays(day, -7)]
  const year = Number(day.slice(0, 4))
  let before = 0
  let after = 0
  let end = day
  for (const row of rows) {
    const days = [-1, 0, 1].flatMap((years) => calendarDate(year + years, row.month, row.day) ?? [])
    before = Math.max(before, daysBetween(days.findLast((each) => each <= first) ?? day, day))
    const next = days.find((each) => each >= last) ?? day
    after = Math.max(after, daysBetween(day, next))
    if (next > end) end = next
  }
  return after * 2 < before ? { closing: end, span: after * 2 } : { closing: day, span: before }
}
