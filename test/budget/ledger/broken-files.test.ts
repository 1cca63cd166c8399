/*
 * Damages ledger files on purpose and checks what opening them gives: an error, a read-only ledger
 * with a reason, or one that works as usual. A typical case builds a ledger of 2000 rows under
 * version 1, spoils the closed file, and launches it as version 1 or 2, since a change of version
 * involves a copy. Where the file must be left alone, its bytes are compared before and after. The
 * last group puts a write-ahead journal beside the ledger.
 */
import { deepEqual, equal, match, throws } from 'node:assert/strict'
import fs from 'node:fs'
import path from 'node:path'
import { describe, test } from 'node:test'
import Database from 'better-sqlite3'
import { newestLedgerBackup } from '../../../src/budget/ledger/backups.ts'
import { openLedgerFile } from '../../../src/budget/ledger/ledger-file.ts'
import { temporaryFolder } from '../../temporary-folder.ts'

const rowCount = 2000

/** A folder with a ledger of some rows, last opened by version 1. */
function ledgerFolder() {
  const folder = temporaryFolder()
  const { db } = openLedgerFile(folder, { appVersion: '1' })
  addRows(db, rowCount)
  // Closing writes the journal into the file, so tests that spoil the file afterwards hit the rows
  // themselves.
  db.close()
  return { folder, file: path.join(folder, 'orvel-local.sqlite') }
}

function addRows(db: Database.Database, count: number) {
  const insert = db.prepare(
    "INSERT INTO transactions (date, name, amount, account) VALUES ('2026-01-01', ?, -1, 'A')",
  )
  db.transaction(() => {
    for (let row = 0; row < count; row += 1) insert.run(`MARKET ${row}`)
  })()
}

const countRows = (db: Database.Database) => db.prepare('SELECT count(*) FROM transactions').pluck().get()

function launch(folder: string, appVersion: string) {
  const lines: string[] = []
  return { ...openLedgerFile(folder, { appVersion, log: (line) => lines.push(line) }), lines }
}

/** Writes rubbish over a page of a table or an index. */
function overwritePage(
  file: string,
  name: string,
  { type = 'leaf', at = 0, bytes = Buffer.alloc(4096, 0x5a) } = {},
) {
  const db = new Database(file, { readonly: true })
  // dbstat is SQLite's own table of the pages in a file, with the table or index they belong to
  // and their type.
  const pages = db
    .prepare('SELECT pageno FROM dbstat WHERE name = ? AND pagetype = ?')
    .pluck()
    .all(name, type)
  db.close()
  const handle = fs.openSync(file, 'r+')
  // Page numbers start at 1 and the bytes end where the page ends. For page 3, 4096 bytes start at
  // 8192 and cover it, while 2048 start at 10240 and leave its first half as it was.
  fs.writeSync(handle, bytes, 0, bytes.length, (pages.at(at) as number) * 4096 - bytes.length)
  fs.closeSync(handle)
}

describe('a ledger file that cannot be read', () => {
  // Overwriting the internal page cuts the way to the leaves, so no row can be reached though the
  // leaves are intact.
  for (const [what, spoil] of [
    ['is a text', (file: string) => fs.writeFileSync(file, 'date,amount\n2026-01-01,5\n'.repeat(50))],
    ['is cut in half', (file: string) => fs.truncateSync(file, fs.statSync(file).size / 2)],
    ['has lost all its rows', (file: string) => overwritePage(file, 'transactions', { type: 'internal' })],
  ] as const) {
    test(`${what}: the launch says so and leaves it alone`, () => {
      // The launch as version 2 matters for the last check: an unreadable file must not end up as
      // a backup.
      for (const appVersion of ['1', '2']) {
        const { folder, file } = ledgerFolder()
        spoil(file)
        const bytes = fs.readFileSync(file)
        throws(
          () => launch(folder, appVersion),
          /^Error: The ledger file .*orvel-local\.sqlite cannot be read: /,
        )
        throws(() => openLedgerFile(folder))
        deepEqual(fs.readFileSync(file), bytes)
        equal(newestLedgerBackup(folder), null)
      }
    })
  }
})

