import { saysOnlyWays } from '../../budget/names/ways-of-paying.ts'
import { isAccountOfPayees } from './account-clues.ts'
import { cellAt, filledCells, mostly, sampleRows } from './column-cells.ts'
import { foldText, headerHolds, narrowText, normalizeHeader } from './fold-text.ts'
import { exportFormat, scoreHeader } from './header-scores.ts'
import { fieldGroups, importFields } from './header-words.ts'
import { textColumns } from './spare-columns.ts'
import type { ColumnMapping, ExportFormat, ImportField, MappedTable } from './table-records.ts'
import { namelessColumns, valueExclusions } from './value-exclusions.ts'

/**
 * The column of each field, by the headers and with a look at the values. `rows` begins with the header. A field that
 * `fixed` holds is settled, also at -1.
 */
export function mapColumns(
  headers: readonly string[],
  fixed: Partial<ColumnMapping>,
  rows: readonly string[][],
  heading = '',
): { mapping: ColumnMapping; format: ExportFormat } {
  const format = exportFormat(headers)
  if (format === 'orvel') return { mapping: assignColumns(headers, fixed), format }

  const excluded = valueExclusions(headers, rows, heading)
  const nameless = namelessColumns(headers, rows)
  let canHold: CanHold = (field, col) =>
    !excluded[field]?.has(col) && !(['description', 'merchant'].includes(field) && nameless.has(col))
  let mapping = assignWithNames(headers, fixed, canHold)
  const spare = textColumns({ headers, rows, mapping }).filter((col) => canHold('merchant', col))
  if (!isNamed(rows, [mapping.description, mapping.merchant, ...spare])) {
    // One text throughout is still better than none: an account can hold nothing but interest.
    canHold = (field, col) => !excluded[field]?.has(col)
    mapping = assignWithNames(headers, fixed, canHold)
  }
  if (fixed.description === undefined) {
    const isBlank = filledShare(rows, mapping.description) < 0.5
    const other = assignWithNames(headers, fixed, (field, col) => {
      if (field !== 'description') return canHold(field, col)
      const isName =
        isBlank || !tellsNoName(headers[col]) || isNamingReference(rows, col, mapping.description)
      return canHold(field, col) && col !== mapping.description && isName
    })
    if (tellsMore(rows, other, mapping)) mapping = other
    const whole = textColumns({ headers, rows, mapping }).find((col) =>
      isWhole(rows, col, mapping.description),
    )
    if (whole !== undefined) mapping.description = whole
  }
  if (fixed.merchant === undefined && mapping.merchant < 0) {
    mapping.merchant = secondDescription({ headers, rows, mapping }, nameless)
    if (mapping.merchant < 0) {
      const isTaken = (col: number) => Object.values(mapping).includes(col)
      const cellsOf = (col: number) => filledCells(sampleRows(rows), col)
      mapping.merchant = headers.findIndex(
        (header, col) => !isTaken(col) && isAccountOfPayees({ header, cells: cellsOf(col) }),
      )
    }
  }
  return { mapping, format }
}

/** Whether one of these columns names most rows. */
function isNamed(rows: readonly string[][], columns: readonly number[]): boolean {
  return mostly(sampleRows(rows), 0.5, (row) => columns.some((col) => nameIn(cellAt(row, col)) !== ''))
}

/** A text without its numbers and references, which differ from row to row but name nothing. */
function nameIn(cell: string): string {
  // Word by word: one pattern for it all would try a long word anew from each of its letters.
  return cell.replace(/\S+/g, (word) => (/\d/.test(word) ? '' : word)).trim()
}

/**
 * Whether another description tells more than the one found, which most rows leave blank or which only says how they
 * were paid.
 */
function tellsMore(rows: readonly string[][], other: ColumnMapping, found: ColumnMapping): boolean {
  if (found.description < 0 || isNameHeader(rows[0][found.description])) return false
  if (filledShare(rows, other.description) < 0.8) return false
  if (filledShare(rows, found.description) < 0.5) return true
  if (found.merchant >= 0) return false
  if (saysOnlyHow(rows, found.description) && !saysOnlyHow(rows, other.description)) return true
  return tellsApart(sampleRows(rows), other.description, found.description)
}

function saysOnlyHow(rows: readonly string[][], col: number): boolean {
  // A number can be all that tells one payment from another.
  return mostly(filledCells(sampleRows(rows), col), 1, (cell) => !/\d/.test(cell) && saysOnlyWays(cell))
}

/** Whether a column has in full what another one cuts off after so many letters. */
function isWhole(rows: readonly string[][], col: number, cut: number): boolean {
  const sample = sampleRows(rows).filter((row) => cellAt(row, cut) !== '')
  return (
    sample.every((row) => cellAt(row, col).startsWith(cellAt(row, cut))) &&
    sample.some((row) => cellAt(row, col) !== cellAt(row, cut))
  )
}

function filledShare(rows: readonly string[][], col: number): number {
  const sample = sampleRows(rows)
  return sample.length === 0 ? 0 : filledCells(sample, col).length / sample.length
}

