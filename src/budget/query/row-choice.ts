import { holdingOf } from '../../bridge/all-account-kinds.ts'
import { monthOf } from '../../bridge/days.ts'
import { isBonus, isSideIncome } from '../figures/kinds-of-income.ts'
import type { LedgerRow } from '../figures/ledger-rows.ts'
import { firstSeenByMerchant } from '../figures/new-merchants.ts'
import { accountNames, listAccounts } from '../ledger/accounts.ts'
import { flatCategories } from '../ledger/category-list.ts'
import { keptForLedger } from '../ledger/kept-answers.ts'
import { foldName, isMerchant, isNamedIn, statementKeyword, wordBeginning } from './merchant-rows.ts'
import { periodRange } from './periods.ts'
import { isRefund, rowsOfKind } from './rows-of-kind.ts'
import {
  type Among,
  type AskedAccountKind,
  type Exclusion,
  isKeyword,
  type Scope,
  type Worksheet,
} from './worksheet.ts'

/** Whether a row is among those asked for. */
export type RowTest = (row: LedgerRow) => boolean

/** A category under its stored name, with the ids of all that is filed in it. */
type CategoryMatch = { name: string; ids: ReadonlySet<number> }

/** The rows of the scope that meet every constraint of the worksheet but its bounds on amounts. */
export function rowFilter(worksheet: Worksheet): RowTest {
  const { scope, account, category, among, rows, newMerchants, exclude = [] } = worksheet
  const tests = [
    scope.kind !== 'all' && scopeFilter(scope),
    account !== undefined && isOnAccount(account),
    category !== undefined && isInCategories([category]),
    among !== undefined && among.names.length > 0 && isAmong(among, scope),
    rows !== undefined && rowsOfKind(rows, worksheet),
    newMerchants === true && isAtNewMerchant(worksheet),
    ...exclude.map((exclusion) => {
      const isExcluded = isLeftOut(exclusion)
      return (row: LedgerRow) => !isExcluded(row)
    }),
  ].filter((test) => test !== false)
  return all(tests)
}

/** Where nothing is left out, nobody needs to look at the rows one by one. */
export const everyRow: RowTest = () => true

function all(tests: readonly RowTest[]): RowTest {
  if (tests.length < 2) return tests[0] ?? everyRow
  return (row) => tests.every((test) => test(row))
}

/** The worksheet for another time than the months that it names. */
export function dropMonthAmong(worksheet: Worksheet): Worksheet {
  if (worksheet.among?.kind !== 'month') return worksheet
  const { among: _, ...rest } = worksheet
  return rest
}

/** The rows of the scope alone. */
export function scopeFilter(scope: Scope): RowTest {
  switch (scope.kind) {
    case 'all':
      return everyRow
    case 'category':
      return isInCategories([scope.name])
    case 'account':
      return isOnAccount(scope.name)
    case 'merchant': {
      const { name, members = [], exact, keyword } = scope
      const names = members.length > 0 ? members : exact ? [name] : null
      return names ? isMerchant(names) : keyword ? statementKeyword(name) : isNamedIn(name)
    }
  }
}

/**
 * The category that a text names: the one of that name, else the shortest name that holds the text or lies in it. "Car"
 * is a car payment before it is childcare.
 */
export function findCategory(text: string): CategoryMatch | null {
  const wanted = foldName(text)
  if (wanted === '') return null
  const categories = flatCategories().map((category) => ({ category, name: foldName(category.name) }))
  const shortest = (isFound: (name: string) => boolean) =>
    categories
      .filter(({ name }) => isFound(name))
      .sort((one, other) => one.name.length - other.name.length)
      .at(0)
  const found =
    categories.find(({ name }) => name === wanted) ??
    shortest((name) => wordBeginning(wanted).test(name) || wordBeginning(name).test(wanted)) ??
    shortest((name) => name.includes(wanted) || wanted.includes(name))
  if (!found) return null
  const { id, name } = found.category
  const inside = flatCategories().filter(({ parentId }) => parentId === id)
  return { name, ids: new Set([id, ...inside.map((category) => category.id)]) }
}