test('a damaged page takes along its own rows alone, and their number is known', () => {
  // SQLite fills a page with rows from its end, so clearing the back half wipes rows while the
  // header at the front stays intact.
  const halfEmpty = Buffer.alloc(2048)
  for (const [name, options] of [
    ['transactions', { at: 0 }],
    ['transactions', { at: 7 }],
    ['transactions', { at: -1 }],
    ['transactions', { at: 7, bytes: halfEmpty }],
    ['transactions', { type: 'overflow' }],
    // An index still names these.
    ['categories', {}],
  ] as const) {
    const { folder, file } = ledgerFolder()
    const ledger = new Database(file)
    // Odd rows get a category, so the join shows whether its name survived. Row 1000 gets a note
    // of 9000 characters, more than a page of 4096 holds, which gives the table overflow pages to
    // damage.
    ledger.exec(`
      INSERT INTO categories (id, name) VALUES (900, 'Pets');
      UPDATE transactions SET category_id = 900 WHERE id % 2;
      UPDATE transactions SET notes = printf('%9000d', id) WHERE id = 1000;
    `)
    const readRows = (db: Database.Database) =>
      db
        .prepare(`SELECT t.id, date, t.name, amount, c.name AS category
                  FROM transactions t LEFT JOIN categories c ON c.id = category_id`)
        .all() as { id: number }[]
    const stored = readRows(ledger)
    ledger.close()
    overwritePage(file, name, options)
    const bytes = fs.readFileSync(file)

    const { db, state } = launch(folder, '1')
    const found = readRows(db)
    const ids = new Set(found.map(({ id }) => id))
    deepEqual(
      found,
      stored.filter(({ id }) => ids.has(id)),
    )
    const rows = rowCount - found.length
    // Damage to transactions costs some rows, but fewer than 100 of the 2000. Damage to categories
    // costs none, and missing is then null.
    equal(rows > 0 && rows < 100, name === 'transactions', `${rows} are missing`)
    deepEqual([state.reason, state.missing], ['damaged', rows ? { rows, of: rowCount } : null])
    deepEqual(fs.readFileSync(file), bytes)
  }
})

test('a ledger with a damaged index opens read-only with all its rows', () => {
  for (const appVersion of ['1', '2']) {
    const { folder, file } = ledgerFolder()
    overwritePage(file, 'idx_txn_date', { at: 1 })
    const bytes = fs.readFileSync(file)
    const { db, state } = launch(folder, appVersion)
    deepEqual([state.readOnly, state.reason, countRows(db)], [true, 'damaged', rowCount])
    match(state.error ?? '', /^the ledger fails its check: /)
    // The condition on the date invites use of the damaged index, and the answer must still be the
    // full 2000.
    equal(db.prepare("SELECT count(*) FROM transactions WHERE date = '2026-01-01'").pluck().get(), rowCount)
    deepEqual(fs.readFileSync(file), bytes)
  }
})

test('an empty file becomes a new ledger', () => {
  const folder = temporaryFolder()
  fs.writeFileSync(path.join(folder, 'orvel-local.sqlite'), '')
  const { db, state } = launch(folder, '1')
  deepEqual([state.readOnly, state.backup, countRows(db)], [false, null, 0])
})

test('a file in the place of the backups: the ledger opens read-only', () => {
  const { folder } = ledgerFolder()
  fs.writeFileSync(path.join(folder, 'backups'), 'mine')
  // Version 2 wants a copy before it changes a ledger of version 1. The folder for it cannot be
  // made where a file has that name, so the ledger opens read-only.
  const { db, state, lines } = launch(folder, '2')
  deepEqual(
    [state.readOnly, state.reason, state.backup, countRows(db)],
    [true, 'backup_failed', null, rowCount],
  )
  match(
    lines[0],
    /^\[ledger\] no copy could be made, the ledger opens read-only and is not changed: Error: EEXIST/,
  )
  throws(() => db.exec('DELETE FROM transactions'), /readonly/)
  equal(fs.readFileSync(path.join(folder, 'backups'), 'utf8'), 'mine')
})

