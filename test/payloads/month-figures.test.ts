/*
 * Checks two calculations on overviews made by hand, which hold just the fields the calculations
 * need and are cast to the full type. No ledger is opened, but the current region is shared state,
 * so each test sets it before it counts.
 */
import { deepEqual, equal } from 'node:assert/strict'
import { test } from 'node:test'
import { setCurrentRegion } from '../../src/budget/money/regions.ts'
import { monthFigures, refundedPurchases } from '../../src/payloads/month-figures.ts'
import type { MonthOverview } from '../../src/payloads/month-overview.ts'

test('a plan that was met to the smallest unit is not overspent', () => {
  // The gap has no sign; `isOver` tells its direction. In yen the plan of 642,119.99 is worth
  // 642,120, so spending that much is not over. Day 19 is September's 30 days less the 11
  // remaining.
  for (const [region, plan, spent, isOver, gap] of [
    ['US', 100.3, 100.3, false, 0],
    ['US', 100.3, 100.31, true, 0.01],
    ['US', 100.3, 50, false, 50.3],
    // Averages plan in hundredths, which yen do not have.
    ['JP', 642_119.99, 642_120, false, 0],
  ] as const) {
    setCurrentRegion(region)
    const month = {
      month: '2026-09',
      summary: { totals: { plan, spent }, over: [] },
      pace: { daysRemaining: 11 },
    }
    const figures = monthFigures(month as unknown as MonthOverview)
    deepEqual([figures.isOver, figures.gap, figures.day], [isOver, gap, 19], `${spent} of ${plan}`)
  }
})

test('money came back only as far as there were refunds', () => {
  setCurrentRegion('US')
  const refunded = (grossPurchases: number, spent: number, refunds: number, refundCredit = 0) =>
    refundedPurchases({
      insights: { grossPurchases },
      summary: { totals: { spent } },
      totals: { refunds, refundCredit },
    } as MonthOverview)
  equal(refunded(100, 76, 24), 24)
  // A purchase without a category is in no spending, and a credit is no refund of this month's.
  equal(refunded(100, 76, 0), 0)
  // Purchases exceed spending by 24, but 10 of the refunds are a credit. The answer is 0, not the
  // remaining 14.
  equal(refunded(100, 76, 24, 10), 0)
  // The sum is a hair above 0.3 in floating point, and that must not pass for money returned.
  equal(refunded(0.1 + 0.2, 0.3, 5), 0)
})