/** A name that no category has adds no row. */
function isInCategories(names: readonly string[]): RowTest {
  const ids = new Set<number | null>(names.flatMap((name) => [...(findCategory(name)?.ids ?? [])]))
  return (row) => ids.has(row.category_id)
}

const knownAccounts = keptForLedger(accountNames)

/** The accounts that a text names: the one of exactly that name, else all whose name holds it. */
export function accountsNamed(text: string): ReadonlySet<string> {
  const wanted = foldName(text)
  const exact = knownAccounts().filter((name) => foldName(name) === wanted)
  return new Set(exact.length > 0 ? exact : knownAccounts().filter((name) => foldName(name).includes(wanted)))
}

/** The rows of the accounts that a text names. */
export function isOnAccount(text: string): RowTest {
  const accounts = accountsNamed(text)
  return ({ account }) => accounts.has(account)
}

function isAmong({ kind, names }: Among, scope: Scope): RowTest {
  const wanted = new Set(names.map(foldName))
  switch (kind) {
    case 'month':
      return ({ date }) => wanted.has(monthOf(date))
    case 'category':
      return isInCategories(names)
    case 'account': {
      const accounts = new Set(knownAccounts().filter((name) => wanted.has(foldName(name))))
      return ({ account }) => accounts.has(account)
    }
    case 'merchant': {
      // A fee is looked for in the text of a line, and so is the bank that took it.
      if (!isKeyword(scope)) return isMerchant(names)
      const tests = names.map(statementKeyword)
      return (row) => tests.some((test) => test(row))
    }
  }
}

function isAtNewMerchant({ period }: Worksheet): RowTest {
  const firstSeen = firstSeenByMerchant()
  const { from, to } = periodRange(period)
  return ({ display }) => {
    const first = firstSeen.get(display)
    return first !== undefined && from <= first && first <= to
  }
}

/** Whether a row matches everything that an exclusion names; one that names nothing leaves nothing out. */
function isLeftOut({ scope, category, account, accountKind, period, kind, refunds }: Exclusion): RowTest {
  const tests = [
    scope !== undefined && scopeFilter(scope),
    category !== undefined && isInCategories([category]),
    account !== undefined && isOnAccount(account),
    accountKind !== undefined && isOfAccountKind(accountKind),
    period !== undefined && isWithin(periodRange(period)),
    kind !== undefined && ofKind[kind],
    refunds === true && isRefund,
  ].filter((test) => test !== false)
  return tests.length === 0 ? () => false : all(tests)
}

const ofKind: Record<NonNullable<Exclusion['kind']>, RowTest> = {
  income: ({ type }) => type === 'income',
  pending: ({ pending }) => pending === 1,
  bonus: isBonus,
  'side income': isSideIncome,
  // No figure reads them to begin with.
  hidden: () => false,
}

function isWithin({ from, to }: { from: string; to: string }): RowTest {
  return ({ date }) => from <= date && date <= to
}

function isOfAccountKind(wanted: AskedAccountKind): RowTest {
  const ofKind = listAccounts().filter(({ kind }) => accountKindMatches(kind, wanted))
  const accounts = new Set(ofKind.map(({ name }) => name))
  return ({ account }) => accounts.has(account)
}

/** Whether an account of a kind is one of the kind asked for. */
export function accountKindMatches(kind: string, wanted: AskedAccountKind): boolean {
  return kind === wanted || holdingOf(kind) === wanted
}

/** Stored amounts are binary fractions: 50 is not over 50. */
const tolerance = 0.0001

/** Whether the size of an amount lies within the worksheet's bounds. */
export function withinAmountBounds(size: number, worksheet: Worksheet): boolean {
  const { minAmount, maxAmount, minInclusive, maxInclusive } = worksheet
  if (minAmount !== undefined && size - minAmount <= (minInclusive ? -tolerance : tolerance)) return false
  return maxAmount === undefined || maxAmount - size > (maxInclusive ? -tolerance : tolerance)
}
