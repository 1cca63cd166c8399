import { type Decimals, signedValue, takeAmount } from './pdf-amounts.ts'
import { takeLeadingDates, takeTrailingDate } from './pdf-dates.ts'
import { headingsOf, namesBalance } from './pdf-headings.ts'
import type { LinePlace } from './pdf-page-text.ts'
import { type Columns, parseRowTail } from './pdf-row-tail.ts'
import { pageNumberLine } from './pdf-words.ts'

/** A line of a statement, its leading dates taken off once for all steps. */
export type Line = LinePlace & {
  /** Without the white space around it. */
  text: string
  dates: string[]
  rest: string
  hasDateAndAmount: boolean
  isHeading: boolean
  isPageNumber: boolean
  /** What the bank prints on every page: an address, a name, a number. */
  isFurniture: boolean
}

const unknownPlace: LinePlace = { ends: null, isApart: false, isText: false }

/** Tells headings, page numbers and running titles from the other lines, and what columns there are. */
export function statementLayout(
  texts: readonly string[],
  { places, decimals, shortYears }: { places: readonly LinePlace[]; decimals: Decimals; shortYears: boolean },
): { lines: Line[]; columns: Columns } {
  const lines = texts.map((written, index): Line => {
    const text = written.trim()
    const place = places[index] ?? unknownPlace
    const { dates, rest } = place.isText ? { dates: [], rest: text } : takeLeadingDates(text, shortYears)
    const hasDateAndAmount = dates.length > 0 && takeAmount(rest, decimals) !== null
    const endsInFact = takeAmount(text, decimals) ?? takeTrailingDate(text) ?? takeTrailingDate(text, true)
    return {
      ...place,
      ...{ text, dates, rest, hasDateAndAmount },
      isHeading: !dates.length && !endsInFact && headingsOf(text).length > 1,
      // A book or a bill may be named by its pages.
      isPageNumber: !hasDateAndAmount && pageNumberLine.test(text.slice(0, 300)),
      isFurniture: false,
    }
  })
  const headings = lines.filter(({ isHeading }) => isHeading)
  const columns: Columns = {
    decimals,
    balance: headings.some(({ text }) => namesBalance(text)),
    valueDate: headings.some(({ text }) =>
      headingsOf(text).some((meanings) => meanings.includes('value-date')),
    ),
    bookingDateFirst: lines.some((_, index) => hasBookingDateFirst(lines, index)),
  }
  columns.balance ||= hasRunningBalance(lines, columns)
  columns.dateLast = hasDateLast(lines, columns)
  markFurniture(lines, columns)
  return { lines, columns }
}

/** Cards print two days, whose order differs from bank to bank. */
function hasBookingDateFirst(lines: readonly Line[], index: number): boolean {
  if (!lines[index].isHeading) return false
  const headings = headingsOf(`${lines[index].text} ${lines[index + 1]?.text ?? ''}`)
  const [booked, bought] = (['booked', 'date'] as const).map((day) =>
    headings.findIndex((meanings) => meanings.includes(day)),
  )
  return booked >= 0 && booked < bought
}

/** Whether the last figures add up from line to line, whatever their heading says. */
function hasRunningBalance(lines: readonly Line[], columns: Columns): boolean {
  const rows = lines.flatMap(({ dates, rest }) => {
    const tail = dates.length ? parseRowTail(rest, { ...columns, balance: true }) : null
    return tail?.balance ? { amount: tail.amount.value, balance: signedValue(tail.balance) } : []
  })
  const agreeing = rows.filter(({ amount, balance }, index) => {
    if (index === 0) return false
    const above = rows[index - 1]
    const change = Math.abs(balance - above.balance)
    return change === amount || change === above.amount
  })
  return agreeing.length > 0 && agreeing.length * 2 >= rows.length - 1
}

/** Whether more lines have their date before the amount than at the start. */
function hasDateLast(lines: readonly Line[], columns: Columns): boolean {
  let first = 0
  let last = 0
  for (const { dates, rest } of lines) {
    const tail = /\d/.test(rest) ? parseRowTail(rest, { ...columns, dateLast: true }) : null
    if (tail && dates.length) first++
    else if (tail?.trailingDate) last++
  }
  return last > 1 && last > first
}

/** Marks the texts that keep coming back beside the headings and page numbers. */
function markFurniture(lines: readonly Line[], columns: Columns) {
  const isNearMark = new Uint8Array(lines.length)
  lines.forEach(({ isHeading, isPageNumber }, index) => {
    if (isHeading || isPageNumber) isNearMark.fill(1, Math.max(0, index - 4), index + 5)
  })
  const places = Map.groupBy(lines.keys(), (index) => lines[index].text.replace(/\s+/g, ' '))
  places.delete('')
  for (const found of places.values()) {
    const near = found.filter((index) => isNearMark[index]).length
    if (found.length < 2 || near * 3 < found.length * 2) continue
    // Two equal purchases of one day may well stand below one heading.
    if (looksLikeRow(lines[found[0]], columns) && !isOnceAPage(found)) continue
    if (lines[found[0]].dates.length && !liesApart(found)) continue
    for (const index of found) lines[index].isFurniture = true
  }
}

function looksLikeRow({ dates, rest }: Line, columns: Columns): boolean {
  const tail = parseRowTail(rest, columns)
  return tail !== null && (dates.length > 0 || tail.amount.sign !== null)
}

function isOnceAPage(places: readonly number[]): boolean {
  return places.length > 2 && liesApart(places)
}

function liesApart(places: readonly number[]): boolean {
  return places.every((place, index) => index === 0 || place - places[index - 1] > 10)
}
