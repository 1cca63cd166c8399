/*
 * Checks that the program's own charges on a bank statement get one merchant name.
 * makerChargeMerchant tells such a line by its text, and nameOwnCharges then writes the name on
 * the stored rows, except where an active rule or the person chose another.
 */
import { equal } from 'node:assert/strict'
import { beforeEach, test } from 'node:test'
import { ledgerDb } from '../../src/budget/ledger/ledger-file.ts'
import { getTransaction } from '../../src/budget/ledger/row-operations.ts'
import { makerChargeMerchant, nameOwnCharges } from '../../src/categories/own-charges.ts'
import { emptyLedger, openFreshLedger } from '../budget/fresh-ledger.ts'
import { addRow } from '../budget/ledger/add-row.ts'

openFreshLedger()
beforeEach(emptyLedger)

test('our own charges get one name, unless a rule or the person gave another', () => {
  const name = 'ORVEL LOCAL 8005550100'
  const ownName = makerChargeMerchant(name)
  // Just the active rule protects its name: a row called "Money app" keeps it, while "Old app"
  // comes from a rule that is switched off and is replaced.
  ledgerDb().exec(`
    INSERT INTO rules (rule_name, rename_merchant_to, is_active) VALUES ('a', 'Money app', 1), ('b', 'Old app', 0)
  `)
  // A merchant equal to merchant_raw is the bank's own text and may be replaced. One that differs
  // from it, or that has key_source "line", was chosen by somebody and stays.
  for (const [merchant, merchant_raw, key_source, expected] of [
    [null, null, null, ownName],
    [name, name, 'merchant', ownName],
    ['Old app', null, null, ownName],
    ['Money app', null, null, 'Money app'],
    ['What I pay for this', name, 'merchant', 'What I pay for this'],
    ['What I pay for this', null, 'line', 'What I pay for this'],
  ]) {
    const id = addRow({ name, merchant, merchant_raw, key_source })
    nameOwnCharges()
    equal(getTransaction(id)?.merchant, expected)
  }
  // The rows of the whole loop are still in the ledger, and a second run finds nothing left to
  // change.
  equal(nameOwnCharges(), 0)
  equal(makerChargeMerchant('ORVELLE BAKERY'), null)
})
