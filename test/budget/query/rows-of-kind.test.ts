/*
 * Sorts one fixed month of bank rows into kinds such as fees, interest, pay, cash and savings, and
 * checks the sentences told about them. The ledger is filled once while the module loads, and both
 * tests only query it, so there is no emptying between them. The first test compares the rows
 * behind each kind by statement name, and the second the wording and sums for some of the same
 * kinds. Names in German, English and Japanese make sure that a kind does not hang on one
 * language.
 */
import { deepEqual, equal } from 'node:assert/strict'
import { test } from 'node:test'
import { setAccount } from '../../../src/budget/ledger/accounts.ts'
import { answerQueryWithClaims } from '../../../src/budget/query/answer.ts'
import { readingChips } from '../../../src/budget/query/reading-chips.ts'
import { runLedgerQuery } from '../../../src/budget/query/run.ts'
import type { Worksheet } from '../../../src/budget/query/worksheet.ts'
import { type StoredRow, storeRow } from '../figures/stored-rows.ts'
import { openFreshLedger } from '../fresh-ledger.ts'
import { worksheetOf } from './worksheets.ts'

process.env.ORVEL_TODAY = '2026-07-02'
openFreshLedger()
setAccount('Checking', 'checking', 900)
setAccount('Tagesgeld', 'savings', 900)
setAccount('Visa', 'credit', 300)
setAccount('Store Card', 'credit', 0)

/**
 * Two rows with the same group are the two sides of one move between own accounts. Group c has
 * just one side stored.
 */
const move = (group: string): StoredRow => ({ type: 'transfer', is_internal: 1, transfer_group_id: group })
/**
 * The position in this array matters: listed turns a row key back into a name by it. Insert new
 * rows in any place, but store them in this order.
 */
const rows: StoredRow[] = [
  { name: 'KONTOFÜHRUNGSENTGELT', amount: -15, category: 'Bank Fees' },
  { name: 'SOLLZINSEN', amount: -4, category: 'Bank Fees' },
  { name: 'ATM手数料', amount: -2, category: 'Bank Fees' },
  { name: 'COFFEE SHOP', amount: -5, category: 'Coffee Shops' },
  { name: 'HABENZINSEN', amount: 7, category: 'Interest & Dividends', type: 'income', account: 'Tagesgeld' },
  { name: 'DIVIDENDE SIEMENS', amount: 9, category: 'Interest & Dividends', type: 'income' },
  { name: 'FINANZAMT ESSEN', amount: 642, category: 'Other Income', type: 'income' },
  { name: 'TAXI KURT', amount: 11, category: 'Other Income', type: 'income' },
  { name: 'ACME PAYROLL', amount: 3000, category: 'Wages', type: 'income' },
  { name: 'BARGELD', amount: -100, category: 'Withdrawal', type: 'transfer', is_internal: 1 },
  // What nobody has filed yet.
  { name: 'カ－ド', merchant: 'セブンＡＴＭ', amount: -200, category: 'Other' },
  { name: '手数料', merchant: 'セブンＡＴＭ', amount: -2, category: 'Bank Fees' },
  { name: 'ATM WITHDRAWAL 5TH AVE', amount: -60, category: 'Other' },
  { name: 'TO VISA', amount: -250, category: 'Credit Card Payment', ...move('a') },
  { name: 'THANK YOU', amount: 250, category: 'Credit Card Payment', account: 'Visa', ...move('a') },
  // Paid from an account that the ledger does not hold.
  {
    ...{ name: 'PAYMENT RECEIVED', amount: 30, category: 'Credit Card Payment', account: 'Store Card' },
    ...{ type: 'transfer', is_internal: 1 },
  },
  { name: 'OXBOW AUTO', amount: -310, category: 'Car Payment' },
  { name: 'TO SAVINGS', amount: -500, category: 'Account Transfer', ...move('b') },
  { name: 'FROM CHECKING', amount: 500, category: 'Account Transfer', account: 'Tagesgeld', ...move('b') },
  { name: 'BACK TO CHECKING', amount: -40, category: 'Account Transfer', account: 'Tagesgeld', ...move('c') },
  { name: 'ACME WEIHNACHTSGELD', amount: 800, category: 'Wages', type: 'income' },
]
// The row comes last in the spread, so its own type or account replaces these defaults.
for (const row of rows) storeRow({ date: '2026-06-05', type: 'expense', account: 'Checking', ...row })

