import { decimalFromParts } from './statement-csv.ts'

/** What stands in a line from one column to another, both included and counted from 1. */
export function columns(line: string, first: number, last = first): string {
  return line.slice(first - 1, last)
}

/** An amount whose last digits are decimals, with its sign in a column of its own: "1" is a debit. */
export function fixedAmount(digits: string, length: number, decimals: number, sign: string): string | null {
  if (digits.length !== length || !/^\d+$/.test(digits)) return null
  return decimalFromParts(`${digits.slice(0, -decimals)}.${digits.slice(-decimals)}`, sign === '1')
}
