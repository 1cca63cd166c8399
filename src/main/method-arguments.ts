/*
 * Checks the arguments of a ledger call at run time, before the method itself has to trust them.
 * The table holds one row per ledger method, with a check for each parameter in the order of the
 * signature, and checkArguments runs the row that belongs to the called name. Checks for whole
 * objects are built once above the table where several methods share them. The types tie each row
 * to the method's real parameters, so a signature that gains a parameter no longer compiles until
 * its row follows.
 */
import type { GoalInput } from '../budget/figures/goals.ts'
import type { PlanLineChanges } from '../budget/figures/plan-lines.ts'
import type { CategoryChanges, NewCategory } from '../budget/ledger/category-changes.ts'
import type { SplitPart } from '../budget/ledger/splits.ts'
import type { TransactionChanges } from '../budget/ledger/transaction-changes.ts'
import type { TransactionFilter } from '../budget/ledger/transaction-list.ts'
import type { Filing } from '../categories/filings.ts'
import type { RuleRequest } from '../categories/rule-draft.ts'
import type { RuleChanges } from '../categories/rule-saving.ts'
import type { ImportOptions } from '../import/import-records.ts'
import {
  accountName,
  anything,
  type Check,
  currency,
  day,
  fields,
  flag,
  list,
  month,
  number,
  oneOf,
  optional,
  record,
  text,
  whole,
} from './argument-checks.ts'
import type { LedgerMethods } from './ledger-methods.ts'

/**
 * Adding and editing a transaction share this check, so a field added here counts for both. A rule
 * meant for only one of them needs a check of its own in that method's row.
 */
const transactionFields = fields<TransactionChanges>({
  date: day,
  name: text,
  merchant: text,
  amount: number,
  categoryId: whole,
  account: text,
  notes: text,
  pending: flag,
  isDeleted: flag,
  isInternal: flag,
  type: oneOf('expense', 'income', 'transfer'),
  needsReview: flag,
  // Tags come either as a list or as one text. The shape of the value picks the check, which is
  // then run on that same value: ['food', 'trip'] goes to list(text), while 'food' goes to text.
  // Whatever is no array, null included, is judged as text.
  tags: (value) => (Array.isArray(value) ? list(text) : text)(value),
})

/**
 * Used by the transactions method alone, where it is wrapped in optional because the list can also
 * be asked for without a filter. The month entry is shorthand: the field and its check share one
 * name.
 */
const transactionFilter = fields<TransactionFilter>({
  onlyDeleted: flag,
  includeDeleted: flag,
  includeDropped: flag,
  includeSplitParents: flag,
  excludeInternal: flag,
  onlyInternal: flag,
  month,
  startDate: day,
  endDate: day,
  categoryId: whole,
  categoryIds: list(whole),
  uncategorizedOnly: flag,
  needsReview: flag,
  account: text,
  searchTerm: text,
  order: oneOf('merchant', 'date'),
  limit: whole,
  offset: whole,
})

/**
 * Kept as a plain object, not yet wrapped in fields, so that it can be spread into the check for a
 * new rule and into the one for changing a rule. An entry added here reaches previewRule,
 * createRule and updateRule at once.
 */
const ruleEffects = {
  categoryId: whole,
  setHidden: flag,
  renameMerchantTo: text,
  minAmount: number,
  maxAmount: number,
  priority: number,
  onConflict: text,
  applyTo: oneOf('all', 'keep'),
  applyRetroactive: flag,
}

/**
 * The same check serves previewRule and createRule, so what can be previewed can also be created.
 * updateRule doesn't use it: its row takes the shared effects and adds only isActive.
 */
const ruleRequest = fields<RuleRequest>({
  ...ruleEffects,
  ruleId: whole,
  fromTransaction: whole,
  general: flag,
  merchantName: text,
  descriptionContains: text,
  addTags: list(text),
  source: text,
})

/**
 * Also a plain object for spreading: createCategory takes just these four, and updateCategory adds
 * the order and the flags to them.
 */
const newCategory = { name: text, parentId: whole, color: text, icon: text }

/**
 * Analyzing and importing a file take the same options, so one set can be passed to both calls.
 * Both rows wrap it in optional.
 */
