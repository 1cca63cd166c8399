import { filledCells, mostly, sampleRows } from './column-cells.ts'
import { headerHolds } from './fold-text.ts'
import { isTextAmongTexts } from './spare-columns.ts'

/** The columns that name who paid and who was paid. One of the two is always the person. */
export type PartyColumns = { payer: number; payee: number }

const payerWords = [
  ...['payer', 'payer name', 'sender', 'sender name', 'remitter', 'ordering party'],
  // German, Dutch, Nordic
  ...['zahlungspflichtiger', 'zahlungspflichtige', 'auftraggeber', 'absender', 'betaler', 'avsandare'],
  ...['avsender', 'afsender', 'maksaja'],
  // French, Spanish, Portuguese, Italian, Romanian, Polish, Czech
  ...['emetteur', "donneur d'ordre", 'ordenante', 'ordinante', 'ordonator', 'nadawca', 'platce'],
]

const payeeWords = [
  ...['payee', 'payee name', 'recipient', 'recipient name', 'beneficiary', 'beneficiary name'],
  ...['zahlungsempfanger', 'empfanger', 'begunstigter', 'begunstigte', 'begunstigde', 'ontvanger'],
  ...['mottagare', 'mottaker', 'modtager', 'saaja'],
  ...['beneficiaire', 'destinataire', 'beneficiario', 'destinatario', 'beneficiar', 'odbiorca', 'prijemce'],
]

/** Finds these two columns where a table fills both at once; null where each row names only the other side. */
export function partyColumns(headers: readonly string[], rows: readonly string[][]): PartyColumns | null {
  const sample = sampleRows(rows)
  const find = (words: readonly string[], others: readonly string[]) =>
    headers.findIndex(
      (header, col) =>
        headerHolds(header, words) &&
        !headerHolds(header, others) &&
        mostly(filledCells(sample, col), 0.5, isTextAmongTexts),
    )
  const payer = find(payerWords, payeeWords)
  const payee = find(payeeWords, payerWords)
  if (payer < 0 || payee < 0) return null
  const isFilled = (row: readonly string[]) => [payer, payee].every((col) => row[col]?.trim())
  return mostly(sample, 0.5, isFilled) ? { payer, payee } : null
}
