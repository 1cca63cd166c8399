/*
 * Creates, edits, deletes and merges the categories of a tree that is two levels deep: groups, and
 * categories inside them. The exported functions check the request against the cached category
 * list first and raise a refusal before anything is written. The writes then run through
 * changeCategories, which wraps them in one ledger transaction and clears the cached list
 * afterwards. Inside that transaction, a step that reads the list after a write relies on the
 * cache being cleared in between, so the order of writing, clearing and reading matters.
 */
import { refusal } from '../../bridge/told-error.ts'
import { resolveCategory } from '../names/taxonomy.ts'
import {
  categoryUsage,
  eraseCategories,
  movePlans,
  moveRows,
  moveRules,
  retypeRows,
} from './category-contents.ts'
import {
  type CategoryRecord,
  categoriesById,
  clearCategoryCache,
  flatCategories,
  isSameName,
  leafCategoryId,
} from './category-list.ts'
import { inLedgerTransaction, ledgerDb } from './ledger-file.ts'

/**
 * A parentId that is null or left out asks for a top-level group.
 */
export type NewCategory = {
  name: string
  parentId?: number | null
  color?: string | null
  icon?: string | null
}

export type CategoryChanges = {
  name?: string
  /**
   * Null keeps the stored colour, just as leaving it out does, while a null icon removes the icon.
   */
  color?: string | null
  icon?: string | null
  sortOrder?: number
  isArchived?: boolean
  excludeFromBudget?: boolean
  treatAsIncome?: boolean
  /** Null makes the category top-level. */
  parentId?: number | null
}

/** Adds a category of the person's own: a group, or a category inside the group `parentId`. */
export function createCategory(wanted: NewCategory): CategoryRecord {
  const name = usableName(wanted.name)
  const parentId = wanted.parentId ?? null
  refuseTakenName(name, parentId)
  // Null stands for a wanted top-level group, undefined for a parent id that is not in the list;
  // the checks below tell the two apart.
  const group = parentId === null ? null : categoriesById().get(parentId)
  if (group === undefined)
    throw refusal('That parent category does not exist', 'そのグループは、もうありません。')
  if (group && group.parentId !== null) {
    throw refusal(
      'Categories go two levels deep. Pick a top-level group as the parent.',
      'カテゴリは2階層までです。いちばん上のグループを選んでください。',
    )
  }
  const id = changeCategories(() => {
    // A new category Pets in the group Pets is itself the one that takes the group's rows.
    const takesGroupRows = group && isSameName(name, resolveCategory(group.name))
    if (group && !takesGroupRows) ensureOtherLeaf(group)
    const added = insertCategory({
      name,
      parentId,
      color: wanted.color ?? '#0d9488',
      icon: wanted.icon ?? null,
      isSystem: false,
    })
    // This has to follow the insert: insertCategory has cleared the cache, so the leaf is looked
    // up in a list that holds the new category, and no second one of the same name is made.
    if (group && takesGroupRows) ensureOtherLeaf(group)
    return added
  })
  return categoriesById().get(id)!
}

/** Writes all or nothing, and has the list read anew. */
function changeCategories<Result>(work: () => Result): Result {
  // The cache goes last, after the work has returned, so that the next read gets the rows as they
  // finally stand.
  const result = inLedgerTransaction(work)
  clearCategoryCache()
  return result
}

function usableName(name: string): string {
  const trimmed = name.trim()
  if (trimmed === '') throw refusal('A category needs a name', 'カテゴリには名前が必要です。')
  return trimmed
}

/**
 * Names only have to differ among categories with the same parent, so two groups may each hold a
 * Fees. `ownId` leaves out the category being changed, which would otherwise collide with itself.
 */
function refuseTakenName(name: string, parentId: number | null, ownId?: number): void {
  const isTaken = flatCategories().some(
    (category) => category.parentId === parentId && category.id !== ownId && isSameName(category.name, name),
  )
  if (isTaken) {
    throw refusal(
      `There is already a category called ${name} there`,
      `「${name}」というカテゴリが、そこにすでにあります。`,
    )
  }
}

