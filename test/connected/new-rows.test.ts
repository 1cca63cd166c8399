/*
 * Checks the key by which a merchant is known, and the CSV text in which new transactions reach
 * the import. Both tests build their input from one sample transaction and override just the
 * values that matter to them.
 */
import { equal } from 'node:assert/strict'
import { test } from 'node:test'
import { merchantEntityKey, syncRowsToCsv } from '../../src/connected/new-rows.ts'
import type { ServerTransaction } from '../../src/connected/sync-records.ts'

const transaction = (values: Partial<ServerTransaction> = {}): ServerTransaction => ({
  ...{ transaction_id: 't1', account_id: 'a', date: '2026-06-01', name: 'COFFEE "BAR", 12', amount: 12.5 },
  ...{ pending: false, ...values },
})

test('a merchant is known by its id, else by the surest counterparty', () => {
  const shop = { type: 'merchant', confidence_level: 'HIGH', name: 'Shop' }
  const bank = { type: 'financial_institution', confidence_level: 'VERY_HIGH', name: 'Pier', entity_id: ' ' }
  const payroll = { type: 'income_source', confidence_level: 'VERY_HIGH', entity_id: 'e2', name: 'Work' }
  // Ids count once trimmed, so ' e1 ' gives 'ent:e1' and ' ' counts as none. Of two equally sure
  // counterparties, the one with an id wins over the bank that has a mere name.
  for (const [values, key] of [
    [{ merchant_entity_id: ' e1 ', counterparties: [payroll] }, 'ent:e1'],
    [{ counterparties: [shop, bank, payroll] }, 'ent:e2'],
    [{ merchant_entity_id: ' ', counterparties: [shop, bank] }, 'cp:Pier'],
    [
      {
        counterparties: [
          { ...shop, confidence_level: 'LOW' },
          { ...payroll, type: 'payment_app' },
        ],
      },
      null,
    ],
    // The surest one decides, also when it tells nothing.
    [{ counterparties: [shop, { ...bank, name: null }] }, null],
    [{}, null],
  ] as const) {
    equal(merchantEntityKey(transaction(values)), key)
  }
})

test('new transactions go to the import in columns of their own', () => {
  const names = { a: 'Harbor ····1' }
  // The sign turns around: 12.5 spent becomes -12.50. Quotes within a text are doubled.
  equal(
    syncRowsToCsv([transaction()], names),
    `Date,Description,Merchant,Amount,Account,Pending,Source Ref,Plaid Category,Plaid Detail
2026-06-01,"COFFEE ""BAR"", 12","",-12.50,"Harbor ····1",No,"t1","",""`,
  )
  // Every plain object inherits a 'constructor', so a careless lookup in `names` would find a
  // function. The account has no name of its own there and becomes "Bank". The merchant id brings
  // in the column Plaid Entity, which the first CSV lacks.
  const refund = { ...{ account_id: 'constructor', amount: -3, pending: true }, merchant_entity_id: 'e1' }
  equal(
    syncRowsToCsv([transaction({ ...refund, personal_finance_category: 'INCOME' })], names),
    `Date,Description,Merchant,Amount,Account,Pending,Plaid Entity,Source Ref,Plaid Category,Plaid Detail
2026-06-01,"COFFEE ""BAR"", 12","",3.00,"Bank",Yes,"ent:e1","t1","INCOME",""`,
  )
})
