import { addMonths, monthOf } from '../../bridge/days.ts'
import { todayIso } from '../../budget/money/today.ts'
import { namesOccasion } from '../../budget/names/bonus-words.ts'
import type { Period, Scope } from '../../budget/query/worksheet.ts'
import { seasonStart } from '../reader/calendar-times.ts'
import { monthKey } from '../reader/month-words.ts'
import { titleCase } from '../reader/spellings.ts'
import { months, periodOf, type TimeSpan } from '../reader/time-spans.ts'
import { words } from '../reader/wording.ts'

/** Which of the bonuses a wording means: those of a time of the year, or those whose line has its word. */
type NamedBonus = { period: Period } | { scope: Scope }

/**
 * "The summer bonus", "Urlaubsgeld"; null where any bonus is meant. `asked` is the time that the question names, `told`
 * that of the last answer.
 */
export function namedBonus(
  noun: string,
  { asked, told }: { asked?: Period; told?: Period },
): NamedBonus | null {
  if (namesOccasion(noun)) return { scope: { kind: 'merchant', name: titleCase(noun), keyword: true } }
  const [season, another] = seasons.filter(({ says }) => says.test(noun))
  if (!season || another) return null
  const within = latestWithin(season, asked ?? told)
  // "Summer bonus in June" names its month.
  if (within || asked) return within && { period: periodOf(within) }
  return { period: periodOf(latest(season, monthOf(todayIso()))) }
}

function latestWithin(season: Season, period: Period | undefined): TimeSpan | null {
  if (period?.kind !== 'months') return null
  const span = latest(season, period.to)
  return span.from >= period.from ? span : null
}

type Season = { says: RegExp; first: () => number; count: number }

/** When a bonus of that name is paid; a Christmas one often comes in November. */
const seasons: readonly Season[] = [
  { says: words('summer'), first: () => seasonStart('summer'), count: 3 },
  { says: words('winter'), first: () => seasonStart('winter'), count: 3 },
  { says: words('christmas|xmas|year-end|end of year'), first: () => 10, count: 2 },
]

/** The last one that has begun by a month, and no longer than that. */
function latest({ first, count }: Season, by: string): TimeSpan {
  const inYear = monthKey(Number(by.slice(0, 4)), first())
  const from = inYear <= by ? inYear : addMonths(inYear, -12)
  const to = addMonths(from, count - 1)
  return months(from, to < by ? to : by)
}
