import { ledgerDb } from '../budget/ledger/ledger-file.ts'
import type { BankTable } from './bank-table.ts'
import { dateRangeOf } from './date-range.ts'
import { countAmounts } from './feed-overlap.ts'
import { fingerprintOfKey } from './fingerprints.ts'
import { stripFormulaGuard } from './formula-guard.ts'
import type { CheckedRow } from './import-records.ts'
import { otherDateColumns } from './other-dates.ts'
import { keyCounter, type RowFromFile } from './stored-rows.ts'
import { parseDate } from './table/cell-dates.ts'
import { cellAt, mostly } from './table/column-cells.ts'
import type { TableAnalysis } from './table/table-records.ts'

/** A row of the ledger as it is with the day on which a file now has it, and the key that it had. */
export type RedatedRow = RowFromFile & { oldKey: string }

/** The days on which another reading puts the rows of a file; `isTurned` with day and month the other way round. */
type OtherReading = { daysOf: (row: CheckedRow) => string[]; isTurned: boolean }

/** How many days another reading of a table can lie from this one. */
export function daysMoved({ dateOrder }: TableAnalysis): number {
  // No bank takes longer to book a purchase.
  return dateOrder === 'ambiguous' ? 366 : 31
}

/** How else the days of a table can have been read: off its other columns, or in the other order. */
function otherReadings({ headers, analysis }: BankTable, rows: readonly CheckedRow[]): OtherReading[] {
  const { mapping, dayFirst, dateOrder, format } = analysis
  if (format === 'orvel') return []
  const columns = otherDateColumns({ headers, analysis, rows }).map(({ column }) => column)
  const daysIn =
    (cols: readonly number[], isDayFirst: boolean) =>
    ({ cells }: CheckedRow) =>
      cols.flatMap((col) => parseDate(cellAt(cells, col), isDayFirst) ?? [])
  const ofColumns = { daysOf: daysIn(columns, dayFirst), isTurned: false }
  const turned = { daysOf: daysIn([mapping.date], !dayFirst), isTurned: true }
  return [...(columns.length > 0 ? [ofColumns] : []), ...(dateOrder === 'ambiguous' ? [turned] : [])]
}

/**
 * Finds the rows of the ledger that this file, or one that it overlaps, brought when its days were read otherwise: all of
 * them would come in once more.
 */
export function findRedatedRows(
  rows: readonly CheckedRow[],
  fromFiles: readonly RowFromFile[],
  bankTable: BankTable,
): RedatedRow[] {
  // The first file of a ledger, however long, is not gone through for this.
  const readings = fromFiles.length === 0 ? [] : otherReadings(bankTable, rows)
  if (readings.length === 0) return []
  const keyOf = keyCounter()
  const keys = rows.map(({ row }) => keyOf(row))
  const isListed = new Set(keys)
  const byAmount = Map.groupBy(rows, ({ row }) => row.amount)
  return [...Map.groupBy(fromFiles, ({ account }) => account).values()].flatMap((stored) => {
    const isStored = new Set(stored.map(({ key }) => key))
    const unlisted = stored.filter(({ key }) => !isListed.has(key))
    const unknown = rows.filter((_, at) => !isStored.has(keys[at]))
    for (const reading of readings) {
      // What was read in the wrong order, people hide, and bring it in once more.
      const held = reading.isTurned ? stored.filter((each) => !each.is_deleted) : stored
      const alike = Map.groupBy(held, ({ amount }) => amount)
      const days = new Map<RowFromFile, string>()
      for (const amount of new Set(unlisted.map((each) => each.amount))) {
        for (const [each, { row }] of pairRows(byAmount.get(amount) ?? [], alike.get(amount) ?? [], reading))
          if (dayOf(each) !== row.date) days.set(each, row.date)
      }
      if (isProved(days, unlisted, unknown, reading)) return renumber(stored, days)
    }
    return []
  })
}

// Who pays the same fare day after day has hundreds of equal rows, and none can be told from the next.
const mostAlike = 1000

