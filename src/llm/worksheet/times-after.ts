import { isExtreme, type Period } from '../../budget/query/worksheet.ts'
import type { PlanContext } from '../../payloads/plan-context.ts'
import { normalizeDateWords } from '../reader/date-words.ts'
import { readPeriod } from '../reader/period.ts'
import { ordinalWords } from '../reader/reader-words.ts'
import { type PeriodContext, type TimeName, timeNames } from '../reader/time-names.ts'
import { days, months, periodOf, spanOfPeriod } from '../reader/time-spans.ts'
import { momentOf } from '../reader/times-from-today.ts'
import { partByPlace, type ToldTime } from '../reader/times-from-told.ts'
import { whole, words } from '../reader/wording.ts'
import type { Told } from './told.ts'

type TimeAfter = {
  period: Period
  /** The months of a list; `period` runs from the first to the last. */
  months?: string[]
  /** The text with blanks in place of the time and of the words that belong to it. */
  rest: string
}

/** The time that a follow-up in small letters means after what was told; null where it tells none. */
export function timeAfter(text: string, told: Told, plan: PlanContext): TimeAfter | null {
  const asked: Asked = {
    text: normalizeDateWords(text),
    told,
    context: contextAfter(told, plan),
  }
  for (const rule of timeRules) {
    const found = rule(asked)
    if (found) return found
  }
  return null
}

type Asked = { text: string; told: Told; context: PeriodContext & { told: ToldTime } }
type TimeRule = (asked: Asked) => TimeAfter | null

/** Asked in this order; the first that answers decides. */
const timeRules: readonly TimeRule[] = [namedTime, wholeHistory, nextByPlace]

/** What the reader needs to know so that "the month before" and "in April" go on from the last answer. */
export function contextAfter({ query, entities }: Told, plan: PlanContext): Asked['context'] {
  const span = spanOfPeriod(query.period)
  const [month, ...others] = entities?.months ?? []
  const isOneMonth =
    query.groupBy === 'month' && month !== undefined && (isExtreme(query) || others.length === 0)
  const single = entities?.day ? days(entities.day) : isOneMonth ? months(month) : undefined
  return {
    screenMonth: plan.screenMonth,
    months: plan.months,
    told: { ...(span && { span }), ...(single && { single }) },
  }
}

/** "In April", "last year", "the month before". */
function namedTime({ text, told: { query }, context }: Asked): TimeAfter | null {
  const names = timeNames(text, context)
  const [first] = names
  if (!first) return null
  // Nothing lies before the whole history.
  const named = text.slice(first.start, first.end)
  if (query.period.kind === 'all' && !context.told.single && besideTold.test(named)) return null
  // "The one before" behind a list, or one row of it, is a row and no time.
  if (query.groupBy !== 'none' && besideRow.test(named)) return null
  const { period, months } = readPeriod(text, context)
  return { period, ...(months && { months }), rest: withoutNames(text, names) }
}

const besideTold = words('(the)? (month|quarter|year) before', '(previous|prior) (month|quarter|year)')
const besideRow = words('(the|that) ones?', '^(just|right)? (before|after) (that|it|this|then)$')

/** The text with blanks in place of its times, and of the small words that lead to them or follow. */
export function withoutNames(text: string, names: readonly Pick<TimeName, 'start' | 'end'>[]): string {
  const marked = names.reduce(
    (rest, { start, end }) => rest.slice(0, start) + timeMark.repeat(end - start) + rest.slice(end),
    text,
  )
  return marked.replace(timeWithItsWords, (words) => ' '.repeat(words.length))
}

const timeMark = '\u0001'
const timeWithItsWords = new RegExp(
  `(?:(?<![\\p{L}\\p{N}])(?:in|on|at|for|during|from|of|over|within|through|throughout|since|starting|until|till|to|up to|before|after|between|by|back|same for|the|whole|entire|full|all of|just|late|as of)[\\s,]+)*${timeMark}+(?:(?:[\\s,–-]|(?<![\\p{L}\\p{N}])(?:to|through|until|till|and|or|the|in|on|for|of|from|up to)(?![\\p{L}\\p{N}]))*${timeMark}+)*(?:\\s+(?:so far|onwards?|and on|instead|as well|too|to date|(?:until|till?|up to|to) (?:now|today|date)|now|then|next|again)(?![\\p{L}\\p{N}]))*`,
  'gu',
)

/** "Ever", "since the beginning". "In total" behind a figure only adds it up. */
function wholeHistory({ text }: Asked): TimeAfter | null {
  const [match] = ever.exec(text) ?? []
  return match ? { period: { kind: 'all' }, rest: text.replace(match, ' '.repeat(match.length)) } : null
}

export const ever: RegExp = words(
  '(of|for|in|over|across)? all (the)? time|ever|historically|in the past',
  '(over|in|across|for)? (my|our|the) (whole|entire|full) (history|ledger)',
  'since (the|our|my) (very)? (start|beginning)|since (we|i) (started|began)|all (the|my|our) years',
)
/** "And the second?" behind the first quarter, or the first week of May. */
function nextByPlace({ text, told: { query }, context }: Asked): TimeAfter | null {
  const { place } = placeAlone.exec(text)?.groups ?? {}
  if (!place || query.groupBy !== 'none' || isExtreme(query) || query.latest) return null
  const span = partByPlace(context.told, place, momentOf(text, context))
  return span && { period: periodOf(span), rest: ' '.repeat(text.length) }
}

const placeAlone = whole(
  `(and|or|what about|how about|ok|so)? (in|for|during)? (the)? (?<place>first|last|${[...ordinalWords.keys()].slice(0, 6).join('|')}) (one)? (so far)? ([?.!]*)?`,
)
