/*
 * Runs `migrateLedger` on an empty database and on ledgers of each older format, and checks what
 * becomes of the schema and the rows. The old files come from `writeOldLedger`, whose rows and ids
 * the expected lines refer to. A freshly migrated database in memory serves as the measure for the
 * schema, so no list of tables is kept here. Results are compared as lines of text, which keeps
 * the expected rows short.
 */
import { deepEqual, equal, throws } from 'node:assert/strict'
import { describe, test } from 'node:test'
import Database from 'better-sqlite3'
import { migrateLedger } from '../../../src/budget/ledger/migration.ts'
import { schemaVersion } from '../../../src/budget/ledger/schema.ts'
import { temporaryFolder } from '../../temporary-folder.ts'
import { oldVersions, writeOldLedger } from './old-ledgers.ts'

/**
 * Shared by the tests of old files; `openOld` keeps them apart by giving each its own file.
 */
const folder = temporaryFolder()

function openOld(version: number): Database.Database {
  // The random part is needed because several tests open the same format, and `writeOldLedger`
  // would fail on tables that already exist.
  const file = `${folder}/${version}-${Math.random()}.sqlite`
  writeOldLedger(file, version)
  return new Database(file)
}

/** Each row as a line, its values parted by a blank; an empty value is "-". */
const lines = (db: Database.Database, sql: string) =>
  (db.prepare(sql).raw().all() as unknown[][]).map((row) => row.map((value) => value ?? '-').join(' '))

const columnsOf = (db: Database.Database, table: string) =>
  lines(db, `SELECT name FROM pragma_table_info('${table}')`)

describe('a new file', () => {
  // One database for the three tests below, migrated while the block is being set up. Rows that
  // one test leaves behind are there for the next.
  const db = new Database(':memory:')
  const result = migrateLedger(db)

  test('has the columns that joined later behind the first ones', () => {
    deepEqual(result, { from: 0, to: 10, migrated: 0 })
    // A column added to an existing table lands at its end, so code that relied on positions would
    // see the same tail in a new file and in an updated one.
    equal(
      columnsOf(db, 'transactions').slice(-8).join(' '),
      'created_at source_ref merchant_key key_source merchant_raw merchant_entity rule_id rename_rule_id',
    )
    equal(
      columnsOf(db, 'accounts').join(' '),
      'name kind balance credit_limit as_of is_active has_balance currency currency_chosen',
    )
    equal(columnsOf(db, 'rules').slice(-2).join(' '), 'sample_raw stage')
  })

  test('keeps one row for each transaction of a bank, and any number of split parts', () => {
    // The one parameter is the parent: null stands for the bank's own row, an id for a part split
    // from it. All inserts share the reference `x`.
    const insert = db.prepare(`
      INSERT INTO transactions (date, name, amount, account, source, source_ref, parent_transaction_id)
      VALUES ('2026-01-01', 'X', -1, 'Checking', 'plaid', 'x', ?)
    `)
    const { lastInsertRowid } = insert.run(null)
    throws(() => insert.run(null), /UNIQUE constraint failed/)
    // Two parts with the reference of their parent are accepted, since uniqueness holds only for
    // rows without a parent.
    insert.run(lastInsertRowid)
    insert.run(lastInsertRowid)
  })

  test('loses the lines of a plan with the plan', () => {
    // Only `budgets` is deleted from, so the line of the plan has to go through the schema itself.
    db.exec(`
      INSERT INTO budgets (id, month) VALUES (1, '2026-01');
      INSERT INTO budget_categories (budget_id, category_id) VALUES (1, 1);
      DELETE FROM budgets;
    `)
    deepEqual(lines(db, 'SELECT * FROM budget_categories'), [])
  })
})

