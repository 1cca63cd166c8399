import { namesNobody } from '../budget/names/name-pieces.ts'
import type { RowMeaning } from '../budget/names/row-meaning.ts'
import { resolveCategory, takesOnlyRefunds, taxonomyParentOf } from '../budget/names/taxonomy.ts'
import { type CategoryVote, suggestCategories } from '../categories/history-votes.ts'
import { keywordLeaf, leafOfNamedShop } from '../categories/keywords.ts'
import { leafOfIncome, leafOfMeaning } from '../categories/leaf-of-meaning.ts'
import { isRewardCredit } from '../categories/reward-credits.ts'
import type { RuleRecord } from '../categories/rule-matching.ts'
import { activeRulesInOrder } from '../categories/rules.ts'
import { createFileCategory } from './category-creation.ts'
import {
  type Category,
  countCategoryLabels,
  fileCategoryResolver,
  groupOfLabel,
  type LabelCategory,
  type LabelCounts,
  type LedgerCategories,
  readLedgerCategories,
} from './file-categories.ts'
import type { ImportOptions, ImportRow } from './import-records.ts'
import { findOwnMoves } from './own-moves.ts'
import { readMeanings } from './row-meanings.ts'
import { wordsOf } from './row-words.ts'
import type { ExportFormat } from './table/table-records.ts'

/** What the rows of one file are filed by. Read once, since an import has thousands of rows. */
export type FilingContext = {
  categories: LedgerCategories
  rules: readonly RuleRecord[]
  votes: ReadonlyMap<string, CategoryVote>
  format: ExportFormat
  /** The accounts of the file that are credit cards. */
  cardAccounts: ReadonlySet<string>
  /** What each row of the file is. */
  meanings: ReadonlyMap<ImportRow, RowMeaning | null>
  /** The rows that are moves between accounts of the file. */
  ownMoves: ReadonlySet<ImportRow>
  /** By credit card, the most that was paid with it at once. */
  dearestPurchases: ReadonlyMap<string, number>
  /** The category labels of the file. */
  labels: ReadonlyMap<string, LabelCounts>
  /** What a label stands for; null for one that names no category. */
  resolve: (label: string) => LabelCategory | null
  /** The category that the file itself names for a row, without an id where it would be created only now. */
  fileCategory: (row: ImportRow) => { id: number | null; name: string } | null
}

/**
 * Reads the rules, the history and the categories for one file. `creates` says that categories of the file's own are
 * made as rows ask for them; a preview makes none.
 */
export function readFiling(
  rows: readonly ImportRow[],
  format: ExportFormat,
  cardAccounts: ReadonlySet<string>,
  options: ImportOptions,
  creates: boolean,
): FilingContext {
  const categories = readLedgerCategories()
  const meanings = readMeanings(rows, cardAccounts)
  const labels = countCategoryLabels(rows, cardAccounts)
  const resolve = fileCategoryResolver(categories, labels, options, format)
  return {
    categories,
    rules: activeRulesInOrder(),
    votes: suggestCategories(rows.map(({ merchant, name }) => merchant || name)),
    format,
    cardAccounts,
    meanings,
    ownMoves: findOwnMoves(rows),
    dearestPurchases: findDearestPurchases(rows, cardAccounts),
    labels,
    resolve,
    fileCategory(row) {
      const label = row.rawCategory
      const meant = label === '' ? null : resolve(label)
      if (!meant) return null
      const known = categories.byId.get(meant.id ?? categories.idsByName.get(meant.name) ?? -1)
      const isOnCard = cardAccounts.has(row.account)
      const isChosen = format === 'orvel' || Object.hasOwn(options.categoryMap ?? {}, label)
      const meaning = meanings.get(row) ?? null
      const isEarned = row.amount > 0 && leafOfIncome(meaning) !== null
      // What an employer or an office pays may stand under what they are else paid for, and is no refund.
      if (known && !isChosen && !isOnCard && isEarned && takesOnlyRefunds(known)) return null
      if (known) return meant.isSettled ? known : nearerCategory(known, row, meaning, categories, isOnCard)
      if (!creates) return { id: null, name: meant.name }
      const group = groupOfLabel(labels.get(label)!, format, categories)
      return { id: createFileCategory(meant.name, group, categories), name: meant.name }
    },
  }
}

function findDearestPurchases(
  rows: readonly ImportRow[],
  cardAccounts: ReadonlySet<string>,
): ReadonlyMap<string, number> {
  const dearest = new Map<string, number>()
  for (const { account, amount } of rows) {
    if (amount < 0 && cardAccounts.has(account))
      dearest.set(account, Math.max(dearest.get(account) ?? 0, -amount))
  }
  return dearest
}

/** What the words of a row make of the category that its label stands for; null where they speak against it. */
function nearerCategory(
  category: Category,
  row: ImportRow,
  meaning: RowMeaning | null,
  { byId, idsByName }: LedgerCategories,
  isOnCard: boolean,
): Category | null {
  const words = wordsOf(row)
  if ((isOnCard || meaning === 'refund') && category.kind === 'income') return null
  // Cards have one label for all that brings down the debt.
  if (category.kind === 'cardPayment' && (meaning === 'refund' || isRewardCredit(words, row.amount))) {
    return null
  }
  // Banks call what one pays to people a transfer, too. What it was for only the person knows.
  const told = leafOfMeaning(meaning)
  const isMove = told === null ? namesNobody(row.merchant) : taxonomyParentOf(told) === category.parentName
  if (category.kind === 'transfer' && !isMove) return null
  // "ATM fee & cash"
  if (meaning === 'cash' && category.parentName === 'Fees & Charges') return null
  const isUnknown = category.name === 'Other'
  if (!isUnknown && !isOtherLeaf(category)) return category
  // To a bank that only sees what one pays, the bill of a card is one like any other, and savings are too.
  const isMoved = told !== null && taxonomyParentOf(told) === 'Transfers'
  if (isMoved || meaning === 'card-bill' || meaning === 'card-thanks') return null
  const amount = isOnCard ? -Math.abs(row.amount) : row.amount
  const found = byId.get(idsByName.get(keywordLeaf(words, idsByName, amount)) ?? -1)
  if (!found || isOtherLeaf(found)) return category
  const isNearer =
    isUnknown ||
    leafOfNamedShop(category.name, words, idsByName, row.amount) !== null ||
    found.parentName === category.parentName ||
    groupsWithin.get(category.parentName ?? '') === found.parentName
  return isNearer ? found : category
}

/** What banks also put under their label for a group: the rent is a bill. */
const groupsWithin = new Map([
  ['Travel', 'Transportation'],
  ['Bills & Utilities', 'Housing'],
])

/** Whether a category takes what its group has no other leaf for. */
function isOtherLeaf({ name, parentName }: Category): boolean {
  return name.startsWith('Other ') && parentName !== null && resolveCategory(parentName) === name
}
