import { monthStart } from '../../bridge/days.ts'
import { mean } from '../../budget/figures/averages.ts'
import { briefingStreams } from '../../budget/figures/briefing-streams.ts'
import { spendRows } from '../../budget/figures/ledger-rows.ts'
import { categoryName } from '../../budget/figures/row-category.ts'
import { averageOutflow } from '../../budget/figures/runway.ts'
import { isSpending, monthSpend, sum } from '../../budget/figures/spending.ts'
import { accountsWithoutBalance, activeBalanceAccounts } from '../../budget/ledger/accounts.ts'
import { ledgerMonths } from '../../budget/ledger/row-operations.ts'
import { roundMoney } from '../../budget/money/money-format.ts'
import { monthEndOrToday, todayIso } from '../../budget/money/today.ts'
import { accountKindMatches } from '../../budget/query/row-choice.ts'
import { searchLedgerRows } from '../../budget/query/search-rows.ts'
import type { AskedAccountKind } from '../../budget/query/worksheet.ts'

// What the chat model reads of the ledger: the merchants, charges and sums of all other answers.

/** What the accounts hold and owe, and what a usual month takes. */
export function readNetWorth() {
  const accounts = activeBalanceAccounts()
  const total = (wanted: AskedAccountKind, sizeOf = (balance: number) => balance) => {
    const ofKind = accounts.filter(({ kind }) => accountKindMatches(kind, wanted))
    return roundMoney(sum(ofKind.map(({ balance }) => sizeOf(balance))))
  }
  // Some people enter a debt with a minus, and one debt must not make up for another.
  const [cash, investments, debts] = [total('cash'), total('investment'), total('debt', Math.abs)]
  return {
    accounts: accounts.map(({ name, kind, balance, as_of }) => ({ name, kind, balance, as_of })),
    cash,
    investments,
    debts,
    netWorth: roundMoney(cash + investments - debts),
    accountsWithoutBalance: accountsWithoutBalance(),
    monthlyEssentialSpend: usualMonth(),
  }
}

/** Missing in a ledger without rows. */
function usualMonth(): number | undefined {
  const outflow = Math.round(averageOutflow().avgOutflow)
  if (outflow > 0) return outflow
  const latest = ledgerMonths().slice(0, 3)
  return latest.length > 0 ? roundMoney(mean(latest.map((month) => monthSpend(month).totalSpent))) : undefined
}

/** What repeats as of today, the largest charge first. */
export function readRecurringCharges() {
  const charges = briefingStreams(todayIso()).filter(({ provisional }) => !provisional)
  return {
    recurring: charges.map(({ merchant, amount, monthly, cadence, count, lastDate }) => ({
      merchant,
      amount,
      monthly,
      cadence,
      category: null,
      months: count,
      lastCharged: lastDate,
    })),
  }
}

/** The largest purchases of a month. */
export function readLargestPurchases(month: string, limit = 5) {
  const purchases = spendRows(monthStart(month), monthEndOrToday(month))
    .filter((row) => row.amount < 0 && isSpending(row))
    .sort((one, other) => one.amount - other.amount)
  return {
    month,
    transactions: purchases.slice(0, within(limit, 20)).map((row) => ({
      date: row.date,
      merchant: row.display,
      amount: roundMoney(-row.amount),
      category: categoryName(row),
    })),
  }
}

/** The newest rows whose name, or text on the statement, holds a text, and how many there are in all. */
export function readMatches(query: string, limit = 10) {
  const found = searchLedgerRows(query, Number.POSITIVE_INFINITY)
  return {
    query,
    count: found.length,
    matches: found.slice(0, within(limit, 25)).map((row) => ({
      date: row.date,
      merchant: row.display,
      amount: roundMoney(row.amount),
      category: categoryName(row),
      account: row.account,
    })),
  }
}

function within(limit: number, most: number): number {
  return Math.min(Math.max(1, Math.trunc(limit)), most)
}
