import { formatAmount } from '../../../budget/money/money-format.ts'
import { moneyMentions } from '../../../budget/money/money-text.ts'
import type { Receipt } from '../../../budget/query/query-records.ts'
import { amountsInDigits } from '../../reader/amount-words.ts'
import { words } from '../../reader/wording.ts'
import { answerArithmetic } from '../../written/word-problems.ts'
import { workedOut } from '../stages/calculator.ts'
import type { Answer, ChatTurn } from '../turn-records.ts'

type WorkedOut = { question: string; answer: Answer }

/**
 * Sums of an amount of the message with what was told last, or with what it asks for itself: `asRead`, and `together` what
 * several things come to.
 */
export function sumsMeant(
  message: string,
  history: readonly ChatTurn[],
  asRead?: Receipt,
  together: readonly string[] = [],
): WorkedOut[] {
  const texts = history.flatMap(({ role, text }) => (role === 'assistant' ? [text] : [])).toReversed()
  const [told, before] = texts.map(firstAmount)
  const asked = asRead && !asRead.empty ? Math.abs(asRead.total) : undefined
  const figures = new Set([told, asked, ...together.map(firstAmount)])
  const sums = [...figures].flatMap((figure) => (figure ? sumsWith(figure, message) : []))
  // "What percentage is it?" behind two figures
  if (told && before && inPercent.test(message))
    sums.push(partOf(Math.min(told, before), Math.max(told, before)))
  const [held, each] = [...figures].filter((figure) => figure !== undefined && figure > 0)
  // "How many months of rent is that?"
  if (held && each && howLong.test(message))
    sums.push(`How long would ${formatAmount(held)} last at ${formatAmount(each)} a month?`)
  return sums.flatMap((question) => {
    const text = answerArithmetic(question)?.text
    return text ? [{ question, answer: workedOut(text, question) }] : []
  })
}

function firstAmount(text: string): number | undefined {
  return moneyMentions(text)[0]?.value
}

function partOf(part: number, all: number): string {
  return `${formatAmount(part)} of ${formatAmount(all)} in percent`
}

function sumsWith(value: number, message: string): string[] {
  const figure = formatAmount(value)
  const parts = half.test(message) ? '2' : sharing.exec(amountsInDigits(message.toLowerCase()))?.[1]
  if (inPercent.test(message)) return amountsIn(message).map((amount) => partOf(amount, value))
  const sums = [
    ...(parts ? [`${figure} / ${parts}`] : []),
    ...amountsIn(message).flatMap((amount) => {
      const both = [figure, formatAmount(amount)]
      if (setsOff.test(message)) return (amount > value ? both.toReversed() : both).join(' - ')
      return adds.test(message) ? both.join(' + ') : []
    }),
  ]
  const shares = Array.from(message.matchAll(percent), ([, share]) => `${share}% of ${figure}`)
  if (!aYear.test(message)) return [...shares, ...sums]
  return [...shares, ...(sums.length > 0 ? sums.map((sum) => `(${sum}) * 12`) : [`${figure} * 12`])]
}

const howLong = words('how (long|many months)')
export const aYear: RegExp = words(
  '(a|per|each|every|one|1|whole|full|the) (year|yr|annum)|yearly|annually|(12|twelve) months',
)
const setsOff = words(
  'left|remains?|remaining|ow(e|ed|ing)|after|under|without|minus|off',
  'need|missing|short|far|more|less|difference|instead',
)
const adds = words('add|adding|plus|put|save|saved|together|total')
const half = words('half')
const inPercent = words('(how (many|much)|what|in|as|a) (percent|percentage|%)')
const sharing = /\b(?:split|share[ds]?|divided?|over|among|between)\b.*?\b(\d\d?) (?:\p{L}+)?/u
const percent = /(\d+(?:[.,]\d+)?)\s?(?:%|percent|per cent)/gi

/** The amounts of a message, with or without their currency. A year is none. */
export function amountsIn(message: string): number[] {
  const text = amountsInDigits(message.toLowerCase())
  const marked = moneyMentions(text, { bare: true }).map(({ value }) => value)
  const bare = Array.from(text.matchAll(bareNumber), ([number]) => Number(number))
  const found = new Set([...marked, ...bare.filter((value) => value < 1990 || value > 2050)])
  return [...found].slice(0, 2)
}

const bareNumber = /(?<![\d.,:/-])\d{2,7}(?![\d.,:/%-]*\d|%| ?percent)/g
