import { deepEqual, equal } from 'node:assert/strict'
import { beforeEach, test } from 'node:test'
import { categoryIdsByName } from '../../src/budget/ledger/category-list.ts'
import { ledgerDb } from '../../src/budget/ledger/ledger-file.ts'
import { getTransaction } from '../../src/budget/ledger/row-operations.ts'
import { reclassify } from '../../src/budget/ledger/transfers.ts'
import {
  fileRewardCreditsAsIncome,
  makerChargeMerchant,
  merchantsFromDescriptions,
  nameOwnCharges,
  runStartupMaintenance,
} from '../../src/main/start-up-repairs.ts'
import { emptyLedger, openFreshLedger } from '../budget/fresh-ledger.ts'
import { addRow } from '../budget/ledger/add-row.ts'

openFreshLedger()
beforeEach(emptyLedger)

test('rewards filed as transfers become income, and what they were paired with is looked at again', () => {
  const transfer = categoryIdsByName().get('Account Transfer')!
  const add = (name: string, amount: number, more = {}) =>
    addRow({ name, amount, category_id: transfer, type: 'transfer', ...more })
  const reward = add('CASH BACK 0326', 25)
  const other = addRow({ name: 'SHOP 12', amount: -25, account: 'Card' })
  const group = add('REDEMPTION', 3, {
    merchant: 'Points redemption',
    category_id: categoryIdsByName().get('Transfers'),
  })
  const stays = [
    add('REWARDS CARD PAYMENT', 40),
    add('Reward program fee refund', 5),
    add('CASHBACK CORRECTION', -25),
    add('CASHBACK', 9, { is_deleted: 1 }),
  ]
  reclassify()
  equal(getTransaction(reward)?.transfer_group_id, getTransaction(other)?.transfer_group_id)

  equal(fileRewardCreditsAsIncome(), 2)
  const income = categoryIdsByName().get('Other Income')
  for (const id of [reward, group]) {
    const { category_id, type, is_internal, transfer_group_id } = getTransaction(id)!
    deepEqual([category_id, type, is_internal, transfer_group_id], [income, 'income', 0, null])
  }
  equal(getTransaction(other)?.transfer_group_id, null)
  for (const id of stays) equal(getTransaction(id)?.category_id, transfer)
  equal(fileRewardCreditsAsIncome(), 0)
})

test('a merchant named within the description is taken where the row has none of its own', () => {
  for (const [name, merchant, expected] of [
    ['Card 12; MERCHANT NAME:  Corner Shop ; Ref 9', null, 'Corner Shop'],
    ['merchant name: Corner Shop', 'merchant name: Corner Shop', 'Corner Shop'],
    ['Card; Merchant name: Corner Shop', 'The shop', 'The shop'],
    ['Card; Merchant name: ; Ref 9', '', ''],
    ['Card, merchant name: Corner Shop', null, null],
  ] as const) {
    const id = addRow({ name, merchant })
    merchantsFromDescriptions()
    equal(getTransaction(id)?.merchant, expected, name)
  }
  equal(merchantsFromDescriptions(), 0)
})

test('our own charges get one name, unless a rule or the person gave another', () => {
  const name = 'ORVEL LOCAL 8005550100'
  const ownName = makerChargeMerchant(name)
  ledgerDb().exec(`
    INSERT INTO rules (rule_name, rename_merchant_to, is_active) VALUES ('a', 'Money app', 1), ('b', 'Old app', 0)
  `)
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
  equal(nameOwnCharges(), 0)
  equal(makerChargeMerchant('ORVELLE BAKERY'), null)
})

test('a repair that fails is logged, changes nothing, and the others run', (t) => {
  const log = t.mock.method(console, 'error', () => {}).mock
  t.mock.method(console, 'log', () => {})
  const reward = addRow({ name: 'CASHBACK', amount: 5, category_id: categoryIdsByName().get('Transfers') })
  const named = addRow({ name: 'merchant name: Corner Shop' })
  ledgerDb().exec(`
    CREATE TRIGGER broken BEFORE UPDATE ON transactions WHEN new.type = 'income' BEGIN SELECT raise(ABORT, 'broken'); END
  `)
  runStartupMaintenance()
  ledgerDb().exec('DROP TRIGGER broken')
  deepEqual(
    log.calls.map((call) => call.arguments[0]),
    ['filing reward credits as income failed'],
  )
  equal(getTransaction(reward)?.type, 'expense')
  const { merchant, merchant_key } = getTransaction(named)!
  deepEqual([merchant, merchant_key], ['Corner Shop', 'corner shop'])
})
