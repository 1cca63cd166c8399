/*
 * Exercises the opening of a ledger file: first launch, update, newer format, failed migration and
 * a folder that can't be written as planned. The first two tests share the one ledger that the
 * process holds open, so their order matters. The others call `openLedgerFile` on temporary
 * folders of their own, which gives a connection together with a state telling what happened. They
 * then check that state against the files on disk, the logged lines and the rows that can be read.
 */
import { deepEqual, equal, match, notEqual, throws } from 'node:assert/strict'
import fs from 'node:fs'
import path from 'node:path'
import { describe, test } from 'node:test'
import Database from 'better-sqlite3'
import { listLedgerBackups } from '../../../src/budget/ledger/backups.ts'
import {
  inLedgerTransaction,
  ledgerDb,
  ledgerOpenState,
  openLedger,
  openLedgerFile,
} from '../../../src/budget/ledger/ledger-file.ts'
import { temporaryFolder } from '../../temporary-folder.ts'
import { writeOldLedger } from './old-ledgers.ts'

/** Opens a ledger, closes it again, and gives how it was opened with the lines that were logged. */
function launch(folder: string, appVersion: string) {
  // Filled by the `log` callback while the file is being opened, so the order of the lines is the
  // order of the steps.
  const lines: string[] = []
  const { db, state } = openLedgerFile(folder, { appVersion, log: (line) => lines.push(line) })
  // Closed before returning, so a second launch on the same folder meets a file that this one no
  // longer holds.
  db.close()
  return { ...state, lines }
}

/**
 * The label is the version that had the ledger before the copy, or `schema` and the format number
 * where no marker tells the version.
 */
const labels = (folder: string) => listLedgerBackups(folder).map((copy) => copy.from)

test('the ledger is opened once in a process', () => {
  // Works only while nothing in this process has called `openLedger`, so this test has to stay
  // ahead of the others that do.
  throws(ledgerDb, { message: 'Ledger not open' })
  equal(ledgerOpenState(), null)
  const folder = temporaryFolder()
  const db = openLedger(folder)
  // The folder of a second call is not looked at: the very same connection comes back, and nothing
  // is opened at `/nowhere`.
  equal(openLedger('/nowhere'), db)
  equal(ledgerDb(), db)
  equal(ledgerOpenState()?.file, path.join(folder, 'orvel-local.sqlite'))
})

test('a transaction inside another can fail alone', () => {
  // The ledger of the test above is still open, so this gives that one back and the new folder
  // stays unused.
  openLedger(temporaryFolder())
  const add = (key: string) => ledgerDb().prepare("INSERT INTO settings VALUES (?, '')").run(key)
  const result = inLedgerTransaction(() => {
    add('outer')
    throws(() =>
      inLedgerTransaction(() => {
        // Written before the throw, so its absence at the end proves a rollback and not merely a
        // skipped insert.
        add('inner')
        throw new Error('no')
      }),
    )
    // Reached because the inner error is caught inside the outer callback; an error that escaped
    // would end the outer transaction too.
    return 'done'
  })
  equal(result, 'done')
  deepEqual(ledgerDb().prepare('SELECT key FROM settings').pluck().all(), ['outer'])
})

