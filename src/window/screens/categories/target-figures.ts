import type { BudgetChildLine, BudgetGroupLine } from '../../../payloads/group-lines.ts'

/** What a month holds of a category: its target, and what was spent. */
export type TargetFigures = {
  /** The target set for the month. */
  base: number
  /** What the month before would add, if it is let. */
  carried: number
  rolloverEnabled: boolean
  spent: number
}

/** The figures of a category out of a month's overview, which leaves out those with neither plan nor spending. */
export function targetFigures(groups: readonly BudgetGroupLine[], categoryId: number): TargetFigures {
  const line: BudgetGroupLine | BudgetChildLine | undefined =
    groups.find((group) => group.categoryId === categoryId) ??
    groups.flatMap(({ children }) => children).find(({ id }) => id === categoryId)
  return {
    base: line?.base ?? 0,
    carried: line?.eligibleCarry ?? 0,
    rolloverEnabled: line?.rolloverEnabled ?? false,
    spent: line?.spent ?? 0,
  }
}
