import { daysBetween } from '../../bridge/days.ts'
import { activeBalanceAccounts } from '../ledger/accounts.ts'
import { plainDayLabel } from '../money/day-labels.ts'
import { roundMoney } from '../money/money-format.ts'
import { todayIso } from '../money/today.ts'
import { nameInAnswer } from '../names/name-in-answer.ts'
import { foldName } from './merchant-rows.ts'
import { rowTotal } from './order.ts'
import type { QueryBase, QueryResult } from './query-records.ts'
import { accountKindMatches, accountsNamed } from './row-choice.ts'
import type { Exclusion, Worksheet } from './worksheet.ts'

type Account = ReturnType<typeof activeBalanceAccounts>[number]

/** What the accounts hold and owe today, as their balances were entered. */
export function runBalanceQuery(worksheet: Worksheet, base: QueryBase): QueryResult {
  const isAskedFor = accountTest(worksheet)
  const accounts = activeBalanceAccounts().filter(isAskedFor)
  const rows = accounts.map(({ name, kind, balance }) => ({
    label: name,
    amount: roundMoney(balance),
    count: 0,
    ...(accountKindMatches(kind, 'debt') && { owed: true }),
  }))
  const note = oldestBalance(accounts)
  const isEmpty = rows.length === 0
  return { ...base, periodLabel: 'today', total: rowTotal(rows), rows, empty: isEmpty, ...(note && { note }) }
}

/** So long may a balance pass for today's. */
const freshDays = 31

/** Says of what day a balance is that nobody has renewed: it stands beside those of today. */
function oldestBalance(accounts: readonly Account[]): string {
  const [oldest] = accounts.toSorted((one, other) => (one.as_of < other.as_of ? -1 : 1))
  if (!oldest || daysBetween(oldest.as_of, todayIso()) <= freshDays) return ''
  const whose = accounts.length === 1 ? '' : ` of ${nameInAnswer(oldest.name)}`
  return `The balance${whose} was entered on ${plainDayLabel(oldest.as_of)}.`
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
