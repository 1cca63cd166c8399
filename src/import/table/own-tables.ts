import { filedStatementHeader, statementHeader } from '../readers/statement-csv.ts'

/** The first line of the table in which bank sync hands over its rows. */
export const syncHeader =
  'Date,Description,Merchant,Amount,Account,Pending,Source Ref,Plaid Category,Plaid Detail'

/** The same with the merchants that the bank's service knows by a key. */
export const syncEntityHeader = syncHeader.replace('Pending,', 'Pending,Plaid Entity,')

const ownHeaders = new Set([statementHeader, filedStatementHeader, syncHeader, syncEntityHeader])

/**
 * Whether a text begins with the header of a table that the application wrote itself. Such a table has commas, its
 * header in the first line and a decimal point: nothing of that is guessed from what stands in it.
 */
export function isOwnTable(text: string): boolean {
  const end = text.indexOf('\n')
  return ownHeaders.has(end < 0 ? text : text.slice(0, end))
}
