/*
 * Puts variations of one goal through goalProgress and goalMeta, with January 1, 2026 as today,
 * and compares the finished sentence.
 */
import { equal } from 'node:assert/strict'
import { test } from 'node:test'
import { type GoalRow, goalProgress } from '../../../../src/budget/figures/goals.ts'
import { goalMeta } from '../../../../src/window/screens/habits/goal-meta.ts'

test('a goal says in one line how it is going', () => {
  const goal: GoalRow = {
    id: 1,
    name: 'A trip',
    target_amount: 1000,
    current_amount: 250,
    target_date: '2026-11-01',
    category: 'vacation',
    priority: 0,
    is_active: 1,
    monthly_contribution: 100,
    created_at: '2025-12-01 10:00:00',
  }
  // The goal lacks 750. At 50 a month that takes 15 months, into April 2027 and past the date, so
  // the sentence adds what would be enough. At 0.001 the end is too far off for a date. A date
  // gone by or no contribution leaves just the rest.
  const cases: [Partial<GoalRow>, string][] = [
    [{}, '$100 a month meets Nov 1, 2026 with $750 to go.'],
    [
      { monthly_contribution: 50 },
      '$50 a month reaches it around Apr 2, 2027. $76 a month would meet Nov 1, 2026.',
    ],
    [
      { monthly_contribution: 0.001 },
      '$0 a month reaches it around later. $76 a month would meet Nov 1, 2026.',
    ],
    [{ target_date: '2025-12-01' }, '$750 to go.'],
    [{ monthly_contribution: null }, '$750 to go.'],
    [{ current_amount: 1000 }, 'Fully funded.'],
  ]
  for (const [changes, meta] of cases)
    equal(goalMeta(goalProgress({ ...goal, ...changes }, '2026-01-01')), meta)
})
