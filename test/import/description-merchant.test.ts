/*
 * Checks that a merchant written as "merchant name:" up to the next semicolon fills the row's
 * merchant, unless the row has one already.
 */
import { equal } from 'node:assert/strict'
import { beforeEach, test } from 'node:test'
import { getTransaction } from '../../src/budget/ledger/row-operations.ts'
import { merchantsFromDescriptions } from '../../src/import/description-merchant.ts'
import { emptyLedger, openFreshLedger } from '../budget/fresh-ledger.ts'
import { addRow } from '../budget/ledger/add-row.ts'

openFreshLedger()
beforeEach(emptyLedger)

test('a merchant named within the description is taken where the row has none of its own', () => {
  for (const [name, merchant, expected] of [
    ['Card 12; MERCHANT NAME:  Corner Shop ; Ref 9', null, 'Corner Shop'],
    ['merchant name: Corner Shop', 'merchant name: Corner Shop', 'Corner Shop'],
    ['Card; Merchant name: Corner Shop', 'The shop', 'The shop'],
    ['Card; Merchant name: ; Ref 9', '', ''],
    ['Card, merchant name: Corner Shop', null, null],
  ] as const) {
    // A merchant that only repeats the description counts as none, so the second case is still
    // replaced.
    const id = addRow({ name, merchant })
    merchantsFromDescriptions()
    equal(getTransaction(id)?.merchant, expected, name)
  }
  // A further pass finds nothing left to change.
  equal(merchantsFromDescriptions(), 0)
})
