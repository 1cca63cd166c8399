import type { ImportRow } from './import-records.ts'

/** The text by which words tell a row. */
export function wordsOf({ merchant, name }: Pick<ImportRow, 'merchant' | 'name'>): string {
  return merchant === name ? name : `${merchant} ${name}`
}

/** How much of a text is searched for words. A statement line is far shorter; a hostile one costs no more than this. */
export const longestText = 500
