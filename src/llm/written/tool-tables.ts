import { formatAmount } from '../../budget/money/money-format.ts'
import { nameInAnswer } from '../../budget/names/name-in-answer.ts'
import { markdownTable } from '../../budget/query/tables.ts'
import type { ToolName, ToolTellers } from './tool-results.ts'

/** The rows that a tool of the chat model gave, as a Markdown table; empty where there are none. */
export function toolResultTable(tool: string, result: unknown): string {
  if (!Object.hasOwn(tables, tool) || typeof result !== 'object' || result === null) return ''
  const { headers, rows, last } = tables[tool as ToolName](result as never, '')
  return rows.length === 0 ? '' : markdownTable(headers, last ? [...rows, last] : rows)
}

type Table = { headers: string[]; rows: string[][]; last?: string[] }

const tables: ToolTellers<Table> = {
  getLargestTransactions: ({ transactions = [] }) => ({
    headers: ['Date', 'Merchant', 'Amount', 'Category'],
    rows: transactions.map(({ date, merchant, amount, category }) => [
      date,
      nameInAnswer(merchant),
      formatAmount(amount),
      nameInAnswer(category),
    ]),
  }),

  listRecurringCharges: ({ recurring = [] }) => ({
    headers: ['Merchant', 'Amount', 'Months seen', 'Last charged'],
    rows: recurring.map(({ merchant, amount, months = '', lastCharged }) => [
      nameInAnswer(merchant),
      formatAmount(amount),
      String(months),
      lastCharged,
    ]),
  }),

  getSpendingByCategory: ({ categories = {}, total }) => ({
    headers: ['Category', 'Spent'],
    rows: Object.entries(categories)
      .sort(([, one], [, other]) => other - one)
      .map(([name, amount]) => [nameInAnswer(name), formatAmount(amount)]),
    ...(total !== undefined && { last: ['Total', formatAmount(total)] }),
  }),

  searchTransactions: ({ matches = [] }) => ({
    headers: ['Date', 'Merchant', 'Amount', 'Account'],
    rows: matches.map(({ date, merchant, amount, account }) => [
      date,
      nameInAnswer(merchant),
      formatAmount(Math.abs(amount)),
      nameInAnswer(account),
    ]),
  }),

  getLedgerSummary: () => ({ headers: [], rows: [] }),

  getNetWorth: ({ accounts = [], netWorth }) => ({
    headers: ['Account', 'Balance'],
    rows: accounts.map(({ name, balance }) => [nameInAnswer(name), formatAmount(balance)]),
    ...(netWorth !== undefined && { last: ['Net worth', formatAmount(netWorth)] }),
  }),
}
