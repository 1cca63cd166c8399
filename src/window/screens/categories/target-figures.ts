import type { MonthOverview } from '../../../payloads/month-overview.ts'

/** What a month holds of a category: its target, and what was spent. */
export type TargetFigures = {
  /** The target set for the month. */
  base: number
  /** What the month before would add, if it is let. */
  carried: number
  rolloverEnabled: boolean
  spent: number
}

/**
 * The figures of a category out of a month's overview. The target is that of the plan: the groups leave out what is no
 * spending, such as a loan payment, and its target could be neither seen nor removed.
 */
export function targetFigures(
  { groups, summary }: Pick<MonthOverview, 'groups' | 'summary'>,
  categoryId: number,
): TargetFigures {
  const plan = summary.lines.find((line) => line.categoryId === categoryId)
  const { spent = 0 } =
    groups.find((group) => group.categoryId === categoryId) ??
    groups.flatMap(({ children }) => children).find(({ id }) => id === categoryId) ??
    {}
  return {
    base: plan?.plannedAmount ?? 0,
    carried: plan?.eligibleCarry ?? 0,
    rolloverEnabled: plan?.rolloverEnabled ?? false,
    spent,
  }
}
