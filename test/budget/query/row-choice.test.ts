/*
 * Pins which stored rows a worksheet selects, by merchant, account, category, kind, amount and
 * newness, and how those limits are put into words. Most tests store a handful of rows and pass
 * worksheet fields to kept, which runs rowFilter over ledgerRows and returns the statement names
 * that remain. The later ones call findCategory, withinAmountBounds and the phrase builders
 * directly. Names that almost match are stored beside those that should, so a looser comparison
 * shows up as an extra name.
 */
import { deepEqual, equal } from 'node:assert/strict'
import { beforeEach, test } from 'node:test'
import { ledgerRows } from '../../../src/budget/figures/ledger-rows.ts'
import { setAccount } from '../../../src/budget/ledger/accounts.ts'
import { createCategory } from '../../../src/budget/ledger/category-changes.ts'
import { constraintPhrase, exclusionLabel } from '../../../src/budget/query/constraint-words.ts'
import { findCategory, rowFilter, withinAmountBounds } from '../../../src/budget/query/row-choice.ts'
import type { Exclusion, Scope, Worksheet } from '../../../src/budget/query/worksheet.ts'
import { type StoredRow, storeRow } from '../figures/stored-rows.ts'
import { emptyLedger, openFreshLedger } from '../fresh-ledger.ts'
import { worksheetOf } from './worksheets.ts'

process.env.ORVEL_TODAY = '2026-06-30'
openFreshLedger()
beforeEach(emptyLedger)

function store(...rows: StoredRow[]) {
  // The row is spread last, so a type of its own replaces the default expense.
  for (const row of rows) storeRow({ type: 'expense', ...row })
}

/** The statement names of the rows that a worksheet is about. */
function kept(fields: Partial<Worksheet>): string[] {
  return ledgerRows()
    .filter(rowFilter(worksheetOf(fields)))
    .map(({ name }) => name)
}

const merchant = (name: string, more: object = {}): Scope => ({ kind: 'merchant', name, ...more })
const exclude = (parts: Partial<Exclusion>) => ({ exclude: [{ label: 'that', ...parts }] })

test('a merchant is known by its names, or by the beginning of a word', () => {
  store(
    { name: 'TARGET 0412' },
    { name: 'Target' },
    { name: 'CARD 77', merchant: 'SQ *IRON GYM' },
    { name: 'AMAZON MKTP', merchant: 'Audible' },
    { name: 'www amazon' },
    { name: 'XAMAZON' },
    { name: '株式会社セブン' },
  )
  // A plain name must start a word, so XAMAZON is out, and it is compared with the assigned
  // merchant where there is one. Japanese has no spaces between words, so there a match inside the
  // text counts. The last case holds characters special to regular expressions and must find
  // nothing rather than throw.
  const cases: [Scope, string[]][] = [
    [merchant('Target', { members: ['Target'] }), ['TARGET 0412', 'Target']],
    [merchant('Iron Gym', { exact: true }), ['CARD 77']],
    // The statement line counts where somebody has given the row another merchant.
    [merchant('Amazon', { members: ['amazon mktp'] }), ['AMAZON MKTP']],
    [merchant('amazon'), ['www amazon']],
    [merchant('セブン'), ['株式会社セブン']],
    [merchant('c++ (shop'), []],
  ]
  for (const [scope, names] of cases) deepEqual(kept({ scope }), names, JSON.stringify(scope))
})

test('fees and interest are known in every language, and by where the bank filed them', () => {
  store(
    { name: 'CHASE ANNUAL FEE' },
    { name: 'FEED STORE' },
    { name: 'Kontoführung', category: 'Bank Fees' },
    { name: 'SOLLZINSEN', category: 'Bank Fees' },
    { name: 'MIETZINS JULI' },
    { name: 'PINTEREST ADS' },
    { name: '利息', type: 'income', amount: 3 },
    { name: 'SAVER BONUS', type: 'income', amount: 3, category: 'Interest & Dividends' },
    { name: 'VANGUARD DIVIDEND', type: 'income', amount: 3, category: 'Interest & Dividends' },
  )
  const fee = merchant('fee', { keyword: true })
  // FEED STORE only begins like the word. SOLLZINSEN is filed under Bank Fees as well, but its
  // name says interest, so it belongs to the next question and not to this one.
  deepEqual(kept({ scope: fee }), ['CHASE ANNUAL FEE', 'Kontoführung'])
  deepEqual(kept({ scope: fee, among: { kind: 'merchant', names: ['Chase'] } }), ['CHASE ANNUAL FEE'])
  // The bonus has no word for interest and gets in by its category. The dividend shares that
  // category and is kept out by its name.
  deepEqual(kept({ scope: merchant('interest', { keyword: true }) }), ['SOLLZINSEN', '利息', 'SAVER BONUS'])
})

test('an account of exactly that name stands alone', () => {
  store(
    { name: 'a', account: 'Savings' },
    { name: 'b', account: 'Joint Savings' },
    { name: 'c', account: 'Visa 12' },
  )
  // A full match shuts out Joint Savings. The shorter text on the next line equals no name, so
  // there both accounts match by a part.
  deepEqual(kept({ scope: { kind: 'account', name: 'savings' } }), ['a'])
  deepEqual(kept({ account: 'saving' }), ['a', 'b'])
  deepEqual(kept(exclude({ account: 'Savings' })), ['b', 'c'])
  // In a list the names must be complete: Joint alone does not bring in Joint Savings.
  deepEqual(kept({ among: { kind: 'account', names: ['visa 12', 'Joint'] } }), ['c'])
})

