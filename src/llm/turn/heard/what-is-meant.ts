import { formatAmount } from '../../../budget/money/money-format.ts'
import { moneyMentions } from '../../../budget/money/money-text.ts'
import { taxonomyParentOf } from '../../../budget/names/taxonomy.ts'
import { type Period, plainTotal } from '../../../budget/query/worksheet.ts'
import type { PlanContext } from '../../../payloads/plan-context.ts'
import type { Ask, Reading, Span } from '../../host/message-reader.ts'
import { readAccountNamed } from '../../reader/account-names.ts'
import { amountNamed } from '../../reader/amount-words.ts'
import { withEnglishThings } from '../../reader/everyday-things.ts'
import { plainKey } from '../../reader/name-forms.ts'
import { averageRow } from '../../reader/ranking.ts'
import { type PeriodContext, timeNames, withoutTimes } from '../../reader/time-names.ts'
import { looksAhead } from '../../reader/times-from-today.ts'
import { countOf } from '../../worksheet/combine-wording.ts'
import { timeIn } from '../../worksheet/named-time.ts'
import { namesInQuestion } from '../../worksheet/names-in-question.ts'
import { namesMeant, shopsMeant } from '../../worksheet/near-categories.ts'
import { splitThings } from '../../worksheet/thing-lists.ts'
import { resolveThing } from '../../worksheet/things.ts'
import { contextAfter, timeAfter } from '../../worksheet/times-after.ts'
import type { Told } from '../../worksheet/told.ts'
import type { HeardMessage } from './heard-message.ts'
import { startsWithPlace, timeWords, withoutPlace } from './plain-words.ts'
import { inFull, lentBy, pointing } from './shorter-message.ts'
import type { TalkedAbout } from './talked-about.ts'
import { wordsLeft } from './words-left.ts'

/** What a message names, with what it takes over from before. */
export type Meant = {
  reading: Reading
  said: string
  /** The sentences beside it, where it points to them. */
  pointedTo: string
  /** As the ledger calls them. */
  things: string[]
  /** All that is to be counted together, with what was told where it is added to that, or taken out of it. */
  listed: string[]
  /** Names that the ledger lacks. */
  unknown: string[]
  /** What the first of them may mean, and what is named beside the question: "Geico too, please. What was the last bill?" */
  near: string[]
  /** What may be meant where nothing is named. */
  inPassing: string[]
  time: string
  /** The time that was talked about, which it may mean too. */
  timeBefore: string
  /** The month that was told as the dearest one, or the cheapest. */
  monthTold: string
  /** Each that is named: "in May, and in June?" */
  times: string[]
  /** Of how many it is: "both", "those three". */
  count: number | undefined
  /** Whether a time was named, in whatever sentence, and not taken over. */
  isTimed: boolean
  /** The time that it is set against. */
  other: string
  /** An amount by which a charge is known; empty without one. */
  amount: string
  /** What else was said, and no plain question could hold. */
  left: string[]
}

