import { foreignMoneyStyle, moneyStyle } from '../../budget/money/money-style.ts'
import type { DecimalMark } from '../../budget/money/number-text.ts'
import { detectDecimalMark } from './cell-amounts.ts'
import { filledCells, moneyColumns } from './column-cells.ts'
import { balanceColumn } from './spare-columns.ts'
import type { ColumnMapping, MappedTable } from './table-records.ts'

/** The decimal mark that the amounts of a table prove, else the balances beside them. */
export function provedDecimalMark({ headers, rows, mapping }: MappedTable): DecimalMark | null {
  const balances = () => filledCells(rows.slice(1), balanceColumn(headers, mapping))
  return detectDecimalMark(moneyCells(rows, mapping)) ?? detectDecimalMark(balances())
}

/** The mark of the ledger's country, unless amounts in the currency of the file cannot have it. */
export function likelyDecimalMark(
  { rows, mapping }: MappedTable,
  currency: string | null,
): DecimalMark | null {
  const { decimals } = currency === null ? moneyStyle() : foreignMoneyStyle(currency)
  return detectDecimalMark(moneyCells(rows, mapping), { decimal: moneyStyle().decimal, decimals })
}

function moneyCells(rows: readonly string[][], mapping: ColumnMapping): string[] {
  return moneyColumns(mapping).flatMap((col) => filledCells(rows.slice(1), col))
}
