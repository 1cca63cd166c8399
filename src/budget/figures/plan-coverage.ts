import { addMonths } from '../../bridge/days.ts'
import { categoriesById } from '../ledger/category-list.ts'
import { roundMoney } from '../money/money-format.ts'
import { linesInTotal, type PlanLineRow } from './plan-lines.ts'
import { monthSpend, sum } from './spending.ts'
import { averagedMonths } from './whole-months.ts'

/** How much of a month's spending its plan is for. */
export type PlanCoverage = {
  /** What was spent in the categories that have a plan. */
  plannedSpent: number
  /** What was spent in each of the others by its id, the most first. */
  unplanned: [category: number, spent: number][]
  /**
   * Whether the plan leaves out a part of what the person usually spends. Somebody who has set a target for coffee alone
   * has not overspent by the rent: such a plan is held against `plannedSpent`. What comes once makes no partial plan, and
   * counts against it; but a single month does not tell that from a habit.
   */
  isPartial: boolean
}

/** So much of what is usually spent lies in a plan that is for the whole. */
const wholePlanShare = 0.9

/** What counts against a plan, of all that was `spent`. */
export function spentOfPlan(
  { isPartial, plannedSpent }: Pick<PlanCoverage, 'isPartial' | 'plannedSpent'>,
  spent: number,
): number {
  return isPartial ? plannedSpent : spent
}

export function planCoverage(month: string, lines: readonly PlanLineRow[]): PlanCoverage {
  const planned = new Set<number | null>(linesInTotal(lines).map((line) => line.category_id))
  const isPlanned = (id: number) => planned.has(id) || planned.has(groupOf(id))
  const { byCategory, totalSpent } = monthSpend(month)
  const unplanned = [...byCategory].flatMap(([id, spend]): [number, number][] =>
    isPlanned(id) || spend === 0 ? [] : [[id, roundMoney(spend)]],
  )
  return {
    plannedSpent: roundMoney(totalSpent - sum(unplanned.map(([, spent]) => spent))),
    unplanned: unplanned.sort(([, one], [, other]) => other - one),
    isPartial: planned.size > 0 && leavesOutHabits(month, isPlanned),
  }
}

function leavesOutHabits(month: string, isPlanned: (category: number) => boolean): boolean {
  const months = averagedMonths(addMonths(month, -3), month).map((each) => monthSpend(each).byCategory)
  const categories = [...new Set(months.flatMap((spend) => [...spend.keys()]))]
  const usual = (id: number) => lowerMiddle(months.map((spend) => spend.get(id) ?? 0))
  const covered = sum(categories.filter(isPlanned).map(usual))
  return covered < wholePlanShare * sum(categories.map(usual))
}

function groupOf(category: number): number {
  return categoriesById().get(category)?.parentId ?? category
}

/** Of an even number the smaller of the two in the middle: what one of two months alone has is no habit. */
function lowerMiddle(amounts: readonly number[]): number {
  return amounts.toSorted((one, other) => one - other)[Math.floor((amounts.length - 1) / 2)]
}
