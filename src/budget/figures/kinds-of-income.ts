import { namesBonus } from '../names/bonus-words.ts'
import { merchantText } from '../names/display-name.ts'
import { namesTax } from '../names/tax-words.ts'
import type { LedgerRow } from './ledger-rows.ts'

export function isPay({ category }: LedgerRow): boolean {
  return category?.name === 'Wages'
}

/** Pay that is no bonus. */
export function isSalary(row: LedgerRow): boolean {
  return isPay(row) && !isBonus(row)
}

/** Pay whose statement line says so. */
export function isBonus(row: LedgerRow): boolean {
  return isPay(row) && (namesBonus(row.name) || namesBonus(merchantText(row)))
}

export function isTaxRefund(row: LedgerRow): boolean {
  return row.amount > 0 && (namesTax(row.name) || namesTax(merchantText(row)))
}

/** What came in beside the pay. The tax office lies in the same category. */
export function isSideIncome(row: LedgerRow): boolean {
  return row.amount > 0 && row.category?.name === 'Other Income' && !isTaxRefund(row)
}
