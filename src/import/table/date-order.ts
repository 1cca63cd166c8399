import { addDays, daysBetween } from '../../bridge/days.ts'
import { currentRegion, regionByCode } from '../../budget/money/regions.ts'
import { todayIso } from '../../budget/money/today.ts'
import { bankPhrases } from '../../budget/names/bank-words.ts'
import { dateRangeOf } from '../date-range.ts'
import { detectDateOrder, parseDate } from './cell-dates.ts'
import { cellAt, sampleRows } from './column-cells.ts'
import { dollarDateRegions } from './currency-words.ts'
import { foldText, headerHolds } from './fold-text.ts'
import { scoreHeader } from './header-scores.ts'
import type { MoneyTable } from './table-records.ts'

/** A table as far as it tells how its country writes. */
type DatedTable = MoneyTable & {
  headerless: boolean
  /** What stands above it. */
  heading: string
  /** The one that its columns name. */
  currency: string | null
}

/**
 * The order of day and month in the date column: as its cells prove it, else as the other dates of the file do, or as all
 * that is known of it makes it likely. `last` tells whether the day came first in the last file of the account.
 */
export function dateOrder(table: DatedTable, last?: boolean): ReturnType<typeof detectDateOrder> {
  const { headers, rows, headerless, currency } = table
  const col = table.mapping.date
  const found = detectDateOrder(rows.slice(1).map((row) => cellAt(row, col)))
  if (found.order !== 'ambiguous') return found
  const names = headers.map(foldText)
  if (dateOrderExportHeaders.every((name) => names.includes(name))) return { ...found, dayFirst: false }
  const proof = detectDateOrder(otherDates(table)).order
  if (proof === 'dmy' || proof === 'mdy') return { ...found, dayFirst: proof === 'dmy' }
  // Nobody who writes the month first writes a decimal comma.
  if (table.decimal === ',') return { ...found, dayFirst: true }
  const name = names[col] ?? ''
  const isMonthFirst =
    name.startsWith('dt') || headerHolds(headers[col], bankPhrases('t-date')) || yearFirstScript.test(name)
  const ofCountry =
    currency === null || currency === currentRegion().currency
      ? found.dayFirst
      : !dollarDateRegions.some((code) => regionByCode(code)?.currency === currency)
  const dayFirst = last ?? (ofCountry || !(headerless || isMonthFirst))
  const days = (first: boolean) => rows.slice(1).flatMap((row) => parseDate(cellAt(row, col), first) ?? [])
  const [asWritten, turned] = [days(dayFirst), days(!dayFirst)]
  const isTurned = areLikely(turned) && (!areLikely(asWritten) || isLater(asWritten, turned))
  return { ...found, dayFirst: dayFirst !== isTurned }
}

// British banks write their own number as 07-13-24.
const slashedDates = /(?<![\d/-])\d{1,2}(?:\/\d{1,2}\/(?:\d\d)?\d\d|-\d{1,2}-\d{4})(?![\d/-])/g

/** What the other columns for dates and the lines above the table write. */
function otherDates({ headers, rows, mapping, heading }: DatedTable): string[] {
  const sample = sampleRows(rows)
  const others = [...headers.keys()].filter(
    (each) => each !== mapping.date && scoreHeader(headers[each], 'date') > 500,
  )
  const cells = others.flatMap((other) => sample.map((row) => cellAt(row, other)))
  return [...cells, ...(heading.match(slashedDates) ?? [])]
}

/** The headers of an export that writes the month first wherever it is made. */
const dateOrderExportHeaders = [
  ...['#', 'account', 'date', 'value date', 'amount', 'currency', 'name', 'number', 'bank', 'reason'],
  'posting text',
]

/** Chinese, Japanese and Korean, in which the month always comes before the day. */
const yearFirstScript = /[\p{Script=Han}\p{Script=Hangul}]/u

// Fewer days can be in order by accident.
const fewDays = 4

/** Whether some days reach into the future and lie no closer together than others that do not. */
function isLater(days: readonly string[], others: readonly string[]): boolean {
  const [range, other] = [dateRangeOf(days), dateRangeOf(others)]
  const today = todayIso()
  if (!range || !other || range.last <= today || other.last > today) return false
  return daysBetween(other.first, other.last) <= daysBetween(range.first, range.last)
}

/** Whether days are those of a statement: none lies far in the future, and they only rise or only fall. */
function areLikely(days: readonly string[]): boolean {
  const nextMonth = addDays(todayIso(), 31)
  if (days.some((day) => day > nextMonth)) return false
  return new Set(days).size < fewDays || areInOrder(days)
}

/** Whether days only rise or only fall. */
export function areInOrder(days: readonly string[]): boolean {
  const steps = new Set(days.slice(1).map((day, index) => Math.sign(day.localeCompare(days[index]))))
  return !(steps.has(1) && steps.has(-1))
}
