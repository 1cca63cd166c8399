/*
 * Checks the life of a filing rule: previewing it, saving it, applying it to past rows, changing
 * it and deleting it. A rule is made from a merchant name or from a transaction, whose text is cut
 * down to a merchant key without shop numbers. The tests then read the rows back to see which
 * followed, and the list of rules to see how conflicts were settled. They share one ledger that is
 * emptied before each test.
 */
import { deepEqual, equal, throws } from 'node:assert/strict'
import { beforeEach, test } from 'node:test'
import { ledgerRows } from '../../src/budget/figures/ledger-rows.ts'
import { categoryIdsByName } from '../../src/budget/ledger/category-list.ts'
import { ledgerDb } from '../../src/budget/ledger/ledger-file.ts'
import { getTransaction, splitChildren } from '../../src/budget/ledger/row-operations.ts'
import { splitTransaction } from '../../src/budget/ledger/splits.ts'
import type { TransactionRow } from '../../src/budget/ledger/transaction-row.ts'
import { rememberable, reviewSiblings } from '../../src/categories/row-merchant.ts'
import { previewRule } from '../../src/categories/rule-preview.ts'
import { createRule, deleteRule, updateRule } from '../../src/categories/rule-saving.ts'
import { allRulesInOrder, rule } from '../../src/categories/rules.ts'
import { emptyLedger, openFreshLedger } from '../budget/fresh-ledger.ts'
import { addRow } from '../budget/ledger/add-row.ts'

openFreshLedger()
beforeEach(emptyLedger)

const idOf = (name: string) => categoryIdsByName().get(name)!
const filedAs = (name: string, fields: Partial<TransactionRow> = {}) => ({
  category_id: idOf(name),
  ...fields,
})
const names = () => allRulesInOrder().map(({ rule_name, priority }) => [rule_name, priority])

test('a preview tells what a rule would change, whom it contradicts and whether a wider one finds more', () => {
  const id = addRow({ name: 'BLUE BOTTLE COFFEE 00012', ...filedAs('Groceries') })
  addRow({ name: 'BLUE BOTTLE COFFEE 0007', ...filedAs('Groceries', { needs_review: 1 }) })
  addRow({ name: 'BLUE MOON CINEMA' })
  addRow({ name: 'BLUE BOTTLE COFFEE 0003', is_deleted: 1 })
  // The rule is not applied to past rows, so the two Blue Bottle rows stay in Groceries and the
  // preview still has something to count.
  createRule({ merchantName: 'blue bottle', categoryId: idOf('Fast Food'), applyRetroactive: false })

  const request = { fromTransaction: id, categoryId: idOf('Coffee Shops') }
  const { conflicts, ...counts } = previewRule(request)
  // The two live Blue Bottle rows match, and the deleted one is not counted. Of these, one is
  // filed elsewhere for good, as the other still waits for review. The shorter prefix "blue" would
  // also take the cinema, which makes three.
  deepEqual(counts, {
    matches: 2,
    other: 1,
    general: { prefix: 'blue', label: 'Blue', matches: 3 },
    label: 'Blue Bottle Coffee',
  })
  deepEqual(
    conflicts.map(({ label, same, categoryId }) => [label, same, categoryId]),
    [['blue bottle', false, idOf('Fast Food')]],
  )
  // A request without a merchant matches nothing here, while createRule refuses it with an error.
  equal(previewRule({ categoryId: 1 }).matches, 0)
})

test('a rule can be for checks, for cash and for a shop named by numbers', () => {
  // A typed name may consist of digits, such as "7-11". A description like "12 34" taken from a
  // transaction is refused further down as naming no merchant.
  for (const name of ['CHECK 1234', 'CASH', '7-11']) {
    const id = addRow({ name })
    const { applied } = createRule({ merchantName: name, categoryId: idOf('Gifts') })
    deepEqual([applied, getTransaction(id)!.category_id], [1, idOf('Gifts')], name)
  }
  throws(() => createRule({ merchantName: '!?', categoryId: idOf('Gifts') }), /needs a letter or a digit/)
})

