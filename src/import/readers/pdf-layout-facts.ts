import { type Decimals, takeAmount } from './pdf-amounts.ts'
import { takeLeadingDates } from './pdf-dates.ts'
import { type Columns, parseRowTail } from './pdf-row-tail.ts'
import * as words from './pdf-words.ts'

/** A line of a statement, its leading dates taken off once for all steps. */
export type Line = {
  /** Without the white space around it. */
  text: string
  dates: string[]
  rest: string
  isHeading: boolean
  isPageNumber: boolean
  /** What the bank prints on every page: an address, a name, a number. */
  isFurniture: boolean
}

/** What the headings and the repetitions of a statement say of its lines. */
export function layoutFacts(texts: readonly string[], shortYears: boolean, decimals: Decimals) {
  const lines = texts.map((text): Line => {
    const trimmed = text.trim()
    const { dates, rest } = takeLeadingDates(trimmed, shortYears)
    const isHeading = !dates.length && isColumnHeading(trimmed) && !takeAmount(trimmed, decimals)
    const isPageNumber = words.pageNumberLine.test(trimmed.slice(0, 300))
    return { text: trimmed, dates, rest, isHeading, isPageNumber, isFurniture: false }
  })
  const headings = lines.filter(({ isHeading }) => isHeading)
  const columns: Columns = {
    balance: headings.some(({ text }) => words.balanceColumnWord.test(text)),
    valueDate: headings.some(({ text }) => words.valueDateColumnWord.test(text)),
    decimals,
  }
  markFurniture(lines, columns)
  return { lines, columns, bookingDateFirst: lines.some((_, index) => hasBookingDateFirst(lines, index)) }
}

function isColumnHeading(text: string): boolean {
  if (text.length > 400) return false
  const found = text.match(words.columnHeadingWords) ?? []
  return new Set(found.map((word) => word.toLowerCase())).size >= 2
}

function hasBookingDateFirst(lines: readonly Line[], index: number): boolean {
  if (!lines[index].isHeading) return false
  const heading = `${lines[index].text} ${lines[index + 1]?.text ?? ''}`
  const booking = heading.search(words.bookingDateWord)
  return booking >= 0 && booking < heading.search(words.purchaseDateWord)
}

/** Marks the texts that keep coming back beside the headings and page numbers. */
function markFurniture(lines: readonly Line[], columns: Columns) {
  const isNearMark = new Uint8Array(lines.length)
  lines.forEach(({ isHeading, isPageNumber }, index) => {
    if (isHeading || isPageNumber) isNearMark.fill(1, Math.max(0, index - 4), index + 5)
  })
  const places = new Map<string, number[]>()
  lines.forEach(({ text }, index) => {
    if (!text) return
    const key = text.replace(/\s+/g, ' ')
    const known = places.get(key)
    if (known) known.push(index)
    else places.set(key, [index])
  })
  for (const found of places.values()) {
    const near = found.filter((index) => isNearMark[index]).length
    if (found.length < 2 || near * 3 < found.length * 2) continue
    // Two equal purchases of one day may well stand below one heading.
    if (looksLikeRow(lines[found[0]], columns) && !isOnceAPage(found)) continue
    for (const index of found) lines[index].isFurniture = true
  }
}

function looksLikeRow({ dates, rest }: Line, columns: Columns): boolean {
  const tail = parseRowTail(rest, columns)
  return tail !== null && (dates.length > 0 || tail.amount.sign !== null)
}

function isOnceAPage(places: readonly number[]): boolean {
  return places.length > 2 && places.every((place, index) => index === 0 || place - places[index - 1] > 10)
}
