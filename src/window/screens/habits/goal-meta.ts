import type { Goal } from '../../../budget/figures/goals.ts'
import { fullDayLabel } from '../../texts/dates.ts'
import { formatMoney } from '../../texts/money.ts'
import { fillTemplate } from '../../texts/templates.ts'
import { uiTexts } from '../../texts/ui-language.ts'

/** What stands under a goal's name: how it is going, in one line. */
export function goalMeta(goal: Goal): string {
  const texts = uiTexts.habits.goals
  const { status, neededPerMonth } = goal
  const target = goal.target_date && fullDayLabel(goal.target_date)
  const monthly = formatMoney(goal.monthly_contribution ?? 0)
  const remaining = formatMoney(goal.remaining)
  if (status === 'done') return texts.metaDone
  if (status === 'behind' && neededPerMonth !== null) {
    const projected = goal.projectedDate ? fullDayLabel(goal.projectedDate) : texts.later
    return fillTemplate(texts.metaBehind, {
      monthly,
      projected,
      // Rounded down, it would miss the day by a little.
      needed: formatMoney(Math.ceil(neededPerMonth)),
      target,
    })
  }
  if (status === 'on-track' && target) return fillTemplate(texts.metaOnTrack, { monthly, target, remaining })
  return fillTemplate(texts.metaRemaining, { remaining })
}
