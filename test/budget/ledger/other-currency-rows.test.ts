/*
 * Checks how money in accounts of another currency is reported apart from the ledger's own: as
 * flows in a range, as a summary with merchants, and as the currency shared by chosen rows. The
 * ledger is opened once, then emptied before each test and given the same three foreign accounts.
 * `addRow` puts in the transactions that the three functions then read.
 */
import { deepEqual, equal } from 'node:assert/strict'
import { beforeEach, test } from 'node:test'
import { setAccountsCurrency } from '../../../src/budget/ledger/account-currencies.ts'
import { categoryIdsByName } from '../../../src/budget/ledger/category-list.ts'
import {
  otherCurrencyFlows,
  otherCurrencyOfRows,
  otherCurrencySummary,
} from '../../../src/budget/ledger/other-currency-rows.ts'
import { emptyLedger, openFreshLedger } from '../fresh-ledger.ts'
import { addRow } from './add-row.ts'

openFreshLedger()
// Emptying has to come first, as the currencies are set anew after it. The account Everyday gets
// none here and so counts as one in the ledger's own currency.
beforeEach(() => {
  emptyLedger()
  setAccountsCurrency(['Sparkonto', 'Lönekonto'], 'SEK')
  setAccountsCurrency(['Brukskonto'], 'NOK')
})

test('the money left out of a range is named by currency, as exactly as any other sum', () => {
  // Added as plain numbers, 0.1 and 0.2 give 0.30000000000000004, while 0.3 is expected below. The
  // two dates are the first and last day of the range, and both count.
  addRow({ account: 'Sparkonto', date: '2026-03-01', amount: -0.1 })
  addRow({ account: 'Lönekonto', date: '2026-03-31', amount: -0.2 })
  addRow({ account: 'Lönekonto', date: '2026-03-15', amount: 3000, type: 'transfer' })
  addRow({ account: 'Brukskonto', date: '2026-03-15', amount: -70 })
  addRow({ account: 'Everyday', date: '2026-03-15' })
  addRow({ account: 'Sparkonto', date: '2026-04-01' })
  for (const flag of ['is_deleted', 'is_internal', 'is_split_parent'])
    addRow({ account: 'Sparkonto', [flag]: 1 })
  // Sorted by currency code and then by account name, not in the order of adding. The transfer of
  // 3000 counts as money in, and `out` is given without its sign.
  deepEqual(otherCurrencyFlows('2026-03-01', '2026-03-31'), [
    { currency: 'NOK', accounts: ['Brukskonto'], rows: 1, out: 70, in: 0 },
    { currency: 'SEK', accounts: ['Lönekonto', 'Sparkonto'], rows: 3, out: 0.3, in: 3000 },
  ])
  deepEqual(otherCurrencyFlows('2025-03-01', '2025-03-31'), [])
})

test('a merchant belongs to a currency only when it is paid in no other', () => {
  // ICA is trimmed. A merchant of just a non-breaking space counts as blank, so the name
  // Systembolaget is used. Netflix is also paid from Everyday and Vy in two currencies, so neither
  // belongs to one. The last row has no usable name at all.
  for (const [account, merchant, name] of [
    ['Sparkonto', ' ICA ', 'ICA 1'],
    ['Lönekonto', '\u00a0', 'Systembolaget\t'],
    ['Lönekonto', 'Netflix', 'NETFLIX'],
    ['Everyday', null, ' Netflix'],
    ['Lönekonto', 'Vy', 'VY'],
    ['Brukskonto', 'Vy', 'VY'],
    ['Everyday', 'Safeway', 'SAFEWAY'],
    ['Sparkonto', null, ' '],
  ] as const) {
    addRow({ account, merchant, name })
  }
  addRow({ account: 'Sparkonto', merchant: 'Hidden', is_deleted: 1 })
  // NOK stays in the list with no merchants, since its account exists even though Vy is shared.
  deepEqual(otherCurrencySummary(), [
    { currency: 'NOK', name: 'Norwegian Krone', accounts: ['Brukskonto'], merchants: [] },
    {
      currency: 'SEK',
      name: 'Swedish Krona',
      accounts: ['Lönekonto', 'Sparkonto'],
      merchants: ['ICA', 'Systembolaget'],
    },
  ])
})

test('rows share another currency when all of them are in it, and none in that of the ledger', () => {
  const groceries = categoryIdsByName().get('Groceries')!
  addRow({ account: 'Sparkonto', category_id: groceries, merchant: 'ICA' })
  addRow({ account: 'Lönekonto', merchant: 'ICA' })
  addRow({ account: 'Brukskonto', merchant: 'Vy' })
  const krona = { currency: 'SEK', currencyName: 'Swedish Krona' }
  const isIca = (row: { merchant: string | null }) => row.merchant === 'ICA'
  deepEqual(otherCurrencyOfRows(isIca, 0), { ...krona, accounts: ['Lönekonto', 'Sparkonto'] })
  // Only accounts with a matching row are named, so Lönekonto is missing although it is in SEK
  // too.
  deepEqual(
    otherCurrencyOfRows((row) => row.category_id === groceries, 0),
    { ...krona, accounts: ['Sparkonto'] },
  )
  equal(otherCurrencyOfRows(isIca, 1), null)
  // Matches rows in both SEK and NOK, so there is no single currency to name.
  equal(
    otherCurrencyOfRows(() => true, 0),
    null,
  )
  // No matching row gives null as well, not a currency with an empty list of accounts.
  equal(
    otherCurrencyOfRows(() => false, 0),
    null,
  )
})
