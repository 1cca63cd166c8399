import { leafCategoryId } from '../budget/ledger/category-list.ts'
import { inLedgerTransaction, ledgerDb } from '../budget/ledger/ledger-file.ts'
import { type RuleRow, readRuleRow, rowKey } from './row-merchant.ts'

const filingsKeptPerKey = 5

/** A row that the person filed under a category, or took out of its category. */
export type Filing = { id: number; categoryId: number | null }

/** Remembers under which category the person filed each merchant; of two filings of one merchant the first counts. */
export function recordFilings(items: readonly Filing[]): void {
  inLedgerTransaction(() => {
    const insert = ledgerDb().prepare(
      'INSERT INTO merchant_filings (merchant_key, category_id) VALUES (?, ?)',
    )
    const recorded = new Set<string>()
    for (const { id, categoryId } of items) {
      const row = categoryId == null ? null : readRuleRow(id)
      const key = row && rowKey(row)
      if (!key || recorded.has(key)) continue
      recorded.add(key)
      insert.run(key, leafCategoryId(categoryId))
      keepNewest(key)
    }
  })
}

function keepNewest(key: string): void {
  ledgerDb()
    .prepare(
      `DELETE FROM merchant_filings WHERE merchant_key = @key AND id NOT IN
         (SELECT id FROM merchant_filings WHERE merchant_key = @key ORDER BY id DESC LIMIT ${filingsKeptPerKey})`,
    )
    .run({ key })
}

/** Remembers what was filed under old keys of merchants under their new ones, too. */
export function copyFilings(keys: readonly (readonly [old: string | null, now: string | null])[]): void {
  const newKeys = new Map<string | null, Set<string>>()
  for (const [old, now] of keys) {
    if (now !== null) newKeys.set(old, (newKeys.get(old) ?? new Set()).add(now))
  }
  const filings = ledgerDb()
    .prepare<[], { key: string; category: number; day: string }>(
      'SELECT merchant_key AS key, category_id AS category, filed_at AS day FROM merchant_filings ORDER BY id',
    )
    .all()
  const insert = ledgerDb().prepare(
    'INSERT INTO merchant_filings (merchant_key, category_id, filed_at) VALUES (?, ?, ?)',
  )
  for (const { key, category, day } of filings) {
    for (const now of newKeys.get(key) ?? []) {
      insert.run(now, category, day)
      keepNewest(now)
    }
  }
}

/** The categories of a merchant's last filings, the newest first. */
export function recentFilings(key: string, count = 3): number[] {
  return ledgerDb()
    .prepare('SELECT category_id FROM merchant_filings WHERE merchant_key = ? ORDER BY id DESC LIMIT ?')
    .pluck()
    .all(key, count) as number[]
}

/** Whether the person has lately filed rows of this merchant where the row lies. */
export function isFiledByHand(
  row: Pick<RuleRow, 'name' | 'merchant' | 'merchant_key' | 'key_source' | 'category_id'>,
): boolean {
  return row.category_id !== null && recentFilings(rowKey(row) ?? '').includes(row.category_id)
}
