import type { ImportOptions } from './import-records.ts'
import { readingTexts } from './reading-texts.ts'
import { analyseTable } from './table/analyse-table.ts'
import { readTable, tableSizeProblem } from './table/read-table.ts'
import { depositListMessage } from './table/summary-lines.ts'
import type { ColumnMapping, TableAnalysis, TableRead } from './table/table-records.ts'
import { isPendingList } from './unbooked-rows.ts'

/** A bank's table and how its rows are read. */
export type BankTable = { table: TableRead; headers: string[]; analysis: TableAnalysis }

/** Why nothing of a table can be read, whatever its columns; null when something can. */
export function unreadableTable(table: TableRead): string | null {
  if (table.rows.length < 2) return readingTexts().noRows
  return tableSizeProblem(table) ?? depositListMessage(table.rows[0])
}

/** Finds out how the rows of a table are read. The account is the one for rows that name none. */
export function analyseBankTable(table: TableRead, account: string, options: ImportOptions): BankTable {
  const headers = table.rows[0]
  const analysis = analyseTable(headers, table.rows, options, table.headerless, table.heading, account)
  const listsPending =
    analysis.mapping.pending < 0 && isPendingList(options.fileTitle, table.heading, options.sheetTitle)
  return { table, headers, analysis: { ...analysis, listsPending } }
}

/** Reads a text as a bank table; an error says why it is none. */
export function readBankTable(text: string, account: string, options: ImportOptions): BankTable {
  const table = readTable(text)
  const problem = unreadableTable(table)
  if (problem !== null) throw new Error(problem)
  return analyseBankTable(table, account, options)
}

/** What an import cannot do without and the table does not have. Its kind or its category can name a row, too. */
export function missingColumns(mapping: ColumnMapping): ('date' | 'description' | 'amount')[] {
  const { description, merchant, type, category, categoryGroup, amount, debit, credit } = mapping
  const has = {
    date: mapping.date >= 0,
    description: [description, merchant, type, category, categoryGroup].some((col) => col >= 0),
    amount: [amount, debit, credit].some((col) => col >= 0),
  }
  return (['date', 'description', 'amount'] as const).filter((field) => !has[field])
}
