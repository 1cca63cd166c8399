import type { GoalStatus } from '../../../budget/figures/goals.ts'
import type { ScoreBand } from '../../../budget/figures/score-scale.ts'

/** What a figure means; a plain one has no colour of its own. */
export type HabitTone = 'muted' | 'plain' | 'pos' | 'amber' | 'neg'

/** The tone of the whole score, by its band. */
export const bandTones: Record<ScoreBand, HabitTone> = {
  Exceptional: 'pos',
  Strong: 'pos',
  Stable: 'plain',
  Building: 'amber',
  'At Risk': 'neg',
}

export const goalTones = {
  done: 'pos',
  'on-track': 'pos',
  behind: 'amber',
  'no-date': 'muted',
  'no-plan': 'muted',
} as const satisfies Record<GoalStatus, HabitTone>

/** The tone of one measure, by its score. */
export function measureTone(score: number | null): HabitTone {
  if (score === null) return 'muted'
  return score >= 80 ? 'pos' : score >= 60 ? 'plain' : score >= 40 ? 'amber' : 'neg'
}
