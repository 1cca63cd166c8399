/*
 * Turns ISO 20022 account messages into statements with rows. The start of the text decides
 * whether it is parsed at all: null lets the next reader try, while any output ends the search.
 * Each entry is then read by itself and gives rows or the word for why it gives none. The counts
 * of pending and unread entries and of unbalanced statements go with the rows to statementsOutput.
 */
import { isBalanced } from './balance-check.ts'
import { type CamtEntry, camtAmount, readCamtEntry } from './camt-entry.ts'
import type { FileFormat, StatementReader } from './reader-output.ts'
import { type BankStatement, overfullOutput, statementsOutput } from './statements-output.ts'
import { decodeXmlText } from './text-decoding.ts'
import { childrenNamed, descendants, elementAt, parseXml, valueAt, type XmlElement } from './xml.ts'

/** Reads the ISO 20022 messages that tell an account's transactions: statement, report and notification. */
export const readCamt: StatementReader = (bytes) => {
  const text = decodeXmlText(bytes)
  if (!isCamtText(text)) return null
  const root = parseXml(text)
  // The format is recognised by now, so a missing tree gives an output; null would let other
  // readers try the file.
  if (!root) return overfullOutput('camt053')
  const found = findMessages(root)
  if (!found) return null
  const statements = found.messages
    .flatMap((message) => message.children.filter(({ name }) => /^(?:Stmt|Rpt|Ntfctn)$/.test(name)))
    .map(readCamtStatement)
  const count = (number: (statement: CamtStatement) => number) =>
    statements.reduce((sum, statement) => sum + number(statement), 0)
  return statementsOutput(found.format, 'CAMT', statements, {
    pending: count((statement) => statement.pending),
    unbalanced: count((statement) => (statement.isBalanced ? 0 : 1)),
    unread: count((statement) => statement.unread),
  })
}

// The first versions of the messages add "V01" to the name.
const camtMessageKinds: readonly (readonly [name: RegExp, format: FileFormat])[] = [
  [/^BkToCstmrStmt(?:V\d+)?$/, 'camt053'],
  [/^BkToCstmrAcctRpt(?:V\d+)?$/, 'camt052'],
  [/^BkToCstmrDbtCdtNtfctn(?:V\d+)?$/, 'camt054'],
]

function isCamtText(text: string): boolean {
  // Either sign is enough: the namespace, or the name of a message, with or without a prefix, as
  // in "<ns:BkToCstmrStmt>".
  const start = text.slice(0, 4096)
  return (
    /^\s*</.test(start) &&
    (/urn:iso:std:iso:20022:tech:xsd:camt\.05[234]/.test(start) ||
      /<(?:[\w.-]+:)?BkToCstmr(?:Stmt|AcctRpt|DbtCdtNtfctn)(?:V\d+)?[\s>]/.test(start))
  )
}

/** Several files may have been put into one: all messages of the first kind that there is. */
function findMessages(root: XmlElement): { messages: XmlElement[]; format: FileFormat } | null {
  // The order of the kinds decides. Where a file holds statements and notifications, only the
  // statements are read, so a payment told in both does not give two rows.
  for (const [kind, format] of camtMessageKinds) {
    const messages = descendants(root)
      .filter(({ name }) => kind.test(name))
      .toArray()
    if (messages.length > 0) return { messages, format }
  }
  return null
}

type CamtStatement = BankStatement & { pending: number; unread: number; isBalanced: boolean }

function readCamtStatement(statement: XmlElement): CamtStatement {
  const entries = childrenNamed(statement, 'Ntry')
  const readings = entries.map(readCamtEntry)
  // An entry marked as information ends here: it gives no row and is not counted either.
  const booked = readings.filter((reading): reading is CamtEntry => typeof reading === 'object')
  const pending = readings.filter((reading) => reading === 'pending').length
  // The balances are held against the amounts of whole entries, not of rows: 100 at the opening,
  // entries of 20 and -5 and 115 at the closing are balanced.
  return {
    account: valueAt(statement, 'Acct/Id/IBAN', 'Acct/Id/Othr/Id', 'Acct/Id/PrtryAcct/Id', 'Acct/Id/BBAN'),
    currency:
      valueAt(statement, 'Acct/Ccy') ||
      (entries[0] && elementAt(entries[0], 'Amt')?.attributes.get('Ccy')) ||
      '',
    rows: booked.flatMap((entry) => entry.rows),
    pending,
    unread: readings.filter((reading) => reading === 'unread').length,
    // Some banks count a pending entry in their balances.
    isBalanced:
      pending > 0 ||
      isBalanced(balanceOf(statement, ['OPBD', 'PRCD']), booked, balanceOf(statement, ['CLBD'])),
  }
}

/**
 * Takes the first fitting balance in the order of the file, not of the kinds. Null, for none or
 * for an amount that cannot be read, makes isBalanced answer true.
 */
function balanceOf(statement: XmlElement, kinds: readonly string[]): string | null {
  const balance = childrenNamed(statement, 'Bal').find((element) =>
    kinds.includes(valueAt(element, 'Tp/CdOrPrtry/Cd', 'Tp/Cd')),
  )
  return balance ? camtAmount(balance, 'Amt') : null
}
