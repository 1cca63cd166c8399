import { resolveCategory, takesOnlyRefunds } from '../budget/names/taxonomy.ts'
import { type CategoryVote, suggestCategories } from '../categories/history-votes.ts'
import { keywordLeaf, leafOfNamedShop, namesEarnings } from '../categories/keywords.ts'
import { transferLabels } from '../categories/label-words.ts'
import { isBetweenPeople } from '../categories/leaf-of-words.ts'
import { isRewardCredit } from '../categories/reward-credits.ts'
import type { RuleRecord } from '../categories/rule-matching.ts'
import { activeRulesInOrder } from '../categories/rules.ts'
import { foldWord } from '../categories/word-folding.ts'
import { findCardBills } from './card-bills.ts'
import { isCardPayment, isRefund } from './card-payments.ts'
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
  /** The rows that say nothing but that a credit card was paid. */
  cardBills: ReadonlySet<ImportRow>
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
  const labels = countCategoryLabels(rows, cardAccounts)
  const resolve = fileCategoryResolver(categories, labels, options, format)
  return {
    categories,
    rules: activeRulesInOrder(),
    votes: suggestCategories(rows.map(({ merchant, name }) => merchant || name)),
    format,
    cardAccounts,
    cardBills: findCardBills(rows, cardAccounts),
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
      if (known && !isChosen && !isOnCard && isEarnedFromShop(known, row)) return null
      if (known) return meant.isSettled ? known : nearerCategory(known, row, categories, isOnCard)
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

/**
 * Whether wages or a pension stand under what the employer or the office is else paid for. As a refund they would lower
 * what was spent, and be no income.
 */
function isEarnedFromShop(category: Category, row: ImportRow): boolean {
  return row.amount > 0 && takesOnlyRefunds(category) && !isRefund(row) && namesEarnings(wordsOf(row))
}

/** What the words of a row make of the category that its label stands for; null where they speak against it. */
function nearerCategory(
  category: Category,
  row: ImportRow,
  { byId, idsByName }: LedgerCategories,
  isOnCard: boolean,
): Category | null {
  const words = wordsOf(row)
  if (isOnCard && category.kind === 'income') return null
  // Cards have one label for all that brings down the debt.
  if (category.kind === 'cardPayment' && (isRefund(row) || isRewardCredit(words, row.amount))) {
    return null
  }
  // Banks call what one pays to people a transfer, too. What it was for only the person knows.
  if (transferLabels.has(foldWord(row.rawCategory)) && isBetweenPeople(words)) return null
  const isUnknown = category.name === 'Other'
  if (!isUnknown && !isOtherLeaf(category)) return category
  // To a bank that only sees what one pays, the bill of a card is one like any other.
  if ((row.amount < 0 || isOnCard) && isCardPayment(row, isOnCard)) return null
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
