import { roundToUnit } from '../money/money-format.ts'
import { taxonomyColors } from '../names/taxonomy.ts'
import { categoriesById, leafCategoryId } from './category-list.ts'
import { joinedCategoriesKey, readJoinedCategories } from './joined-categories.ts'
import { ledgerDb } from './ledger-file.ts'
import { refiledRowType } from './row-type.ts'
import { setSetting } from './settings.ts'
import type { TransactionRow, TransactionType } from './transaction-row.ts'

type CategoryUsage = { transactions: number; rules: number; budgetLines: number; children: number }

/** What stands in a category: visible rows, rules, planned amounts of every month, categories below it. */
export function categoryUsage(id: number): CategoryUsage {
  return ledgerDb()
    .prepare<{ id: number }, CategoryUsage>(
      `SELECT (SELECT count(*) FROM transactions WHERE category_id = :id AND is_deleted = 0) AS transactions,
              (SELECT count(*) FROM rules WHERE category_id = :id) AS rules,
              (SELECT count(*) FROM budget_categories WHERE category_id = :id) AS budgetLines,
              (SELECT count(*) FROM categories WHERE parent_id = :id) AS children`,
    )
    .get({ id })!
}

/** Files every row of a category elsewhere, hidden ones too, and gives their number. */
export function moveRows(categoryId: number, targetId: number | null): number {
  // What came in under a category of one's own can be a refund in the other.
  for (const type of ['income', 'transfer'] as const) retypeRows(type, categoryId, targetId)
  const db = ledgerDb()
  db.prepare('UPDATE split_categories SET category_id = ? WHERE category_id = ?').run(targetId, categoryId)
  return db.prepare('UPDATE transactions SET category_id = ? WHERE category_id = ?').run(targetId, categoryId)
    .changes
}

/** Gives the rows of a category that are stored as one `type` the one that they have in `targetId`. */
export function retypeRows(type: TransactionType, categoryId: number, targetId: number | null): void {
  const db = ledgerDb()
  const setType = db.prepare('UPDATE transactions SET type = ? WHERE id = ?')
  const rows = db
    .prepare<[number, string], Pick<TransactionRow, 'id' | 'type' | 'amount' | 'account'>>(
      'SELECT id, type, amount, account FROM transactions WHERE category_id = ? AND type = ?',
    )
    .all(categoryId, type)
  for (const row of rows) {
    const typeThere = refiledRowType(row, targetId)
    if (typeThere !== type) setType.run(typeThere, row.id)
  }
}

/** Moves the rules of a category, and the filings by hand from which rules are learned. */
export function moveRules(categoryId: number, targetId: number): void {
  const db = ledgerDb()
  db.prepare('UPDATE rules SET category_id = ? WHERE category_id = ?').run(targetId, categoryId)
  db.prepare('UPDATE merchant_filings SET category_id = ? WHERE category_id = ?').run(targetId, categoryId)
}

/**
 * Adds what is planned for a category, month by month, to what is planned for the one that it joins. Where the targets of
 * that one's group are held against one of the whole group, this grows as well, or the month would have less to spend.
 */
export function movePlans(categoryId: number, targetId: number): void {
  const db = ledgerDb()
  const parentOf = (id: number) => categoriesById().get(id)?.parentId ?? null
  const [groupId, targetGroupId] = [parentOf(categoryId), parentOf(targetId)]
  const lineOf = db.prepare<[number, number | null], PlannedMoney>(
    `SELECT id, budget_id, planned_amount, rollover_amount FROM budget_categories
     WHERE budget_id = ? AND category_id = ?`,
  )
  const lines = db
    .prepare<[number], PlannedMoney>(
      'SELECT id, budget_id, planned_amount, rollover_amount FROM budget_categories WHERE category_id = ?',
    )
    .all(categoryId)
  const write = db.prepare(
    'UPDATE budget_categories SET planned_amount = ?, rollover_amount = ? WHERE id = ?',
  )
  for (const line of lines) {
    const add = (other: PlannedMoney) =>
      write.run(
        roundToUnit(other.planned_amount + line.planned_amount),
        roundToUnit(other.rollover_amount + line.rollover_amount),
        other.id,
      )
    const ofGroup = lineOf.get(line.budget_id, targetGroupId)
    if (ofGroup && targetGroupId !== groupId && !lineOf.get(line.budget_id, groupId)) add(ofGroup)
    const ofTarget = lineOf.get(line.budget_id, targetId)
    if (ofTarget) add(ofTarget)
    else db.prepare('UPDATE budget_categories SET category_id = ? WHERE id = ?').run(targetId, line.id)
  }
}

type PlannedMoney = { id: number; budget_id: number; planned_amount: number; rollover_amount: number }

/**
 * Deletes categories without rows, and all that still names them: the database gives their ids out again. New rows go to
 * `heirId`, else to what else their group holds.
 */
export function eraseCategories(ids: readonly number[], heirId: number | null): void {
  for (const id of ids) {
    const category = categoriesById().get(id)!
    const sibling = leafCategoryId(category.parentId)
    const isLeft = sibling !== category.parentId && sibling !== null && !ids.includes(sibling)
    noteJoinedCategory(category, heirId ?? (isLeft ? sibling : null))
  }
  const erased = 'IN (SELECT value FROM json_each(?))'
  for (const statement of [
    `UPDATE transactions SET rule_id = NULL WHERE rule_id IN (SELECT id FROM rules WHERE category_id ${erased})`,
    `DELETE FROM rules WHERE category_id ${erased}`,
    `DELETE FROM merchant_filings WHERE category_id ${erased}`,
    `DELETE FROM budget_categories WHERE category_id ${erased}`,
    `DELETE FROM categories WHERE id ${erased}`,
  ]) {
    ledgerDb().prepare(statement).run(JSON.stringify(ids))
  }
}

/** Notes that a category is gone, and which one takes its place. What had joined it goes on to that one. */
function noteJoinedCategory(gone: { id: number; name: string }, heirId: number | null): void {
  const joined = new Map(readJoinedCategories(ledgerDb()))
  for (const [name, id] of joined) if (id === gone.id) joined.set(name, heirId)
  if (taxonomyColors.has(gone.name)) joined.set(gone.name, heirId)
  if (joined.size > 0) setSetting(joinedCategoriesKey, JSON.stringify(Object.fromEntries(joined)))
}
