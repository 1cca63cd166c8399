import { ledgerDb } from '../budget/ledger/ledger-file.ts'
import { renewedTexts } from '../budget/ledger/renewed-texts.ts'
import { getTransaction } from '../budget/ledger/row-operations.ts'
import type { TransactionRow } from '../budget/ledger/transaction-row.ts'
import { merchantIdentity } from '../budget/names/merchant-identity.ts'
import { firstMatchingRule } from '../categories/rules.ts'
import { fileCategoryForRow, matchedRow } from './filing.ts'
import { readFiling } from './filing-context.ts'
import { importedRowType, typeInCategory } from './filing-type.ts'
import { fingerprintCounter } from './fingerprints.ts'
import type { ImportOptions, ImportRow } from './import-records.ts'
import { droppedFingerprint, earlierPurchases } from './pending-purchases.ts'
import { type StoredRow, storedRows } from './stored-rows.ts'
import type { ExportFormat } from './table/table-records.ts'

/** What an import has done to the ledger so far. */
type WrittenRows = {
  /** Of the new rows. */
  ids: number[]
  dates: string[]
  accounts: Set<string>
  /** The accounts that had rows of the file already. */
  heldIn: Set<string>
  posted: number
  recategorised: number
}

/**
 * Writes rows of one file into the ledger, one by one, inside a transaction of the caller. `rows` are all that the file
 * has: what their labels have in common decides where a new category goes. `ofOthers` are the ids of rows in the
 * ledger that are none of the file's, however equal.
 */
