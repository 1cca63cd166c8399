import { isWrittenSigned, parseAmount } from './table/cell-amounts.ts'
import { cellAt } from './table/column-cells.ts'
import { flagDirection } from './table/sign-flags.ts'
import type { TableAnalysis } from './table/table-records.ts'

/** The amount of a row, negative for money out, and the text it was read from. */
export type RowAmount = { amount: number | null; text: string }

/** What a row moves, by the columns and the way of writing signs that were found for its table. */
export function readRowAmount(row: readonly string[], analysis: TableAnalysis): RowAmount {
  return analysis.mapping.amount >= 0 ? oneColumnAmount(row, analysis) : twoColumnAmount(row, analysis)
}

function oneColumnAmount(row: readonly string[], analysis: TableAnalysis): RowAmount {
  const { mapping, currencyCols, decimal, flag, cardSigned } = analysis
  const ofCurrency = currencyCols.map(({ col }) => cellAt(row, col)).find((cell) => cell !== '')
  const text = ofCurrency ?? cellAt(row, mapping.amount)
  const amount = parseAmount(text, decimal)
  if (amount === null) return { amount, text }
  if (flag.col >= 0 && (flag.overridesSign || !isWrittenSigned(text))) {
    const direction = flagDirection(cellAt(row, flag.col)) ?? flag.unmarked
    if (direction !== null)
      return { amount: direction === 'out' ? -Math.abs(amount) : Math.abs(amount), text }
  }
  return { amount: cardSigned ? -amount : amount, text }
}

function twoColumnAmount(row: readonly string[], { mapping, decimal, loneSigned }: TableAnalysis): RowAmount {
  const texts = [cellAt(row, mapping.debit), cellAt(row, mapping.credit)]
  const [debit, credit] = texts.map((text) => (text === '' ? 0 : parseAmount(text, decimal)))
  if (debit === null) return { amount: null, text: texts[0] }
  if (credit === null) return { amount: null, text: texts[1] }

  const text = texts[0] || texts[1]
  // A debit and a credit on one row leave their difference.
  if (loneSigned === null) return { amount: Math.abs(credit) - Math.abs(debit), text }
  return { amount: credit || (loneSigned === 'negate' ? -debit : debit), text }
}
