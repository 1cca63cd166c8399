/*
 * Compares a ledger file with the server's banks and with what the person did by hand, and returns
 * one line of text for each mismatch, so an empty list means agreement. It opens the file itself,
 * reads settings, transactions and items into memory and closes it whatever happens.
 * serverDifferences pairs each transaction of a bank with a row and takes that row out of a set,
 * so what remains there is unknown to the bank. handDifferences then holds each row against the
 * person's own record, which lies in the settings under the row's key.
 */
import path from 'node:path'
import Database from 'better-sqlite3'
import type { TransactionRow } from '../../../src/budget/ledger/transaction-row.ts'
import { ownId, type ServerConnection } from '../../sync-server/protocol.ts'
import { type ByHand, byHandKey } from './person.ts'

/** What a ledger says otherwise than the server and the person, one line for each. */
export function differences(folder: string, connections: readonly ServerConnection[]): string[] {
  // Without fileMustExist a wrong folder would get a new, empty database.
  const db = new Database(path.join(folder, 'orvel-local.sqlite'), { fileMustExist: true })
  try {
    const settings = new Map(db.prepare<[], [string, string]>('SELECT key, value FROM settings').raw().all())
    const rows = db.prepare<[], TransactionRow>('SELECT * FROM transactions').all()
    const items = db.prepare<[], Item>('SELECT * FROM connected_items ORDER BY rowid').all()
    const byHand = (row: TransactionRow): ByHand => JSON.parse(settings.get(byHandKey(row)) ?? '{}')
    const alive = connections.filter(({ status }) => status === 'active').map(({ id }) => id)
    const recorded = items.map(({ connection_id }) => connection_id)
    // Order does not matter, only that both sides hold the same ids. Only active connections
    // count, so one that still needs a sign-in shows up as a difference.
    const isAgreed = new Set(alive).symmetricDifference(new Set(recorded)).size === 0
    // Of a joint account, two rows of one purchase can become one.
    const isJoint = new Set(items.map(({ institution }) => institution)).size < items.length
    const keys = new Set(rows.map(byHandKey))
    // A record whose key fits no row means that a row the person had touched has vanished.
    const lostByHand = [...settings]
      .filter(([key]) => key.startsWith('by_hand.') && !keys.has(key))
      .map(([key, said]) => `${key} is gone, with ${said}`)
    return [
      ...(isAgreed ? [] : [`the server has ${alive}, the ledger ${recorded}`]),
      ...serverDifferences(rows, items, connections, byHand),
      ...(isJoint ? [] : lostByHand),
      ...rows.flatMap((row) => handDifferences(row, rows, byHand(row))),
    ]
  } finally {
    db.close()
  }
}

type Item = { connection_id: string; institution: string; accounts: string }

