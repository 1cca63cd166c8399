import type { AccountKind } from '../../bridge/all-account-kinds.ts'

/**
 * One question to the ledger. Eight fields always stand; the others are missing unless they say something, and a missing
 * one equals one that holds nothing. Plain data, since it is saved with the chat and goes to the window and back; nobody
 * changes one that an answer carries.
 */
export type Worksheet = {
  metric: Metric
  /** What the question is about. */
  scope: Scope
  period: Period
  /** `transaction` lists the rows themselves, `none` gives one figure. */
  groupBy: Grouping
  /** Bounds on the size of a row's amount; exclusive unless `minInclusive` or `maxInclusive`. */
  minAmount?: number
  maxAmount?: number
  minInclusive?: true
  maxInclusive?: true
  compare: 'none' | 'previous' | 'average' | 'plan'
  /** The other side of a `previous` comparison; without one, the time just before `period`. */
  compareWith?: Period
  /** Only these months of the other side. */
  compareMonths?: string[]
  sort: 'amount' | 'date' | 'name'
  /** Turns round the order that `sort` has by itself: smallest first, oldest first, Z to A. */
  sortAsc?: boolean
  among?: Among
  aggregate: 'total' | 'average' | 'max' | 'min'
  /** With `max`, `min` or `latest`, the second, third … biggest, smallest or newest; from 2. */
  rank?: number
  /** A constraint beside the scope, as `category` is. */
  account?: string
  exclude?: Exclusion[]
  /** Counts the rows that a metric of money would add up. */
  asCount?: true
  share?: Share
  /** Only the rows of one kind, whatever they are filed under. */
  rows?: RowsOfKind
  category?: string
  /** A sentence before the answer: how a word was read. */
  reading?: string
  limit: number
  accountKind?: AskedAccountKind
  /** Only the `limit` largest rows. */
  ranked?: true
  pick?: Pick
  /** Only plan lines past their target. */
  onlyOver?: true
  /** Of the repeating charges only the subscriptions: what is no bill. */
  withoutBills?: true
  /** Adds what repeating charges cost in a year. */
  yearly?: true
  /** The newest charge. */
  latest?: true
  /** The savings rate in place of what was saved. */
  asRate?: true
  framing?: 'where-to-save' | 'which'
  /** Only merchants whose first row ever lies in the period. */
  newMerchants?: true
}

/**
 * Kinds of rows that no category, shop or account tells apart. Refunds are read as the rows of spending, all others by the
 * direction of their money: `debit` for what was paid, `credit` for what came in.
 */
export type RowsOfKind =
  | 'refunds'
  | 'tax refunds'
  | 'fees'
  | 'interest'
  // With the bonus, without it, and the bonus alone.
  | 'pay'
  | 'salary'
  | 'bonus'
  | 'side income'
  | 'cash'
  | 'card payments'
  | 'loan payments'
  | 'savings'

export type Metric =
  | 'spend'
  | 'count'
  | 'income'
  | 'outflow'
  | 'net'
  | 'credit'
  | 'debit'
  | 'any'
  | 'balance'
  | 'recurring'
  | 'planned'
  | 'remaining'

export type Grouping = 'none' | 'transaction' | 'category' | 'merchant' | 'account' | 'month'

/** Both ends are included. */
export type Period =
  | { kind: 'month'; month: string }
  | { kind: 'months'; from: string; to: string }
  | { kind: 'range'; from: string; to: string }
  | { kind: 'all' }

export type Scope = { kind: 'all' } | MerchantScope | { kind: 'category' | 'account'; name: string }

export type MerchantScope = {
  kind: 'merchant'
  /** As it is told. */
  name: string
  /** The names in the ledger that stand behind it. */
  members?: string[]
  /** `name` is a word looked for in the text of rows: "fee", "interest". */
  keyword?: true
  /** `name` is the ledger's own spelling, and no part of another name. */
  exact?: true
}

export type Among = { kind: 'month' | 'merchant' | 'category' | 'account'; names: string[] }

/** `cash` is checking and savings, `debt` cards and loans. */
export type AskedAccountKind = Exclude<AccountKind, 'unknown'> | 'cash' | 'debt'

/** Which part of the whole lies in `parts`. */
type Share = { parts: SharePart[]; asks?: 'most' }

export type SharePart = { scope?: Scope; category?: string; account?: string; period?: Period }

/** A slice of the listed rows: from `start`, or from the end, or by size whatever their order. */
export type Pick = { start: number; count: number; fromEnd?: true; byRank?: true }

