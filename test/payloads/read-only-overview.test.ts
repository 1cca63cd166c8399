/*
 * Checks that a ledger which can only be read still gives its overview from the plans as stored.
 * The test first builds and alters a ledger file, closes it, and opens it again as the program's
 * ledger.
 */
import { deepEqual, equal, throws } from 'node:assert/strict'
import { test } from 'node:test'
import { carryPlans } from '../../src/budget/figures/plan-carry.ts'
import { setPlanned } from '../../src/budget/figures/plan-lines.ts'
import { ledgerOpenState, openLedger, openLedgerFile } from '../../src/budget/ledger/ledger-file.ts'
import { monthOverview } from '../../src/payloads/month-overview.ts'
import { temporaryFolder } from '../temporary-folder.ts'

process.env.ORVEL_TODAY = '2026-06-10'

test('a ledger that is open for reading only shows its plans as they are stored', () => {
  const folder = temporaryFolder()
  const { db } = openLedgerFile(folder, { appVersion: '1.0.0' })
  // The select pairs both months with the phone category, so each gets a plan of 100 with 7
  // carried.
  db.exec(`INSERT INTO budgets (id, month) VALUES (1, '2026-03'), (2, '2026-05');
           INSERT INTO budget_categories (budget_id, category_id, planned_amount, rollover_amount, rollover_enabled)
             SELECT budgets.id, categories.id, 100, 7, 1 FROM budgets, categories WHERE categories.name = 'Phone';
           PRAGMA user_version = 9; DROP TABLE rules; CREATE VIEW rules AS SELECT 1 AS id`)
  db.close()
  openLedger(folder, { appVersion: '1.0.1', log() {} })
  equal(ledgerOpenState()?.readOnly, true)

  // `carryPlans` runs first, as an argument, but cannot write. May keeps its stored 7, though
  // nothing of March's plan was spent, and June gets no budget.
  const { summary, groups } = monthOverview('2026-05', carryPlans('2026-05'))
  deepEqual([summary.totals.planned, summary.totals.rollover, summary.autoRollover], [100, 7, null])
  deepEqual([groups[0].planned, groups[0].children[0].eligibleCarry], [107, 107])
  equal(monthOverview('2026-06', carryPlans('2026-06')).summary.budget, null)
  throws(() => setPlanned('2026-06', 1, { plannedAmount: 5 }), /readonly/)
})
