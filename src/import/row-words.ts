import type { ImportRow } from './import-records.ts'

/** The text by which words tell a row. */
export function wordsOf({ merchant, name }: Pick<ImportRow, 'merchant' | 'name'>): string {
  const text = name.replace(freeOfCharge, ' ')
  return merchant === name ? text : `${merchant} ${text}`
}

/** Some banks print each fee, also where there was none. */
const freeOfCharge = /(?<!\p{L})(?:\p{L}+:? ){1,2}0[.,]00(?!\d)/gu
