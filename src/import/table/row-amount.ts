import { isWrittenSigned, parseAmount } from './cell-amounts.ts'
import { cellAt } from './column-cells.ts'
import { flagDirection } from './sign-flags.ts'
import type { TableAnalysis } from './table-records.ts'

/** The amount of a row, negative for money out, and the text it was read from. */
type RowAmount = { amount: number | null; text: string }

/** What a row moves, by the columns and the way of writing signs that were found for its table. */
export function readRowAmount(row: readonly string[], analysis: TableAnalysis): RowAmount {
  const { mapping, fee, decimal } = analysis
  const read = mapping.amount >= 0 ? oneColumnAmount(row, analysis) : twoColumnAmount(row, analysis)
  if (fee === null || read.amount === null) return read
  const paid = parseAmount(cellAt(row, fee.col), decimal) ?? 0
  return { ...read, amount: read.amount + fee.sign * paid }
}

function oneColumnAmount(row: readonly string[], analysis: TableAnalysis): RowAmount {
  const { mapping, currencyCols, decimal, flag, cardSigned, outRows } = analysis
  const filled = currencyCols.find(({ col }) => cellAt(row, col) !== '')
  const text = cellAt(row, filled?.col ?? mapping.amount)
  const amount = parseAmount(text, decimal)
  if (amount === null) return { amount, text }
  if (flag.col >= 0 && (flag.overridesSign || !isWrittenSigned(text))) {
    const direction = flagDirection(cellAt(row, flag.col)) ?? flag.unmarked
    if (direction !== null)
      return { amount: direction === 'out' ? -Math.abs(amount) : Math.abs(amount), text }
  }
  return { amount: cardSigned || outRows?.has(row) ? -amount : amount, text }
}

function twoColumnAmount(row: readonly string[], analysis: TableAnalysis): RowAmount {
  const { mapping, decimal, loneSigned, sideSigns } = analysis
  const [debitText, creditText] = [cellAt(row, mapping.debit), cellAt(row, mapping.credit)]
  const text = debitText || creditText
  // Of a table without any column of money, no row has an amount.
  if (mapping.debit < 0 && mapping.credit < 0) return { amount: null, text }
  const debit = sideAmount(debitText, decimal)
  if (debit === null) return { amount: null, text: debitText }
  const credit = sideAmount(creditText, decimal)
  if (credit === null) return { amount: null, text: creditText }

  // A debit and a credit on one row leave their difference.
  if (loneSigned === null) return { amount: sideSigns.credit * credit - sideSigns.debit * debit, text }
  const amount = debit + credit
  return { amount: loneSigned === 'negate' ? -amount : amount, text }
}

/** The amount on one side; 0 where it is blank, or filled with a dash as many banks do. */
function sideAmount(text: string, decimal: TableAnalysis['decimal']): number | null {
  if (text === '') return 0
  return parseAmount(text, decimal) ?? (/[\p{L}\p{N}]/u.test(text) ? null : 0)
}
