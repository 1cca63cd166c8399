import { calendarDate } from '../../bridge/days.ts'
import { decimalFromParts, turnedRound } from './statement-amounts.ts'

/** What stands in a line from one column to another, both included and counted from 1. */
export function columns(line: string, first: number, last = first): string {
  return line.slice(first - 1, last)
}

/** The day in six columns, which begin with the day or with the year; null for any other text. */
export function dayIn(line: string, first: number, beginsWithDay: boolean): string | null {
  const parts = /^(\d\d)(\d\d)(\d\d)$/
    .exec(columns(line, first, first + 5))
    ?.slice(1)
    .map(Number)
  if (!parts) return null
  const [year, month, day] = beginsWithDay ? parts.reverse() : parts
  return calendarDate(2000 + year, month, day)
}

/** The amount in these columns, its last digits decimals; null unless digits fill them all. */
export function amountIn(line: string, first: number, last: number, decimals: number): string | null {
  const digits = columns(line, first, last)
  if (digits.length <= last - first || !/^\d+$/.test(digits)) return null
  return decimalFromParts(`${digits.slice(0, -decimals)}.${digits.slice(-decimals)}`, false)
}

/** The amount in these columns, the first of which tells its direction: "1" is money out. */
export function signedAmountIn(line: string, first: number, last: number, decimals: number): string | null {
  const amount = amountIn(line, first + 1, last, decimals)
  return amount && columns(line, first) === '1' ? turnedRound(amount) : amount
}
