import { headerSays } from '../../budget/names/header-meanings.ts'
import { isWrittenSigned } from './cell-amounts.ts'
import { isDateLike } from './cell-dates.ts'
import { cellAt, filledCells, mostly, sampleRows } from './column-cells.ts'
import { mapColumns } from './column-mapping.ts'
import { currencyColumns } from './currency-columns.ts'
import { leadingAccounts } from './leading-accounts.ts'
import { olderReadingMode } from './older-reading.ts'
import { purchaseAndBooking } from './purchase-day.ts'
import type { ColumnMapping, CurrencyColumn, ExportFormat } from './table-records.ts'
import { valueColumns } from './value-columns.ts'

type Table = {
  headers: readonly string[]
  /** The header first. */
  rows: readonly string[][]
  headerless: boolean
  /** What stands above the table. */
  heading: string
  /** What the person picked. */
  fixed: Partial<ColumnMapping>
}

type SettledColumns = { mapping: ColumnMapping; format: ExportFormat; currencyCols: CurrencyColumn[] }

/**
 * The column of each field: by the headers first, then by the values where they know better. Either an amount column is
 * left or a debit and a credit column, unless they agree.
 */
export function settledColumns(table: Table): SettledColumns {
  const { headers, rows, headerless, heading, fixed } = table
  const { mapping: found, format } = mapColumns(headers, fixed, rows, heading)
  const [purchase, booking] = purchaseAndBooking(headers, rows)
  const isBooking =
    found.date === booking && fixed.date === undefined && !Object.values(fixed).includes(purchase)
  const named = isBooking && purchase >= 0 ? { ...found, date: purchase } : found
  const filled = headerless ? fromValuesAlone(table, named) : withGapsFilled(table, named)
  const mapping = amountOrSides(table, filled)
  const currencyCols =
    picksMoney(fixed) || olderReadingMode() ? [] : currencyColumns({ headers, rows, mapping })
  if (currencyCols.length === 0) return { mapping: withOtherSide(table, mapping), format, currencyCols }
  return { mapping: { ...mapping, amount: currencyCols[0].col, ...noSides }, format, currencyCols }
}

const noSides = { debit: -1, credit: -1 }

/** Whether the person decided where the money stands. */
function picksMoney({ amount, debit = -1, credit = -1 }: Partial<ColumnMapping>): boolean {
  return amount !== undefined || debit >= 0 || credit >= 0
}

function pickedColumns(mapping: Partial<ColumnMapping>): number[] {
  return Object.values(mapping).filter((col) => col >= 0)
}

function fromValuesAlone({ rows, fixed }: Table, mapping: ColumnMapping): ColumnMapping {
  const found = valueColumns(rows.slice(1), pickedColumns(fixed), fixed.date ?? -1)
  // A single one is the account of the file.
  const account = leadingAccounts(rows).length > 1 ? 0 : -1
  const filled = { ...mapping, ...found, account, ...fixed }
  const hasSide = filled.debit >= 0 || filled.credit >= 0
  return hasSide && fixed.amount === undefined ? { ...filled, amount: -1 } : filled
}

/** The date, the money or the other side of a lone debit or credit column, where no header names it. */
function withGapsFilled({ headers, rows, fixed }: Table, mapping: ColumnMapping): ColumnMapping {
  const { date, amount, debit, credit } = mapping
  const lacksDate = date < 0 && fixed.date === undefined
  const lacksMoney =
    [fixed.amount, fixed.debit, fixed.credit].every((col) => col === undefined) &&
    amount < 0 &&
    (debit < 0 || credit < 0)
  if (olderReadingMode() || (!lacksDate && !lacksMoney)) return mapping
  const others = [...headers.keys()].filter((col) =>
    headerSays(headers[col], 'balance', 'rate', 'fee', 'reference'),
  )
  const found = valueColumns(rows.slice(1), pickedColumns({ ...mapping, ...noSides }), date, others)
  const filled = lacksDate ? { ...mapping, date: found.date } : mapping
  if (!lacksMoney || found.date < 0) return filled
  if (debit < 0 && credit < 0)
    return { ...filled, amount: found.amount, debit: found.debit, credit: found.credit }
  const known = Math.max(debit, credit)
  const sides = [found.debit, found.credit]
  // A month of nothing but money in leaves the side of money out blank.
  const isOnlySide = found.amount >= 0 && filledCells(rows.slice(1), known).length === 0
  if (!sides.includes(known) && !isOnlySide) return filled
  const other = isOnlySide ? found.amount : (sides.find((col) => col !== known) ?? -1)
  return debit >= 0 ? { ...filled, credit: other } : { ...filled, debit: other }
}

/** Where the amount is blank just in the rows that have one in another column, both are called so: one for each side. */
function withOtherSide({ rows, fixed }: Table, mapping: ColumnMapping): ColumnMapping {
  const { date, amount, debit, credit } = mapping
  const isBlank = (row: readonly string[]) => isDateLike(cellAt(row, date)) && cellAt(row, amount) === ''
  if (picksMoney(fixed) || olderReadingMode() || amount < 0 || debit >= 0 || credit >= 0) return mapping
  if (!sampleRows(rows).some(isBlank)) return mapping
  const found = valueColumns(rows.slice(1), pickedColumns({ ...mapping, amount: -1 }), date)
  const isPair = [found.debit, found.credit].includes(amount)
  return isPair ? { ...mapping, amount: -1, debit: found.debit, credit: found.credit } : mapping
}

/** An amount column beside a debit and a credit column: which of them the rows fill. */
function amountOrSides({ rows, fixed }: Table, mapping: ColumnMapping): ColumnMapping {
  const withoutSides = { ...mapping, ...noSides }
  const withoutAmount = { ...mapping, amount: -1 }
  if ((fixed.amount ?? -1) >= 0) return withoutSides
  if (picksMoney({ ...fixed, amount: undefined })) return withoutAmount
  const { amount, debit, credit } = mapping
  if (amount < 0 || (debit < 0 && credit < 0)) return mapping

  const sample = sampleRows(rows)
  const hasAmount = (row: readonly string[]) => cellAt(row, amount) !== ''
  const hasSide = (row: readonly string[]) => cellAt(row, debit) !== '' || cellAt(row, credit) !== ''
  const withAmount = sample.filter(hasAmount)
  // "Amount paid" beside "Amount received"
  const takesTurns =
    debit < 0 !== credit < 0 &&
    withAmount.length > 0 &&
    sample.some(hasSide) &&
    mostly(sample, 0.9, (row) => hasAmount(row) !== hasSide(row))
  if (takesTurns)
    return debit < 0 ? { ...withoutAmount, debit: amount } : { ...withoutAmount, credit: amount }
  if (mostly(sample.filter(hasSide), 0.9, (row) => !hasAmount(row))) return withoutAmount
  if (mostly(withAmount, 0.9, (row) => !hasSide(row))) return withoutSides
  // Bare amounts beside both sides: only the sides tell money in from money out.
  const isBare = debit >= 0 && credit >= 0 && !withAmount.some((row) => isWrittenSigned(cellAt(row, amount)))
  return isBare && mostly(withAmount, 0.9, hasSide) ? withoutAmount : mapping
}
