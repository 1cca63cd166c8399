import { cellAt, sampleRows } from './column-cells.ts'
import { foldText } from './fold-text.ts'
import { exportFormat, scoreHeader } from './header-scores.ts'
import { headerWordGroups } from './header-words.ts'
import type { ColumnMapping, ExportFormat, ImportField } from './table-records.ts'
import {
  accountNumberColumns,
  type ColumnExclusions,
  constantColumns,
  locationColumns,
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
  const numbers = accountNumberColumns(headers, rows)
  const constant = constantColumns(headers, rows)
  const excluded: ColumnExclusions = {
    ...byValue,
    description: byValue.description.union(numbers),
    merchant: byValue.merchant.union(numbers).union(locationColumns(headers, rows)),
  }
  const withoutConstant = excludeMore(excluded, { description: constant, merchant: constant })

  let current = withoutConstant
  let mapping = assignColumns(headers, fixed, current)
  if (constant.size > 0 && mapping.description < 0 && mapping.merchant < 0) {
    // One text throughout is still better than none.
    current = excluded
    mapping = assignColumns(headers, fixed, current)
  }
  if (fixed.description === undefined) mapping = fullerDescription(headers, fixed, rows, current, mapping)
  if (fixed.merchant === undefined && mapping.merchant < 0) {
    mapping.merchant = secondDescription(headers, rows, mapping, numbers.union(constant))
  }
  return { mapping, format: exportFormat(headers) }
}

function excludeMore(exclusions: ColumnExclusions, more: ColumnExclusions): ColumnExclusions {
  const all = { ...exclusions }
  for (const [field, columns] of Object.entries(more) as [ImportField, ReadonlySet<number>][]) {
    all[field] = columns.union(exclusions[field] ?? new Set())
  }
  return all
}

/** A description that most rows leave blank gives way to one that most rows fill. */
function fullerDescription(
  headers: readonly string[],
  fixed: Partial<ColumnMapping>,
  rows: readonly string[][],
  excluded: ColumnExclusions,
  mapping: ColumnMapping,
): ColumnMapping {
  const sample = sampleRows(rows)
  const filledShare = (col: number) => sample.filter((row) => cellAt(row, col) !== '').length / sample.length
  if (mapping.description < 0 || sample.length === 0 || filledShare(mapping.description) >= 0.5)
    return mapping
  const sparse = new Set([mapping.description])
  const other = assignColumns(headers, fixed, excludeMore(excluded, { description: sparse }))
  return other.description >= 0 && filledShare(other.description) >= 0.8 ? other : mapping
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
