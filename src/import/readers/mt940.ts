import { isBalanced } from './balance-check.ts'
import { decodeStatementText } from './dos-text.ts'
import { entryRow, type Mt940Entry, parseMt940Entry } from './mt940-entry.ts'
import { splitMt940Tags } from './mt940-tags.ts'
import type { StatementReader } from './reader-output.ts'
import { decimalFromParts } from './statement-csv.ts'
import { statementsOutput } from './statements-output.ts'
import { decodeText } from './text-decoding.ts'

/** Reads the customer statements of SWIFT, and the interim reports that are written like them. */
export const readMt940: StatementReader = (bytes) => {
  if (!isMt940Text(decodeText(bytes))) return null
  const { statements, unread } = parseMt940Statements(decodeStatementText(bytes))
  const unbalanced = statements.filter(
    ({ opening, entries, closing }) =>
      !isBalanced(
        opening,
        entries.map((entry) => entry.amount),
        closing,
      ),
  ).length
  return statementsOutput(
    'mt940',
    'MT940',
    statements.map(({ account, currency, entries }) => ({ account, currency, rows: entries.map(entryRow) })),
    { unbalanced, unread },
  )
}

function isMt940Text(text: string): boolean {
  const start = text.slice(0, 8192).replace(/[^\P{Cc}\t\r\n]/gu, '')
  return /(?:^|[\r\n]|\{4:)[ \t]*:20:/.test(start) && /^[ \t]*:(?:25P?|28C?|60[FM]|61):/m.test(start)
}

type Mt940Statement = {
  account: string
  currency: string
  opening: string | null
  closing: string | null
  entries: Mt940Entry[]
}

function parseMt940Statements(text: string): { statements: Mt940Statement[]; unread: number } {
  const statements: Mt940Statement[] = []
  let unread = 0
  let statement = emptyStatement()
  let entry: Mt940Entry | null = null
  const openStatement = () => {
    if (statement.account || statement.opening || statement.entries.length > 0) statements.push(statement)
    statement = emptyStatement()
  }

  for (const tag of splitMt940Tags(text)) {
    const value = tag.lines.join('\n').trim()
    if (isInformation(tag.name, value)) {
      entry?.information.push(tag)
      continue
    }
    entry = null
    if (tag.name === '20') openStatement()
    else if (tag.name === '25' || tag.name === '25P') {
      if (statement.account && statement.entries.length > 0) openStatement()
      // The second line of 25P names the bank.
      statement.account = (tag.name === '25P' ? tag.lines[0] : value).replace(/\s/g, '')
    } else if (/^6[02][FM]$/.test(tag.name)) {
      const balance = parseBalance(value)
      if (!balance) continue
      statement.currency ||= balance.currency
      if (tag.name.startsWith('60')) statement.opening = balance.amount
      else statement.closing = balance.amount
    } else if (tag.name === '34F') {
      // An interim report has no balances; this is the smallest amount that it lists.
      statement.currency ||= /^[A-Z]{3}/.exec(value)?.[0] ?? ''
    } else if (tag.name === '61') {
      entry = parseMt940Entry(tag)
      if (entry) statement.entries.push(entry)
      else unread++
    }
  }
  openStatement()
  return { statements, unread }
}

function emptyStatement(): Mt940Statement {
  return { account: '', currency: '', opening: null, closing: null, entries: [] }
}

// An account has at most 35 characters. What is longer is the text of an entry under the wrong tag.
function isInformation(name: string, value: string): boolean {
  return name === '86' || name === 'NS' || (name === '25' && value.length > 35)
}

function parseBalance(value: string): { currency: string; amount: string } | null {
  const parts = /^([CD])\d{6}([A-Z]{3})(\d{1,30}(?:,\d{0,30})?)/.exec(value)
  const amount = parts && decimalFromParts(parts[3], parts[1] === 'D')
  return amount ? { currency: parts[2], amount } : null
}
