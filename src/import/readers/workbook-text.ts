/** The text of a number cell: no exponent, no noise of the calculation, no minus on zero. */
export function plainNumberText(number: number): string {
  if (!Number.isFinite(number)) return ''
  const rounded = Number(number.toPrecision(15))
  const text = String(rounded)
  if (Math.abs(rounded) >= 1e21 || /^-?\d+(?:\.\d{1,10})?$/.test(text)) return text
  return rounded
    .toFixed(10)
    .replace(/\.?0+$/, '')
    .replace(/^-0$/, '0')
}

/** One line of a table. Blanks at the ends of a cell are kept by quotes. */
export function csvLine(cells: readonly string[]): string {
  return cells.map((cell) => (needsQuotes.test(cell) ? `"${cell.replaceAll('"', '""')}"` : cell)).join(',')
}

const needsQuotes = /[",\r\n]|^\s|\s$/

/** A whole cell that reads as a date. */
export const dateCellPattern =
  /^(?:\d{4}-\d{2}-\d{2}|\d{1,2}[./-]\d{1,2}[./-]\d{2,4}|\d{4}[./]\d{1,2}[./]\d{1,2})$/

/** A whole cell that looks like an amount, with up to three characters of a currency on either side. */
export const moneyCellPattern = /^[-+(]?\s*[^\d\s]{0,3}\s*\d[\d.,'’ ]*\s*[^\d\s]{0,3}\)?$/

/** How many rows look like transactions: a date, and an amount beside it. */
export function countDatedAmountRows(rows: readonly (readonly string[])[]): number {
  return rows.filter(
    (row) => row.some(isDateCell) && row.some((cell) => !isDateCell(cell) && isMoneyCell(cell)),
  ).length
}

// Longer texts are neither, and are not worth a look.
const longestFigure = 40

/** Whether the cell reads as a date. */
export function isDateCell(text: string): boolean {
  return text.length <= 10 && dateCellPattern.test(text)
}

/** Whether the cell looks like an amount. A date does too. */
export function isMoneyCell(text: string): boolean {
  return text.length <= longestFigure && moneyCellPattern.test(text)
}