test('a ledger that may not be written opens read-only with all its rows', () => {
  const { folder, file } = ledgerFolder()
  fs.chmodSync(file, 0o444)
  // The user the test steps back to has to reach the file, so the folder is opened to others and
  // the file alone refuses writing.
  fs.chmodSync(folder, 0o777)
  // Root may write everywhere, so it steps back for a moment.
  const isRoot = process.getuid?.() === 0
  if (isRoot) process.seteuid?.(65534)
  try {
    const { db, state } = launch(folder, '1')
    deepEqual([state.readOnly, state.reason, countRows(db)], [true, 'not_writable', rowCount])
  } finally {
    // Done in finally, as a failed check would otherwise leave the rest of the process without
    // root's rights.
    if (isRoot) process.seteuid?.(0)
  }
})

test('a ledger behind a link is opened where it lies', () => {
  const { file } = ledgerFolder()
  const folder = temporaryFolder()
  const link = path.join(folder, 'orvel-local.sqlite')
  fs.symlinkSync(file, link)
  const { db, state } = launch(folder, '2')
  addRows(db, 1)
  db.close()
  deepEqual([state.readOnly, fs.lstatSync(link).isSymbolicLink()], [false, true])
  equal(countRows(new Database(file, { readonly: true })), rowCount + 1)
})

describe('a journal left by a killed process', () => {
  /** The ledger and its journal as they lie there after a kill; the journal holds 500 rows more. */
  function killedLedger() {
    const { folder, file } = ledgerFolder()
    const { db } = launch(folder, '2')
    addRows(db, 500)
    // Both are read while the ledger is open, as closing writes the journal into the file and
    // removes it. Put back afterwards, they are what a kill leaves: 2000 rows in the file, 500
    // more in the journal.
    const journal = fs.readFileSync(`${file}-wal`)
    const ledger = fs.readFileSync(file)
    db.close()
    fs.writeFileSync(file, ledger)
    fs.writeFileSync(`${file}-wal`, journal)
    return { folder, file }
  }

  test('belongs to the ledger', () => {
    const { folder } = killedLedger()
    equal(countRows(launch(folder, '2').db), rowCount + 500)
  })

  test('mends a ledger whose beginning was torn while the journal was written into it', () => {
    const { folder, file } = killedLedger()
    const handle = fs.openSync(file, 'r+')
    // The first 100 bytes are SQLite's file header. The file alone is no longer a database, so the
    // full count shows that its beginning came back from the journal.
    fs.writeSync(handle, Buffer.alloc(512), 0, 512, 0)
    fs.closeSync(handle)
    equal(countRows(launch(folder, '2').db), rowCount + 500)
  })

  test("is not mixed into a copy that took the ledger's place", () => {
    const { folder, file } = killedLedger()
    // This copy dates from the first launch of version 2, before the 500 rows. Replaying the
    // journal onto it would mix two states, so the count has to stay at 2000.
    fs.copyFileSync(newestLedgerBackup(folder)!.path, file)
    const { db, lines } = launch(folder, '2')
    equal(countRows(db), rowCount)
    match(
      lines[0],
      /^\[ledger\] a journal that does not belong to the ledger was set aside: .*\/backups\/orvel-local\.sqlite-wal\./,
    )
  })

  test('outlives a ledger that was taken away and comes back', () => {
    const { folder, file } = killedLedger()
    fs.renameSync(file, `${file}.away`)
    const { db, lines } = launch(folder, '2')
    equal(countRows(db), 0)
    db.close()
    fs.renameSync(`${file}.away`, file)
    // The log line gives the path the journal was moved to after a colon and a space. Back beside
    // its own ledger, the journal is read again and gives 2500 rows.
    fs.renameSync(lines[0].split(': ')[1], `${file}-wal`)
    equal(countRows(launch(folder, '2').db), rowCount + 500)
  })
})
