import { daysBetween } from '../../bridge/days.ts'
import { otherCurrencyAccounts } from './account-currencies.ts'
import { categoriesById } from './category-list.ts'
import { inLedgerTransaction, ledgerDb } from './ledger-file.ts'
import {
  daysApart,
  isFeedTransfer,
  looksLikeTransfer,
  type TransferCandidate,
  transferAmountTolerance,
  transferCodesForCategory,
  transferMaxDays,
} from './transfer-tests.ts'

/** How many rows are moves between the person's own accounts, and how many of these found their other half. */
export type PairingResult = { internal: number; paired: number }

export type TransferPairs = {
  /** The ids of the rows that are neither spending nor income. */
  internal: Set<string>
  /** The id that the two halves of a pair share, by row id. */
  groups: Map<string, string>
}

/**
 * Marks the moves between the person's own accounts anew, in the whole ledger. This runs after nearly every write, so
 * it reads only the rows that matter and writes only the marks that change.
 */
export function reclassify(): PairingResult {
  const rows = readRows()
  const { internal, groups } = pairWithinCurrencies(rows)
  const hiddenParents = new Map(rows.filter(({ isHidden }) => isHidden).map((row) => [row.id, row]))

  const changed: Marks[] = []
  for (const row of rows) {
    // The parts of a split go with their parent. A hidden one has not been paired and keeps the marks it had.
    const id = row.parentId ?? row.id
    const { isInternal, groupId } = hiddenParents.get(id) ?? {
      isInternal: internal.has(id) ? 1 : 0,
      groupId: groups.get(id) ?? null,
    }
    if (isInternal !== row.isInternal || groupId !== row.groupId) {
      changed.push({ id: row.id, isInternal, groupId })
    }
  }
  writeMarks(changed)
  return { internal: internal.size, paired: groups.size }
}

type Marks = { id: string; isInternal: number; groupId: string | null }
type StoredRow = TransferCandidate & Marks & { parentId: string | null; isHidden: boolean }

/**
 * The rows that can pair or whose marks can change, by date: those that are marked or part of a split, and those with
 * the amount of a row filed as a transfer, that row among them. Most rows are none of these. Hidden split parents come
 * along, as their parts may be visible.
 */
function readRows(): StoredRow[] {
  const categories = categoriesById()
  const transferCategories = [...categories.values()]
    .filter(({ kind }) => isFeedTransfer(transferCodesForCategory(kind, 0)))
    .map(({ id }) => id)
  // Two amounts that pair lie in the same or in neighbouring steps of two cents. So few rows are left that sorting them
  // is cheaper than reading the whole table by way of its dates.
  const rows = ledgerDb()
    .prepare(
      `SELECT id, date, amount, account, category_id, parent_transaction_id, is_deleted, is_internal, transfer_group_id
       FROM transactions NOT INDEXED
       WHERE is_deleted = 1 AND is_split_parent = 1
         OR is_deleted = 0 AND (
           is_internal = 1 OR transfer_group_id IS NOT NULL OR parent_transaction_id IS NOT NULL
           OR CAST(abs(amount) * 50 AS INTEGER) IN (
             SELECT CAST(abs(amount) * 50 AS INTEGER) + step.value
             FROM transactions, json_each('[-1, 0, 1]') AS step
             WHERE category_id IN (SELECT value FROM json_each(@transferCategories))
           )
         )
       ORDER BY date, id`,
    )
    .raw()
    .all({ transferCategories: JSON.stringify(transferCategories) }) as StoredColumns[]
  return rows.map(
    ([id, date, amount, account, categoryId, parentId, isDeleted, isInternal, groupId]): StoredRow => ({
      id: String(id),
      date,
      amount,
      accountId: account.trim() === '' ? null : account,
      ...transferCodesForCategory(categories.get(categoryId ?? 0)?.kind, amount),
      parentId: parentId === null ? null : String(parentId),
      isHidden: isDeleted === 1,
      isInternal,
      groupId,
    }),
  )
}

type StoredColumns = [
  id: number,
  date: string,
  amount: number,
  account: string,
  categoryId: number | null,
  parentId: number | null,
  isDeleted: number,
  isInternal: number,
  groupId: string | null,
]

function writeMarks(changed: readonly Marks[]) {
  if (changed.length === 0) return
  inLedgerTransaction(() => {
    const write = ledgerDb().prepare(
      'UPDATE transactions SET is_internal = ?, transfer_group_id = ? WHERE id = ?',
    )
    for (const { id, isInternal, groupId } of changed) write.run(isInternal, groupId, id)
  })
}

/** Amounts of two currencies say nothing about each other, so rows pair only within one. */
function pairWithinCurrencies(rows: readonly StoredRow[]): TransferPairs {
  const currencies = otherCurrencyAccounts()
  const byCurrency = Map.groupBy(
    rows.filter(({ isHidden, parentId }) => !isHidden && parentId === null),
    ({ accountId }) => (accountId === null ? undefined : currencies.get(accountId)),
  )
  const pairs = [...byCurrency.values()].map(pairTransfers)
  return {
    internal: new Set(pairs.flatMap(({ internal }) => [...internal])),
    groups: new Map(pairs.flatMap(({ groups }) => [...groups])),
  }
}

/**
 * Finds the moves between accounts among rows of one currency, given by date. A row that is filed as one is internal
 * with or without a partner; each row goes with the first later one that fits.
 */
export function pairTransfers(rows: readonly TransferCandidate[]): TransferPairs {
  const internal = new Set(rows.filter(isFeedTransfer).map(({ id }) => id))
  const groups = new Map<string, string>()
  const candidates = rows.filter(({ accountId }) => accountId !== null)
  const days = candidates.map(({ date }) => daysBetween('1970-01-01', date))
  candidates.forEach((row, index) => {
    if (groups.has(row.id)) return
    for (let next = index + 1; next < candidates.length; next++) {
      const other = candidates[next]
      // The day of an unreadable date is not a number, and ends no search.
      if (days[next] - days[index] > transferMaxDays) return
      if (!areHalves(row, other) || groups.has(other.id)) continue
      const groupId = [row.id, other.id].sort().join('_')
      for (const { id } of [row, other]) {
        internal.add(id)
        groups.set(id, groupId)
      }
      return
    }
  })
  return { internal, groups }
}

/** Whether two rows are what left one account and what reached another, and at least one of them says so. */
function areHalves(one: TransferCandidate, other: TransferCandidate): boolean {
  return (
    Math.abs(one.amount + other.amount) <= transferAmountTolerance &&
    Math.sign(one.amount) !== Math.sign(other.amount) &&
    one.accountId !== other.accountId &&
    (looksLikeTransfer(one) || looksLikeTransfer(other)) &&
    daysApart(one.date, other.date) <= transferMaxDays
  )
}
