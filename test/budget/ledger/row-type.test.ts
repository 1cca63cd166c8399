/*
 * Runs a table of cases through the two steps that decide what a re-filed row counts as. The first
 * gives the type to store from the row and its new category, and the second reads that type
 * together with the category. Only the final outcome is compared, so the stored type may differ
 * from it.
 */
import { equal } from 'node:assert/strict'
import { test } from 'node:test'
import { setAccount } from '../../../src/budget/ledger/accounts.ts'
import { createCategory, updateCategory } from '../../../src/budget/ledger/category-changes.ts'
import { categoriesById, categoryIdsByName } from '../../../src/budget/ledger/category-list.ts'
import { countedType, refiledRowType } from '../../../src/budget/ledger/row-type.ts'
import { openFreshLedger } from '../fresh-ledger.ts'

openFreshLedger()

test('money in is a refund where money is only spent; people file what they earn in other places', () => {
  // A credit account changes the outcome: 20 moved into 'Side gigs' there is a refund and counts
  // as expense, while income of 20 on Checking stays income.
  setAccount('Card', 'credit', 0)
  const { id: parentId } = createCategory({ name: 'Side gigs' })
  // Clothing stays a place for spending even under an own group, and Tools, an own category,
  // behaves like the Shopping group it sits in.
  updateCategory(categoryIdsByName().get('Clothing')!, { parentId })
  createCategory({ name: 'Tools', parentId: categoryIdsByName().get('Shopping') })
  for (const [type, amount, category, refiled, account = 'Checking'] of [
    ['income', 20, 'Fast Food', 'expense'],
    ['transfer', 20, 'Fast Food', 'expense'],
    ['income', 20, 'Tools', 'expense'],
    ['income', 20, 'Clothing', 'expense'],
    ['income', 20, 'Car Payment', 'expense'],
    ['expense', 20, 'Wages', 'income'],
    ['income', 20, 'Other Investments', 'income'],
    ['income', 20, 'Other', 'income'],
    ['income', 20, 'Side gigs', 'income'],
    ['expense', 20, 'Side gigs', 'expense'],
    ['transfer', 20, 'Side gigs', 'expense', 'Card'],
    ['transfer', 20, 'Wages', 'income', 'Card'],
    ['expense', -20, 'Wages', 'income'],
    ['expense', 20, 'Deposit', 'transfer'],
    ['expense', 20, 'Credit Card Payment', 'transfer'],
    ['expense', -500, 'Credit Card Payment', 'transfer'],
    ['transfer', -20, 'Fast Food', 'expense'],
    ['transfer', -500, 'Car Payment', 'expense'],
    ['transfer', -20, null, 'transfer'],
  ] as const) {
    // A null category passes through as null, and the lookup of id 0 below then finds no category.
    const categoryId = category && categoryIdsByName().get(category)!
    const stored = refiledRowType({ type, amount, account }, categoryId)
    equal(
      countedType({ type: stored, amount }, categoriesById().get(categoryId ?? 0)),
      refiled,
      `${type} ${amount} to ${category} on ${account}`,
    )
  }
})
