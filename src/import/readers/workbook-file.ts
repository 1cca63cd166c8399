import type { CellObject, ParsingOptions, Range, WorkBook } from '@e965/xlsx'
import { htmlSheet } from './html-tables.ts'
import { readCell, type SheetCell } from './sheet-cell.ts'
import { decodeXmlText } from './text-decoding.ts'
import { unzip } from './unzip.ts'

export type WorkbookKind = 'xlsx' | 'xls' | 'xls-html' | 'ods'

/** Each cell stands at its row and column, counted from 0; where there is none, the lists have holes. */
export type Sheet = { name: string; rows: SheetCell[][]; merges: readonly Range[] }

/** The visible sheets in the order of the workbook. Raises for a file that cannot be read. */
export async function visibleSheets(bytes: Uint8Array, kind: WorkbookKind): Promise<Sheet[]> {
  const page = kind === 'xls-html' ? decodeXmlText(bytes).trimStart() : ''
  if (page && !/<(?:ss:)?workbook[\s>]/i.test(page.slice(0, 4096))) {
    const sheet = htmlSheet(page)
    refuseLargeSheets(sheet.rows)
    return [sheet]
  }
  const workbook = await openWorkbook(bytes, kind, page)
  const date1904 = workbook.Workbook?.WBProps?.date1904 === true
  const sheets = workbook.SheetNames.flatMap((name, index) => {
    // The library leaves out what it cannot read, such as a sheet that is a chart.
    const sheet = workbook.Sheets[name]
    if (!sheet || workbook.Workbook?.Sheets?.[index]?.Hidden) return []
    const rows: CellObject[][] = sheet['!data'] ?? []
    refuseLargeSheets(rows)
    const merges = sheet['!merges'] ?? []
    return [{ name, rows: rows.map((row) => row.map((cell) => readCell(cell, date1904))), merges }]
  })
  if (Object.keys(workbook.Sheets).length === 0) throw new Error('No sheet could be read.')
  return sheets
}

// As many as any spreadsheet program has. One cell far below or to the right makes lists that take minutes to go through.
const mostRows = 1_048_576
const mostColumns = 16_384

function refuseLargeSheets(rows: readonly unknown[][]): void {
  if (rows.length > mostRows) throw new Error('The workbook has too many rows.')
  if (rows.some((row) => row.length > mostColumns)) throw new Error('The workbook has too many columns.')
}

const readingOptions: ParsingOptions = {
  dense: true,
  // Dates stay numbers, so that no time zone moves them; the format tells them apart.
  cellNF: true,
  cellFormula: false,
  cellHTML: false,
  cellText: false,
  // The size that a sheet states is often wrong.
  nodim: true,
}

// Some 700,000 rows of eight columns. What an archive unpacks to has nothing to do with its own size.
const largestWorkbook = 256 * 1024 * 1024
const wantedFiles = /^mimetype$|\.(?:xml|rels|bin)$/i
const unwantedFiles = /\/(?:media|printerSettings|embeddings|pivotCache)\/|vbaProject|calcChain/i

async function openWorkbook(bytes: Uint8Array, kind: WorkbookKind, page: string): Promise<WorkBook> {
  const library = await import('@e965/xlsx')
  if (page) return library.read(page, { ...readingOptions, type: 'string' })
  if (kind === 'xls') {
    // The letters of older files are in the code page of their country.
    library.set_cptable(await import('@e965/xlsx/dist/cpexcel.full.mjs'))
    return library.read(Buffer.from(bytes.buffer, bytes.byteOffset, bytes.length), {
      ...readingOptions,
      type: 'buffer',
    })
  }
  const files = unzip(bytes, (name) => wantedFiles.test(name) && !unwantedFiles.test(name), largestWorkbook)
  const content = files.get('content.xml')?.toString('latin1') ?? ''
  if (repeatsTooOften(content)) throw new Error('The workbook repeats its cells too often.')
  if (kind === 'ods') files.set('content.xml', Buffer.from(withOpenCells(content), 'latin1'))
  const archive = library.CFB.utils.cfb_new()
  for (const [name, content] of files) library.CFB.utils.cfb_add(archive, name, content, { unsafe: true })
  const workbook = (library as unknown as UntypedExports).parse_zip(archive, { ...readingOptions })
  if (kind === 'ods') workbook.Workbook = { ...workbook.Workbook, Sheets: openDocumentSheets(content) }
  return workbook
}

// A bank has a handful of equal rows. Some kilobytes of such a file can stand for millions.
const mostRepeated = 100_000

/** Whether an OpenDocument file writes so many cells by repeating one. Blank ones fill every sheet up to its end. */
function repeatsTooOften(xml: string): boolean {
  let rows = 1
  let repeated = 0
  for (const { 0: tag, 1: kind, index } of xml.matchAll(/<table:table-(row|cell)[\s>][^<]*/g)) {
    const times = Number(/-repeated\s*=\s*["']?\s*(\d+)/.exec(tag)?.[1] ?? 1)
    const isBlank = tag.trimEnd().endsWith('/>') || xml.startsWith('</', index + tag.length)
    if (kind === 'row') rows = times
    else if (times > mostColumns) return true
    else if (!isBlank) repeated += rows * times - 1
    if (repeated > mostRepeated) return true
  }
  return false
}

/** The library loses the amount of an OpenDocument cell that has no text beside it. */
function withOpenCells(xml: string): string {
  return xml.replace(
    /<table:table-cell(\s[^<>]*office:(?:date-)?value="[^<>]*)\/>/g,
    '<table:table-cell$1></table:table-cell>',
  )
}

/** The library does not see which sheets of an OpenDocument file are hidden: their style says so. */
function openDocumentSheets(xml: string): { Hidden: 0 | 1 }[] {
  const hiddenStyles = new Set<string | undefined>()
  const styles = xml.slice(0, Math.max(xml.indexOf('<office:body'), 0))
  for (const [, style, table] of styles.matchAll(
    /<style:style\s([^>]*)>\s*<style:table-properties\s([^>]*)/g,
  ))
    if (/table:display="false"/.test(table)) hiddenStyles.add(/style:name="([^"]*)"/.exec(style)?.[1])
  return Array.from(xml.matchAll(/<table:table\s([^>]*)>/g), ([, table]) => {
    const style = /table:style-name="([^"]*)"/.exec(table)?.[1]
    return { Hidden: style !== undefined && hiddenStyles.has(style) ? 1 : 0 }
  })
}

type UntypedExports = { parse_zip(archive: unknown, options: ParsingOptions): WorkBook }
