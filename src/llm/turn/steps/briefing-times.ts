import { addDays, addMonths, monthEnd, monthOf, sameDayIn } from '../../../bridge/days.ts'
import { formatMonthLabel, plainDayLabel } from '../../../budget/money/day-labels.ts'
import type { PeriodContext, TimeName } from '../../reader/time-names.ts'
import { firstDay, lastDay } from '../../reader/time-spans.ts'
import { words } from '../../reader/wording.ts'
import { contextAfter } from '../../worksheet/times-after.ts'
import { toldBefore } from '../told-before.ts'
import type { Turn } from '../turn.ts'
import type { BriefingQuestion } from './briefing-question.ts'

/** What tells "that month" after the last answer. */
export function timesTold(turn: Turn): PeriodContext {
  const told = toldBefore(turn)
  return told ? contextAfter(told, turn.plan) : turn.plan
}

const asksOfNow = words(
  "how('s| is| are| am)|am i|are we|doing|happening|going on|now|currently|lately|recently|today|so far",
)

const pointing = words('then|there')

/** "What happened there?" behind the dearest month is about that one, "how am I doing?" about the one on screen. */
function monthSpokenOf(turn: Turn, text: string): string {
  const { told: { single, span } = {} } = timesTold(turn)
  // The day of a single row is only meant where the question points at it.
  const time = single?.unit === 'month' || pointing.test(text) ? (single ?? span) : span
  const months = time ? [firstDay(time), lastDay(time)].map(monthOf) : []
  return months.length > 0 && months[0] === months[1] && !asksOfNow.test(text)
    ? months[0]
    : turn.plan.screenMonth
}

/** The month that a question is about, by default the one that is spoken of; null for any other time. */
export function monthAsked(
  turn: Turn,
  { times, text }: BriefingQuestion,
  usual = monthSpokenOf(turn, text),
): string | null {
  // "Compared to last month" is about this one.
  const [time, ...others] = times.filter(({ start }) => !besideTime.test(text.slice(0, start)))
  if (!time) return usual
  return others.length === 0 && time.unit === 'month' && time.from === time.to && time.kind !== 'this year'
    ? time.from
    : null
}

/** The month that another is held against: "how was May compared with March?" */
export function monthBeside({ times, text }: BriefingQuestion): string | null {
  const time = times.find(({ start }) => besideTime.test(text.slice(0, start)))
  return time?.unit === 'month' && time.from === time.to ? time.from : null
}

const besideTime = /\b(?:than|vs\.?|versus|against|with|compared? to)\s+(?:the\s+)?$/

const openEnd = /\b(?:since|after|from)\s+$/

/** Some days that are over or run, with how they are told; where a question names none, the last `days`. */
export function timeBack(
  { context: { todayIso: today } }: Turn,
  { times: [time, ...others], text }: BriefingQuestion,
  days: number,
): { from: string; to: string; when: string } | null {
  if (others.length > 0) return null
  if (!time) {
    const from = addDays(today, -days)
    return { from, to: today, when: days > 300 ? 'in the last 12 months' : `since ${plainDayLabel(from)}` }
  }
  const from = firstDay(time)
  if (from > today) return null
  if (openEnd.test(text.slice(0, time.start)))
    return { from, to: today, when: `since ${plainDayLabel(from)}` }
  const to = [lastDay(time), today].sort()[0]
  const isMonth = time.unit === 'month' && time.from === time.to
  const when = isMonth
    ? `in ${formatMonthLabel(time.from)}`
    : `from ${plainDayLabel(from)} to ${plainDayLabel(to)}`
  return { from, to, when }
}

/** A bill may come so many days late. */
const late = 3
const aMonth = 30

/** From which day on a bill may still come. */
export function soon({ context }: Turn): string {
  return addDays(context.todayIso, -late)
}

const endOfTime = /\b(before|until|till|by|through)\s+(?:the\s+)?$/

/** The days to come that a question means; null for those that are over. `isLater` where they do not begin today. */
export function daysAhead(
  turn: Turn,
  { times: [time, ...others], text }: BriefingQuestion,
): { from: string; to: string; isLater: boolean } | null {
  const today = turn.context.todayIso
  const fromNow = { from: soon(turn), isLater: false }
  if (others.length > 0) return null
  if (!time) {
    const isThisMonth = /\bend of (?:(?:the|this) )?month\b/.test(text)
    return { ...fromNow, to: isThisMonth ? monthEnd(monthOf(today)) : addDays(today, aMonth) }
  }
  const { from, to } = nextOf(time, text.slice(time.start, time.end), today)
  const lead = endOfTime.exec(text.slice(0, time.start))?.[1]
  const isBefore = lead === 'before' || (lead !== undefined && lead !== 'through' && time.unit === 'month')
  const last = isBefore ? addDays(from, -1) : to
  if (last < today) return null
  // "The next two weeks" begin tomorrow, and a bill that is late comes in them too.
  const beginsNow = lead !== undefined || (from <= addDays(today, 1) && from !== to)
  return beginsNow ? { ...fromNow, to: last } : { from, to: last, isLater: from > today }
}

/** Of days that come again the next one is meant, and of this week all that is left. */
function nextOf(time: TimeName, said: string, today: string): { from: string; to: string } {
  const [from, to] = [firstDay(time), lastDay(time)]
  const comesAgain = time.kind === 'weekday' || /\bweekend\b/.test(said)
  if (to < today && comesAgain) return { from: addDays(from, 7), to: addDays(to, 7) }
  if (to < today && time.kind === 'day by number') {
    const next = sameDayIn(addMonths(monthOf(to), 1), to)
    return { from: next, to: next }
  }
  return to === today && /\bweek\b/.test(said) ? { from, to: addDays(from, 6) } : { from, to }
}
