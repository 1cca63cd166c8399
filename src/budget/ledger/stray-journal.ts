import fs from 'node:fs'
import path from 'node:path'

/**
 * A process that was killed leaves its journal beside the ledger. When the ledger was then taken away, or replaced by a
 * copy from the backups, SQLite would delete that journal or mix its pages into the copy. Moves it among the backups
 * instead, and gives its new path; null when there is none.
 */
export function setStrayJournalAside(file: string, time: Date): string | null {
  const journal = `${file}-wal`
  if (!fs.statSync(journal, { throwIfNoEntry: false })?.size || isInWriteAheadMode(file)) return null
  const backups = path.join(path.dirname(file), 'backups')
  const aside = path.join(backups, `${path.basename(journal)}.${time.toISOString().replaceAll(':', '.')}`)
  fs.mkdirSync(backups, { recursive: true })
  fs.renameSync(journal, aside)
  return aside
}

/** A ledger in use says in its header that it has such a journal. A copy from the backups, or an empty file, does not. */
function isInWriteAheadMode(file: string): boolean {
  if (!fs.existsSync(file)) return false
  const header = Buffer.alloc(20)
  const handle = fs.openSync(file, 'r')
  try {
    fs.readSync(handle, header, 0, header.length, 0)
  } finally {
    fs.closeSync(handle)
  }
  return header[18] === 2
}
