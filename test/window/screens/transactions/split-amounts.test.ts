/*
 * Checks the arithmetic of splitting a row: the halves, what is left over, and whether the parts
 * count as balanced.
 */
import { deepEqual } from 'node:assert/strict'
import { test } from 'node:test'
import {
  halveAmount,
  isSplitBalanced,
  splitBalance,
  splitDecimals,
} from '../../../../src/window/screens/transactions/split-amounts.ts'

test('the halves of an amount add up to it, in the decimals of its money', () => {
  // The parts carry no sign, and an odd last unit goes to the first one: 99.99 gives 50 and 49.99,
  // and 7 without decimals gives 4 and 3.
  for (const [amount, ledgerDecimals, halves] of [
    [-99.99, 2, [50, 49.99]],
    [7, 0, [4, 3]],
    [-1.234, 3, [0.617, 0.617]],
    // A dollar row of a yen ledger.
    [-12.35, 0, [6.18, 6.17]],
  ] as const) {
    const decimals = splitDecimals(amount, ledgerDecimals)
    const found = halveAmount(amount, decimals)
    const balance = splitBalance(amount, found, decimals)
    deepEqual([found, balance, isSplitBalanced(balance, decimals)], [halves, 0, true], String(amount))
  }
})

test('the balance is what is left, or too much, to the last decimal', () => {
  // 99.99 less 109.99 is -10, so a negative balance means too much. 0.1 + 0.2 is not exact in
  // binary, yet the last balance must be exactly 0.
  for (const [parts, decimals, balance, isBalanced] of [
    [[60, 49.99], 2, -10, false],
    [[33.33, 33.33, 33.32], 2, 0.01, false],
    [[0.1, 0.2, 99.69], 2, 0, true],
  ] as const) {
    const found = splitBalance(-99.99, parts, decimals)
    deepEqual([found, isSplitBalanced(found, decimals)], [balance, isBalanced], parts.join(' + '))
  }
})
