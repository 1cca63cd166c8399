import { isAccountNumber } from '../../budget/names/account-numbers.ts'
import { isAmount, isKnownCurrencyCode, parseAmount } from './cell-amounts.ts'
import { isDateLike } from './cell-dates.ts'
import { countWhere, filledCells, mostly, sampleRows } from './column-cells.ts'
import { isForeignAmountHeader } from './currency-columns.ts'
import { headerHolds, normalizeHeader } from './fold-text.ts'
import { scoreHeader } from './header-scores.ts'
import { counterpartyWords } from './header-words.ts'
import { olderReadingMode } from './older-reading.ts'
import { isBalanceHeader } from './spare-columns.ts'
import { statedAccounts } from './stated-accounts.ts'
import type { ImportField } from './table-records.ts'

/** The columns that cannot hold a field, whatever their headers say. */
export type ColumnExclusions = Partial<Record<ImportField, ReadonlySet<number>>>

type Column = { header: string; col: number; cells: readonly string[] }

/**
 * What the values of a table rule out for each field. `rows` begins with the header, here and below; `heading` is what
 * stands above it.
 */
export function valueExclusions(
  headers: readonly string[],
  rows: readonly string[][],
  heading = '',
): ColumnExclusions {
  const sample = sampleRows(rows)
  if (sample.length === 0) return {}
  const columns = columnsOf(headers, sample)
  const where = (test: (column: Column) => boolean) => new Set(columns.filter(test).map(({ col }) => col))
  const head = headBlock(sample)
  const hasDates = columns.some(({ cells }) => mostly(cells, 0.5, isDateLike))
  const hasAmounts = columns.some(({ cells }) => mostly(cells, 0.5, isAmount))

  const moneyless = where(
    (column) => (column.cells.length > 0 && !canHoldMoney(column)) || hasBookedTwin(column, columns),
  )
  const withoutAmount = where((column) =>
    column.cells.length === 0 ? hasAmounts : isZeroTwin(column, columns),
  )
  const ownAccounts = statedAccounts(heading)
  const transactions = countWhere(sample, (row) => row.some(isDateLike))
  const statuses = where(({ header }) => headerHolds(header, ['status', 'statut']))
  return {
    date: where(({ col, cells }) =>
      cells.length === 0 ? hasDates : !mostly(cells, 0.5, isDateLike) && !beginsWithDates(head, col),
    ),
    amount: moneyless.union(withoutAmount),
    debit: moneyless,
    credit: moneyless,
    account: where(
      (column) =>
        mostly(column.cells, 0.5, isDateOrMoney) ||
        isOthersAccount(column, columns[column.col - 1], ownAccounts) ||
        !groupsRows(column, transactions),
    ),
    description: statuses,
    merchant: statuses.union(where(isPlaceOrCode)),
  }
}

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
  return isAmount(cell) || isNumberOrCode(cell) || isAccountNumber(cell) || isKnownCurrencyCode(cell)
}

function columnsOf(headers: readonly string[], sample: readonly string[][]): Column[] {
  return headers.map((header, col) => ({ header, col, cells: filledCells(sample, col) }))
}

function canHoldMoney({ header, cells }: Column): boolean {
  return !isBalanceHeader(header) && mostly(cells, 0.5, isAmount) && !cells.every(isLongNumber)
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
  return !olderReadingMode() && mostly(filledCells(head, col), 0.8, isDateLike)
}

function isDateOrMoney(cell: string): boolean {
  if (isDateLike(cell)) return true
  return /^[-−+(]|[-−)]$|[.,]\d+\D*$/.test(cell) && isAmount(cell) && !isAccountNumber(cell)
}

// Hardly anybody has more accounts in one file.
const mostOwnAccounts = 6

/**
 * Whether a column of account numbers holds those of the other side: many of them, each behind its name, or none that
 * the file states as its own.
 */
function isOthersAccount(
  { cells }: Column,
  before: Column | undefined,
  ownAccounts: readonly string[],
): boolean {
  if (!mostly(cells, 0.5, isNumberOfAccount)) return false
  // An IBAN ends in the number that the bank has for the account.
  const isOwn = (cell: string) => {
    const number = cell.replace(/[^A-Z\d]+/gi, '')
    return ownAccounts.some((own) => own.endsWith(number) || number.endsWith(own))
  }
  if (ownAccounts.length > 0 && !cells.some(isOwn)) return true
  const different = new Set(cells).size
  if (different > mostOwnAccounts || (different > 2 && different > cells.length / 2)) return true
  return (
    before !== undefined &&
    (scoreHeader(before.header, 'merchant') > 2000 || headerHolds(before.header, counterpartyWords))
  )
}

function isNumberOfAccount(cell: string): boolean {
  return isAccountNumber(cell) || /^\d[\d\s/.-]{4,}$/.test(cell)
}

/**
 * Whether a column can name the accounts of its rows. Under a header that says more than that, such as "Bank account
 * details", each row must have one, and no name of its own.
 */
function groupsRows({ header, cells }: Column, rowCount: number): boolean {
  if (scoreHeader(header, 'account') > 2000) return true
  const different = new Set(cells).size
  const isGrouped = different === 1 || different <= rowCount / 2
  return cells.length >= rowCount && (isGrouped || cells.every(isNumberOfAccount))
}

const placeWords = [
  ...['area', 'branch', 'city', 'town', 'location', 'country', 'postcode', 'postal', 'zip', 'mcc'],
  ...['terminal', 'phone', 'telephone', 'address', 'ort', 'stadt', 'plz', 'ville', 'pays', 'ciudad'],
  ...['pais', 'citta', 'localita', 'codice', 'code', 'category', 'categories', 'kategorie', 'categorie'],
  ...['categoria', 'kategori'],
]

/** Whether a column holds places, codes or telephone numbers, which name no merchant. */
function isPlaceOrCode({ header, cells }: Column): boolean {
  return headerHolds(header, placeWords) || mostly(cells, 0.6, isNumberOrCode)
}

function isNumberOrCode(cell: string): boolean {
  return /^[\d\s+()./-]+$/.test(cell) || (/^[A-Za-z\d_/-]+$/.test(cell) && /(?:\d\D*){3}/.test(cell))
}
