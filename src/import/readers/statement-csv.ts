import { daysInMonth } from '../../budget/money/days.ts'
import { foldSpaces } from './statement-text.ts'

/** One transaction as a statement tells it. */
export type StatementRow = {
  /** YYYY-MM-DD. */
  date: string
  description: string
  /** The other party, where the format names it. */
  merchant: string
  /** Decimal text with a point, "-" for money out. */
  amount: string
  /** Empty when the file holds one account. */
  account: string
  /** The bank's own name for the transaction. */
  sourceRef: string
}

/** The first line of the table that every statement reader writes. */
export const statementHeader = 'Date,Description,Merchant,Amount,Account,Source Ref'

/**
 * The table of a statement, its texts brought onto one line. A reference that stands on several rows names none of
 * them and is left out.
 */
export function statementCsv(rows: readonly StatementRow[]): string {
  const uses = new Map<string, number>()
  for (const { sourceRef } of rows) uses.set(sourceRef, (uses.get(sourceRef) ?? 0) + 1)
  const lines = rows.map((row) =>
    [
      row.date,
      foldedCell(row.description),
      foldedCell(row.merchant),
      row.amount,
      foldedCell(row.account),
      uses.get(row.sourceRef) === 1 ? foldedCell(row.sourceRef) : '',
    ].join(','),
  )
  return [statementHeader, ...lines, ''].join('\n')
}

function foldedCell(text: string): string {
  return csvCell(foldSpaces(text))
}

/** One field of a row, its text kept as it is. */
export function csvCell(text: string): string {
  return /[",\r\n]/.test(text) ? `"${text.replaceAll('"', '""')}"` : text
}

/** The amount of a format that leaves the decimal mark open, as text with a point; null when it is none. */
export function normalizeAmount(text: string): string | null {
  let number = text.replace(/\s/g, '')
  if (/^[+-]?\d+,\d+$/.test(number)) number = number.replace(',', '.')
  else if (/^[+-]?\d{1,3}(\.\d{3})+,\d+$/.test(number)) number = number.replaceAll('.', '').replace(',', '.')
  else if (/^[+-]?\d{1,3}(,\d{3})+(\.\d+)?$/.test(number)) number = number.replaceAll(',', '')

  const parts = /^(?:\+|(-))?(\d*)(?:\.(\d*))?$/.exec(number)
  if (!parts) return null
  const [, minus, whole, decimals = ''] = parts
  if (whole === '' && decimals === '') return null
  // Three decimals would be read as a group of thousands later on.
  const fraction = decimals.length === 3 ? `${decimals}0` : decimals.padEnd(2, '0')
  return signed(whole, fraction, minus === '-')
}

/** The amount of a format that writes its sign apart, exactly as many decimals as count; null when it is none. */
export function decimalFromParts(digits: string, negative: boolean): string | null {
  const parts = /^(\d*)(?:[.,](\d*))?$/.exec(digits)
  if (!parts) return null
  const [, whole, decimals = ''] = parts
  if (whole === '' && decimals === '') return null
  const fraction = decimals.replace(/0+$/, '').padEnd(2, '0')
  return signed(whole, fraction, negative)
}

/** An amount whose last digits are decimals, with its sign in a column of its own: "1" is a debit. */
export function fixedAmount(digits: string, length: number, decimals: number, sign: string): string | null {
  if (digits.length !== length || !/^\d+$/.test(digits)) return null
  return decimalFromParts(`${digits.slice(0, -decimals)}.${digits.slice(-decimals)}`, sign === '1')
}

function signed(whole: string, fraction: string, negative: boolean): string {
  const number = `${whole.replace(/^0+(?=\d)/, '') || '0'}.${fraction}`
  return negative && /[1-9]/.test(number) ? `-${number}` : number
}

/** The day as YYYY-MM-DD, or null when there is no such day. */
export function calendarDate(year: number, month: number, day: number): string | null {
  if (![year, month, day].every(Number.isInteger) || year < 0 || month < 1 || month > 12) return null
  const monthText = `${String(year).padStart(4, '0')}-${String(month).padStart(2, '0')}`
  if (day < 1 || day > daysInMonth(monthText)) return null
  return `${monthText}-${String(day).padStart(2, '0')}`
}
