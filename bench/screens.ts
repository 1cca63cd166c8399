import { addMonths, monthOf } from '../src/bridge/days.ts'
import { setPlanned } from '../src/budget/figures/plan-lines.ts'
import { categoryIdsByName } from '../src/budget/ledger/category-list.ts'
import { ledgerDb } from '../src/budget/ledger/ledger-file.ts'
import { listTransactions } from '../src/budget/ledger/transaction-list.ts'
import { habits } from '../src/payloads/habits-report.ts'
import { monthAnalysis } from '../src/payloads/month-analysis.ts'
import { monthOverview } from '../src/payloads/month-overview.ts'
import { madeUpToday } from './made-up-ledger.ts'
import type { Measured } from './measuring.ts'

const month = monthOf(madeUpToday)

/**
 * What each screen is given, beside the rows that its figures are made of, handed over by the database: first after a
 * change of the ledger, and then again, when what was read is still there.
 */
export function screenPayloads(): Measured[] {
  planMonth(addMonths(month, -1))
  const changeRow = ledgerDb().prepare(`UPDATE transactions SET notes = 'seen' WHERE date = '${month}-05'`)
  const rowsSince = ledgerDb().prepare(
    `SELECT id, category_id, amount, date, type, name, merchant, account, parent_transaction_id, pending
     FROM transactions
     WHERE is_deleted = 0 AND is_internal = 0 AND is_split_parent = 0 AND date >= ?
     ORDER BY date, id`,
  )
  const accountsOfRows = ledgerDb().prepare('SELECT DISTINCT account FROM transactions WHERE is_deleted = 0')
  const list = ledgerDb().prepare(
    `SELECT * FROM transactions WHERE is_deleted = 0 AND is_split_parent = 0 ORDER BY date DESC, id DESC LIMIT 500`,
  )
  const countAndSum = ledgerDb().prepare(
    `SELECT count(*), sum(-amount) FILTER (WHERE amount < 0) FROM transactions WHERE is_deleted = 0`,
  )
  const since = (monthCount: number) => rowsSince.all(`${addMonths(month, 1 - monthCount)}-01`)
  return [
    // It also looks for the bills among these rows, to say what the month ends at.
    { name: 'the Spending screen', run: () => monthOverview(month), bare: () => since(7), limit: 8 },
    {
      name: 'the Transactions screen',
      run: () => listTransactions({ limit: 500, excludeInternal: true, includeDropped: true }),
      bare: () => [countAndSum.get(), list.all()],
    },
    { name: 'the Analysis screen', run: () => monthAnalysis(month), bare: () => rowsSince.all('') },
    { name: 'the Habits screen', run: habits, bare: () => [since(12), accountsOfRows.all()] },
  ].flatMap((payload) => [
    { limit: 5, ...payload, before: () => changeRow.run() },
    { ...payload, name: `${payload.name} again`, limit: 5 },
  ])
}

/** A plan whose unspent money goes on from month to month. */
function planMonth(planned: string): void {
  for (const name of ['Groceries', 'Coffee Shops', 'Clothing', 'Gas & Fuel']) {
    setPlanned(planned, categoryIdsByName().get(name)!, { plannedAmount: 300, rolloverEnabled: true })
  }
}
