import { activeBalanceAccounts } from '../ledger/accounts.ts'
import { roundMoney } from '../money/money-format.ts'
import { foldName } from './merchant-rows.ts'
import { rowTotal } from './order.ts'
import type { QueryBase, QueryResult } from './query-records.ts'
import { accountKindMatches, accountsNamed } from './row-choice.ts'
import type { Exclusion, Worksheet } from './worksheet.ts'

type Account = ReturnType<typeof activeBalanceAccounts>[number]

/** What the accounts hold and owe today, as their balances were entered. */
export function runBalanceQuery(worksheet: Worksheet, base: QueryBase): QueryResult {
  const isAskedFor = accountTest(worksheet)
  const rows = activeBalanceAccounts()
    .filter(isAskedFor)
    .map(({ name, kind, balance }) => ({
      label: name,
      amount: roundMoney(balance),
      count: 0,
      ...(accountKindMatches(kind, 'debt') && { owed: true }),
    }))
  return { ...base, periodLabel: 'today', total: rowTotal(rows), rows, empty: rows.length === 0 }
}

function accountTest({ scope, account, accountKind, among, exclude = [] }: Worksheet) {
  const named = [scope.kind === 'account' ? scope.name : undefined, account]
    .filter((text) => text !== undefined)
    .map(nameOrKindTest)
  const listed = among?.kind === 'account' ? new Set(among.names.map(foldName)) : null
  const leftOut = exclude.map(exclusionTest)
  return (each: Account) =>
    named.every((isNamed) => isNamed(each)) &&
    (accountKind === undefined || accountKindMatches(each.kind, accountKind)) &&
    (listed === null || listed.has(foldName(each.name))) &&
    !leftOut.some((isLeftOut) => isLeftOut(each))
}

/** "Savings" is the account of that name, and without one every savings account. */
function nameOrKindTest(text: string): (each: Account) => boolean {
  const wanted = foldName(text)
  const accounts = accountsNamed(text)
  const isName = [...accounts].some((name) => foldName(name) === wanted)
  return ({ name, kind }) => accounts.has(name) || (!isName && kind === wanted)
}

/** What leaves out a shop or a category says nothing of a balance. */
function exclusionTest({ scope, account, accountKind }: Exclusion): (each: Account) => boolean {
  const name = account ?? (scope?.kind === 'account' ? scope.name : undefined)
  const accounts = name === undefined ? null : accountsNamed(name)
  if (accounts === null && accountKind === undefined) return () => false
  return (each) =>
    (accounts === null || accounts.has(each.name)) &&
    (accountKind === undefined || accountKindMatches(each.kind, accountKind))
}
