/*
 * Two tables of cases check how written amounts become plain decimals with a point and at least
 * two places. A text that does not qualify gives null, not a near value.
 */
import { equal } from 'node:assert/strict'
import { test } from 'node:test'
import { decimalFromParts, normalizeAmount } from '../../../src/import/readers/statement-amounts.ts'

test('an amount is read whatever its marks, and never guessed', () => {
  // With both marks present the last one is the decimal mark. Repeated commas group thousands, but
  // repeated dots are refused.
  for (const [text, amount] of [
    ['1.234,56', '1234.56'],
    ['1,234.56', '1234.56'],
    ['-1,234,567', '-1234567.00'],
    ['-12,5', '-12.50'],
    ['+7', '7.00'],
    ['-0.00', '0.00'],
    ['1 234,5', '1234.50'],
    // Two decimals more than a group of thousands has, so that nothing later reads it as one.
    ['1.234', '1.2340'],
    ['1,234', '1.2340'],
    ['12.34567', '12.34567'],
    ['-0012.5000', '-12.5000'],
    ['1.234.567', null],
    ['5-', null],
    ['(5.00)', null],
    ['$5', null],
    ['.', null],
    ['', null],
  ] as const)
    equal(normalizeAmount(text), amount, text)
})

test('a sign written apart joins an exact decimal', () => {
  // The digits must carry no sign of their own, so -5 is refused, and a negative zero loses its
  // minus.
  for (const [digits, negative, amount] of [
    ['0012,500', false, '12.50'],
    ['12,3456', true, '-12.3456'],
    ['1500,', true, '-1500.00'],
    [',5', false, '0.50'],
    ['0,00', true, '0.00'],
    ['-5', false, null],
    [',', false, null],
  ] as const)
    equal(decimalFromParts(digits, negative), amount, digits)
})
