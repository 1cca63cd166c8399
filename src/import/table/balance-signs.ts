import { holdsOwnMoney } from './card-signs.ts'
import { isWrittenSigned, parseAmount } from './cell-amounts.ts'
import { cellAt, countWhere } from './column-cells.ts'
import {
  isBanksThanks,
  isCalledRefund,
  isPaidBack,
  isPurchaseRow,
  saysItCameIn,
  speaksOfIncome,
} from './said-in-row.ts'
import { balanceColumn } from './spare-columns.ts'
import type { AnalysedTable } from './table-records.ts'
import { isSame } from './value-columns.ts'

type Row = readonly string[]
type BookedRow = { row: Row; amount: number; balance: number }

/**
 * The rows that take money out, where no amount has a sign and no column tells, but the running balance does; null for
 * any other table.
 */
export function rowsOutByBalance(table: AnalysedTable): ReadonlySet<Row> | null {
  const { headers, rows, mapping, decimal, flag, cardSigned, cardNamed, currencyCols } = table
  const isSettled = flag.col >= 0 || cardSigned || cardNamed || currencyCols.length > 0
  if (mapping.amount < 0 || isSettled || !holdsOwnMoney(headers, mapping)) return null
  const balanceCol = balanceColumn(headers, mapping)
  const booked: BookedRow[] = []
  for (const row of rows.slice(1)) {
    const text = cellAt(row, mapping.amount)
    const amount = parseAmount(text, decimal) ?? 0
    if (amount < 0 || isWrittenSigned(text)) return null
    const balance = parseAmount(cellAt(row, balanceCol), decimal)
    if (balance !== null) booked.push({ row, amount, balance })
  }

  const moves = provedMoves(booked)
  if (!moves) return null
  const fallen = moves.filter(isFall)
  const risen = moves.filter(isRise)
  const owed = isOwed(fallen, risen)
  const first = moves.filter((move) => move.change === null && isFirstSpent(move, owed, moves))
  return new Set([...first, ...(owed ? risen : fallen)].map(({ row }) => row))
}

type Move = BookedRow & { change: number | null }

function isFall({ change }: Move): boolean {
  return change !== null && change < 0
}

function isRise({ change }: Move): boolean {
  return change !== null && change > 0
}

/** What each row changes, by the order of the file in which the balances go by the amounts; null where neither does. */
function provedMoves(booked: readonly BookedRow[]): Move[] | null {
  const [oldestFirst, newestFirst] = [changes(booked, -1), changes(booked, 1)]
  const counts = [oldestFirst, newestFirst].map((all) => countWhere(all, isMove))
  if (counts[0] === counts[1]) return null
  const moves = counts[0] > counts[1] ? oldestFirst : newestFirst
  const steps = countWhere(moves, ({ amount, change }) => amount !== 0 && change !== null)
  // Of two rows only one has a balance before it.
  const fewest = Math.min(2, booked.length - 1)
  return Math.max(...counts) >= Math.max(fewest, 0.9 * steps) ? moves : null
}

/** What each row changes against the balance before it, which stands so many rows below. */
function changes(booked: readonly BookedRow[], below: 1 | -1): Move[] {
  return booked.map((each, at) => {
    const before = booked[at + below]
    return { ...each, change: before ? each.balance - before.balance : null }
  })
}

function isMove({ amount, change }: Move): boolean {
  return amount !== 0 && change !== null && isSame(Math.abs(change), amount)
}

/** Whether the balance is what is owed on a card: it rises with purchases, and falls when the bank gives thanks. */
function isOwed(fallen: readonly Move[], risen: readonly Move[]): boolean {
  const countPurchases = (moves: readonly Move[]) =>
    countWhere(moves.slice(0, 200), ({ row }) => isPurchaseRow(row))
  if (fallen.some(({ row }) => row.some(isBanksThanks))) return true
  const bought = countPurchases(risen)
  return bought > countPurchases(fallen) && (fallen.length > 0 || bought >= risen.length / 2)
}

/**
 * The first row of all has no balance before it: a later one of the same name tells, or else its words. What tells
 * nothing was spent, as most is, unless all others came in.
 */
function isFirstSpent(first: Move, owed: boolean, moves: readonly Move[]): boolean {
  const { row, amount, balance } = first
  const name = nameOf(row)
  const same = moves.find((move) => isMove(move) && nameOf(move.row) === name)
  if (same) return same.change! < 0 !== owed
  if (owed) return !isPaidBack(row)
  if (isSame(balance, amount) || speaksOfIncome(row) || saysItCameIn(row)) return false
  if (isCalledRefund(row)) return false
  return isPurchaseRow(row) || moves.some(isFall) || !moves.some(isRise)
}

/** What a row says without its numbers. */
function nameOf(row: Row): string {
  return row
    .join(' ')
    .replace(/[^\p{L}]+/gu, ' ')
    .trim()
}
