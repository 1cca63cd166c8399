import { numberFormat, writeMoney } from '../../bridge/write-money.ts'
import { foreignMoneyStyle, moneyStyle } from '../../budget/money/money-style.ts'
import type { Mark, Problem, ProblemFigure } from './problem-figures.ts'
import { type Unit, unitOf } from './time-units.ts'

/** Words a sum; null when the question is of another kind. */
export type WordProblem = (problem: Problem) => string | null

/** Writes an amount in the currency that was typed, or as a mere number where there was none. */
export function money({ currency, figures }: Problem, amount: number): string {
  if (currency === null) return plainNumber(amount)
  const style = foreignMoneyStyle(currency)
  // "$3.459 a gallon" stays what was typed.
  const isTyped = figures.some(({ value }) => value === amount)
  const decimals = Math.max(style.decimals, isTyped ? decimalsOf(amount) : 0)
  return writeMoney(rounded(amount, decimals), style, {
    decimals,
    minus: '−',
    isLedgers: style === moneyStyle(),
  })
}

/** A number as the ledger's country writes it, with no more decimals than it has. */
export function plainNumber(value: number, most = 2): string {
  const short = rounded(value, most)
  const decimals = decimalsOf(short)
  return numberFormat(moneyStyle().locale, decimals).format(short).replace(/^-/, '−')
}

/** How many decimals a number has. */
export function decimalsOf(value: number): number {
  return (/\.(\d+)$/.exec(String(value))?.[1] ?? '').length
}

/** Halves go up, also where a binary fraction lies a little below one: 2.5% of 57 is 1.43. */
function rounded(value: number, decimals: number): number {
  if (Number.isInteger(value)) return value
  const unit = 10 ** decimals
  return Math.sign(value) * (Math.round(Number((Math.abs(value) * unit).toPrecision(14))) / unit) + 0
}

/** A percentage as it was given. */
export function givenPercent(value: number): string {
  return `${plainNumber(value, 4)}%`
}

/** A percentage that was worked out. */
export function percentText(value: number, decimals = 1): string {
  return `${numberFormat(moneyStyle().locale, decimals).format(rounded(value, decimals))}%`
}

/** "1 month", "12 months". */
export function timeText(count: number, unit: Unit): string {
  return `${plainNumber(count, 1)} ${unit}${count === 1 ? '' : 's'}`
}

/** The figures with one of these marks, in their order. */
export function marked({ figures }: Problem, ...marks: Mark[]): ProblemFigure[] {
  return figures.filter(({ mark }) => marks.includes(mark))
}

/** The first figure with each of these marks, where a sum has them all. */
export function oneOfEach({ figures }: Problem, ...marks: Mark[]): ProblemFigure[] {
  return marks.map((each) => figures.find(({ mark }) => mark === each)!)
}

/** The figure that these words stand right before or right behind. */
export function told(
  problem: Problem,
  figures: readonly ProblemFigure[],
  { before, behind }: { before?: RegExp; behind?: RegExp },
): ProblemFigure | undefined {
  return figures.find(({ place }) => {
    // Another figure ends what is said about this one.
    const [, left] = /([^A-Z]*)$/.exec(problem.text.slice(0, place))!
    const [right] = /^[^A-Z]*/.exec(problem.text.slice(place + 1))!
    return Boolean(before?.test(left) || behind?.test(right))
  })
}

const eachUnit = /\b(?:an?|per|each|every) (?:hour|day|week|month|year)\b/g
const byUnit = new RegExp(
  `${eachUnit.source}|\\b(?:hourly|daily|weekly|monthly|yearly|annually|annual)\\b`,
  'g',
)

/** The time for which the result is wanted: "how much a year?" Null for none, and for two. */
export function askedUnit(problem: Problem): Unit | null {
  const units = askedUnits(problem, byUnit)
  return units.size === 1 ? [...units][0] : null
}

/** Whether a result by time is wanted. "Monthly rent" only tells what an amount is. */
export function asksByTime(problem: Problem): boolean {
  return askedUnits(problem, eachUnit).size > 0
}

function askedUnits({ text, figures }: Problem, pattern: RegExp): Set<Unit> {
  const units = Array.from(text.matchAll(pattern), ([asked]) => unitOf(asked))
  return new Set(
    units.filter((unit) => !figures.some((figure) => figure.mark !== 'T' && figure.unit === unit)),
  )
}
