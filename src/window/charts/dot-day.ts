import { dayLabel } from '../texts/dates.ts'
import { fillTemplate } from '../texts/templates.ts'
import type { SpendingDotsLayout } from './spending-dots.ts'

type DotDayWords = {
  /** The names of the month and of the one before it. */
  month: string
  lastMonth: string
  texts: Record<'tipSoFar' | 'tipBy' | 'tipWhole' | 'tipLastBy', string>
  /** The day of a column. */
  day: (column: number) => string
  money: (amount: number) => string
}

/** What a column tells: its day, how much was spent by then, and how much by the same day of last month. */
export function describeDotDay(
  { cols, today }: Pick<SpendingDotsLayout, 'cols' | 'today'>,
  column: number,
  { month, lastMonth, texts, day, money }: DotDayWords,
): string[] {
  if (!cols[column]) return []
  const { own, last, whole } = cols[column]
  const date = day(column)
  const isToday = column + 1 === today
  return [
    date,
    own !== null && fillTemplate(isToday ? texts.tipSoFar : texts.tipBy, { month, date, amount: money(own) }),
    last !== null &&
      fillTemplate(whole ? texts.tipWhole : texts.tipLastBy, { month: lastMonth, date, amount: money(last) }),
  ].filter((line) => line !== false)
}

/** The short month and day of a column. */
export function dotDayLabel(month: string, column: number): string {
  return dayLabel(`${month}-${String(column + 1).padStart(2, '0')}`)
}
