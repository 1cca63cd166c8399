/*
 * Lists changes to one row or category, and two reads that follow a change, as calls through one
 * ledger door for a caller to time. The ledger must be open and filled before clicks() is called,
 * since the row and the categories are looked up once there. One counter runs through the entries,
 * so that repeated notes, amounts and colours differ from one call to the next.
 */
import { monthOf } from '../src/bridge/days.ts'
import { categoryIdsByName } from '../src/budget/ledger/category-list.ts'
import { ledgerDb } from '../src/budget/ledger/ledger-file.ts'
import { createLedgerDoor } from '../src/main/ledger-door.ts'
import { madeUpToday } from './made-up-ledger.ts'
import type { Measured } from './measuring.ts'

/** The milliseconds that a click may wait for the main process when the ledger has 100,000 rows. */
export const clickGoal = 200

const month = monthOf(madeUpToday)

/** What a person does to one row or category, as the window asks for it; each time it is another change. */
export function clicks(): Pick<Measured, 'name' | 'before' | 'run'>[] {
  const call = createLedgerDoor({ pullBanks() {}, beginNewChat() {} })
  // One purchase of the current month is enough. As text, '2026-06-01' sorts after '2026-06', so
  // the bare month works as a lower bound.
  const id = ledgerDb()
    .prepare(
      `SELECT id FROM transactions
       WHERE merchant LIKE '%Market' AND is_deleted = 0 AND is_split_parent = 0 AND date >= ? LIMIT 1`,
    )
    .pluck()
    .get(month)
  const categoryIds = ['Groceries', 'Account Transfer'].map((name) => categoryIdsByName().get(name))
  let count = 0
  const changeAmount = () => call('editTransaction', id, { amount: -++count })
  const row = { date: madeUpToday, name: 'Corner Shop', amount: -5, account: 'Blue Card' }
  // Each call moves the shared counter on, so repeated runs of one entry switch between its two
  // states and every run has something to change.
  const isOdd = () => ++count % 2 === 1
  return [
    { name: 'a note', run: () => call('editTransaction', id, { notes: `note ${++count}` }) },
    {
      name: 'a colour',
      run: () => call('updateCategory', categoryIds[0], { color: isOdd() ? '#0d9488' : '#f97316' }),
    },
    { name: 'a row added', run: () => call('addTransaction', row) },
    {
      name: 'a row filed',
      run: () => call('categorizeMany', [{ id, categoryId: categoryIds[Number(isOdd())] }]),
    },
    {
      name: 'a row hidden or restored',
      run: () => call(isOdd() ? 'deleteTransactions' : 'restoreTransactions', [id]),
    },
    { name: 'an amount', run: changeAmount },
    { name: 'Analysis after an amount', before: changeAmount, run: () => call('analysis', month) },
    { name: 'the briefing after an amount', before: changeAmount, run: () => call('briefing', month) },
  ]
}
