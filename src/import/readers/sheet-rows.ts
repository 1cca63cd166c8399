import type { SheetCell } from './sheet-cell.ts'
import type { Sheet } from './workbook-file.ts'
import { isDateCell, isMoneyCell } from './workbook-text.ts'

/** The rows of a sheet as texts, with the cells settled that were merged over several rows. Blank rows are gone. */
export function sheetRows({ rows: given, merges }: Sheet): string[][] {
  const rows = given.map((row) => row.slice())
  const ranges = merges
    .map(({ s, e }) => ({ top: s.r, bottom: Math.min(e.r, rows.length - 1), left: s.c, right: e.c }))
    .filter(({ top, bottom }) => bottom > top)
  const covered = new Set(ranges.flatMap((range) => cellsBelowMerge(rows, range)))

  // A figure written across rows belongs to one transaction, whose texts fill those rows.
  const folds = new Map<number, number>()
  const copies = ranges.filter((range) => {
    const { top, bottom, left } = range
    const cell = rows[top]?.[left]
    if (!cell || !isFigure(cell) || holdsMoneyOfItsOwn(rows, range, covered)) return true
    folds.set(top, Math.max(bottom, folds.get(top) ?? 0))
    return false
  })
  for (const [top, bottom] of folds) foldRows(rows, top, bottom, covered)
  for (const range of copies) copyDown(rows, range, covered)

  const first = rows.reduce((least, row) => {
    const start = row.findIndex(hasText)
    return start < 0 ? least : Math.min(least, start)
  }, Number.MAX_SAFE_INTEGER)
  return rows.map((row) => rowTexts(row, first)).filter((texts) => texts.length > 0)
}

type MergedRange = { top: number; bottom: number; left: number; right: number }

/** What a program left under a merged cell. It is not shown, but some files merge over cells that count. */
function cellsBelowMerge(rows: SheetCell[][], { top, bottom, left, right }: MergedRange): SheetCell[] {
  return rows
    .slice(top, bottom + 1)
    .flatMap((row, index) =>
      row.slice(index === 0 ? left + 1 : left, right + 1).flatMap((cell) => cell ?? []),
    )
}

function hasText(cell: SheetCell | undefined): boolean {
  return cell !== undefined && cell.text !== ''
}

function isFigure({ text, number }: SheetCell): boolean {
  return number || (isMoneyCell(text) && !isDateCell(text))
}

/**
 * Whether a row below the first has an amount that no text of the first stands over: then the rows are transactions of
 * their own, and what is written across them is their account or a balance.
 */
function holdsMoneyOfItsOwn(
  rows: SheetCell[][],
  { top, bottom }: MergedRange,
  covered: Set<SheetCell>,
): boolean {
  const isMoney = (cell: SheetCell) => cell.number || (isFigure(cell) && /[.,]\d\d\D*$/.test(cell.text))
  return rows.slice(top + 1, bottom + 1).some((row) =>
    row.some((cell, column) => {
      const above = rows[top][column]
      return isMoney(cell) && !covered.has(cell) && (!hasText(above) || isMoney(above))
    }),
  )
}

function foldRows(rows: SheetCell[][], top: number, bottom: number, covered: Set<SheetCell>): void {
  for (let index = top + 1; index <= bottom; index++) {
    rows[index]?.forEach((cell, column) => {
      if (!hasText(cell) || covered.has(cell)) return
      const above = rows[top][column]
      rows[top][column] = hasText(above) ? { text: `${above.text} ${cell.text}`, number: false } : cell
    })
    if (rows[index]) rows[index] = []
  }
}

/** A row that holds nothing of its own stays blank, or a transaction written two rows high would count twice. */
function copyDown(rows: SheetCell[][], { top, bottom, left }: MergedRange, covered: Set<SheetCell>): void {
  const cell = rows[top]?.[left]
  if (!cell) return
  for (let index = top + 1; index <= bottom; index++) {
    const isOwn = (other: SheetCell) => hasText(other) && other !== cell && !covered.has(other)
    if (rows[index]?.some(isOwn)) rows[index][left] = cell
  }
}

function rowTexts(row: SheetCell[], first: number): string[] {
  const end = row.findLastIndex(hasText) + 1
  return row.length === 0 || end === 0
    ? []
    : Array.from({ length: end - first }, (_, index) => row[first + index]?.text ?? '')
}
