/*
 * Checks how the currency of an account is stored and shown relative to that of the ledger, which
 * is US dollars after each reset. An account is foreign by comparison, so changing the region
 * turns the verdict around without touching a row. The last test follows the currencies in use
 * into the symbols they are shown with.
 */
import { deepEqual, equal, throws } from 'node:assert/strict'
import { beforeEach, test } from 'node:test'
import {
  accountCurrencyStatus,
  currenciesInPlay,
  moneyStyleForCurrency,
  otherCurrencyAccounts,
  otherCurrencyStyles,
  setAccountsCurrency,
} from '../../../src/budget/ledger/account-currencies.ts'
import { setCurrentRegion } from '../../../src/budget/money/regions.ts'
import { emptyLedger, openFreshLedger } from '../fresh-ledger.ts'

const db = openFreshLedger()
beforeEach(emptyLedger)

function store(name: string, currency: string | null) {
  // Writes the code exactly as given, whereas setAccountsCurrency stores 'sek' as 'SEK' and the
  // ledger's own code as null.
  db.prepare(
    "INSERT INTO accounts (name, kind, as_of, currency) VALUES (?, 'checking', '2026-03-01', ?)",
  ).run(name, currency)
}

test('an account is in another currency when its code is not that of the ledger, in any case', () => {
  store('Lön', 'sek')
  store('Everyday', 'usd')
  store('Cash', '')
  store('Card', null)
  deepEqual([...otherCurrencyAccounts()], [['Lön', 'SEK']])
  deepEqual(accountCurrencyStatus(['Nowhere', 'Lön', 'Everyday']), [
    { name: 'Nowhere', exists: false, currency: null, chosen: false },
    { name: 'Lön', exists: true, currency: 'SEK', chosen: false },
    { name: 'Everyday', exists: true, currency: null, chosen: false },
  ])
  // With kronor as the ledger's currency, Lön is at home and Everyday is foreign. The empty and
  // the null code follow the ledger.
  setCurrentRegion('SE')
  deepEqual([...otherCurrencyAccounts()], [['Everyday', 'USD']])
})

test('a chosen currency is stored for every account, one without a record too; that of the ledger as none', () => {
  store('Everyday', null)
  setAccountsCurrency(['Everyday', 'Lön'], 'sek')
  setAccountsCurrency(['Card'], 'usd')
  deepEqual(
    db.prepare('SELECT name, kind, has_balance, currency, currency_chosen FROM accounts').raw().all(),
    [
      ['Everyday', 'checking', 1, 'SEK', 1],
      ['Lön', 'unknown', 0, 'SEK', 1],
      ['Card', 'unknown', 0, null, 1],
    ],
  )
  // An unusable name fails the whole call: Everyday comes first in the list, yet keeps SEK instead
  // of being reset to none.
  throws(() => setAccountsCurrency(['Everyday', {} as string], null))
  equal(otherCurrencyAccounts().get('Everyday'), 'SEK')
})

test('the symbol of a currency gives way to its code when another currency of the ledger bears it', () => {
  equal(moneyStyleForCurrency('sek').symbol, 'kr')
  setAccountsCurrency(['Konto'], 'NOK')
  setAccountsCurrency(['Lön'], 'SEK')
  setAccountsCurrency(['Tagesgeld'], 'EUR')
  deepEqual(currenciesInPlay(), ['USD', 'EUR', 'NOK', 'SEK'])
  equal(moneyStyleForCurrency('usd').symbol, '$')
  // NOK and SEK share the symbol kr, so both fall back to their codes, while the dollar and the
  // euro keep their signs.
  equal(moneyStyleForCurrency('sek').symbol, 'SEK')
  const symbols = Object.entries(otherCurrencyStyles()).map(([code, { symbol }]) => [code, symbol])
  deepEqual(symbols, [
    ['EUR', '€'],
    ['NOK', 'NOK'],
    ['SEK', 'SEK'],
  ])
})
