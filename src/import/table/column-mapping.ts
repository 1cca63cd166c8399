import { cellAt, mostly, sampleRows } from './column-cells.ts'
import { foldText } from './fold-text.ts'
import { exportFormat, scoreHeader } from './header-scores.ts'
import { headerWordGroups } from './header-words.ts'
import { textColumns } from './spare-columns.ts'
import type { ColumnMapping, ExportFormat, ImportField } from './table-records.ts'
import {
  accountNumberColumns,
  type ColumnExclusions,
  directionColumns,
  locationColumns,
  tellingNothing,
  valueExclusions,
} from './value-exclusions.ts'

/**
 * The column of each field, by the headers and with a look at the values. `rows` begins with the header. A field that
 * `fixed` holds is settled, also at -1.
 */
export function mapColumns(
  headers: readonly string[],
  fixed: Partial<ColumnMapping>,
  rows: readonly string[][],
): { mapping: ColumnMapping; format: ExportFormat } {
  const byValue = valueExclusions(headers, rows)
  const directions = directionColumns(headers, rows)
  const nameless = tellingNothing(headers, rows).union(accountNumberColumns(headers, rows)).union(directions)
  const excluded: ColumnExclusions = {
    ...byValue,
    category: directions,
    merchant: byValue.merchant.union(locationColumns(headers, rows)),
  }
  let current = excludeMore(excluded, { description: nameless, merchant: nameless })
  let mapping = assignColumns(headers, fixed, current)
  const names = () => [mapping.description, mapping.merchant, ...textColumns(headers, rows, mapping)]
  if (nameless.size > 0 && !isNamed(rows, names())) {
    // One text throughout is still better than none: an account can hold nothing but interest.
    current = excluded
    mapping = assignColumns(headers, fixed, current)
  }
  if (fixed.description === undefined) mapping = fullerDescription(headers, fixed, rows, current, mapping)
  if (fixed.merchant === undefined && mapping.merchant < 0) {
    mapping.merchant = secondDescription(headers, rows, mapping, nameless)
  }
  return { mapping, format: exportFormat(headers) }
}

/** Whether one of these columns names most rows. */
function isNamed(rows: readonly string[][], columns: readonly number[]): boolean {
  return mostly(sampleRows(rows), 0.5, (row) => columns.some((col) => nameIn(cellAt(row, col)) !== ''))
}

/** A text without its numbers and references, which differ from row to row but name nothing. */
function nameIn(cell: string): string {
  return cell.replace(/\S*\d\S*/g, '').trim()
}

function excludeMore(exclusions: ColumnExclusions, more: ColumnExclusions): ColumnExclusions {
  const all = { ...exclusions }
  for (const [field, columns] of Object.entries(more) as [ImportField, ReadonlySet<number>][]) {
    all[field] = columns.union(exclusions[field] ?? new Set())
  }
  return all
}

/** A description that most rows leave blank, or that only says how they were paid, gives way to one that tells more. */
function fullerDescription(
  headers: readonly string[],
  fixed: Partial<ColumnMapping>,
  rows: readonly string[][],
  excluded: ColumnExclusions,
  mapping: ColumnMapping,
): ColumnMapping {
  const sample = sampleRows(rows)
  const filledShare = (col: number) => sample.filter((row) => cellAt(row, col) !== '').length / sample.length
  const first = mapping.description
  if (first < 0 || sample.length === 0) return mapping
  const isSparse = filledShare(first) < 0.5
  if (!isSparse && mapping.merchant >= 0) return mapping
  const passedOver = new Set([first])
  while (passedOver.size <= mostDescriptions) {
    const other = assignColumns(headers, fixed, excludeMore(excluded, { description: passedOver }))
    const col = other.description
    if (col < 0) break
    if (filledShare(col) >= 0.8 && (isSparse || tellsApart(sample, col, first))) return other
    passedOver.add(col)
  }
  return mapping
}

const mostDescriptions = 8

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
function secondDescription(
  headers: readonly string[],
  rows: readonly string[][],
  mapping: ColumnMapping,
  nameless: ReadonlySet<number>,
): number {
  if (mapping.description < 0) return -1
  const stem = headerStem(headers[mapping.description] ?? '')
  if (stem === '') return -1
  const used = new Set(Object.values(mapping))
  return headers.findIndex(
    (header, col) =>
      col > mapping.description &&
      /\d$/.test(header.trim()) &&
      headerStem(header) === stem &&
      !nameless.has(col) &&
      !used.has(col) &&
      !tellsApart(sampleRows(rows), mapping.description, col) &&
      rows.some((row, index) => index > 0 && cellAt(row, col) !== ''),
  )
}

function headerStem(header: string): string {
  return foldText(header)
    .replace(/(?<!\d)\d+$/, '')
    .trimEnd()
}

/**
 * Gives each field the column whose header names it best. The fields of the first group choose first; no column goes
 * to two fields, and none to a field that excludes it.
 */
export function assignColumns(
  headers: readonly string[],
  fixed: Partial<ColumnMapping>,
  excluded: ColumnExclusions = {},
): ColumnMapping {
  const mapping = { ...emptyMapping(), ...fixed }
  const used = new Set(Object.values(mapping).filter((col) => col >= 0))
  for (const group of headerWordGroups) {
    const claims = group
      .filter(({ field }) => fixed[field] === undefined)
      .flatMap(({ field }) =>
        headers.map((header, col) => ({
          field,
          col,
          score: excluded[field]?.has(col) ? 0 : scoreHeader(header, field),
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

const importFields: readonly ImportField[] = [
  ...(['date', 'description', 'merchant', 'amount', 'debit', 'credit', 'category', 'categoryGroup'] as const),
  ...(['account', 'status', 'notes', 'pending', 'split', 'type', 'review', 'hidden', 'sourceRef'] as const),
  ...(['pfc', 'pfcDetail', 'entity'] as const),
]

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
