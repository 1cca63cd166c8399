import type { Delimiter } from './table-records.ts'

/** The most columns that a table can have. */
export const maxTableColumns = 1000

/** The most rows that a table can have. The import of more would outlast the window's patience. */
export const maxTableRows = 500_000

/**
 * The rows of a delimited text, each a list of its cells with their blanks. Rows without any text are left out. A
 * quote that is never closed takes the rest of the text into its cell. Of a table larger than any real one only the
 * beginning is kept: one row or one column more than is allowed.
 */
export function splitCsv(text: string, delimiter: string = ','): string[][] {
  return splitRows(text, delimiter, { mendQuotes: false, cell: Number.POSITIVE_INFINITY })
}

/**
 * `splitCsv` for the files of others. A quote that was never closed counts as an ordinary character, so that it costs
 * no row. `blankLines` takes for each line without text how many rows stand above it.
 */
export function splitForeignCsv(text: string, delimiter: Delimiter, blankLines: number[] = []): string[][] {
  // As much as a cell of a workbook can hold.
  return splitRows(text, delimiter, { mendQuotes: true, cell: 32_767 }, blankLines)
}

type Limits = { mendQuotes: boolean; cell: number }

const quote = 34
const lineFeed = 10
const carriageReturn = 13

// Goes over tens of megabytes: cells are cut from the text, never put together character by character.
function splitRows(text: string, delimiter: string, limits: Limits, blankLines: number[] = []): string[][] {
  const cellEnd = delimiter.charCodeAt(0)
  const rows: string[][] = []
  let row: string[] = []
  let rowHasText = false
  // What quotes gave the cell so far, and where the plain text after it begins.
  let quoted = ''
  let from = text.charCodeAt(0) === 0xfeff ? 1 : 0
  // Whether the cell is known to hold more than blanks: no quote opens in it any more.
  let hasText = false

  for (let at = from; at <= text.length && rows.length <= maxTableRows; at++) {
    const code = at === text.length ? lineFeed : text.charCodeAt(at)
    if (code === quote && !hasText) {
      hasText = !isBlank(quoted) || !isBlank(text.slice(from, at))
      if (hasText) continue
      const end = closingQuote(text, at + 1)
      hasText = limits.mendQuotes && isUnclosed(text, at + 1, end, cellEnd)
      if (hasText) continue
      quoted = text.slice(at + 1, Math.min(end, at + 1 + limits.cell)).replaceAll('""', '"')
      from = Math.min(end + 1, text.length)
      at = from - 1
    } else if (code === cellEnd || code === lineFeed || code === carriageReturn) {
      // The second half of a line break, most often.
      const isEmptyLine = code !== cellEnd && from === at && row.length === 0 && quoted === ''
      if (!isEmptyLine) {
        const plain = text.slice(from, Math.min(at, from + limits.cell))
        const cell = quoted === '' ? plain : quoted + plain
        if (!rowHasText) rowHasText = !isBlank(cell)
        if (row.length <= maxTableColumns) row.push(cell)
        quoted = ''
        hasText = false
      }
      from = at + 1
      if (code === cellEnd) continue
      const isHalfBreak = code === lineFeed && text.charCodeAt(at - 1) === carriageReturn
      if (isEmptyLine ? !isHalfBreak : !rowHasText) blankLines.push(rows.length)
      if (isEmptyLine) continue
      if (rowHasText) rows.push(row)
      row = []
      rowHasText = false
    }
  }
  return rows
}

function isBlank(text: string): boolean {
  return text === '' || text.trim() === ''
}

/** Where the quoted part that begins at `from` ends: at a quote that is not doubled, or with the text. */
function closingQuote(text: string, from: number): number {
  let end = from
  while (end < text.length) {
    if (text.charCodeAt(end) !== quote) end = text.indexOf('"', end)
    if (end < 0) return text.length
    if (text.charCodeAt(end + 1) !== quote) return end
    end += 2
  }
  return text.length
}

/**
 * Whether a quoted part took in a later line by mistake: it has no end, or what looks like its end is the quote that
 * opens a cell there.
 */
function isUnclosed(text: string, from: number, end: number, cellEnd: number): boolean {
  const isBound = (at: number) => {
    const code = text.charCodeAt(at)
    return code === cellEnd || code === lineFeed || code === carriageReturn
  }
  const opensCell = end + 1 < text.length && isBound(end - 1) && !isBound(end + 1) && text[end + 1] !== ' '
  return (end === text.length || opensCell) && /[\r\n]/.test(text.slice(from, end))
}

/** The delimiter that stands most often in the first line, outside quotes. */
export function firstLineDelimiter(text: string): Delimiter {
  const end = text.indexOf('\n')
  const plain = (end < 0 ? text : text.slice(0, end)).replace(/"[^"]*(?:"|$)/g, '')
  const count = (delimiter: Delimiter) => plain.split(delimiter).length - 1
  const commas = count(',')
  const semicolons = count(';')
  const tabs = count('\t')
  if (semicolons > commas && semicolons >= tabs) return ';'
  if (tabs > commas && tabs > semicolons) return '\t'
  return count('|') > Math.max(commas, semicolons, tabs) ? '|' : ','
}