describe('a launch', () => {
  test('makes the first ledger without a copy', () => {
    // Two levels that don't exist yet, so opening has to create the folders as well as the file.
    const folder = path.join(temporaryFolder(), 'new', 'data')
    // `file` and `lines` are taken out, and the rest is compared whole: a field added to the state
    // has to be added here too.
    const { file, lines, ...state } = launch(folder, '0.4.33')
    deepEqual(state, {
      from: 0,
      to: 10,
      backup: null,
      readOnly: false,
      reason: null,
      missing: null,
      error: null,
    })
    deepEqual(lines, [])
    const marker = JSON.parse(fs.readFileSync(path.join(folder, 'ledger-opened-by.json'), 'utf8'))
    deepEqual([marker.appVersion, marker.schema], ['0.4.33', 10])
  })

  test('copies the ledger when another version opened it last', () => {
    const folder = temporaryFolder()
    launch(folder, '0.4.33')
    // The marker already names 0.4.33, so a second launch of the same version has no reason to
    // copy.
    equal(launch(folder, '0.4.33').backup, null)
    const { backup, lines } = launch(folder, '0.5.0')
    match(backup ?? '', /\/backups\/orvel-local\.0\.4\.33\.\d{8}T\d{9}Z\.sqlite$/)
    deepEqual(lines, [`[ledger] copy before the update: ${backup}`])
    // Going back to an older version counts as a change as well. This copy is labelled 0.5.0,
    // after the version that opened the ledger last, not the one now starting.
    launch(folder, '0.4.33')
    deepEqual(labels(folder), ['0.4.33', '0.5.0'])
  })

  test('copies an old ledger before it is migrated', () => {
    const folder = temporaryFolder()
    // Writes the database alone, without a marker, which is why the label below falls back to
    // `schema6`.
    writeOldLedger(path.join(folder, 'orvel-local.sqlite'), 6)
    const { backup, from, to } = launch(folder, '0.5.0')
    deepEqual([labels(folder), from, to], [['schema6'], 6, 10])
    // The copy still has format 6 while the ledger itself is at 10, so it was taken before the
    // migration touched anything.
    const copy = new Database(backup ?? '', { readonly: true })
    equal(copy.pragma('user_version', { simple: true }), 6)
    copy.close()
  })

  test('shows a newer format and leaves it as it is', () => {
    const folder = temporaryFolder()
    const { db } = openLedgerFile(folder, { appVersion: '0.6.0' })
    // Besides the higher number, a column gets another name, as a later format might do. Opening
    // must therefore not count on the columns of format 10.
    db.exec(`
      INSERT INTO transactions (date, name, amount, account) VALUES ('2026-01-01', 'X', 1, 'A');
      ALTER TABLE accounts RENAME COLUMN has_balance TO is_known; PRAGMA user_version = 12;
    `)
    db.close()
    // Reads each entry as a file, so a `backups` folder made by the second opening would make this
    // throw. The comparison below runs while the newer ledger is still open, so a side file left
    // next to it would show too.
    const files = () => fs.readdirSync(folder).map((name) => fs.readFileSync(path.join(folder, name)))
    const before = files()
    const newer = openLedgerFile(folder, { appVersion: '0.5.0', log: () => {} })
    const { from, to, readOnly, reason, backup } = newer.state
    deepEqual([from, to, readOnly, reason, backup], [12, 12, true, 'newer', null])
    equal(newer.db.prepare('SELECT name FROM transactions').pluck().get(), 'X')
    // Called with the folder alone, it throws where the call above fell back to reading only.
    throws(() => openLedgerFile(folder), /^Error: the ledger has format 12/)
    deepEqual(files(), before)
  })

  test('opens read-only when the migration fails', () => {
    const folder = temporaryFolder()
    const file = path.join(folder, 'orvel-local.sqlite')
    writeOldLedger(file, 8)
    const old = new Database(file)
    // The step from format 8 splits rules and so inserts into `rules`. The trigger breaks it off
    // there, with the migration already under way.
    old.exec("CREATE TRIGGER stop BEFORE INSERT ON rules BEGIN SELECT raise(ABORT, 'no more rules'); END")
    old.close()
    const bytes = fs.readFileSync(file)
    const lines: string[] = []
    const { db, state } = openLedgerFile(folder, { appVersion: '0.5.0', log: (line) => lines.push(line) })
    deepEqual([state.readOnly, state.reason, state.error], [true, 'migration_failed', 'no more rules'])
    // The copy is made before the migration is tried, so it exists even though the update failed.
    notEqual(state.backup, null)
    // The second line, because the copy is logged first.
    equal(
      lines[1],
      '[ledger] the update of the ledger failed and was rolled back; it opens read-only: SqliteError: no more rules',
    )
    // Format 8 holds rows 1 to 5 and 10, 11, 13 and 14, which makes nine.
    equal(db.prepare('SELECT count(*) FROM transactions').pluck().get(), 9)
    throws(() => db.exec('DELETE FROM transactions'), /readonly/)
    deepEqual(fs.readFileSync(file), bytes)
    throws(() => openLedgerFile(folder), /no more rules/)
  })

  test('goes on when the marker cannot be written', () => {
    const folder = temporaryFolder()
    // A folder in the place of the marker makes writing the marker fail, while the ledger beside
    // it can still be written.
    fs.mkdirSync(path.join(folder, 'ledger-opened-by.json'))
    const { readOnly, lines } = launch(folder, '0.5.0')
    equal(readOnly, false)
    match(
      lines[0],
      /^\[ledger\] the backup marker could not be written \(a copy is made again next launch\): Error: /,
    )
  })
})

