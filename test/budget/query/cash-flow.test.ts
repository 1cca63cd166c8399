/*
 * Stores a few made-up bank rows in a fresh ledger and checks what the ledger query answers about
 * money in, money out, credits and debits. A test writes its rows through `move`, asks through
 * `run` and compares totals, sides, rows and notes. The ledger is shared by the tests, so it is
 * emptied before each one, and the current day is fixed because notes about a running month depend
 * on it.
 */
import { deepEqual, equal, match } from 'node:assert/strict'
import { beforeEach, test } from 'node:test'
import { runLedgerQuery } from '../../../src/budget/query/run.ts'
import type { Worksheet } from '../../../src/budget/query/worksheet.ts'
import { type StoredRow, storeRow } from '../figures/stored-rows.ts'
import { emptyLedger, openFreshLedger } from '../fresh-ledger.ts'
import { worksheetOf } from './worksheets.ts'

// Puts today inside June 2026, the month of the stored rows. The notes below that say 18 of 30
// days would change with another date.
process.env.ORVEL_TODAY = '2026-06-18'
openFreshLedger()
beforeEach(emptyLedger)

const run = (fields: Partial<Worksheet> = {}) => runLedgerQuery(worksheetOf(fields))

/**
 * Puts every row on the same day, so dates cannot decide an order or a period. The sign is stored
 * as given: negative for money out, positive for money in.
 */
function move(name: string, amount: number, category: string, type: StoredRow['type'] = 'expense') {
  storeRow({ date: '2026-06-05', name, amount, category, type })
}

test('the difference counts loans as money out and refunds beyond their purchases as money in', () => {
  move('Acme', 1000, 'Wages', 'income')
  move('Market', -200, 'Groceries')
  move('Oxbow Auto', -300, 'Car Payment')
  move('Anna', -20, 'Clothing')
  move('Anna', 50, 'Clothing')
  const { total, sides, note } = run({ metric: 'net' })
  equal(total, 530)
  // Clothing took 20 and gave back 50, so 30 is left as refund credit. Outflow is 200 + 300 = 500,
  // purchases are 520 with the clothing, and the total is 1000 + 30 - 500 = 530.
  deepEqual(sides, { income: 1000, outflow: 500, refundCredit: 30, purchases: 520, refunds: 50 })
  match(note!, /^Money out is \$300 more than spending, which is loan and card payments\. Refund credits are/)
  deepEqual([run({ metric: 'outflow' }).total, run({ metric: 'income' }).total], [500, 1000])
})

test('a purchase that was fully refunded has happened', () => {
  move('Anna', -20, 'Clothing')
  move('Anna', 20, 'Clothing')
  const { total, empty } = run({ metric: 'net' })
  // A total of 0 alone does not mean empty: two rows exist here, they merely cancel out.
  deepEqual([total, empty], [0, false])
})

test('a merchant that only pays is no empty merchant', () => {
  move('Acme', 1000, 'Wages', 'income')
  const scope = { kind: 'merchant', name: 'Acme' } as const
  const { empty, rows, scopeRows } = run({ metric: 'outflow', scope, groupBy: 'transaction' })
  // `scopeRows` still counts the deposit, so an answer can tell a merchant without money out from
  // one that is unknown.
  deepEqual([empty, rows, scopeRows], [true, [], 1])
})

test('refunds under another merchant are explained, every source of money is listed', () => {
  move('Anna', -80, 'Clothing')
  move('Berta', 30, 'Clothing')
  const { total, note, rows } = run({ metric: 'outflow', groupBy: 'merchant' })
  // Berta's 30 lowers the total to 50 but gives her no row. Anna's row stays at 80, hence the $30
  // gap in the note.
  deepEqual([total, rows.length], [50, 1])
  equal(
    note,
    'The merchants add up to $30 more, because a refund counts against everything bought in its category. June 2026 is still running, 18 of 30 days in.',
  )
  for (const name of 'ABCDEFGHIJ') move(`Client ${name}`, 10, 'Wages', 'income')
  equal(run({ metric: 'income', groupBy: 'merchant' }).rows.length, 10)
  const [largest] = run({ metric: 'income', groupBy: 'transaction', aggregate: 'max', rank: 10 }).rows
  equal(largest.label, '2026-06-05 Client J')
  // Rank 11 among ten deposits finds nothing, and `beyond` reports how many there were.
  equal(run({ metric: 'income', groupBy: 'transaction', aggregate: 'max', rank: 11 }).beyond, 10)
  // Deposits have bounds like purchases.
  equal(run({ metric: 'income', minAmount: 10 }).total, 0)
})

test('credits and debits go by their sign alone', () => {
  move('Acme', 1000, 'Wages', 'income')
  move('Anna', 50, 'Clothing')
  move('Anna', -20, 'Clothing')
  move('First Bank', -5, 'Bank Fees')
  const listed = (metric: Worksheet['metric'], fields: Partial<Worksheet> = {}) =>
    run({ metric, groupBy: 'transaction', ...fields })
  deepEqual(
    listed('credit').rows.map(({ amount }) => amount),
    [1000, 50],
  )
  match(listed('credit').note!, /^A credit is any row that added money/)
  deepEqual(
    listed('any').rows.map(({ amount }) => amount),
    [1000, 50, -20, -5],
  )
  deepEqual(listed('any').sides, { income: 1050, outflow: 25 })
  const top = listed('any', { ranked: true, limit: 3 })
  // The limit cuts total and sides to the top three rows, 1000 + 50 - 20 = 1030, while `listed`
  // still counts four.
  deepEqual([top.total, top.sides, top.listed], [1030, { income: 1050, outflow: 20 }, 4])
  // The keyword is found through the category Bank Fees, since First Bank has no "fee" in its
  // name. The debit of -5 is reported as 5.
  const fees = listed('debit', { scope: { kind: 'merchant', name: 'fee', keyword: true } })
  deepEqual([fees.total, fees.note], [5, 'June 2026 is still running, 18 of 30 days in.'])
  equal(run({ metric: 'debit', period: { kind: 'month', month: '2026-06' } }).total, 25)
})
