import type Database from 'better-sqlite3'
import { taxonomy } from '../names/taxonomy.ts'
import { seedBuiltInCategories } from './built-in-categories.ts'
import { clearCategoryCache } from './category-list.ts'
import { inLedgerTransaction, ledgerDb } from './ledger-file.ts'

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

/**
 * Empties the ledger for a fresh start. The built-in categories and the bank connections stay. `step` runs in the same
 * transaction: when it fails, nothing is deleted.
 */
export function wipeLedger(step?: (db: Database.Database) => void) {
  const db = ledgerDb()
  inLedgerTransaction(() => {
    for (const table of emptiedTables) db.exec(`DELETE FROM ${table}`)
    removeOwnCategories(db)
    seedBuiltInCategories(db)
    clearCategoryCache()
    step?.(db)
  })
  clearFreePages(db)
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

/** Deleted rows stay readable in the file until their pages are written anew. */
function clearFreePages(db: Database.Database) {
  try {
    db.exec('VACUUM')
    const isBusy = db.pragma('wal_checkpoint(TRUNCATE)', { simple: true })
    if (isBusy) throw new Error('another program is reading the ledger')
  } catch (error) {
    console.error(`[ledger] the deleted rows could not be cleared from the file: ${error}`)
  }
}