/** Looks up the names and times of a message. */
export async function whatIsMeant(
  heard: HeardMessage,
  talked: TalkedAbout | null,
  told: Told | null,
  plan: PlanContext,
): Promise<Meant> {
  const said = inFull(heard.asking.text)
  const reading = { ...heard.asking.reading, pick: pickIn(heard) }
  const { known, unknown, things } = thingsIn(heard, talked, plan)
  const { time, times, isTimed, other, unread } = timesIn(heard, talked, told, plan)
  const pointedTo = pointing.test(said) ? heard.beside.map(({ text }) => text).join(' ') : ''
  const amount = reading.ask.is === 'charge' ? amountIn(heard) : ''
  const near = await Promise.all(unknown.map((name) => namesNear(name, plan)))
  const named = [...things, ...near.flatMap(([nearest]) => nearest ?? [])]
  const left = await wordsLeft(said, reading, known, plan, amount !== '')
  const sold = [...known.map(({ name }) => name), ...unknown].filter((name) => !startsWithPlace.test(name))
  const parts = (name: string) => splitThings(withoutPlace(name), plan)
  // "Which shop gets the most?" is about no thing, and still "how much did I leave there?" means one.
  const isOfTold = talked?.thing ? things.includes(talked.thing) : reading.carries.includes('thing')
  return {
    ...{ reading, said, pointedTo, things, unknown, time, times, isTimed, other, amount },
    timeBefore: timeBefore(talked, told, plan),
    monthTold: talked?.month ?? '',
    count: countIn(heard),
    near: [
      ...(near.find((names) => names.length > 0) ?? []),
      ...namesBeside(heard, plan),
      ...(talked?.first && isOfTold ? [talked.first] : []),
      // "How many snacks is that?" behind the vending machine
      ...(unknown.length > 0 && reading.carries.includes('thing') ? (talked?.things.slice(0, 1) ?? []) : []),
      ...(await Promise.all(sold.map((name) => shopsMeant(name, plan)))).flat(),
    ],
    inPassing: [
      ...(await namedInPassing(heard, left, plan)),
      // "How many snacks is that?" may count what was told under another name.
      ...(reading.carries.includes('thing') ? [withoutPlace(talked?.thing ?? '')] : []),
    ],
    listed:
      (things.length < 2 && listBeside(heard, plan)) ||
      together(named.flatMap(parts), reading.change.is, parts(talked?.thing ?? '')),
    left: [
      ...unread,
      ...left,
      ...heard.beside
        .map((each) => each.text)
        .filter((each) => addsToIt.test(each) || (amount === '' && price.test(each))),
      ...(thatMonth.test(said) && time === '' ? ['that month'] : []),
    ],
  }
}

/** "Geico too, please. What was the last bill?" Beside a thing only a shop tells more of it: "bus tickets? VAG, I mean." */
function namesBeside({ asking, beside }: HeardMessage, plan: PlanContext): string[] {
  const isNamed = asking.reading.spans.some(({ kind }) => kind === 'thing')
  return beside.flatMap(({ text }) => [
    ...namesIn(text, plan).flatMap(({ kind, said }) => (!isNamed || kind === 'merchant' ? [said] : [])),
    ...(text.match(/\p{Lu}\p{L}{2,}/gu) ?? []).filter((word) => resolveThing(word, plan)?.constraints.scope),
  ])
}

/** "Is it cheaper? I mean per order": which of several is meant can stand in any sentence. */
function pickIn({ asking, beside }: HeardMessage): Reading['pick'] {
  const sentences = [asking, ...beside]
  const { pick } = (sentences.find(({ reading }) => reading.pick.is !== '-') ?? asking).reading
  const isAverage = pick.is === '-' && sentences.some(({ text }) => averageRow.test(text))
  return isAverage ? { ...pick, is: 'average' } : pick
}

/** "Power bill. Seems high to me. What was the last one?" asks for what another sentence names, and "when did I refuel?" in a verb. */
async function namedInPassing({ asking, beside }: HeardMessage, left: string[], plan: PlanContext) {
  if (asking.reading.spans.some(({ kind }) => kind === 'thing')) return []
  const others = beside.map(async ({ text, reading }) => [
    ...reading.spans.flatMap((span) => (span.kind === 'thing' ? span.text : [])),
    ...(await wordsLeft(text, reading, [], plan, true)),
  ])
  const names = [...left, ...(await Promise.all(others)).flat()].filter((name) => /\p{L}{3}/u.test(name))
  const meant = names.slice(0, 5).map(async (name) => {
    const { text } = withEnglishThings(name, plan)
    return text !== name || resolveThing(name, plan) ? text : namesNear(name, plan)
  })
  return (await Promise.all(meant)).flat()
}

/** "Add the parking", "and without the flights?" */
function together(names: string[], change: Reading['change']['is'], before: string[]): string[] {
  if (change === 'out') return before.filter((name) => !names.includes(name))
  const isAdded = change === 'add' || (change === 'sum' && names.length < 2)
  const all = [...new Set([...(isAdded ? before : []), ...names])]
  // "The car, so fuel, insurance and parking" has its name and its parts.
  return all.filter(
    (name) => all.filter((other) => other !== name && taxonomyParentOf(other) === name).length < 2,
  )
}

