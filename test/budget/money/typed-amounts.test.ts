/*
 * Checks that a partly typed number is turned into ranges of amounts, one for each way it can be
 * read. An amount is found if it lies in one of them, both ends included.
 */
import { deepEqual } from 'node:assert/strict'
import { test } from 'node:test'
import { setCurrentRegion } from '../../../src/budget/money/regions.ts'
import { typedAmounts } from '../../../src/budget/money/typed-amounts.ts'

test('a typed number means the amounts that begin so, in whatever way countries write them', () => {
  const finds = (typed: string, amount: number) =>
    typedAmounts(typed).some(({ from, to }) => from <= amount && amount <= to)
  // '45' covers 45 to 45.99, and '1 234,5' covers 1234.50 to 1234.59. A minus sign or a currency
  // beside the number does not matter, but another word or a percent sign leaves no range.
  for (const [typed, found, notFound] of [
    ['45', [45, 45.99], [44.99, 46, 450]],
    ['12,34,567.8', [1234567.89], [1234567]],
    ["CHF 1'234.50", [1234.5], [1234.51]],
    ['−1 234,5 zł', [1234.5, 1234.59], [1234.6]],
    // In Kuwait it can be either.
    ['1.234', [1234, 1.234], [1.235]],
    ['7,', [7.38], [73.8]],
    ['7 eleven', [], [7]],
    ['50%', [], [50]],
    ['1.2.3', [], [1.2, 12.3]],
  ] as const) {
    deepEqual(
      [found, notFound].flat().filter((amount) => finds(typed, amount)),
      found,
      typed,
    )
  }
  // The window shows these dinars without their decimals.
  setCurrentRegion('RS')
  // 8064.8 is shown rounded as 8.065, so typing that must find it; 8064.4 is shown as 8.064.
  deepEqual([finds('8.065 RSD', 8064.8), finds('8.065 RSD', 8064.4)], [true, false])
  setCurrentRegion('US')
})
