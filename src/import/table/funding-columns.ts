import { normalizeHeader } from './fold-text.ts'

/** The columns in which a wallet says from which account it took the money for a payment, and where it sent some. */
export type FundingColumns = { source: number; destination: number }

const sourceHeaders = ['funding source', 'funding account', 'funding method', 'source of funds', 'funded by']
const destinationHeaders = ['destination', 'destination account', 'funding destination']

/** Finds these columns; null in any other table than that of a wallet. */
export function fundingColumns(headers: readonly string[]): FundingColumns | null {
  const find = (words: readonly string[]) =>
    headers.findIndex((header) => words.includes(normalizeHeader(header)))
  const source = find(sourceHeaders)
  return source < 0 ? null : { source, destination: find(destinationHeaders) }
}