export function createRowWriter(
  rows: readonly ImportRow[],
  format: ExportFormat,
  defaultAccount: string,
  cardAccounts: ReadonlySet<string>,
  ofOthers: ReadonlySet<number>,
  options: ImportOptions,
): { write: (row: ImportRow) => void; written: WrittenRows } {
  const source = options.source ?? 'csv'
  const stored = storedRows(rows, format, defaultAccount)
  const fingerprintOf = fingerprintCounter()
  const earlierPurchase = source === 'plaid' ? () => null : earlierPurchases(rows)
  const filing = readFiling(rows, format, cardAccounts, options, true)
  const { byId } = filing.categories
  /** The ledger's id of each split row, by the id that the file gives it; null for one that takes no more parts. */
  const parentIds = new Map<string, number | null>()
  const written: WrittenRows = {
    ids: [],
    dates: [],
    accounts: new Set(),
    heldIn: new Set(),
    posted: 0,
    recategorised: 0,
  }

  // Most rows leave most columns empty, and each value that is bound costs time.
  const usualColumns = `date, name, merchant, amount, category_id, account, type, needs_review, source, fingerprint,
    merchant_raw, merchant_key, key_source`
  const rareColumns = `notes, tags, pending, is_split_parent, parent_transaction_id, is_deleted, source_ref,
    merchant_entity, rule_id, rename_rule_id`
  const insertUsual = ledgerDb().prepare(
    `INSERT OR IGNORE INTO transactions (${usualColumns}) VALUES (${Array(13).fill('?')})`,
  )
  const insertWhole = ledgerDb().prepare(
    `INSERT OR IGNORE INTO transactions (${usualColumns}, ${rareColumns}) VALUES (${Array(23).fill('?')})`,
  )
  const post = ledgerDb().prepare('UPDATE transactions SET pending = 0 WHERE id = ?')
  const book = ledgerDb().prepare(
    `UPDATE transactions
     SET date = @date, fingerprint = @fingerprint, name = @name, merchant = @merchant, merchant_raw = @merchantRaw,
         merchant_entity = @entity, merchant_key = @key, key_source = @keySource
     WHERE id = @id`,
  )
  const moveParts = ledgerDb().prepare(
    'UPDATE transactions SET date = ?, pending = 0 WHERE parent_transaction_id = ?',
  )
  const refile = ledgerDb().prepare(
    'UPDATE transactions SET category_id = ?, type = ?, needs_review = 0, rule_id = NULL WHERE id = ?',
  )
  const lacksParts = ledgerDb()
    .prepare(
      `SELECT is_split_parent = 1 AND NOT EXISTS (SELECT 1 FROM transactions WHERE parent_transaction_id = @id)
       FROM transactions WHERE id = @id`,
    )
    .pluck()
  return { write, written }

  function write(row: ImportRow): void {
    const count = written.ids.length
    writeNew(row)
    if (written.ids.length === count) written.heldIn.add(row.account)
  }

  function writeNew(row: ImportRow): void {
    const fingerprint = freeFingerprint(row)
    const known = stored.get(fingerprint)
    if (known) {
      updateKnownRow(row, known)
      // With the parts of the file, a row that the ledger holds whole or split in its own way would count twice.
      if (row.split?.role === 'parent') parentIds.set(row.split.id, lacksParts.get(known) ? known.id : null)
      return
    }
    if (row.split?.role === 'part' && parentIds.get(row.split.parent) === null) return
    if (row.pending && stored.has(droppedFingerprint(fingerprint))) return
    const earlier = row.split ? null : earlierPurchase(row)
    if (earlier !== null) {
      if (!row.pending) bookPurchase(getTransaction(earlier)!, row, fingerprint)
      return
    }
    const id = insertRow(row, fingerprint)
    if (row.split?.role === 'parent') parentIds.set(row.split.id, id)
  }

  /**
   * A synced row with a reference is known by that alone: two equal purchases of one day are two. So are those of two
   * accounts that the person keeps under one name.
   */
  function freeFingerprint(row: ImportRow): string {
    const isSynced = source === 'plaid' && row.sourceRef !== null
    const isAnother = (known?: StoredRow) => known !== undefined && (isSynced || ofOthers.has(known.id))
    let fingerprint = fingerprintOf(row)
    while (isAnother(stored.get(fingerprint))) fingerprint = fingerprintOf(row)
    return fingerprint
  }

  function updateKnownRow(row: ImportRow, known: StoredRow): void {
    if (known.pending === 1 && !row.pending) {
      post.run(known.id)
      written.posted++
    }
    if (known.needs_review !== 1 || row.review || row.split || row.rawCategory === '') return
    const identity = merchantIdentity(row.name, row.merchant, row.entity)
    if (firstMatchingRule(matchedRow(row, identity), filing.rules)) return
    const categoryId = filing.fileCategory(row)?.id
    if (categoryId == null) return
    const type = typeInCategory(byId.get(categoryId)!)
    refile.run(categoryId, type, known.id)
    written.recategorised++
  }

  /** The purchase was pending in an earlier file. What the person made of its row stays. */
  function bookPurchase(pending: TransactionRow, row: ImportRow, fingerprint: string): void {
    book.run({ id: pending.id, date: row.date, fingerprint, ...renewedTexts(pending, row) })
    moveParts.run(row.date, pending.id)
    updateKnownRow(row, pending)
  }

  /** The id of the new row, or null when the ledger refused it as one that it holds. */
  function insertRow(row: ImportRow, fingerprint: string): number | null {
    const filed = fileCategoryForRow(row, filing)
    const { rule, rename, identity, categoryId } = filed
    const type = importedRowType(row, filed, filing)
    const isHidden = rule?.hide || (row.hidden && (format === 'orvel' || (format === 'copilot' && !row.type)))
    const usual = [
      row.date,
      row.name,
      filed.merchant,
      row.amount,
      categoryId,
      row.account,
      type,
      Number(filed.review),
      source,
      fingerprint,
      row.merchant,
      identity.key,
      identity.source,
    ]
    const rare = [
      row.notes,
      rule?.tags.length ? rule.tags.join('; ') : null,
      Number(row.pending),
      Number(row.split?.role === 'parent'),
      row.split?.role === 'part' ? (parentIds.get(row.split.parent) ?? null) : null,
      Number(!!isHidden),
      row.sourceRef,
      row.entity,
      rule?.categoryId != null ? rule.ruleId : null,
      rename?.ruleId ?? null,
    ]
    const { changes, lastInsertRowid } = rare.some(Boolean)
      ? insertWhole.run(...usual, ...rare)
      : insertUsual.run(...usual)
    if (changes === 0) return null
    const id = Number(lastInsertRowid)
    written.ids.push(id)
    written.dates.push(row.date)
    written.accounts.add(row.account)
    return id
  }
}
