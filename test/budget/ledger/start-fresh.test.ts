/*
 * Checks that a ledger can be wiped back to its built-in categories and bank connections, and that
 * the old data also leaves the disk. This takes two steps: wipeLedger deletes the rows in one
 * transaction, with a callback that runs inside it, and finishStartFresh then clears the remains
 * from the files and removes the old backups. The second step can fail while another program reads
 * the ledger, and must then work when called again. Both tests use the same ledger.
 */
import { deepEqual, equal, throws } from 'node:assert/strict'
import fs from 'node:fs'
import path from 'node:path'
import { test } from 'node:test'
import Database from 'better-sqlite3'
import { backupLedger, listLedgerBackups } from '../../../src/budget/ledger/backups.ts'
import { flatCategories } from '../../../src/budget/ledger/category-list.ts'
import { ledgerOpenState } from '../../../src/budget/ledger/ledger-file.ts'
import { getSetting, setSetting } from '../../../src/budget/ledger/settings.ts'
import { finishStartFresh, wipeLedger } from '../../../src/budget/ledger/start-fresh.ts'
import { taxonomy } from '../../../src/budget/names/taxonomy.ts'
import { openFreshLedger } from '../fresh-ledger.ts'

const db = openFreshLedger()
const idOf = (name: string) => db.prepare('SELECT id FROM categories WHERE name = ?').pluck().get(name)
const count = (table: string) => db.prepare(`SELECT count(*) FROM ${table}`).pluck().get()
const built = taxonomy.map(({ name }) => name).sort()

/** Some of everything: own categories, catch-all ones of own groups, and a built-in one moved to an own group. */
function fillLedger() {
  const pets = db.prepare("INSERT INTO categories (name) VALUES ('Pets')").run().lastInsertRowid
  db.prepare("INSERT INTO categories (name, parent_id, is_system) VALUES ('Pets', ?, 1), ('Vet', ?, 0)").run(
    pets,
    pets,
  )
  db.prepare("INSERT INTO categories (name, parent_id) VALUES ('Sushi', ?)").run(idOf('Food & Dining'))
  // Boats is marked as a system category without being a built-in one, so that mark alone cannot
  // decide what stays.
  db.prepare("INSERT INTO categories (name, parent_id, is_system) VALUES ('Boats', ?, 1)").run(idOf('Travel'))
  // Its new group is deleted by the wipe, so this category has to go back to its built-in group
  // rather than vanish or lose its parent.
  db.prepare("UPDATE categories SET parent_id = ? WHERE name = 'Childcare'").run(pets)
  // These rows point to each other and to own categories, so the wipe has to respect the foreign
  // keys. The colour and archive mark on Groceries are there to survive it.
  db.exec(`
    UPDATE categories SET color = '#123456', is_archived = 1 WHERE name = 'Groceries';
    INSERT INTO transactions (id, date, name, amount, account, category_id) VALUES (1, '2026-01-01', 'SECRET SHOP', -1, 'A', ${idOf('Vet')});
    INSERT INTO transactions (date, name, amount, account, parent_transaction_id) VALUES ('2026-01-01', 'PART', -1, 'A', 1);
    INSERT INTO rules (rule_name, category_id) VALUES ('r', ${idOf('Sushi')});
    INSERT INTO budgets (id, month) VALUES (1, '2026-01');
    INSERT INTO budget_categories (budget_id, category_id) VALUES (1, ${idOf('Vet')});
    INSERT INTO goals (name, target_amount) VALUES ('g', 1);
    INSERT INTO accounts (name, kind, as_of) VALUES ('A', 'checking', '2026-01-01');
    INSERT INTO imports (file, rows, inserted, imported_at) VALUES ('f', 1, 1, '2026-01-01');
    INSERT INTO notes VALUES ('k', 'k', 's', 'h', 't', 'm', '2026-01-01');
    INSERT INTO merchant_filings (merchant_key) VALUES ('m');
    INSERT INTO connected_items (connection_id, institution, accounts, created_at) VALUES ('c', 'Bank', '{}', '2026-01-01');
  `)
  setSetting('ledger.region', 'JP')
}

test('Start fresh leaves the built-in categories and the bank connections', () => {
  fillLedger()
  // The five are Pets, its catch-all of the same name, Vet, Sushi and Boats.
  equal(flatCategories().length, built.length + 5)
  throws(
    () =>
      wipeLedger(() => {
        // The callback already sees the wiped ledger, yet its error must bring everything back.
        equal(flatCategories().length, built.length)
        throw new Error('not now')
      }),
    { message: 'not now' },
  )
  deepEqual(
    [count('transactions'), getSetting('ledger.region'), flatCategories().length],
    [2, 'JP', built.length + 5],
  )

  const file = ledgerOpenState()!.file
  const folder = path.dirname(file)
  backupLedger(db, folder, '1', new Date())
  // Looks at the raw bytes, because SQLite can leave deleted text in free pages and in the
  // write-ahead log where no query finds it.
  const isOnDisk = () =>
    [file, `${file}-wal`].some((part) => fs.readFileSync(part).includes('SECRET SHOP')) ||
    listLedgerBackups(folder).length > 0
  // The region set in the callback is written after the old settings are deleted, so it is the one
  // setting that remains.
  wipeLedger(() => setSetting('ledger.region', 'GB'))
  // Wiping alone leaves the old text or copies on disk; the next step is what removes them.
  equal(isOnDisk(), true)
  finishStartFresh()
  equal(isOnDisk(), false)
  const emptied = [
    'transactions',
    'rules',
    'budgets',
    'budget_categories',
    'goals',
    'accounts',
    'imports',
    'notes',
    'merchant_filings',
  ]
  deepEqual(
    emptied.map(count),
    emptied.map(() => 0),
  )
  deepEqual(db.prepare('SELECT key, value FROM settings').raw().all(), [['ledger.region', 'GB']])
  equal(count('connected_items'), 1)
  deepEqual(
    flatCategories()
      .map(({ name }) => name)
      .sort(),
    built,
  )
  const groceries = flatCategories().find(({ name }) => name === 'Groceries')
  deepEqual([groceries?.color, groceries?.isArchived], ['#123456', true])
  equal(flatCategories().find(({ name }) => name === 'Childcare')?.parentName, 'Services')
})

test('a Start fresh that another program holds up is finished later, and new copies stay', (t) => {
  // Failures are logged rather than thrown, so the calls to console.error are what shows them.
  const log = t.mock.method(console, 'error', () => {}).mock
  const { file } = ledgerOpenState()!
  const reader = new Database(file, { readonly: true })
  // BEGIN alone takes no lock in SQLite. The SELECT starts the read that stands in the way of the
  // cleaning up.
  reader.exec('BEGIN; SELECT * FROM settings')
  // Without waiting, the blocked step fails at once instead of holding up the test.
  db.pragma('busy_timeout = 0')
  wipeLedger()
  finishStartFresh()
  equal(log.callCount(), 1)
  reader.close()
  // Made after the wipe, so it holds nothing old and the repeated finish has to leave it alone.
  const copy = backupLedger(db, path.dirname(file), '2', new Date())
  finishStartFresh()
  // Still one logged failure, so the second attempt went through, and it left no setting behind.
  deepEqual([log.callCount(), fs.existsSync(copy), count('settings')], [1, true, 0])
})
