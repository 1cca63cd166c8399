/*
 * Runs grouped ledger queries end to end and checks the rows, totals, notes and coverage texts
 * they give back. Tests write rows with pay, query them through run, and often flatten the result
 * with amounts into strings such as "May 2026 112". They share one ledger, emptied before each
 * test, so a test sees just the rows it stored itself. Today is fixed at 18 June 2026, which makes
 * June the month still running.
 */
import { deepEqual, equal, match } from 'node:assert/strict'
import { beforeEach, test } from 'node:test'
import { composeAnswer } from '../../../src/budget/query/compose-answer.ts'
import type { QueryResult } from '../../../src/budget/query/query-records.ts'
import { runLedgerQuery } from '../../../src/budget/query/run.ts'
import type { Worksheet } from '../../../src/budget/query/worksheet.ts'
import { type StoredRow, storeRow } from '../figures/stored-rows.ts'
import { emptyLedger, openFreshLedger } from '../fresh-ledger.ts'
import { worksheetOf } from './worksheets.ts'

process.env.ORVEL_TODAY = '2026-06-18'
openFreshLedger()
beforeEach(emptyLedger)

const allTime = { period: { kind: 'all' } } as const
/**
 * The fields come after allTime in the spread, so a test that passes its own period replaces the
 * whole-history default.
 */
const run = (fields: Partial<Worksheet>) => runLedgerQuery(worksheetOf({ ...allTime, ...fields }))
const amounts = ({ rows }: QueryResult) => rows.map(({ label, amount }) => `${label} ${amount}`)

/**
 * The sign of the amount picks type and category, and zero would count as an expense. What is
 * passed in more comes last and wins, even over name: the overdraft row is stored as OVERDRAFT
 * FEE, and its First Bank argument is dropped.
 */
function pay(date: string, merchant: string, amount: number, more: StoredRow = {}) {
  const type = amount > 0 ? 'income' : 'expense'
  const category = amount > 0 ? 'Wages' : 'Groceries'
  storeRow({ date, name: merchant, amount, type, category, ...more })
}

/** The file begins on March 10; April and May are whole; June runs. */
function storeFourMonths() {
  pay('2026-03-10', 'Market', -10)
  pay('2026-03-31', 'Acme', 900)
  pay('2026-04-02', 'Market', -60)
  pay('2026-04-30', 'Acme', 1000)
  pay('2026-05-02', 'Market', -100)
  pay('2026-05-29', 'Acme', 3000)
  pay('2026-05-30', 'First Bank', -12, { name: 'OVERDRAFT FEE', category: 'Bank Fees' })
  pay('2026-06-01', 'Market', -5)
}

test('groups of every metric are ranked, averaged and counted', () => {
  storeFourMonths()
  const byMonth = (fields: Partial<Worksheet>) => amounts(run({ groupBy: 'month', ...fields }))
  // Incomes are 900 in March, 1000 in April and 3000 in May, so rank 2 below means April.
  deepEqual(byMonth({ metric: 'income', aggregate: 'max' }), ['May 2026 3000'])
  deepEqual(byMonth({ metric: 'income', aggregate: 'max', rank: 2 }), ['April 2026 1000'])
  // April leaves 1000 - 60 = 940 and May 3000 - 112 = 2888. March (890) and June (-5) are lower,
  // but a month known in part cannot win a minimum.
  deepEqual(byMonth({ metric: 'net', aggregate: 'min' }), ['April 2026 940'])
  deepEqual(byMonth({ metric: 'debit', aggregate: 'max' }), ['May 2026 112'])
  // Eight rows are stored and five are counted: the count covers the expenses and passes over the
  // three incomes. Partial months do appear here, since no aggregate is asked for.
  deepEqual(byMonth({ metric: 'count', sort: 'name' }), [
    'March 2026 1',
    'April 2026 1',
    'May 2026 2',
    'June 2026 1',
  ])
  equal(run({ metric: 'count', groupBy: 'month' }).total, 5)
  deepEqual(amounts(run({ metric: 'debit', groupBy: 'merchant' })), ['Market 175', 'Overdraft Fee 12'])
  // There are just two merchants, so rank 3 finds no row, and beyond carries the number of groups
  // there were.
  const beyond = run({ metric: 'debit', groupBy: 'merchant', aggregate: 'max', rank: 3 })
  deepEqual([beyond.rows, beyond.beyond], [[], 2])
})

