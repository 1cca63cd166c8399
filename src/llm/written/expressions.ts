/*
 * Works out a question that is nothing but a sum. The text arrives with a letter mark in place of
 * each figure; words are turned into signs, and any word left over ends the attempt with null. The
 * sum is then evaluated twice, the second time with its money doubled, to learn whether the result
 * is an amount or a mere number.
 */
import { evaluateExpression } from '../host/evaluate-expression.ts'
import type { Problem, ProblemFigure } from './problem-figures.ts'
import { decimalsOf, givenPercent, money, plainNumber } from './problem-text.ts'

/** "What is 12 times 44", "(45+38)*1.2", "7% of 6100 plus 200": figures and signs, and no further word. */
export function expression(problem: Problem): string | null {
  const signs = wordsOfSigns.reduce((text, [words, sign]) => text.replace(words, sign), problem.text)
  const text = signs.replace(/\s+/g, '')
  // "Divided by 5 months"
  if (!/^(?:[-+*/()MNPRW]|(?<=[*/])T)+$/.test(text) || !/[MNPRW)][-+*/]/.test(text) || isDate(problem))
    return null
  if (addsPercentage.test(text)) return null
  const isMoney = ({ mark }: ProblemFigure) => problem.currency !== null && (mark === 'M' || mark === 'R')
  // The first mark takes the first figure, the second the next, and so on. The rewrites in
  // `wordsOfSigns` must therefore keep the marks in their order. The count starts afresh with each
  // call.
  const withFigures = (sum: string, write: (figure: ProblemFigure) => string) => {
    let next = 0
    return sum.replace(/[MNPRTW]/g, () => write(problem.figures[next++]))
  }
  const resultWith = (times: number) => {
    const amount = (figure: ProblemFigure) => (isMoney(figure) ? figure.value * times : figure.value)
    return resultOf(withFigures(text, (figure) => `${amount(figure)}${figure.mark === 'P' ? '%' : ''}`))
  }
  const result = resultWith(1)
  if (result === null) return null
  // Twice the money makes twice an amount, and as much of a mere number. "$20 × $5" is neither.
  const growth = resultWith(2)! / result
  // $20 × $5 is 100, and doubled 400: growth 4. 10 ÷ $5 is 2, and doubled 1: growth 0.5.
  if (growth === 4 || growth === 0.5) return null
  // Signs are spaced and replaced before the figures go in, so a minus within a figure stays
  // untouched.
  const working = withFigures(
    text.replace(/[-+*/]/g, (sign) => ` ${writtenSigns[sign]} `),
    (figure) => {
      if (figure.mark === 'P') return givenPercent(figure.value)
      return isMoney(figure) ? money(problem, figure.value) : plainNumber(figure.value, 6)
    },
  )
  // Follows the most precise figure, within 2 to 6 places.
  const decimals = Math.min(6, Math.max(2, ...problem.figures.map(({ value }) => decimalsOf(value))))
  return `${working} = ${growth === 1 ? plainNumber(result, decimals) : money(problem, result)}.`
}

const writtenSigns: Record<string, string> = { '+': '+', '-': '−', '*': '×', '/': '÷' }

/** "100 + 10%" means ten percent of the hundred, and is read as such elsewhere. */
const addsPercentage = /(?:^|[-+(])P(?:[-+)]|$)/

function resultOf(sum: string): number | null {
  try {
    return evaluateExpression(sum)
  } catch {
    return null
  }
}

/**
 * Applied from top to bottom: the forms with "divide", "multiply" and "add" must fill the whole
 * text, so greetings and closing marks have to go first.
 */
const wordsOfSigns: readonly [RegExp, string][] = [
  [/[\s?!.=]+$/, ''],
  [/^(?:(?:hi|hey|ok|so|and|please|can you|could you|quick|question)[\s,:]+)*/, ''],
  [
    /^(?:tell me |work out |calculate |compute |solve |do the maths? )?(?:(?:what|how much)(?:'s|s| is| are| would| does)? |work out |calculate |compute |solve )?/,
    '',
  ],
  [/^(?:divide|split) ([MN]) (?:by|into|between|among) ([MNW])$/, '$1/$2'],
  [/^multiply ([MN]) (?:by|with) ([MN])$/, '$1*$2'],
  [/^add ([MN]) (?:and|to) ([MN])$/, '$1+$2'],
  [/\b(?:multiplied by|times)\b|×/g, '*'],
  [/\bdivided by\b|÷/g, '/'],
  [/\b(?:plus|added to)\b/g, '+'],
  [/\b(?:minus|take away)\b|−/g, '-'],
  [/(?<=P) of (?:an? |the )?(?=[MNP(])/g, '*'],
]

/** "06/03" and "2026-06" are days and months. */
function isDate({ source, figures }: Problem): boolean {
  const isPlain = figures.every(({ mark }) => mark === 'M' || mark === 'N')
  return (
    isPlain &&
    (/^\d{1,2}([/-])\d{1,2}(?:\1\d{2,4})?$/.test(source) ||
      /\b\d\d?-\d\d?-\d{2,4}\b|\b(?:19|20)\d\d-(?:\d|1[0-2])(?!\d)|\b0\d[/-]|[/-]0\d\b|\b\d{3}-\d{4}\b/.test(
        source,
      ))
  )
}
