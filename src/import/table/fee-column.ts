import { headerSays } from '../../budget/names/header-meanings.ts'
import { parseAmount } from './cell-amounts.ts'
import { cellAt, moneyColumns } from './column-cells.ts'
import { readRowAmount } from './row-amount.ts'
import { balanceColumn } from './spare-columns.ts'
import type { AnalysedTable, FeeColumn } from './table-records.ts'
import { isSame } from './value-columns.ts'

/**
 * The column of fees that the amounts leave out. Only the running balance can prove it, or a column with the totals; null
 * where neither does.
 */
export function feeOnTop(table: AnalysedTable): FeeColumn | null {
  const { headers, rows, mapping, decimal } = table
  const balanceCol = balanceColumn(headers, mapping)
  const money = moneyColumns(mapping)
  const col = headers.findIndex((header, at) => !money.includes(at) && headerSays(header, 'fee'))
  if (col < 0) return null
  const read = (row: readonly string[], at: number) => parseAmount(cellAt(row, at), decimal)
  if (balanceCol < 0) return feeByTotals(table, col)

  const booked = rows.slice(1).flatMap((row) => {
    const balance = read(row, balanceCol)
    return balance === null ? [] : { row, balance }
  })
  const moves = { alone: 0, less: 0, more: 0 }
  for (const [at, { row, balance }] of booked.entries()) {
    const fee = read(row, col)
    const { amount } = readRowAmount(row, table)
    if (!fee || amount === null) continue
    // The balance before stands above or below, by the order of the file.
    const isMovedBy = (change: number) =>
      [booked[at - 1], booked[at + 1]].some((other) => other && isSame(balance - other.balance, change))
    if (isMovedBy(amount)) moves.alone++
    else if (isMovedBy(amount - fee)) moves.less++
    else if (isMovedBy(amount + fee)) moves.more++
  }
  if (Math.max(moves.less, moves.more) <= moves.alone) return null
  return { col, sign: moves.more > moves.less ? 1 : -1 }
}

/** The fees where a column gives each amount together with its fee, beside the one that was taken for the amounts. */
function feeByTotals(
  { headers, rows, mapping, decimal, cardSigned, flag }: AnalysedTable,
  col: number,
): FeeColumn | null {
  const isTotal = (at: number) => headerSays(headers[at], 'total')
  const totalCol = headers.findIndex((_, at) => at !== mapping.amount && at !== col && isTotal(at))
  if (mapping.amount < 0 || totalCol < 0 || isTotal(mapping.amount) || cardSigned || flag.col >= 0)
    return null
  const charged = rows.slice(1).flatMap((row) => {
    const [amount, fee, total] = [mapping.amount, col, totalCol].map((at) =>
      parseAmount(cellAt(row, at), decimal),
    )
    return amount && fee && total ? { amount, fee, total } : []
  })
  const sign = ([1, -1] as const).find((each) =>
    charged.every(({ amount, fee, total }) => isSame(amount + each * fee, total)),
  )
  return charged.length > 0 && sign ? { col, sign } : null
}
