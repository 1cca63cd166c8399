/*
 * Checks how numbers are read out of free text when a comma or point could be a decimal mark or a
 * group mark. The shape of the number is asked first, then the other numbers in the text, then the
 * current region. That region is shared state, so a case sets it before reading.
 */
import { deepEqual, equal } from 'node:assert/strict'
import { test } from 'node:test'
import { decimalSeparatorOf, numbersInText } from '../../../src/budget/money/number-text.ts'
import { setCurrentRegion } from '../../../src/budget/money/regions.ts'

test('the shape of a number can prove its decimal mark', () => {
  // A lone mark before exactly three digits stays open, as in '1,234'. A leading 0 settles it,
  // since '0,123' cannot be a group, and so do two full groups as in '1.234.567'.
  for (const [mark, ...numbers] of [
    [',', '12,5', '1234,56', '1,2345', '0,123', '1.234,5', '1.234.567'],
    ['.', '12.5', '1234.56', '1.2345', '0.5', '1,234.5', '1,234,567'],
    [null, '1,234', '1.234', '1234', '12,345', '1,2,3', '1.23.456', '', ',5'],
  ]) {
    for (const number of numbers) equal(decimalSeparatorOf(number!), mark, number!)
  }
})

test('a number that proves nothing is read with the others, or as the ledger writes', () => {
  // In '1.234 and 5,50' the second number proves a decimal comma, so the first is 1234. Adding
  // 5.50 contradicts that proof, and the US habit decides again.
  for (const [region, text, ...expected] of [
    ['US', '1,234', [1234, false, 1.234]],
    ['US', '1.234', [1.234, true, 1234]],
    ['US', '1.234 and 5,50', [1234, false, null], [5.5, false, null]],
    ['US', '1.234 and 5,50 and 5.50', [1.234, true, 1234], [5.5, false, null], [5.5, false, null]],
    ['DE', '1.234', [1234, false, 1.234]],
    ['DE', '1,234', [1.234, true, 1234]],
    ['KW', '1.234', [1.234, true, 1234]],
    ['KW', '1,234', [1234, true, 1.234]],
    ['JP', '1.234', [1234, false, 1.234]],
    ['US', '2025', [2025, false, null]],
    ['US', '1,234.5.6', [Number.NaN, false, null]],
  ] as const) {
    setCurrentRegion(region)
    const readings = numbersInText(text).map(({ value, unproved, other }) => [value, unproved, other])
    deepEqual(readings, expected, `${region} ${text}`)
  }
})

test('a number ends where its digits and marks end', () => {
  // A blank joins groups in FR but ends the number in US. Digits that touch a letter or an
  // underscore are no number.
  for (const [region, text, ...values] of [
    ['FR', 'de 1 234 567,89 à 12\u202f000', 1234567.89, 12000],
    ['FR', '1 234\u00a0567 et 12 3456', 1234567, 12, 3456],
    ['US', '1 234', 1, 234],
    ['CH', "1'234.50 und 1’000", 1234.5, 1000],
    ['US', 'A4 x2 3rd 1,234x _5 7.', 7],
  ] as const) {
    setCurrentRegion(region)
    deepEqual(
      numbersInText(text).map(({ value }) => value),
      values,
      text,
    )
  }
  // The end is exclusive: '3.5' fills positions 6 to 8 and ends at 9.
  const [first, second] = numbersInText('12 or 3.5')
  deepEqual([first.start, first.end, second.start, second.end, second.text], [0, 2, 6, 9, '3.5'])
})
