import Database from 'better-sqlite3'
import { fileVersion, migrateLedger } from './migration.ts'

/** Gives the ledger as it is on the disk, in memory, for reading only; the file stays untouched. */
export function openReadOnlyFallback(file: string): { db: Database.Database; from: number } {
  const db = copyLedgerToMemory(file)
  const from = fileVersion(db)
  db.pragma('foreign_keys = ON')
  try {
    migrateLedger(db)
  } catch {
    // The rows can still be looked at as they were read.
  }
  db.pragma('query_only = ON')
  return { db, from }
}

type StoredObject = { type: string; name: string; sql: string }

/** Copies all tables with their rows, then indexes, triggers and views, into a new database in memory. */
export function copyLedgerToMemory(file: string): Database.Database {
  const source = openForReading(file)
  const copy = new Database(':memory:')
  try {
    copy.pragma('foreign_keys = OFF')
    // One look at the source, too: another program may be writing to it.
    copy.transaction(source.transaction(copyEverything))(source, copy)
    return copy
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
  copy.pragma(`user_version = ${fileVersion(source)}`)
}

function copyRows(source: Database.Database, copy: Database.Database, table: string) {
  const columns = (source.pragma(`table_info(${quoted(table)})`) as { name: string }[]).map(({ name }) =>
    quoted(name),
  )
  if (columns.length === 0) return
  const insert = copy.prepare(
    `INSERT INTO ${quoted(table)} (${columns.join(', ')}) VALUES (${columns.map(() => '?').join(', ')})`,
  )
  // Whole numbers travel as big ones, or the largest would lose digits.
  const rows = source
    .prepare(`SELECT ${columns.join(', ')} FROM ${quoted(table)}`)
    .raw()
    .safeIntegers()
  for (const row of rows.iterate()) insert.run(row as unknown[])
}

function quoted(name: string): string {
  return `"${name.replaceAll('"', '""')}"`
}
