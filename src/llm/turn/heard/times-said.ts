import { type Period, plainTotal } from '../../../budget/query/worksheet.ts'
import type { PlanContext } from '../../../payloads/plan-context.ts'
import type { Span } from '../../host/message-reader.ts'
import { type PeriodContext, timeNames, withoutTimes } from '../../reader/time-names.ts'
import { looksAhead } from '../../reader/times-from-today.ts'
import { countOf } from '../../worksheet/combine-wording.ts'
import { timeIn } from '../../worksheet/named-time.ts'
import { contextAfter, timeAfter } from '../../worksheet/times-after.ts'
import type { Told } from '../../worksheet/told.ts'
import type { HeardMessage } from './heard-message.ts'
import { timeWords } from './plain-words.ts'
import { inFull, lentBy } from './shorter-message.ts'
import type { TalkedAbout } from './talked-about.ts'

/** The time that is asked for and the one that it is set against, each in plain words. */
export function timesIn(
  heard: HeardMessage,
  talked: TalkedAbout | null,
  last: Told | null,
  plan: PlanContext,
) {
  const told = last ?? timeAsked(talked?.time, plan)
  const { reading } = heard.asking
  const isCompared = reading.against.is === 'time'
  const own = spansOf(heard, 'time', told ? contextAfter(told, plan) : plan)
  // "My papers for 2025: how much did I pay in that year?", "was I there on my birthday? March 14"
  const isOpen = own.every(({ text }) => sameTime.test(text) || timeOf(text, told, plan) === '')
  const beside = isOpen ? timesBeside(heard, plan) : []
  // "He moved in in January. What is it a month since then?"
  const [open = ''] = /^(?:since|until|before|after) /i.exec(own[0]?.text ?? '') ?? []
  const spans = beside.length > 0 ? beside.map((span) => ({ ...span, text: open + span.text })) : own
  const times: string[] = []
  for (const span of spans) {
    // "Has it gone up since last year?" sets that year against this one.
    const text = isCompared ? span.text.replace(/^since /i, '').replace(/^now$/i, 'this month') : span.text
    // "March against the month before that" is reckoned from March.
    const named = timeAsked(times.at(-1), plan)
    times.push(timeOf(text, named ?? told, plan))
  }
  const [first = '', second = ''] = times.filter((time) => time !== '')
  const [same = ''] = thatMonth.exec(heard.asking.text) ?? []
  const isSame = reading.carries.includes('time') || same !== ''
  const before =
    isCompared || (first === '' && isSame) ? timeOf(same, told, plan) || timeBefore(talked, told, plan) : ''
  const unread = spans.filter((span, place) => times[place] === '' && !(before && sameTime.test(span.text)))
  // "Higher than last year?" sets the time that was told against another; no month is set against itself.
  const toldTime = before || timeWords({ kind: 'month', month: plan.screenMonth })
  const isToldCompared = isCompared && first !== '' && second === '' && first !== toldTime
  return {
    time: isToldCompared ? before : first || before,
    times: isCompared ? [] : times.filter(Boolean),
    isTimed: spans.length > 0,
    other: isToldCompared ? first : isCompared ? second : '',
    unread: unread.map((span) => span.text),
  }
}

export const thatMonth =
  /\b(?:that|(?:(?:the|that) )?same) (?:month|year|day|week|night|evening)\b|\b(?:both|these|those)(?: \w+)? months\b/i

/** The spans of one kind in the sentence that asks, and those that the others lend it. */
export function spansOf(
  { asking, beside }: HeardMessage,
  kind: Span['kind'],
  context: PeriodContext,
): Span[] {
  const sentences = [
    { text: asking.text, spans: asking.reading.spans },
    ...beside.map((other) => ({ text: other.text, spans: lentBy(other, asking) })),
  ]
  return sentences.flatMap(({ text, spans }) => {
    const ofKind = spans.filter((span) => span.kind === kind && !/^(?:it|that|this)$/i.test(span.text))
    return kind === 'time'
      ? joinedTimes(text, ofKind).map((span) => withStart(text, inWhole(text, span, context)))
      : ofKind
  })
}

