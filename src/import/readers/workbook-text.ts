/** One line of a table. Blanks at the ends of a cell are kept by quotes. */
export function csvLine(cells: readonly string[]): string {
  return cells.map((cell) => (needsQuotes.test(cell) ? `"${cell.replaceAll('"', '""')}"` : cell)).join(',')
}

const needsQuotes = /[",\r\n]|^\s|\s$/

/** How many rows look like transactions: a date, and an amount beside it. */
export function countDatedAmountRows(rows: readonly (readonly string[])[]): number {
  return rows.filter(
    (row) => row.some(isDateCell) && row.some((cell) => !isDateCell(cell) && isMoneyCell(cell)),
  ).length
}

/** Whether the whole cell reads as a date. */
export function isDateCell(text: string): boolean {
  return text.length <= 10 && dateCellPattern.test(text)
}

const dateCellPattern = /^(?:\d{4}-\d{2}-\d{2}|\d{1,2}[./-]\d{1,2}[./-]\d{2,4}|\d{4}[./]\d{1,2}[./]\d{1,2})$/

/** Whether the whole cell looks like an amount, with up to three characters of a currency on either side. A date does too. */
export function isMoneyCell(text: string): boolean {
  // Longer texts are none, and are not worth a look.
  return text.length <= 40 && moneyCellPattern.test(text)
}

const moneyCellPattern = /^[-+(]?\s*[^\d\s]{0,3}\s*\d[\d.,'’ ]*\s*[^\d\s]{0,3}\)?$/