/** The statement names of the rows behind a worksheet. */
function listed(fields: Partial<Worksheet>): string[] {
  const { rows: found } = runLedgerQuery(worksheetOf({ groupBy: 'transaction', ...fields }))
  // Keys count from 1 in the order of storing, so key 1 is rows[0]. This holds only as long as
  // nothing else is stored in the fresh ledger first. The sort goes by character code, which puts
  // Latin names before Japanese ones, and the expected names below follow that order.
  return found.map(({ key }) => rows[Number(key) - 1].name!).toSorted()
}

test('each kind has its own rows, own moves among them', () => {
  // A payment between own accounts is counted once. The paying side stands for it, as with TO
  // VISA, unless the question is about the card's account or no paying side is stored, as with
  // PAYMENT RECEIVED. Savings are seen from the savings account, so money arriving there is a
  // credit and TO SAVINGS is not listed.
  const cases: [Partial<Worksheet>, ...names: string[]][] = [
    [{ rows: 'fees', metric: 'debit' }, 'ATM手数料', 'KONTOFÜHRUNGSENTGELT', '手数料'],
    [{ rows: 'interest', metric: 'debit' }, 'SOLLZINSEN'],
    [{ rows: 'interest', metric: 'credit' }, 'HABENZINSEN'],
    [{ rows: 'tax refunds', metric: 'credit' }, 'FINANZAMT ESSEN'],
    [{ rows: 'pay', metric: 'credit' }, 'ACME PAYROLL', 'ACME WEIHNACHTSGELD'],
    [{ rows: 'salary', metric: 'credit' }, 'ACME PAYROLL'],
    [{ rows: 'bonus', metric: 'credit' }, 'ACME WEIHNACHTSGELD'],
    // "TAXI" holds a tax by its letters alone.
    [{ rows: 'side income', metric: 'credit' }, 'TAXI KURT'],
    [{ rows: 'cash', metric: 'debit' }, 'ATM WITHDRAWAL 5TH AVE', 'BARGELD', 'カ－ド'],
    [{ rows: 'card payments', metric: 'debit' }, 'PAYMENT RECEIVED', 'TO VISA'],
    [{ rows: 'card payments', metric: 'debit', account: 'Visa' }, 'THANK YOU'],
    [{ rows: 'loan payments', metric: 'debit' }, 'OXBOW AUTO'],
    [{ rows: 'savings', metric: 'credit' }, 'FROM CHECKING'],
    [{ rows: 'savings', metric: 'debit' }, 'BACK TO CHECKING'],
    [{ rows: 'fees', metric: 'debit', scope: { kind: 'merchant', name: 'atm', keyword: true } }, 'ATM手数料'],
  ]
  for (const [fields, ...names] of cases) deepEqual(listed(fields), names, fields.rows)
})

test('answers and chips say what was counted, also where there is none', () => {
  const text = (fields: Partial<Worksheet>) => {
    // A refusal takes the place of the text, so an unexpected one shows up in the comparison with
    // its own words.
    const answer = answerQueryWithClaims(worksheetOf(fields))
    return answer.error ?? answer.text
  }
  // The three withdrawals are 100 + 200 + 60 = 360. The fee of 2 at the same machine is not cash
  // and stays out.
  equal(text({ rows: 'cash', metric: 'debit' }), 'You took out $360 in cash in June 2026.')
  equal(text({ rows: 'savings', metric: 'credit' }), 'You moved $500 into savings in June 2026.')
  equal(text({ rows: 'savings', metric: 'debit' }), 'You moved $40 out of savings in June 2026.')
  equal(text({ rows: 'cash', metric: 'debit', account: 'Visa' }), 'No cash withdrawals on Visa in June 2026.')
  // Salary leaves out the bonus but mentions it, so that 3,000 is not taken for all the pay of the
  // month.
  equal(
    text({ rows: 'salary', metric: 'credit' }),
    '$3,000 came in as salary during June 2026. A bonus of $800 came on top.',
  )
  // Here the bonus is taken out of the wider kind: 3,000 + 800 = 3,800 in all, less 800.
  equal(
    text({ rows: 'pay', metric: 'credit', exclude: [{ kind: 'bonus', label: 'the bonus' }] }),
    'Leaving out the bonus, $3,000 came in during June 2026: $3,800 in all, $800 less.',
  )
  equal(
    text({ rows: 'bonus', metric: 'credit', account: 'Visa' }),
    'No pay on Visa in June 2026 is called a bonus.',
  )
  // The first chip names what is measured, and it has to follow the kind of rows rather than speak
  // of money out in general.
  const [measure] = readingChips(worksheetOf({ rows: 'cash', metric: 'debit' }))
  equal(measure.label, 'Cash taken out')
})
