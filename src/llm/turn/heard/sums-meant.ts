import { formatAmount } from '../../../budget/money/money-format.ts'
import { moneyMentions } from '../../../budget/money/money-text.ts'
import type { Receipt } from '../../../budget/query/query-records.ts'
import { lastText } from '../../host/continuing.ts'
import { amountsInDigits } from '../../reader/amount-words.ts'
import { words } from '../../reader/wording.ts'
import { answerArithmetic } from '../../written/word-problems.ts'
import { workedOut } from '../stages/calculator.ts'
import type { Answer, ChatTurn } from '../turn-records.ts'

type WorkedOut = { question: string; answer: Answer }

/** Sums of an amount of the message with what was told last, or with what it asks for itself: `asRead`. */
export function sumsMeant(message: string, history: readonly ChatTurn[], asRead?: Receipt): WorkedOut[] {
  const [told] = moneyMentions(lastText(history, 'assistant') ?? '')
  const figures = new Set([told?.value, asRead && !asRead.empty ? Math.abs(asRead.total) : undefined])
  const sums = [...figures].flatMap((figure) => (figure ? sumsWith(figure, message) : []))
  return sums.flatMap((question) => {
    const text = answerArithmetic(question)?.text
    return text ? [{ question, answer: workedOut(text, question) }] : []
  })
}

function sumsWith(value: number, message: string): string[] {
  const figure = formatAmount(value)
  const sums = [
    ...(half.test(message) ? [`${figure} / 2`] : []),
    ...amountsIn(message).flatMap((amount) => {
      const both = [figure, formatAmount(amount)]
      if (setsOff.test(message)) return (amount > value ? both.toReversed() : both).join(' - ')
      return adds.test(message) ? both.join(' + ') : []
    }),
  ]
  const parts = Array.from(message.matchAll(percent), ([, share]) => `${share}% of ${figure}`)
  if (!aYear.test(message)) return [...parts, ...sums]
  return [...parts, ...(sums.length > 0 ? sums.map((sum) => `(${sum}) * 12`) : [`${figure} * 12`])]
}

const aYear = words(
  '(a|per|each|every|one|1|whole|full|the) (year|yr|annum)|yearly|annually|(12|twelve) months',
)
const setsOff = words(
  'left|remains?|remaining|owe|owing|after|under|without|minus|off',
  'need|missing|short|far|more|less|difference|instead',
)
const adds = words('add|adding|plus|put|save|saved|together|total')
const half = words('half')
const percent = /(\d+(?:[.,]\d+)?)\s?(?:%|percent|per cent)/gi

/** The amounts of a message, with or without their currency. A year is none. */
function amountsIn(message: string): number[] {
  const text = amountsInDigits(message.toLowerCase())
  const marked = moneyMentions(text, { bare: true }).map(({ value }) => value)
  const bare = Array.from(text.matchAll(bareNumber), ([number]) => Number(number))
  const found = new Set([...marked, ...bare.filter((value) => value < 1990 || value > 2050)])
  return [...found].slice(0, 2)
}

const bareNumber = /(?<![\d.,:/-])\d{2,7}(?![\d.,:/%-]*\d|%| ?percent)/g
