import { roundMoney } from '../budget/money/money-format.ts'
import type { SummaryLine } from './import-records.ts'
import { rowName } from './row-texts.ts'
import { isKnownCurrencyCode } from './table/cell-amounts.ts'
import { isDateLike, parseDate } from './table/cell-dates.ts'
import { cellAt } from './table/column-cells.ts'
import { readRowAmount } from './table/row-amount.ts'
import { flagDirection } from './table/sign-flags.ts'
import { summaryLineKind } from './table/summary-lines.ts'
import type { ImportField, TableAnalysis, TableRead } from './table/table-records.ts'

/** The balance or total that a row tells, or null for any other row. The account is for rows that name none. */
export function readSummaryLine(
  row: readonly string[],
  analysis: TableAnalysis,
  account: string,
): SummaryLine | null {
  const { mapping, dayFirst } = analysis
  // Nearly every row is told by its description alone.
  const description = cellAt(row, mapping.description)
  if (description !== '' && summaryLineKind(description) === null) return null
  const names = [description, cellAt(row, mapping.merchant)].filter((text) => text !== '')
  const texts = names.length > 0 ? names : labelCells(row, analysis)
  if (texts.length === 0) return null
  const kind = summaryLineKind(texts[0])
  if (kind === null || !texts.every((text) => summaryLineKind(text) !== null)) return null

  const { amount, text } = readRowAmount(row, analysis)
  return {
    kind,
    label: texts[0],
    // Many print it among the running balances only, and leave the sides of the amount blank.
    amount: amount === null || text === '' ? null : roundMoney(amount),
    date: parseDate(cellAt(row, mapping.date), dayFirst),
    account: cellAt(row, mapping.account) || account,
  }
}

/**
 * Whether a row is the balance that stands below a table without column names: with no word beside the number of the
 * account, and shorter than the others, or with the letter that checks that number.
 */
export function isBareBalance(row: readonly string[], { headerless, rows: [header] }: TableRead): boolean {
  if (!headerless || row.some((cell) => /\p{L}{3}/u.test(cell))) return false
  // A spreadsheet program fills the line up with blank cells, and an account at rest has no other line.
  return row.length < 0.75 * header.length || row.some((cell) => /^\s*\d[\d ]{4,}\p{Lu}\s*$/u.test(cell))
}

const fieldsWithoutLabels: readonly ImportField[] = [
  ...(['amount', 'debit', 'credit', 'account', 'category', 'categoryGroup', 'status', 'sourceRef'] as const),
]

/** What a row without a description says: what it would be called, where that alone tells a balance, or all its words. */
function labelCells(row: readonly string[], analysis: TableAnalysis): string[] {
  const name = rowName(row, analysis)
  return summaryLineKind(name) === null ? wordCells(row, analysis) : [name]
}

/** The cells of a row without a description that hold words: the label of a total can stand in any column. */
function wordCells(row: readonly string[], { mapping, flag }: TableAnalysis): string[] {
  const others = new Set([flag.col, ...fieldsWithoutLabels.map((field) => mapping[field])])
  return row
    .map((cell) => cell.trim())
    .filter(
      (cell, column) =>
        !others.has(column) &&
        ((cell.match(/\p{L}/gu)?.length ?? 0) > 2 || /\p{Script=Han}{2}/u.test(cell)) &&
        !isKnownCurrencyCode(cell.toUpperCase()) &&
        flagDirection(cell) === null &&
        !isDateLike(cell),
    )
}