test('every constraint must hold, and whatever matches an exclusion is out', () => {
  setAccount('Blue Card', 'credit', 300)
  store(
    { name: 'bread', category: 'Groceries', account: 'Blue Card', date: '2026-05-05' },
    { name: 'soup', category: 'Restaurants & Bars', pending: 1 },
    { name: 'shoes', category: 'Clothing' },
    { name: 'shoes back', category: 'Clothing', amount: 10 },
    { name: 'loan back', category: 'Car Payment', amount: 10 },
    { name: 'pay', category: 'Wages', type: 'income', amount: 900 },
  )
  const all = ['bread', 'soup', 'shoes', 'shoes back', 'loan back', 'pay']
  // The parts of one exclusion must all hold for a row to be dropped, so Clothing together with
  // refunds removes the returned shoes and keeps the bought ones. An unknown category selects
  // nothing as a constraint, yet removes nothing as an exclusion.
  const cases: [Partial<Worksheet>, string[]][] = [
    [{ scope: { kind: 'category', name: 'food & dining' } }, ['bread', 'soup']],
    [{ category: 'Food & Dining', account: 'blue' }, ['bread']],
    [{ category: 'No such thing' }, []],
    [
      { among: { kind: 'category', names: ['Groceries', 'Clothing', 'No such thing'] } },
      ['bread', 'shoes', 'shoes back'],
    ],
    [{ among: { kind: 'month', names: ['2026-05'] } }, ['bread']],
    [{ rows: 'refunds' }, ['shoes back']],
    [exclude({ accountKind: 'debt' }), all.slice(1)],
    [exclude({ category: 'Clothing', refunds: true }), all.filter((name) => name !== 'shoes back')],
    [exclude({ kind: 'income' }), all.slice(0, -1)],
    [exclude({ kind: 'pending' }), all.filter((name) => name !== 'soup')],
    [exclude({ kind: 'hidden' }), all],
    [exclude({ period: { kind: 'month', month: '2026-05' } }), all.slice(1)],
    // Neither a name that nobody has nor an empty exclusion takes the rest along.
    [exclude({ category: 'No such thing' }), all],
    [exclude({}), all],
  ]
  for (const [fields, names] of cases) {
    // Both sides are sorted because only the choice of rows is under test here.
    deepEqual(kept(fields).sort(), names.toSorted(), JSON.stringify(fields))
  }
})

test('new merchants are those whose first row ever lies in the period', () => {
  store(
    { name: 'old', date: '2026-02-10', amount: 10 },
    { name: 'old', date: '2026-03-10' },
    { name: 'new', date: '2026-03-02' },
    { name: 'new', date: '2026-04-02' },
    { name: 'employer', date: '2026-03-05', type: 'income', amount: 10 },
  )
  // The period decides who is new, not which rows are kept, so the April row of the new merchant
  // stays. The old one is ruled out by its refund in February, and income never makes a new
  // merchant.
  deepEqual(kept({ newMerchants: true, period: { kind: 'month', month: '2026-03' } }), ['new', 'new'])
})

test('a category is found by its name, by a part of it, or in a longer text', () => {
  const cases = {
    'gas & fuel': 'Gas & Fuel',
    gas: 'Gas & Fuel',
    'coffee shops near me': 'Coffee Shops',
    car: 'Car Payment',
    care: 'Personal Care',
    '  ': undefined,
    zebra: undefined,
  }
  // Whole words go before beginnings: car finds Car Payment and care finds Personal Care, although
  // each text shares letters with the other name. Blank text must not match everything.
  for (const [text, name] of Object.entries(cases)) equal(findCategory(text)?.name, name, text)
  createCategory({ name: 'Gas' })
  // An exact name now exists and wins over the longer one found before.
  equal(findCategory('gas')?.name, 'Gas')
})

test('a bound is exclusive unless it says otherwise', () => {
  const bounds = worksheetOf({ minAmount: 50, maxAmount: 100, maxInclusive: true })
  deepEqual(
    [50, 50.01, 100, 100.01].map((size) => withinAmountBounds(size, bounds)),
    [false, true, true, false],
  )
  // In floating point 0.1 + 0.2 is slightly more than 0.3, so a bare comparison would let it past
  // an exclusive minimum of 0.3.
  equal(withinAmountBounds(0.1 + 0.2, worksheetOf({ minAmount: 0.3 })), false)
  equal(withinAmountBounds(50, worksheetOf({ minAmount: 50, minInclusive: true })), true)
})

test('constraints in words', () => {
  const march = { kind: 'month', month: '2026-03' } as const
  const label = (label: string, month: string) =>
    exclusionLabel({ label, period: march }, worksheetOf({ period: { kind: 'month', month } }))
  // The month is told only where it differs from that of the question, so the same exclusion loses
  // it on the next line. A label that is nothing but the month keeps it.
  equal(label('Rent of March 2026', '2026-04'), 'Rent (March 2026)')
  equal(label('Rent (March 2026)', '2026-03'), 'Rent')
  equal(label('March 2026', '2026-04'), 'March 2026')

  equal(
    constraintPhrase(worksheetOf({ category: 'groceries', account: 'Checking', newMerchants: true })),
    ' in Groceries on Checking at new merchants',
  )
  // The name already in the scope is not repeated, and with a merchant given the words about new
  // ones are dropped. The pipe and the bracket pair are altered because Markdown would read them
  // as a table border and a link.
  equal(
    constraintPhrase(
      worksheetOf({
        scope: merchant('Amazon'),
        newMerchants: true,
        among: { kind: 'merchant', names: ['amazon', 'A|B', 'Costco'] },
        exclude: [{ label: 'Rent' }, { label: '[x](http://y)' }],
      }),
    ),
    ' leaving out Rent and [x] (http://y) at A/B and Costco',
  )
})