/** Whether a column tells rows apart without naming them: by the kind of payment, or by a reference. */
function tellsNoName(header: string): boolean {
  return isReference(header) || scoreHeader(header, 'type') > scoreHeader(header, 'description')
}

function isReference(header: string): boolean {
  return headerHolds(header, ['reference', 'referens'])
}

/** Swedish banks call the shop a reference, beside a description that says "Kortköp" of each. */
function isNamingReference(rows: readonly string[][], col: number, description: number): boolean {
  return isReference(rows[0][col]) && tellsApart(sampleRows(rows), col, description)
}

/** Whether one column names the rows in which another one says the same again and again, such as "Card purchase". */
function tellsApart(rows: readonly string[][], col: number, repeating: number): boolean {
  const groups = Map.groupBy(rows, (row) => cellAt(row, repeating))
  const largest = [...groups.values()].reduce(
    (most, group) => (group.length > most.length ? group : most),
    [],
  )
  if (largest.length < Math.max(3, rows.length / 4)) return false
  const names = new Set(largest.map((row) => nameIn(cellAt(row, col))))
  names.delete('')
  return names.size >= 3
}

/** Of "Description 1" and "Description 2", the second names the merchant; -1 when there is no such column. */
function secondDescription({ headers, rows, mapping }: MappedTable, nameless: ReadonlySet<number>): number {
  if (mapping.description < 0) return -1
  const stem = headerStem(headers[mapping.description] ?? '')
  if (stem === '') return -1
  const used = new Set(Object.values(mapping))
  // Where the second is blank, as on the cards among the accounts of a file, the first names the merchant.
  const filledRows = (col: number) => sampleRows(rows).filter((row) => cellAt(row, col) !== '')
  return headers.findIndex(
    (header, col) =>
      col > mapping.description &&
      /\d$/.test(foldText(narrowText(header))) &&
      headerStem(header) === stem &&
      !nameless.has(col) &&
      !used.has(col) &&
      filledRows(col).length > 0 &&
      !tellsApart(withoutNumbers(filledRows(col), col), mapping.description, col),
  )
}

/** Rows that differ in a column by more than a number there, as "Transaction no. 17" and "Transaction no. 18" do not. */
function withoutNumbers(rows: readonly string[][], col: number): string[][] {
  return rows.map((row) => row.with(col, nameIn(cellAt(row, col))))
}

function headerStem(header: string): string {
  return foldText(narrowText(header))
    .replace(/(?<!\d)\d+$/, '')
    .trimEnd()
}

type CanHold = (field: ImportField, col: number) => boolean

/** `assignColumns`, with a column headed "Name" as the merchant beside another description. */
function assignWithNames(
  headers: readonly string[],
  fixed: Partial<ColumnMapping>,
  canHold: CanHold,
): ColumnMapping {
  const mapping = assignColumns(headers, fixed, canHold)
  const { description, merchant } = mapping
  if (fixed.merchant !== undefined || merchant >= 0 || description < 0) return mapping
  if (isNameHeader(headers[description])) return mapping
  const used = new Set(Object.values(mapping))
  const name = headers.findIndex(
    (header, col) => isNameHeader(header) && !used.has(col) && canHold('merchant', col),
  )
  return { ...mapping, merchant: name }
}

function isNameHeader(header = ''): boolean {
  return normalizeHeader(header) === 'name'
}

/**
 * Gives each field the column whose header names it best. The fields of the first group choose first; no column goes
 * to two fields, and none to a field that it cannot hold.
 */
function assignColumns(
  headers: readonly string[],
  fixed: Partial<ColumnMapping>,
  canHold: CanHold = () => true,
): ColumnMapping {
  const mapping = { ...emptyMapping(), ...fixed }
  const used = new Set(Object.values(mapping).filter((col) => col >= 0))
  for (const group of fieldGroups) {
    const claims = group
      .filter(({ field }) => fixed[field] === undefined)
      .flatMap(({ field }) =>
        headers.map((header, col) => ({
          field,
          col,
          score: canHold(field, col) ? scoreHeader(header, field) : 0,
        })),
      )
      .filter(({ score }) => score > 0)
    // The sort is stable: equal scores stay in the order of the fields, then of the columns.
    for (const { field, col } of claims.sort((a, b) => b.score - a.score)) {
      if (mapping[field] >= 0 || used.has(col)) continue
      mapping[field] = col
      used.add(col)
    }
  }
  return mapping
}

/** No column for any field. */
export function emptyMapping(): ColumnMapping {
  return Object.fromEntries(importFields.map((field) => [field, -1])) as ColumnMapping
}

/** Whether two of the date, the description and the amount are one column: the table was not split as it is meant. */
export function mappingCollides({ date, description, amount, debit, credit }: ColumnMapping): boolean {
  const money = [amount, debit, credit].find((col) => col >= 0) ?? -1
  return [
    [date, description],
    [date, money],
    [description, money],
  ].some(([first, second]) => first >= 0 && first === second)
}
