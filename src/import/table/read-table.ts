import { readingTexts } from '../reading-texts.ts'
import { isCardSection } from './card-names.ts'
import { isDateLike } from './cell-dates.ts'
import { countWhere } from './column-cells.ts'
import { countWidths, guessDelimiter, modalRowWidth } from './delimiter.ts'
import { findHeaderRow, headerRowIndex, isSameHeader, isTransaction, withWholeHeader } from './header-row.ts'
import { withLabelsAsColumns } from './labelled-lines.ts'
import { alignLaterTables } from './later-tables.ts'
import { mendCells } from './mended-cells.ts'
import { addMissingYears } from './missing-years.ts'
import { olderReadingMode } from './older-reading.ts'
import { isOwnTable } from './own-tables.ts'
import { maxTableColumns, maxTableRows, splitForeignCsv } from './split-csv.ts'
import type { TableRead } from './table-records.ts'
import { joinTextsBelow } from './texts-below.ts'
import { joinTornCells } from './torn-cells.ts'

/** Splits the text of a bank table into cells and finds where the table begins. */
export function readTable(written: string): TableRead {
  // The ledger cannot store half a character, and would not find again what it has stored instead.
  const text = written.toWellFormed()
  const blankLines: number[] = []
  if (isOwnTable(text)) return tableFrom(',', splitForeignCsv(text, ',', blankLines), 0, blankLines)

  const plain = withoutLineQuotes(invisibleMark.test(text) ? text.replace(invisibleMarks, '') : text)
  // Some banks part the columns with "~|~".
  const visible = withLabelsAsColumns(plain.replaceAll('~|~', '|'))
  const delimiter = guessDelimiter(visible)
  const rows = splitForeignCsv(visible, delimiter, blankLines)
  // Only to be refused: where its transactions begin is no matter.
  if (rows.length > maxTableRows) return tableFrom(delimiter, rows, 0, blankLines)
  if (!olderReadingMode() && text.includes('="')) unwrapFormulas(rows)
  addMissingYears(rows)

  const start = headerlessStart(rows)
  if (start >= 0) {
    const body = withoutPadding(rows, start).filter((row) => !isCardSection(row))
    const header = Array.from({ length: widest(body.slice(0, 200)) }, () => '')
    const table = [header, ...body]
    mendCells(table)
    joinTextsBelow(table, start - 1, blankLines)
    return { ...tableFrom(delimiter, rows, start, blankLines, table), headerless: true }
  }
  const header = headerRowIndex(rows)
  const table = withoutRepeatedHeaders(withWholeHeader(rows, header, blankLines))
  alignLaterTables(table)
  joinTornCells(table, delimiter)
  mendCells(table)
  joinTextsBelow(table, header, blankLines)
  return tableFrom(delimiter, rows, header, blankLines, table)
}

// Hebrew and Arabic files put them around each number and date; joined files have one between them.
const invisibleMark = /[\u061c\u200b\u200e\u200f\u202a-\u202e\u2066-\u2069\ufeff]/
const invisibleMarks = new RegExp(invisibleMark, 'g')

/** A spreadsheet program that could not split a table saves each line of it in quotes. */
function withoutLineQuotes(text: string): string {
  const [first = ''] = text.slice(0, longestHeading).split(/[\r\n]/, 1)
  if (
    !/^"[^"]+(?:[;,\t|]|"")[^\r\n]*"$/.test(first) ||
    splitForeignCsv(first, ',').some((row) => row.length > 1)
  )
    return text
  const rows = splitForeignCsv(text, ',')
  return rows.every((row) => row.length === 1) ? rows.map(([line]) => line).join('\n') : text
}

// No bank writes as much above its table, and the heading is searched for many things.
const longestHeading = 20_000

function tableFrom(
  delimiter: TableRead['delimiter'],
  fileRows: string[][],
  preamble: number,
  blankLines: readonly number[],
  rows: string[][] = fileRows,
): TableRead {
  const above = fileRows.slice(0, preamble)
  const heading = above.map((row) => row.join(' ')).join('\n')
  return {
    ...{ delimiter, rows, above, preamble, blankLines, headerless: false },
    heading: heading.slice(0, longestHeading),
  }
}

