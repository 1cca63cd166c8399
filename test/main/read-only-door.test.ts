/*
 * Builds a ledger file that no longer has the shape the application expects, opens it with a newer
 * version number and then calls it through the page's door. Writes must throw the read-only
 * message while reads go on answering. The row count, the region, the shared state and the list of
 * copies are compared at the end, so a write that was refused too late would show.
 */
import { deepEqual, equal, throws } from 'node:assert/strict'
import fs from 'node:fs'
import path from 'node:path'
import { test } from 'node:test'
import { openLedger, openLedgerFile } from '../../src/budget/ledger/ledger-file.ts'
import { currentRegion } from '../../src/budget/money/regions.ts'
import { llmState } from '../../src/state/llm-state.ts'
import { temporaryFolder } from '../temporary-folder.ts'
import { callFromPage } from './page-door.ts'

test('a ledger that opens read-only is read as ever, and no write costs it a row or a copy', () => {
  const folder = temporaryFolder()
  const { db } = openLedgerFile(folder, { appVersion: '1.0.0' })
  // A view takes the place of the rules table. SQLite refuses a plain insert into a view, so code
  // that expects a table there cannot go on as usual.
  db.exec(`INSERT INTO transactions (date, name, amount, account) VALUES ('2026-03-05', 'Market', -5, 'Everyday');
           PRAGMA user_version = 9; DROP TABLE rules; CREATE VIEW rules AS SELECT 1 AS id`)
  db.close()
  openLedger(folder, { appVersion: '1.0.1', log() {} })
  const copies = fs.readdirSync(path.join(folder, 'backups'))
  equal(copies.length, 1)

  const purchase = { date: '2026-03-06', name: 'Market', amount: -5, account: 'Everyday' }
  for (const write of [
    () => callFromPage('addTransaction', purchase),
    () => callFromPage('setRegion', 'SE'),
    () => callFromPage('resetLedger'),
  ]) {
    // The source text of the write is the assertion's message, so a failure tells which of the
    // calls got through.
    throws(write, /open read-only, so nothing was saved/, String(write))
  }
  equal(callFromPage('status').transactions, 1)
  equal(currentRegion().code, 'US')
  equal(llmState.read().ledger, undefined)
  // A reset that succeeds deletes this folder, so the same listing shows that the refusal came
  // before any deletion.
  deepEqual(fs.readdirSync(path.join(folder, 'backups')), copies)
})
