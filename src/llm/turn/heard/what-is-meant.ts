import fs from 'node:fs'
import path from 'node:path'
import type { Period } from '../../../budget/query/worksheet.ts'
import type { PlanContext } from '../../../payloads/plan-context.ts'
import type { Ask, Reading, Span } from '../../host/message-reader.ts'
import { withoutTimes } from '../../reader/time-names.ts'
import { timeIn } from '../../worksheet/named-time.ts'
import { namesMeant } from '../../worksheet/near-categories.ts'
import { resolveThing } from '../../worksheet/things.ts'
import { timeAfter } from '../../worksheet/times-after.ts'
import type { Told } from '../../worksheet/told.ts'
import type { HeardMessage } from './heard-message.ts'
import { timeWords } from './plain-words.ts'
import { inFull, pointing } from './shorter-messages.ts'
import type { TalkedAbout } from './talked-about.ts'

/** What a message names, with what it takes over from before. */
export type Meant = {
  reading: Reading
  said: string
  /** As the ledger calls them, or as a question can name them. */
  things: string[]
  /** Names that only may be meant. */
  near: string[]
  /** Names that the ledger lacks. */
  unknown: string[]
  time: string
  /** The time that it is set against. */
  other: string
  /** What else was said, and no plain question could hold. */
  left: string[]
}

/** Looks up the names and times of a message. */
export async function whatIsMeant(
  { asking, beside }: HeardMessage,
  talked: TalkedAbout | null,
  told: Told | null,
  plan: PlanContext,
): Promise<Meant> {
  const { text, reading } = asking
  const said = inFull(text)
  const takesOver = (kind: Span['kind']) =>
    !reading.spans.some((span) => span.kind === kind) &&
    (reading.carries.includes(kind) || pointing.test(text))
  const spansOf = (kind: Span['kind']) => {
    const spans = takesOver(kind) ? beside.flatMap((other) => other.reading.spans) : reading.spans
    return spans.filter((span) => span.kind === kind)
  }
  const marked = spansOf('thing').map((span) => span.text)
  const isThingTold = marked.length === 0 && reading.carries.includes('thing') && talked !== null
  const thingBefore = isThingTold ? talked.thing : ''
  // What a worksheet was about is known already.
  const isKnown = startsWithPlace.test(thingBefore)
  const named = thingBefore && !isKnown ? [thingBefore] : marked
  const found = named.map((name) => ({ name, label: resolveThing(name, plan)?.label }))
  const unknown = found.flatMap(({ name, label }) => (label === undefined ? [name] : []))
  const spans = joinedTimes(said, spansOf('time'))
  const times = spans.flatMap((span) => timeOf(span.text, told, plan) ?? []).map(timeWords)
  const isTimeTold = times.length === 0 && reading.carries.includes('time')
  const before = isTimeTold || reading.against.is === 'time' ? timeBefore(talked, told, plan) : ''
  const [first = '', second = ''] = times
  const isCompared = reading.against.is === 'time'
  // "Higher than last year?" sets the time that was told against another.
  const isToldCompared = isCompared && first !== '' && second === ''
  return {
    ...{ reading, said, unknown },
    things: isKnown ? [thingBefore] : found.flatMap(({ label }) => label ?? []),
    near: unknown.length > 0 ? await namesMeant(unknown[0], plan) : [],
    time: isToldCompared ? before : first || (isTimeTold ? before : ''),
    other: isToldCompared ? first : isCompared ? second : '',
    left: [
      ...spans.slice(times.length).map((span) => span.text),
      ...found.flatMap(({ name, label }) => (label !== undefined && isOtherName(name, label) ? [name] : [])),
      ...wordsLeft(said, reading, plan),
      ...(saysThatMonth.test(said) && told && told.query.period.kind !== 'month' ? ['that month'] : []),
    ],
  }
}

const startsWithPlace = /^(?:at|on|with|in) /