/** The line of the file, counted from 1, on which a row stands that was the `count`th with text. */
export function lineInFile({ blankLines }: Pick<TableRead, 'blankLines'>, count: number): number {
  return count + countWhere(blankLines, (rowsAbove) => rowsAbove < count)
}

/** Why a table is too large to be read, as a sentence; null for every other one. Such a table is not whole. */
export function tableSizeProblem({ rows }: TableRead): string | null {
  if (rows.length > maxTableRows) return readingTexts().tooManyRows(maxTableRows.toLocaleString('en'))
  if ((rows[0]?.length ?? 0) <= maxTableColumns) return null
  return readingTexts().tooManyColumns(maxTableColumns.toLocaleString('en'))
}

/** Some banks write ="00123", so that a spreadsheet keeps the zeros. */
function unwrapFormulas(rows: string[][]): void {
  for (const row of rows) {
    for (const [col, cell] of row.entries()) {
      if (cell.includes('="')) row[col] = cell.replace(/^(\s*)="([^"]*)"(\s*)$/, '$1$2$3')
    }
  }
}

/** Where the transactions of a table without column names begin; -1 when it has them, or no such rows. */
function headerlessStart(rows: readonly string[][]): number {
  if (rows.length === 0 || findHeaderRow(rows) >= 0) return -1
  const head = rows.slice(0, 200)
  const width = olderReadingMode() ? modalRowWidth(head).width : headerlessWidth(head)
  if (width < 2) return -1
  const fullRow = Math.max(2, Math.ceil(width * 0.75))
  const start = rows.slice(0, 30).findIndex((row) => row.length >= fullRow && !isCardSection(row))
  if (start < 0 || !isTransaction(rows[start])) return -1
  return isLineAbove(rows[start], rows[start + 1]) ? start + 1 : start
}

/** Whether the first line tells the account, its balance and the day: the next one has its date in another column. */
function isLineAbove(first: readonly string[], next: readonly string[] = []): boolean {
  const date = next.findIndex(isDateLike)
  return date >= 0 && isTransaction(next) && !isDateLike(first[date] ?? '')
}

/** The usual width of the rows: the one that covers most cells. Widths seen once count only when there is no other. */
function headerlessWidth(rows: readonly string[][]): number {
  const filled = rows.filter(
    (row) => row.filter((cell) => cell.trim() !== '').length >= 2 && !isCardSection(row),
  )
  const widths = [...countWidths(filled)].filter(([, count]) => count >= 2)
  if (widths.length === 0) return modalRowWidth(rows).width
  return widths.reduce((best, next) => {
    const gain = next[0] * next[1] - best[0] * best[1]
    return gain > 0 || (gain === 0 && next[0] > best[0]) ? next : best
  })[0]
}

/**
 * The rows from `start` on. A spreadsheet program makes them as wide as the lines above: an empty column that comes from
 * there is no other side of the amounts.
 */
function withoutPadding(rows: readonly string[][], start: number): string[][] {
  const body = rows.slice(start)
  const filled = widestFilled(body)
  return widestFilled(rows.slice(0, start)) > filled ? body.map((row) => row.slice(0, filled)) : body
}

function widestFilled(rows: readonly string[][]): number {
  return rows.reduce((width, row) => Math.max(width, row.findLastIndex((cell) => cell.trim() !== '') + 1), 0)
}

function widest(rows: readonly string[][]): number {
  return rows.reduce((width, row) => Math.max(width, row.length), 0)
}

/** Files made of pages write their header on each. One without letters could be a row like any other. */
function withoutRepeatedHeaders(rows: string[][]): string[][] {
  const [header = []] = rows
  if (!header.some((name) => /\p{L}/u.test(name))) return rows
  return rows.filter((row, index) => index === 0 || !isSameHeader(row, header))
}
