/*
 * Checks how spending is totaled: how refunds reduce it, which days count, how listings are cut
 * and ranked, and what the notes add. Rows are stored with signed amounts, and the tests mostly
 * read the record from runLedgerQuery; the last one also goes through to the worded answer. The
 * day is June 18, 2026, so June is a running month and rows dated later in it lie in the future.
 * Each test starts with an empty ledger, so its first row decides where the ledger begins.
 */
import { deepEqual, equal, match } from 'node:assert/strict'
import { beforeEach, test } from 'node:test'
import { answerQueryWithClaims } from '../../../src/budget/query/answer.ts'
import { runLedgerQuery } from '../../../src/budget/query/run.ts'
import type { Worksheet } from '../../../src/budget/query/worksheet.ts'
import { type StoredRow, storeRow } from '../figures/stored-rows.ts'
import { emptyLedger, openFreshLedger } from '../fresh-ledger.ts'
import { worksheetOf } from './worksheets.ts'

process.env.ORVEL_TODAY = '2026-06-18'
openFreshLedger()
beforeEach(emptyLedger)

const run = (fields: Partial<Worksheet> = {}) => runLedgerQuery(worksheetOf(fields))
const at = (name: string) => ({ scope: { kind: 'merchant', name } }) as const
const months = (from: string, to: string) => ({ period: { kind: 'months', from, to } }) as const

/**
 * The amount is stored with the sign given: negative is a charge, positive a refund. Fields in
 * more are spread last and replace the defaults.
 */
function buy(date: string, merchant: string, amount: number, more: StoredRow = {}) {
  storeRow({ date, name: merchant, amount, type: 'expense', category: 'Clothing', ...more })
}

test('a refund counts in the month it lands in, also on the other side of a comparison', () => {
  buy('2026-03-05', 'Anna', -100)
  buy('2026-04-05', 'Anna', 100)
  buy('2026-05-05', 'Anna', -70)
  buy('2026-06-05', 'Anna', -30)
  // April has only the refund, and its spending stops at 0 instead of going to -100. The two
  // months are therefore 100 + 0, not 100 - 100.
  equal(run(months('2026-03', '2026-04')).total, 100)
  deepEqual(
    run({ ...months('2026-03', '2026-04'), groupBy: 'month', sort: 'name' }).rows.map(({ amount }) => amount),
    [100, 0],
  )
  // The earlier side must be figured by the same rule, so it is also 100.
  const { against } = run({ ...months('2026-05', '2026-06'), compare: 'previous' })
  deepEqual(against, { label: 'March 2026 to April 2026', total: 100 })
})

test('what is dated after today is no spending yet, whatever period is named', () => {
  buy('2026-06-02', 'Anna', -10)
  buy('2026-06-25', 'Anna', -500)
  equal(run().total, 10)
  // The period reaches past June 25, but the $500 of that day still stays out because today is
  // June 18.
  equal(run({ period: { kind: 'range', from: '2026-06-01', to: '2026-06-30' } }).total, 10)
  equal(run({ metric: 'outflow', ...months('2026-06', '2026-07') }).total, 10)
})

test('the notes tell why rows and figure differ', () => {
  buy('2026-05-05', 'Anna', 30)
  const only = run({ ...at('Anna'), period: { kind: 'month', month: '2026-05' } })
  // A total of 0 is not the same as no rows: the refund is there, so the result is not empty and
  // its note explains the zero.
  deepEqual([only.total, only.empty], [0, false])
  equal(only.note, 'Nothing was bought, and $30 came back as refunds.')

  buy('2026-05-06', 'Berta', -50)
  buy('2026-05-07', 'Carla', 20)
  // For the category, 50 bought less 30 + 20 returned is 0. By merchant a refund cannot push Anna
  // or Carla below 0, so the rows add up to 50, and the note accounts for that difference.
  const shops = run({ groupBy: 'merchant', period: { kind: 'month', month: '2026-05' } })
  deepEqual(
    shops.rows.map(({ label, amount }) => [label, amount]),
    [
      ['Berta', 50],
      ['Anna', 0],
      ['Carla', 0],
    ],
  )
  equal(
    shops.note,
    'The merchants add up to $50 more, because a refund counts against everything bought in its category.',
  )
})

