import { fileTooLarge, largestBankFile } from '../../bridge/file-size.ts'
import type { OpenedFile, PickedFile, RefusedFile } from '../import-records.ts'
import type { ColumnMapping } from '../table/table-records.ts'
import { readCamt } from './camt.ts'
import { readCoda } from './coda.ts'
import { readFnb } from './fnb.ts'
import { readMt940 } from './mt940.ts'
import { readNorma43 } from './norma43.ts'
import { readOfc } from './ofc.ts'
import { readOfx } from './ofx.ts'
import { readQif } from './qif.ts'
import { needsCsvAnalysis, type ReaderOutput, type StatementReader } from './reader-output.ts'
import { latin1Text, sniffUtf16 } from './text-decoding.ts'
import { warningKey } from './warning-keys.ts'

/**
 * The table of any file that a bank gives, or the reason why there is none; it never raises for a bad file. `name` is
 * the base name, `decode` gives the text of a file that is a table already.
 */
export async function readBankFile(
  name: string,
  bytes: Uint8Array,
  decode: (bytes: Uint8Array) => string,
): Promise<PickedFile> {
  if (bytes.length > largestBankFile) return { name, text: '', refused: 'declined', message: fileTooLarge }
  const output = await runReaders(bytes, name)
  if (output) return /\S/.test(output.csv) ? openedFile(name, output) : declinedFile(name, output)
  const refused = sniffFileKind(bytes)
  if (refused) return { name, text: '', refused }
  return { name, text: decode(bytes), format: 'csv', warnings: [], options: { fileTitle: name } }
}

function openedFile(name: string, output: ReaderOutput): OpenedFile {
  const mapped = mappedStatementFormats.has(output.format) && !output.warnings.includes(needsCsvAnalysis)
  const file: OpenedFile = {
    name,
    text: output.csv,
    format: output.format,
    warnings: shownWarnings(output),
    options: mapped ? { cardSigned: false, mapping: { ...statementMapping } } : { fileTitle: name },
  }
  if (!mapped && output.sheet?.trim()) file.options.sheetTitle = output.sheet
  const account = output.account?.trim()
  const institution = output.institution?.trim()
  const currency = output.currency?.trim()
  // An account of zeros only is a form that was never filled in.
  if (account && /[1-9\p{L}]/u.test(account)) file.account = account
  if (institution) file.institution = institution
  if (currency && /^[A-Z]{3}$/.test(currency)) file.currency = currency
  return file
}

function declinedFile(name: string, output: ReaderOutput): RefusedFile {
  const [message] = shownWarnings(output)
  return { name, text: '', refused: 'declined', ...(message && { message }) }
}

function shownWarnings({ warnings }: ReaderOutput): string[] {
  return warnings.filter((warning) => warning !== needsCsvAnalysis).map(warningKey)
}

/** The formats whose table has the columns of `statementMapping`; `camt` is the window's name for all three. */
export const mappedStatementFormats: ReadonlySet<string> = new Set([
  ...['ofx', 'qif', 'mt940', 'camt', 'camt053', 'camt052', 'camt054'],
  ...['pdf', 'n43', 'coda', 'ofc', 'fnb'],
])

/** The columns of the table that every statement reader writes. */
export const statementMapping: Readonly<Partial<ColumnMapping>> = {
  date: 0,
  description: 1,
  merchant: 2,
  amount: 3,
  account: 4,
  sourceRef: 5,
}

const textReaders: readonly StatementReader[] = [
  readOfx,
  readQif,
  readMt940,
  readCamt,
  readNorma43,
  readCoda,
  readOfc,
  readFnb,
]

/** The readers in the order in which they are asked; those of workbooks and PDF join when the application starts. */
export const statementReaders: StatementReader[] = [...textReaders]

/** Adds a reader behind the others, once. */
export function registerReader(reader: StatementReader): void {
  if (!statementReaders.includes(reader)) statementReaders.push(reader)
}

/** What the first reader that knows the format makes of the file; null when none does. */
export async function runReaders(bytes: Uint8Array, fileName: string): Promise<ReaderOutput | null> {
  const isText = packedKind(bytes) === null && !isMostlyControls(bytes)
  for (const reader of statementReaders) {
    if (!isText && textReaders.includes(reader)) continue
    try {
      const output = await reader(bytes, fileName)
      if (output) return output
    } catch (error) {
      // The file is then refused, or shown as a table, like one that nobody knows.
      console.error(`[import] ${reader.name} failed`, error)
    }
  }
  return null
}

/** What a file that no reader knows seems to be; null for text. */
export function sniffFileKind(bytes: Uint8Array): 'excel' | 'pdf' | 'binary' | null {
  const start = bytes.subarray(0, 4096)
  const packed = packedKind(bytes)
  if (packed === 'zip') return /xl\/|\[Content_Types\]/.test(latin1Text(start)) ? 'excel' : 'binary'
  if (packed) return packed
  return (start.includes(0) && !isUtf16(bytes)) || isMostlyControls(bytes) ? 'binary' : null
}

/** Whether the bytes are no text in any encoding. To look for one costs seconds where every byte could be a letter. */
function isMostlyControls(bytes: Uint8Array): boolean {
  const start = bytes.subarray(0, 4096)
  const controls = start.filter((byte) => byte < 9 || (byte >= 14 && byte <= 31)).length
  return controls > 0.05 * start.length && !isUtf16(bytes)
}

function isUtf16(bytes: Uint8Array): boolean {
  const [first, second] = bytes
  return (
    (first === 0xff && second === 0xfe) || (first === 0xfe && second === 0xff) || sniffUtf16(bytes) !== null
  )
}

// The files that are no text, by their first four bytes.
function packedKind(bytes: Uint8Array): 'excel' | 'zip' | 'pdf' | null {
  const start = latin1Text(bytes, 4)
  if (start === '\xd0\xcf\x11\xe0') return 'excel'
  if (start === 'PK\x03\x04') return 'zip'
  return start === '%PDF' ? 'pdf' : null
}
