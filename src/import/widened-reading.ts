import type { CheckedRow, ImportOptions, WidenedReading } from './import-records.ts'
import { analyseTable } from './table/analyse-table.ts'
import { parseAmount } from './table/cell-amounts.ts'
import { parseDate } from './table/cell-dates.ts'
import { cellAt } from './table/column-cells.ts'
import { readOlder } from './table/older-reading.ts'
import { readTable } from './table/read-table.ts'
import type { ImportField, TableAnalysis, TableRead } from './table/table-records.ts'

const comparedFields: readonly ImportField[] = [
  ...(['date', 'description', 'merchant', 'amount', 'debit', 'credit'] as const),
]

// Where a table begins and what its columns hold is told by its first few hundred rows, which are shorter than this.
const lengthRead = 500_000

/**
 * What the newer rules of reading changed about a file: it is read once more by the older rules alone. Nothing is
 * awaited in here, since the rules in force hold for the whole process.
 */
export function readingWidenedCheck(
  text: string,
  options: ImportOptions,
  table: TableRead,
  analysis: TableAnalysis,
  rows: readonly CheckedRow[],
): WidenedReading | null {
  return readOlder(() => {
    const older = readTable(text.slice(0, lengthRead))
    if (older.preamble !== table.preamble || older.headerless !== table.headerless) return 'Table'
    const headers = older.rows[0] ?? []
    const { mapping, flag } = analyseTable(headers, older.rows, options, older.headerless, older.heading)
    if (comparedFields.some((field) => mapping[field] !== analysis.mapping[field])) return 'Columns'
    const { date, amount } = analysis.mapping
    // Where the amounts are written with the very signs that the words say, each proves the other.
    const isWrittenSo = ({ row, cells }: CheckedRow) =>
      Math.sign(parseAmount(cellAt(cells, amount), analysis.decimal) ?? 0) === Math.sign(row.amount)
    if (
      flag.col !== analysis.flag.col &&
      !(rows.some(({ row }) => row.amount < 0) && rows.every(isWrittenSo))
    )
      return 'Signs'
    const readsDate = ({ cells }: CheckedRow) => parseDate(cellAt(cells, date), analysis.dayFirst) !== null
    return date >= 0 && !rows.every(readsDate) ? 'Dates' : null
  })
}