test('an average month leaves out those that the ledger knows in part, and says so', () => {
  storeFourMonths()
  // April costs 60 and May 100 + 12 = 112, so the average is 172 / 2 = 86 over two rows. With
  // March (10) and June (5) it would fall to 46.75.
  const average = run({ groupBy: 'month', aggregate: 'average' })
  deepEqual([average.total, average.rows.length], [86, 2])
  equal(
    average.coverage,
    'March 2026, where your ledger begins, is left out of the average. June 2026 is still running and is left out of the average.',
  )
  // The minimum leaves out the same two months, otherwise June with 5 would win. Its text ends in
  // "left out", without "of the average".
  const lowest = run({ groupBy: 'month', aggregate: 'min' })
  deepEqual(amounts(lowest), ['April 2026 60'])
  match(lowest.coverage!, /begins, is left out\. June 2026 is still running and is left out\.$/)

  // Fees came in one month of two.
  const fees = { kind: 'merchant', name: 'fee', keyword: true } as const
  const asked = { period: { kind: 'months', from: '2026-04', to: '2026-05' } } as const
  // The only fee is 12 in May. The period asked for names April too, so April counts as a month
  // with 0 and the average is 12 / 2 = 6. Without such a period the count starts at the month of
  // the first fee, which gives 12 / 1.
  equal(run({ ...asked, metric: 'debit', scope: fees, groupBy: 'month', aggregate: 'average' }).total, 6)
  // Over all time they begin with the first.
  equal(run({ metric: 'debit', scope: fees, groupBy: 'month', aggregate: 'average' }).total, 12)
})

test('a running month stands for itself when there is no other', () => {
  // June is the only month in the ledger. Leaving it out would leave nothing to average, so it
  // counts in full and no coverage text appears.
  pay('2026-06-01', 'Market', -5)
  const { total, coverage } = run({ groupBy: 'month', aggregate: 'average' })
  deepEqual([total, coverage], [5, undefined])
})

test('a month that is left out is no month without money', () => {
  storeFourMonths()
  // The first entry takes out a whole month, the second just one merchant within a month. April
  // therefore loses its row altogether, while May keeps one that shows 0, as June does for want of
  // income.
  const exclude = [
    { label: 'April 2026', period: { kind: 'month', month: '2026-04' } } as const,
    {
      label: 'Acme in May',
      scope: { kind: 'merchant', name: 'Acme' },
      period: { kind: 'month', month: '2026-05' },
    } as const,
  ]
  deepEqual(amounts(run({ metric: 'income', groupBy: 'month', sort: 'name', exclude: [...exclude] })), [
    'March 2026 900',
    'May 2026 0',
    'June 2026 0',
  ])
})

test('months are never cut off, other groups of spending are', () => {
  // Shop A gets 1 in January and so on up to Shop L with 12 in December, 78 in all. Every shop has
  // one row in a month of its own, so grouping by month or by merchant gives 12 groups.
  for (let month = 1; month <= 12; month++) {
    pay(`2025-${String(month).padStart(2, '0')}-03`, `Shop ${'ABCDEFGHIJKL'[month - 1]}`, -month)
  }
  equal(run({ groupBy: 'month', limit: 8 }).rows.length, 12)
  // A plain limit shortens the list but not the total. The rows shown are 12 down to 5, and the
  // four that are not add up to 4 + 3 + 2 + 1 = 10.
  const shops = run({ groupBy: 'merchant', limit: 8 })
  deepEqual([shops.rows.length, shops.total, shops.groups], [8, 78, { sum: 78, count: 12 }])
  equal(shops.note, 'The 8 largest are listed; the other 4 add up to $10.')

  // With ranked set, the total covers just the rows asked for, 12 + 11 = 23, and wholeTotal keeps
  // the 78.
  const top = run({ groupBy: 'merchant', limit: 2, ranked: true })
  deepEqual(amounts(top), ['Shop L 12', 'Shop K 11'])
  deepEqual([top.total, top.wholeTotal], [23, 78])
  // The start of a pick is counted from 0, so start 8 is row 9. The pick is taken from all 12
  // groups, not from the 8 that the limit would leave.
  const next = run({ groupBy: 'merchant', limit: 8, pick: { start: 8, count: 2 } })
  deepEqual(amounts(next), ['Shop D 4', 'Shop C 3'])
  match(next.note!, /^Rows 9 to 10 of 12,/)
  // All shops tie at one transaction, so Shop B in row 2 shows that ties stay in the order A to L.
  const visits = run({ metric: 'count', groupBy: 'merchant', pick: { start: 1, count: 1 } })
  match(composeAnswer(visits), /^Shop B had 1 of 12 transactions .* Row 2 of 12,/)
})

