import type Database from 'better-sqlite3'

/**
 * Where the rows of built-in categories go that the person merged or deleted, by name: the id of another category, or null
 * for none. The taxonomy still has them, so without this they would be back at the next start and take new rows.
 */
export type JoinedCategories = ReadonlyMap<string, number | null>

export const joinedCategoriesKey = 'categories.joined'

/** The ledger may only just be opening, so it is handed over. */
export function readJoinedCategories(db: Database.Database): JoinedCategories {
  const stored = db
    .prepare<[string], { name: string; id: unknown }>(
      `SELECT entry.key AS name, entry.value AS id
       FROM settings, json_each(iif(json_valid(settings.value), settings.value, '{}')) AS entry
       WHERE settings.key = ?`,
    )
    .all(joinedCategoriesKey)
  return new Map(stored.map(({ name, id }) => [name, Number.isInteger(id) ? (id as number) : null]))
}