/** Moves what is filed on a group itself to its "Other" leaf, and makes that leaf when it is missing. */
function ensureOtherLeaf(group: CategoryRecord): void {
  // Hidden rows count too, because moveRows takes them along. A group with neither rows nor rules
  // of its own gets no extra leaf.
  const isUsed = ledgerDb()
    .prepare<{ id: number }, number>(
      `SELECT EXISTS (SELECT 1 FROM transactions WHERE category_id = :id)
           OR EXISTS (SELECT 1 FROM rules WHERE category_id = :id)`,
    )
    .pluck()
    .get({ id: group.id })
  if (!isUsed) return
  let leafId = leafCategoryId(group.id)!
  // Getting the group's own id back means that it has no leaf to take the rows yet.
  if (leafId === group.id) {
    const name = resolveCategory(group.name)
    leafId = insertCategory({ name, parentId: group.id, color: '#6B7280', icon: null, isSystem: true })
  }
  moveRows(group.id, leafId)
  moveRules(group.id, leafId)
}

function insertCategory(
  category: Pick<CategoryRecord, 'name' | 'parentId' | 'color' | 'icon' | 'isSystem'>,
): number {
  // The new category sorts last: after a highest sort_order of 40 it gets 41, and in an empty
  // table 1. The flag becomes a number because better-sqlite3 does not bind booleans.
  const { lastInsertRowid } = ledgerDb()
    .prepare(
      `INSERT INTO categories (name, parent_id, color, icon, is_system, sort_order)
       VALUES (:name, :parentId, :color, :icon, :isSystem,
               (SELECT coalesce(max(sort_order), 0) + 1 FROM categories))`,
    )
    .run({ ...category, isSystem: Number(category.isSystem) })
  // Callers go on reading the list within the same transaction, before changeCategories clears it.
  clearCategoryCache()
  return Number(lastInsertRowid)
}

/** Changes the given fields of a category and leaves the others. */
export function updateCategory(id: number, changes: CategoryChanges): CategoryRecord {
  const category = categoriesById().get(id)
  if (!category) throw refusal('That category does not exist', 'そのカテゴリは、もうありません。')
  const name = changes.name === undefined ? category.name : usableName(changes.name)
  if (category.isSystem && name !== category.name) {
    throw refusal(
      'Built-in categories keep their names so the shared taxonomy stays recognisable. Archive it and add your own instead.',
      '標準のカテゴリの名前は変更できません。アーカイブして、自分のカテゴリを追加してください。',
    )
  }
  const parentId = changes.parentId === undefined ? category.parentId : changes.parentId
  if (changes.parentId !== undefined && parentId !== null) refuseParent(id, parentId)
  // A move to the top level alone skips the name check. deleteCategory promotes children while
  // their group still stands, so a child Pets of a group Pets would be refused here.
  const isMovedIntoGroup = parentId !== null && parentId !== category.parentId
  if (changes.name !== undefined || isMovedIntoGroup) refuseTakenName(name, parentId, id)
  changeCategories(() => {
    ledgerDb()
      .prepare(
        `UPDATE categories
         SET name = :name, parent_id = :parentId, color = coalesce(:color, color), icon = :icon,
             sort_order = :sortOrder, is_archived = :isArchived,
             exclude_from_budget = :excludeFromBudget, treat_as_income = :treatAsIncome
         WHERE id = :id`,
      )
      .run({
        id,
        name,
        parentId,
        color: changes.color ?? null,
        icon: changes.icon === undefined ? category.icon : changes.icon,
        sortOrder: changes.sortOrder ?? category.sortOrder,
        isArchived: Number(changes.isArchived ?? category.isArchived),
        excludeFromBudget: Number(changes.excludeFromBudget ?? category.excludeFromBudget),
        treatAsIncome: Number(changes.treatAsIncome ?? category.treatAsIncome),
      })
    // The lines below must see the new parent and flags, not the list from before the update.
    clearCategoryCache()
    // What only moved is spent, paid back or earned as soon as the category is no longer for transfers.
    const family = flatCategories().filter((each) => each.id === id || each.parentId === id)
    // Source and target are the same id, so the rows stay where they are and only their type is
    // worked out anew.
    for (const each of family) retypeRows('transfer', each.id, each.id)
  })
  return categoriesById().get(id)!
}

