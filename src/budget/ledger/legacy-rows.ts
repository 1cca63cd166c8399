import type Database from 'better-sqlite3'

/** The categories of the first layout, which kept them as words on the rows, and what they are called now. */
const legacyCategoryNames: ReadonlyMap<string, string> = new Map([
  ['Groceries', 'Groceries'],
  ['Dining', 'Restaurants & Bars'],
  ['Transport', 'Other Transportation'],
  ['Subscriptions', 'Streaming'],
  ['Housing', 'Rent/Mortgage'],
  ['Utilities', 'Other Bills'],
  ['Shopping', 'Other Shopping'],
  ['Health', 'Other Healthcare'],
  ['Income', 'Other Income'],
  ['Transfers', 'Account Transfer'],
  ['Fitness', 'Gym & Fitness'],
  ['Interest', 'Interest & Dividends'],
  ['Uncategorized', 'Other'],
])

type LegacyRow = {
  date: string
  merchant: string | null
  amount: number
  category: string | null
  account: string | null
  fingerprint: string | null
}

/** Whether the file still has the first layout. */
export function isLegacyLedger(db: Database.Database): boolean {
  const columns = (db.pragma('table_info(transactions)') as { name: string }[]).map((column) => column.name)
  return columns.includes('category') && !columns.includes('category_id')
}

/** Makes room for the table of today. */
export function setLegacyRowsAside(db: Database.Database) {
  db.exec('ALTER TABLE transactions RENAME TO transactions_v0')
}

/** Takes the rows over into `transactions` and drops their old table; gives how many it read. */
export function importLegacyLedger(db: Database.Database): number {
  const categoryIds = idsByName(db)
  // Only a repeated fingerprint may pass in silence. "OR IGNORE" would also drop a row for an empty column.
  const insert = db.prepare(`
    INSERT INTO transactions (date, name, merchant, amount, category_id, account, type, source, fingerprint)
    VALUES (?, ?, ?, ?, ?, ?, ?, 'csv', ?) ON CONFLICT (fingerprint) DO NOTHING
  `)
  const rows = db
    .prepare<[], LegacyRow>(
      'SELECT date, merchant, amount, category, account, fingerprint FROM transactions_v0',
    )
    .all()
  for (const { date, merchant, amount, category, account, fingerprint } of rows) {
    const word = category ?? ''
    const name = legacyCategoryNames.get(word) ?? word
    const categoryId = categoryIds.get(name) ?? categoryIds.get('Other') ?? null
    const type = word === 'Income' ? 'income' : word === 'Transfers' ? 'transfer' : 'expense'
    insert.run(date, merchant ?? '', merchant, amount, categoryId, account ?? '', type, fingerprint)
  }
  db.exec('DROP TABLE transactions_v0')
  return rows.length
}

/** A category inside a group goes before a group of its name; of several, the last one inside a group, the first group. */
function idsByName(db: Database.Database): Map<string, number> {
  const ids = new Map<string, number>()
  const categories = db
    .prepare<[], { id: number; name: string; parent_id: number | null }>(
      'SELECT id, name, parent_id FROM categories ORDER BY parent_id IS NOT NULL, id',
    )
    .all()
  for (const { id, name, parent_id } of categories)
    if (parent_id !== null || !ids.has(name)) ids.set(name, id)
  return ids
}
