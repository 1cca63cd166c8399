/*
 * Checks when a ledger counts as holding nothing but the sample, and what goes and stays when the
 * sample is removed. The tests fill one shared ledger with the sample, add something of the person
 * or of a bank through the helpers at the end, and then ask the predicates or call a removal.
 * Removal is tried in three ways: directly, beside a connected bank, and as part of importing a
 * first real file. Rows, accounts and import records are looked at separately, since they are
 * stored apart.
 */
import { deepEqual, equal } from 'node:assert/strict'
import { beforeEach, test } from 'node:test'
import { listAccounts, setAccount } from '../../src/budget/ledger/accounts.ts'
import { splitTransaction } from '../../src/budget/ledger/splits.ts'
import { setCurrentRegion } from '../../src/budget/money/regions.ts'
import { exportCsv } from '../../src/import/export.ts'
import { importSample } from '../../src/import/sample.ts'
import {
  isEmptyOrSampleLedger,
  isSampleOnlyLedger,
  removeSample,
  removeSampleBesideBank,
} from '../../src/import/sample-removal.ts'
import { importCsv } from '../../src/import/write.ts'
import { emptyLedger, openFreshLedger } from '../budget/fresh-ledger.ts'
import { addRow } from '../budget/ledger/add-row.ts'

// The sample ends on the present day.
process.env.ORVEL_TODAY = '2026-12-31'
const db = openFreshLedger()
// Connections are deleted as well, since one left by an earlier test would let the removal beside
// a bank act where none is expected.
beforeEach(() => {
  emptyLedger()
  db.exec('DELETE FROM connected_items')
})

test('a ledger holds only the sample until something of the person joins it', () => {
  deepEqual([isSampleOnlyLedger(), isEmptyOrSampleLedger()], [false, true])
  // Even a hidden row is the person's own, so the ledger no longer counts as empty.
  addRow({ source: 'manual', is_deleted: 1 })
  deepEqual([isSampleOnlyLedger(), isEmptyOrSampleLedger()], [false, false])

  // Four ways to join, each tried on a new sample: a row by hand, a row from sync, the mere record
  // of another file, and a split of a sample row.
  for (const join of [
    () => addRow({ source: 'manual' }),
    () => addRow({ source: 'plaid' }),
    () => addImport('june.csv'),
    () => splitFirstRow(),
  ]) {
    emptyLedger()
    importSample()
    deepEqual([isSampleOnlyLedger(), isEmptyOrSampleLedger()], [true, true])
    join()
    deepEqual([isSampleOnlyLedger(), isEmptyOrSampleLedger()], [false, false])
  }

  // The record of a sample whose rows are gone makes no sample.
  emptyLedger()
  // The record alone, without rows, leaves the ledger empty: it is not a sample, but a sample may
  // still be put in.
  addImport('transactions-sample.csv')
  deepEqual([isSampleOnlyLedger(), isEmptyOrSampleLedger()], [false, true])
})

test('once a bank is connected the sample goes, with its parts, and the bank keeps what is its own', () => {
  importSample()
  splitFirstRow()
  // No bank is connected yet, so nothing is removed, although the sample is there.
  equal(removeSampleBesideBank(), 0)

  connectBank({ one: 'Checking', two: 'Harbor ····1234' })
  const synced = addRow({ source: 'plaid', account: 'Harbor ····1234' })
  const own = addRow({ source: 'manual', account: 'Savings' })
  // The 142 rows of the sample and the two parts of the split row, which itself stays in the table
  // when it is split.
  equal(removeSampleBesideBank(), 144)
  deepEqual(db.prepare('SELECT id FROM transactions ORDER BY id').pluck().all(), [synced, own])
  // Checking is named by the connection and Savings holds the row made by hand, so both outlive
  // the sample rows.
  deepEqual(accountNames(), ['Checking', 'Savings'])
  deepEqual(db.prepare('SELECT file FROM imports').pluck().all(), [])
  equal(removeSampleBesideBank(), 0)
})

test('a synced page tells of a bank too, and a file of the person keeps the sample', () => {
  importSample()
  addImport('plaid:Harbor')
  addImport('june.csv')
  // The import record "plaid:Harbor" stands for a bank without any connection, but june.csv is a
  // file of the person and holds the removal back. Once its record is deleted, all 142 rows go.
  equal(removeSampleBesideBank(), 0)
  db.exec(`DELETE FROM imports WHERE file = 'june.csv'`)
  equal(removeSampleBesideBank(), 142)
})

test("the ledger's own export keeps the sample what it is", () => {
  importSample()
  const own = exportCsv()
  // The exported rows are all known already, so none is added, and the import does not turn the
  // sample into a ledger of the person.
  deepEqual([importCsv('export.csv', own, 'A').inserted, isSampleOnlyLedger()], [0, true])
  // The first row of the person's own drives the sample out within the same import, which leaves
  // that one row.
  equal(importCsv('june.csv', 'Date,Description,Amount\n2026-06-01,SHOP,-5.00', 'A').sampleRemoved, true)
  equal(db.prepare('SELECT count(*) FROM transactions').pluck().get(), 1)
})

test('an account that the person uses stays, without the balance that was made up', () => {
  // Visa 4421 loses the balance and the limit that came with the sample. For the other account the
  // person has set 310 after the import, so that number stays.
  for (const [account, own, kept] of [
    ['Visa 4421', null, [0, 0, null]],
    ['普通預金', 310, [310, 1, null]],
  ] as const) {
    emptyLedger()
    setCurrentRegion('JP')
    importSample()
    if (own !== null) setAccount(account, 'checking', own)
    addRow({ source: 'manual', account })
    // The sample was written for Japan, and removal has to recognise it after the region has
    // changed.
    setCurrentRegion('US')
    equal(removeSample(), 142)
    deepEqual(
      listAccounts().map(({ name, balance, has_balance, credit_limit }) => [
        name,
        [balance, has_balance, credit_limit],
      ]),
      [[account, kept]],
    )
  }
})

function addImport(file: string) {
  db.prepare('INSERT INTO imports (file, rows, inserted, imported_at) VALUES (?, 1, 1, ?)').run(
    file,
    '2026-10-01',
  )
}

/**
 * The parts must add up to the size of the row: 15.49 would become 14.49 and 1.
 */
function splitFirstRow() {
  const row = db.prepare('SELECT id, abs(amount) AS size FROM transactions ORDER BY id').get() as {
    id: number
    size: number
  }
  splitTransaction(row.id, [
    { amount: row.size - 1, categoryId: null },
    { amount: 1, categoryId: null },
  ])
}

function connectBank(accounts: Record<string, string>) {
  db.prepare(
    'INSERT INTO connected_items (connection_id, institution, accounts, created_at) VALUES (?, ?, ?, ?)',
  ).run('c1', 'Harbor', JSON.stringify(accounts), '2026-10-01')
}

function accountNames(): string[] {
  return listAccounts()
    .map(({ name }) => name)
    .sort()
}