test('a new rule ranks above those it contradicts, or takes their place', () => {
  createRule({ merchantName: 'uber', categoryId: idOf('Ride Share'), priority: 120 })
  // The new rule is placed one above the rule it contradicts, so 120 becomes 121. Otherwise "uber"
  // would go on catching the "uber eats" rows.
  createRule({ merchantName: 'uber eats', categoryId: idOf('Fast Food'), onConflict: 'keep' })
  deepEqual(names(), [
    ['uber eats', 121],
    ['uber', 120],
  ])
  // Replacing removes both older rules, because "uber" also covers "uber eats". The new one gets
  // 100, as no priority is passed.
  createRule({ merchantName: 'uber', categoryId: idOf('Parking'), onConflict: 'replace' })
  deepEqual(names(), [['uber', 100]])
})

test('renaming and filing are two rules, and past rows follow with the type of their new category', () => {
  const spent = addRow({ name: 'ACME SUPPLY 0004', merchant: 'ACME SUPPLY 0004', needs_review: 1 })
  // A refund with a positive amount and the type "expense" shows that the type is taken from the
  // new category, whatever the row had before.
  const refund = addRow({
    name: 'ACME SUPPLY 0005',
    merchant: 'ACME SUPPLY 0005',
    amount: 5,
    type: 'expense',
  })
  // One call saves two rules: the filing rule, and the renaming rule that hangs on it as
  // renameRule. The spaces around the new name are cut off.
  const { rule: saved, applied } = createRule({
    fromTransaction: spent,
    categoryId: idOf('Account Transfer'),
    renameMerchantTo: ' Toolbox ',
  })
  equal(applied, 2)
  for (const id of [spent, refund]) {
    // The row notes the two rules in separate fields, so it can be told which one filed it and
    // which one renamed it.
    const { merchant, category_id, rule_id, rename_rule_id, needs_review } = getTransaction(id)!
    deepEqual(
      [merchant, category_id, rule_id, rename_rule_id, needs_review],
      ['Toolbox', idOf('Account Transfer'), saved.id, saved.renameRule!.id, 0],
    )
  }
  deepEqual(
    ledgerRows().map(({ type }) => type),
    ['transfer', 'transfer'],
  )
})

test('rows that the person filed elsewhere can be left alone', () => {
  const mine = addRow({ name: 'CORNER BAKERY', ...filedAs('Gifts') })
  const waiting = addRow({ name: 'CORNER BAKERY', ...filedAs('Gifts', { needs_review: 1 }) })
  const groceries = idOf('Groceries')
  // With "keep" just the waiting row follows. The other was settled in Gifts and counts as the
  // person's decision.
  equal(createRule({ fromTransaction: mine, categoryId: groceries, applyTo: 'keep' }).applied, 1)
  deepEqual(
    [mine, waiting].map((id) => getTransaction(id)!.category_id),
    [idOf('Gifts'), groceries],
  )
  const [saved] = allRulesInOrder()
  equal(updateRule(saved.id, { isActive: false, applyRetroactive: true }).applied, 1)
})

test('the parts of a split keep their categories', () => {
  // The first row is split into 150 and 50 below, and the second stays whole and waits for review.
  const [parts, waiting] = [-200, -20].map((amount) =>
    addRow({ name: 'GRANARY CLUB', amount, needs_review: 1 }),
  )
  splitTransaction(parts, [
    { amount: 150, categoryId: idOf('Groceries') },
    { amount: 50, categoryId: idOf('Clothing') },
  ])
  const request = { fromTransaction: waiting, categoryId: idOf('Groceries') }
  // The part filed under Clothing is of the same merchant, yet it does not count as a row that the
  // rule would move.
  equal(previewRule(request).other, 0)
  createRule(request)
  deepEqual(
    [...splitChildren(parts), getTransaction(waiting)!].map(({ category_id }) => category_id),
    ['Groceries', 'Clothing', 'Groceries'].map(idOf),
  )
})

