// What must stay fast on a big ledger: each click and each question beside the time that it may take, and each thing that
// is read beside the bare work, which is the same rows, handed over by the database.
// Prints one line for each; ends with code 1 when one is over its limit, or a question was not answered.
import fs from 'node:fs'
import os from 'node:os'
import path from 'node:path'
import { monthInsights } from '../src/budget/figures/insights.ts'
import { flowRows, ledgerRows } from '../src/budget/figures/ledger-rows.ts'
import { ledgerSummary } from '../src/budget/figures/ledger-summary.ts'
import { flowsOf, monthSpend, unpairedCardPayments } from '../src/budget/figures/spending.ts'
import { dailySpendCurve, spendingTrend } from '../src/budget/figures/spending-series.ts'
import { setAccountsCurrency } from '../src/budget/ledger/account-currencies.ts'
import { ledgerDb, openLedger } from '../src/budget/ledger/ledger-file.ts'
import { wipeLedger } from '../src/budget/ledger/start-fresh.ts'
import { listTransactions } from '../src/budget/ledger/transaction-list.ts'
import { reclassify } from '../src/budget/ledger/transfers.ts'
import { ledgerStatus } from '../src/payloads/ledger-status.ts'
import { bankFileImport } from './bank-file.ts'
import { clickGoal, clicks } from './clicks.ts'
import { fillMadeUpLedger, madeUpToday } from './made-up-ledger.ts'
import { type Line, type Measured, measure, printTable, type Times } from './measuring.ts'
import { questionLines } from './questions.ts'
import { screenPayloads } from './screens.ts'

/** How many times the bare work a read may take. */
const ratioLimit = 4
/**
 * Ten times the rows may take ten times as long, and on a busy machine twice that; what grows with the square of them takes
 * a hundred times as long. Where the bare work itself grows by more, since a large ledger no longer fits into the database's
 * cache, that growth is what counts.
 */
const growthLimit = (bareGrowth: number) => 2 * Math.max(10, bareGrowth)
const month = '2026-05'

process.env.ORVEL_TODAY = madeUpToday
const folder = fs.mkdtempSync(path.join(os.tmpdir(), 'orvel-bench-'))
process.on('exit', () => fs.rmSync(folder, { recursive: true, force: true }))
openLedger(folder)

const small = await measureLedger(10_000)
const large = await measureLedger(100_000)
wipeLedger()
fillMadeUpLedger(100_000)
const clickLines: Line[] = []
for (const click of clicks()) {
  const { time } = await measure({ ...click, limit: 1, bare() {} })
  clickLines.push([click.name, time, clickGoal, time / clickGoal, 1])
}
printTable(['a click with 100,000 rows', 'time', 'goal', 'share', 'limit'], clickLines)
printTable(['a question to 100,000 rows', 'time', 'goal', 'share', 'limit'], await questionLines(folder))
printTable(
  ['100,000 rows', 'time', 'bare work', 'ratio', 'limit'],
  large.map(({ name, time, bareTime, ratio, limit }) => [name, time, bareTime, ratio, limit]),
)
printTable(
  ['ten times the rows', '10,000', '100,000', 'growth', 'limit'],
  large.map(({ name, time, bareTime }, index) => {
    const before = small[index]
    return [name, before.time, time, time / before.time, growthLimit(bareTime / before.bareTime)]
  }),
)
console.log(
  process.exitCode ? 'Not all is well: see the lines marked OVER or MISSED.' : 'All is within its limits.',
)

async function measureLedger(count: number) {
  wipeLedger()
  fillMadeUpLedger(count)
  const things = [
    ...ledgerReads().map((read) => ({ limit: ratioLimit, ...read })),
    ...screenPayloads(),
    bankFileImport(count, folder),
  ]
  const measured: ((typeof things)[number] & Times)[] = []
  for (const thing of things) measured.push({ ...thing, ...(await measure(thing)) })
  return measured
}

type LedgerRead = Omit<Measured, 'limit'> & Partial<Pick<Measured, 'limit'>>

