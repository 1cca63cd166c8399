/*
 * Checks the list of a month's largest merchants and the gross sum of its purchases. Rows are
 * stored with prices as positive numbers, which the helper turns into negative amounts unless the
 * row brings its own.
 */
import { deepEqual, equal } from 'node:assert/strict'
import { beforeEach, test } from 'node:test'
import { monthInsights } from '../../../src/budget/figures/insights.ts'
import { emptyLedger, openFreshLedger } from '../fresh-ledger.ts'
import { type StoredRow, storeRow } from './stored-rows.ts'

process.env.ORVEL_TODAY = '2026-06-20'
openFreshLedger()
beforeEach(emptyLedger)

function spend(date: string, category: string | undefined, price: number, row: StoredRow = {}) {
  storeRow({ date, category, amount: -price, ...row })
}

test('the largest merchants are gathered over their statement lines, refunds left alone', () => {
  spend('2026-06-02', 'Groceries', 30, { name: 'CORNER SHOP #12' })
  spend('2026-06-03', 'Coffee Shops', 30, { merchant: 'Corner Shop' })
  spend('2026-06-04', 'Groceries', 25, { merchant: 'Corner Shop', amount: 25 })
  spend('2026-06-05', undefined, 50, { merchant: 'Old Mill' })
  spend('2026-06-05', 'Car Payment', 300, { merchant: 'Oxbow Auto' })
  // Four merchants with equal sums compete for the three places left of five, so the last one
  // drops out.
  for (const merchant of ['A', 'B', 'C', 'D']) spend('2026-06-06', 'Parking', 1.1, { merchant })
  // A number names nobody, and is spent all the same.
  spend('2026-06-07', 'Parking', 1, { name: '#1204' })
  const { topMerchants, grossPurchases } = monthInsights('2026-06')
  // 60 + 50 + 4.40 + 1 = 115.40: neither the refund of 25 nor the car payment of 300 changes the
  // sum.
  equal(grossPurchases, 115.4)
  deepEqual(topMerchants.slice(0, 2), [
    { name: 'Corner Shop', amount: 60, txns: 2, color: '#84cc16' },
    { name: 'Old Mill', amount: 50, txns: 1, color: '#7FB6FF' },
  ])
  deepEqual(
    topMerchants.slice(2).map(({ name }) => name),
    ['A', 'B', 'C'],
  )
})
