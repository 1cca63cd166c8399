import type Database from 'better-sqlite3'
import { resolveCategory } from '../names/taxonomy.ts'
import { seedBuiltInCategories } from './built-in-categories.ts'
import { importLegacyLedger, isLegacyLedger, setLegacyRowsAside } from './legacy-rows.ts'
import {
  bankReferenceIndex,
  baseTables,
  connectedItemsTable,
  merchantFilingsTable,
  notesTable,
  schemaVersion,
  splitCategoriesTable,
  transactionIndexes,
  unkeyedIndex,
} from './schema.ts'

/** What a migration did: the version found, the version after it, and the legacy rows read. */
type MigrationResult = { from: number; to: number; migrated: number }

/** Brings a ledger to the present format, whole or not at all: a step that fails leaves the file as it was. */
export function migrateLedger(db: Database.Database): MigrationResult {
  const from = fileVersion(db)
  if (from >= schemaVersion) {
    db.transaction(refreshCurrentFile).immediate(db)
    return { from, to: from, migrated: 0 }
  }
  // Rows move between tables and categories here. The switch does nothing inside a transaction.
  db.pragma('foreign_keys = OFF')
  try {
    const migrated = db.transaction(migrateOldFile).immediate(db, from)
    return { from, to: schemaVersion, migrated }
  } finally {
    db.pragma('foreign_keys = ON')
  }
}

/** The version of the format that the file says it has. */
export function fileVersion(db: Database.Database): number {
  return db.pragma('user_version', { simple: true }) as number
}

function refreshCurrentFile(db: Database.Database) {
  db.exec(notesTable)
  // Changes no row, yet fails when the file cannot be written: better now than at the person's first change.
  db.exec('DELETE FROM notes WHERE 0')
  addColumn(db, 'accounts', 'has_balance INTEGER NOT NULL DEFAULT 1')
  db.exec(splitCategoriesTable)
  seedBuiltInCategories(db)
}

function migrateOldFile(db: Database.Database, from: number): number {
  const isLegacy = isLegacyLedger(db)
  db.exec(notesTable)
  if (isLegacy) setLegacyRowsAside(db)
  db.exec(baseTables)
  seedBuiltInCategories(db)
  const migrated = isLegacy ? importLegacyLedger(db) : 0
  db.exec(transactionIndexes)

  addColumn(db, 'accounts', 'credit_limit REAL')
  addColumn(db, 'accounts', 'is_active INTEGER NOT NULL DEFAULT 1')
  addColumn(db, 'accounts', 'has_balance INTEGER NOT NULL DEFAULT 1')
  if (from < 3) db.exec('UPDATE accounts SET has_balance = 0 WHERE balance = 0 AND credit_limit IS NULL')
  addColumn(db, 'transactions', 'source_ref TEXT')
  db.exec(connectedItemsTable)
  if (from < 5) fileOnCatchAllCategories(db)
  if (from < 7) keepOneRowPerBankReference(db)

  addColumn(db, 'rules', 'conditions TEXT')
  addColumn(db, 'rules', 'normaliser_version INTEGER')
  addColumn(db, 'rules', 'sample_raw TEXT')
  addColumn(db, 'transactions', 'merchant_key TEXT')
  addColumn(db, 'transactions', 'key_source TEXT')
  addColumn(db, 'transactions', 'merchant_raw TEXT')
  addColumn(db, 'transactions', 'merchant_entity TEXT')
  addColumn(db, 'transactions', 'rule_id INTEGER')
  addColumn(db, 'transactions', 'rename_rule_id INTEGER')
  db.exec(unkeyedIndex)
  if (addColumn(db, 'rules', "stage TEXT NOT NULL DEFAULT 'categorise'")) giveRenamesTheirOwnRules(db)
  db.exec(merchantFilingsTable)
  db.exec(splitCategoriesTable)
  addColumn(db, 'accounts', 'currency TEXT')
  addColumn(db, 'accounts', 'currency_chosen INTEGER NOT NULL DEFAULT 0')
  db.pragma(`user_version = ${schemaVersion}`)
  return migrated
}

/** Adds a column when the table does not have it yet; tells whether it was added. */
function addColumn(db: Database.Database, table: string, definition: string): boolean {
  const [name] = definition.split(' ')
  const columns = db.pragma(`table_info(${table})`) as { name: string }[]
  if (columns.some((column) => column.name.toLowerCase() === name)) return false
  db.exec(`ALTER TABLE ${table} ADD COLUMN ${definition}`)
  return true
}

/** Rows and rules once stood on the group itself; they belong on its catch-all category. */
function fileOnCatchAllCategories(db: Database.Database) {
  const groups = db
    .prepare<[], { id: number; name: string }>('SELECT id, name FROM categories WHERE parent_id IS NULL')
    .all()
  const catchAll = db
    .prepare<[number, string], number>(
      'SELECT id FROM categories WHERE parent_id = ? AND name = ? COLLATE NOCASE ORDER BY id',
    )
    .pluck()
  const moves = ['transactions', 'rules'].map((table) =>
    db.prepare(`UPDATE ${table} SET category_id = ? WHERE category_id = ?`),
  )
  for (const { id, name } of groups) {
    const leaf = catchAll.get(id, resolveCategory(name))
    if (leaf !== undefined) for (const move of moves) move.run(leaf, id)
  }
}

/**
 * A bank's transaction could once land twice. The first visible row stays, with the parts it was split into; a hidden
 * one only gives up its reference, so that it can still be restored.
 */
function keepOneRowPerBankReference(db: Database.Database) {
  db.exec(`
    UPDATE transactions SET is_deleted = 1
    WHERE parent_transaction_id IN (SELECT id FROM transactions WHERE is_deleted = 1)
  `)
  const repeated = db
    .prepare<[], { id: number; is_deleted: number }>(`
      SELECT id, is_deleted FROM (
        SELECT id, is_deleted, row_number() OVER (PARTITION BY source_ref ORDER BY is_deleted, id) AS place
        FROM transactions
        WHERE source = 'plaid' AND source_ref IS NOT NULL AND parent_transaction_id IS NULL
      ) WHERE place > 1
    `)
    .all()
  const removeParts = db.prepare('DELETE FROM transactions WHERE parent_transaction_id = ?')
  const remove = db.prepare('DELETE FROM transactions WHERE id = ?')
  const clearReference = db.prepare('UPDATE transactions SET source_ref = NULL WHERE id = ?')
  for (const { id, is_deleted } of repeated) {
    if (is_deleted === 1) {
      clearReference.run(id)
      continue
    }
    removeParts.run(id)
    remove.run(id)
  }
  db.exec(bankReferenceIndex)
}

/** A rule once could rename a merchant and file its rows. Now a rule does one or the other, so such a rule becomes two. */
function giveRenamesTheirOwnRules(db: Database.Database) {
  const copied = `rule_name, merchant_pattern, description_pattern, min_amount, max_amount, priority, is_active, source,
    rename_merchant_to, created_at, conditions, normaliser_version, sample_raw`
  const doesBoth = `stage = 'categorise' AND coalesce(rename_merchant_to, '') <> ''
    AND (category_id IS NOT NULL OR set_hidden = 1 OR coalesce(add_tags, '') <> '')`
  db.exec(`
    INSERT INTO rules (${copied}, stage) SELECT ${copied}, 'rename' FROM rules WHERE ${doesBoth} ORDER BY id;
    UPDATE rules SET rename_merchant_to = NULL WHERE ${doesBoth};
    UPDATE rules SET stage = 'rename'
      WHERE stage = 'categorise' AND coalesce(rename_merchant_to, '') <> '';
  `)
}
