import { type Decimals, takeAmount } from './pdf-amounts.ts'
import * as columnWords from './pdf-column-words.ts'
import { takeLeadingDates, takeTrailingDate } from './pdf-dates.ts'
import { type Columns, parseRowTail } from './pdf-row-tail.ts'
import { pageNumberLine } from './pdf-words.ts'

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
    const endsInFact = takeAmount(trimmed, decimals) ?? takeTrailingDate(trimmed)
    const isHeading = !dates.length && !endsInFact && isColumnHeading(trimmed)
    // A book or a bill may be named by its pages.
    const isPageNumber =
      pageNumberLine.test(trimmed.slice(0, 300)) && !(dates.length && takeAmount(rest, decimals))
    return { text: trimmed, dates, rest, isHeading, isPageNumber, isFurniture: false }
  })
  const headings = lines.filter(({ isHeading }) => isHeading)
  const columns: Columns = {
    balance: headings.some(({ text }) => columnWords.balanceWord.test(text)),
    valueDate: headings.some(({ text }) => columnWords.valueDateColumnWord.test(text)),
    dateLast: false,
    decimals,
  }
  columns.balance ||= hasRunningBalance(lines, columns)
  columns.dateLast = hasDateLast(lines, columns)
  markFurniture(lines, columns)
  return { lines, columns, bookingDateFirst: lines.some((_, index) => hasBookingDateFirst(lines, index)) }
}

function isColumnHeading(text: string): boolean {
  return text.length <= 400 && columnNames(text).size >= 2
}

/** The names of columns in a text, in small letters. */
export function columnNames(text: string): Set<string> {
  return new Set((text.match(columnWords.columnHeadingWords) ?? []).map((word) => word.toLowerCase()))
}

function hasBookingDateFirst(lines: readonly Line[], index: number): boolean {
  if (!lines[index].isHeading) return false
  const heading = `${lines[index].text} ${lines[index + 1]?.text ?? ''}`
  const booking = heading.search(columnWords.bookingDateWord)
  return booking >= 0 && booking < heading.search(columnWords.purchaseDateWord)
}

/** Whether the last figures add up from line to line, whatever their heading says. */
function hasRunningBalance(lines: readonly Line[], columns: Columns): boolean {
  const rows = lines.flatMap(({ dates, rest }) => {
    const tail = dates.length ? parseRowTail(rest, { ...columns, balance: true }) : null
    return tail?.balance
      ? { amount: tail.amount.value, balance: tail.balance.value * (tail.balance.sign ?? 1) }
      : []
  })
  const agreeing = rows.filter(({ amount, balance }, index) => {
    const change = index ? Math.abs(balance - rows[index - 1].balance) : null
    return change === amount || (index > 0 && change === rows[index - 1].amount)
  })
  return agreeing.length > 0 && agreeing.length * 2 >= rows.length - 1
}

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
