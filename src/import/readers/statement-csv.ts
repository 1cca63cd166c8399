import { foldSpaces } from './statement-text.ts'

/** One transaction as a statement tells it. */
export type StatementRow = {
  /** YYYY-MM-DD. */
  date: string
  description: string
  /** The other party, where the format names it. */
  merchant: string
  /** Decimal text with a point, "-" for money out. */
  amount: string
  /** Empty when the file holds one account. */
  account: string
  /** The bank's own name for the transaction. */
  sourceRef: string
  /** What the person filed it under in another money program, and wrote beside it. */
  category?: string
  notes?: string
}

/** The first line of the table that every statement reader writes. */
export const statementHeader = 'Date,Description,Merchant,Amount,Account,Source Ref'
/** The same where a person has gone through the rows before. */
export const filedStatementHeader = `${statementHeader},Category,Notes`

/**
 * The table of a statement, its texts brought onto one line. A reference that stands on several rows names none of
 * them and is left out.
 */
export function statementCsv(rows: readonly StatementRow[]): string {
  const uses = new Map<string, number>()
  for (const { sourceRef } of rows) uses.set(sourceRef, (uses.get(sourceRef) ?? 0) + 1)
  return writtenRowsCsv(
    rows.map((row) => ({
      date: row.date,
      description: foldSpaces(row.description),
      merchant: foldSpaces(row.merchant),
      amount: row.amount,
      account: foldSpaces(row.account),
      sourceRef: uses.get(row.sourceRef) === 1 ? foldSpaces(row.sourceRef) : '',
    })),
  )
}

/** The table of a statement whose texts and references stay as the file writes them. */
export function writtenRowsCsv(rows: readonly StatementRow[]): string {
  const areFiled = rows.some((row) => row.category || row.notes)
  const lines = rows.map((row) =>
    [
      row.date,
      // A row without any text would be left out of the import.
      row.description || 'Transaction',
      row.merchant,
      row.amount,
      row.account,
      row.sourceRef,
      ...(areFiled ? [row.category ?? '', row.notes ?? ''] : []),
    ]
      .map(csvCell)
      .join(','),
  )
  return [areFiled ? filedStatementHeader : statementHeader, ...lines, ''].join('\n')
}

/** One field of a row, its text kept as it is. */
export function csvCell(text: string): string {
  return /[",\r\n]/.test(text) ? `"${text.replaceAll('"', '""')}"` : text
}
