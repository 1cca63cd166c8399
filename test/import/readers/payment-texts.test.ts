/*
 * Checks how paymentTexts turns a bank's name and memo into a description and a merchant, one call
 * per row of a table.
 */
import { deepEqual } from 'node:assert/strict'
import { test } from 'node:test'
import { paymentTexts } from '../../../src/import/readers/payment-texts.ts'

test('where a bank names only the kind of a payment, the memo tells the other party', () => {
  // A memo that already begins with the name, as with POS debit, is not joined to it twice, and
  // 1234567 completes a description but becomes no merchant.
  for (const [name, memo, description, merchant] of [
    ['Green Grocer', 'Card payment', 'Green Grocer', 'Green Grocer'],
    ['M Rose', 'Dinner', 'M Rose', 'M Rose'],
    ['', 'Green Grocer', 'Green Grocer', ''],
    ['PAIEMENT PAR CARTE', 'MARCHE VERT 01/03', 'PAIEMENT PAR CARTE MARCHE VERT 01/03', 'MARCHE VERT 01/03'],
    ['POS debit', 'POS debit Green Grocer', 'POS debit Green Grocer', 'POS debit Green Grocer'],
    ['CHEQUE 12', '1234567', 'CHEQUE 12 1234567', 'CHEQUE 12'],
    ['7-11', 'Seattle', '7-11', '7-11'],
    ['ATM withdrawal', 'High Street', 'ATM withdrawal', 'ATM withdrawal'],
    ['Kartenzahlung', '', 'Kartenzahlung', 'Kartenzahlung'],
  ]) {
    deepEqual(paymentTexts(name, memo), { description, merchant })
  }
})
