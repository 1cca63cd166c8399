/*
 * Starts the application once on an empty ledger, checks what the window and the settings table
 * hold, then adds a transaction from the test and looks at the window again.
 */
import { deepEqual } from 'node:assert/strict'
import { after, test } from 'node:test'
import { ledgerDb } from '../../src/budget/ledger/ledger-file.ts'
import { insertTransaction } from '../../src/budget/ledger/transaction-changes.ts'
import { startTestApp } from '../app.ts'

const app = await startTestApp()
after(app.quit)

test('the first start shows an empty ledger, and a later look what it holds by then', async () => {
  const page = await app.page()
  await page.waitForSelector('::-p-text(0 transactions)')
  deepEqual(app.boxes, [])
  deepEqual(ledgerDb().prepare('SELECT key FROM settings ORDER BY key').pluck().all(), [
    'connected.legacy_names_done',
    'ledger.region',
    'merchant_key_version',
    'payees.namedBy',
    'transfers.pairedBy',
  ])

  // Written straight to the ledger, not through the window, which is looked at again after a
  // reload.
  insertTransaction({ date: '2026-09-01', name: 'Corner Shop', amount: -12.5, account: 'Checking' })
  await page.reload()
  await page.waitForSelector('::-p-text(1 transaction)')
})
