/*
 * Checks the figures behind the analysis screen without a window, by handing small made-up
 * payloads to the functions that work them out. The payloads hold just the fields that matter to a
 * case and are cast to the full types, so a function that begins to read another field needs it
 * added here.
 */
import { deepEqual, equal } from 'node:assert/strict'
import { test } from 'node:test'
import type { BudgetGroupLine } from '../../../../src/payloads/group-lines.ts'
import type { MonthAnalysis } from '../../../../src/payloads/month-analysis.ts'
import type { MonthOverview } from '../../../../src/payloads/month-overview.ts'
import { monthSpan, percentText } from '../../../../src/window/screens/analysis/amount-texts.ts'
import { billCandidates } from '../../../../src/window/screens/analysis/bill-candidates.ts'
import { categoriesUnderPressure } from '../../../../src/window/screens/analysis/pressure.ts'
import { changePercent, monthFacts } from '../../../../src/window/screens/analysis/tab-facts.ts'

test('a change needs something to be measured against', () => {
  // From 100 to 115 is 15 percent. From 100 to 99.9 is a fall of a tenth, which rounds to 0;
  // strict equality tells 0 from −0, so the sign has to be gone as well. A base of zero, below
  // zero or null gives no percentage.
  for (const [value, base, percent] of [
    [115, 100, 15],
    [50, 200, -75],
    [99.9, 100, 0],
    [10, 0, null],
    [10, -5, null],
    [10, null, null],
  ] as const)
    equal(changePercent(value, base), percent)
})

test('a running month is shown up to today, a finished one whole, each beside a month that is known whole', () => {
  // Day n holds the value n, so spentByNow shows which day of the earlier month was read.
  const data = Array.from({ length: 31 }, (_, index) => ({ previous: index + 1 }))
  // With 27 of 30 days remaining the day is 3, and the earlier month is then read at its day 3
  // too.
  const factsWith = (
    daysRemaining: number,
    { month = '2026-09', isComparable = true, running = true } = {},
  ) =>
    monthFacts({
      month,
      analysis: {
        outBefore: 70,
        comparison: { data, isComparable, totalPrevious: 60 },
      } as unknown as MonthAnalysis,
      overview: {
        figures: { length: 30, day: 30 - daysRemaining },
        pace: { daysRemaining, running },
      } as MonthOverview,
    })
  const previous = { out: 70, spent: 60 }
  deepEqual(factsWith(27), {
    ...{ isUnfinished: true, daysGone: 3, previousName: 'Aug', previousDay: 3 },
    previous: { ...previous, spentByNow: 3 },
  })
  deepEqual(factsWith(0, { running: false }), {
    ...{ isUnfinished: false, daysGone: 30, previousName: 'Aug', previousDay: 30 },
    previous: { ...previous, spentByNow: 30 },
  })
  // The last day is a day of the month.
  equal(factsWith(0).isUnfinished, true)
  // Without a comparable month there are no earlier figures at all, not even the totals.
  equal(factsWith(27, { isComparable: false }).previous, null)
  // No February has a 30th.
  equal(factsWith(0, { month: '2026-03', running: false }).previousDay, 28)
})

test('what is closest to its plan or beyond it comes first; a group counts by its categories', () => {
  const line = (id: number, planned: number, spent: number) => ({ id, planned, spent })
  const group = (categoryId: number, planned: number, spent: number, children: object[] = []) =>
    ({ categoryId, planned, base: 0, spent, children }) as BudgetGroupLine
  // Category 2 stands at 60 of 50, 4 at 9 of 10 and 12 at 80 of 100, in that order. 11 stays out
  // with 79 of 100, and so does 13, which has no plan. Group 1 is left out itself because its
  // categories stand in for it.
  const pressed = categoriesUnderPressure([
    group(1, 100, 300, [line(11, 100, 79), line(12, 100, 80), line(13, 0, 141)]),
    group(2, 50, 60),
    group(3, 0, 0),
    group(4, 10, 9),
  ])
  deepEqual(
    pressed.map(({ id }) => id),
    [2, 4, 12],
  )
  deepEqual(
    categoriesUnderPressure([group(5, 0, 8), group(6, 100, 79)]).map(({ id }) => id),
    [5],
  )
  // A group with a base of its own counts as itself: 49 of 50 puts 7 on the list, and not its
  // category 71.
  const ofItsOwn = { ...group(7, 50, 49, [line(71, 0, 49)]), base: 50 }
  deepEqual(
    categoriesUnderPressure([ofItsOwn]).map(({ id }) => id),
    [7],
  )
})

test('only what may become a bill with its next charge is a candidate', () => {
  // Gym has two charges and is no bill yet. Market is left out with its twelve, and Rent because
  // it is among the recurring ones already.
  const found = billCandidates({
    candidates: [
      { merchant: 'Gym', count: 2, amount: 60, lastDate: '' },
      { merchant: 'Market', count: 12, amount: 50, lastDate: '' },
      { merchant: 'Rent', count: 3, amount: 40, lastDate: '' },
    ],
    projection: { recurring: [{ merchant: 'Rent' }] },
  } as unknown as MonthAnalysis)
  deepEqual(
    found.map(({ merchant }) => merchant),
    ['Gym'],
  )
})

test('shares and spans are written short', () => {
  // The minus is the typographic sign, not a hyphen, so a search for "-12%" would not find it.
  deepEqual([35.4, -12].map(percentText), ['35.4%', '−12%'])
  const months = ['2026-05', '2026-06', '2026-07']
  deepEqual([months, ['2026-05'], []].map(monthSpan), ['May to Jul', 'May', ''])
})
