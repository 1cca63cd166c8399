import { isDeepStrictEqual } from 'node:util'
import {
  type CategoryKind,
  cashflowExcludedName,
  categoryKind,
  resolveCategory,
  spendExcludedName,
  taxonomyColors,
  taxonomyParentOf,
  typeOfKind,
} from '../names/taxonomy.ts'
import { type JoinedCategories, readJoinedCategories } from './joined-categories.ts'
import { ledgerDb, transactionsTakenBack } from './ledger-file.ts'

/** A category as every reader sees it. The records are shared, so nobody changes one. */
export type CategoryRecord = Readonly<{
  id: number
  name: string
  parentId: number | null
  parentName: string | null
  kind: CategoryKind
  /** The same without "Treat as income": rows are stored by this, so that who takes that back finds them as they were. */
  storedKind: CategoryKind
  /** The colour to show, not always the stored one. */
  color: string
  icon: string | null
  isSystem: boolean
  sortOrder: number
  isArchived: boolean
  excludeFromBudget: boolean
  treatAsIncome: boolean
  excludedFromSpend: boolean
  excludedFromCashflow: boolean
}>

export type CategoryTreeNode = CategoryRecord & { children: CategoryRecord[] }

type CategoryRow = {
  id: number
  name: string
  parent_id: number | null
  color: string | null
  icon: string | null
  is_system: number
  sort_order: number
  is_archived: number
  exclude_from_budget: number
  treat_as_income: number
}

type CategoryList = {
  categories: readonly CategoryRecord[]
  byId: ReadonlyMap<number, CategoryRecord>
  joined: JoinedCategories
  /** What `transactionsTakenBack` said when the list was read. */
  takenBack: number
}

// It does not go by the ledger's revision: an import files thousands of rows, and asks after each one.
let cachedList: CategoryList | null = null

function categoryList(): CategoryList {
  const takenBack = transactionsTakenBack()
  if (cachedList?.takenBack !== takenBack) {
    const categories = readCategories().map(knownRecord)
    const byId = new Map(categories.map((each) => [each.id, each]))
    cachedList = { categories, byId, joined: readJoinedCategories(ledgerDb()), takenBack }
  }
  return cachedList
}

const records = new Map<number, CategoryRecord>()

/** A category that has not changed keeps its record, and with it all rows that were read under it. */
function knownRecord(read: CategoryRecord): CategoryRecord {
  const known = records.get(read.id)
  if (known && isDeepStrictEqual(known, read)) return known
  records.set(read.id, read)
  return read
}

/** Every category, archived ones included, by sort order and then name. */
export function flatCategories(): readonly CategoryRecord[] {
  return categoryList().categories
}

export function categoriesById(): ReadonlyMap<number, CategoryRecord> {
  return categoryList().byId
}

/** Lets the next reader build the list again. Needed after every write to `categories`. */
export function clearCategoryCache(): void {
  cachedList = null
}

function readCategories(): CategoryRecord[] {
  const rows = ledgerDb().prepare<[], CategoryRow>('SELECT * FROM categories ORDER BY sort_order, name').all()
  const rowsById = new Map(rows.map((row) => [row.id, row]))
  return rows.map((row) => {
    const parent = row.parent_id === null ? undefined : rowsById.get(row.parent_id)
    const family = parent ? [row, parent] : [row]
    const isEarned = family.some((each) => each.treat_as_income === 1)
    const flagged = isEarned || family.some((each) => each.exclude_from_budget === 1)
    const kind = kindOf(row, parent?.name ?? null)
    // The person's own "Deposit" among Housing is money spent, whatever the built-in one of that name is.
    const isNamesake = (each: CategoryRow) =>
      kind === 'spending' && each.is_system === 0 && cashflowExcludedName(each.name)
    const names = family.filter((each) => !isNamesake(each)).map(({ name }) => name)
    return {
      id: row.id,
      name: row.name,
      parentId: row.parent_id,
      parentName: parent?.name ?? null,
      // Money that only moves is not earned, whatever else the person says of its category.
      kind: isEarned && typeOfKind(kind) === 'expense' ? 'income' : kind,
      storedKind: kind,
      color: shownColor(row, parent && shownColor(parent)),
      icon: row.icon,
      isSystem: row.is_system === 1,
      sortOrder: row.sort_order,
      isArchived: row.is_archived === 1,
      excludeFromBudget: row.exclude_from_budget === 1,
      treatAsIncome: row.treat_as_income === 1,
      excludedFromSpend: flagged || names.some(spendExcludedName),
      excludedFromCashflow: flagged || names.some(cashflowExcludedName),
    }
  })
}

