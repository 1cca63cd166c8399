/*
 * Checks how a row from a bank feed gets its category out of a primary code, a detailed code, its
 * text and the set of categories the ledger has. The first test makes sure that the lookup tables
 * name existing categories. The second runs leafForFeedCategory over cases where codes and text
 * agree, contradict each other or are missing, and where the wanted category is gone from the
 * ledger.
 */
import { equal } from 'node:assert/strict'
import test from 'node:test'
import { taxonomy } from '../../src/budget/names/taxonomy.ts'
import { categoryKeywordTable } from '../../src/categories/category-keywords.ts'
import {
  feedDetailedLeaves,
  feedPrimaryGroups,
  leafForFeedCategory,
} from '../../src/categories/feed-categories.ts'

const builtIn = new Set(taxonomy.map((entry) => entry.name))

test('every code and word leads to a category that exists', () => {
  const names = [
    ...feedPrimaryGroups.values(),
    ...feedDetailedLeaves.values(),
    ...categoryKeywordTable.map(([category]) => category),
  ]
  for (const name of names) equal(builtIn.has(name), true, name)
})

test('a feed row is filed by its surest code, on a category that the ledger has', () => {
  // Gives a new set and leaves builtIn as it is, so one case cannot take a category away from the
  // next.
  const without = (...names: string[]) => new Set(Array.from(builtIn).filter((name) => !names.includes(name)))
  // With "Coffee Shops" gone, the coffee code falls back to "Other Food & Dining", and with that
  // gone to the group "Food & Dining". A known code such as OTHER beats the text NETFLIX, while
  // the unknown NEW_CODE lets the text decide. An empty set still gives "Other".
  for (const [primary, detailed, text, known, category] of [
    ['FOOD_AND_DRINK', 'FOOD_AND_DRINK_COFFEE', '', builtIn, 'Coffee Shops'],
    ['FOOD_AND_DRINK', 'FOOD_AND_DRINK_COFFEE', '', without('Coffee Shops'), 'Other Food & Dining'],
    ['FOOD_AND_DRINK', null, '', without('Other Food & Dining'), 'Food & Dining'],
    ['LOAN_PAYMENTS', null, '', builtIn, 'Other Debt Payment'],
    ['LOAN_PAYMENTS', null, 'AMEX EPAYMENT ACH PMT', builtIn, 'Credit Card Payment'],
    ['OTHER', null, 'NETFLIX', builtIn, 'Other'],
    ['GENERAL_MERCHANDISE', 'GENERAL_MERCHANDISE_SUPERSTORES', 'COSTCO WHSE', builtIn, 'Groceries'],
    ['GENERAL_MERCHANDISE', null, 'PET STORE CAFE', builtIn, 'Other Shopping'],
    ['TRANSFER_OUT', 'TRANSFER_OUT_OTHER_TRANSFER_OUT', 'TO CARD ..4471', builtIn, 'Other Transfer'],
    ['Pets', null, 'NETFLIX', new Set(['Pets']), 'Pets'],
    ['NEW_CODE', 'NEW_CODE_TOO', 'NETFLIX', builtIn, 'Streaming'],
    [null, null, 'NETFLIX', without('Streaming'), 'Other Entertainment'],
    [null, null, 'HOTEL', builtIn, 'Other Travel'],
    [null, null, 'Seashell Cafe', builtIn, 'Coffee Shops'],
    [null, null, 'ZELLE TO MARIA LOPEZ', builtIn, 'Other'],
    ['TRANSFER_OUT', 'TRANSFER_OUT_ACCOUNT_TRANSFER', 'ZELLE TO MARIA LOPEZ', builtIn, 'Other'],
    ['TRANSFER_OUT', 'TRANSFER_OUT_OTHER_TRANSFER_OUT', 'J SMITH RENT', builtIn, 'Other'],
    ['TRANSFER_OUT', 'TRANSFER_OUT_OTHER_TRANSFER_OUT', 'CHECK #1234', builtIn, 'Other'],
    ['TRANSFER_OUT', null, 'CHECKING TRANSFER', builtIn, 'Other Transfer'],
    ['TRANSFER_OUT', 'TRANSFER_OUT_ACCOUNT_TRANSFER', 'TRANSFER TO CARD', builtIn, 'Account Transfer'],
    ['TRANSFER_OUT', 'TRANSFER_OUT_SAVINGS', 'MARCUS', builtIn, 'Account Transfer'],
    ['TRANSFER_OUT', 'TRANSFER_OUT_WITHDRAWAL', 'ATM MAIN ST', builtIn, 'Withdrawal'],
    [null, null, 'NETFLIX', new Set<string>(), 'Other'],
  ] as const) {
    // The amount is -10 throughout, so these cases say nothing about money that comes in.
    equal(leafForFeedCategory(primary, detailed, text, -10, known), category, `${primary} ${text}`)
  }
})