/** Leaves out the rows that match everything it names. */
export type Exclusion = {
  /** What answers call it; no two of one worksheet are equal. */
  label: string
  refunds?: true
  kind?: 'hidden' | 'income' | 'pending' | 'bonus' | 'side income'
  scope?: Scope
  category?: string
  account?: string
  accountKind?: AskedAccountKind
  /** Only in this time; else wherever the worksheet looks. */
  period?: Period
}

// What follows from these fields, for all who ask.

/** Whether it is about a plan, which is set for a month and a category. */
export function isPlan({ metric }: { metric: Metric }): boolean {
  return metric === 'planned' || metric === 'remaining'
}

/** Balances and repeating charges are those of today, whatever time is named. */
export function isTimeless({ metric }: { metric: Metric }): boolean {
  return metric === 'balance' || metric === 'recurring'
}

/** Balances, plans and repeating charges tell how things stand; all other figures add up rows. */
export function isState(worksheet: Worksheet): boolean {
  return isPlan(worksheet) || isTimeless(worksheet)
}

/** Whether it is about what came in. */
export function isMoneyIn({ metric }: { metric: Metric }): boolean {
  return metric === 'income' || metric === 'credit'
}

/** Whether it is about what was spent, and not about one kind of rows, what came in or how things stand. */
export function tellsSpending({ metric, rows }: Worksheet): boolean {
  return (metric === 'spend' || metric === 'count') && rows === undefined
}

/** Whether it takes in all that there is in its time. */
export function isOfAll(worksheet: Worksheet): boolean {
  const { scope, account, accountKind, category, among, exclude, rows, minAmount, maxAmount } = worksheet
  const parts = [account, accountKind, category, among, exclude?.length, rows, minAmount, maxAmount]
  return scope.kind === 'all' && !parts.some(Boolean)
}

/** Whether its figures are numbers of rows. A counted listing has its rows' money. */
export function countsRows({ metric, asCount, groupBy }: Worksheet): boolean {
  return metric === 'count' || (asCount === true && groupBy !== 'transaction')
}

/** Whether it asks for the biggest or the smallest, or for one of the next. */
export function isExtreme({ aggregate }: Worksheet): boolean {
  return aggregate === 'max' || aggregate === 'min'
}

/** Whether it tells a single row: the biggest, the newest, or one that was picked. */
export function isOneRow(worksheet: Worksheet): boolean {
  const { groupBy, latest, pick } = worksheet
  return groupBy === 'transaction' && (isExtreme(worksheet) || latest === true || pick?.count === 1)
}

/** Whether rows are put together under names or months. */
export function hasGroups({ groupBy }: Worksheet): boolean {
  return groupBy !== 'none' && groupBy !== 'transaction'
}

/** Whether a scope is a merchant, and no word that is looked for in the text of rows. */
export function isNamedMerchant(scope: Scope): scope is MerchantScope & { keyword?: undefined } {
  return scope.kind === 'merchant' && !scope.keyword
}

/** Whether a scope is such a word: "fee", "interest". */
export function isKeyword(scope: Scope): scope is MerchantScope & { keyword: true } {
  return scope.kind === 'merchant' && scope.keyword === true
}

/** One figure by itself; what else is asked of it is added. */
export function plainTotal(metric: Metric, scope: Scope, period: Period): Worksheet {
  return {
    ...{ metric, scope, period, groupBy: 'none', compare: 'none' },
    ...{ aggregate: 'total', sort: 'amount', limit: 8 },
  }
}

/** The same without what it is compared with. */
export function withoutComparison(worksheet: Worksheet): Worksheet {
  return { ...worksheet, compare: 'none', compareWith: undefined, compareMonths: undefined }
}

/** The largest, or the smallest, of a list that tells how things stand; from a later place on where one is named. */
export function endOfList(end: 'largest' | 'smallest', place = 1, count = 1): Partial<Worksheet> {
  const pick = { start: place - 1, count }
  if (end === 'smallest') return { sort: 'amount', sortAsc: true, pick }
  return place === 1 ? { ranked: true, limit: count } : { pick: { ...pick, byRank: true } }
}

/** The same with all its rows: none picked, none cut off. */
export function withAllRows(worksheet: Worksheet): Worksheet {
  const whole = { pick: undefined, ranked: undefined, rank: undefined }
  return { ...worksheet, ...whole, aggregate: 'total', limit: 100_000 }
}