function serverDifferences(
  rows: readonly TransactionRow[],
  items: readonly Item[],
  connections: readonly ServerConnection[],
  byHand: (row: TransactionRow) => ByHand,
): string[] {
  const found: string[] = []
  /** What the person hid and restored may have gone from the bank meanwhile, and is theirs then. */
  const rank = (row: TransactionRow) => {
    // The lowest rank is matched first: 0 is shown and never touched, 1 shown after the person hid
    // or restored it, 2 hidden by them, 3 hidden without their say. Of two equal rows the
    // untouched one is thus paired with the bank, and the restored one may stay over.
    const said = byHand(row).isHidden
    return isHidden(row, rows) ? (said ? 2 : 3) : said === undefined ? 0 : 1
  }
  // Each recorded item has to be among the server's connections, ended ones included, for its bank
  // to be found.
  const bankOf = (item: Item) => connections.find(({ id }) => id === item.connection_id)!.bank
  // Parts of a split are left out, since the bank knows only the whole; handDifferences checks
  // them against their parent.
  const rest = new Set(rows.filter((row) => row.parent_transaction_id === null))
  // The first item of a bank supplies the ids and account names. Any others only tell that the
  // bank is joint, which loosens the matching.
  for (const [bank, [item, ...others]] of Map.groupBy(items, bankOf)) {
    const { connection_id, accounts } = item
    const names: Record<string, string> = JSON.parse(accounts)
    for (const transaction of bank.feed.transactions.values()) {
      const id = ownId(connection_id, transaction.transaction_id)
      // The sign turns around: 12.5 at the bank is -12.50 in the ledger.
      const expected = describe({
        ...{ date: transaction.date, name: transaction.name.trim(), amount: -transaction.amount },
        pending: Number(transaction.pending),
        account: names[ownId(connection_id, transaction.account_id)] ?? 'Bank',
      })
      // Of two equal purchases of a joint account, either row can have either id, the capitals of either text, and be
      // pending for as long as either is.
      const plain = (text: string) => text.toLowerCase().replace(', pending', '')
      const isIt = (each: TransactionRow) =>
        others.length > 0 ? plain(describe(each)) === plain(expected) : each.source_ref === id
      const [row] = [...rest].filter(isIt).sort((one, other) => rank(one) - rank(other))
      // What moves no money need not be there.
      if (!row && transaction.amount === 0) continue
      const actual = row && describe(row)
      if (!row || (others.length === 0 && expected !== actual)) {
        found.push(`${id} is ${expected} at the bank, and ${actual} in the ledger`)
      }
      if (!row) continue
      // A matched row cannot serve twice, so two equal purchases need two rows.
      rest.delete(row)
      if (isHidden(row, rows) !== (byHand(row).isHidden ?? false)) {
        found.push(`${id} ${actual} is ${row.is_deleted ? 'hidden' : 'shown'} against the person's will`)
      }
    }
  }
  for (const row of rest) {
    // A row that the bank does not have must be hidden, unless the person has decided about it.
    if (!isHidden(row, rows) && byHand(row).isHidden === undefined) {
      found.push(`${row.source_ref} ${describe(row)} is not at the bank`)
    }
  }
  return found
}

function isHidden(row: TransactionRow, rows: readonly TransactionRow[]): boolean {
  // A split parent counts as hidden once no part of it is shown. With parts of is_deleted 1 and 0
  // it is shown, and with no parts at all it is hidden.
  if (row.is_split_parent === 0) return row.is_deleted === 1
  return rows.every((part) => part.parent_transaction_id !== row.id || part.is_deleted === 1)
}

type Values = Pick<TransactionRow, 'date' | 'name' | 'amount' | 'pending' | 'account'>

function describe({ date, name, amount, pending, account }: Values): string {
  // Two decimals keep rounding of floating-point numbers from counting, as 0.1 + 0.2 gives 0.30.
  return `${date} "${name}" ${amount.toFixed(2)} in ${account}${pending ? ', pending' : ''}`
}

function handDifferences(row: TransactionRow, rows: readonly TransactionRow[], said: ByHand): string[] {
  const found: string[] = []
  const expect = (what: string, expected: unknown, actual: unknown) => {
    if (expected !== actual) found.push(`row ${row.id}: ${what} is ${actual}, not ${expected}`)
  }
  if (said.merchant) expect('merchant', said.merchant, row.merchant)
  // Only the first line is the person's; lines below it may differ.
  if (said.notes) expect('note', said.notes, row.notes?.split('\n')[0])
  if (row.is_split_parent === 1) {
    const parts = rows.filter(({ parent_transaction_id }) => parent_transaction_id === row.id)
    const sum = parts.reduce((total, { amount }) => total + amount, 0)
    expect('sum of the parts', row.amount.toFixed(2), sum.toFixed(2))
    for (const part of parts) {
      // The parts have to follow the date, account and pending state of their parent.
      expect(
        'part',
        `${row.date} ${row.account} ${row.pending}`,
        `${part.date} ${part.account} ${part.pending}`,
      )
    }
  } else {
    if (said.categoryId) expect('category', said.categoryId, row.category_id)
    // The person split this row, but it is no longer a split parent, so its note has to say that
    // the split was removed. A row without notes gives undefined and is reported.
    if (said.isSplit) expect('note of the lost split', true, row.notes?.includes('the split was removed'))
  }
  return found
}