test('a long listing shows its first fifty rows and says what all come to', () => {
  // The amounts run from $1 to $120, together 120 x 121 / 2 = $7,260.
  for (let index = 0; index < 120; index++) buy('2026-05-05', `Shop ${index}X`, -(index + 1))
  const listing = run({ groupBy: 'transaction', period: { kind: 'month', month: '2026-05' } })
  // The largest come first, so row 50 is 120 - 49 = $71. Total and listed still cover the 120
  // rows.
  deepEqual([listing.rows.length, listing.rows[0].amount, listing.rows[49].amount], [50, 120, 71])
  deepEqual([listing.total, listing.listed], [7260, 120])
  const third = { groupBy: 'transaction', period: { kind: 'month', month: '2026-05' } } as const
  deepEqual(run({ ...third, aggregate: 'max', rank: 3 }).total, 118)
  deepEqual(run({ ...third, aggregate: 'min', rank: 2 }).total, 2)
  // Ranking picks the two largest, whatever the sort says. They share one date, so the test sorts
  // them itself before comparing.
  deepEqual(
    run({ ...third, limit: 2, ranked: true, sort: 'date' })
      .rows.map(({ amount }) => amount)
      .sort(),
    [119, 120],
  )
  // Past the last rank, beyond holds how many rows there were.
  equal(run({ ...third, aggregate: 'max', rank: 200 }).beyond, 120)
})

test('a refund is no small purchase', () => {
  buy('2026-06-01', 'Anna', -40)
  buy('2026-06-02', 'Anna', -60)
  buy('2026-06-03', 'Anna', 5)
  const listing = { groupBy: 'transaction' } as const
  // The refund would be the lowest row at -5, but the smallest purchase is 40.
  equal(run({ ...listing, aggregate: 'min' }).total, 40)
  // By date the newest row comes first, and here the refund is listed with a minus.
  const all = run({ ...listing, sort: 'date' })
  deepEqual(
    all.rows.map(({ amount }) => amount),
    [-5, 60, 40],
  )
  match(all.note!, /^Purchases came to \$100; \$5 came back as refunds\. June 2026 is/)
  // The count takes the refund as a transaction too, unlike the minimum above.
  equal(run({ metric: 'count' }).total, 3)
})

test('a comparison that the ledger cannot make says so', () => {
  buy('2026-06-01', 'Anna', -40)
  const { against, note, coverage } = run({ compare: 'previous' })
  equal(against, undefined)
  match(coverage!, /^May 2026 is outside the ledger/)
  // The note opens with the same sentence as the coverage and then adds its own.
  equal(note, `${coverage} June 2026 is still running, 18 of 30 days in.`)
  equal(run({ compare: 'average' }).coverage, 'There is no earlier month in the ledger to average against.')
})

test('counted rows are compared by their number', () => {
  for (const day of ['01', '02', '03']) buy(`2026-05-${day}`, 'Anna', -10)
  buy('2026-06-01', 'Anna', -10)
  deepEqual(run({ metric: 'count', compare: 'previous' }).against, { label: 'May 2026', total: 3 })
  // An outflow listing with asCount is compared by its number of rows, 1 against 3, and not by $10
  // against $30.
  const listing = { metric: 'outflow', groupBy: 'transaction', asCount: true, compare: 'previous' } as const
  const answer = answerQueryWithClaims(worksheetOf(listing))
  // Falls back to the error text, so a failed match shows why there was no answer.
  match(answer.error ?? answer.text, / 2 fewer than May 2026, which had 3\./)
})
