import { roundMoney } from '../money/money-format.ts'
import { merchantText } from '../names/display-name.ts'
import { ledgerCurrency, moneyStyleForCurrency, otherCurrencyAccounts } from './account-currencies.ts'
import { ledgerDb } from './ledger-file.ts'
import type { TransactionRow } from './transaction-row.ts'

/** The money of one other currency that a range of days leaves out of its sums. */
export type LeftOutCurrency = { currency: string; accounts: string[]; rows: number; out: number; in: number }

export type OtherCurrencyEntry = {
  currency: string
  name: string
  accounts: string[]
  /** Only the merchants that are paid in no other currency. */
  merchants: string[]
}

type OtherCurrencyMatch = { currency: string; currencyName: string; accounts: string[] }

/** What the sums of the ledger's money leave out between two days, both included, by currency. */
export function otherCurrencyFlows(from: string, to: string): LeftOutCurrency[] {
  const currencies = otherCurrencyAccounts()
  if (currencies.size === 0) return []
  const accounts = ledgerDb()
    .prepare<unknown[], { account: string; rows: number; out: number; in: number }>(
      `SELECT account, count(*) AS rows,
              sum(iif(amount < 0, -amount, 0)) AS out, sum(iif(amount < 0, 0, amount)) AS "in"
       FROM transactions
       WHERE is_deleted = 0 AND is_internal = 0 AND is_split_parent = 0 AND date >= ? AND date <= ?
         AND account IN (SELECT value FROM json_each(?))
       GROUP BY account`,
    )
    .all(from, to, JSON.stringify([...currencies.keys()]))
  const byCurrency = Map.groupBy(accounts, ({ account }) => currencies.get(account)!)
  return [...byCurrency].sort(byCode).map(([currency, held]) => ({
    currency,
    accounts: held.map(({ account }) => account).sort(),
    rows: held.reduce((sum, { rows }) => sum + rows, 0),
    out: roundMoney(held.reduce((sum, { out }) => sum + out, 0)),
    in: roundMoney(held.reduce((sum, account) => sum + account.in, 0)),
  }))
}

/** The other currencies of the ledger, each with its accounts and the merchants that are paid in it alone. */
export function otherCurrencySummary(): OtherCurrencyEntry[] {
  const currencies = otherCurrencyAccounts()
  if (currencies.size === 0) return []
  const merchants = Map.groupBy(
    merchantCurrencies(currencies).filter(([, paidIn]) => paidIn.size === 1),
    ([, [currency]]) => currency,
  )
  const accounts = Map.groupBy(currencies.keys(), (account) => currencies.get(account)!)
  return [...accounts].sort(byCode).map(([currency, names]) => ({
    currency,
    name: moneyStyleForCurrency(currency).currencyName,
    accounts: names.sort(),
    merchants: (merchants.get(currency) ?? []).map(([merchant]) => merchant).sort(),
  }))
}

/** A text with more than blanks in it: these ranges have none. */
const moreThanBlanks = '*[!-~\u00a1-\u167f\u3001-\ufefe]*'

/** Every merchant of the visible rows with the currencies that it is paid in. */
function merchantCurrencies(currencies: ReadonlyMap<string, string>): [string, Set<string>][] {
  const found = new Map<string, Set<string>>()
  const rows = ledgerDb()
    .prepare<[string], [string | null, string, string]>(
      // Statement lines hardly come twice, so only those of rows without a merchant are read.
      `SELECT DISTINCT merchant, iif(merchant GLOB ?, '', name), account FROM transactions WHERE is_deleted = 0`,
    )
    .raw()
    .all(moreThanBlanks)
  const own = ledgerCurrency()
  for (const [merchant, name, account] of rows) {
    const payee = merchantText({ merchant, name }).trim()
    if (payee === '') continue
    const paidIn = found.get(payee) ?? new Set()
    found.set(payee, paidIn.add(currencies.get(account) ?? own))
  }
  return [...found]
}

function byCode([code]: [string, unknown], [other]: [string, unknown]): number {
  return code < other ? -1 : 1
}

/**
 * The one other currency of the rows that a question is about, when it is about no row in the ledger's: with a
 * `ledgerRows` above 0, without a match, or with matches in two currencies there is none.
 */
export function otherCurrencyOfRows(
  matches: (row: Pick<TransactionRow, 'category_id' | 'merchant' | 'name' | 'account' | 'date'>) => boolean,
  ledgerRows: number,
): OtherCurrencyMatch | null {
  const currencies = otherCurrencyAccounts()
  if (ledgerRows > 0 || currencies.size === 0) return null
  const rows = ledgerDb()
    .prepare<unknown[], Parameters<typeof matches>[0]>(
      `SELECT category_id, merchant, name, account, date FROM transactions
       WHERE is_deleted = 0 AND account IN (SELECT value FROM json_each(?))`,
    )
    .all(JSON.stringify([...currencies.keys()]))
  const accounts = [...new Set(rows.filter(matches).map(({ account }) => account))].sort()
  const [currency, another] = new Set(accounts.map((account) => currencies.get(account)!))
  if (currency === undefined || another !== undefined) return null
  return { currency, currencyName: moneyStyleForCurrency(currency).currencyName, accounts }
}
