import fs from 'node:fs'
import path from 'node:path'
import Database from 'better-sqlite3'
import { errorMessage } from '../../bridge/error-message.ts'
import { toldError } from '../../bridge/told-error.ts'
import { readBackupMarker, writeBackupMarker } from './backup-marker.ts'
import { backupLedger } from './backups.ts'
import { rememberRows, watchRows } from './changed-rows.ts'
import { fileVersion, migrateLedger } from './migration.ts'
import { type MissingRows, openReadOnlyFallback } from './read-only-copy.ts'
import { isDamage } from './readable-rows.ts'
import { schemaVersion } from './schema.ts'
import { setStrayJournalAside } from './stray-journal.ts'

/** How this launch opened the ledger. */
export type LedgerOpenState = {
  file: string
  /** The version of the format that the file had. */
  from: number
  to: number
  /** The copy made at this launch. */
  backup: string | null
  readOnly: boolean
  reason: ReadOnlyReason | null
  missing: MissingRows | null
  error: string | null
}

type LedgerOptions = {
  /** The running application's version. Without it no copy is made, and every failure is raised. */
  appVersion?: string
  log?: (line: string) => void
}

type OpenedLedger = { db: Database.Database; state: LedgerOpenState }

export type ReadOnlyReason =
  'damaged' | 'newer' | 'not_writable' | 'disk_full' | 'backup_failed' | 'migration_failed'

const readOnlyLines: Record<ReadOnlyReason, string> = {
  damaged: 'the ledger is damaged, it opens read-only and is not changed',
  newer: 'a newer version has changed the format of the ledger, it opens read-only and is not changed',
  not_writable: 'the ledger may not be written, it opens read-only',
  disk_full: 'the disk takes nothing more, the ledger opens read-only',
  backup_failed: 'no copy could be made, the ledger opens read-only and is not changed',
  migration_failed: 'the update of the ledger failed and was rolled back; it opens read-only',
}

let opened: OpenedLedger | null = null

/** Opens the one ledger of this process; a second call gives the same handle. */
export function openLedger(folder: string, options: LedgerOptions = {}): Database.Database {
  if (!opened) {
    opened = openLedgerFile(folder, options)
    // Of a ledger that is open read-only no row ever changes.
    if (!opened.state.readOnly) watchRows(opened.db)
  }
  return opened.db
}

/** Opens for this thread the ledger that another one has open and alone writes to. */
export function openLedgerBeside(state: LedgerOpenState): void {
  if (state.readOnly) {
    opened = { db: readInstead(state.file, state.error).db, state }
    return
  }
  const db = new Database(state.file, { readonly: true, fileMustExist: true })
  setReading(db)
  opened = { db, state }
}

/** The open ledger. */
export function ledgerDb(): Database.Database {
  if (!opened) throw new Error('Ledger not open')
  return opened.db
}

/** How the ledger was opened, or null before that. */
export function ledgerOpenState(): LedgerOpenState | null {
  return opened?.state ?? null
}

let takenBack = 0

/** Runs `work` whole or not at all, and gives its result. One inside another can fail without the outer one. */
export function inLedgerTransaction<T>(work: () => T): T {
  const takeRowsBack = rememberRows()
  try {
    return ledgerDb().transaction(work)()
  } catch (error) {
    takeRowsBack()
    takenBack++
    throw error
  }
}

/** Rises with each transaction that was taken back: what was read in it may never have been. */
export function transactionsTakenBack(): number {
  return takenBack
}

/**
 * Opens the ledger in `folder` without making it the one of this process. A ledger that cannot be copied or updated, or
 * is damaged, opens from a copy in memory, for reading only, and its file stays as it is. Raises when nothing of it can
 * be read either.
 */
