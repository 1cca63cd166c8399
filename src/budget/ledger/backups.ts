import fs from 'node:fs'
import path from 'node:path'
import Database from 'better-sqlite3'
import { fileVersion } from './migration.ts'

/** A copy of the ledger: its path, the application version whose work it holds, and its time as written in the name. */
type LedgerBackup = { path: string; from: string; at: string }

const copyName = /^orvel-local\.(.+)\.(\d{8}T\d{6}(?:\d{3})?Z)(?:-\d+)?\.sqlite$/
const unfinishedName = /^orvel-local\..+\.sqlite\.tmp(-journal)?$/
const copiesPerLabel = 3

const backupsFolder = (folder: string) => path.join(folder, 'backups')

/**
 * Copies the open ledger into the backups folder and gives the copy's path. The copy takes its name only when it is
 * whole, checked and on the disk, so a file with such a name can be relied on. Raises when there is no good copy.
 */
export function backupLedger(db: Database.Database, folder: string, label: string, time: Date): string {
  const copies = backupsFolder(folder)
  fs.mkdirSync(copies, { recursive: true })
  // What a copy that was broken off left behind.
  for (const name of fs.readdirSync(copies)) if (unfinishedName.test(name)) fs.rmSync(path.join(copies, name))
  const copy = freePath(copies, label, time)
  const unfinished = `${copy}.tmp`
  try {
    db.prepare('VACUUM INTO ?').run(unfinished)
    flush(unfinished)
    checkCopy(unfinished, db)
    fs.renameSync(unfinished, copy)
  } catch (error) {
    for (const rest of [unfinished, `${unfinished}-journal`]) fs.rmSync(rest, { force: true })
    throw error
  }
  try {
    flush(copies)
  } catch {
    // Not every file system can do that for a folder; the copy itself is on the disk.
  }
  pruneLedgerBackups(folder, copy)
  return copy
}

/** The copies beside the ledger, oldest first. */
export function listLedgerBackups(folder: string): LedgerBackup[] {
  return namesInBackups(folder)
    .flatMap((name) => {
      const parts = copyName.exec(name)
      return parts ? [{ path: path.join(backupsFolder(folder), name), from: parts[1], at: parts[2] }] : []
    })
    .sort((a, b) => compareText(a.at, b.at) || compareText(a.path, b.path))
}

/** The newest copy, or null when there is none. */
export function newestLedgerBackup(folder: string): LedgerBackup | null {
  return listLedgerBackups(folder).at(-1) ?? null
}

/** Deletes all copies with their folder. */
export function removeLedgerBackups(folder: string) {
  const copies = backupsFolder(folder)
  // Where the folder is a link to another place, only the link would go.
  for (const name of namesInBackups(folder)) {
    if (name.startsWith('orvel-local.')) fs.rmSync(path.join(copies, name), { recursive: true })
  }
  fs.rmSync(copies, { recursive: true, force: true })
}

function namesInBackups(folder: string): string[] {
  try {
    return fs.readdirSync(backupsFolder(folder))
  } catch {
    return []
  }
}

function freePath(copies: string, label: string, time: Date): string {
  const stamp = time.toISOString().replaceAll(/[-:.]/g, '')
  const name = `orvel-local.${label.replaceAll(/[^A-Za-z0-9.]/g, '_')}.${stamp}`
  let copy = path.join(copies, `${name}.sqlite`)
  for (let count = 1; fs.existsSync(copy); count += 1) copy = path.join(copies, `${name}-${count}.sqlite`)
  return copy
}

/** Puts a file, or the names in a folder, on the disk for good. */
function flush(target: string) {
  const handle = fs.openSync(target, 'r')
  try {
    fs.fsyncSync(handle)
  } finally {
    fs.closeSync(handle)
  }
}

function checkCopy(file: string, ledger: Database.Database) {
  const copy = new Database(file, { readonly: true })
  try {
    const check = copy.pragma('quick_check', { simple: true })
    if (check !== 'ok') throw new Error(`the copy fails its check: ${check}`)
    if (fileVersion(copy) !== fileVersion(ledger)) {
      throw new Error(`the copy has schema ${fileVersion(copy)}, the ledger ${fileVersion(ledger)}`)
    }
    if (countTransactions(copy) !== countTransactions(ledger)) {
      throw new Error('the copy does not hold every transaction')
    }
  } finally {
    copy.close()
  }
}

/** The number of rows, or -1 without a table of transactions. */
export function countTransactions(db: Database.Database): number {
  const hasTable = db
    .prepare("SELECT 1 FROM sqlite_master WHERE type = 'table' AND name = 'transactions'")
    .get()
  return hasTable ? (db.prepare('SELECT count(*) FROM transactions').pluck().get() as number) : -1
}

/** Keeps the newest copies of each version; the newest of all and the one just made stay in every case. */
function pruneLedgerBackups(folder: string, justMade: string) {
  const copies = listLedgerBackups(folder)
  const label = copies.find((copy) => copy.path === justMade)?.from
  const kept = new Set([justMade, copies.at(-1)?.path])
  for (const copy of copies.filter(({ from }) => from === label).slice(0, -copiesPerLabel)) {
    if (kept.has(copy.path)) continue
    try {
      fs.rmSync(copy.path)
    } catch {
      // A copy too many does no harm.
    }
  }
}

function compareText(a: string, b: string): number {
  return a < b ? -1 : a > b ? 1 : 0
}
