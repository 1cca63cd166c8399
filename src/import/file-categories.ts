import {
  type CategoryRecord,
  categoriesById,
  categoryIdsByName,
  flatCategories,
  leafCategoryId,
} from '../budget/ledger/category-list.ts'
import { saysOnlyWays } from '../budget/names/ways-of-paying.ts'
import { categoryPathParts, findLedgerCategoryName, mapBankCategory } from '../categories/bank-categories.ts'
import { categoryWordMap } from '../categories/category-words.ts'
import { cardUseLabels, emptyLabels, vagueLabels } from '../categories/label-words.ts'
import { isRewardCredit } from '../categories/reward-credits.ts'
import { searchWords } from '../categories/search-words.ts'
import { foldWord } from '../categories/word-folding.ts'
import type { CsvAnalysis, ImportOptions, ImportRow } from './import-records.ts'
import { isRefund } from './row-meanings.ts'
import { wordsOf } from './row-words.ts'
import type { ExportFormat } from './table/table-records.ts'

export type Category = Pick<
  CategoryRecord,
  'id' | 'name' | 'parentId' | 'parentName' | 'kind' | 'storedKind' | 'isSystem'
>

/** The ledger's categories as an import looks them up. Those it creates join them. */
export type LedgerCategories = {
  byId: Map<number, Category>
  /** In the order of the list; of equal names a leaf comes before a group. */
  idsByName: Map<string, number>
  /** Those that no other category stood under when the import began. */
  leafIds: ReadonlySet<number>
  /** Among them those of categories that were merged into one. */
  leafNames: ReadonlySet<string>
  /** The top-level categories. */
  groups: Map<string, Category>
  /** Their names by the folded ones. */
  groupNames: Map<string, string>
  /** How many are not built in. */
  ownCount: number
}

/** The categories as they are now. */
export function readLedgerCategories(): LedgerCategories {
  const all = flatCategories()
  const parentIds = new Set(all.map(({ parentId }) => parentId))
  const leaves = all.filter(({ id }) => !parentIds.has(id))
  const leafIds = new Set(leaves.map(({ id }) => id))
  const idsByName = categoryIdsByName()
  // Of equal names, and of names that fold alike, the first counts.
  const groups = all.filter(({ parentId }) => parentId === null).reverse()
  return {
    byId: new Map(categoriesById()),
    idsByName,
    leafIds,
    leafNames: new Set([...idsByName].flatMap(([name, id]) => (leafIds.has(id) ? name : []))),
    groups: new Map(groups.map((group) => [group.name, group])),
    groupNames: new Map(groups.map(({ name }) => [foldWord(name), name])),
    ownCount: all.filter(({ isSystem }) => !isSystem).length,
  }
}

/** The category that a label of the file stands for. */
export type LabelCategory = {
  /** Null where the import is still to create it. */
  id: number | null
  name: string
  /** The person picked it, or the label is its very name: the words of a row know no better. */
  isSettled: boolean
}