test('nothing is lost when a rule cannot be saved', () => {
  createRule({ merchantName: 'uber', categoryId: idOf('Ride Share') })
  // Replacing has to take the old rule away and save the new one as a whole. This category does
  // not exist, so the save fails and the old "uber" rule must still be there.
  throws(() => createRule({ merchantName: 'uber', categoryId: 999_999, onConflict: 'replace' }))
  deepEqual(names(), [['uber', 100]])
  // Each request lacks one thing, and the message has to name it. Rule 77 was not created, and the
  // last description has digits but no letters to make a merchant from.
  for (const [request, message] of [
    [{ categoryId: 1 }, /needs a merchant or a description/],
    [{ merchantName: 'uber' }, /needs a category, a new name or a hide/],
    [{ merchantName: '!!', categoryId: 1 }, /needs a letter or a digit/],
    [{ ruleId: 77, categoryId: 1 }, /rule is gone/],
    [{ fromTransaction: addRow({ name: '12 34' }), categoryId: 1 }, /names no merchant/],
  ] as const) {
    throws(() => createRule(request), message)
  }
})

test('the rows of a deleted rule do not come to name the next one', () => {
  const id = addRow({ name: 'CORNER BAKERY' })
  const { rule: first } = createRule({ fromTransaction: id, categoryId: idOf('Groceries') })
  equal(getTransaction(id)!.rule_id, first.id)
  deleteRule(first.id)
  const { rule: next } = createRule({ merchantName: 'else', categoryId: idOf('Gifts') })
  // The database gives the freed id to the next rule. Had the row kept its rule_id, it would now
  // seem to be filed by "else", so deleting a rule has to clear the id on its rows.
  deepEqual([next.id === first.id, getTransaction(id)!.rule_id, rule(next.id)?.label], [true, null, 'else'])
})

test('the rows of one merchant that wait are found together', () => {
  const [first, second, third] = ['CORNER BAKERY 0001', 'CORNER BAKERY 0002', 'CORNER SHOP'].map((name) =>
    addRow({ name, needs_review: 1 }),
  )
  addRow({ name: 'CORNER BAKERY 0003' })
  // The row asked about is not in its own list. The fourth Corner Bakery row is missing because it
  // does not wait, and Corner Shop because its key differs.
  deepEqual(reviewSiblings(first), { merchant: 'Corner Bakery', ids: [second], key: 'corner bakery' })
  deepEqual(rememberable(third), { merchant: 'Corner Shop', key: 'corner shop' })
  // Once the texts hold nothing but digits, there is no merchant left to remember.
  ledgerDb().exec("UPDATE transactions SET name = '12'")
  equal(rememberable(third), null)
})

test('cash is remembered whichever machine it comes from, but not what the machine costs', () => {
  // The machine number, date and address differ between the two withdrawals, so a key made from
  // the whole text would never match twice.
  const [first, second, fee, deposit] = [
    { name: 'ATM WITHDRAWAL        004482  07/17 3041 N HIGH S' },
    { name: 'ATM WITHDRAWAL        002210  07/29 6000 SAWMILL' },
    { name: 'ATM WITHDRAWAL FEE    002210  07/29 6000 SAWMILL', amount: -3 },
    { name: 'ATM CASH DEPOSIT      002210  07/29 6000 SAWMILL', amount: 200 },
  ].map((row) => addRow({ ...row, needs_review: 1 }))
  // The fee and the deposit share most words with the withdrawal but are kept apart, both here and
  // when the rule is applied.
  deepEqual(reviewSiblings(first).ids, [second])
  createRule({ fromTransaction: first, categoryId: idOf('Withdrawal') })
  deepEqual(
    [first, second, fee, deposit].map((id) => getTransaction(id)!.category_id === idOf('Withdrawal')),
    [true, true, false, false],
  )
})
