import type { ImportRow } from './import-records.ts'

/** The text by which words tell a row. A payee that the line names is not said twice, which would hide the line's columns. */
export function wordsOf({ merchant, name }: Pick<ImportRow, 'merchant' | 'name'>): string {
  const text = /0[.,]00/.test(name) ? name.replace(freeOfCharge, ' ') : name
  return name.includes(merchant) ? text : `${merchant} ${text}`
}

/** Some banks print each fee, also where there was none. */
const freeOfCharge = /(?<!\p{L})(?:\p{L}+:? ){1,2}0[.,]00(?!\d)/gu