/** "What has the car cost me? Gas, Geico and parking." */
function listBeside({ beside }: HeardMessage, plan: PlanContext): string[] | undefined {
  const lists = beside.map(({ text }) =>
    splitThings(text.replace(/^.*: |^(?:i|we) mean |[.!?]+$/gi, ''), plan),
  )
  const labels = lists.map((names) => names.map((name) => resolveThing(name, plan)?.label))
  return labels.find((each): each is string[] => each.length > 1 && !each.includes(undefined))
}

const addsToIt = /^(?:including|incl\.?|plus|also|without|except|not)\b/i
/** "Since when? It was 13.99" asks since when it is something else. */
const price = /\d[.,]\d\d\b/
const thatMonth =
  /\b(?:that|(?:(?:the|that) )?same) (?:month|year|day|week|night|evening)\b|\b(?:both|these|those)(?: \w+)? months\b/i

/** "There is a charge of $61.18 from Tuesday. What is that?" */
function amountIn({ asking, beside }: HeardMessage): string {
  const texts = [asking, ...(pointing.test(asking.text) ? beside : [])].map(({ text }) => text)
  const named = texts.flatMap((text) => amountNamed(text) ?? [])
  const bare = texts.flatMap((text) => moneyMentions(text, { bare: true }).map(({ value }) => value))
  const first = named[0] ?? bare.find((value) => !Number.isInteger(value))
  return first ? formatAmount(first) : ''
}

