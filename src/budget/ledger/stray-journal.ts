import fs from 'node:fs'
import path from 'node:path'

/**
 * A process that was killed leaves its journal beside the ledger. When the ledger was then taken away, or replaced by a
 * copy from the backups, SQLite would delete that journal or mix its pages into the copy. Moves it among the backups
 * instead, and gives its new path; null when there is none.
 */
export function setStrayJournalAside(file: string, time: Date): string | null {
  const journal = `${file}-wal`
  if (sizeOf(journal) === 0 || !isWithoutJournal(file)) return null
  const backups = path.join(path.dirname(file), 'backups')
  const aside = path.join(backups, `${path.basename(journal)}.${time.toISOString().replaceAll(':', '.')}`)
  fs.mkdirSync(backups, { recursive: true })
  fs.renameSync(journal, aside)
  return aside
}

/**
 * The header says 2 for a ledger in use, which has such a journal, and 1 for a copy from the backups. Anything else was
 * torn by a power cut, and then the journal is what mends it.
 */
function isWithoutJournal(file: string): boolean {
  if (sizeOf(file) === 0) return true
  const header = Buffer.alloc(20)
  const handle = fs.openSync(file, 'r')
  try {
    fs.readSync(handle, header, 0, header.length, 0)
  } finally {
    fs.closeSync(handle)
  }
  return header[18] === 1
}

function sizeOf(file: string): number {
  return fs.statSync(file, { throwIfNoEntry: false })?.size ?? 0
}
