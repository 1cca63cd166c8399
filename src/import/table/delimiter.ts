import { firstLineDelimiter, splitForeignCsv } from './split-csv.ts'
import type { Delimiter } from './table-records.ts'

const delimiterCandidates: readonly Delimiter[] = [',', ';', '\t', '|']

/** The delimiter that cuts most of a text into rows of one width. */
export function guessDelimiter(text: string): Delimiter {
  const sample = sniffSample(text.replace(/^\ufeff/, '')).replace(quotedCell, 'x')
  const first = firstLineDelimiter(sample)
  // In a table of one or two rows the commas of the amounts would cut all of them alike.
  const commasPart = sample.replace(/(?<=\d),\d{1,2}(?!\d)/g, '').includes(',')
  const splits = delimiterCandidates
    .filter((each) => each !== ',' || commasPart)
    .map((delimiter) => {
      const widths = [...countWidths(splitForeignCsv(sample, delimiter))].filter(([width]) => width >= 2)
      return { delimiter, widths }
    })
  // A single row of its width can be a text with a long list in it.
  const fewest = splits.some(({ widths }) => widths.some(([, rows]) => rows > 1)) ? 2 : 1
  let best = { delimiter: first, score: 0 }
  for (const { delimiter, widths } of splits) {
    // Not the commonest width: a small table can have more lines above it than rows.
    const sizes = widths.map(([width, rows]) => (rows < fewest ? 0 : width * rows))
    const score = Math.max(0, ...sizes)
    if (score > best.score || (score === best.score && score > 0 && delimiter === first)) {
      best = { delimiter, score }
    }
  }
  return best.delimiter
}

/** What stands in quotes between two delimiters holds none itself. */
const quotedCell = /(?<=^|[,;\t|])"(?:[^"\r\n]|"")*"(?=[,;\t|\r\n]|$)/gm

const sampleLength = 65_536

/** The part of a text that its delimiter is guessed from: whole lines, where it has lines. */
export function sniffSample(text: string): string {
  if (text.length <= sampleLength) return text
  const end = text.lastIndexOf('\n', sampleLength)
  return text.slice(0, end > 0 ? end : sampleLength)
}

/** The commonest number of cells in a row, and how many rows have it. Rows of one cell do not count. */
export function modalRowWidth(rows: readonly string[][]): { width: number; rows: number } {
  const widths = countWidths(rows.filter((row) => row.length >= 2))
  let best = { width: 0, rows: 0 }
  for (const [width, count] of widths) {
    if (count > best.rows || (count === best.rows && width > best.width)) best = { width, rows: count }
  }
  return best
}

/** How many rows have each number of cells. */
export function countWidths(rows: readonly string[][]): Map<number, number> {
  const widths = new Map<number, number>()
  for (const { length } of rows) widths.set(length, (widths.get(length) ?? 0) + 1)
  return widths
}