/** What the screens ask of a filled ledger. */
function ledgerReads(): LedgerRead[] {
  const db = ledgerDb()
  const countAndSum = db.prepare(
    `SELECT count(*), sum(CASE WHEN amount < 0 AND is_internal = 0 THEN -amount END)
     FROM transactions WHERE is_deleted = 0 AND is_split_parent = 0`,
  )
  const countVisible = db.prepare('SELECT count(*) FROM transactions WHERE is_deleted = 0')
  const page = db.prepare(
    `SELECT * FROM transactions WHERE is_deleted = 0 AND is_split_parent = 0
     ORDER BY date DESC, id DESC LIMIT 100`,
  )
  const holdsLetter = `is_deleted = 0 AND is_split_parent = 0 AND (name LIKE '%a%' OR merchant LIKE '%a%')`
  const found = db.prepare(`SELECT count(*), sum(amount) FROM transactions WHERE ${holdsLetter}`)
  const foundPage = db.prepare(
    `SELECT * FROM transactions WHERE ${holdsLetter} ORDER BY date DESC, id DESC LIMIT 100`,
  )
  const pairing = db
    .prepare(
      `SELECT id, date, amount, account, category_id, parent_transaction_id, is_internal, transfer_group_id
       FROM transactions WHERE is_deleted = 0 ORDER BY date, id`,
    )
    .raw()
  const counted = db.prepare(
    `SELECT id, category_id, amount, date, type, name, merchant, account, parent_transaction_id, pending
     FROM transactions
     WHERE is_deleted = 0 AND is_internal = 0 AND is_split_parent = 0 AND date >= ? AND date <= ?
     ORDER BY date, id`,
  )
  const countedSince = (firstMonth: string) => () => counted.all(`${firstMonth}-01`, `${month}-31`)

  // The edit files an everyday purchase as a transfer, and back again the next time.
  const purchase = db
    .prepare(
      `SELECT id FROM transactions
       WHERE merchant LIKE '%Market' AND is_deleted = 0 AND category_id IS NOT NULL LIMIT 1 OFFSET 1000`,
    )
    .pluck()
    .get()
  const refile = db.prepare(
    `UPDATE transactions SET category_id =
       (SELECT id FROM categories WHERE name IN ('Groceries', 'Account Transfer') AND id != category_id)
     WHERE id = ?`,
  )

  let currencies = 0
  const reads: LedgerRead[] = [
    {
      name: 'a page of the transaction list',
      run: () => listTransactions({}),
      bare: () => [countAndSum.get(), page.all()],
    },
    {
      name: 'the first letter of a search',
      before: () => refile.run(purchase),
      run: () => listTransactions({ searchTerm: 'a' }),
      bare: () => [found.get(), foundPage.all()],
    },
    {
      name: 'pairing the whole ledger',
      before: () => refile.run(purchase),
      run: reclassify,
      bare: () => pairing.all(),
    },
    { name: 'the summary after a write', run: ledgerSummary, bare: () => countAndSum.get() },
    { name: 'the status after a write', run: ledgerStatus, bare: () => countVisible.get() },
    {
      name: 'the spending of a month',
      run: () => monthSpend(month),
      bare: countedSince(month),
    },
    {
      name: 'the money in and out of a month',
      run: () => flowsOf(flowRows(`${month}-01`, `${month}-31`)),
      bare: countedSince(month),
    },
    {
      name: 'the daily curve of two months',
      run: () => dailySpendCurve(month),
      // Whether the two can be compared depends on the cards in the months around them.
      bare: countedSince('2026-03'),
      limit: 8,
    },
    {
      name: 'the largest merchants of a month',
      run: () => monthInsights(month),
      bare: countedSince(month),
    },
    {
      name: 'the unpaired card payments',
      run: () => unpairedCardPayments(month),
      bare: countedSince(month),
    },
    {
      name: 'the trend of half a year',
      run: () => spendingTrend('2025-12', month),
      bare: countedSince('2025-12'),
    },
    {
      name: 'every row of the ledger',
      // Which rows belong to it may be another answer now, so that all are read again.
      before: () => setAccountsCurrency(['Elsewhere'], ++currencies % 2 === 0 ? 'SEK' : 'NOK'),
      run: ledgerRows,
      bare: countedSince('0000-01'),
    },
  ]
  // What is kept until a row of its month changes has to be read again first.
  const changeRows = db.prepare(`UPDATE transactions SET notes = 'seen' WHERE date IN (?, ?)`)
  return reads.map((read) => ({ before: () => changeRows.run(`${month}-05`, '2026-04-05'), ...read }))
}