/** Gives each row of the ledger the one of the file that it can be, its own day first. */
function pairRows(
  rows: readonly CheckedRow[],
  stored: readonly RowFromFile[],
  { daysOf }: OtherReading,
): Map<RowFromFile, CheckedRow> {
  const pairs = new Map<RowFromFile, CheckedRow>()
  if (rows.length === 0 || rows.length + stored.length > mostAlike) return pairs
  const byDay = Map.groupBy(stored, dayOf)
  const onDay = (day: string, each: CheckedRow) =>
    (byDay.get(day) ?? []).filter(({ name }) => isCalledSo(each, name))
  const open = rows.filter((each) => {
    const own = onDay(each.row.date, each).find((held) => !pairs.has(held))
    if (own) pairs.set(own, each)
    return !own
  })
  for (const each of open) findPlace(each, new Set())
  return pairs

  /** A row that has its place can make room: the fare of today stands where that of yesterday was. */
  function findPlace(each: CheckedRow, tried: Set<RowFromFile>): boolean {
    for (const held of [each.row.date, ...daysOf(each)].flatMap((day) => onDay(day, each))) {
      if (tried.has(held)) continue
      tried.add(held)
      const other = pairs.get(held)
      if (other && !findPlace(other, tried)) continue
      pairs.set(held, each)
      return true
    }
    return false
  }
}

/** Whether a row of a file can have had this name, which is written as in keys. */
function isCalledSo({ row, cells }: CheckedRow, name: string): boolean {
  return (
    row.name.toLowerCase() === name ||
    cells.some((cell) => stripFormulaGuard(cell.trim()).toLowerCase() === name)
  )
}

/**
 * Whether the ledger has the rows of a file by another reading: nearly all of both that lie on the same days. One fare can be
 * equal by chance, and so can all that somebody pays on the way to work.
 */
function isProved(
  days: ReadonlyMap<RowFromFile, string>,
  unlisted: readonly RowFromFile[],
  unknown: readonly CheckedRow[],
  { daysOf }: OtherReading,
): boolean {
  const moved = [...days.keys()]
  if (countAmounts(moved) < 2 || new Set(moved.map(dayOf)).size < 2) return false
  const range = dateRangeOf(moved.map(dayOf))!
  const isInRange = (day: string) => range.first <= day && day <= range.last
  const between = unknown.filter((row) => daysOf(row).some(isInRange))
  return (
    mostly(
      unlisted.filter((each) => isInRange(dayOf(each))),
      0.7,
      (each) => days.has(each),
    ) && days.size >= 0.7 * between.length
  )
}

function dayOf({ key }: Pick<RowFromFile, 'key'>): string {
  return key.slice(0, key.indexOf('|'))
}

/** The rows that move, and those that are equal to them on the days that they leave and reach: these are counted anew. */
function renumber(stored: readonly RowFromFile[], days: ReadonlyMap<RowFromFile, string>): RedatedRow[] {
  const bare = (key: string) => key.replace(/#\d+$/, '')
  const newKey = (row: RowFromFile) => (days.get(row) ?? dayOf(row)) + bare(row.key).slice(dayOf(row).length)
  const touched = new Set([...days.keys()].flatMap((row) => [bare(row.key), newKey(row)]))
  const counts = new Map<string, number>()
  return stored.flatMap((row) => {
    const plain = newKey(row)
    if (!touched.has(plain)) return []
    const count = counts.get(plain) ?? 0
    counts.set(plain, count + 1)
    const key = count === 0 ? plain : `${plain}#${count}`
    // The person can have changed the day since.
    const date = row.date === dayOf(row) ? dayOf({ key }) : row.date
    return key === row.key ? [] : { ...row, date, key, oldKey: row.key }
  })
}

/** Puts rows of the ledger on the days on which their file has them. */
export function redateRows(moved: readonly RedatedRow[]): void {
  const forget = ledgerDb().prepare('UPDATE transactions SET fingerprint = NULL WHERE id = ?')
  const move = ledgerDb().prepare(
    'UPDATE transactions SET date = @date, fingerprint = iif(id = @id, @fingerprint, fingerprint) WHERE @id IN (id, parent_transaction_id)',
  )
  // One can take the place of the next.
  for (const { id } of moved) forget.run(id)
  for (const { id, date, key, account } of moved)
    move.run({ id, date, fingerprint: fingerprintOfKey(key, account) })
}
