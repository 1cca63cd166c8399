import { isDay, isMonth } from '../bridge/days.ts'
import type { TransactionChanges } from '../budget/ledger/transaction-changes.ts'

// The database keeps any text where a number or a day belongs, and every sum over it is wrong from then on. Missing
// values are left to it: it refuses them where they are needed.

type Test = (value: unknown) => boolean

const isText: Test = (value) => typeof value === 'string'
const isFlag: Test = (value) => typeof value === 'boolean'

const fieldTests: Record<keyof TransactionChanges, Test> = {
  date: isDay,
  name: isText,
  merchant: isText,
  amount: Number.isFinite,
  categoryId: Number.isInteger,
  account: isText,
  notes: isText,
  pending: isFlag,
  isDeleted: isFlag,
  isInternal: isFlag,
  type: (value) => ['expense', 'income', 'transfer'].includes(value as string),
  needsReview: isFlag,
  tags: (value) => isText(value) || (Array.isArray(value) && value.every(isText)),
}

/** Refuses a transaction's fields when one of them holds what it cannot hold. */
export function checkTransactionFields(fields: TransactionChanges): void {
  for (const [field, test] of Object.entries(fieldTests)) {
    const value = fields[field as keyof TransactionChanges] ?? null
    if (value === null || test(value)) continue
    throw new Error(`A transaction cannot have ${JSON.stringify(value)} as its ${field}.`)
  }
  checkNumbers(fields.amount)
}

/** More money than this loses its cents, and in the end its value: rounding can make it endless. */
const largestNumber = 1e13

/** Refuses what is there and is no number, or too large a one to be money. */
export function checkNumbers(...values: unknown[]): void {
  for (const value of values) {
    if (value === undefined || value === null) continue
    if (!Number.isFinite(value)) throw new Error(`${JSON.stringify(value)} is not a number.`)
    if (Math.abs(value as number) > largestNumber) throw new Error('That amount is too large.')
  }
}

/** Refuses what does not name months. A plan under any other name would never be found again. */
export function checkMonths(...months: unknown[]): void {
  for (const month of months) {
    if (!isMonth(month)) throw new Error(`${JSON.stringify(month)} is not a month.`)
  }
}

/** Refuses what does not name rows. */
export function checkIds(ids: unknown): void {
  if (Array.isArray(ids) && ids.every(Number.isInteger)) return
  throw new Error(`${JSON.stringify(ids)} is not a list of ids.`)
}

/** Refuses what does not name accounts. One without a name could take every row out of the sums. */
export function checkAccountNames(names: unknown): void {
  if (!Array.isArray(names)) throw new Error(`${JSON.stringify(names)} is not a list.`)
  if (names.every((name) => typeof name === 'string' && name.trim() !== '')) return
  throw new Error('An account needs a name.')
}

/** Refuses what cannot be the code of a currency. */
export function checkCurrency(code: unknown): void {
  if (typeof code === 'string' && /^[a-z]{3}$/i.test(code)) return
  throw new Error(`${JSON.stringify(code)} is not the code of a currency.`)
}