function refuseParent(id: number, parentId: number): void {
  if (parentId === id) {
    throw refusal(
      'A category cannot be its own parent',
      'カテゴリを、そのカテゴリ自身の中には入れられません。',
    )
  }
  // An unknown parent gives undefined, which is not null either, so this one test refuses both a
  // missing parent and one that is itself inside a group.
  if (categoriesById().get(parentId)?.parentId !== null) {
    throw refusal('Pick a top-level group as the parent', 'いちばん上のグループを選んでください。')
  }
  // A group with children would put them on a third level if it moved into another group.
  if (flatCategories().some((category) => category.parentId === id)) {
    throw refusal(
      'Move the children out first. Categories go two levels deep.',
      '先に、中のサブカテゴリを移してください。カテゴリは2階層までです。',
    )
  }
}

/** Deletes a category. Its visible rows need a category to go to; its children become groups or go with it. */
export function deleteCategory(
  id: number,
  { reassignTo, deleteChildren = false }: { reassignTo?: number | null; deleteChildren?: boolean } = {},
): { reassigned: number; childrenPromoted: number; childrenDeleted: number } {
  const targetId = reassignTo ?? null
  // Only visible rows are counted. Hidden ones do not force a choice and end up without a category
  // when no target is given.
  const { transactions } = categoryUsage(id)
  if (transactions > 0 && targetId === null) {
    throw refusal(
      `${transactions} transactions use this category. Choose where they should go.`,
      `このカテゴリには明細が${transactions}件あります。移動先を選んでください。`,
    )
  }
  const category = categoriesById().get(id)
  if (category?.isSystem && category.name === 'Other' && targetId === null) {
    // Whatever an import cannot place would count nowhere.
    throw refusal(
      'What fits nowhere else is counted under Other, so it has to stay. Archive it instead.',
      'ほかに当てはまらない明細はここに入るため、このカテゴリは削除できません。代わりにアーカイブしてください。',
    )
  }
  const childIds = flatCategories()
    .filter(({ parentId }) => parentId === id)
    .map((child) => child.id)
  // Take group 5 with children 6 and 7. With deleteChildren this is [6, 7, 5], so 6 is refused as
  // a target; without it this is [5], and 6 may take the rows as it becomes a group.
  const deletedIds = deleteChildren ? [...childIds, id] : [id]
  if (targetId !== null && (deletedIds.includes(targetId) || !categoriesById().has(targetId))) {
    throw refusal('Pick a different category to move them to', '移動先には、別のカテゴリを選んでください。')
  }
  changeCategories(() => {
    // Children leave before the group is erased, or their parent_id would name a category that is
    // gone. Each call runs its own changeCategories inside this one.
    if (!deleteChildren) for (const childId of childIds) updateCategory(childId, { parentId: null })
    for (const deletedId of deletedIds) moveRows(deletedId, targetId)
    // Rules and planned amounts are deleted here, not handed to the target as in a merge.
    eraseCategories(deletedIds, targetId)
  })
  return {
    reassigned: transactions,
    childrenPromoted: deleteChildren ? 0 : childIds.length,
    childrenDeleted: deleteChildren ? childIds.length : 0,
  }
}

/** Joins a category to another: its rows, rules and targets move there, and it goes for good. */
export function mergeCategories(id: number, targetId: number): { movedTransactions: number } {
  if (id === targetId) throw refusal('Pick two different categories', '別々のカテゴリを2つ選んでください。')
  const categories = categoriesById()
  if (!categories.has(id) || !categories.has(targetId)) {
    throw refusal('One of those categories does not exist', 'どちらかのカテゴリは、もうありません。')
  }
  if (flatCategories().some(({ parentId }) => parentId === id)) {
    throw refusal(
      'Move or delete the children first. Only leaf categories can be merged.',
      '先に、中のサブカテゴリを移すか削除してください。グループは統合できません。',
    )
  }
  // Everything moves before the erasing, which deletes the rules, filings and plans that still
  // carry the old id. Where both categories have a plan in the same budget, the amounts are
  // summed: 100 joined to 50 leaves 150. The count returned includes hidden rows.
  const movedTransactions = changeCategories(() => {
    const moved = moveRows(id, targetId)
    moveRules(id, targetId)
    movePlans(id, targetId)
    eraseCategories([id], targetId)
    return moved
  })
  return { movedTransactions }
}