function timeBefore(talked: TalkedAbout | null, told: Told | null, plan: PlanContext): string {
  if (!talked?.time) return ''
  if (/^(?:in|on|from) /.test(talked.time)) return talked.time
  const period = timeOf(talked.time, told, plan)
  return period ? timeWords(period) : ''
}

/** "The calendar year 2025" and "March, April and May" are one time each. */
function joinedTimes(text: string, spans: readonly Span[]): Span[] {
  const joined: Span[] = []
  for (const span of spans) {
    const last = joined.at(-1)
    const isOne =
      last && /^[\s,&-]*(?:(?:and|to|until|till|of|in|the) +)*$/i.test(text.slice(last.end, span.at))
    if (!isOne) joined.push(span)
    else joined[joined.length - 1] = { ...last, end: span.end, text: text.slice(last.at, span.end) }
  }
  return joined
}

const saysThatMonth = /\b(?:that|same) (?:month|year|day|week)\b/i

/** A time by itself, or by its distance from what was told: "the month before". */
function timeOf(text: string, told: Told | null, plan: PlanContext): Period | null {
  const after = told && !standsAlone.test(text) ? timeAfter(text.toLowerCase(), told, plan) : null
  const { explicit, period } = after ? { explicit: true, ...after } : timeIn(inFull(text), plan)
  return explicit ? period : null
}

const standsAlone = /^(?:this|last|the last|past|the past|today|yesterday)\b/i

/** "The bakery" is filed under groceries, which are far more than that. */
function isOtherName(text: string, label: string): boolean {
  const starts = (words: string) =>
    (words.toLowerCase().match(/\p{L}{3,}/gu) ?? []).map((word) => word.slice(0, 4))
  const own = starts(text)
  return own.length > 0 && starts(label).length > 0 && !starts(label).some((start) => own.includes(start))
}

/** Numbers, and words that messages don't ask with: each may have been a name. */
function wordsLeft(said: string, { spans }: Reading, plan: PlanContext): string[] {
  const rest = spans.reduce(
    (text, { kind, text: name }) =>
      text.replace(name, kind === 'time' ? withoutTimes(name.toLowerCase(), plan) : ' '),
    said,
  )
  const words = rest.toLowerCase().match(/\d[\d.,]*|\p{L}+(?:['’]\p{L}+)?/gu) ?? []
  return words.filter(
    (word) => /\d/.test(word) || (word.length > 2 && !askingWords().has(word.replace('’', "'"))),
  )
}

let known: ReadonlySet<string> | undefined

function askingWords(): ReadonlySet<string> {
  const file = path.join(import.meta.dirname, '../../../../data/reader/asking-words.txt')
  known ??= new Set(fs.readFileSync(file, 'utf8').split('\n'))
  return known
}

/** Whether a plain question says all that the message does: what was named and not used is never passed over. */
export function saysAll(question: string, { reading, unknown, left, other, things, time }: Meant): boolean {
  const { ask, against, change, carries } = reading
  const isCompared = against.is === '-' || other !== '' || (against.is === 'usual' && ask.is === 'spend')
  const isCarried = !carries.includes('thing') || things.length > 0
  const isTimed = !time || question.includes(time.replace(/^(?:in|on|from) /, '')) || timeless.has(ask.is)
  const names = things.every((thing) => question.includes(thing.replace(/^(?:at|on|with|in) /, '')))
  return (
    question !== '' &&
    unknown.length + left.length === 0 &&
    [isCompared, isCarried, isTimed, names].every(Boolean) &&
    ask.sure > 0.8 &&
    !needsLast.has(change.is) &&
    !loose.has(ask.is)
  )
}

const timeless: ReadonlySet<Ask> = new Set(['due', 'repeats', 'price', 'when', 'latest'])
const needsLast: ReadonlySet<string> = new Set(['add', 'out', 'back', 'only', 'sum', 'gap', 'rest', 'nth'])
const loose: ReadonlySet<Ask> = new Set(['reach', 'charge', 'why', 'odd'])
