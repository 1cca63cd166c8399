import { fileTooLarge, largestBankFile } from '../../bridge/file-size.ts'
import type { OpenedFile, PickedFile, RefusedFile } from '../import-records.ts'
import type { ColumnMapping } from '../table/table-records.ts'
import { readCamt } from './camt.ts'
import { readCoda } from './coda.ts'
import { mayBeText, sniffFileKind } from './file-kind.ts'
import { readFnb } from './fnb.ts'
import { readMt940 } from './mt940.ts'
import { readNorma43 } from './norma43.ts'
import { readOfc } from './ofc.ts'
import { readOfx } from './ofx.ts'
import { readQif } from './qif.ts'
import { needsCsvAnalysis, type ReaderOutput, type StatementReader } from './reader-output.ts'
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
  const tooLarge = { name, text: '' as const, refused: 'declined' as const, message: fileTooLarge }
  if (bytes.length > largestBankFile) return tooLarge
  const output = await runReaders(bytes, name)
  // A workbook of some kilobytes can unpack to more text than the window holds.
  if (output && output.csv.length > largestBankFile) return tooLarge
  if (output) return /\S/.test(output.csv) ? openedFile(name, output) : declinedFile(name, output)
  const refused = sniffFileKind(bytes)
  if (refused) return { name, text: '', refused }
  return { name, text: decode(bytes), format: 'csv', warnings: [], options: { fileTitle: name } }
}

function openedFile(name: string, output: ReaderOutput): OpenedFile {
  const mapped = !output.warnings.includes(needsCsvAnalysis)
  const file: OpenedFile = {
    name,
    text: output.csv,
    format: output.format,
    warnings: shownWarnings(output),
    options: mapped ? { cardSigned: false, mapping: { ...statementMapping } } : { fileTitle: name },
  }
  if (!mapped && output.sheet?.trim()) file.options.sheetTitle = output.sheet
  if (output.cardAccounts?.length) file.options.cardAccounts = output.cardAccounts
  if (output.accountCurrencies) file.options.accountCurrencies = output.accountCurrencies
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
async function runReaders(bytes: Uint8Array, fileName: string): Promise<ReaderOutput | null> {
  const isText = mayBeText(bytes)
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
