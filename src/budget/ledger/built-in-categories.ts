import type Database from 'better-sqlite3'
import { taxonomy } from '../names/taxonomy.ts'
import { readJoinedCategories } from './joined-categories.ts'

type StoredCategory = { id: number; name: string; parent_id: number | null; is_system: number }

/** Adds the built-in categories that the ledger misses, but for those that the person took away; gives how many. */
export function seedBuiltInCategories(db: Database.Database): number {
  const stored = db
    .prepare<[], StoredCategory>('SELECT id, name, parent_id, is_system FROM categories ORDER BY id')
    .all()
  // A built-in category keeps its name wherever the person moved it, so its name alone tells that it is there.
  const builtIn = new Set(stored.filter((category) => category.is_system).map((category) => category.name))
  const takenAway = readJoinedCategories(db)
  const isSettled = (name: string) => builtIn.has(name) || takenAway.has(name)
  const groupIds = new Map<string, number>()
  for (const { id, name, parent_id } of stored) if (parent_id === null) groupIds.set(name, id)
  const isInGroup = (name: string, groupId: number) =>
    stored.some((category) => category.name === name && category.parent_id === groupId)

  // A group that the person deleted after emptying it would come back empty.
  const isNeeded = (group: string) => {
    const leaves = taxonomy.filter((entry) => entry.group === group)
    return leaves.length === 0 ? !takenAway.has(group) : leaves.some(({ name }) => !isSettled(name))
  }

  const insert = db.prepare(
    'INSERT INTO categories (name, parent_id, color, icon, is_system, sort_order) VALUES (?, ?, ?, ?, 1, ?)',
  )
  let added = 0
  let place = 0
  const addMissing = () => {
    for (const { name, group, color, icon } of taxonomy) {
      if (group !== null) continue
      place += 1
      if (groupIds.has(name) || builtIn.has(name) || !isNeeded(name)) continue
      groupIds.set(name, Number(insert.run(name, null, color, icon, place).lastInsertRowid))
      added += 1
    }
    for (const { name, group, color, icon } of taxonomy) {
      const groupId = group === null ? undefined : groupIds.get(group)
      if (groupId === undefined) continue
      place += 1
      if (isSettled(name) || isInGroup(name, groupId)) continue
      insert.run(name, groupId, color, icon, place)
      added += 1
    }
  }
  db.transaction(addMissing)()
  return added
}
