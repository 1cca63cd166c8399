/*
 * Checks which type and category a row gets when it is added by hand or filed afterwards, reading
 * it back from a fresh ledger each time.
 */
import { deepEqual } from 'node:assert/strict'
import { test } from 'node:test'
import { deleteCategory } from '../../src/budget/ledger/category-changes.ts'
import { categoryIdsByName } from '../../src/budget/ledger/category-list.ts'
import { getTransaction } from '../../src/budget/ledger/row-operations.ts'
import { addTransaction, editTransaction } from '../../src/categories/transaction-edits.ts'
import { openFreshLedger } from '../budget/fresh-ledger.ts'

openFreshLedger()
/**
 * Looks the name up at each call, since the second test deletes a category.
 */
const idOf = (name: string) => categoryIdsByName().get(name)!

test('a refund typed by hand is no income, nor is one that is filed later', () => {
  const refund = { date: '2026-09-05', name: 'MARKET', amount: 40, account: 'Everyday' }
  const typed = addTransaction({ ...refund, categoryId: idOf('Groceries') })
  const later = addTransaction(refund)
  const typeOf = (id: number) => getTransaction(id)?.type
  // Money that comes in under a spending category is a refund and so an expense. Without a
  // category the same 40 counts as income, until filing it under Clothing changes the type.
  deepEqual([typeOf(typed), typeOf(later)], ['expense', 'income'])
  editTransaction(later, { categoryId: idOf('Clothing') })
  deepEqual(typeOf(later), 'expense')
})

test('what is added without a category waits under Other, or where that has gone, and never without one', () => {
  const cash = { date: '2026-09-05', name: 'KIOSK', amount: -5, account: 'Cash', needsReview: true }
  const placeOf = (id: number) => getTransaction(id)?.category_id
  const other = idOf('Other')
  deepEqual(placeOf(addTransaction(cash)), other)
  // Reassigning names Groceries as the heir of Other, and the next row without a category has to
  // follow it there.
  deleteCategory(other, { reassignTo: idOf('Groceries') })
  deepEqual(placeOf(addTransaction(cash)), idOf('Groceries'))
})
