/*
 * Checks how the choices for the list of transactions become the filter it is read with, and how a
 * change of view affects the period.
 */
import { deepEqual, equal } from 'node:assert/strict'
import { test } from 'node:test'
import {
  choiceInView,
  firstChoice,
  type TransactionView,
  transactionFilter,
} from '../../../../src/window/screens/transactions/transaction-filter.ts'

test('each view asks for its own rows, and the month only where it counts', () => {
  for (const [choice, categoryId, filter] of [
    [{}, undefined, { month: '2026-09', excludeInternal: true, includeDropped: true }],
    [{ period: 'all', search: '  ' }, undefined, { excludeInternal: true, includeDropped: true }],
    // A category is opened from its figure of the month.
    [{}, 7, { month: '2026-09', categoryId: 7, excludeInternal: true, includeDropped: true }],
    // Its number in the status bar takes in moves between own accounts.
    [
      choiceInView(firstChoice, 'review'),
      undefined,
      { excludeInternal: false, needsReview: true, order: 'merchant' },
    ],
    [{ view: 'internal' }, undefined, { month: '2026-09', excludeInternal: false, onlyInternal: true }],
    [
      { view: 'hidden', search: ' metro ', account: 'Card' },
      undefined,
      { month: '2026-09', searchTerm: 'metro', account: 'Card', excludeInternal: false, onlyDeleted: true },
    ],
  ] as const) {
    // Strict comparison also fails on a key that is there but undefined, so a blank search or the
    // period of all months must leave its key out.
    deepEqual(transactionFilter({ ...firstChoice, ...choice }, '2026-09', categoryId), filter)
  }
})

test('the review shows all months first, and leaves the month of the other views alone', () => {
  // Goes through the views in turn, each starting from the choice the one before left.
  const period = (...views: TransactionView[]) => views.reduce(choiceInView, firstChoice).period
  deepEqual([period('review'), period('review', 'all'), period('internal')], ['all', 'month', 'month'])
  // All months chosen beforehand, unlike those the review brings, go along to the next view.
  equal(choiceInView({ ...firstChoice, period: 'all' }, 'hidden').period, 'all')
})
