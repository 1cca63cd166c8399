import { parseAmount } from './cell-amounts.ts'
import { cellAt, moneyColumns } from './column-cells.ts'
import { normalizeHeader } from './fold-text.ts'
import { readRowAmount } from './row-amount.ts'
import { balanceColumn } from './spare-columns.ts'
import type { FeeColumn, TableAnalysis } from './table-records.ts'
import { isSame } from './value-columns.ts'
import { wordPattern } from './word-pattern.ts'

const feeWord = wordPattern([
  ...['fee', 'fees', 'charge', 'commission', 'gebuhr', 'gebuhren', 'entgelt', 'frais', 'kosten', 'comision'],
  ...['commissione', 'commissioni', 'comissao', 'taxa', 'avgift', 'gebyr', 'prowizja', 'oplata', 'poplatek'],
  ...['комиссия', 'комісія', '手数料', '手续费', '手續費', '수수료'],
])

/** The column of fees that the amounts leave out. Only the running balance can prove it; null where it does not. */
export function feeOnTop(
  headers: readonly string[],
  rows: readonly string[][],
  analysis: TableAnalysis,
): FeeColumn | null {
  const balanceCol = balanceColumn(headers, analysis.mapping)
  const money = moneyColumns(analysis.mapping)
  const col = headers.findIndex((header, at) => !money.includes(at) && feeWord.test(normalizeHeader(header)))
  if (balanceCol < 0 || col < 0) return null

  const read = (row: readonly string[], at: number) => parseAmount(cellAt(row, at), analysis.decimal)
  const booked = rows.slice(1).flatMap((row) => {
    const balance = read(row, balanceCol)
    return balance === null ? [] : { row, balance }
  })
  const moves = { alone: 0, less: 0, more: 0 }
  for (const [at, { row, balance }] of booked.entries()) {
    const fee = read(row, col)
    const { amount } = readRowAmount(row, analysis)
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