/** The spans of one kind in the sentence that asks, and those that the others lend it. */
function spansOf({ asking, beside }: HeardMessage, kind: Span['kind'], context: PeriodContext): Span[] {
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

type Named = { name: string; label: string }

function thingsIn(
  heard: HeardMessage,
  talked: TalkedAbout | null,
  plan: PlanContext,
): { known: Named[]; unknown: string[]; things: string[] } {
  const { text, reading } = heard.asking
  const takesThing = reading.carries.includes('thing')
  // "Those three" are the last that were told.
  const told = (talked?.things ?? []).flatMap((name) => splitThings(name, plan))
  const count = countIn(heard)
  // "Our biggest order at Chewy" needs no name of another sentence.
  const isUnmarked = !reading.spans.some(({ kind }) => kind === 'thing') && namesIn(text, plan).length > 0
  const first = withoutPlace(talked?.first ?? '')
  // "When was I at the other one?" is about what did not come first, or was told before.
  const others = told.filter((name, place) => (told.includes(first) ? name !== first : place > 0))
  const other = theOther.test(text) ? others.slice(0, 1) : []
  const spans = isUnmarked || other.length > 0 ? [] : spansOf(heard, 'thing', plan)
  const marked = [...other, ...spans.map((span) => span.text)].flatMap((name) =>
    // "Salt & Cedar" is one sauna.
    resolveThing(name, plan)?.constraints.scope
      ? [name]
      : splitThings(name, plan).flatMap((part) => nameInside(part, plan)),
  )
  const isOfTold = marked.length === 0 && count !== undefined && told.length >= count
  const named =
    marked.length > 0 || isOfTold ? [...marked, ...cardBeside(text, marked, plan)] : unmarkedNames(text, plan)
  const isTold = takesThing || (pointing.test(text) && !allOfThem.test(text))
  // Only accounts have a balance: "what do I owe on that card?"
  const isOfAccount = ofAccounts.has(reading.ask.is) && pointing.test(text)
  const about = (isOfAccount && talked?.account) || talked?.thing
  const before = named.length === 0 && isTold ? (about ?? '') : ''
  const several = named.length > 0 ? [] : told.slice(0, count ?? (reading.change.is === 'sum' ? 2 : 0))
  // What a worksheet was about is known.
  if (several.length < 2 && startsWithPlace.test(before))
    return { known: [], unknown: [], things: splitThings(before, plan) }
  const known: Named[] = []
  const unknown: string[] = []
  for (const name of several.length > 1 ? several : before ? splitThings(before, plan) : named) {
    const label = labelOf(name, reading.ask.is, plan)
    if (label === undefined) unknown.push(name)
    else known.push({ name, label })
  }
  return { known, unknown, things: known.map(({ label }) => label) }
}

/** "Groceries at Safeway on the Visa" is about the card too. What is owed on a loan has its own questions. */
function cardBeside(text: string, marked: readonly string[], plan: PlanContext): string[] {
  const rest = marked.reduce((left, name) => left.replace(name, ' '), text)
  const account = marked.length > 0 ? readAccountNamed(rest, plan) : null
  return account !== null && plan.accountKinds[account] !== 'loan' ? [account] : []
}

const theOther = /\bthe other(?: one)?(?=\P{L}*$| (?:in|this|last)\b)/iu

/** "A Shell fill-up" has a shop in it. */
function nameInside(thing: string, plan: PlanContext): string[] {
  const shops = namesIn(thing, plan).flatMap(({ kind, said }) => (kind === 'merchant' ? [said] : []))
  return shops.length === 0 || resolveThing(thing, plan) ? [thing] : shops
}

/** Of how many it is, as "both" and "those three" tell. The last three months are no three things. */
function countIn({ asking: { text, reading }, beside }: HeardMessage): number | undefined {
  const times = reading.spans.filter(({ kind }) => kind === 'time')
  const rest = times.reduce((left, time) => left.replace(time.text, ' '), text)
  // "She pays half of both. How much is it?"
  const lent = pointing.test(text) ? beside.filter((each) => /\bboth\b/i.test(each.text)) : []
  return countOf([rest, ...lent.map((each) => each.text)].join(' ').toLowerCase())
}

/** "For all these things that repeat" points at more than was told. */
const allOfThem = /\ball (?:my|our|the|this|these|those)\b/i

/** Names of the ledger that the reader model has passed over. */
function unmarkedNames(text: string, plan: PlanContext): string[] {
  const own = namesIn(text, plan)
  if (own.length > 0) return own.map(({ said }) => said)
  // "Our trip" is no name, and still all that was spent on travel.
  return (text.match(ownThing) ?? []).filter((name) => resolveThing(name, plan))
}

function namesIn(text: string, plan: PlanContext) {
  return namesInQuestion(text.toLowerCase(), text, plan).map(({ kind, at, end }) => {
    return { kind, said: text.slice(at, end) }
  })
}

const ownThing = /(?<=\b(?:the|my|our|everything) )(?!other\b)\p{L}{3,}/giu

/** What the ledger calls a thing; undefined for one that it lacks. */
function labelOf(name: string, ask: Ask, plan: PlanContext): string | undefined {
  // What is owed on the car is owed on its loan.
  const key = ` ${plainKey(name.replace(/^(?:the|my|our) | account$/gi, ''))} `
  const accounts = ofAccounts.has(ask)
    ? plan.accounts.filter((account) => ` ${plainKey(account)} `.includes(key))
    : []
  if (accounts.length === 1) return accounts[0]
  // "The car insurance" is Geico, as the rules have it.
  const shop = resolveThing(withEnglishThings(name, plan).text, plan)
  return (shop?.constraints.scope ? shop : resolveThing(name, plan))?.label
}

const ofAccounts: ReadonlySet<Ask> = new Set(['balance', 'debt'])

/** "My Mastercard statement" names an account in a part of it; else what the whole may mean. */
async function namesNear(name: string, plan: PlanContext): Promise<string[]> {
  const words = name.split(/\s+/)
  // "The delivery apps" are several shops.
  const { text: shops } = withEnglishThings(name, plan)
  if (shops !== name && splitThings(shops, plan).length > 1) return [shops]
  const parts = words.length > 1 ? words.flatMap((word) => resolveThing(word, plan)?.label ?? []) : []
  return parts.length > 0 ? [...new Set(parts)] : namesMeant(name, plan)
}

/** The time that is asked for and the one that it is set against, each in plain words. */
function timesIn(heard: HeardMessage, talked: TalkedAbout | null, last: Told | null, plan: PlanContext) {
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
  for (const { text } of spans) {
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
      const { explicit, period } = timeIn(time.text, plan)
      return explicit && (period.kind === 'month' || period.kind === 'months')
    })
  })
}

const sameTime =
  /^(?:in )?(?:(?:the|that) )?(?:same )?(?:period|time|timeframe|month|year|week|day)$|^\w+ then$/i

function timeBefore(talked: TalkedAbout | null, told: Told | null, plan: PlanContext): string {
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
