/*
 * Imports the statement of a wallet and that of the bank behind it, and checks that a payment
 * found in both counts once. The bank's row is the one marked internal, while the wallet's row,
 * which names the shop or person, keeps counting. The tests read the mark straight from the ledger
 * and also check the month's total, an export and its return, and what happens when the wallet's
 * rows are hidden.
 */
import { deepEqual, equal } from 'node:assert/strict'
import { beforeEach, test } from 'node:test'
import { monthSpend } from '../../src/budget/figures/spending.ts'
import { ledgerDb } from '../../src/budget/ledger/ledger-file.ts'
import { writeAndPair } from '../../src/budget/ledger/paired-write.ts'
import { rowCounts, setTransactionsHidden } from '../../src/budget/ledger/row-operations.ts'
import { exportCsv } from '../../src/import/export.ts'
import { importCsv } from '../../src/import/write.ts'
import { emptyLedger, openFreshLedger } from '../budget/fresh-ledger.ts'

openFreshLedger()
// Each test starts without rows, since the same two files are imported again and again.
beforeEach(emptyLedger)

/**
 * Payments 1 and 4 were funded by a bank account or its card. The bagels came out of the wallet's
 * balance, so no bank row belongs to them.
 */
const wallet = `ID,Datetime,Type,Status,Note,From,To,Amount (total),Funding Source,Destination
1,2026-06-02T03:15:53,Payment,Complete,Tickets,Ann Lee,Tom Ray,- $25.00,Bank Checking*1234,
2,2026-06-03T03:15:53,Payment,Complete,Bagels,Ann Lee,Tom Ray,- $9.00,Venmo balance,
3,2026-06-04T03:15:53,Payment,Complete,Dinner,Mia Fox,Ann Lee,+ $25.00,,Venmo balance
4,2026-06-09T03:15:53,Merchant Transaction,Complete,,Ann Lee,Local Eats,- $18.50,Visa Debit *1559,
`
/**
 * Two rows are bait: SAFEWAY and PAYPAL have the amounts of payments 1 and 4 but name something
 * else. The last row has no payment of 40.00 in the wallet.
 */
const bank = `Date,Description,Amount
06/01/2026,SAFEWAY #12,-25.00
06/04/2026,VENMO PAYMENT 1029384756,-25.00
06/05/2026,PAYPAL INST XFER SPOTIFY,-18.50
06/11/2026,VENMO PAYMENT 1029384799,-18.50
06/20/2026,VENMO PAYMENT 1029384801,-40.00
`
const files = { 'VenmoStatement_June_2026.csv': wallet, 'checking.csv': bank }
const internal = () =>
  ledgerDb().prepare('SELECT name FROM transactions WHERE is_internal = 1 ORDER BY date').pluck().all()

test('a payment of a wallet for which the bank paid counts once, whichever file comes first', () => {
  const names = Object.keys(files) as (keyof typeof files)[]
  for (const order of [names, names.toReversed()]) {
    emptyLedger()
    // The account is called after the file, so the rows of the two files lie in different
    // accounts.
    for (const name of order) importCsv(name, files[name], name.replace('.csv', ''))
    deepEqual(internal(), ['VENMO PAYMENT 1029384756', 'VENMO PAYMENT 1029384799'], order.join())
    // The shop, the bagels and the bank's own rows count, and each of the two payments once.
    equal(monthSpend('2026-06').totalSpent, 25 + 25 + 9 + 18.5 + 18.5 + 40)
    // What to ask is asked of the payment, not of the bank's row.
    equal(rowCounts().needsReview, 5)
  }

  // The export must carry the pairs as well: read into an empty ledger, it gives the same two
  // internal rows and the same text again.
  const exported = exportCsv()
  emptyLedger()
  const { needsReview } = importCsv('orvel.csv', exported, 'Orvel')
  equal(needsReview, rowCounts().needsReview)
  equal(internal().length, 2)
  equal(exportCsv(), exported)
})

test('once the payment is gone, what the bank paid counts again', () => {
  for (const [name, text] of Object.entries(files)) importCsv(name, text, name)
  const ids = ledgerDb().prepare("SELECT id FROM transactions WHERE account LIKE 'Venmo%'").pluck().all()
  // Hiding the rows inside writeAndPair has the pairs worked out anew, and the bank's rows lose
  // their mark.
  writeAndPair(() => setTransactionsHidden(ids as number[], true))
  deepEqual(internal(), [])
})

test('a row without a name is called after its kind, not after a code', () => {
  const text = `Transaction ID,Date,Transaction Type,Amount,Status,Notes,Name of sender/receiver
4vk2qt1z,2026-06-02,Cash out,-150.00,TRANSFER SENT,,
7hd3mw8a,2026-06-03,Sent P2P,-25.00,PAYMENT SENT,tacos,Maria Lopez
9xb5rc2e,2026-06-09,Savings Internal Transfer,-30.00,COMPLETE,,
`
  importCsv('wallet.csv', text, 'Wallet')
  const rows = ledgerDb().prepare('SELECT name, type FROM transactions ORDER BY date').raw().all()
  // Only the second row names a person. The others take their transaction type as name, not the
  // code in the first column.
  deepEqual(rows, [
    ['Cash out', 'transfer'],
    ['Maria Lopez', 'expense'],
    ['Savings Internal Transfer', 'transfer'],
  ])
})
