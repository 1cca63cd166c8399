/*
 * Gathers the fields of an MT940 text into statements with their entries. A field does not say
 * what it belongs to, so readStatements keeps a current statement and entry, and the order of the
 * fields decides: 20 opens a statement, 61 an entry, and information joins the entry before it.
 * The statements then become rows, with counts of those that do not balance and of entries that
 * could not be parsed.
 */
import { isValidIban } from '../../budget/names/account-numbers.ts'
import { isBalanced } from './balance-check.ts'
import { entryRow, type Mt940Entry, parseMt940Entry } from './mt940-entry.ts'
import { isInformation, mt940Fields } from './mt940-fields.ts'
import type { StatementReader } from './reader-output.ts'
import { decimalFromParts } from './statement-amounts.ts'
import { statementLines } from './statement-lines.ts'
import { overfullOutput, statementsOutput } from './statements-output.ts'
import { decodeText } from './text-decoding.ts'

/** Reads the customer statements of SWIFT, and the interim reports that are written like them. */
export const readMt940: StatementReader = (bytes) => {
  if (!isMt940Text(decodeText(bytes))) return null
  const lines = statementLines(bytes)
  if (!lines) return overfullOutput('mt940')
  const { statements, unread } = readStatements(lines)
  return statementsOutput(
    'mt940',
    'MT940',
    statements.map(({ account, currency, entries }) => ({ account, currency, rows: entries.map(entryRow) })),
    {
      unbalanced: statements.filter(({ opening, entries, closing }) => !isBalanced(opening, entries, closing))
        .length,
      unread,
    },
  )
}

function isMt940Text(text: string): boolean {
  // A control character in front of a field would keep it from standing at the start of its line.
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

function readStatements(lines: Iterable<string>): { statements: Mt940Statement[]; unread: number } {
  // Takes the fields that come before the first 20; the filter at the end drops it when it stays
  // empty.
  const statements = [emptyStatement()]
  let statement = statements[0]
  let entry: Mt940Entry | null = null
  let unread = 0
  const beginStatement = () => {
    statement = emptyStatement()
    statements.push(statement)
  }

  for (const field of mt940Fields(lines)) {
    if (isInformation(field)) {
      entry?.information.push(field)
      continue
    }
    // Without this, information behind a closing balance would be added to the last entry.
    entry = null
    const value = field.lines.join('\n').trim()
    switch (field.tag) {
      case '20':
        beginStatement()
        break
      case '25':
      case '25P':
        // An account without a 20 of its own begins a new statement once the current one has an
        // account and entries; until then it fills in or replaces the account.
        if (statement.account && statement.entries.length > 0) beginStatement()
        // The second line of 25P names the bank.
        statement.account = accountNumber(field.tag === '25P' ? field.lines[0] : value)
        break
      case '60F':
      case '60M':
      case '62F':
      case '62M': {
        const balance = parseBalance(value)
        if (!balance) break
        statement.currency ||= balance.currency
        statement[field.tag.startsWith('60') ? 'opening' : 'closing'] = balance.amount
        break
      }
      case '34F':
        // An interim report has no balances; this is the smallest amount that it lists.
        statement.currency ||= /^[A-Z]{3}/.exec(value)?.[0] ?? ''
        break
      case '61':
        entry = parseMt940Entry(field)
        if (entry) statement.entries.push(entry)
        else unread++
    }
  }
  return {
    statements: statements.filter(
      ({ account, opening, entries }) => account || opening || entries.length > 0,
    ),
    unread,
  }
}

function emptyStatement(): Mt940Statement {
  return { account: '', currency: '', opening: null, closing: null, entries: [] }
}

/** Some banks write the currency right behind the account. */
function accountNumber(value: string): string {
  // Three characters are cut off only when a valid IBAN is left; any other account keeps them.
  const account = value.replace(/\s/g, '')
  return isValidIban(account.slice(0, -3)) ? account.slice(0, -3) : account
}

function parseBalance(value: string): { currency: string; amount: string } | null {
  // D240131EUR12,5 gives EUR and 12,5 with the flag for a debit. Text behind the amount is
  // ignored.
  const parts = /^([CD])\d{6}([A-Z]{3})(\d{1,30}(?:,\d{0,30})?)/.exec(value)
  const amount = parts && decimalFromParts(parts[3], parts[1] === 'D')
  return amount ? { currency: parts[2], amount } : null
}
