/*
 * Checks what the program learns when the person files rows by hand, and what it suggests from
 * rows filed before. categorizeMany changes the rows, records a filing for the merchant and may
 * save a rule, which the tests read back through recentFilings and allRulesInOrder.
 * suggestCategories works from the categories of the stored rows instead. The tests share one
 * ledger that is emptied before each of them.
 */
import { deepEqual, equal } from 'node:assert/strict'
import { beforeEach, test } from 'node:test'
import { categoryIdsByName } from '../../src/budget/ledger/category-list.ts'
import { getTransaction } from '../../src/budget/ledger/row-operations.ts'
import { recentFilings } from '../../src/categories/filings.ts'
import { suggestCategories } from '../../src/categories/history-votes.ts'
import { categorizeMany } from '../../src/categories/refiling.ts'
import { createRule } from '../../src/categories/rule-saving.ts'
import { allRulesInOrder } from '../../src/categories/rules.ts'
import { emptyLedger, openFreshLedger } from '../budget/fresh-ledger.ts'
import { addRow } from '../budget/ledger/add-row.ts'

openFreshLedger()
beforeEach(emptyLedger)

const idOf = (name: string) => categoryIdsByName().get(name)!
const learned = () => allRulesInOrder().map(({ rule_name, category_id }) => [rule_name, category_id])

test('a learned rule changes once two of the last three filings say so', () => {
  const id = addRow({ name: 'ZORBA 00012' })
  // The same row is filed again and again, so the merchant stays the same and the order of the
  // calls is the history. The second argument is true wherever these tests expect rules to be
  // learned.
  const file = (name: string) => categorizeMany([{ id, categoryId: idOf(name) }], true)
  file('Groceries')
  deepEqual(learned(), [['Zorba', idOf('Groceries')]])
  // One of the two filings says Gifts, which is not enough to move the rule. After the next call
  // two of the last three say so, and it changes.
  file('Gifts')
  deepEqual(learned(), [['Zorba', idOf('Groceries')]])
  file('Gifts')
  deepEqual(learned(), [['Zorba', idOf('Gifts')]])
  for (let time = 0; time < 5; time++) file('Groceries')
  // Eight filings have been made by now, three above and five in the loop, yet asking for 99 gives
  // five.
  equal(recentFilings('zorba', 99).length, 5)
})

test('nothing is learned that is known already, or from a text that names nobody', () => {
  const coffee = addRow({ name: 'STARBUCKS 12' })
  const nobody = addRow({ name: 'POS DEBIT #77' })
  const anybody = addRow({ name: 'VENMO PAYMENT 1029384756', merchant: 'VENMO PAYMENT' })
  const ruled = addRow({ name: 'ZORBA' })
  // This rule is there before the filing below, which contradicts it for ZORBA and must neither
  // change it nor add a second one.
  createRule({ merchantName: 'zorba', categoryId: idOf('Gifts') })
  categorizeMany(
    [
      { id: coffee, categoryId: idOf('Coffee Shops') },
      { id: nobody, categoryId: idOf('Groceries') },
      { id: anybody, categoryId: idOf('Rent/Mortgage') },
      { id: ruled, categoryId: idOf('Groceries') },
    ],
    true,
  )
  // The name in small letters is the one given to createRule. A learned rule would be called
  // "Zorba".
  deepEqual(learned(), [['zorba', idOf('Gifts')]])
})

test('what would wait for the person again is learned', () => {
  const id = addRow({ name: 'ZELLE PAYMENT TO MARIA LOPEZ', amount: -150 })
  categorizeMany([{ id, categoryId: idOf('Other Transfer') }], true)
  const unknown = addRow({ name: 'QWERTY' })
  categorizeMany([{ id: unknown, categoryId: idOf('Other') }], true)
  // QWERTY gets a rule for "Other" although "Other" is also what unknown words give, because
  // without a rule the next such row would wait for review again. The rule saved later comes first
  // in the list.
  deepEqual(
    learned().map(([, category]) => category),
    [idOf('Other'), idOf('Other Transfer')],
  )
})

test('what was filed elsewhere is learned, though its words tell the new category', () => {
  // The row starts in Groceries, so filing it under Coffee Shops corrects an earlier choice. That
  // is why a rule is saved here, but not for the STARBUCKS row in the test above.
  const id = addRow({ name: 'STARBUCKS', category_id: idOf('Groceries') })
  const file = (name: string) => categorizeMany([{ id, categoryId: idOf(name) }], true)
  file('Coffee Shops')
  deepEqual(learned(), [['Starbucks', idOf('Coffee Shops')]])
  // The last three filings are then Gifts, Coffee Shops and Coffee Shops, so the rule ends where
  // it began.
  for (const name of ['Gifts', 'Gifts', 'Coffee Shops', 'Coffee Shops']) file(name)
  deepEqual(learned(), [['Starbucks', idOf('Coffee Shops')]])
})

test('refiled rows take the type of their category and one filing for each merchant', () => {
  const [first, second] = [addRow({ name: 'ZORBA 0001', needs_review: 1 }), addRow({ name: 'ZORBA 0002' })]
  const transfer = idOf('Account Transfer')
  const changed = categorizeMany([
    { id: first, categoryId: transfer },
    { id: second, categoryId: idOf('Gifts') },
  ])
  const { type, needs_review } = getTransaction(first)!
  // Both rows change, but they share the key "zorba", so one filing is kept, with the category of
  // the first row in the list.
  deepEqual([changed, type, needs_review, recentFilings('zorba')], [2, 'transfer', 0, [transfer]])
})

test('a renamed merchant keeps its history', () => {
  // The shown name is Zoe's while merchant_raw still holds ZORBA. The history has to be found
  // under the raw name, because new lines from the bank will carry that one.
  const row = { name: 'ZORBA', merchant: "Zoe's", merchant_raw: 'ZORBA', key_source: 'merchant' as const }
  // Two rows are needed, since a merchant with a single row gets no suggestion, as "once" shows in
  // the next test.
  for (const each of [row, row]) addRow({ ...each, category_id: idOf('Gifts') })
  equal(suggestCategories(['Zorba']).get('zorba')?.categoryId, idOf('Gifts'))
})

test('the history votes for the category of most rows of a merchant', () => {
  // The three spellings of Joe's Cafe fall under one key. "constructor" is a name that plain
  // JavaScript objects inherit, so counting votes in such an object without care would find a
  // value there before the first vote.
  for (const [name, category] of [
    ["Joe's Cafe #12", 'Coffee Shops'],
    ["JOE'S CAFE #7", 'Coffee Shops'],
    ["joe's cafe", 'Groceries'],
    ['constructor', 'Gifts'],
    ['constructor', 'Gifts'],
    ['once', 'Gifts'],
  ]) {
    addRow({ name, category_id: idOf(category) })
  }
  const votes = suggestCategories()
  deepEqual([...votes.keys()], ["joe's cafe", 'constructor'])
  // Two of the three rows say Coffee Shops, and 2 / 3 is rounded to 0.67.
  deepEqual(votes.get("joe's cafe"), {
    categoryId: idOf('Coffee Shops'),
    categoryName: 'Coffee Shops',
    confidence: 0.67,
  })
  deepEqual([...suggestCategories(['CONSTRUCTOR #4']).keys()], ['constructor'])
})
