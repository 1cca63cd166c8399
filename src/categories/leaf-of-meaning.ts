import type { BankMeaning } from '../budget/names/bank-words.ts'
import { type BuiltInCategory, taxonomyParentOf } from '../budget/names/taxonomy.ts'

/** The category of rows that are this and name no shop; null where only the shop tells it. */
export function leafOfMeaning(meaning: BankMeaning | null): BuiltInCategory | null {
  return (meaning && leaves[meaning]) ?? null
}

const leaves: Partial<Record<BankMeaning, BuiltInCategory>> = {
  rent: 'Rent/Mortgage',
  cash: 'Withdrawal',
  'cash-in': 'Deposit',
  'own-account': 'Account Transfer',
  'top-up': 'Account Transfer',
  savings: 'Other Transfer',
  investment: 'Other Transfer',
  'card-bill': 'Credit Card Payment',
  'card-thanks': 'Credit Card Payment',
  wages: 'Wages',
  pension: 'Other Income',
  benefit: 'Other Income',
  state: 'Other Income',
  'interest-in': 'Interest & Dividends',
  dividend: 'Interest & Dividends',
  fee: 'Bank Fees',
  'interest-out': 'Bank Fees',
}

/** The same for money that was earned; null for any other. */
export function leafOfIncome(meaning: BankMeaning | null): BuiltInCategory | null {
  const leaf = leafOfMeaning(meaning)
  return taxonomyParentOf(leaf ?? '') === 'Income' ? leaf : null
}
