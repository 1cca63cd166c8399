import { ledgerCurrencyAccounts } from '../budget/ledger/accounts.ts'
import { flatCategories } from '../budget/ledger/category-list.ts'
import { listTransactions } from '../budget/ledger/transaction-list.ts'
import { merchantText } from '../budget/names/display-name.ts'
import { ledgerStatus } from './ledger-status.ts'

/** The names that a question to the chat may hold. */
export type PlanContext = {
  /** The month that the person looks at. */
  screenMonth: string
  /** Every month that holds rows, newest first. */
  months: readonly string[]
  categories: string[]
  /** Those of the newest rows, newest first. */
  merchants: string[]
  /** Only accounts in the ledger's currency: the chat answers in it. */
  accounts: string[]
  accountKinds: Record<string, string>
}

const newestRowCount = 2000
const merchantLimit = 400

/** Reads the names anew. */
export function planContext(): PlanContext {
  const { lastViewedMonth, months } = ledgerStatus()
  const accounts = ledgerCurrencyAccounts()
  return {
    screenMonth: lastViewedMonth,
    months,
    categories: flatCategories().flatMap(({ name, isArchived }) => (isArchived ? [] : [name])),
    merchants: newestMerchants(),
    accounts: accounts.map(({ name }) => name),
    accountKinds: Object.fromEntries(accounts.map(({ name, kind }) => [name, kind])),
  }
}

function newestMerchants(): string[] {
  const { transactions } = listTransactions({ limit: newestRowCount })
  const names = new Set(transactions.map((row) => merchantText(row).trim()))
  names.delete('')
  return [...names].slice(0, merchantLimit)
}
