import { paymentTexts } from './payment-texts.ts'
import { type QifDate, type QifDateOrder, qifDateOrders, qifDay, readQifDate } from './qif-dates.ts'
import type { StatementReader } from './reader-output.ts'
import { leftOutWarnings } from './reader-warnings.ts'
import { writtenAmount } from './statement-amounts.ts'
import { type StatementRow, writtenRowsCsv } from './statement-csv.ts'
import { statementLines } from './statement-lines.ts'
import { overfullOutput } from './statements-output.ts'
import { latin1Text } from './text-decoding.ts'

/** Reads Quicken Interchange Format: sections that a "!" line opens, records of one-letter fields that "^" ends. */
export const readQif: StatementReader = (bytes) => {
  if (!isQifFile(bytes)) return null
  const lines = statementLines(bytes)
  if (!lines) return overfullOutput('qif')
  const entries: (Omit<StatementRow, 'date'> & { date: QifDate })[] = []
  let order: QifDateOrder = qifDateOrders.open
  let account = ''
  let firstAccount: string | undefined
  let investments = false
  let leftOut = 0

  for (const record of qifRecords(lines)) {
    const { section, fields } = record
    if (section === 'account') {
      account = fields.get('N')?.trim() ?? account
      firstAccount ??= account || undefined
    } else if (section === 'investments') {
      investments = true
    } else {
      const date = readQifDate(fields.get('D') ?? '')
      const amount = writtenAmount(fields.get('T') ?? '') ?? writtenAmount(fields.get('U') ?? '')
      if (date && date.order > order) order = date.order
      if (date && amount !== null)
        entries.push({ ...textsOf(record, account), date, amount, account, sourceRef: '' })
      else if (section === 'transactions' && isEntry(record)) leftOut++
    }
  }

  return {
    format: 'qif',
    // Only all dates together tell the order of day and month.
    csv: writtenRowsCsv(entries.map((entry) => ({ ...entry, date: qifDay(entry.date, order) }))),
    account: firstAccount,
    warnings: [...(investments ? ['investments'] : []), ...leftOutWarnings(leftOut, 'QIF', 'entry')],
  }
}

function isQifFile(bytes: Uint8Array): boolean {
  return /^(?:ï»¿)?\s*!(?:Type|Account|Option|Clear)\b/i.test(latin1Text(bytes, 2048))
}

type QifSection = 'transactions' | 'account' | 'investments' | 'other'

type QifRecord = {
  section: QifSection
  /** By their letters. Of equal letters the first counts; the later ones belong to the parts of a split. */
  fields: ReadonlyMap<string, string>
  /** Whether "^" ends the record; some programs leave it out after the last one. */
  closed: boolean
  /** Whether the record is the first after a "!" line. */
  first: boolean
}

function* qifRecords(lines: Iterable<string>): Generator<QifRecord> {
  let section: QifSection = 'transactions'
  let fields = new Map<string, string>()
  let first = true
  for (const written of lines) {
    // White space is also the byte-order mark of a file that was joined to another.
    const line = written.trimStart()
    const closed = line.trimEnd() === '^'
    if (closed || line.startsWith('!')) {
      if (fields.size > 0) {
        yield { section, fields, closed, first }
        fields = new Map()
        first = false
      }
      if (closed) continue
      section = sectionOf(line) ?? section
      first = true
    } else if (!fields.has(line[0])) {
      fields.set(line[0], line.slice(1))
    }
  }
  if (fields.size > 0) yield { section, fields, closed: false, first }
}

/** The section that a "!" line opens; null for one that only sets an option. */
function sectionOf(line: string): QifSection | null {
  const header = line.slice(1, 40).toLowerCase().replace(/\s/g, '')
  if (header.startsWith('account')) return 'account'
  if (/^type:(?:invst|port)/.test(header)) return 'investments'
  if (/^type:(?:bank|ccard|cash|otha|othl|invoice)/.test(header)) return 'transactions'
  // Lists of categories, securities and the like, or transactions under a name that only one bank knows.
  return header.startsWith('type:') ? 'other' : null
}

/** Whether a record was meant as a transaction. What stands unfinished at the end of a section may be anything. */
function isEntry({ fields, closed }: QifRecord): boolean {
  return closed || fields.has('D') || fields.has('T') || fields.has('U')
}

/** Without payee and memo, an entry still has its address, its category or its number. */
function textsOf(
  { fields, first }: QifRecord,
  account: string,
): Omit<StatementRow, 'date' | 'amount' | 'account' | 'sourceRef'> {
  const text = (code: string) => fields.get(code)?.trim() ?? ''
  const { description, merchant } = paymentTexts(text('P'), text('M'))
  const notes = description.includes(text('M')) ? '' : text('M')
  const told = description || text('A')
  const category = text('L')
  if (!category.startsWith('[')) {
    const description = told || category || text('N').replace(/^(?=\d+$)/, 'Check ')
    // Of an entry in parts this is the category of the first. Behind it may stand what the person calls a class.
    const isInParts = text('$') !== '' && text('$') !== text('T')
    return { description, merchant, category: isInParts ? '' : category.split('/')[0], notes }
  }

  // Only the category tells that the money went to another account: "[Savings]". The first entry of an account may be
  // its opening balance, whose category is the account itself. Not every file names that.
  const isOpening =
    first && (account ? category.startsWith(`[${account}]`) : /balance|saldo|solde/i.test(told))
  const isTold = told !== '' && (isOpening || /transfer/i.test(told))
  const moved = [told, `Transfer ${category}`].filter(Boolean).join(', ')
  return { description: isTold ? told : moved, merchant, notes }
}
