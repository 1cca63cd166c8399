import { cardShop } from './card-shop.ts'
import type { FileFormat, ReaderOutput } from './reader-output.ts'
import { type StatementRow, statementCsv } from './statement-csv.ts'

/** One statement of a bank file, for one account. */
export type BankStatement = {
  /** Empty when the file does not name it, as is the currency. */
  account: string
  currency: string
  rows: Omit<StatementRow, 'account'>[]
}

/** What a reader met on its way, each as a number. */
export type StatementFindings = {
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
  findings: StatementFindings,
): ReaderOutput {
  const accounts = distinct(statements.map((statement) => statement.account))
  const currencies = distinct(statements.map((statement) => statement.currency))
  const rows = statements.flatMap((statement) =>
    statement.rows.map((row) => ({
      ...row,
      // A row without any text would be left out of the import.
      description: row.description || 'Transaction',
      merchant: row.merchant || cardShop(row.description),
      account: accounts.length > 1 ? statement.account : '',
    })),
  )
  const { unbalanced, unread, pending = 0 } = findings
  const warnings: string[] = []
  // A file whose transactions were all left out does hold some.
  if (rows.length + unread + pending === 0) {
    const missing = name === 'CAMT' && statements.length === 0 ? 'statement' : 'transactions, only balances'
    warnings.push(`This ${name} file holds no ${missing}.`)
  }
  if (pending === 1) {
    warnings.push(
      '1 pending entry is left out: it is not booked yet, and the next statement carries it once booked.',
    )
  } else if (pending > 1) {
    warnings.push(
      `${pending} pending entries are left out: they are not booked yet, and the next statement carries them once booked.`,
    )
  }
  if (unbalanced > 0) {
    const whose = unbalanced === 1 ? "One statement's" : `${unbalanced} statements'`
    warnings.push(
      `${whose} balances do not add up (opening balance plus the transactions is not the closing balance), so a transaction may be missing from the file. The rows are imported as written.`,
    )
  }
  if (currencies.length > 1) {
    warnings.push(
      `This file holds statements in ${currencies.join(' and ')}. Nothing is converted: the figures land as they are.`,
    )
  }
  if (unread > 0) {
    const [one, several] = name === 'CAMT' ? ['entry', 'entries'] : ['line', 'lines']
    const left = unread === 1 ? `${one} was left out because it` : `${several} were left out because they`
    warnings.push(`${unread} ${name} ${left} could not be read.`)
  }
  return {
    format,
    csv: statementCsv(rows),
    warnings,
    ...(accounts.length > 0 && { account: accounts[0] }),
    ...(currencies.length > 0 && { currency: currencies[0] }),
  }
}

/** What a reader gives for a file that holds more than any bank writes. */
export function overfullOutput(format: FileFormat): ReaderOutput {
  const warning = 'This file holds more lines than Orvel can read. Export a shorter period from your bank.'
  return { format, csv: '', warnings: [warning] }
}

function distinct(texts: readonly string[]): string[] {
  return [...new Set(texts)].filter((text) => text !== '')
}
