import { isValidIban } from '../../budget/names/account-numbers.ts'
import { isBalanced } from './balance-check.ts'
import { decodeStatementText } from './dos-text.ts'
import { entryRow, type Mt940Entry, parseMt940Entry } from './mt940-entry.ts'
import type { StatementReader } from './reader-output.ts'
import { decimalFromParts } from './statement-csv.ts'
import { hasTooManyLines, textLines } from './statement-text.ts'
import { overfullOutput, statementsOutput } from './statements-output.ts'
import { decodeText } from './text-decoding.ts'

/** Reads the customer statements of SWIFT, and the interim reports that are written like them. */
export const readMt940: StatementReader = (bytes) => {
  if (!isMt940Text(decodeText(bytes))) return null
  const text = decodeStatementText(bytes)
  if (hasTooManyLines(text)) return overfullOutput('mt940')
  const { statements, unread } = parseMt940Statements(text)
  const unbalanced = statements.filter(
    ({ opening, entries, closing }) => !isBalanced(opening, entries, closing),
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
    if (tag.name === '86' || tag.name === 'NS') {
      entry?.information.push(tag)
      continue
    }
    entry = null
    if (tag.name === '20') openStatement()
    else if (tag.name === '25' || tag.name === '25P') {
      if (statement.account && statement.entries.length > 0) openStatement()
      // The second line of 25P names the bank.
      statement.account = accountNumber(tag.name === '25P' ? tag.lines[0] : value)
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

/** Some banks write the currency right behind the account. */
function accountNumber(value: string): string {
  const account = value.replace(/\s/g, '')
  return isValidIban(account.slice(0, -3)) ? account.slice(0, -3) : account
}

function parseBalance(value: string): { currency: string; amount: string } | null {
  const parts = /^([CD])\d{6}([A-Z]{3})(\d{1,30}(?:,\d{0,30})?)/.exec(value)
  const amount = parts && decimalFromParts(parts[3], parts[1] === 'D')
  return amount ? { currency: parts[2], amount } : null
}

/** One field of a message: `61` with the lines that belong to it. */
export type Mt940Tag = { name: string; lines: string[] }

/** The fields of all messages of a file, without the envelopes around them. */
function* splitMt940Tags(text: string): Generator<Mt940Tag> {
  let tag: Mt940Tag | null = null
  // After the end of a message come lines that belong to no field, such as the name of the bank.
  let ended = false
  for (const written of textLines(text)) {
    const line = written.replace(controls, '')
    const content = line.includes('}') || line.includes('{') ? withoutEnvelope(line) : line
    const start = tagStart.exec(content)
    if (start && !(tag && isCutTime(tag, content))) {
      if (tag) yield tag
      tag = { name: start[1], lines: [content.slice(start[0].length)] }
      ended = false
    } else if (messageEnd.test(line)) ended = true
    else if (tag && !ended && content.trim() !== '') tag.lines.push(content)
  }
  if (tag) yield tag
}

// All but the tab, which stands between words.
const controls = /[^\P{Cc}\t]/gu

// NS holds a bank's own lines, where others write 86.
const tagStart = /^\s*:(\d\d[A-Z]?|NS):/

const messageEnd = /^\s*-(?:\}|\s*$)/

function withoutEnvelope(line: string): string {
  return line
    .replace(/^\s*-\}/, '')
    .replace(/\{[1235]:(?:[^{}]|\{[^{}]*\}){0,500}\}/g, '')
    .replaceAll('{4:', '')
}

// A text is cut after so many characters, also between the hour and the minutes: "T16" and ":26:37".
function isCutTime(tag: Mt940Tag, line: string): boolean {
  return (
    (tag.name === '86' || tag.name === 'NS') &&
    /^:[0-5]\d:[0-5]\d(?!\d)/.test(line) &&
    /(?:^|\D)(?:[01]\d|2[0-3])$/.test(tag.lines.at(-1)!.slice(-3))
  )
}
