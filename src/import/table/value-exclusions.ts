import { isAccountNumber } from '../../budget/names/account-numbers.ts'
import { headerSays } from '../../budget/names/header-meanings.ts'
import { accountClues, type Clue, type Column, type TableValues } from './account-clues.ts'
import { isAmount, isKnownCurrencyCode, parseAmount } from './cell-amounts.ts'
import { isDateLike } from './cell-dates.ts'
import { countWhere, filledCells, mostly, sampleRows } from './column-cells.ts'
import { isForeignAmountHeader } from './currency-columns.ts'
import { normalizeHeader } from './fold-text.ts'
import { scoreHeader, sideOf } from './header-scores.ts'
import { olderReadingMode } from './older-reading.ts'
import { purchaseAmounts } from './purchase-amounts.ts'
import { isBudgetFlag } from './sign-flags.ts'
import { statedAccounts } from './stated-accounts.ts'
import type { ImportField } from './table-records.ts'

/** The columns that cannot hold a field, whatever their headers say. */
type ColumnExclusions = Partial<Record<ImportField, ReadonlySet<number>>>

/** A column that cannot hold a field, and why. */
type Objection = { field: ImportField; col: number; because: string }

/** What the values of a table rule out for each field: whatever one clue speaks against. */
export function valueExclusions(
  headers: readonly string[],
  rows: readonly string[][],
  heading = '',
): ColumnExclusions {
  const byField = Map.groupBy(objections(headers, rows, heading), ({ field }) => field)
  return Object.fromEntries([...byField].map(([field, all]) => [field, new Set(all.map(({ col }) => col))]))
}

/**
 * All that the values of a table say against its columns. `rows` begins with the header, here and below; `heading` is
 * what stands above it.
 */
export function objections(headers: readonly string[], rows: readonly string[][], heading = ''): Objection[] {
  const sample = sampleRows(rows)
  if (sample.length === 0) return []
  const columns = columnsOf(headers, sample)
  const table: TableValues = {
    columns,
    head: headBlock(sample),
    transactions: countWhere(sample, (row) => row.some(isDateLike)),
    ownAccounts: statedAccounts(heading),
    hasDates: columns.some(({ cells }) => mostly(cells, 0.5, isDateLike)),
    hasAmounts: columns.some(({ cells }) => mostly(cells, 0.5, isAmount)),
  }
  const converted = Array.from(purchaseAmounts(headers, sample), (col) => {
    return { field: 'amount' as const, col, because: 'has the money of the shop beside that of the account' }
  })
  const others = columns.flatMap((column) =>
    clues
      .filter(({ holds }) => holds(column, table))
      .flatMap(({ against, because }) => against.map((field) => ({ field, col: column.col, because }))),
  )
  return [...converted, ...others]
}

const clues: readonly Clue[] = [
  {
    against: ['date'],
    because: 'is empty beside dates',
    holds: ({ cells }, { hasDates }) => cells.length === 0 && hasDates,
  },
  {
    against: ['date'],
    because: 'holds no dates',
    holds: ({ col, cells }, { head }) =>
      cells.length > 0 && !mostly(cells, 0.5, isDateLike) && !beginsWithDates(head, col),
  },
  {
    against: ['amount', 'debit', 'credit'],
    because: 'holds no money',
    holds: (column) => column.cells.length > 0 && !canHoldMoney(column),
  },
  {
    against: ['amount', 'debit', 'credit'],
    because: 'has the money of the shop beside that of the account',
    holds: (column, { columns }) => hasBookedTwin(column, columns),
  },
  {
    against: ['amount'],
    because: 'is empty beside amounts',
    holds: ({ cells }, { hasAmounts }) => cells.length === 0 && hasAmounts,
  },
  {
    against: ['amount'],
    because: 'is all zeros beside the money',
    holds: (column, { columns }) => column.cells.length > 0 && isZeroTwin(column, columns),
  },
  {
    against: ['category', 'categoryGroup'],
    because: 'says only which way the money went',
    holds: ({ cells }) => mostly(cells, 0.9, isSideAlone),
  },
  ...accountClues,
  {
    against: ['description', 'merchant'],
    because: 'tells how far the booking is',
    holds: ({ header }) => headerSays(header, 'status'),
  },
  { against: ['merchant'], because: 'holds places or codes', holds: isPlaceOrCode },
]

