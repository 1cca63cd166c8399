/*
 * Checks that typed money is read as its country writes it, and that money written by the window
 * can be read back. A reading gives both the text that stays in the field and the amount. The
 * style is passed to the reading, while formatMoney takes none, so the second test also sets it
 * for the ledger.
 */
import { deepEqual, equal } from 'node:assert/strict'
import { test } from 'node:test'
import { moneyStyle } from '../../../src/budget/money/money-style.ts'
import { regionTable } from '../../../src/budget/money/regions.ts'
import { readTypedMoney, writtenMoney } from '../../../src/window/controls/typed-money.ts'
import { formatMoney, setLedgerStyle } from '../../../src/window/texts/money.ts'

test('an amount is read as the country writes it', () => {
  // The hard case is a point before three digits. In Germany 12.400 is 12400, in the United States
  // 12.4, and 0.500 is a half in Germany too.
  for (const [region, typed, text, amount] of [
    ['US', '1,234.50', '1234.50', 1234.5],
    ['US', '1,5', '15', 15],
    ['US', '1.234,56', '1.234,56', 1234.56],
    ['US', '12.', '12.', 12],
    ['US', '12..50', '12.50', 12.5],
    ['US', '12.400', '12.400', 12.4],
    ['US', '-', '-', 0],
    ['US', 'abc', '', 0],
    ['US', '\u2212$86.83', '-86.83', -86.83],
    ['DE', '12,5', '12,5', 12.5],
    ['DE', '1.234,56 €', '1.234,56', 1234.56],
    ['DE', '1.234.567,8', '1.234.567,8', 1234567.8],
    ['DE', '12.400', '12.400', 12400],
    ['DE', '1.234.567', '1.234.567', 1234567],
    ['DE', '12.40', '12.40', 12.4],
    ['DE', '0.500', '0.500', 0.5],
    ['DE', ',5', ',5', 0.5],
    ['DE', '-1,5,5', '-1,55', -1.55],
    // One digit more makes an amount larger, not ten thousand times smaller.
    ['DE', '1.2345', '1.2345', 12345],
    ['DE', '12.50.', '12.50', 12.5],
    // Many South Africans write so, whatever their country's rules say.
    ['ZA', '1,234.50', '1234.50', 1234.5],
    ['CH', "Fr. 1'234.–", '1234.', 1234],
    ['PK', 'Rs.500', '500', 500],
    ['JP', '12,400', '12400', 12400],
    ['JP', '12.400', '12.400', 12400],
    ['JP', 'ー１２００円', '-1200', -1200],
    // Their money has no decimals, but they write a decimal comma.
    ['CL', '12.400', '12.400', 12400],
    // Three decimals: the point can only be a decimal mark.
    ['TN', '12.400', '12.400', 12.4],
    ['TN', '1.234,500', '1.234,500', 1234.5],
  ] as const)
    deepEqual(readTypedMoney(typed, moneyStyle(region)), { text, amount }, `${region} ${typed}`)
})

test('an amount that the window writes, in a field or as text, is read as the same amount', () => {
  equal(writtenMoney(0, moneyStyle('DE')), '')
  // In binary the sum is slightly more than 0.3, and the field must not show that.
  equal(writtenMoney(0.1 + 0.2, moneyStyle('DE')), '0,3')
  for (const { code } of regionTable) {
    const style = moneyStyle(code)
    setLedgerStyle(style)
    for (const amount of [1234567.5, -0.5, 12400, -1234]) {
      equal(readTypedMoney(writtenMoney(amount, style), style).amount, amount, code)
      // Text in money without decimals cannot carry the half in 1234567.5 or -0.5, so only the
      // field's text is read back for these.
      if (style.decimals === 0 && amount % 1) continue
      equal(readTypedMoney(formatMoney(amount, { cents: true }), style).amount, amount, code)
    }
  }
})
