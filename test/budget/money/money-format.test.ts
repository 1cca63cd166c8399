/*
 * Checks how amounts become text and how they are rounded for storage. Most results depend on the
 * current region, which setCurrentRegion() keeps for the whole process, so a test sets it before
 * it formats. Whole amounts drop their decimals unless the exact form is asked for.
 */
import { equal } from 'node:assert/strict'
import { test } from 'node:test'
import {
  formatAmount,
  formatAmountExact,
  formatAmountIn,
  formatAmountRounded,
  formatLedgerMoney,
  formatMoneyInStyle,
  roundMoney,
} from '../../../src/budget/money/money-format.ts'
import { moneyStyle } from '../../../src/budget/money/money-style.ts'
import { setCurrentRegion } from '../../../src/budget/money/regions.ts'

const nb = '\u00a0'

test('an amount is written as its ledger writes money', () => {
  for (const [region, amount, text] of [
    ['US', -1234.5, '-$1,234.50'],
    ['US', 12, '$12'],
    ['US', 0.999, '$1'],
    ['JP', 1234.5, '¥1,235'],
    ['JP', -1234, '-¥1,234'],
    ['DE', 1234.5, `1.234,50${nb}€`],
    ['DE', 12, `12${nb}€`],
    ['FR', 1234.5, `1\u202f234,50${nb}€`],
    ['IN', 1234567.5, '₹12,34,567.50'],
    ['TN', 0.001, `0,001${nb}DT`],
    ['HU', 1234.5, `1234,50${nb}Ft`],
  ] as const) {
    setCurrentRegion(region)
    equal(formatAmount(amount), text)
    equal(formatMoneyInStyle(amount, moneyStyle()), text)
  }
})

test('exact amounts keep their decimals, rounded ones lose them and the sign', () => {
  setCurrentRegion('US')
  equal(formatAmountExact(12), '$12.00')
  // A half is rounded upwards before the sign is dropped: 2.5 becomes 3, while -2.5 becomes -2 and
  // is shown as $2.
  for (const [amount, text] of [
    [1234.5, '$1,235'],
    [-1234.5, '$1,234'],
    [2.5, '$3'],
    [-2.5, '$2'],
    [-234.6, '$235'],
  ] as const) {
    equal(formatAmountRounded(amount), text)
  }
})

test('the dust of a sum is zero, and zero has no sign', () => {
  setCurrentRegion('US')
  // Binary fractions leave about -2.8e-17 here, which would be shown as -$0 if the sign were taken
  // before rounding.
  const dust = 0.3 - 0.1 - 0.2
  equal(dust < 0, true)
  equal(formatAmount(dust), '$0')
  equal(formatAmountExact(dust), '$0.00')
  equal(formatAmount(-0.005), '-$0.01')
})

test('the ledger currency is told from others in any case', () => {
  setCurrentRegion('US')
  equal(formatAmountIn(5, 'usd'), '$5')
  equal(formatLedgerMoney(-5, { currency: 'gbp', exact: true }), '-£5.00')
})

test('amounts are rounded to the precision that is stored', () => {
  // Yen are shown without decimals but stored with two. Strict equality tells -0 from 0, so -0.001
  // must give a plain 0.
  for (const [region, amount, rounded] of [
    ['US', 0.125, 0.13],
    ['US', -0.125, -0.12],
    ['US', 1.004, 1],
    ['US', -0.001, 0],
    ['JP', 1234.567, 1234.57],
    ['KW', 1.2345, 1.235],
  ] as const) {
    setCurrentRegion(region)
    equal(roundMoney(amount), rounded)
  }
})
