import { deleteGoal, listGoals, saveGoal } from '../budget/figures/goals.ts'
import { carryPlans } from '../budget/figures/plan-carry.ts'
import { clearPlanned, type PlanLineChanges, setIncome, setPlanned } from '../budget/figures/plan-lines.ts'
import { applyTemplate, budgetTemplates, seedFromHistory } from '../budget/figures/plan-methods.ts'
import { categoryAverages } from '../budget/figures/spending-series.ts'
import { setAccountsCurrency } from '../budget/ledger/account-currencies.ts'
import { accountNames, listAccounts, removeAccount, setAccount } from '../budget/ledger/accounts.ts'
import {
  type CategoryChanges,
  createCategory,
  deleteCategory,
  mergeCategories,
  type NewCategory,
  updateCategory,
} from '../budget/ledger/category-changes.ts'
import { categoryUsage } from '../budget/ledger/category-contents.ts'
import { categoryTree } from '../budget/ledger/category-list.ts'
import { writeAndPair } from '../budget/ledger/paired-write.ts'
import {
  getTransaction,
  markReviewed,
  setTransactionsHidden,
  splitChildren,
} from '../budget/ledger/row-operations.ts'
import {
  type SplitPart,
  type SplitResult,
  splitTransaction,
  unsplitTransaction,
} from '../budget/ledger/splits.ts'
import { purgeTransactionRows } from '../budget/ledger/transaction-changes.ts'
import {
  listTransactions,
  type TransactionFilter,
  transactionRecord,
} from '../budget/ledger/transaction-list.ts'
import type { TransactionRow } from '../budget/ledger/transaction-row.ts'
import { moneyStyle } from '../budget/money/money-style.ts'
import { regionTable } from '../budget/money/regions.ts'
import { categorizeMany } from '../categories/refiling.ts'
import { rememberable, reviewSiblings } from '../categories/row-merchant.ts'
import { previewRule } from '../categories/rule-preview.ts'
import { createRule, deleteRule, updateRule } from '../categories/rule-saving.ts'
import { rule, rules } from '../categories/rules.ts'
import { addTransaction, editTransaction } from '../categories/transaction-edits.ts'
import { renameAccount } from '../connected/connections.ts'
import { importCurrency } from '../import/currency-card.ts'
import { exportCsv } from '../import/export.ts'
import type { ImportOptions } from '../import/import-records.ts'
import { setRegion, undoLedgerSwitch } from '../import/ledger-switch.ts'
import { analyzeCsv } from '../import/preview.ts'
import { importSample } from '../import/sample.ts'
import { importCsv } from '../import/write.ts'
import { rememberMonth } from '../payloads/fragments.ts'
import { habits } from '../payloads/habits-report.ts'
import { ledgerStatus } from '../payloads/ledger-status.ts'
import { listedCategories } from '../payloads/listed-categories.ts'
import { monthAnalysis } from '../payloads/month-analysis.ts'
import { monthOverview } from '../payloads/month-overview.ts'
import { shownBriefing } from '../payloads/shown-briefing.ts'
import { resetLedger } from './reset-ledger.ts'

/**
 * All that the window can ask of the ledger, by name. What goes in and out crosses as JSON: an argument that is left
 * out can arrive as null, and no answer holds a map or a set.
 */
export const ledgerMethods = {
  status: ledgerStatus,
  rememberMonth,
  /** Carries the last plan into a month that has none. */
  overview(month: string) {
    return monthOverview(month, carryPlans(month))
  },
  analysis(month: string, monthCount?: number | null) {
    // The window asks for it before the overview, and it holds the month against the same plan.
    carryPlans(month)
    return monthAnalysis(month, monthCount ?? undefined)
  },
  habits,
  /** What happened in a month, by default the one looked at last, set against another or the month before. */
  briefing: shownBriefing,

  transactions: (filter?: TransactionFilter | null) => listTransactions(filter ?? {}),
  transaction: transactionRecord,
  addTransaction,
  editTransaction,
  deleteTransactions(ids: readonly number[]): number {
    return writeAndPair(() => setTransactionsHidden(ids, true))
  },
  restoreTransactions(ids: readonly number[]): number {
    return writeAndPair(() => setTransactionsHidden(ids, false))
  },
  purgeTransactions(ids: readonly number[]): number {
    return writeAndPair(() => purgeTransactionRows(ids))
  },
  /** Without ids, every row of the ledger. */
  markReviewed,
  splitTransaction(id: number, parts: readonly SplitPart[]): SplitResult {
    writeAndPair(() => splitTransaction(id, parts))
    // Read again, since the pairing may have marked them.
    return { parent: getTransaction(id)!, children: splitChildren(id) }
  },
  unsplitTransaction(id: number): TransactionRow {
    writeAndPair(() => unsplitTransaction(id))
    return getTransaction(id)!
  },
  /** With `remember`, the merchants' next rows follow. */
  categorizeMany(items: Parameters<typeof categorizeMany>[0], remember?: boolean | null): number {
    return categorizeMany(items, remember === true)
  },
  reviewSiblings,
  rememberable,

  rules,
  rule,
  previewRule,
  createRule,
  updateRule,
  deleteRule,

  categories: (withArchived?: boolean | null) => categoryTree(withArchived === true),
  flatCategories: listedCategories,
  createCategory: (category: NewCategory) => writeAndPair(() => createCategory(category)),
  updateCategory: (id: number, changes: CategoryChanges) => writeAndPair(() => updateCategory(id, changes)),
  deleteCategory: (id: number, options?: Parameters<typeof deleteCategory>[1] | null) =>
    writeAndPair(() => deleteCategory(id, options ?? {})),
  mergeCategories: (id: number, targetId: number) => writeAndPair(() => mergeCategories(id, targetId)),
  categoryUsage,

  setPlanned: (month: string, categoryId: number, changes?: PlanLineChanges | null) =>
    setPlanned(month, categoryId, changes ?? {}),
  clearPlanned,
  setIncome,
  templates: () => budgetTemplates,
  applyTemplate,
  /** Plans what was spent on average in the months before. */
  seedFromHistory: (month: string, monthCount: number) =>
    seedFromHistory(month, categoryAverages(monthCount, month)),

  accounts: listAccounts,
  accountNames,
  setAccount(name: string, kind: string, balance: number, creditLimit?: number | null): void {
    // Rows of a loan pair in another way.
    writeAndPair(() => setAccount(name, kind, balance, creditLimit))
  },
  renameAccount(name: string, newName: string): void {
    writeAndPair(() => renameAccount(name, newName.trim()))
  },
  removeAccount(name: string): void {
    writeAndPair(() => removeAccount(name))
  },
  /** Without a currency, the ledger's own. */
  setAccountCurrency(names: readonly string[], currency?: string | null): void {
    writeAndPair(() => setAccountsCurrency(names, currency ?? null))
  },

  goals: (all?: boolean | null) => listGoals(all === true),
  saveGoal,
  deleteGoal,

  analyzeCsv: (text: string, fileName: string, options?: ImportOptions | null) =>
    analyzeCsv(text, fileName, options ?? {}),
  importCsv(file: string, text: string, account: string, options?: ImportOptions | null) {
    // Only bank sync brings rows of another source, and only we bring the sample, which a real file takes away.
    return importCsv(file, text, account, { ...options, source: 'csv', isSample: undefined })
  },
  importSample,
  exportCsv,
  importCurrency,
  undoLedgerSwitch,

  regions: () => regionTable.map(({ code }) => moneyStyle(code)),
  setRegion,
  resetLedger,
}

export type LedgerMethods = typeof ledgerMethods