export function openLedgerFile(folder: string, options: LedgerOptions = {}): OpenedLedger {
  const { appVersion, log = console.log } = options
  fs.mkdirSync(folder, { recursive: true })
  const file = path.resolve(folder, 'orvel-local.sqlite')
  const stray = setStrayJournalAside(file, new Date())
  if (stray) log(`[ledger] a journal that does not belong to the ledger was set aside: ${stray}`)

  let db: Database.Database | undefined
  let backup: string | null = null
  // Even reading takes a small file of its own.
  let reason: ReadOnlyReason = 'disk_full'
  try {
    db = new Database(file)
    const from = fileVersion(db)
    const to = Math.max(from, schemaVersion)
    if (from > schemaVersion) reason = 'newer'
    checkLedger(db)
    if (reason === 'newer') throw new Error(`the ledger has format ${from}, newer than ${schemaVersion}`)
    reason = 'backup_failed'
    if (appVersion !== undefined) {
      backup = copyBeforeUpdate(db, folder, appVersion)
      if (backup) log(`[ledger] copy before the update: ${backup}`)
      try {
        writeBackupMarker(folder, { appVersion, schema: to, at: new Date().toISOString() })
      } catch (error) {
        log(`[ledger] the backup marker could not be written (a copy is made again next launch): ${error}`)
      }
    }
    reason = 'migration_failed'
    db.pragma('journal_mode = WAL')
    // Otherwise a power cut could take back what was already written.
    db.pragma('synchronous = FULL')
    setReading(db)
    db.pragma('foreign_keys = ON')
    migrateLedger(db)
    const state = { file, from, to, backup, readOnly: false, reason: null, missing: null, error: null }
    return { db, state }
  } catch (error) {
    db?.close()
    if (appVersion === undefined) throw error
    if (isDamage(error)) reason = 'damaged'
    else if (hasCode(error, 'SQLITE_READONLY')) reason = 'not_writable'
    else if (reason === 'migration_failed' && hasCode(error, 'SQLITE_FULL', 'SQLITE_IOERR'))
      reason = 'disk_full'
    const { from, missing, ...copy } = readInstead(file, error)
    log(`[ledger] ${readOnlyLines[reason]}: ${error}`)
    const to = Math.max(from, schemaVersion)
    const state = { file, from, to, backup, readOnly: true, reason, missing, error: errorMessage(error) }
    return { ...copy, state }
  }
}

function setReading(db: Database.Database) {
  // In kibibytes: 100,000 rows with their indexes, which would else be read from the file again and again.
  db.pragma('cache_size = -64000')
  addTextFunctions(db)
}

/** A page that the disk lost can change a sum without any error, and writing makes the damage worse. */
function checkLedger(db: Database.Database) {
  const check = db.pragma('quick_check', { simple: true })
  if (check !== 'ok') throw new Database.SqliteError(`the ledger fails its check: ${check}`, 'SQLITE_CORRUPT')
}

/** Whether the database failed for one of these reasons, or a special case of one. */
function hasCode(error: unknown, ...codes: string[]): boolean {
  return error instanceof Database.SqliteError && codes.some((code) => error.code.startsWith(code))
}

/** Copies a ledger that another version opened last, or that is about to be migrated. A new file has nothing to copy. */
function copyBeforeUpdate(db: Database.Database, folder: string, appVersion: string): string | null {
  if (!db.prepare("SELECT 1 FROM sqlite_master WHERE type = 'table'").get()) return null
  const version = fileVersion(db)
  const marker = readBackupMarker(folder)
  if (version >= schemaVersion && marker?.appVersion === appVersion) return null
  return backupLedger(db, folder, marker?.appVersion || `schema${version}`, new Date())
}

function readInstead(file: string, failure: unknown) {
  try {
    const copy = openReadOnlyFallback(file)
    addTextFunctions(copy.db)
    return copy
  } catch (error) {
    const why = hasCode(error, 'SQLITE_CANTOPEN')
      ? {
          en: 'it does not open. Look at its permissions.',
          ja: '開けないため、アクセス権を確認してください。',
        }
      : { en: 'it is damaged, or no ledger.', ja: '壊れているか、家計簿のファイルではありません。' }
    const told = {
      en: `The ledger file ${file} cannot be read: ${why.en}`,
      ja: `家計簿のファイル${file}を読み取れません。${why.ja}`,
    }
    throw toldError(told, { cause: failure })
  }
}

/** SQLite's own `lower` knows the letters of ASCII alone. */
function addTextFunctions(db: Database.Database) {
  db.function('lower_text', { deterministic: true }, (text) =>
    text === null ? null : String(text).toLowerCase(),
  )
}
