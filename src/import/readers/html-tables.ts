import { decodeReferences, webNames } from './character-references.ts'
import type { SheetCell } from './sheet-cell.ts'
import { foldSpaces } from './statement-text.ts'
import type { Sheet } from './workbook-file.ts'

/**
 * The rows of all tables of a web page, in its order: banks put the column names, or each month, in a table of its own.
 * A table inside a cell begins new rows. End tags may be missing.
 */
export function htmlSheet(html: string): Sheet {
  const rows: SheetCell[][] = []
  const merges: Sheet['merges'][number][] = []
  // The row down to which a cell from further up fills each column.
  let filled: number[] = []
  let inRow = false
  let nextColumn = 0
  let cell: { column: number; texts: string[] } | undefined

  const endCell = () => {
    const text = cell && plainText(cell.texts.join(''))
    if (cell && text) rows[rows.length - 1][cell.column] = { text, number: false }
    cell = undefined
  }
  const endRow = () => {
    endCell()
    inRow = false
  }
  const beginRow = () => {
    endRow()
    rows.push([])
    nextColumn = 0
    inRow = true
  }
  const beginCell = (tag: string) => {
    if (inRow) endCell()
    else beginRow()
    const row = rows.length - 1
    while (filled[nextColumn] >= row) nextColumn++
    cell = { column: nextColumn, texts: [] }
    nextColumn += spanOf(tag, columnSpan)
    const bottom = row + spanOf(tag, rowSpan) - 1
    if (bottom === row) return
    merges.push({ s: { r: row, c: cell.column }, e: { r: bottom, c: nextColumn - 1 } })
    for (let column = cell.column; column < nextColumn; column++) filled[column] = bottom
  }
  const endTable = () => {
    endRow()
    filled = []
  }
  const blank = () => void cell?.texts.push(' ')
  const steps = new Map<string, (tag: string) => void>([
    ['table', endTable],
    ['/table', endTable],
    ['tr', beginRow],
    ['/tr', endRow],
    ['td', beginCell],
    ['th', beginCell],
    ['/td', endCell],
    ['/th', endCell],
    ...['br', 'p', '/p', 'div', '/div'].map((name) => [name, blank] as const),
  ])

  for (const { before, tag, name } of htmlTags(html)) {
    cell?.texts.push(before)
    steps.get(name)?.(tag)
  }
  endCell()
  return { name: '', rows, merges }
}

/** Each tag or comment with the text before it. Looks at every character once, however the page is broken. */
function* htmlTags(html: string): Generator<{ before: string; tag: string; name: string }> {
  let at = 0
  for (;;) {
    const start = html.indexOf('<', at)
    const isComment = html.startsWith('<!--', start)
    const end = start < 0 ? -1 : html.indexOf(isComment ? '-->' : '>', start)
    if (end < 0) return
    const before = html.slice(at, start)
    at = end + (isComment ? 3 : 1)
    const tag = isComment ? '' : html.slice(start, at)
    yield { before, tag, name: /^<(\/?[a-z]+)/i.exec(tag)?.[1].toLowerCase() ?? '' }
  }
}

const columnSpan = /\scolspan\s*=\s*["']?(\d+)/i
const rowSpan = /\srowspan\s*=\s*["']?(\d+)/i
// As far as a browser goes.
const widestSpan = 1000

function spanOf(tag: string, span: RegExp): number {
  const width = tag.length > 4 ? Number(span.exec(tag)?.[1] ?? 1) : 1
  return Math.min(Math.max(width, 1), widestSpan)
}

/** What a reader of a web page sees of a piece of its text, on one line. */
function plainText(source: string): string {
  return foldSpaces(decodeReferences(source, webNames))
}
