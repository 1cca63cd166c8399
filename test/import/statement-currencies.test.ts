/*
 * Checks that a bank statement with several accounts or currencies is divided so that no account
 * mixes its money. The helper writes a statement in the MT940 format, reads it, previews and
 * imports it, and returns how it was split, which card the window would show and which accounts
 * keep a currency other than the ledger's.
 */
import { deepEqual, equal } from 'node:assert/strict'
import { beforeEach, test } from 'node:test'
import { otherCurrencyAccounts } from '../../src/budget/ledger/account-currencies.ts'
import { importCurrency } from '../../src/import/currency-card.ts'
import { analyzeCsv } from '../../src/import/preview.ts'
import { readBankFile } from '../../src/import/readers/bank-file.ts'
import { importCsv } from '../../src/import/write.ts'
import { emptyLedger, openFreshLedger } from '../budget/fresh-ledger.ts'

openFreshLedger()
beforeEach(emptyLedger)

/** Each as its account, its currency and the day of a purchase, if there was one. */
async function importStatements(...statements: (readonly [string, string, string?])[]) {
  const text = statements.map(([account, currency, day]) => {
    // A debit of 1 on the given day. Without a day the account has an opening balance and no rows.
    const purchase = day ? `:61:${day}D1,NMSC\n:86:Shop\n` : ''
    return `:20:A\n:25:${account}\n:60F:C260701${currency}9,\n${purchase}`
  })
  const file = await readBankFile('july.sta', Buffer.from(text.join('')), String)
  equal(file.refused, undefined)
  const { currencySplit: split } = analyzeCsv(file.text, file.name, file.options)
  // One name is given for the whole file, but where the preview splits it, the rows go to the
  // accounts of the split.
  importCsv(file.name, file.text, 'Everyday', file.options)
  const { card } = importCurrency({ statementCurrency: file.currency, split }, ['Everyday'])
  return { split, card: card.kind, kept: [...otherCurrencyAccounts()] }
}

test('each account of a statement is kept in its own currency', async () => {
  // The ledger counts in US dollars, so DE11 is kept with its euros and DE22 needs no entry.
  deepEqual(await importStatements(['DE11', 'EUR', '260702'], ['DE22', 'USD', '260703']), {
    card: 'split',
    split: [
      { account: 'DE11', currency: 'EUR', rows: 1 },
      { account: 'DE22', currency: 'USD', rows: 1 },
    ],
    kept: [['DE11', 'EUR']],
  })
})

test('one number with several currencies gives an account for each', async () => {
  // The number alone would put euros and pounds into one account, so the currency becomes part of
  // both names.
  const { split, kept } = await importStatements(['7', 'EUR', '260702'], ['7', 'GBP', '260703'])
  deepEqual(
    split?.map(({ account }) => account),
    ['7 EUR', '7 GBP'],
  )
  deepEqual(kept, [
    ['7 EUR', 'EUR'],
    ['7 GBP', 'GBP'],
  ])
})

test('an account without transactions makes no second currency', async () => {
  // The dollars belong to an account without rows, so euros are the one currency that remains and
  // there is no split.
  const { split, card } = await importStatements(['7', 'USD'], ['8', 'EUR', '260703'])
  // A single currency is asked about.
  deepEqual([split, card], [undefined, 'account'])
})
