import { formatAmount } from '../../budget/money/money-format.ts'
import { moneyInText } from '../../budget/money/money-text.ts'
import { numbersInText } from '../../budget/money/number-text.ts'
import { filterAdvice } from './advice.ts'
import { sentencesOf } from './sentences.ts'

const mostSentences = 3
const fewestWords = 5

/** The sentences of a model's note that hold against the facts it was given; empty when none does. */
export function checkNoteSentences(note: string, facts: string): string {
  const given = new Set(figuresOf(facts))
  return sentencesOf(note)
    .map((sentence) => sentence.trim())
    .filter(
      (sentence) =>
        !/^I\b/.test(sentence) &&
        sentence.split(/\s+/).length >= fewestWords &&
        figuresOf(sentence).every((figure) => given.has(figure)) &&
        !advises.test(sentence) &&
        filterAdvice('', sentence, { given: facts }) === sentence,
    )
    .slice(0, mostSentences)
    .join(' ')
}

const advises =
  /\b(?:you should|consider|try to|make sure|be careful|cut back|cancel|reduce|save more|aim to|keep an eye)\b/i

/** The figures of a text, each as any text would write it. What can be a day of the month is none. */
function figuresOf(text: string): string[] {
  const amounts = moneyInText(text)
  const rest = amounts.reduce(
    (left, { start, end }) => left.slice(0, start) + ' '.repeat(end - start) + left.slice(end),
    text,
  )
  const numbers = numbersInText(rest).map(({ value, end }) => ({
    value,
    unit: /^\s?%/.exec(rest.slice(end)),
  }))
  return [
    ...amounts.map(({ value }) => formatAmount(Math.abs(value))),
    ...numbers
      .filter(({ value, unit }) => unit || value > 31)
      .map(({ value, unit }) => value + (unit ? '%' : '')),
  ]
}

/** A note speaks to the person; small models write as if they were it. */
export function toSecondPerson(text: string): string {
  return text
    .replace(/(?<=^|[.!?]\s+)I (?=(?:spent|made|paid)\b)/g, 'You ')
    .replace(/\bI (?=(?:spent|made|paid)\b)/g, 'you ')
    .replace(/\bMy (?=(?:income|spending|largest|biggest)\b)/g, 'Your ')
    .replace(/\bmy (?=(?:income|spending|largest|biggest)\b)/g, 'your ')
}
