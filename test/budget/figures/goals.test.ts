/*
 * Checks how savings goals are judged and how they are stored. The judging tests hand goalProgress
 * a goal and a day directly and never touch the ledger; the others save, list and delete goals in
 * a ledger that is emptied before each test. Saving without an id creates a goal, and saving with
 * one replaces it, which fails once the goal is deleted.
 */
import { deepEqual, equal, partialDeepStrictEqual, throws } from 'node:assert/strict'
import { beforeEach, test } from 'node:test'
import {
  deleteGoal,
  type GoalRow,
  goalProgress,
  listGoals,
  saveGoal,
} from '../../../src/budget/figures/goals.ts'
import { emptyLedger, openFreshLedger } from '../fresh-ledger.ts'

process.env.ORVEL_TODAY = '2026-01-01'
openFreshLedger()
beforeEach(emptyLedger)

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

test('a goal is judged by what would meet its date', () => {
  // Each case changes a few fields of the goal above. With none changed, 750 is missing, which 100
  // a month covers in seven and a half months, 228 days from 1 January to 17 August. A plan of
  // 75.096 still passes for the 75.10 needed, while 75.09 is a cent short.
  const cases: [Partial<GoalRow>, object][] = [
    [
      {},
      {
        percentComplete: 25,
        remaining: 750,
        monthsLeft: 9.99,
        neededPerMonth: 75.1,
        projectedDate: '2026-08-17',
        status: 'on-track',
      },
    ],
    [{ monthly_contribution: 75.096 }, { status: 'on-track' }],
    [{ monthly_contribution: 75.09 }, { status: 'behind' }],
    [{ target_date: '2026-01-01' }, { monthsLeft: 0, neededPerMonth: null, status: 'behind' }],
    [
      { target_date: '2025-06-01', current_amount: 1000 },
      { status: 'done', projectedDate: null },
    ],
    [{ current_amount: 1200 }, { remaining: 0, percentComplete: 100, status: 'done', projectedDate: null }],
    [{ monthly_contribution: null }, { status: 'no-plan', projectedDate: null }],
    [
      { target_date: null },
      { status: 'no-date', monthsLeft: null, neededPerMonth: null, projectedDate: '2026-08-17' },
    ],
    [{ target_date: null, monthly_contribution: null }, { status: 'no-plan' }],
  ]
  for (const [changes, expected] of cases) {
    // A partial comparison, so a case names just the fields that matter to it.
    partialDeepStrictEqual(goalProgress({ ...goal, ...changes }, '2026-01-01'), expected)
  }
})

test('a goal that takes millennia has no day on which it is reached', () => {
  // Nearly 100 billion months lie beyond any four-digit year, so the date is null instead of an
  // error or a broken date.
  const distant = { ...goal, target_amount: 1e9, monthly_contribution: 0.01 }
  equal(goalProgress(distant, '2026-01-01').projectedDate, null)
  // 95,000 months are still within the year 9999, so this one keeps its date.
  const late = { ...goal, target_amount: 95_250, monthly_contribution: 1 }
  equal(goalProgress(late, '2026-01-01').projectedDate, '9943-06-26')
})

test('goals are kept, replaced as a whole and listed by priority', () => {
  // A new goal starts active even when told otherwise; isActive has its effect on saving an
  // existing one, as with the old goal below.
  const trip = saveGoal({ name: '  A trip ', targetAmount: 1000, isActive: false })
  partialDeepStrictEqual(trip, { name: 'A trip', current_amount: 0, category: 'other', is_active: 1 })
  const car = saveGoal({ name: 'A car', targetAmount: 9000, priority: 2, category: 'car' })
  const old = saveGoal({ name: 'Old', targetAmount: 1 })
  saveGoal({ id: old.id, name: 'Old', targetAmount: 1, isActive: false })
  deepEqual(
    listGoals().map(({ id }) => id),
    [car.id, trip.id],
  )
  equal(listGoals(true).length, 3)

  // Fields that are not passed go back to their defaults: the priority of 2 and the category of
  // the car are lost.
  const changed = saveGoal({ id: car.id, name: 'A car', targetAmount: 8000, currentAmount: 20 })
  partialDeepStrictEqual(changed, { id: car.id, current_amount: 20, priority: 0, category: 'other' })
  deleteGoal(car.id)
  // Deleting a goal that is already gone does nothing and throws nothing.
  deleteGoal(car.id)
  throws(() => saveGoal({ id: car.id, name: 'A car', targetAmount: 8000 }), { message: 'That goal is gone.' })
  deepEqual(listGoals(), [trip])
})

test('a goal without a name or a target is refused', () => {
  const noTarget = { message: 'A goal needs a target above zero' }
  throws(() => saveGoal({ name: '   ', targetAmount: 10 }), { message: 'A goal needs a name' })
  throws(() => saveGoal({ name: 'A trip', targetAmount: 0 }), noTarget)
  throws(() => saveGoal({ name: 'A trip' } as never), noTarget)
  // An amount given as text is refused, not converted; the casts let wrong input past the type
  // check.
  throws(() => saveGoal({ name: 'A trip', targetAmount: '500' } as never), noTarget)
  deepEqual(listGoals(true), [])
})
