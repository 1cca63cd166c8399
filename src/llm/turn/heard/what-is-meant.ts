import { formatAmount } from '../../../budget/money/money-format.ts'
import { moneyMentions } from '../../../budget/money/money-text.ts'
import type { PlanContext } from '../../../payloads/plan-context.ts'
import type { Reading } from '../../host/message-reader.ts'
import { type AmountBounds, readAmountBounds } from '../../reader/amount-bounds.ts'
import { amountNamed } from '../../reader/amount-words.ts'
import { averageRow } from '../../reader/ranking.ts'
import { splitExclusionClause } from '../../worksheet/left-out-clause.ts'
import { shopsMeant } from '../../worksheet/near-categories.ts'
import { shopsTranslated } from '../../worksheet/shops-by-meaning.ts'
import { splitThings } from '../../worksheet/thing-lists.ts'
import type { Told } from '../../worksheet/told.ts'
import type { HeardMessage } from './heard-message.ts'
import { startsWithPlace, withoutPlace } from './plain-words.ts'
import { inFull, pointing } from './shorter-message.ts'
import type { Kind, TalkedAbout } from './talked-about.ts'
import {
  countIn,
  listBeside,
  namedInPassing,
  namesBeside,
  namesNear,
  thingsIn,
  together,
} from './things-said.ts'
import { thatMonth, timeBefore, timesIn } from './times-said.ts'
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
  /** The rows that the talk was about: "why was I charged interest? How often was that?" */
  kindBefore: Kind | null
  /** The one shop that was told, whatever it was asked by. */
  shopTold: string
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
  /** Between which amounts each charge is to lie. */
  bounds: AmountBounds | null
  /** What else was said, and no plain question could hold. */
  left: string[]
}

/** Looks up the names and times of a message. */
export async function whatIsMeant(
  typed: string,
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
  const beside = namesBeside(heard, plan)
  const isWithPointed = withPointed.test(said)
  const near = await Promise.all(unknown.map((name) => namesNear(name, plan)))
  const named = [...things, ...near.flatMap(([nearest]) => nearest ?? [])]
  const left = await wordsLeft(said, reading, known, plan, amount !== '')
  const sold = [...known.map(({ name }) => name), ...unknown].filter((name) => !startsWithPlace.test(name))
  const parts = (name: string) => splitThings(withoutPlace(name), plan)
  // "Which shop gets the most?" is about no thing, and still "how much did I leave there?" means one.
  const isOfTold = talked?.thing
    ? things.includes(talked.thing)
    : reading.carries.includes('thing') || pointing.test(said)
  return {
    ...{ reading, said, pointedTo, things, unknown, time, times, isTimed, other, amount },
    timeBefore: timeBefore(talked, told, plan),
    monthTold: talked?.month ?? '',
    kindBefore: talked?.kind ?? null,
    shopTold: withoutPlace(talked?.shop ?? ''),
    count: countIn(heard),
    bounds: boundsIn(heard, plan),
    near: [
      ...(near.find((names) => names.length > 0) ?? []),
      ...beside,
      ...(talked?.first && isOfTold ? [talked.first] : []),
      // "How many snacks is that?" behind the vending machine
      ...(unknown.length > 0 && reading.carries.includes('thing') ? (talked?.things.slice(0, 1) ?? []) : []),
      // "The Christmas market" may have been read as a time.
      ...[...known.flatMap(({ name }) => shopsTranslated(name, 1)), ...shopsTranslated(typed, 2)],
      ...(await Promise.all(sold.map((name) => shopsMeant(name, plan)))).flat(),
    ],
    inPassing: [
      ...(await namedInPassing(heard, left, plan)),
      // "How many snacks is that?" may count what was told under another name.
      ...(reading.carries.includes('thing') ? [withoutPlace(talked?.thing ?? '')] : []),
    ],
    listed:
      ((things.length < 2 || said.includes(': ')) && listBeside(heard, plan)) ||
      together(
        named.flatMap(parts),
        isWithPointed ? 'add' : reading.change.is,
        isWithPointed && beside.length > 0 ? beside : parts(talked?.thing ?? ''),
      ),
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

/** "I love Starbucks. What did I spend there and at Costco?" */
const withPointed = /\b(?:there|that|it|them) (?:and|plus)\b|\b(?:and|plus) (?:there|that|it|them)\b/i

/** "Is it cheaper? I mean per order": which of several is meant can stand in any sentence. */
function pickIn({ asking, beside }: HeardMessage): Reading['pick'] {
  const sentences = [asking, ...beside]
  const { pick } = (sentences.find(({ reading }) => reading.pick.is !== '-') ?? asking).reading
  const isAverage = pick.is === '-' && sentences.some(({ text }) => averageRow.test(text))
  return isAverage ? { ...pick, is: 'average' } : pick
}

/** "Coffee over $5"; "not counting those under $5" leaves the others. */
function boundsIn({ sentences }: HeardMessage, plan: PlanContext): AmountBounds | null {
  const text = sentences.map((each) => each.text.toLowerCase()).join(' ')
  const leftOut = splitExclusionClause(text).clause
  const out = leftOut && readAmountBounds(leftOut, plan)
  if (!out) return readAmountBounds(text, plan)
  const { minAmount, minInclusive, maxAmount, maxInclusive } = out
  if (minAmount !== undefined && maxAmount !== undefined) return null
  return minAmount === undefined
    ? { minAmount: maxAmount, ...(!maxInclusive && { minInclusive: true }) }
    : { maxAmount: minAmount, ...(!minInclusive && { maxInclusive: true }) }
}

const addsToIt = /^(?:including|incl\.?|plus|also|without|except|not)\b/i
/** "Since when? It was 13.99" asks since when it is something else. */
const price = /\d[.,]\d\d\b/
/** "There is a charge of $61.18 from Tuesday. What is that?" */
function amountIn({ asking, beside }: HeardMessage): string {
  const texts = [asking, ...(pointing.test(asking.text) ? beside : [])].map(({ text }) => text)
  const named = texts.flatMap((text) => amountNamed(text) ?? [])
  const bare = texts.flatMap((text) => moneyMentions(text, { bare: true }).map(({ value }) => value))
  const first = named[0] ?? bare.find((value) => !Number.isInteger(value))
  return first ? formatAmount(first) : ''
}
