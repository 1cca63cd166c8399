import { equal } from 'node:assert/strict'
import { test } from 'node:test'
import { setAccount } from '../../../src/budget/ledger/accounts.ts'
import { categoryIdsByName } from '../../../src/budget/ledger/category-list.ts'
import { refiledRowType, rowTypeOf } from '../../../src/budget/ledger/row-type.ts'
import { openFreshLedger } from '../fresh-ledger.ts'

openFreshLedger()
const idOf = (name: string | null) => (name === null ? null : categoryIdsByName().get(name)!)

test('a new row is a transfer by its category, else it goes by its sign', () => {
  for (const [category, amount, type] of [
    ['Groceries', 20, 'income'],
    ['Groceries', -20, 'expense'],
    ['Groceries', 0, 'expense'],
    ['Credit Card Payment', -500, 'transfer'],
    ['Car Payment', -500, 'expense'],
    ['Deposit', 50, 'transfer'],
    ['Transfers', -50, 'transfer'],
    [null, 50, 'income'],
  ] as const) {
    equal(rowTypeOf(idOf(category), amount), type, `${category} ${amount}`)
  }
  equal(rowTypeOf(999_999, -1), 'expense')
})

test('a refund stays an expense wherever money is spent; every other filed row takes the type of a new one', () => {
  setAccount('Card', 'credit', 0)
  for (const [type, amount, category, refiled, account = 'Checking'] of [
    ['expense', 20, 'Groceries', 'expense'],
    ['expense', 20, 'Car Payment', 'expense'],
    ['expense', 20, 'Wages', 'income'],
    ['expense', 20, 'Deposit', 'transfer'],
    ['expense', 20, 'Credit Card Payment', 'transfer'],
    ['transfer', -20, 'Fast Food', 'expense'],
    ['transfer', 20, 'Fast Food', 'income'],
    ['transfer', 20, 'Fast Food', 'expense', 'Card'],
    ['transfer', 20, 'Wages', 'income', 'Card'],
    ['income', 20, 'Fast Food', 'income'],
    ['transfer', -20, null, 'transfer'],
  ] as const) {
    equal(
      refiledRowType({ type, amount, account }, idOf(category)),
      refiled,
      `${type} ${amount} to ${category}`,
    )
  }
})
