import { addDays, isDay } from '../../bridge/days.ts'
import { paymentService, serviceOfAccount } from '../names/payment-services.ts'
import { otherCurrencyAccounts } from './account-currencies.ts'
import { accountsOfKind } from './accounts.ts'
import { type CategoryRecord, categoriesById } from './category-list.ts'
import { type DaySpan, noteAllPaired, noteStoredPairsHold, unpairedDays } from './changed-rows.ts'
import { inLedgerTransaction, ledgerDb } from './ledger-file.ts'
import { getSetting, setSetting } from './settings.ts'
import { isThroughAccount } from './through-account.ts'
import type { TransactionRow } from './transaction-row.ts'
import { pairTransfers, type TransferPairs } from './transfer-pairs.ts'
import {
  isFeedTransfer,
  laterDay,
  type TransferCandidate,
  transferCodesForCategory,
  transferMaxDays,
} from './transfer-tests.ts'

/** How many rows are moves between the person's own accounts, and how many of these found their other half. */
type PairingResult = { internal: number; paired: number }

/** Marks the moves between the person's own accounts anew, in the whole ledger. */
export function reclassify(): PairingResult {
  return inLedgerTransaction(() => {
    const rows = readRowsThatMatter()
    const pairs = pairWithinCurrencies(rows)
    writeMarks(rows, pairs)
    markParts()
    noteAllPaired(pairingRules())
    return { internal: pairs.internal.size, paired: pairs.groups.size }
  })
}

/**
 * Gives the same marks as `reclassify` after a change, but reads only the days around it. Each write that can change
 * which rows are such moves ends with it.
 */
export function pairChangedRows(): void {
  const rules = pairingRules()
  const changed = unpairedDays(rules)
  if (changed?.length === 0) return
  // Of a row whose date is no day, only the whole ledger tells where it stands.
  if (
    !changed ||
    changed.length > manyMonths ||
    !changed.every(({ first, last }) => isDay(first) && isDay(last))
  ) {
    reclassify()
    return
  }
  inLedgerTransaction(() => {
    for (const span of changed) {
      let daysAfter = 20
      while (!pairAround(span, daysAfter)) daysAfter *= 4
    }
    noteAllPaired(rules)
  })
}

/** Changes in more months than these are paired faster with the whole ledger. */
const manyMonths = 24

const pairedByKey = 'transfers.pairedBy'
/** Raise it when rows pair in another way, so that the pairs of every ledger are made anew. */
const pairingEdition = 4

/** Call it at the start: another version of the application may pair in another way, so an update begins anew. */
export function pairAtStart(appVersion: string): void {
  const pairedBy = `${appVersion}, pairing ${pairingEdition}`
  if (getSetting(pairedByKey) === pairedBy) {
    noteStoredPairsHold(pairingRules())
    pairChangedRows()
    return
  }
  inLedgerTransaction(() => {
    reclassify()
    setSetting(pairedByKey, pairedBy)
  })
}

/** All that decides on pairs besides the rows themselves. */
function pairingRules(): string {
  const categories = moveCategories().map((category) => [category.id, category.kind, isCash(category)])
  return JSON.stringify([categories, [...otherCurrencyAccounts()], [...accountsOfKind('loan')]])
}

/** The categories whose rows are moves by themselves. */
function moveCategories(): CategoryRecord[] {
  return [...categoriesById().values()].filter((category) => isFeedTransfer(codesOf(category, 0)))
}

function moveCategoryIds(): string {
  return JSON.stringify(moveCategories().map(({ id }) => id))
}

type StoredRow = TransferCandidate & { isInternal: number; groupId: string | null }

/**
 * The rows that can pair or whose marks can change, by date: those that are marked, and those with the amount of a row
 * filed as a transfer, that row among them. Most rows are none of these.
 */
function readRowsThatMatter(): StoredRow[] {
  // Two amounts that pair lie in the same or in neighbouring steps of two cents. So few rows are left that sorting them
  // is cheaper than reading the whole table by way of its dates.
  return readRows(
    `NOT INDEXED WHERE (
       is_internal = 1 OR transfer_group_id IS NOT NULL
       OR CAST(abs(amount) * 50 AS INTEGER) IN (
         SELECT CAST(abs(move.amount) * 50 AS INTEGER) + step.value
         FROM (
           SELECT amount FROM transactions WHERE category_id IN (SELECT value FROM json_each(?))
           UNION ALL SELECT amount FROM transactions WHERE ${isThroughAccount}
         ) AS move, json_each('[-1, 0, 1]') AS step
       )
     )`,
    moveCategoryIds(),
  )
}

/** The visible rows of a part of the table, by date. The parts of a split are left out: they go with it. */
function readRows(where: string, ...values: string[]): StoredRow[] {
  const categories = categoriesById()
  const loans = accountsOfKind('loan')
  // The "+" keeps the database from going by way of the parents: nearly every row has none.
  const rows = ledgerDb()
    .prepare<string[], StoredColumns>(
      `SELECT id, date, amount, type, account, category_id, is_internal, transfer_group_id, name,
              coalesce(${isThroughAccount}, 0)
       FROM transactions ${where} AND is_deleted = 0 AND +parent_transaction_id IS NULL
       ORDER BY date, id`,
    )
    .raw()
    .all(...values)
  const hasWallets = rows.some((row) => row.at(-1) === 1)
  return rows.map(([id, date, amount, type, account, categoryId, isInternal, groupId, name, isThrough]) => {
    const category = categories.get(categoryId ?? 0)
    const codes = codesOf(category, amount)
    const isRefund = type === 'expense' && amount > 0 && category !== undefined && !isFeedTransfer(codes)
    const shared = {
      id: String(id),
      date,
      accountId: account.trim() === '' ? null : account,
      isInternal,
      groupId,
    }
    if (isThrough === 1 && !isFeedTransfer(codes)) {
      return { ...shared, ...moneyBehind(amount), wallet: { service: serviceOfAccount(account) } }
    }
    return {
      ...shared,
      amount,
      ...codes,
      isOnLoan: loans.has(account),
      isCashOrRefund: isRefund || isCash(category),
      ...(hasWallets && { service: paymentService(name) }),
    }
  })
}

