import { cellAt, filledCells, mostly, sampleRows } from './column-cells.ts'
import { headerHolds, normalizeHeader } from './fold-text.ts'
import { isTextAmongTexts } from './spare-columns.ts'

/** The columns that name who paid and who was paid. One of the two is always the person. */
export type PartyColumns = {
  payer: number
  payee: number
  /** How the person is written, where the table tells. Who asks for money can stand where payers do. */
  person: string | null
}

const payerWords = [
  ...['payer', 'payer name', 'sender', 'sender name', 'remitter', 'ordering party', 'source name'],
  // German, Dutch, Nordic
  ...['zahlungspflichtiger', 'zahlungspflichtige', 'auftraggeber', 'absender', 'betaler', 'avsandare'],
  ...['avsender', 'afsender', 'maksaja'],
  // French, Spanish, Portuguese, Italian, Romanian, Polish, Czech
  ...['emetteur', "donneur d'ordre", 'ordenante', 'ordinante', 'ordonator', 'nadawca', 'platce'],
]

const payeeWords = [
  ...['payee', 'payee name', 'recipient', 'recipient name', 'beneficiary', 'beneficiary name', 'target name'],
  ...['zahlungsempfanger', 'empfanger', 'begunstigter', 'begunstigte', 'begunstigde', 'ontvanger'],
  ...['mottagare', 'mottaker', 'modtager', 'saaja'],
  ...['beneficiaire', 'destinataire', 'beneficiario', 'destinatario', 'beneficiar', 'odbiorca', 'prijemce'],
]

/** Finds these two columns where a table fills both at once; null where each row names only the other side. */
export function partyColumns(headers: readonly string[], rows: readonly string[][]): PartyColumns | null {
  const sample = sampleRows(rows)
  const find = (words: readonly string[], others: readonly string[], bare: string) =>
    headers.findIndex(
      (header, col) =>
        ((headerHolds(header, words) && !headerHolds(header, others)) || normalizeHeader(header) === bare) &&
        mostly(filledCells(sample, col), 0.5, isTextAmongTexts),
    )
  const payer = find(payerWords, payeeWords, 'from')
  const payee = find(payeeWords, payerWords, 'to')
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