describe('an old file', () => {
  for (const version of oldVersions) {
    test(`of format ${version} gets the whole format of today`, () => {
      const db = openOld(version)
      const fresh = new Database(':memory:')
      migrateLedger(fresh)
      const { from, to } = migrateLedger(db)
      deepEqual(
        [from, to, db.pragma('user_version', { simple: true })],
        [version, schemaVersion, schemaVersion],
      )
      // Names are compared and not the SQL, because a table that was altered keeps another text
      // than one created at once. SQLite's internal objects are left out.
      const names =
        "SELECT type, name, tbl_name FROM sqlite_master WHERE name NOT LIKE 'sqlite_%' ORDER BY name"
      deepEqual(lines(db, names), lines(fresh, names))
      for (const table of lines(fresh, "SELECT name FROM sqlite_master WHERE type = 'table'")) {
        // Sorted, because the order may differ: an old `accounts` table has `as_of` before
        // `credit_limit`, a new one behind it.
        deepEqual(columnsOf(db, table).sort(), columnsOf(fresh, table).sort(), table)
      }
      // Gives one row for each broken reference, so an empty list means that no row points to
      // something that was removed.
      deepEqual(db.pragma('foreign_key_check'), [])
      deepEqual(
        [db.pragma('quick_check', { simple: true }), db.pragma('foreign_keys', { simple: true })],
        ['ok', 1],
      )
      db.close()
    })
  }

  test('of the first layout keeps every row but a repeated fingerprint', () => {
    const db = openOld(0)
    // Counts the rows that were read, not those kept: eight go in, and seven remain because
    // TRATTORIA AGAIN repeats fingerprint `a`.
    equal(migrateLedger(db).migrated, 8)
    const rows = lines(
      db,
      `SELECT t.date, t.name, t.merchant, t.amount, c.name, t.type, t.source, t.fingerprint
       FROM transactions t JOIN categories c ON c.id = category_id ORDER BY t.id`,
    )
    // The two DENTIST rows are alike but have no fingerprint, so both stay. Vet bills, a name that
    // isn't known, and a missing category both end in Other. In the last line the name is an empty
    // text, hence two blanks, while the merchant stays null.
    deepEqual(rows, [
      '2023-01-01 TRATTORIA TRATTORIA -20.5 Restaurants & Bars expense csv a',
      '2023-01-02 PAY PAY 2000 Other Income income csv b',
      '2023-01-03 TO SAVINGS TO SAVINGS -100 Account Transfer transfer csv c',
      '2023-01-04 VET VET -60 Other expense csv d',
      '2023-01-05 DENTIST DENTIST -80 Dental expense csv -',
      '2023-01-05 DENTIST DENTIST -80 Dental expense csv -',
      '2023-01-06  - -1 Other expense csv e',
    ])
  })

  test('loses no row and no amount', () => {
    // Formats 4 and 6 are left out because their repeated bank rows do get removed; the test of
    // transactions that landed twice covers that.
    for (const version of [2, 8, 9]) {
      const db = openOld(version)
      const before = lines(db, 'SELECT id, date, name, amount, account FROM transactions ORDER BY id')
      migrateLedger(db)
      deepEqual(lines(db, 'SELECT id, date, name, amount, account FROM transactions ORDER BY id'), before)
    }
  })

  test('has its rows and rules on the catch-all category of their group', () => {
    const filed =
      'SELECT id, category_id FROM transactions WHERE id < 5 UNION ALL SELECT id, category_id FROM rules WHERE id = 3'
    // In format 4, row 1 and rule 3 sit on group 1 and move to its catch-all category 2. A file of
    // format 6 is past that step, so they stay on 1. Row 3 is on group 4, which has no catch-all,
    // and isn't moved in either.
    for (const [version, expected] of [
      [4, ['1 2', '2 3', '3 4', '4 5', '3 2']],
      [6, ['1 1', '2 3', '3 4', '4 5', '3 1']],
    ] as const) {
      const db = openOld(version)
      migrateLedger(db)
      deepEqual(lines(db, filed), expected)
    }
  })

  test('has no balance where none was ever entered', () => {
    const db = openOld(2)
    migrateLedger(db)
    // Format 2 has no `has_balance`, so it is derived from the amount: 12.5 gives 1, and 0 gives
    // 0.
    deepEqual(lines(db, 'SELECT name, has_balance FROM accounts'), ['Checking 1', 'Old savings 0'])
  })

  test('keeps the first visible row of a transaction that landed twice', () => {
    const db = openOld(6)
    migrateLedger(db)
    // Of the three rows with `x`, 10 is hidden and only loses its reference, 11 is the first
    // visible one and keeps it, and 12 goes together with its part 15. Part 14 belongs to 11 and
    // stays.
    deepEqual(lines(db, 'SELECT id, name, source_ref, is_deleted FROM transactions WHERE id > 3'), [
      '4 HIDDEN - 1',
      '5 PART OF HIDDEN - 1',
      '10 X HIDDEN - 1',
      '11 X x 0',
      '13 Y y 0',
      '14 X PART x 0',
    ])
  })

  test('has a rule of its own for each new name', () => {
    const db = openOld(8)
    migrateLedger(db)
    // Four rules become six. A rule with both a name and a category or tag keeps the latter and
    // hands its name to a new rule at the end; one with a name alone just changes its stage.
    deepEqual(
      lines(
        db,
        'SELECT rule_name, stage, merchant_pattern, category_id, rename_merchant_to, add_tags FROM rules',
      ),
      [
        'both categorise corner 3 - -',
        'only a name rename mkt - Market -',
        'only a category categorise food 1 - -',
        'name and tag categorise tea - - tea',
        'both rename corner - Corner shop -',
        'name and tag rename tea - Tea house -',
      ],
    )
  })

  test('stays as it was when a step fails', () => {
    const db = openOld(8)
    db.exec("CREATE TRIGGER stop BEFORE INSERT ON rules BEGIN SELECT raise(ABORT, 'no more rules'); END")
    // Includes the SQL of the schema, so a column added before the failure would show as well as a
    // changed row.
    const everything = () => [
      lines(db, 'SELECT sql FROM sqlite_master'),
      lines(db, 'SELECT * FROM transactions'),
      lines(db, 'SELECT * FROM rules'),
    ]
    const before = everything()
    throws(() => migrateLedger(db), /no more rules/)
    deepEqual(everything(), before)
    // SQLite ignores a change of `foreign_keys` inside a transaction, so a rollback doesn't
    // restore it. It has to be on again after a failure too.
    deepEqual(
      [db.pragma('user_version', { simple: true }), db.pragma('foreign_keys', { simple: true })],
      [8, 1],
    )
  })
})