/** The columns that name no transaction: they hold numbers or currencies, or one text nearly throughout. */
export function namelessColumns(headers: readonly string[], rows: readonly string[][]): ReadonlySet<number> {
  const nameless = columnsOf(headers, sampleRows(rows)).filter(({ cells }) => {
    if (mostly(cells, 0.8, isNoName)) return true
    if (cells.length < 3 || !cells.some((cell) => /\p{L}/u.test(cell))) return false
    const sizes = Array.from(Map.groupBy(cells, (cell) => cell).values(), (same) => same.length)
    return Math.max(...sizes) >= 0.9 * cells.length
  })
  return new Set(nameless.map(({ col }) => col))
}

function isNoName(cell: string): boolean {
  if (!/[\p{L}\p{N}]/u.test(cell)) return true
  return isAmount(cell) || isNumberOrCode(cell) || isAccountNumber(cell) || isKnownCurrencyCode(cell)
}

function columnsOf(headers: readonly string[], sample: readonly string[][]): Column[] {
  return headers.map((header, col) => ({ header, col, cells: filledCells(sample, col) }))
}

function canHoldMoney({ header, cells }: Column): boolean {
  return !headerSays(header, 'balance') && mostly(cells, 0.5, isAmount) && !cells.every(isLongNumber)
}

/** A reference or an account rather than an amount. Zeros in front count as one. */
function isLongNumber(cell: string): boolean {
  return /^\d{8,}$/.test(cell.replace(/^0+/, '0'))
}

/** Whether a column is all zeros while another one that can hold the amounts has the money. */
function isZeroTwin({ header, col, cells }: Column, columns: readonly Column[]): boolean {
  if (olderReadingMode() || !cells.every((cell) => parseAmount(cell) === 0)) return false
  const name = normalizeHeader(header)
  return columns.some(
    (other) =>
      other.col !== col &&
      (normalizeHeader(other.header) === name || scoreHeader(other.header, 'amount') > 1000) &&
      other.cells.some((cell) => isAmount(cell) && parseAmount(cell) !== 0),
  )
}

/** Whether a column has the money of the shop, in its currency, while another one has that of the account. */
function hasBookedTwin({ header, col, cells }: Column, columns: readonly Column[]): boolean {
  const isForeign = isForeignAmountHeader(header)
  // "交易金额(支出)" beside "记账金额(支出)"
  const booked = header.replace('交易金额', '记账金额')
  return columns.some((other) => {
    if (other.col === col || other.cells.length < cells.length) return false
    if (booked !== header && booked === other.header) return true
    const isAmounts = scoreHeader(other.header, 'amount') > 1000 && canHoldMoney(other)
    return isForeign && isAmounts && !isForeignAmountHeader(other.header)
  })
}

/** The rows up to the first one without a date: below them, another table or a list of totals can follow. */
function headBlock(sample: readonly string[][]): readonly string[][] {
  const dated = sample.map((row) => row.some(isDateLike))
  const end = dated.findIndex((hasDate, index) => !hasDate && dated[index - 1])
  return end < 0 ? sample : sample.slice(0, end)
}

function beginsWithDates(head: readonly string[][], col: number): boolean {
  return !olderReadingMode() && mostly(filledCells(head, col), 0.5, isDateLike)
}

/** "0002 - Débitos" */
function isSideAlone(cell: string): boolean {
  return sideOf(cell.replace(/^[\d\s.-]+/, '')) !== null && !isBudgetFlag(cell)
}

/** Whether a column holds places, codes or telephone numbers, which name no merchant. */
function isPlaceOrCode({ header, cells }: Column): boolean {
  return (
    headerSays(header, 'place', 'country', 'category', 'category-group') || mostly(cells, 0.6, isNumberOrCode)
  )
}

function isNumberOrCode(cell: string): boolean {
  return /^[\d\s+()./-]+$/.test(cell) || (/^[A-Za-z\d_/-]+$/.test(cell) && /(?:\d\D*){3}/.test(cell))
}
