import { isDeepStrictEqual } from 'node:util'
import { isExtreme, isMoneyIn, type Period, type Worksheet } from '../../budget/query/worksheet.ts'
import { isSameFigure, namedThings, onlyDifference, type ToldAnswer } from './alike-answers.ts'
import type { Combining } from './combine-wording.ts'
import { asWholeSum } from './whole-list.ts'

/** The figures that a follow-up means, the newest first, and the one thing in which they differ, if it is one. */
export type CombinedTurns = {
  figures: Worksheet[]
  by: 'period' | 'thing' | null
}

/** Which of the told figures a follow-up means: the newest ones that are alike in everything but one thing. */
export function combineTurns(asked: Combining, told: readonly ToldAnswer[]): CombinedTurns | null {
  const { period } = asked
  if (asked.isProfit && !isInAndOut(told)) return null
  return period ? atNamedTime(asked, told, period) : figuresMeant(asked, told)
}

/** Whether the last two answers told what a shop brought in and what was spent at one, in the same time. */
function isInAndOut([newest, before]: readonly ToldAnswer[]): boolean {
  const [one, other] = [newest?.whole, before?.whole]
  if (!one || !other || !isDeepStrictEqual(one.period, other.period)) return false
  // Of all money the ledger knows better: what went out is more than what was spent.
  if (one.scope.kind !== 'merchant' || other.scope.kind !== 'merchant') return false
  return isMoneyIn(one) !== isMoneyIn(other)
}

/** "How much more was April?" names one of the figures, and "both this year" another time for each. */
function atNamedTime(asked: Combining, told: readonly ToldAnswer[], period: Period): CombinedTurns | null {
  if (asked.ask !== 'sum') {
    // All that are alike: the one that is named need not be among the last two.
    const times = figuresMeant({ ...asked, ask: 'which', between: 'period' }, told)
    const figures = times?.figures ?? []
    const named = figures.find((figure) => isDeepStrictEqual(figure.period, period))
    if (times && named) {
      const others = figures.filter((figure) => figure !== named)
      return { ...times, figures: [named, ...(asked.ask === 'difference' ? others.slice(0, 1) : others)] }
    }
    if (asked.ask === 'difference') return null
  }
  const things = figuresMeant(asked, told)
  if (things?.by !== 'thing') return null
  return { ...things, figures: things.figures.map((figure) => ({ ...figure, period })) }
}

function figuresMeant(asked: Combining, told: readonly ToldAnswer[]): CombinedTurns | null {
  const [newest, ...earlier] = told
  if (!newest) return null
  const { whole, parts } = newest
  const isBeside = (other?: ToldAnswer) => (whole && other?.whole ? onlyDifference(whole, other.whole) : null)
  // "Add them up" behind a list means its rows.
  const isOfAnswers = asked.isOfTwo && isBeside(earlier[0]) !== null
  if (newest.isList && asked.ask !== 'difference' && !asked.count && !asked.between && !isOfAnswers)
    return null
  const before = earlier.find((other) => isBeside(other) === 'period')
  const isOfTimes = asked.ask === 'difference' || asked.between === 'period'
  // "Both in April", then "both in May", are two figures of both.
  if (parts.length > 1 && before && isOfTimes && before.parts.length > 1) {
    return newestAlike(asked, [whole!, before.whole!])
  }
  const sides = asked.ask === 'sum' ? asTotals(parts) : parts
  if (sides.length > 1 && (asked.count ?? 0) <= sides.length) {
    return newestAlike(
      { ...asked, count: asked.count ?? (asked.ask === 'difference' ? 2 : sides.length) },
      sides,
    )
  }
  const figures = told.flatMap((answer) => (answer.parts.length > 1 ? answer.parts : (answer.whole ?? [])))
  const isOfTotals = asked.ask === 'sum' && whole !== null && isPerPurchase(whole)
  return newestAlike(asked, eachOnce(isOfTotals ? figures.map(asWholeSum) : figures))
}

export function eachOnce(figures: readonly Worksheet[]): Worksheet[] {
  return figures.filter((figure, at) => figures.findIndex((other) => isSameFigure(figure, other)) === at)
}

/** No sum of what a ride costs at one and at the other says anything: "both in total" is what was spent. */
export function asTotals(figures: readonly Worksheet[]): Worksheet[] {
  return figures.map((each) => (isPerPurchase(each) ? asWholeSum(each) : each))
}

function isPerPurchase({ aggregate, groupBy }: Worksheet): boolean {
  return aggregate === 'average' && groupBy !== 'month'
}

function newestAlike(asked: Combining, told: readonly Worksheet[]): CombinedTurns | null {
  const [newest, ...earlier] = told
  if (!newest) return null
  // The biggest purchase on a card lies within what was spent on it.
  const isSum = asked.ask === 'sum' && !isExtreme(newest)
  const sums = isSum ? earlier.filter((each) => !isExtreme(each)) : []
  const alike = alikeFigures(asked, newest, earlier) ?? alikeFigures(asked, newest, sums)
  const wanted = asked.count ?? (asked.ask === 'difference' ? 2 : undefined)
  // Groceries and restaurants, "together", are not added to the whole plan that was told before them.
  const whole =
    alike?.by === 'thing' && namedThings(newest) ? alike.figures.findIndex((each) => !namedThings(each)) : -1
  if (alike && isSum && whole >= 2 && asked.count === undefined)
    return { ...alike, figures: alike.figures.slice(0, whole) }
  if (alike && alike.figures.length >= (wanted ?? 2))
    return { ...alike, figures: alike.figures.slice(0, wanted) }
  // The flight and the hotel are two questions of their own, and still two amounts.
  const others = told.slice(0, wanted ?? 2)
  // The biggest of everything is a part of everything, and beside another month it says nothing.
  const isOfAll = others.some((each) => isExtreme(each) && each.scope.kind === 'all')
  // Nor is what went to a shop more than what one visit costs.
  const isMixed = new Set(others.map(isPerPurchase)).size > 1
  const isMeant = !isOfAll && !isMixed && asked.between === undefined && others.length === (wanted ?? 2)
  return isMeant ? { figures: others, by: null } : null
}

function alikeFigures(
  asked: Combining,
  newest: Worksheet,
  earlier: readonly Worksheet[],
): CombinedTurns | null {
  const kinds = earlier.map((other) => onlyDifference(newest, other))
  const fits = (kind: 'period' | 'thing' | null) => kind !== null && (asked.between ?? kind) === kind
  // Something else that was asked in between is passed over only where two times are set against each other.
  const isPassed = asked.between !== undefined || asked.ask !== 'sum'
  const first = fits(kinds[0]) || !isPassed ? 0 : kinds.findIndex((kind) => kind === 'period' && fits(kind))
  const by = kinds[first] ?? null
  if (by === null || !fits(by)) return null
  const end = kinds.findIndex((kind, at) => at > first && kind !== by)
  return { by, figures: [newest, ...earlier.slice(first, end < 0 ? undefined : end)] }
}
