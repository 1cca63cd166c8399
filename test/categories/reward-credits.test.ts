/*
 * Checks how rewards such as cash back are recognised and moved from transfers to income.
 * isRewardCredit judges the text and the amount, and fileRewardCreditsAsIncome applies that to
 * stored rows and gives the number it changed. The later tests show that it also undoes transfer
 * pairs, leaves the choices of the person and of rules alone, and can be run again without effect.
 */
import { deepEqual, equal } from 'node:assert/strict'
import { beforeEach, test } from 'node:test'
import { categoryIdsByName } from '../../src/budget/ledger/category-list.ts'
import { getTransaction } from '../../src/budget/ledger/row-operations.ts'
import { reclassify } from '../../src/budget/ledger/transfers.ts'
import { fileRewardCreditsAsIncome, isRewardCredit } from '../../src/categories/reward-credits.ts'
import { addTransaction, editTransaction } from '../../src/categories/transaction-edits.ts'
import { emptyLedger, openFreshLedger } from '../budget/fresh-ledger.ts'
import { addRow } from '../budget/ledger/add-row.ts'

openFreshLedger()
beforeEach(emptyLedger)

test('money that came in as a reward is told from what only speaks of rewards', () => {
  // The word "reward" is not enough: a card payment, a programme fee or a transfer from an account
  // with Rewards in its name is no reward. Hyphens and spaces inside "cash back" may vary, but a
  // comma breaks it.
  for (const [text, expected] of [
    ['CASHBACK REDEMPTION', true],
    ['Card Cash-Back 03/26', true],
    ['cash -back', true],
    ['Points redemption credit', true],
    ['YOUR REWARDS', true],
    ['Reward program fee', false],
    ['REWARDS  CARD PAYMENT', false],
    ['Rewards Members', false],
    ['TRANSFER FROM REWARDS CHECKING 4471', false],
    ['Transfer from Cashback Debit', false],
    ['Unrewarding', false],
    ['Cash, back soon', false],
  ] as const) {
    equal(isRewardCredit(text, 0.01), expected, text)
    // Nothing came in when the amount is zero, so even the best text is no reward.
    equal(isRewardCredit(text, 0), false)
  }
})

test('rewards filed as transfers become income, and what they were paired with is looked at again', () => {
  const transfer = categoryIdsByName().get('Account Transfer')!
  const add = (name: string, amount: number, more = {}) =>
    addRow({ name, amount, category_id: transfer, type: 'transfer', ...more })
  const reward = add('CASH BACK 0326', 25)
  const other = addRow({ name: 'SHOP 12', amount: -25, account: 'Card' })
  // This row sits on the group "Transfers" itself, not on a leaf below it, and must be found as
  // well.
  const group = add('REDEMPTION', 3, {
    merchant: 'Points redemption',
    category_id: categoryIdsByName().get('Transfers'),
  })
  // These stay transfers for different reasons: the first two texts are about a card payment and a
  // fee, the third amount is negative, and the last row is deleted.
  const stays = [
    add('REWARDS CARD PAYMENT', 40),
    add('Reward program fee refund', 5),
    add('CASHBACK CORRECTION', -25),
    add('CASHBACK', 9, { is_deleted: 1 }),
  ]
  // Pairs the 25 that came in with the 25 that went out of Card, so that there is a pair to undo
  // below.
  reclassify()
  equal(getTransaction(reward)?.transfer_group_id, getTransaction(other)?.transfer_group_id)

  equal(fileRewardCreditsAsIncome(), 2)
  const income = categoryIdsByName().get('Other Income')
  for (const id of [reward, group]) {
    const { category_id, type, is_internal, transfer_group_id } = getTransaction(id)!
    deepEqual([category_id, type, is_internal, transfer_group_id], [income, 'income', 0, null])
  }
  // The other half must lose its group too, or it would stay paired with a row that is now income.
  equal(getTransaction(other)?.transfer_group_id, null)
  for (const id of stays) equal(getTransaction(id)?.category_id, transfer)
  equal(fileRewardCreditsAsIncome(), 0)
})

test('a reward that the person or a rule has filed as a transfer stays one at every start', () => {
  const transfer = categoryIdsByName().get('Account Transfer')!
  const imported = addRow({ name: 'CASH BACK 0326', amount: 25, type: 'income' })
  // The edit by hand is what protects this row, as its text and amount would make it income.
  editTransaction(imported, { categoryId: transfer })
  const byRule = addRow({ name: 'REWARDS 12', amount: 5, category_id: transfer, rule_id: 1 })
  // A row typed in by the person counts as the person's choice from the start, without a later
  // edit.
  const typed = addTransaction({
    date: '2026-03-05',
    name: 'Cashback',
    amount: 9,
    account: 'Everyday',
    categoryId: transfer,
  })
  equal(fileRewardCreditsAsIncome(), 0)
  for (const id of [imported, byRule, typed]) equal(getTransaction(id)?.category_id, transfer)
})
