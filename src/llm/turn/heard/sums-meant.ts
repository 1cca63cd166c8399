import { formatAmount, isSameAmount } from '../../../budget/money/money-format.ts'
import { moneyMentions } from '../../../budget/money/money-text.ts'
import type { Ask, Reading } from '../../host/message-reader.ts'
import { amountsInDigits } from '../../reader/amount-words.ts'
import { monthIndexOf } from '../../reader/month-words.ts'
import { monthlyWordsPattern } from '../../reader/reader-words.ts'
import { percentIn } from '../../reader/share-questions.ts'
import { words } from '../../reader/wording.ts'
import { answerArithmetic } from '../../written/word-problems.ts'
import { workedOut } from '../stages/calculator.ts'
import type { Answer, ChatTurn } from '../turn-records.ts'

export type WorkedOut = { question: string; answer: Answer }

/** What is known beside what was told: the figure that is asked for, the newest charge of what is named, the rules' answers. */
type Known = Record<'asked' | 'newest', readonly number[]> & { found: readonly Answer[]; thisMonth: string }

/** Sums of an amount of the message with what was told last, or with what is known of the things that it names. */
export function sumsMeant(
  message: string,
  history: readonly ChatTurn[],
  { ask, otherAsks, change, spans }: Reading,
  { asked, newest, found, thisMonth }: Known,
): WorkedOut[] {
  const texts = history.flatMap(({ role, text }) => (role === 'assistant' ? [text] : [])).toReversed()
  const [told = 0] = texts.map(firstAmount)
  // What several things come to
  const together = found.flatMap(({ state, text }) => (state?.combined ? firstAmount(text) : []))
  const figures = [...new Set([told, ...asked, ...newest, ...together])].filter((figure) => figure > 0)
  const sums = figures.flatMap((figure) => sumsWith(figure, message))
  const times = spans.flatMap(({ kind, text }) => (kind === 'time' ? [text] : []))
  sums.push(...untilThen(message, monthsUntil(times.join(' '), thisMonth), told))
  // "What stays of it when the rent is paid?", "and this year without that one?"
  const isLess = change.is === 'out' || setsOff.test(message)
  if (isLess || [ask, ...otherAsks].some(({ is }) => whatStays.has(is))) {
    const others = isLess ? [...newest, ...asked, ...together] : newest
    sums.push(...pairs(told, others).map(([more, less]) => `${formatAmount(more)} - ${formatAmount(less)}`))
  }
  const [held, each] = figures
  // "How many months of rent is that?"
  if (held && each && howLong.test(message))
    sums.push(`How long would ${formatAmount(held)} last at ${formatAmount(each)} a month?`)
  return [...new Set(sums)].flatMap((question) => {
    const text = answerArithmetic(question)?.text
    return text ? [{ question, answer: workedOut(text, question) }] : []
  })
}

type Pair = [more: number, less: number]

/** A figure beside each of the others, the larger one first. */
function pairs(figure: number, others: readonly number[]): Pair[] {
  const beside = figure > 0 ? others.filter((other) => other > 0 && other !== figure) : []
  return beside.map((other) => [Math.max(figure, other), Math.min(figure, other)])
}

const whatStays: ReadonlySet<Ask> = new Set(['left', 'kept', 'reach', 'balance'])

function firstAmount(text: string): number {
  const [first = 0, before = 0, now = 0] = moneyMentions(text).map(({ value }) => value)
  // "It went up by 2.50, from 15.49 to 17.99": what it is now was told last.
  return now > 0 && first < before && isSameAmount(Math.abs(now - before), first) ? now : first
}

/** How many months are told, or lie before the next one of a name. */
function monthsUntil(time: string, thisMonth: string): number {
  const [month] = (time.match(/\p{L}{3,}/gu) ?? []).flatMap((word) => monthIndexOf(word) ?? [])
  const count = /\b\d\d?\b(?! (?:day|week|year))/.exec(amountsInDigits(time))?.[0] ?? 0
  return month === undefined ? Number(count) : ((month + 12 - Number(thisMonth.slice(5))) % 12) + 1
}

/** What is put away until then, or what it takes: "250 a month until December", "3000 by next June". */
function untilThen(message: string, months: number, told: number): string[] {
  const [amount] = monthlyWordsPattern.test(message) ? amountsIn(message) : []
  if (!amount) return []
  const [figure, had] = [amount, told].map(formatAmount)
  const saved = `${figure} * ${months}`
  const sums = months > 0 ? [saved, `${had} + ${saved}`, `${figure} / ${months}`] : []
  return howLong.test(message) ? [...sums, `How long to save ${had} at ${figure} a month?`] : sums
}

function partOf(part: number, all: number): string {
  return `${formatAmount(part)} of ${formatAmount(all)} in percent`
}

function sumsWith(value: number, message: string): string[] {
  const figure = formatAmount(value)
  const inDigits = amountsInDigits(message.toLowerCase())
  const told = percentIn(message)
  // "A quarter of that"
  const isFraction = told && !/\d/.test(message.slice(told.start, told.end))
  const parts = isFraction ? Math.round(100 / told.percent) : sharing.exec(inDigits)?.[1]
  if (inPercent.test(message)) return amountsIn(message).map((amount) => partOf(amount, value))
  const sums = [
    ...(parts ? [`${figure} / ${parts}`] : []),
    ...amountsIn(message).flatMap((amount) => {
      const both = [figure, formatAmount(amount)]
      if (setsOff.test(message)) return (amount > value ? both.toReversed() : both).join(' - ')
      return adds.test(message) ? both.join(' + ') : []
    }),
  ]
  const shares = Array.from(inDigits.matchAll(percent), ([, share]) => `${share}% of ${figure}`)
  if (!aYear.test(message)) return [...shares, ...sums]
  return [...shares, ...(sums.length > 0 ? sums.map((sum) => `(${sum}) * 12`) : [`${figure} * 12`])]
}

const howLong = words('(?<!\\bevery )how (long|many months)')
export const aYear: RegExp = words(
  '(a|per|each|every|one|1|whole|full|the) (year|yr|annum)|yearly|annually|(12|twelve) months',
)
const setsOff = words(
  'left|remains?|remaining|ow(e|ed|ing)|after|under|without|minus|off',
  'need|missing|short|far|more|less|difference|instead',
)
const adds = words('add|adding|plus|put|save|saved|together|total')
export const inPercent: RegExp = words('(how (many|much)|what|in|as|a) (percent|percentage|%)')
const sharing = /\b(?:split|share[ds]?|divided?|over|among|between)\b.*?\b(\d\d?) (?:\p{L}+)?/u
const percent = /(\d+(?:[.,]\d+)?)\s?(?:%|percent|per cent)/gi

/** The amounts of a message, with or without their currency. A year is none. */
export function amountsIn(message: string): number[] {
  const text = amountsInDigits(message.toLowerCase())
  const marked = moneyMentions(text, { bare: true }).map(({ value }) => value)
  const bare = Array.from(text.matchAll(bareNumber), ([number]) => Number(number))
  const found = new Set([...marked, ...bare.filter((value) => value < 2010 || value > 2040)])
  return [...found].slice(0, 2)
}

const bareNumber = /(?<![\d.,:/-])\d{2,7}(?![\d.,:/%-]*\d|%| ?percent)/g
