import Database from 'better-sqlite3'
import { countTransactions } from './backups.ts'
import { fileVersion, migrateLedger } from './migration.ts'
import { readableRows } from './readable-rows.ts'

/** How many transactions of a damaged file can no longer be read, of all that it had. */
export type MissingRows = { rows: number; of: number }

type ReadOnlyCopy = {
  db: Database.Database
  /** The version of the format that the file has. */
  from: number
  /** Null when none are missing, or when the file no longer tells how many it had. */
  missing: MissingRows | null
}

/** Gives what can be read of the ledger on the disk, in memory, for reading only; the file stays untouched. */
export function openReadOnlyFallback(file: string): ReadOnlyCopy {
  const { db, missing } = copyLedgerToMemory(file)
  const from = fileVersion(db)
  db.pragma('foreign_keys = ON')
  try {
    migrateLedger(db)
  } catch {
    // The rows can still be looked at as they were read.
  }
  db.pragma('query_only = ON')
  return { db, from, missing }
}

type StoredObject = { type: string; name: string; sql: string }

/** Copies all tables with their rows, then indexes, triggers and views, into a new database in memory. */
function copyLedgerToMemory(file: string): Pick<ReadOnlyCopy, 'db' | 'missing'> {
  const source = openForReading(file)
  const copy = new Database(':memory:')
  try {
    copy.pragma('foreign_keys = OFF')
    // One look at the source, too: another program may be writing to it. It is never committed, which damage prevents.
    source.exec('BEGIN')
    copy.transaction(copyEverything)(source, copy)
    return { db: copy, missing: findMissing(source, copy) }
  } catch (error) {
    copy.close()
    throw error
  } finally {
    source.close()
  }
}

/**
 * A ledger in write-ahead mode needs a second file beside it even to be read, which a full disk or a locked folder
 * refuses. A connection that has the file to itself keeps that in memory; it cannot be a read-only one.
 */
function openForReading(file: string): Database.Database {
  // The opening that failed has already waited for a program that locks the file.
  const options = { fileMustExist: true, timeout: 1000 }
  let db: Database.Database | undefined
  try {
    db = new Database(file, { ...options, readonly: true })
    fileVersion(db)
    return db
  } catch {
    db?.close()
  }
  db = new Database(file, options)
  try {
    db.pragma('locking_mode = EXCLUSIVE')
    fileVersion(db)
    return db
  } catch (error) {
    db.close()
    throw error
  }
}

function copyEverything(source: Database.Database, copy: Database.Database) {
  const objects = source
    .prepare<[], StoredObject>(`
      SELECT type, name, sql FROM sqlite_master
      WHERE sql IS NOT NULL AND name NOT LIKE 'sqlite\\_%' ESCAPE '\\' ORDER BY type <> 'table', rowid
    `)
    .all()
  for (const { type, name, sql } of objects) {
    copy.exec(sql)
    if (type === 'table') copyRows(source, copy, name)
  }
  copyCategoryNames(source, copy)
  copy.pragma(`user_version = ${fileVersion(source)}`)
}

function copyRows(source: Database.Database, copy: Database.Database, table: string) {
  const columns = (source.pragma(`table_info(${quoted(table)})`) as { name: string }[]).map(({ name }) =>
    quoted(name),
  )
  if (columns.length === 0) return
  // Damage can also bring back a row twice, or without a value that it must have.
  const insert = copy.prepare(`
    INSERT OR IGNORE INTO ${quoted(table)} (${columns.join(', ')}) VALUES (${columns.map(() => '?').join(', ')})
  `)
  for (const row of readableRows(source, quoted(table), columns)) insert.run(row)
}

/** An index still names the categories of a damaged page. Without them, new ones would take their numbers and rows. */
function copyCategoryNames(source: Database.Database, copy: Database.Database) {
  try {
    const named = source.prepare(
      'SELECT id, name, parent_id FROM categories INDEXED BY sqlite_autoindex_categories_1',
    )
    const insert = copy.prepare('INSERT OR IGNORE INTO categories (id, name, parent_id) VALUES (?, ?, ?)')
    for (const category of named.raw().iterate()) insert.run(category)
  } catch {
    // The first layout has no categories, and the index can be the damaged part.
  }
}

/** Compares the transactions that were read with the count of all. Raises when not one is left. */
function findMissing(source: Database.Database, copy: Database.Database): MissingRows | null {
  const of = countAll(source)
  if (of === countTransactions(copy)) return null
  // What a damaged page gives can look like a row and be none.
  copy.exec(`
    DELETE FROM transactions
    WHERE typeof(amount) NOT IN ('real', 'integer') OR date NOT GLOB '[0-9][0-9][0-9][0-9]-[0-9][0-9]-[0-9][0-9]'
  `)
  const found = countTransactions(copy)
  if (found === 0 && of !== 0) throw new Error('not one of its transactions is left')
  return of !== null && of > found ? { rows: of - found, of } : null
}

/** A count goes by an index, so it knows the rows of damaged pages too. Null when that index is damaged itself. */
function countAll(source: Database.Database): number | null {
  try {
    return countTransactions(source)
  } catch {
    return null
  }
}

function quoted(name: string): string {
  return `"${name.replaceAll('"', '""')}"`
}
