import { isAccountNumber } from '../../budget/names/account-numbers.ts'
import { parseAmount } from './cell-amounts.ts'
import { isDateLike } from './cell-dates.ts'
import { filledCells, mostly, sampleRows } from './column-cells.ts'
import { holdsWord, normalizeHeader } from './fold-text.ts'
import { namesOtherSide, scoreHeader } from './header-scores.ts'
import { olderReadingMode } from './older-reading.ts'
import { flagDirection } from './sign-flags.ts'
import { isBalanceHeader } from './spare-columns.ts'
import type { ImportField } from './table-records.ts'

/** The columns that cannot hold a field, whatever their headers say. */
export type ColumnExclusions = Partial<Record<ImportField, ReadonlySet<number>>>

type Column = { header: string; col: number; cells: readonly string[] }

/** What the values of a table rule out for each field. `rows` begins with the header, here and below. */
export function valueExclusions(
  headers: readonly string[],
  rows: readonly string[][],
): Required<
  Pick<ColumnExclusions, 'date' | 'description' | 'merchant' | 'amount' | 'debit' | 'credit' | 'account'>
> {
  const [date, names, amount, side, account] = Array.from({ length: 5 }, () => new Set<number>())
  const exclusions = { date, description: names, merchant: names, amount, debit: side, credit: side, account }
  const sample = sampleRows(rows)
  if (sample.length === 0) return exclusions

  const columns = columnsOf(headers, sample)
  const hasDates = columns.some(({ cells }) => mostly(cells, 0.5, isDateLike))
  const hasAmounts = columns.some(({ cells }) => mostly(cells, 0.5, isAmount))
  const head = headBlock(sample)
  for (const column of columns) {
    const { header, col, cells } = column
    if (holdsOneOf(header, ['status', 'statut'])) names.add(col)
    if (cells.length === 0) {
      if (hasDates) date.add(col)
      if (hasAmounts) amount.add(col)
      continue
    }
    if (isBalanceHeader(header)) {
      amount.add(col)
      side.add(col)
    }
    if (isZeroTwin(column, columns)) amount.add(col)
    if (!mostly(cells, 0.5, isDateLike) && !beginsWithDates(head, col)) date.add(col)
    if (!mostly(cells, 0.5, isAmount) || cells.every(isLongNumber)) {
      amount.add(col)
      side.add(col)
    }
    if (mostly(cells, 0.5, isDateOrMoney) || isOthersAccount(column, columns, sample.length)) account.add(col)
  }
  return exclusions
}

function columnsOf(headers: readonly string[], sample: readonly string[][]): Column[] {
  return headers.map((header, col) => ({ header, col, cells: filledCells(sample, col) }))
}

function holdsOneOf(header: string, words: readonly string[]): boolean {
  const name = normalizeHeader(header)
  return words.some((word) => holdsWord(name, word))
}

function isAmount(cell: string): boolean {
  return !isDateLike(cell) && parseAmount(cell) !== null
}

/** The rows up to the first one without a date: below them, another table or a list of totals can follow. */
function headBlock(sample: readonly string[][]): readonly string[][] {
  const dated = sample.map((row) => row.some(isDateLike))
  const end = dated.findIndex((hasDate, index) => !hasDate && dated[index - 1])
  return end < 0 ? sample : sample.slice(0, end)
}

function beginsWithDates(head: readonly string[][], col: number): boolean {
  return !olderReadingMode() && mostly(filledCells(head, col), 0.8, isDateLike)
}

/** Whether a column is all zeros while another one that can hold the amounts has the money. */
function isZeroTwin({ header, col, cells }: Column, columns: readonly Column[]): boolean {
  if (olderReadingMode() || !cells.every((cell) => parseAmount(cell) === 0)) return false
  const name = normalizeHeader(header)
  return columns.some(
    (other) =>
      other.col !== col &&
      (normalizeHeader(other.header) === name || scoreHeader(other.header, 'amount') > 1000) &&
      other.cells.some((cell) => !isDateLike(cell) && (parseAmount(cell) ?? 0) !== 0),
  )
}

// Hardly anybody has more accounts in one file.
const mostOwnAccounts = 6

