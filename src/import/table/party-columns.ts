import { type HeaderMeaning, headerSays } from '../../budget/names/header-meanings.ts'
import { cellAt, filledCells, mostly, sampleRows } from './column-cells.ts'
import { normalizeHeader } from './fold-text.ts'
import { isTextAmongTexts } from './spare-columns.ts'

/** The columns that name who paid and who was paid. One of the two is always the person. */
export type PartyColumns = {
  payer: number
  payee: number
  /** How the person is written, where the table tells. Who asks for money can stand where payers do. */
  person: string | null
}

/** Finds these two columns where a table fills both at once; null where each row names only the other side. */
export function partyColumns(headers: readonly string[], rows: readonly string[][]): PartyColumns | null {
  const sample = sampleRows(rows)
  const find = (side: HeaderMeaning, other: HeaderMeaning, bare: string) =>
    headers.findIndex(
      (header, col) =>
        ((headerSays(header, side) && !headerSays(header, other)) || normalizeHeader(header) === bare) &&
        mostly(filledCells(sample, col), 0.5, isTextAmongTexts),
    )
  const payer = find('payer', 'payee', 'from')
  const payee = find('payee', 'payer', 'to')
  if (payer < 0 || payee < 0) return null
  // Balances, and moves between accounts of the person, name nobody.
  const named = sample.filter((row) => cellAt(row, payer) !== '' || cellAt(row, payee) !== '')
  const namesBoth = (row: readonly string[]) => cellAt(row, payer) !== '' && cellAt(row, payee) !== ''
  if (!mostly(named, 0.5, namesBoth)) return null
  return { payer, payee, person: personIn(named.filter(namesBoth), payer, payee) }
}

/** The name that stands in most rows, on one side here and on the other there. */
function personIn(rows: readonly string[][], payer: number, payee: number): string | null {
  const payees = new Set(filledCells(rows, payee))
  const names = new Set(filledCells(rows, payer)).intersection(payees)
  const isIn = (name: string) => (row: readonly string[]) =>
    cellAt(row, payer) === name || cellAt(row, payee) === name
  return [...names].find((name) => mostly(rows, 0.7, isIn(name))) ?? null
}