const importOptions = fields<ImportOptions>({
  mapping: record(optional(whole)),
  dayFirst: flag,
  cardSigned: flag,
  signsChosen: flag,
  lastCardSigned: flag,
  lastSignsChosen: flag,
  lastDayFirst: flag,
  fileTitle: text,
  splitCurrencies: flag,
  sheetTitle: text,
  statedAccount: text,
  statedCurrency: text,
  offeredAccount: text,
  categoryMap: record((value) => value === '' || whole(value)),
  cardAccounts: list(text),
  accountCurrencies: list(list(text)),
  source: anything,
  isSample: anything,
  skipFeedOverlap: flag,
  accountCurrency: fields<NonNullable<ImportOptions['accountCurrency']>>({
    currency,
    accounts: list(accountName),
  }),
})

/**
 * Turns a parameter list into a list of checks of the same length. The -? takes away the optional
 * mark, so a parameter that may be left out still needs its entry: [id: number, force?: boolean]
 * asks for two checks, not one or two.
 */
type ChecksOf<Args extends unknown[]> = { [Place in keyof Args]-?: Check }

/** What each method of the ledger takes. */
const checks: { [Name in keyof LedgerMethods]: ChecksOf<Parameters<LedgerMethods[Name]>> } = {
  status: [],
  rememberMonth: [month],
  overview: [month],
  analysis: [month, optional(whole)],
  habits: [],
  briefing: [optional(month), optional(month)],

  transactions: [optional(transactionFilter)],
  transaction: [whole],
  addTransaction: [transactionFields],
  editTransaction: [whole, transactionFields],
  deleteTransactions: [list(whole)],
  restoreTransactions: [list(whole)],
  purgeTransactions: [list(whole)],
  markReviewed: [optional(list(whole))],
  splitTransaction: [whole, list(fields<SplitPart>({ amount: number, categoryId: whole, notes: text }))],
  unsplitTransaction: [whole],
  categorizeMany: [list(fields<Filing>({ id: whole, categoryId: whole })), optional(flag)],
  reviewSiblings: [whole],
  rememberable: [whole],

  rules: [],
  rule: [whole],
  previewRule: [ruleRequest],
  createRule: [ruleRequest],
  updateRule: [whole, fields<RuleChanges>({ ...ruleEffects, isActive: flag })],
  deleteRule: [whole],

  categories: [optional(flag)],
  flatCategories: [],
  createCategory: [fields<NewCategory>(newCategory)],
  updateCategory: [
    whole,
    fields<CategoryChanges>({
      ...newCategory,
      sortOrder: number,
      isArchived: flag,
      excludeFromBudget: flag,
      treatAsIncome: flag,
    }),
  ],
  deleteCategory: [whole, optional(fields({ reassignTo: whole, deleteChildren: flag }))],
  mergeCategories: [whole, whole],
  categoryUsage: [whole],

  setPlanned: [
    month,
    whole,
    optional(
      fields<PlanLineChanges>({
        plannedAmount: number,
        rolloverEnabled: flag,
        alertThreshold: number,
        notes: text,
      }),
    ),
  ],
  clearPlanned: [month, whole],
  setIncome: [month, number],
  templates: [],
  applyTemplate: [month, text, number],
  seedFromHistory: [month, whole],

  accounts: [],
  renameAccount: [accountName, accountName],
  accountNames: [],
  setAccount: [accountName, text, number, optional(number)],
  removeAccount: [text],
  setAccountCurrency: [list(accountName), optional(currency)],

  goals: [optional(flag)],
  saveGoal: [
    fields<GoalInput>({
      id: whole,
      name: text,
      targetAmount: number,
      currentAmount: number,
      targetDate: day,
      category: text,
      monthlyContribution: number,
      priority: number,
      isActive: flag,
    }),
  ],
  deleteGoal: [whole],

  analyzeCsv: [text, text, optional(importOptions)],
  importCsv: [text, text, text, optional(importOptions)],
  importSample: [],
  exportCsv: [],
  importCurrency: [record(anything), list(text)],
  undoLedgerSwitch: [text, list(accountName), currency],

  regions: [],
  setRegion: [text],
  resetLedger: [],
}

/** Raises when a call of the method could not be meant so. */
export function checkArguments(name: keyof LedgerMethods, args: readonly unknown[]): void {
  // Typed as a plain list because the rows are tuples of different lengths. The loop goes over the
  // checks, not over the arguments, so an argument left out reaches its check as undefined, and
  // that check decides: for setIncome('2024-05'), number is given undefined. The first check that
  // throws ends the loop.
  const itsChecks: readonly Check[] = checks[name]
  itsChecks.forEach((check, place) => {
    check(args[place])
  })
}