/** A time as something to go on from, though it had no answer: "the month before that" is before it. */
function timeAsked(time: string | undefined, plan: PlanContext): Told | null {
  const { explicit, period } = timeIn(time ?? '', plan)
  return explicit ? { query: plainTotal('spend', { kind: 'all' }, period), earlier: [] } : null
}

/** "I write my book for May. How much was food?" is about May; what one did yesterday sets no time for a question. */
function timesBeside({ beside }: HeardMessage, plan: PlanContext): Span[] {
  return beside.flatMap(({ text, reading }) => {
    const { explicit } = timeIn(text, plan)
    const isTimeAlone = explicit && !/[\p{L}\d]/u.test(withoutTimes(text.toLowerCase(), plan))
    if (isTimeAlone) return { kind: 'time', at: 0, end: text.length, text }
    // Nor does what one will do.
    const times = looksAhead(text.toLowerCase()) ? [] : reading.spans.filter(({ kind }) => kind === 'time')
    return times.filter((time) => {
      const { explicit, period } = timeIn(inFull(time.text), plan)
      return explicit && (period.kind === 'range' ? period.from !== period.to : period.kind !== 'all')
    })
  })
}

const sameTime =
  /^(?:in )?(?:(?:the|that) )?(?:same )?(?:period|time|timeframe|month|year|week|day)$|^\w+ then$/i

export function timeBefore(talked: TalkedAbout | null, told: Told | null, plan: PlanContext): string {
  const time = talked?.time ?? ''
  return time === '' || /^(?:in|on|from) /.test(time) ? time : timeOf(time, told, plan)
}

/** A time by itself, or by its distance from what was told, as "the month before"; empty for one that nobody can read. */
function timeOf(text: string, told: Told | null, plan: PlanContext): string {
  const after = told && !standsAlone.test(text) ? timeAfter(text.toLowerCase(), told, plan)?.period : null
  // "Winter" is a time only in a sentence.
  const alone = ['', 'in '].map((before) => timeIn(before + inFull(text), plan)).find((each) => each.explicit)
  const period = monthsTold(text, told) ?? after ?? alone?.period
  return period ? timeWords(period) : ''
}

const standsAlone = /^(?:this|last|the last|past|the past|today|yesterday)\b/i

/** "In these two months" are as many as were told last. */
function monthsTold(text: string, told: Told | null): Period | null {
  const count = /^(?:in )?(?:both|these|those)\b.* months$/i.test(text) && countOf(text.toLowerCase())
  if (!told || !count) return null
  const periods = [told.query, ...told.earlier].flatMap(({ period, compareWith }) => [period, compareWith])
  const months = new Set(periods.flatMap((period) => (period?.kind === 'month' ? [period.month] : [])))
  const last = [...months].slice(0, count).toSorted()
  return last.length === count ? { kind: 'months', from: last[0], to: last.at(-1)! } : null
}

/** "Last month by this time" is no whole month, and in "the same month last year" the "last" alone is no time. */
function inWhole(text: string, span: Span, context: PeriodContext): Span {
  const names = timeNames(text.toLowerCase(), context)
  const whole = names.find(({ start, end }) => start <= span.at && span.end <= end)
  return whole ? { ...span, at: whole.start, end: whole.end, text: text.slice(whole.start, whole.end) } : span
}

/** "Since last summer" is no summer alone. */
function withStart(text: string, span: Span): Span {
  const start = /\b(?:since|until|till|before|after)(?: the)? $/i.exec(text.slice(0, span.at))?.[0] ?? ''
  return { ...span, at: span.at - start.length, text: start + span.text }
}

/** "The calendar year 2025" and "March, April and May" are one time each. */
function joinedTimes(text: string, spans: readonly Span[]): Span[] {
  const joined: Span[] = []
  for (const span of spans) {
    const last = joined.at(-1)
    const isOne = last && joiner.test(text.slice(last.end, span.at))
    if (!isOne) joined.push(span)
    else joined[joined.length - 1] = { ...last, end: span.end, text: text.slice(last.at, span.end) }
  }
  return joined
}

const joiner = /^[\s,&-]*(?:(?:and|to|until|till|of|in|the) +)*$/i
