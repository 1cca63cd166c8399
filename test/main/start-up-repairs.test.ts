/*
 * Breaks one of the start-up repairs with a database trigger and runs them all. The failing one
 * must leave its row alone and be logged by name, while another one still does its work on a
 * second row.
 */
import { deepEqual, equal } from 'node:assert/strict'
import { beforeEach, test } from 'node:test'
import { categoryIdsByName } from '../../src/budget/ledger/category-list.ts'
import { ledgerDb } from '../../src/budget/ledger/ledger-file.ts'
import { getTransaction } from '../../src/budget/ledger/row-operations.ts'
import { runStartupMaintenance } from '../../src/main/start-up-repairs.ts'
import { emptyLedger, openFreshLedger } from '../budget/fresh-ledger.ts'
import { addRow } from '../budget/ledger/add-row.ts'

openFreshLedger()
beforeEach(emptyLedger)

test('a repair that fails is logged, changes nothing, and the others run', (t) => {
  const log = t.mock.method(console, 'error', () => {}).mock
  t.mock.method(console, 'log', () => {})
  // Money coming in under Transfers is what the reward repair would turn into income, so this is
  // the row it fails on.
  const reward = addRow({ name: 'CASHBACK', amount: 5, category_id: categoryIdsByName().get('Transfers') })
  const named = addRow({ name: 'merchant name: Corner Shop' })
  // The trigger aborts only updates that set the type to income. Other updates of the same table
  // pass, so the remaining repairs can succeed.
  ledgerDb().exec(`
    CREATE TRIGGER broken BEFORE UPDATE ON transactions WHEN new.type = 'income' BEGIN SELECT raise(ABORT, 'broken'); END
  `)
  runStartupMaintenance()
  ledgerDb().exec('DROP TRIGGER broken')
  deepEqual(
    log.calls.map((call) => call.arguments[0]),
    ['filing reward credits as income failed'],
  )
  equal(getTransaction(reward)?.type, 'expense')
  // The prefix is cut off, and the key is the cleaned name in lower case.
  const { merchant, merchant_key } = getTransaction(named)!
  deepEqual([merchant, merchant_key], ['Corner Shop', 'corner shop'])
})
