import { daysBetween } from '../bridge/days.ts'
import type { CheckedRow } from './import-records.ts'
import { type CheckedTable, readNote } from './reading-notes.ts'
import { dateDirections, moneyUnits } from './running-balance.ts'
import { parseAmount } from './table/cell-amounts.ts'
import { cellAt } from './table/column-cells.ts'
import { balanceColumn } from './table/spare-columns.ts'
import type { TableRead } from './table/table-records.ts'
import { lineOfRow } from './table-rows.ts'

// Enough to find the row by.
const longestName = 60

/** The note on lines whose running balance does not go on by their amount, with the first of them. */
export function balanceLineNote(table: TableRead, checked: CheckedTable): string | null {
  const breaks = new Set(balanceBreaks(checked))
  const first = checked.rows.find((row) => breaks.has(row))
  if (!first) return null
  const name = first.row.name.slice(0, longestName)
  return readNote('balanceLine', { n: breaks.size, line: lineOfRow(table, first.cells), name })
}

/**
 * The rows with a balance that no other row leads to. Before each payment the account held what it held after another
 * one: so it is whatever order a bank gives the payments of a day, and with several accounts in one list.
 */
function balanceBreaks({ headers, analysis, rows }: CheckedTable): CheckedRow[] {
  const column = balanceColumn(headers, analysis.mapping)
  // Amounts with more decimals than are kept do not add up.
  if (column < 0 || rows.some(({ row }) => row.rounded)) return []
  const balanceOf = ({ cells }: CheckedRow) => parseAmount(cellAt(cells, column), analysis.decimal)
  const accounts = [...Map.groupBy(rows, ({ row }) => row.account).values()]
  const chains = accounts.map((ofAccount) => bestChain(ofAccount, balanceOf))
  const isWhole = chains.every(({ breaks }) => breaks.length === 0)
  // Some programs print one balance for all accounts.
  const together = isWhole || chains.length === 1 ? null : bestChain(rows, balanceOf)
  const joined = chains.reduce((sum, chain) => sum + chain.joined, 0)
  return (together && together.joined > joined ? [together] : chains).flatMap((chain) =>
    // Else the balance is in another currency, or the list leaves out much of what moved it.
    chain.joined >= Math.max(3, 4 * chain.breaks.length) ? chain.breaks : [],
  )
}

type Chain = { joined: number; breaks: CheckedRow[] }

/** The rows as a chain of balances, in the way of writing them that joins most. */
function bestChain(rows: readonly CheckedRow[], balanceOf: (row: CheckedRow) => number | null): Chain {
  let best: Chain = { joined: 0, breaks: [] }
  // What is owed on a card grows with each purchase.
  for (const sign of [1, -1] as const) {
    for (const way of dateDirections(rows)) {
      const chain = chainOf(balanceSteps(way === 0 ? rows : rows.toReversed(), balanceOf, sign))
      if (chain.joined > best.joined) best = chain
    }
    if (best.joined > rows.length / 2) break
  }
  return best
}

/** A row that has its balance, and what that was before it. Rows without one can have moved it too. */
type BalanceStep = { row: CheckedRow; after: number; before: number[] }

function balanceSteps(
  oldestFirst: readonly CheckedRow[],
  balanceOf: (row: CheckedRow) => number | null,
  sign: 1 | -1,
): BalanceStep[] {
  const units = moneyUnits()
  let between = 0
  return oldestFirst.flatMap((row) => {
    const balance = balanceOf(row)
    const amount = sign * units(row.row.amount)
    if (balance === null) {
      between += amount
      return []
    }
    const after = units(balance)
    const before = [after - amount, after - amount - between]
    between = 0
    return { row, after, before }
  })
}

// The payments of a day stand together. Further away, a balance can be the same by chance.
const farthest = 50
// So long hardly anybody pays nothing.
const longPause = 7

/** Joins each row to the one whose balance it goes on from, and gives those that are left over in the middle. */
function chainOf(steps: readonly BalanceStep[]): Chain {
  const isTaken = steps.map(() => false)
  const alone: number[] = []
  let longest = longPause
  const dayOf = (at: number) => steps[at]?.row.row.date
  const pauseBetween = (at: number, other: number) => daysBetween(dayOf(other), dayOf(at))
  for (const [at, { before }] of steps.entries()) {
    const leadsHere = (other: number) => !isTaken[other] && before.includes(steps[other]?.after)
    const found = nearest(at, leadsHere)
    if (found === null) {
      alone.push(at)
      continue
    }
    isTaken[found] = true
    longest = Math.max(longest, pauseBetween(at, found))
  }
  const lastDay = dayOf(steps.length - 1)
  const breaks = alone.filter((at) => {
    // The first row of an account goes on from none: all before it, and on its day, are taken.
    const isBefore = (other: number) => other < at || (dayOf(other) === dayOf(at) && dayOf(at) !== lastDay)
    const open = nearest(at, (other) => isTaken[other] === false && isBefore(other))
    if (open === null) return false
    // After a long pause, days were not exported; before the row above, another account begins.
    const pause = pauseBetween(at, open)
    return pause >= 0 && pause <= longest
  })
  return { joined: steps.length - alone.length, breaks: breaks.map((at) => steps[at].row) }
}

function nearest(at: number, isWanted: (other: number) => boolean): number | null {
  for (let distance = 1; distance <= farthest; distance++) {
    if (isWanted(at - distance)) return at - distance
    if (isWanted(at + distance)) return at + distance
  }
  return null
}
