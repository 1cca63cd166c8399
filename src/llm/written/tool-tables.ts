/*
 * Lays the rows of a chat tool's result out as a table. The exported function finds the builder by
 * tool name, gets headers, rows and perhaps a closing row from it, and hands them to
 * `markdownTable` as one list. Builders only shape and format; whether there is anything to show
 * is decided in one place, after they have run.
 */
import { formatAmount } from '../../budget/money/money-format.ts'
import { nameInAnswer } from '../../budget/names/name-in-answer.ts'
import { accountKindMatches } from '../../budget/query/row-choice.ts'
import { markdownTable } from '../../budget/query/tables.ts'
import type { ToolName, ToolTellers } from './tool-results.ts'

/** The rows that a tool of the chat model gave, as a Markdown table; empty where there are none. */
export function toolResultTable(tool: string, result: object): string {
  // Gives false for an unknown tool and null for one without a table; the next line catches both.
  // The question is passed as an empty string because no builder here reads it.
  const table = Object.hasOwn(tables, tool) && tables[tool as ToolName](result as never, '')
  // Counts `rows` alone, so a result with nothing but a total gives no table.
  if (!table || table.rows.length === 0) return ''
  const { headers, rows, last } = table
  return markdownTable(headers, last ? [...rows, last] : rows)
}

/**
 * `last` is kept apart from `rows` so that a closing total never counts as content.
 */
type Table = { headers: string[]; rows: string[][]; last?: string[] }

const tables: ToolTellers<Table | null> = {
  getLargestTransactions: ({ transactions }) => ({
    headers: ['Date', 'Merchant', 'Amount', 'Category'],
    rows: transactions.map(({ date, merchant, amount, category }) => [
      date,
      nameInAnswer(merchant),
      formatAmount(amount),
      nameInAnswer(category),
    ]),
  }),

  listRecurringCharges: ({ recurring }) => ({
    headers: ['Merchant', 'Amount', 'Months seen', 'Last charged'],
    rows: recurring.map(({ merchant, amount, months, lastCharged }) => [
      nameInAnswer(merchant),
      formatAmount(amount),
      String(months),
      lastCharged,
    ]),
  }),

  // Largest first. The total is the one in the result, not a sum of the rows shown.
  getSpendingByCategory: ({ categories, total }) => ({
    headers: ['Category', 'Spent'],
    rows: Object.entries(categories)
      .sort(([, one], [, other]) => other - one)
      .map(([name, amount]) => [nameInAnswer(name), formatAmount(amount)]),
    last: ['Total', formatAmount(total)],
  }),

  searchTransactions: ({ matches }) => ({
    headers: ['Date', 'Merchant', 'Amount', 'Account'],
    rows: matches.map(({ date, merchant, amount, account }) => [
      date,
      nameInAnswer(merchant),
      // Money that came in is no purchase.
      `${amount > 0 ? '+' : ''}${formatAmount(Math.abs(amount))}`,
      nameInAnswer(account),
    ]),
  }),

  // A summary has no rows to list; null makes the caller return an empty string.
  getLedgerSummary: () => null,

  // A debt loses its sign and gains a word: a balance of -200 or 200 on such an account reads as
  // 200 "owed". Other kinds keep their sign, so an overdrawn account still shows as negative.
  getNetWorth: ({ accounts, netWorth }) => ({
    headers: ['Account', 'Balance'],
    rows: accounts.map(({ name, kind, balance }) => [
      nameInAnswer(name),
      accountKindMatches(kind, 'debt') ? `${formatAmount(Math.abs(balance))} owed` : formatAmount(balance),
    ]),
    last: ['Net worth', formatAmount(netWorth)],
  }),
}
