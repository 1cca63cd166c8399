/*
 * Checks how an import settles on a currency, from the signs in a file through the question the
 * person is shown to taking back a change of country. All tests share one ledger, opened once and
 * emptied before each of them. Within a test the ledger fills up step by step, so later assertions
 * depend on the rows and accounts that earlier lines put there.
 */
import { deepEqual, equal, throws } from 'node:assert/strict'
import { beforeEach, test } from 'node:test'
import { otherCurrencyAccounts, setAccountsCurrency } from '../../src/budget/ledger/account-currencies.ts'
import { ledgerDb } from '../../src/budget/ledger/ledger-file.ts'
import { currentRegion } from '../../src/budget/money/regions.ts'
import { type CurrencyFacts, fileCurrencyForCard, importCurrency } from '../../src/import/currency-card.ts'
import { setRegion, undoLedgerSwitch } from '../../src/import/ledger-switch.ts'
import { importSample } from '../../src/import/sample.ts'
import { importCsv } from '../../src/import/write.ts'
import { emptyLedger, openFreshLedger } from '../budget/fresh-ledger.ts'
import { addRow } from '../budget/ledger/add-row.ts'

openFreshLedger()
beforeEach(emptyLedger)

test('the surest sign of a currency counts', () => {
  // A currency merely guessed from the script gives way to a seen '£', which turns EUR into GBP. A
  // '$' belongs to many currencies, so it neither displaces JPY nor settles anything alone.
  for (const [facts, expected] of [
    [{ statementCurrency: 'SEK', fileCurrency: 'EUR' }, ['SEK', 'stated']],
    [{ fileCurrency: 'EUR', fileCurrencyBy: 'stated', currencySeen: '£' }, ['EUR', 'stated']],
    [{ fileCurrency: 'EUR', fileCurrencyBy: 'script', currencySeen: '£' }, ['GBP', 'stated']],
    [{ fileCurrency: 'JPY', fileCurrencyBy: 'script', currencySeen: '$' }, ['JPY', 'likely']],
    [{ currencySeen: '$' }, null],
  ] as [CurrencyFacts, [string, string] | null][]) {
    const found = fileCurrencyForCard(facts)
    deepEqual(found && [found.currency, found.by], expected, JSON.stringify(facts))
  }
})

test('the question fits what the ledger holds', () => {
  const ask = (currency: string | null, accounts = ['Konto']) =>
    importCurrency({ statementCurrency: currency }, accounts)
  // With nothing in the ledger yet, SEK can become the currency of the whole ledger, so the card
  // offers a switch to region SE.
  const { card, styles, switchRegion } = ask('SEK')
  deepEqual(card, { kind: 'ledger', file: 'SEK', by: 'stated', home: 'USD', accounts: ['Konto'] })
  deepEqual([Object.keys(styles), switchRegion], [['USD', 'SEK'], 'SE'])
  equal(ask(null).card.kind, 'none')
  equal(ask('USD').card.kind, 'none')

  addRow({ source: 'manual' })
  equal(ask('SEK').card.kind, 'account')
  ledgerDb().exec("INSERT INTO accounts (name, kind, as_of) VALUES ('Konto', 'checking', '2026-03-01')")
  equal(ask('USD').card.kind, 'none')
  // Once the account has SEK of its own, the file is compared with that and not with the home
  // currency, so EUR differs.
  setAccountsCurrency(['Konto'], 'SEK')
  deepEqual(ask('EUR').card, {
    kind: 'remembered',
    file: 'EUR',
    by: 'stated',
    home: 'USD',
    accounts: ['Konto'],
    currency: 'SEK',
    differs: true,
  })
  const split = ['EUR', 'GBP'].map((currency) => ({ account: `A · ${currency}`, currency, rows: 1 }))
  equal(importCurrency({ split }, ['A']).card.kind, 'split')
})

test('a change of country for a file is taken back, and the rows of the file stay', () => {
  importSample()
  equal(setRegion('SE').reseeded, true)
  importCsv('b.csv', 'Date,Description,Amount\n2026-03-01,BAGERI,-9.00', 'Konto', {
    accountCurrency: { currency: null, accounts: ['Konto'] },
  })
  const undo = (region: string) => undoLedgerSwitch(region, ['Konto'], 'SEK')
  throws(() => undo('zz'), { message: 'zz is not a country Orvel knows.' })

  // On any failure the ledger stays as it was.
  ledgerDb().exec("CREATE TEMP TRIGGER full BEFORE UPDATE ON accounts BEGIN SELECT raise(ABORT, 'full'); END")
  // The trigger aborts the update of the account, and the next check shows that the region did not
  // change without it.
  throws(() => undo('US'), /full/)
  ledgerDb().exec('DROP TRIGGER full')
  deepEqual([currentRegion().code, otherCurrencyAccounts().size], ['SE', 0])

  equal(undo('US').style.currency, 'USD')
  // The sample made room for the file and does not come back.
  deepEqual(ledgerDb().prepare('SELECT name FROM transactions').pluck().all(), ['BAGERI'])
  // The amount was read as kronor, so the account must keep SEK once the ledger is back in USD.
  deepEqual([...otherCurrencyAccounts()], [['Konto', 'SEK']])
})
