import { monthEnd, monthStart } from '../../bridge/days.ts'
import { type LedgerRow, rowsBetween } from '../figures/ledger-rows.ts'
import { ledgerCurrency, otherCurrencyAccounts } from '../ledger/account-currencies.ts'
import { keptForLedger } from '../ledger/kept-answers.ts'
import { otherCurrencyOfRows } from '../ledger/other-currency-rows.ts'
import { ledgerMonths } from '../ledger/row-operations.ts'
import { rowMerchantLabel } from '../names/display-name.ts'
import { joinWithAnd } from '../names/joined-names.ts'
import { nameInAnswer } from '../names/name-in-answer.ts'
import { everyRow, isOnAccount, type RowTest, scopeFilter } from './row-choice.ts'
import { isNamedMerchant, type Worksheet } from './worksheet.ts'

/** Why a merchant or an account has no figures here: all its rows are in another currency. Null when they are not. */
export function otherCurrencyProblem(worksheet: Worksheet): string | null {
  const { scope, account } = worksheet
  const isNamed = scope.kind === 'account' || isNamedMerchant(scope)
  const subject = isNamed ? scope.name : account
  if (subject === undefined || otherCurrencyAccounts().size === 0) return null

  // Only who and on which account: what else was asked would hide the rows that tell the currency.
  const found = otherCurrencyOf(JSON.stringify(scope), account)
  if (!found) return null
  const { currency, currencyName, accounts } = found
  const isAccount = accounts.every((name) => name.toLowerCase() === subject.toLowerCase())
  const on = isAccount ? '' : ` on ${joinWithAnd(accounts.map(nameInAnswer))}`
  return (
    `${nameInAnswer(subject)} is kept in ${currencyName} (${currency})${on}: ` +
    `every row of it is in that currency. ${whyNoFigures(currency)}`
  )
}

const otherCurrencyOf = keptForLedger((scope: string, account?: string) => {
  const isInScope = scopeFilter(JSON.parse(scope))
  const isOnIt = account === undefined ? everyRow : isOnAccount(account)
  const keep: RowTest = (row) => isOnIt(row) && isInScope(row)
  const isAskedFor = (row: Parameters<Parameters<typeof otherCurrencyOfRows>[0]>[0]) =>
    keep({ ...row, display: rowMerchantLabel(row) } as LedgerRow)
  // Mostly one of the newest rows is enough.
  const isInLedger = ledgerMonths().some((month) =>
    rowsBetween(monthStart(month), monthEnd(month)).some(keep),
  )
  return otherCurrencyOfRows(isAskedFor, isInLedger ? 1 : 0)
})

/** Why money in another currency has no figures in the chat, and where it is. */
export function whyNoFigures(currency: string): string {
  return (
    `The chat gives figures in ${ledgerCurrency()} only, because Orvel does not add two currencies together. ` +
    `You can see these rows in ${currency} on the Transactions tab.`
  )
}
