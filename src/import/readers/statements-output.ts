import { cardShop } from './card-shop.ts'
import type { FileFormat, ReaderOutput } from './reader-output.ts'
import { currencyWarnings, leftOutWarnings, pendingWarnings, unbalancedWarnings } from './reader-warnings.ts'
import { distinct, statementAccounts } from './statement-accounts.ts'
import { type StatementRow, statementCsv } from './statement-csv.ts'

/** One statement of a bank file, for one account. */
export type BankStatement = {
  /** Empty when the file does not name it, as is the currency. */
  account: string
  currency: string
  rows: Omit<StatementRow, 'account'>[]
}

/** What a reader met on its way, each as a number. */
type StatementFindings = {
  /** Statements whose balances do not add up. */
  unbalanced: number
  /** Transactions that could not be read. */
  unread: number
  /** Entries that the bank has not booked yet. */
  pending?: number
}

/** What a reader gives for a file of one or several statements, with the warnings that all such files share. */
export function statementsOutput(
  format: FileFormat,
  name: 'MT940' | 'CAMT' | 'Norma 43' | 'CODA',
  statements: readonly BankStatement[],
  { unbalanced, unread, pending = 0 }: StatementFindings,
): ReaderOutput {
  const { names, ...accounts } = statementAccounts(
    statements.map(({ account, currency, rows }) => ({ account, currency, entries: rows.length })),
  )
  const rows = statements.flatMap((statement, index) =>
    statement.rows.map((row) => ({
      ...row,
      merchant: row.merchant || cardShop(row.description),
      account: names[index],
    })),
  )
  // A file whose transactions were all left out does hold some.
  const isEmpty = rows.length + unread + pending === 0
  const missing = name === 'CAMT' && statements.length === 0 ? 'statement' : 'transactions, only balances'
  return {
    format,
    csv: statementCsv(rows),
    ...accounts,
    warnings: [
      ...(isEmpty ? [`This ${name} file holds no ${missing}.`] : []),
      ...pendingWarnings(pending),
      ...unbalancedWarnings(unbalanced, 'missing'),
      ...currencyWarnings(distinct(statements.map(({ currency }) => currency))),
      ...leftOutWarnings(unread, name, name === 'CAMT' ? 'entry' : 'line'),
    ],
  }
}

/** What a reader gives for a file that holds more than any bank writes. */
export function overfullOutput(format: FileFormat): ReaderOutput {
  const warning = 'This file holds more lines than Orvel can read. Export a shorter period from your bank.'
  return { format, csv: '', warnings: [warning] }
}
