import { decodeStatementText } from './dos-text.ts'
import { type QifDate, type QifDateOrder, qifDateOrders, qifDay, readQifDate } from './qif-dates.ts'
import type { StatementReader } from './reader-output.ts'
import type { StatementRow } from './statement-csv.ts'
import { textLines } from './statement-text.ts'
import { latin1Text } from './text-decoding.ts'
import { leftOutWarnings, writtenAmount, writtenRowsCsv } from './written-rows.ts'

/** Reads Quicken Interchange Format: sections that a "!" line opens, records of one-letter fields that "^" ends. */
export const readQif: StatementReader = (bytes) => {
  if (!isQifFile(bytes)) return null
  const rows: (StatementRow & { written: QifDate })[] = []
  let order: QifDateOrder = qifDateOrders.open
  let account = ''
  let firstAccount: string | undefined
  let investments = false
  let leftOut = 0

  for (const { section, fields, closed } of qifRecords(decodeStatementText(bytes))) {
    if (section === 'account') {
      account = fields.get('N')?.trim() ?? account
      firstAccount ??= account || undefined
    } else if (section === 'investments') {
      investments = true
    } else {
      const written = readQifDate(fields.get('D') ?? '')
      const amount = writtenAmount(fields.get('T') ?? '') ?? writtenAmount(fields.get('U') ?? '')
      if (written && written.order > order) order = written.order
      if (written && amount !== null) rows.push({ ...textsOf(fields), date: '', written, amount, account })
      else if (section === 'transactions' && (closed || isEntry(fields))) leftOut++
    }
  }

  for (const row of rows) row.date = qifDay(row.written, order)
  return {
    format: 'qif',
    csv: writtenRowsCsv(rows),
    account: firstAccount,
    warnings: [
      ...(investments ? ['investments'] : []),
      ...leftOutWarnings(leftOut, 'QIF entry', 'QIF entries'),
    ],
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
}

function* qifRecords(text: string): Generator<QifRecord> {
  let section: QifSection = 'transactions'
  let fields = new Map<string, string>()
  for (const written of textLines(text)) {
    // White space is also the byte-order mark of a file that was joined to another.
    const line = written.trimStart()
    const closed = line.trimEnd() === '^'
    if (closed || line.startsWith('!')) {
      if (fields.size > 0) {
        yield { section, fields, closed }
        fields = new Map()
      }
      if (!closed) section = sectionOf(line) ?? section
    } else if (!fields.has(line[0])) {
      fields.set(line[0], line.slice(1))
    }
  }
  if (fields.size > 0) yield { section, fields, closed: false }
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

function isEntry(fields: ReadonlyMap<string, string>): boolean {
  return fields.has('D') || fields.has('T') || fields.has('U')
}

/** Without payee and memo, an entry still has its address, its category or its number. */
function textsOf(fields: ReadonlyMap<string, string>) {
  const text = (code: string) => fields.get(code)?.trim() ?? ''
  return {
    description: text('P') || text('M') || text('A') || text('L') || text('N'),
    merchant: text('P'),
    sourceRef: '',
  }
}
