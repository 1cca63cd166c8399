import type { CheckedTable } from './reading-notes.ts'
import { isDateLike, parseDate } from './table/cell-dates.ts'
import { allColumns, cellAt } from './table/column-cells.ts'

/** A column with dates beside the one that is used. At least some of them differ from it. */
export type OtherDates = {
  column: number
  /** How many rows have something in it, how many of those a date, and how many a day that exists. */
  filled: number
  dates: number
  days: number
  /** It does not say one day throughout. */
  varies: boolean
}

/** The columns that no field took and that hold dates in nearly every row. */
export function otherDateColumns({
  headers,
  analysis: { mapping, dayFirst },
  rows,
}: CheckedTable): OtherDates[] {
  if (mapping.date < 0) return []
  const mapped = new Set(Object.values(mapping))
  return allColumns(
    headers,
    rows.map(({ cells }) => cells),
  )
    .filter((column) => !mapped.has(column))
    .flatMap((column) => datesOf(column) ?? [])

  function datesOf(column: number): OtherDates | null {
    const found: OtherDates = { column, filled: 0, dates: 0, days: 0, varies: false }
    let differs = false
    let first: string | null = null
    for (const { row, cells } of rows) {
      // Most columns hold no dates at all, and that shows long before the last row.
      if (found.filled - found.dates > 0.2 * rows.length) return null
      const cell = cellAt(cells, column)
      if (cell === '') continue
      found.filled++
      if (!isDateLike(cell)) continue
      found.dates++
      const date = parseDate(cell, dayFirst)
      if (date === null) continue
      found.days++
      first ??= date
      if (date !== first) found.varies = true
      if (date !== row.date) differs = true
    }
    return differs ? found : null
  }
}
