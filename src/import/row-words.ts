import type { ImportRow } from './import-records.ts'

/** The text by which words tell a row. */
export function wordsOf({ merchant, name }: Pick<ImportRow, 'merchant' | 'name'>): string {
  return merchant === name ? name : `${merchant} ${name}`
}