/**
 * Whether a column of account numbers holds those of the other side. Our own stands in every row, and is one of a few.
 * Where that tells nothing, the number belongs to the name before it, unless another column is headed as the other side's.
 */
function isOthersAccount(column: Column, columns: readonly Column[], rowCount: number): boolean {
  const { col, cells } = column
  if (!mostly(cells, 0.5, isAccountLike)) return false
  const different = new Set(cells).size
  if (different === 1 && cells.length >= 3 && cells.length >= 0.5 * rowCount) return false
  if (different > mostOwnAccounts || (different > 2 && different > cells.length / 2)) return true
  const before = columns[col - 1]?.header ?? ''
  return (
    (scoreHeader(before, 'merchant') > 2000 || namesOtherSide(before)) &&
    !columns.some((other) => other.col !== col && other.col !== col - 1 && isOthersAccountHeader(other))
  )
}

function isOthersAccountHeader({ header, cells }: Column): boolean {
  return namesOtherSide(header) && (cells.length === 0 || mostly(cells, 0.5, isAccountLike))
}

function isAccountLike(cell: string): boolean {
  return isAccountNumber(cell) || /^\d[\d\s/.-]{4,}$/.test(cell)
}

/** A reference or an account rather than an amount. Zeros in front count as one. */
function isLongNumber(cell: string): boolean {
  return /^\d{8,}$/.test(cell.replace(/^0+/, '0'))
}

function isDateOrMoney(cell: string): boolean {
  if (isDateLike(cell)) return true
  const looksLikeMoney = /^[-−+(]|[-−)]$|[.,]\d+\D*$/.test(cell)
  return looksLikeMoney && parseAmount(cell) !== null && !isAccountNumber(cell)
}

/** The columns of account numbers. */
export function accountNumberColumns(
  headers: readonly string[],
  rows: readonly string[][],
): ReadonlySet<number> {
  return columnsWhere(headers, sampleRows(rows, 100), ({ cells }) => mostly(cells, 0.8, isAccountNumber))
}

/** The columns that only say whether money came in or went out. */
export function directionColumns(headers: readonly string[], rows: readonly string[][]): ReadonlySet<number> {
  return columnsWhere(headers, sampleRows(rows), ({ cells }) => {
    const values = [...new Set(cells)]
    return values.length === 2 && ['in,out', 'out,in'].includes(values.map(flagDirection).join())
  })
}

/** The columns that name no transaction: they hold numbers, or one text nearly throughout. */
export function tellingNothing(headers: readonly string[], rows: readonly string[][]): ReadonlySet<number> {
  return columnsWhere(headers, sampleRows(rows), ({ cells }) => {
    if (mostly(cells, 0.9, (cell) => isAmount(cell) || isNumberOrCode(cell))) return true
    if (cells.length < 3 || !cells.some((cell) => /\p{L}/u.test(cell))) return false
    const counts = new Map<string, number>()
    for (const cell of cells) counts.set(cell, (counts.get(cell) ?? 0) + 1)
    return Math.max(...counts.values()) >= 0.9 * cells.length
  })
}

const locationWords = [
  ...['area', 'city', 'town', 'location', 'country', 'postcode', 'postal', 'zip', 'mcc', 'terminal', 'phone'],
  ...['telephone', 'address', 'ort', 'stadt', 'plz', 'ville', 'pays', 'ciudad', 'pais', 'citta', 'localita'],
  ...['codice', 'code', 'category', 'categories', 'kategorie', 'categorie', 'categoria', 'kategori'],
]

/** The columns of places, codes and telephone numbers, which name no merchant. */
export function locationColumns(headers: readonly string[], rows: readonly string[][]): ReadonlySet<number> {
  return columnsWhere(
    headers,
    sampleRows(rows),
    ({ header, cells }) => holdsOneOf(header, locationWords) || mostly(cells, 0.6, isNumberOrCode),
  )
}

function isNumberOrCode(cell: string): boolean {
  return /^[\d\s+()./-]+$/.test(cell)
}

function columnsWhere(
  headers: readonly string[],
  sample: readonly string[][],
  test: (column: Column) => boolean,
): ReadonlySet<number> {
  return new Set(
    columnsOf(headers, sample)
      .filter(test)
      .map(({ col }) => col),
  )
}
