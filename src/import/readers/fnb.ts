/*
 * Recognises a comma-separated FNB download by its numbered records and turns its transactions
 * into CSV with warnings. The cheap tests on the first bytes and on the share of record lines come
 * first. Then the heading record gives the place of each column, and the records of type 2 and 3
 * give the account, statement number and period. The transaction rows are read with both, since
 * their dates may lack a year that only the period can supply. Last, the running balances are held
 * against the amounts. A null result means that the file is not of this form, while a recognised
 * file without usable rows still gives an answer with a warning.
 */
import { answersByText } from '../../budget/names/answers-by-text.ts'
import { isBalanced } from './balance-check.ts'
import { fnbDay } from './fnb-dates.ts'
import { dayFirstStyle, parseStatementDate } from './pdf-dates.ts'
import type { Period } from './pdf-statement-period.ts'
import type { StatementReader } from './reader-output.ts'
import { leftOutWarnings, unbalancedWarnings, uncheckedSignsWarning } from './reader-warnings.ts'
import { writtenAmount } from './statement-amounts.ts'
import { type StatementRow, writtenRowsCsv } from './statement-csv.ts'
import { statementLines } from './statement-lines.ts'
import { latin1Text } from './text-decoding.ts'

/** Reads the download of First National Bank (South Africa): lines of commas, each begun by its record type. */
export const readFnb: StatementReader = (bytes) => {
  const start = latin1Text(bytes, 4096)
  if (start.includes('\0') || !/^[ \t]*[2-6][ \t]*,/m.test(start)) return null
  // When statementLines gives null the list is empty, so the length test below refuses the file.
  const lines = Array.from(statementLines(bytes) ?? [], (line) => line.trim())
  // One line in ten may be something other than a record: 9 records among 10 lines pass, 17 among
  // 20 do not.
  if (lines.length < 3 || lines.filter(isRecord).length < lines.length * 0.9) return null

  // Headings and transactions share record type 5, so the first such line that names both a date
  // and an amount column is taken as the headings.
  const headingLine = lines.findIndex((line) => recordType(line) === '5' && columnsOf(splitFnbCells(line)))
  const columns = headingLine < 0 ? null : columnsOf(splitFnbCells(lines[headingLine]))
  const statement = readStatement(lines)
  if (!columns || !statement) return null

  const file = readRows(lines, headingLine, columns, statement)
  if (file.rows.length === 0) {
    const warnings = [file.undated > 0 ? undatedRefusal : 'This FNB file holds no transactions.']
    return { format: 'fnb', csv: '', account: statement.account || undefined, warnings }
  }
  return {
    format: 'fnb',
    csv: writtenRowsCsv(file.rows),
    account: statement.account || undefined,
    warnings: [
      ...(file.yearsTaken ? [yearsTakenWarning] : []),
      ...leftOutWarnings(file.leftOut, 'FNB', 'line'),
      ...balanceWarnings(file.rows),
    ],
  }
}

function isRecord(line: string): boolean {
  return /^[2-6]\s*,/.test(line)
}

/** The digit that begins a line; empty when no comma follows it. */
function recordType(line: string): string {
  return /^(\d)\s*,/.exec(line)?.[1] ?? ''
}

/** The cells of a line. A quoted one may hold commas, and its own quote twice. */
function splitFnbCells(line: string): string[] {
  const cells: string[] = []
  let place = 0
  // The bound includes line.length, so that a comma at the end still gives a last empty cell:
  // "5,a," has three cells. Without a final comma, place ends one beyond the length and the loop
  // stops.
  while (place <= line.length) {
    while (line[place] === ' ' || line[place] === '\t') place++
    const quote = line[place]
    let cell = ''
    if (quote === "'" || quote === '"') {
      const end = closingQuote(line, place)
      cell = line.slice(place + 1, end).replaceAll(quote + quote, quote)
      place = end + 1
    }
    const comma = line.indexOf(',', place)
    const end = comma < 0 ? line.length : comma
    // For a quoted cell the text is already taken, and the search for the comma began behind its
    // closing quote, so commas inside the quotes split nothing.
    if (quote !== "'" && quote !== '"') cell = line.slice(place, end)
    cells.push(cell.trim())
    place = end + 1
  }
  return cells
}

/** Where the quote that opens a cell is closed: before a comma. Those in 'O'Brien' and 'Boys' Club' are letters. */
function closingQuote(line: string, start: number): number {
  const quote = line[start]
  for (let place = line.indexOf(quote, start + 1); place >= 0; place = line.indexOf(quote, place + 1)) {
    // A doubled quote is skipped as a pair. In 'O'Brien', the quote before B is passed over
    // because no comma follows, and the one before the comma closes the cell. An empty cell ''
    // closes at its second quote. If none closes, the cell runs to the end of the line.
    if (line[place + 1] === quote) place++
    else if (/^\s*(?:,|$)/.test(line.slice(place + 1, place + 10))) return place
  }
  return line.length
}

type FnbColumns = { date: number; amount: number; balance: number; number: number; descriptions: number[] }