test('the copy for reading only holds everything, of a newer format too', () => {
  const folder = temporaryFolder()
  const { db } = openLedgerFile(folder)
  // Each object is a hard case for copying: quotes in a name, a blank in a column name, a stored
  // generated column that can't be inserted into, a column without a type holding a blob, a table
  // without rowid, and a view. 9007199254740993 is 2^53 + 1, which a JavaScript number can't hold.
  db.exec(`
    CREATE TABLE "new ""things""" ("a b" INTEGER, half REAL AS ("a b" / 2.0) STORED, raw);
    INSERT INTO "new ""things""" VALUES (9007199254740993, x'00ff'), (NULL, 1), (1, 1.0);
    CREATE TABLE pairs (a, b, PRIMARY KEY (a, b)) WITHOUT ROWID;
    INSERT INTO pairs VALUES (1, 'x'), (-1, 'y');
    CREATE VIEW spent AS SELECT sum(amount) FROM transactions;
    INSERT INTO transactions (date, name, amount, account) VALUES ('2026-01-01', 'É', 0.1, 'A');
    PRAGMA user_version = 11;
  `)
  // A plain file where the folder of copies belongs, so no copy can be put there.
  fs.writeFileSync(path.join(folder, 'backups'), '')
  const copy = openLedgerFile(folder, { appVersion: '0.5.0', log: () => {} })
  deepEqual([copy.state.readOnly, copy.state.from, copy.state.to], [true, 11, 11])
  const everything = (ledger: Database.Database) => {
    const objects = ledger.prepare('SELECT type, name, sql FROM sqlite_master ORDER BY name').all()
    // Indexes can't be selected from; their definitions are compared through `objects` all the
    // same.
    const tables = (objects as { type: string; name: string }[]).filter(({ type }) => type !== 'index')
    // With `safeIntegers` whole numbers come as bigints. Otherwise 9007199254740993 would be read
    // as 9007199254740992 on both sides and a rounded copy would pass, and the integer 1 would
    // look the same as the real 1.0.
    const rows = ({ name }: { name: string }) =>
      ledger
        .prepare(`SELECT * FROM "${name.replaceAll('"', '""')}"`)
        .safeIntegers()
        .all()
    return [objects, tables.map(rows)]
  }
  deepEqual(everything(copy.db), everything(db))
})

test('every connection lower-cases all letters', () => {
  const folder = temporaryFolder()
  // SQLite's own `lower` changes only ASCII letters, and a function added from JavaScript belongs
  // to one connection. Each way of opening therefore has to add `lower_text` itself.
  const lower = (db: Database.Database) =>
    db.prepare("SELECT lower_text('ÉCOLE Å'), lower_text(NULL)").raw().get()
  const { db } = openLedgerFile(folder)
  deepEqual(lower(db), ['école å', null])
  db.close()
  fs.writeFileSync(path.join(folder, 'backups'), '')
  const copy = openLedgerFile(folder, { appVersion: '0.5.0', log: () => {} })
  // Makes sure that the second connection really came by the read-only way; otherwise the same
  // path would be tested twice.
  equal(copy.state.readOnly, true)
  deepEqual(lower(copy.db), ['école å', null])
})
