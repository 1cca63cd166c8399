import type { BudgetChildLine, BudgetGroupLine } from '../../../payloads/group-lines.ts'

export type PressedCategory = Pick<
  BudgetChildLine,
  'id' | 'name' | 'color' | 'planned' | 'spent' | 'remaining'
>

/** From this part of its plan on, a category is under pressure. */
const pressedFrom = 0.8
/** One without a plan stands between those that are close to theirs and those that are far from it. */
const pressureWithoutPlan = 0.5

/**
 * The three categories that have used most of their plan, or have none. A group counts by its categories, unless it has a
 * target of its own, which is for all of them. What came to exactly its plan, as rent does, went as it was meant to.
 */
export function categoriesUnderPressure(groups: readonly BudgetGroupLine[]): PressedCategory[] {
  const pressure = ({ planned, spent }: PressedCategory) =>
    planned > 0 ? spent / planned : pressureWithoutPlan
  return groups
    .flatMap((group): PressedCategory | PressedCategory[] =>
      group.children.length > 0 && group.base <= 0
        ? group.children
        : { ...group, id: group.categoryId, remaining: group.left ?? 0 },
    )
    .filter(({ spent, planned }) => spent > 0 && spent !== planned)
    .filter(({ planned, spent }) => planned <= 0 || spent >= pressedFrom * planned)
    .toSorted((one, other) => pressure(other) - pressure(one))
    .slice(0, 3)
}
