import path from 'node:path'
import type Database from 'better-sqlite3'
import { taxonomy } from '../names/taxonomy.ts'
import { removeLedgerBackups } from './backups.ts'
import { seedBuiltInCategories } from './built-in-categories.ts'
import { clearCategoryCache } from './category-list.ts'
import { inLedgerTransaction, ledgerDb, ledgerOpenState } from './ledger-file.ts'
import { getSetting, removeSetting, setSetting } from './settings.ts'

const emptiedTables = [
  'imports',
  'transactions',
  'rules',
  'budget_categories',
  'budgets',
  'goals',
  'accounts',
  'settings',
  'notes',
  'merchant_filings',
]

/** Where deleted data still lies on the disk: in the copies ("copies"), or only in the file's free pages ("pages"). */
const unfinishedKey = 'startFresh.unfinished'

/**
 * Empties the ledger for a fresh start, which `finishStartFresh` completes. The built-in categories and the bank
 * connections stay. `step` runs in the same transaction: when it fails, nothing is deleted.
 */
export function wipeLedger(step?: (db: Database.Database) => void) {
  const db = ledgerDb()
  inLedgerTransaction(() => {
    for (const table of emptiedTables) db.exec(`DELETE FROM ${table}`)
    removeOwnCategories(db)
    seedBuiltInCategories(db)
    clearCategoryCache()
    setSetting(unfinishedKey, 'copies')
    step?.(db)
  })
}

/**
 * Deletes what the disk still holds of an emptied ledger: its copies and its rows. The next call goes on where an error
 * or the end of the process broke this one off. Raises when a copy cannot be deleted.
 */
export function finishStartFresh() {
  const unfinished = getSetting(unfinishedKey)
  if (unfinished === null) return
  if (unfinished === 'copies') removeLedgerBackups(path.dirname(ledgerOpenState()!.file))
  const db = ledgerDb()
  try {
    // Copies made from now on hold what the person enters anew.
    setSetting(unfinishedKey, 'pages')
    // Deleted rows stay readable in the file until their pages are written anew.
    db.exec('VACUUM')
    const isBusy = db.pragma('wal_checkpoint(TRUNCATE)', { simple: true })
    if (isBusy) throw new Error('another program is reading the ledger')
    removeSetting(unfinishedKey)
  } catch (error) {
    console.error(`[ledger] the deleted rows could not be cleared from the file: ${error}`)
  }
}

/** The names of the taxonomy are built in; a group's catch-all category is marked so too, but has the group's name. */
function removeOwnCategories(db: Database.Database) {
  const names = JSON.stringify(taxonomy.map(({ name }) => name))
  const own = '(is_system = 0 OR name NOT IN (SELECT value FROM json_each(?)))'
  db.prepare(`
    DELETE FROM categories WHERE parent_id IS NOT NULL
      AND (${own} OR parent_id IN (SELECT id FROM categories WHERE parent_id IS NULL AND ${own}))
  `).run(names, names)
  db.prepare(`DELETE FROM categories WHERE parent_id IS NULL AND ${own}`).run(names)
}
