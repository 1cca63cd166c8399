/*
 * Overwrites the database page that holds the transactions while the connection stays open, then
 * expects a read through the page's door to fail with advice.
 */
import { throws } from 'node:assert/strict'
import fs from 'node:fs'
import { test } from 'node:test'
import { openFreshLedger } from '../budget/fresh-ledger.ts'
import { addRow } from '../budget/ledger/add-row.ts'
import { callFromPage } from './page-door.ts'

test('a ledger that gets damaged while it is open says so, and what to do', (t) => {
  t.mock.method(console, 'error', () => {})
  const db = openFreshLedger()
  addRow()
  // A page still in the write-ahead log would be read from there and hide the damage done to the
  // main file.
  db.pragma('wal_checkpoint(TRUNCATE)')
  const page = db.prepare(`SELECT pageno FROM dbstat WHERE name = 'transactions'`).pluck().get() as number
  const size = db.pragma('page_size', { simple: true }) as number
  const file = fs.openSync(db.name, 'r+')
  // Pages are numbered from 1, so page 3 of 4096 bytes starts at byte 8192.
  fs.writeSync(file, Buffer.alloc(size, 0xab), 0, size, (page - 1) * size)
  fs.closeSync(file)
  // What is still in the memory would go on answering.
  db.pragma('shrink_memory')

  throws(() => callFromPage('transactions'), /^Error: The file with your data is damaged\. Quit Orvel Local/)
})
