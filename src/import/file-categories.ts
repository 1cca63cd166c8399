import {
  type CategoryRecord,
  categoriesById,
  categoryIdsByName,
  flatCategories,
} from '../budget/ledger/category-list.ts'
import { type BankCategoryMatch, mapBankCategory } from '../categories/bank-categories.ts'
import { categoryWordMap } from '../categories/category-words.ts'
import { foldWord } from '../categories/word-folding.ts'
import type { ImportOptions, ImportRow } from './import-records.ts'
import type { ExportFormat } from './table/table-records.ts'

export type Category = Pick<CategoryRecord, 'id' | 'name' | 'parentId' | 'parentName'>

/** The ledger's categories as an import looks them up. Those it creates join them. */
export type LedgerCategories = {
  byId: Map<number, Category>
  /** In the order of the list; of equal names a leaf comes before a group. */
  idsByName: Map<string, number>
  /** The names of those that no other category stands under, when the import began. */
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
  // Of equal names, and of names that fold alike, the first counts.
  const groups = all.filter(({ parentId }) => parentId === null).reverse()
  return {
    byId: new Map(categoriesById()),
    idsByName: categoryIdsByName(),
    leafNames: new Set(all.filter(({ id }) => !parentIds.has(id)).map(({ name }) => name)),
    groups: new Map(groups.map((group) => [group.name, group])),
    groupNames: new Map(groups.map(({ name }) => [foldWord(name), name])),
    ownCount: all.filter(({ isSystem }) => !isSystem).length,
  }
}

/** Gives for a category label of the file the built-in leaf it stands for, or the category of one's own it becomes. */
export function fileCategoryResolver(
  { idsByName, leafNames }: LedgerCategories,
  options: ImportOptions,
  format: ExportFormat,
): (label: string) => BankCategoryMatch {
  const choices = new Map(Object.entries(options.categoryMap ?? {}))
  // Those that the import creates would change what later labels stand for.
  const names = new Set(idsByName.keys())
  const resolved = new Map<string, BankCategoryMatch>()
  return (label) => {
    const known = resolved.get(label) ?? resolve(label)
    resolved.set(label, known)
    return known
  }

  function resolve(label: string): BankCategoryMatch {
    const chosen = choices.get(label)
    if (chosen !== undefined) return leafNames.has(chosen) ? named(chosen) : own(label)
    if (format === 'orvel') return names.has(label) ? named(label) : own(label)
    return mapBankCategory(label, names, leafNames)
  }
}

/** The name of the category that a label stands for. */
export function matchedName(match: BankCategoryMatch): string {
  return match.kind === 'orvel' ? match.leaf : match.name
}

function named(leaf: string): BankCategoryMatch {
  return { kind: 'orvel', leaf, via: 'name' }
}

function own(label: string): BankCategoryMatch {
  return { kind: 'own', name: label.trim() }
}

/** Every leaf with its group, as a person picks from them. */
export function leafCategoryChoices(): { name: string; group: string | null }[] {
  const byId = categoriesById()
  const groupOrder = ({ parentId, sortOrder }: CategoryRecord) =>
    byId.get(parentId ?? -1)?.sortOrder ?? sortOrder
  const { leafNames } = readLedgerCategories()
  // The list is in the order of the categories themselves, and sorting keeps it within a group.
  return flatCategories()
    .filter(({ name }) => leafNames.has(name))
    .sort((a, b) => groupOrder(a) - groupOrder(b))
    .map(({ name, parentName }) => ({ name, group: parentName }))
}

/** The rows of one category label of the file. */
export type LabelCounts = { rows: number; moneyIn: number; moneyOut: number; group: string }

/** The category labels of a file's rows. The first group that stands beside a label is that of the label. */
export function countCategoryLabels(rows: readonly ImportRow[]): Map<string, LabelCounts> {
  const labels = new Map<string, LabelCounts>()
  for (const { rawCategory, rawGroup, amount } of rows) {
    if (rawCategory === '') continue
    const label = labels.get(rawCategory) ?? { rows: 0, moneyIn: 0, moneyOut: 0, group: '' }
    label.rows++
    if (amount > 0) label.moneyIn++
    if (amount < 0) label.moneyOut++
    label.group ||= rawGroup
    labels.set(rawCategory, label)
  }
  return labels
}

/** The group under which a category of the file's own is filed; empty for none. */
export function groupOfLabel(label: LabelCounts, format: ExportFormat, categories: LedgerCategories): string {
  return format === 'orvel' ? label.group : ownCategoryGroup(label.group, label, categories)
}

/** The same for a file of other origin: its word for the group, in whatever language, or what the amounts tell. */
function ownCategoryGroup(
  groupText: string,
  { moneyIn, moneyOut }: Pick<LabelCounts, 'moneyIn' | 'moneyOut'>,
  { byId, idsByName, groupNames }: LedgerCategories,
): string {
  const text = groupText.trim()
  if (text === '') return moneyIn > 0 && moneyOut === 0 ? 'Income' : 'Other'
  const folded = foldWord(text)
  const leaf = categoryWordMap().get(folded) ?? ''
  return groupNames.get(folded) ?? byId.get(idsByName.get(leaf) ?? -1)?.parentName ?? text
}
