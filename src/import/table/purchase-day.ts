import { type HeaderMeaning, headerSenses } from '../../budget/names/header-meanings.ts'
import { isDateLike } from './cell-dates.ts'
import { cellAt, mostly, sampleRows } from './column-cells.ts'

/** The columns that say when something was bought and when the bank booked it; -1 where a table has no such two. */
export function purchaseAndBooking(headers: readonly string[], rows: readonly string[][]): [number, number] {
  const columnCalled = (meaning: HeaderMeaning) =>
    headers.findIndex((header) =>
      headerSenses(header).some((sense) => sense.meaning === meaning && sense.extent === 'whole'),
    )
  const purchase = columnCalled('date')
  const booking = [columnCalled('booked'), columnCalled('value-date')].find((col) => col >= 0) ?? -1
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
