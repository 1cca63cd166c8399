import type { Problem } from './problem-figures.ts'
import { decimalsOf, givenPercent, money, plainNumber } from './problem-text.ts'

/** "What is 12 times 44", "(45+38)*1.2", "7% of 6100 plus 200": figures and signs, and no further word. */
export function expression(problem: Problem): string | null {
  const signs = wordsOfSigns.reduce((text, [words, sign]) => text.replace(words, sign), problem.text)
  const text = signs.replace(/\s+/g, '')
  if (!/^[-+*/()MNPRW]+$/.test(text) || !/[MNPRW)][-+*/]/.test(text) || isDate(problem)) return null
  const figures = problem.figures.map(({ mark, value }): Value => {
    if (mark === 'P') return { amount: value / 100, money: 0, text: givenPercent(value) }
    const isMoney = (mark === 'M' || mark === 'R') && problem.currency !== null
    return {
      amount: value,
      money: isMoney ? 1 : 0,
      text: isMoney ? money(problem, value) : plainNumber(value, 6),
    }
  })
  const result = evaluate(text, figures)
  if (!result || !Number.isFinite(result.amount) || result.money < 0 || result.money > 1) return null
  const decimals = Math.min(6, Math.max(2, ...problem.figures.map(({ value }) => decimalsOf(value))))
  return `${result.text} = ${result.money ? money(problem, result.amount) : plainNumber(result.amount, decimals)}.`
}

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
  // "100 + 10%" means ten percent of the hundred, and is read as such elsewhere.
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

/** `money` is 1 for an amount, 0 for a mere number, and anything else for what nobody can mean. */
type Value = { amount: number; money: number; text: string }

/** Products before sums, from left to right; null where the signs do not fit together. */
function evaluate(text: string, figures: readonly Value[]): Value | null {
  let [at, next] = [0, 0]
  const sum = (): Value | null => joined(product, '+-')
  const product = (): Value | null => joined(single, '*/')

  function joined(part: () => Value | null, signs: string): Value | null {
    let left = part()
    while (left && at < text.length && signs.includes(text[at])) {
      const sign = text[at++]
      const right = part()
      left = right && combine(left, sign, right)
    }
    return left
  }

  function single(): Value | null {
    if (/[MNPRW]/.test(text[at] ?? '')) {
      at++
      return figures[next++]
    }
    if (text[at++] !== '(') return null
    const inner = sum()
    return inner && text[at++] === ')' ? { ...inner, text: `(${inner.text})` } : null
  }

  const result = sum()
  return at === text.length ? result : null
}

function combine(left: Value, sign: string, right: Value): Value | null {
  const [a, b] = [left.amount, right.amount]
  const written = (shown: string) => `${left.text} ${shown} ${right.text}`
  if (sign === '*') return { amount: a * b, money: left.money + right.money, text: written('×') }
  if (sign === '/') return { amount: a / b, money: left.money - right.money, text: written('÷') }
  // A percentage is added to what stands before it, and that is no plain sum.
  if (left.text.endsWith('%') || right.text.endsWith('%')) return null
  const isMoney = Math.max(left.money, right.money)
  return sign === '+'
    ? { amount: a + b, money: isMoney, text: written('+') }
    : { amount: a - b, money: isMoney, text: written('−') }
}
