/*
 * Checks which objections are raised against taking a column as the one that names the person's
 * own accounts. Each case builds a small table around one column of cells, asks for the objections
 * to it, and compares their reasons, in order, with the expected ones. An empty list means that
 * nothing speaks against the column.
 */
import { deepEqual } from 'node:assert/strict'
import { test } from 'node:test'
import { objections } from '../../../src/import/table/value-exclusions.ts'

test('what speaks against a column that could name the accounts of the person', () => {
  const numbers = ['DE89370400440532013000', 'DE13380700590045335700', 'DE02100100100006820101']
  // The cells '0202051' are the last seven digits of this number, so a shortened number still
  // counts as the one above the table.
  const above = 'Konto DE02120300000000202051'
  const otherNumber = 'never has the number that stands above the table'
  const paid = 'names whom each row paid'
  for (const [what, header, cells, heading, expected] of [
    ['names', 'Account', ['Current', 'Savings', 'Current'], above, []],
    ['two numbers', 'Account', [numbers[0], numbers[1], numbers[0], numbers[0]], '', []],
    ['the number above', 'Account', ['0202051', '0202051', '0202051'], above, []],
    ['another one', 'Account', [numbers[0], 'n/a', 'n/a'], above, [otherNumber]],
    ['none', 'Account', ['0', '0', '0'], above, [otherNumber]],
    [
      'marks',
      'Account',
      [numbers[0], '0', numbers[1], '0', '0', '0'],
      '',
      ['has numbers in some rows, and in the others a mark for none'],
    ],
    ['many', 'Account', numbers, '', ['has more numbers than a person has accounts']],
    ['payees', 'Bank account details', ['BILLA', 'LIDL', 'ALDI'], '', [paid, 'tells rows apart']],
    ['shops', 'Account', ['SAFEWAY', 'SHELL', 'STARBUCKS'], '', [paid]],
    ['people', 'Account', ['Ann', 'Bo', 'Cy', 'Di', 'Ed', 'Flo', 'Gus'], '', [paid]],
    ['cards', 'Account', ['Visa Gold', 'Savings', 'Joint account'], '', []],
    ['names of the person own', 'Account', ['House', 'Fun', 'House', 'Ann'], '', []],
  ] as const) {
    // The date takes a single digit from the position, so a case can have at most nine cells.
    const rows = cells.map((cell, at) => [`2026-06-0${at + 1}`, cell, '-5.00'])
    const headers = ['Date', header, 'Amount']
    const found = objections(headers, [headers, ...rows], heading)
    // The objections cover other fields and columns too, so those to the account in the middle
    // column are picked out.
    const against = found.filter(({ field, col }) => field === 'account' && col === 1)
    deepEqual(
      against.map(({ because }) => because),
      expected,
      what,
    )
  }
})
