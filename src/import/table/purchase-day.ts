import { answersByText } from '../../budget/names/answers-by-text.ts'
import { bankPhrases } from '../../budget/names/bank-words.ts'
import { isDateLike } from './cell-dates.ts'
import { cellAt, mostly, sampleRows } from './column-cells.ts'
import { normalizeHeader } from './fold-text.ts'

/** The columns that say when something was bought and when the bank booked it; -1 where a table has no such two. */
export function purchaseAndBooking(headers: readonly string[], rows: readonly string[][]): [number, number] {
  const columnCalled = (meaning: string) =>
    headers.findIndex((header) => namesOf(meaning).has(normalizeHeader(header)))
  const purchase = columnCalled('h-date')
  const booking = [columnCalled('h-booked'), columnCalled('h-value-date')].find((col) => col >= 0) ?? -1
  // Some cards leave it out but for purchases abroad.
  const isFilled = mostly(sampleRows(rows), 0.5, (row) => isDateLike(cellAt(row, purchase)))
  // One day for all purchases is that of the card's bill.
  const bookingDays = new Set(
    sampleRows(rows)
      .map((row) => cellAt(row, booking))
      .filter(isDateLike),
  )
  const isBooking = booking >= 0 && booking !== purchase && (bookingDays.size > 1 || rows.length < 4)
  return isBooking && isFilled ? [purchase, booking] : [-1, -1]
}

const namesOf = answersByText((meaning) => new Set(bankPhrases(meaning).map(normalizeHeader)))