type StoredColumns = [
  id: number,
  date: string,
  amount: number,
  type: TransactionRow['type'],
  account: string,
  categoryId: number | null,
  isInternal: number,
  groupId: string | null,
  name: string,
  isThroughAccount: 0 | 1,
]

/**
 * A payment of a wallet for which a bank account paid stands among the candidates as the money that came from there: the
 * wallet's file has no row for that, and the row of the bank is its other half.
 */
function moneyBehind(amount: number) {
  return { amount: -amount, ...transferCodesForCategory('transfer', -amount) }
}

function codesOf(category: CategoryRecord | undefined, amount: number) {
  return transferCodesForCategory(category?.kind, amount)
}

/** Whether its rows are cash taken out. */
function isCash(category: CategoryRecord | undefined): boolean {
  return category?.name === 'Withdrawal'
}

/** Amounts of two currencies say nothing about each other, so rows pair only within one. */
function pairWithinCurrencies(rows: readonly StoredRow[], until?: string): TransferPairs {
  const currencies = otherCurrencyAccounts()
  const byCurrency = Map.groupBy(rows, ({ accountId }) =>
    accountId === null ? undefined : currencies.get(accountId),
  )
  const pairs = [...byCurrency.values()].map((ofCurrency) => pairTransfers(ofCurrency, until))
  return {
    internal: new Set(pairs.flatMap(({ internal }) => [...internal])),
    groups: new Map(pairs.flatMap(({ groups }) => [...groups])),
  }
}

// A row can stand back for two others, the second of them as far behind the first as that behind it. And the rows of an old
// ledger can have a February 31, which counts as March 3 and comes before March 1.
const reach = 2 * transferMaxDays + 3

/**
 * Pairs the rows from shortly before the changed days to some days after them. False, with nothing written, when the
 * change goes on: then it takes a row from those behind, or leaves them one, that it did not before.
 */
function pairAround(changed: DaySpan, daysAfter: number): boolean {
  const first = addDays(changed.first, -reach)
  const last = laterDay(changed.last, daysAfter)!
  const span = { first: addDays(first, -reach), last: laterDay(last, reach)! }
  const near = readRows('WHERE date BETWEEN ? AND ?', span.first, span.last)
  const pairBegins = new Map(near.toReversed().map(({ groupId, date }) => [groupId, date]))
  const beginOf = ({ groupId, date }: StoredRow) => (groupId === null ? date : pairBegins.get(groupId)!)

  // What goes with an earlier row stays with it.
  const rows = near.filter((row) => beginOf(row) >= first)
  const pairs = pairWithinCurrencies(rows, last)
  const isTaken = ({ id }: StoredRow) => pairs.groups.has(id)
  if (rows.some((row) => row.date > last && isTaken(row) !== beginOf(row) <= last)) return false
  writeMarks(
    rows.filter((row) => row.date <= last || isTaken(row)),
    pairs,
  )
  markParts(span)
  return true
}

/** Writes only the marks that change. */
function writeMarks(rows: readonly StoredRow[], { internal, groups }: TransferPairs): void {
  const write = ledgerDb().prepare(
    'UPDATE transactions SET is_internal = ?, transfer_group_id = ? WHERE id = ?',
  )
  for (const row of rows) {
    const isInternal = internal.has(row.id) ? 1 : 0
    const groupId = groups.get(row.id) ?? null
    if (isInternal !== row.isInternal || groupId !== row.groupId) write.run(isInternal, groupId, row.id)
  }
}

/**
 * Gives the parts of splits the marks of the whole; with `span`, where one of them lies there. A part that is filed as a
 * move is one by itself: of a split withdrawal, the cash is not spent. A hidden row has not been paired: it keeps the marks
 * it had, and so do its parts.
 */
function markParts(span?: DaySpan): void {
  const near = `AND whole.id IN (
    SELECT coalesce(parent_transaction_id, id) FROM transactions
    WHERE date BETWEEN @first AND @last AND (is_split_parent = 1 OR parent_transaction_id IS NOT NULL)
  )`
  const isInternal = `(
    whole.is_internal = 1 OR ifnull(part.category_id IN (SELECT value FROM json_each(@moveCategories)), 0)
  )`
  ledgerDb()
    .prepare(
      `UPDATE transactions AS part
       SET is_internal = ${isInternal}, transfer_group_id = whole.transfer_group_id
       FROM transactions AS whole
       WHERE part.parent_transaction_id > 0 AND whole.id = part.parent_transaction_id AND part.is_deleted = 0
         AND (part.is_internal <> ${isInternal} OR part.transfer_group_id IS NOT whole.transfer_group_id)
         ${span ? near : ''}`,
    )
    .run({ moveCategories: moveCategoryIds(), ...span })
}