/** The columns that a line of headings names, in English or Afrikaans; null when it is no such line. */
function columnsOf(cells: readonly string[]): FnbColumns | null {
  const place = (headings: RegExp) => cells.findIndex((cell) => headings.test(cell))
  const columns = {
    date: place(/^(?:datum|date|transaksiedatum|transaction date)$/i),
    amount: place(/^(?:bedrag|amount)$/i),
    balance: place(/^(?:saldo|balance)$/i),
    number: place(/^(?:nommer|number|no)$/i),
    descriptions: [...cells.keys()].filter((index) =>
      /^(?:beskrywing|description)\s*\d*$/i.test(cells[index]),
    ),
  }
  // Only the date and the amount are required. A missing balance or number keeps the index -1,
  // which finds no cell later and so reads as empty text.
  return columns.date < 0 || columns.amount < 0 ? null : columns
}

type FnbStatement = { account: string; number: string; period: Period | null }

/** What the records above the transactions tell; null when there are none. */
function readStatement(lines: readonly string[]): FnbStatement | null {
  const accounts = lines.filter((line) => recordType(line) === '2').map((line) => splitFnbCells(line)[1])
  const statements = lines
    .filter((line) => recordType(line) === '3')
    .map((line) => splitFnbCells(line).slice(1))
  if (accounts.length === 0 && statements.length === 0) return null
  // The period runs from the earliest to the latest day found in any cell of the type 3 records.
  // Passing null as the period means that only dates with a written year count here.
  const days = statements
    .flat()
    .map((cell) => {
      const date = parseStatementDate(cell, dayFirstStyle)
      return date && fnbDay(date, null)
    })
    .filter((day) => day !== null)
    .sort()
  return {
    account: accounts.at(0) ?? '',
    number: statements.map(([number]) => number).find((number) => /^\d+$/.test(number)) ?? '',
    period: days.length === 0 ? null : { first: days[0], last: days[days.length - 1] },
  }
}

type FnbRow = StatementRow & { balance: string | null }

function readRows(
  lines: readonly string[],
  headingLine: number,
  columns: FnbColumns,
  { account, number, period }: FnbStatement,
) {
  const readDate = answersByText((cell) => {
    const date = parseStatementDate(cell, dayFirstStyle)
    // The written year is kept beside the day, since a null year with a known day shows that the
    // year came from the period.
    return date && { year: date.year, day: fnbDay(date, period) }
  })
  const rows: FnbRow[] = []
  let leftOut = 0
  let undated = 0
  let yearsTaken = false
  for (const [index, line] of lines.entries()) {
    // Counted over the whole file, also above the headings, so that stray lines there are reported
    // too.
    if (!isRecord(line)) leftOut++
    if (index <= headingLine || recordType(line) !== '5') continue
    const cells = splitFnbCells(line)
    const date = readDate(cells[columns.date] ?? '')
    const amount = writtenAmount(cells[columns.amount] ?? '')
    // A line of headings or of a total.
    if (!date && amount === null) continue
    if (!date?.day || amount === null) {
      leftOut++
      // Undated rows are counted among those left out as well. This count alone decides which
      // warning a file without rows gets.
      if (date && amount !== null) undated++
      continue
    }
    yearsTaken ||= date.year === null

    // Empty cells stay in this list so that the second place remains the second description
    // column, which is preferred as merchant. "POS", "Shop" gives the description "POS Shop" and
    // the merchant "Shop"; with the second empty, both are "POS".
    const descriptions = columns.descriptions.map((column) => cells[column] ?? '')
    const texts = descriptions.filter((text) => text !== '')
    const rowNumber = cells[columns.number] ?? ''
    rows.push({
      date: date.day,
      description: texts.join(' '),
      merchant: descriptions.at(1) || texts.at(0) || '',
      amount,
      account: '',
      sourceRef: rowNumber && number ? `${account}:${number}:${rowNumber}` : '',
      balance: writtenAmount(cells[columns.balance] ?? ''),
    })
  }
  return { rows, leftOut, undated, yearsTaken }
}

/** Holds each amount against the balances beside it; a file runs from old to new, or from new to old. */
function balanceWarnings(rows: readonly FnbRow[]): string[] {
  if (rows.filter(({ balance }) => balance !== null).length < 2)
    return [uncheckedSignsWarning('FNB', 'balance')]
  // Because slice(1) shifts the index by one, rows[index] is the row just before each one.
  const neighbours = rows.slice(1).map((below, index) => ({ above: rows[index], below }))
  // From old to new, the balance above plus the amount below must give the balance below: 100.00,
  // then -30.00, leaves 70.00. The next test reads the same pairs upwards. One order must hold for
  // every pair, or the file as a whole counts as one mismatch.
  const isOldFirst = neighbours.every(({ above, below }) => isBalanced(above.balance, [below], below.balance))
  const isNewFirst = neighbours.every(({ above, below }) => isBalanced(below.balance, [above], above.balance))
  return unbalancedWarnings(isOldFirst || isNewFirst ? 0 : 1, 'misread')
}

const undatedRefusal =
  'This FNB file gives its dates no year and no statement period to take one from, so nothing can be imported from it. Download the statement again with its period.'
const yearsTakenWarning =
  "The rows of this FNB file give a day and a month only; Orvel took each year from the statement's period. Check the dates in the preview."
