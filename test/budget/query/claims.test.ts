/*
 * Checks the claims that go with an answer, which are records of the figures it gave, with their
 * metric and months. Claims come about in two ways: formatting an amount inside `collectClaims`
 * records one as a side effect, and `resultClaims` derives them from the fields of a query result.
 * `claimMonths` supplies the months a figure was asked about.
 */
import { deepEqual, equal, throws } from 'node:assert/strict'
import { test } from 'node:test'
import {
  claimMonths,
  collectClaims,
  formatReceiptMoney,
  resultClaims,
} from '../../../src/budget/query/claims.ts'
import type { QueryResult } from '../../../src/budget/query/query-records.ts'
import type { Worksheet } from '../../../src/budget/query/worksheet.ts'
import { openFreshLedger } from '../fresh-ledger.ts'
import { worksheetOf } from './worksheets.ts'

process.env.ORVEL_TODAY = '2026-06-18'
openFreshLedger()

const march = { kind: 'month', month: '2026-03' } as const

test('an amount is claimed as it can be read, each answer for itself', () => {
  // The inner collector keeps its $5 claim to itself. Only its text reaches the outer list, so
  // there are four texts but three claims.
  const { value: texts, claims } = collectClaims(() => [
    formatReceiptMoney(12.6, 'spend', { rounded: true }),
    formatReceiptMoney(-12.6, 'net', { rounded: true, label: 'gap' }),
    ...collectClaims(() => [formatReceiptMoney(5, 'fees')]).value,
    formatReceiptMoney(-3.5, 'balance', { months: ['2026-03'] }),
  ])
  deepEqual(texts, ['$13', '$13', '$5', '-$3.50'])
  // Claims hold the amount before rounding, 12.6 for "$13". The sign follows the text: the net gap
  // is printed and claimed without its minus, the balance with it.
  deepEqual(claims, [
    { value: 12.6, unit: 'money', metric: 'spend', source: 'receipt' },
    { value: 12.6, unit: 'money', metric: 'net', source: 'receipt', label: 'gap' },
    { value: -3.5, unit: 'money', metric: 'balance', months: ['2026-03'], source: 'receipt' },
  ])
  const { claims: after } = collectClaims(() => {
    throws(() =>
      collectClaims(() => {
        // A collector that throws must hand recording back to the one around it, or the $1
        // formatted afterwards would be lost.
        throw new Error('no ledger')
      }),
    )
    formatReceiptMoney(1, 'spend')
  })
  equal(after.length, 1)
})

test('the fields of a result are claimed under what they measure', () => {
  // Flattens a claim to one line, dropping undefined parts, so a missing month or role shows up as
  // a shorter string.
  const claimed = (query: Partial<Worksheet>, fields: Partial<QueryResult>) =>
    resultClaims({ query: worksheetOf({ period: march, ...query }), total: 9, rows: [], ...fields }).map(
      ({ label, metric, value, months, role }) =>
        [label, metric, value, months?.join(), role].filter((part) => part !== undefined).join(' '),
    )
  const rows = [{ label: '2026-03-02 First Bank', amount: 4, count: 1 }]
  // A count is no money, so neither the total nor the row is claimed.
  deepEqual(claimed({ metric: 'count' }, { rows }), [])
  deepEqual(claimed({ metric: 'income', asCount: true, groupBy: 'transaction' }, { rows }), [
    'total income 9 2026-03',
    'rows[0].amount income 4 2026-03',
  ])
  deepEqual(claimed({ compare: 'previous' }, { against: { label: 'February', total: 7 } }), [
    'total spend 9 2026-03',
    'against spend 7 2026-02 against',
  ])
  // An average belongs to no single month, so its claim has none, whereas the previous month above
  // resolves to 2026-02.
  deepEqual(claimed({ compare: 'average' }, { against: { label: 'your average month', total: 7 } }), [
    'total spend 9 2026-03',
    'against spend 7 against',
  ])
  const scope = { kind: 'merchant', name: 'fee', keyword: true } as const
  // Debits under the fee keyword are claimed as fees, and a side of 0 is claimed too.
  deepEqual(claimed({ metric: 'debit', scope }, { sides: { income: 9, outflow: 0 } }), [
    'total fees 9 2026-03',
    'sides.income fees 9 2026-03',
    'sides.outflow fees 0 2026-03',
  ])
  // A total that is not a number is skipped. Balances carry no month even though the worksheet has
  // a period.
  deepEqual(claimed({ metric: 'balance' }, { total: Number.NaN, rows }), ['rows[0].amount balance 4'])
})

test('the months of a figure are those it was asked about', () => {
  const among = { kind: 'month', names: ['2026-01', '2026-03'] } as const
  // March is in both the period and the named months but is listed once, with the period's month
  // first. Spreading the names turns the readonly tuple into a plain array.
  deepEqual(claimMonths(worksheetOf({ period: march, among: { ...among, names: [...among.names] } })), [
    '2026-03',
    '2026-01',
  ])
  // A period without bounds gives undefined, not an empty list.
  equal(claimMonths(worksheetOf({ period: { kind: 'all' } })), undefined)
})
