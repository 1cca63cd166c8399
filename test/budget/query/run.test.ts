/*
 * Checks the records that runLedgerQuery returns: totals, the figures without an exclusion, notes,
 * coverage and entities. Before each test the ledger is emptied and filled again with April to
 * June 2026, each month holding $50 at Costco, $30 at Ikea and $100 of pay, and the expected
 * numbers follow from these rows. The current day is read from ORVEL_TODAY, which the whole
 * process shares, so the test that moves it has to put it back for those after it.
 */
import { deepEqual, equal, match } from 'node:assert/strict'
import { beforeEach, test } from 'node:test'
import { runLedgerQuery } from '../../../src/budget/query/run.ts'
import type { Worksheet } from '../../../src/budget/query/worksheet.ts'
import { storeRow } from '../figures/stored-rows.ts'
import { emptyLedger, openFreshLedger } from '../fresh-ledger.ts'
import { worksheetOf } from './worksheets.ts'

process.env.ORVEL_TODAY = '2026-06-30'
openFreshLedger()
beforeEach(() => {
  emptyLedger()
  for (const month of ['04', '05', '06']) {
    storeRow({
      date: `2026-${month}-01`,
      type: 'expense',
      name: 'Costco',
      amount: -50,
      category: 'Groceries',
    })
    storeRow({ date: `2026-${month}-28`, type: 'expense', name: 'Ikea', amount: -30, category: 'Home Goods' })
    storeRow({ date: `2026-${month}-28`, type: 'income', name: 'Pay', amount: 100, category: 'Wages' })
  }
})

const run = (fields: Partial<Worksheet>) => runLedgerQuery(worksheetOf(fields))
const withoutIkea = { exclude: [{ label: 'Ikea', scope: { kind: 'merchant', name: 'Ikea' } as const }] }

test('a figure that leaves something out comes with the whole one', () => {
  const whole = (fields: Partial<Worksheet>) => {
    const { total, excludedWhole, excludedIncome } = run({ ...withoutIkea, ...fields })
    return [total, excludedWhole, excludedIncome]
  }
  // Without Ikea $50 is left, and $80 is the same month with its $30. Net gives 100 - 50 = 50
  // against 100 - 80 = 20, and it is the one metric here that brings the income along.
  deepEqual(whole({}), [50, 80, undefined])
  deepEqual(whole({ metric: 'count' }), [1, 2, undefined])
  deepEqual(whole({ metric: 'net' }), [50, 20, 100])
  deepEqual(whole({ metric: 'debit', groupBy: 'transaction' }), [50, 80, undefined])
  // Groups and comparisons carry no whole figure. The slice drops the total, which is not at issue
  // here.
  deepEqual(whole({ groupBy: 'merchant' }).slice(1), [undefined, undefined])
  deepEqual(whole({ compare: 'previous' }).slice(1), [undefined, undefined])
})

test('a comparison tells that one of its sides is still running', () => {
  process.env.ORVEL_TODAY = '2026-06-18'
  const compared = (period: Worksheet['period'], compareWith: Worksheet['period']) =>
    run({ period, compare: 'previous', compareWith }).note
  const [april, may, june] = ['04', '05', '06'].map((month) => ({
    kind: 'month' as const,
    month: `2026-${month}`,
  }))
  const running = /^June 2026 is still running, 18 of 30 days in\.$/
  match(compared(may, june) ?? '', running)
  match(compared(june, may) ?? '', running)
  // A span of months is still running when its last month is.
  match(
    compared(april, { kind: 'months', from: '2026-05', to: '2026-06' }) ?? '',
    /June 2026 is still running/,
  )
  equal(compared(may, april), undefined)
  process.env.ORVEL_TODAY = '2026-06-30'
})

test('months that the ledger lacks are told', () => {
  const among = { kind: 'month' as const, names: ['2026-06', '2026-03', '2026-04'] }
  const outside = /March 2026 is outside the ledger, which covers April 2026 to June 2026, so that side is/
  const spent = run({ among })
  // March lies before the first row, so June and April remain: 2 x $80 = $160, named in calendar
  // order though asked in another.
  deepEqual([spent.periodLabel, spent.total], ['April 2026 and June 2026', 160])
  match(spent.note ?? '', outside)
  const counted = run({ metric: 'count', among })
  equal(counted.total, 4)
  // A count reports the gap in its coverage and keeps it out of the note, while the spending above
  // has it in the note.
  match(counted.coverage ?? '', outside)
  equal(counted.note?.includes('outside') ?? false, false)
})

test('what a result is about goes with it', () => {
  deepEqual(run({ groupBy: 'merchant' }).entities, {
    merchants: ['Costco', 'Ikea'],
    months: ['2026-06'],
    top: { kind: 'merchant', name: 'Costco' },
  })
})