/** Gives for a category label of the file what it stands for; null for one that names no category at all. */
export function fileCategoryResolver(
  { byId, idsByName, leafIds, leafNames }: LedgerCategories,
  labels: ReadonlyMap<string, LabelCounts>,
  options: ImportOptions,
  format: ExportFormat,
): (label: string) => LabelCategory | null {
  const choices = new Map(Object.entries(options.categoryMap ?? {}))
  // Those that the import creates would change what later labels stand for.
  const names = new Map(idsByName)
  const tellsCardUse = [...labels.keys()].every((label) => cardUseLabels.has(foldWord(label)))
  const resolved = new Map<string, LabelCategory | null>()
  return (label) => {
    const known = resolved.get(label)
    if (known !== undefined) return known
    const found = resolve(label)
    resolved.set(label, found)
    return found
  }

  function resolve(label: string): LabelCategory | null {
    const chosen = choices.get(label)
    if (chosen !== undefined) {
      const category = chosen !== '' && leafIds.has(chosen) && byId.get(chosen)
      return category ? { id: category.id, name: category.name, isSettled: true } : own(label)
    }
    if (format === 'orvel') return own(label)
    if (namesNoCategory(label)) return null
    const match = mapBankCategory(label, names, leafNames)
    if (match.kind === 'own' && standsBesideAll(label)) return null
    if (match.kind === 'own' || (match.via !== 'name' && isEarned(match.leaf) && isOnlySpent(label))) {
      return own(label)
    }
    if (losesPurchases(match.leaf, label)) return null
    // With "Other" a bank says that it does not know.
    const isSettled = match.leaf === label && label !== 'Other'
    const id = names.get(match.leaf)!
    return { id, name: byId.get(id)!.name, isSettled }
  }

  /** The category of the label's own name, which may be there already. */
  function own(label: string): LabelCategory {
    const name = label.trim()
    const id = leafCategoryId(names.get(name) ?? null)
    const stored = byId.get(id ?? -1)?.name ?? name
    return { id, name: stored, isSettled: stored === name }
  }

  function namesNoCategory(label: string): boolean {
    const folded = foldWord(label)
    // "À catégoriser - sortie d'argent"
    if (emptyLabels.has(foldWord(categoryPathParts(label).at(-1) ?? ''))) return true
    const isCardUse = cardUseLabels.has(folded)
    const isEmpty = emptyLabels.has(folded) || vagueLabels.has(folded) || (!isCardUse && saysOnlyWays(label))
    if (!isEmpty && !(isCardUse && tellsCardUse)) return false
    return !leafNames.has(findLedgerCategoryName(label, names) ?? '')
  }

  /** A column with one word throughout, beside money in and out, tells no two rows apart. */
  function standsBesideAll(label: string): boolean {
    const counts = labels.get(label)
    return labels.size === 1 && counts !== undefined && counts.moneyIn > 0 && counts.moneyOut >= 3
  }

  function isEarned(leaf: string): boolean {
    return byId.get(names.get(leaf)!)!.kind === 'income'
  }

  /**
   * Whether a label of purchases stands for a category of one's own that counts as income: they would be in no sum. The
   * first rows with that label can have been money back.
   */
  function losesPurchases(leaf: string, label: string): boolean {
    const counts = labels.get(label)
    const isOwn = !byId.get(names.get(leaf)!)!.isSystem
    return isOwn && isEarned(leaf) && counts !== undefined && counts.moneyOut > counts.moneyIn
  }

  // A word for wages in one language can be a bill in another.
  function isOnlySpent(label: string): boolean {
    const counts = labels.get(label)
    return counts !== undefined && counts.moneyOut > 0 && counts.moneyIn === 0
  }
}

/** Every leaf with its group, as a person picks from them. */
export function leafCategoryChoices(): CsvAnalysis['categoryChoices'] {
  const byId = categoriesById()
  const groupOrder = ({ parentId, sortOrder }: CategoryRecord) =>
    byId.get(parentId ?? -1)?.sortOrder ?? sortOrder
  const { leafIds } = readLedgerCategories()
  // The list is in the order of the categories themselves, and sorting keeps it within a group.
  return flatCategories()
    .filter(({ id }) => leafIds.has(id))
    .sort((a, b) => groupOrder(a) - groupOrder(b))
    .map((category) => {
      const { id, name, parentName: group } = category
      return { id, name, group, words: searchWords(category) }
    })
}

/** The rows of one category label of the file. Of the money that came in, some was spent before. */
export type LabelCounts = { rows: number; moneyIn: number; earned: number; moneyOut: number; group: string }

/** The category labels of a file's rows. The first group that stands beside a label is that of the label. */
export function countCategoryLabels(
  rows: readonly ImportRow[],
  cardAccounts: ReadonlySet<string>,
): Map<string, LabelCounts> {
  const labels = new Map<string, LabelCounts>()
  for (const row of rows) {
    const { rawCategory, rawGroup, amount } = row
    if (rawCategory === '') continue
    const label = labels.get(rawCategory) ?? { rows: 0, moneyIn: 0, earned: 0, moneyOut: 0, group: '' }
    label.rows++
    if (amount > 0) label.moneyIn++
    if (amount > 0 && !isPaidBack(row, cardAccounts)) label.earned++
    if (amount < 0) label.moneyOut++
    label.group ||= rawGroup
    labels.set(rawCategory, label)
  }
  return labels
}

/** Nobody earns money on a credit card, rewards aside. */
function isPaidBack(row: ImportRow, cardAccounts: ReadonlySet<string>): boolean {
  return isRefund(row) || (cardAccounts.has(row.account) && !isRewardCredit(wordsOf(row), row.amount))
}

/**
 * The group under which a category of the file's own is filed; empty for none. Our own export names it, another file has its
 * word for it in whatever language, or the amounts tell.
 */
export function groupOfLabel(
  { group, earned, moneyOut }: LabelCounts,
  format: ExportFormat,
  { byId, idsByName, groupNames }: LedgerCategories,
): string {
  if (format === 'orvel') return group
  const text = group.trim()
  if (text === '') return earned > 0 && moneyOut === 0 ? 'Income' : 'Other'
  const folded = foldWord(text)
  const leaf = categoryWordMap().get(folded) ?? ''
  return groupNames.get(folded) ?? byId.get(idsByName.get(leaf) ?? -1)?.parentName ?? text
}
