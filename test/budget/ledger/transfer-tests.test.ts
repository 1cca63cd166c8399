/*
 * Checks the small rules that decide whether a row looks like a transfer: the codes derived from a
 * category kind and the sign of the amount, the reading of those codes, and the distance between
 * two dates.
 */
import { deepEqual, equal } from 'node:assert/strict'
import test from 'node:test'
import {
  daysApart,
  isFeedTransfer,
  looksLikeTransfer,
  transferCodesForCategory,
} from '../../../src/budget/ledger/transfer-tests.ts'

test('a category gives its rows the codes that a bank feed would', () => {
  for (const [kind, amount, pfcPrimary, pfcDetailed] of [
    ['transfer', 0, 'TRANSFER_IN', null],
    ['transfer', -1, 'TRANSFER_OUT', null],
    ['cardPayment', 500, null, 'LOAN_PAYMENTS_CREDIT_CARD_PAYMENT'],
    ['debt', -1, null, null],
    [undefined, -1, null, null],
  ] as const) {
    const codes = transferCodesForCategory(kind, amount)
    deepEqual(codes, { pfcPrimary, pfcDetailed })
    // Only a kind that yields a code makes a feed transfer; 'debt' and undefined yield none. An
    // amount of 0 counts as incoming.
    equal(isFeedTransfer(codes), pfcPrimary !== null || pfcDetailed !== null)
  }
})

test('a bank on the other side makes a row half of a transfer, not a transfer of its own', () => {
  const row = { pfcPrimary: null, pfcDetailed: null, counterpartyType: 'Financial_Institution' }
  equal(looksLikeTransfer(row), true)
  equal(isFeedTransfer(row), false)
  equal(isFeedTransfer({ pfcPrimary: 'transfer_out', pfcDetailed: null }), true)
})

test('days apart count both ways, and never for an unreadable date', () => {
  equal(daysApart('2024-03-06', '2024-03-01'), 5)
  equal(daysApart('2024-02-28', '2024-03-01'), 2)
  // Infinity exceeds whatever finite limit of days a caller compares it with, so such a date falls
  // out without a check of its own.
  equal(daysApart('2024-03-01', 'soon'), Number.POSITIVE_INFINITY)
})