test('categories are told by their groups, or apart where there is only one group', () => {
  pay('2026-06-02', 'Market', -30)
  pay('2026-06-03', 'Cafe', -5, { category: 'Coffee Shops' })
  pay('2026-06-04', 'Acme', 100)
  // The explicit undefined overrides the Wages that pay would fill in, which is how the row ends
  // up as Uncategorised.
  pay('2026-06-05', 'Somebody', 20, { category: undefined })
  const byCategory = (fields: Partial<Worksheet>) => amounts(run({ groupBy: 'category', ...fields }))
  // Both expenses belong to Food & Dining. One group alone would make a single row of 35, so its
  // categories are listed instead.
  deepEqual(byCategory({}), ['Groceries 30', 'Coffee Shops 5'])
  deepEqual(byCategory({ metric: 'income' }), ['Wages 100', 'Uncategorised 20'])
  // Gaming lies outside Food & Dining, so there are now two groups and the rows stand for groups.
  // The largest category inside the top row is then found in topLeaf.
  pay('2026-06-06', 'Cinema', -12, { category: 'Gaming' })
  deepEqual(run({ groupBy: 'category', aggregate: 'max' }).rows[0].topLeaf, {
    label: 'Groceries',
    amount: 30,
  })
  // The scope narrows the query to one group again, and the categories come apart as they did
  // before Gaming was stored.
  deepEqual(byCategory({ scope: { kind: 'category', name: 'Food & Dining' } }), [
    'Groceries 30',
    'Coffee Shops 5',
  ])
})

test('where a deposit or a tax refund makes an average month, a usual one is told as well', () => {
  for (const month of ['02', '03', '04', '05']) {
    pay(`2026-${month}-01`, 'Market', -500)
    pay(`2026-${month}-27`, 'Acme', 2000)
  }
  pay('2026-06-01', 'Market', -500)
  // Cuts the sentence about the usual month out of the coverage text, or gives undefined where
  // there is none.
  const usual = (metric: Worksheet['metric'], fields: Partial<Worksheet> = {}) =>
    /a usual month now .*/.exec(
      run({ metric, groupBy: 'month', aggregate: 'average', ...fields }).coverage ?? '',
    )?.[0]
  // The four whole months are alike, so the average already is the usual month and nothing is
  // added.
  deepEqual([usual('income'), usual('spend'), usual('net')], [undefined, undefined, undefined])
  // One large payment in April and one refund in May pull the averages away from the usual month:
  // spending to 5000 / 4 = 1250, income to 8800 / 4 = 2200. The usual figures stay at 500 and
  // 2000, which leaves 1500.
  pay('2026-04-09', 'Landlord', -3000, { category: 'Other Housing' })
  pay('2026-05-09', 'IRS TAX REF', 800, { category: 'Other Income' })
  deepEqual(
    [usual('income'), usual('spend'), usual('net')],
    [
      'a usual month now brings about $2,000.',
      'a usual month now costs about $500.',
      'a usual month now leaves about $1,500.',
    ],
  )
  // A query about that category itself has the one payment and no regular spending beside it, so
  // no usual month is told.
  equal(usual('spend', { scope: { kind: 'category', name: 'Other Housing' } }), undefined)
})
