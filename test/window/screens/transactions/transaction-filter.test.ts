import { deepEqual } from 'node:assert/strict'
import { test } from 'node:test'
import {
  firstChoice,
  transactionFilter,
} from '../../../../src/window/screens/transactions/transaction-filter.ts'

test('each view asks for its own rows, and the month only where it counts', () => {
  for (const [choice, categoryId, filter] of [
    [{}, undefined, { month: '2026-09', excludeInternal: true, includeDropped: true }],
    [{ period: 'all', search: '  ' }, undefined, { excludeInternal: true, includeDropped: true }],
    [{}, 7, { categoryId: 7, excludeInternal: true, includeDropped: true }],
    // Its number in the status bar takes in moves between own accounts.
    [{ view: 'review' }, undefined, { excludeInternal: false, needsReview: true, order: 'merchant' }],
    [{ view: 'internal' }, undefined, { month: '2026-09', excludeInternal: false, onlyInternal: true }],
    [
      { view: 'hidden', search: ' metro ', account: 'Card' },
      undefined,
      { month: '2026-09', searchTerm: 'metro', account: 'Card', excludeInternal: false, onlyDeleted: true },
    ],
  ] as const) {
    deepEqual(transactionFilter({ ...firstChoice, ...choice }, '2026-09', categoryId), filter)
  }
})