/** A built-in category for money that only moves, or is earned, stays one where the person puts it among spending. */
function kindOf({ name, is_system }: CategoryRow, parentName: string | null): CategoryKind {
  const kind = categoryKind({ name, parentName })
  const isMovedAway = is_system === 1 && typeOfKind(kind) === 'expense' && cashflowExcludedName(name)
  return isMovedAway ? categoryKind({ name, parentName: taxonomyParentOf(name) }) : kind
}

/**
 * What built-in categories were once stored with, before each had a colour of its own. None of these is offered to the
 * person, whose choice would not show.
 */
const retiredColors = new Map([
  ['Coffee Shops', '#92400e'],
  ['Services', '#64748b'],
  ['Professional Services', '#64748b'],
  ['Childcare', '#94a3b8'],
  ['Other Services', '#64748b'],
  ['Transfers', '#94a3b8'],
  ['Account Transfer', '#94a3b8'],
  ['Deposit', '#a3b3c2'],
  ['Withdrawal', '#7c8a99'],
  ['Other Transfer', '#94a3b8'],
  ['Other', '#78716c'],
  ['Parking', '#64748b'],
  ['Trash & Recycling', '#475569'],
])
const defaultGrey = '#6b7280'
const teal = '#0d9488'

function shownColor(row: CategoryRow, fallback: string = teal): string {
  const stored = row.color ?? ''
  const compared = stored.trim().toLowerCase()
  const retired = row.is_system === 1 && retiredColors.get(row.name) === compared
  if (retired || compared === '' || compared === defaultGrey) return taxonomyColors.get(row.name) ?? fallback
  return stored
}

/**
 * Ids by name, as rows are filed: a leaf comes before a group of the same name. A built-in leaf keeps its name, unless
 * it is archived; of several others the last one has it. The name of one that was merged away leads to what it joined.
 */
export function categoryIdsByName(): Map<string, number> {
  const ids = new Map<string, number>()
  const settled = new Set<string>()
  const groupIds = new Set(flatCategories().map(({ parentId }) => parentId))
  for (const { id, name, parentId, isSystem, isArchived } of flatCategories()) {
    const keepsName = isSystem && !isArchived && !groupIds.has(id)
    if (settled.has(name) || (parentId === null && ids.has(name) && !keepsName)) continue
    ids.set(name, id)
    if (keepsName) settled.add(name)
  }
  for (const [name, heirId] of categoryList().joined) {
    const id = leafCategoryId(heirId)
    if (!ids.has(name) && id !== null && categoriesById().has(id)) ids.set(name, id)
  }
  return ids
}

/** The category to store for a row or rule: a group's "Other" leaf in place of the group, where it has one. */
export function leafCategoryId(categoryId: number | null): number | null {
  const group = categoriesById().get(categoryId ?? 0)
  if (!group || group.parentId !== null) return categoryId
  const leafName = resolveCategory(group.name)
  const leaf = flatCategories().find(
    ({ parentId, name }) => parentId === group.id && isSameName(name, leafName),
  )
  return leaf ? leaf.id : categoryId
}

/** Whether two category names count as one: the case of ASCII letters makes no difference. */
export function isSameName(name: string, other: string): boolean {
  return foldAscii(name) === foldAscii(other)
}

function foldAscii(text: string): string {
  return text.replace(/[A-Z]+/g, (letters) => letters.toLowerCase())
}

/** The groups with their categories. An archived group takes its categories with it. */
export function categoryTree(includeArchived = false): CategoryTreeNode[] {
  const shown = flatCategories().filter(({ isArchived }) => includeArchived || !isArchived)
  const byParent = Map.groupBy(shown, ({ parentId }) => parentId)
  return (byParent.get(null) ?? []).map((group) => ({ ...group, children: byParent.get(group.id) ?? [] }))
}
