import { refusal, toldError } from '../bridge/told-error.ts'
import {
  type GivenNames,
  isAccount,
  nameAsGiven,
  readGivenNames,
  writeGivenNames,
} from '../budget/ledger/given-names.ts'
import { inLedgerTransaction, ledgerDb } from '../budget/ledger/ledger-file.ts'
import { getSetting, setSetting } from '../budget/ledger/settings.ts'
import { todayIso } from '../budget/money/today.ts'
import { underNewName } from '../import/fingerprints.ts'
import { renameInBalances } from '../import/known-balances.ts'
import { renameInLastFiles } from '../import/last-files.ts'
import { accountNamesForConnection, institutionName, recordBankAccounts } from './bank-accounts.ts'
import type { BankConnection, ExchangeAnswer } from './sync-records.ts'

/** The linked banks, the oldest first. */
export function listItems(): BankConnection[] {
  return readConnections('ORDER BY created_at, rowid')
}

export function connectionWithId(id: string): BankConnection | null {
  return readConnections('WHERE connection_id = ?', id)[0] ?? null
}

type StoredConnection = Omit<BankConnection, 'accounts' | 'pull_incomplete'> & { accounts: string }

function readConnections(condition: string, ...values: string[]): BankConnection[] {
  return ledgerDb()
    .prepare<string[], StoredConnection>(`SELECT * FROM connected_items ${condition}`)
    .all(...values)
    .map((stored) => ({
      ...stored,
      accounts: parseAccounts(stored.accounts),
      pull_incomplete: getSetting(pullIncompleteKey(stored.connection_id)) === '1',
    }))
}

function parseAccounts(text: string): Record<string, string> {
  try {
    return JSON.parse(text) ?? {}
  } catch {
    return {}
  }
}

/**
 * Records a bank that was just linked, with its accounts. One that is recorded again begins anew: its next pull asks
 * for everything.
 */
export function recordExchange({ connectionId, institution, accounts }: ExchangeAnswer): BankConnection {
  const isWhole =
    typeof connectionId === 'string' &&
    connectionId !== '' &&
    Array.isArray(accounts) &&
    accounts.every((account) => typeof account?.account_id === 'string')
  if (!isWhole) {
    throw toldError({
      en: 'Orvel sent a new bank connection that could not be read. Try again later.',
      ja: '新しい接続の情報を読み取れませんでした。時間をおいて、もう一度お試しください。',
    })
  }
  return inLedgerTransaction(() => {
    const kept = connectionWithId(connectionId)?.accounts
    const names = withGivenNames(accountNamesForConnection(institution?.name, accounts, kept))
    ledgerDb()
      .prepare(
        `INSERT OR REPLACE INTO connected_items (connection_id, institution, accounts, created_at)
         VALUES (?, ?, ?, ?)`,
      )
      .run(connectionId, institutionName(institution?.name), JSON.stringify(names), todayIso())
    // The first time stays: the rows written since then came from this connection.
    markRecorded(connectionId)
    recordBankAccounts(accounts, names)
    return connectionWithId(connectionId)!
  })
}

/** Forgets a bank. Its transactions and accounts stay in the ledger. */
export function removeConnection(id: string): void {
  inLedgerTransaction(() => {
    ledgerDb().prepare('DELETE FROM connected_items WHERE connection_id = ?').run(id)
    markPullComplete(id)
  })
}

/**
 * Lets every bank send everything again, into a ledger that was emptied. `given` are the names that the person gave to
 * accounts before: a linked one still has its own, and must be known by it when its bank is linked again.
 */
export function restartConnections(given: GivenNames): void {
  ledgerDb().exec('UPDATE connected_items SET cursor = NULL, last_pulled_at = NULL')
  // All rows from now on came after them, also where the clock was ahead on the day of a link.
  const connections = listItems()
  for (const { connection_id: id } of connections) markRecorded(id)
  // The settings were emptied, too.
  setSetting(legacyNamesKey, '1')
  const linked = new Set(connections.flatMap(({ accounts }) => Object.values(accounts)))
  writeGivenNames([...given].filter(([, name]) => linked.has(name)))
}

/** When a connection was recorded, in the clock and form of the rows' `created_at`; null when that was lost. */
export function recordedAt(id: string): string | null {
  return getSetting(recordedAtKey(id))
}

/** It lies after all rows that are there, also after one of this second and one of a clock that was ahead. */
function markRecorded(id: string): void {
  ledgerDb()
    .prepare(
      `INSERT OR IGNORE INTO settings (key, value)
       SELECT ?, max(datetime('now'), coalesce(datetime(max(created_at), '+1 second'), '')) FROM transactions`,
    )
    .run(recordedAtKey(id))
}

function recordedAtKey(id: string): string {
  return `connected.recorded_at.${id}`
}

/** The settings key that holds "1" from the start of a pull until one has read the last page. */
function pullIncompleteKey(id: string): string {
  return `connected.pull_incomplete.${id}`
}

export function markPullStarted(id: string): void {
  setSetting(pullIncompleteKey(id), '1')
}

export function markPullComplete(id: string): void {
  setSetting(pullIncompleteKey(id), '0')
}

const legacyNamesKey = 'connected.legacy_names_done'

/**
 * Gives accounts that an earlier version named in another way the present form, with all their rows, and gives how many
 * there were. One whose new name is taken keeps the old one. A ledger needs it once: what differs later is a name that
 * the person gave.
 */
export function renameLegacyAccountNames(): number {
  if (getSetting(legacyNamesKey) === '1') return 0
  return inLedgerTransaction(() => {
    setSetting(legacyNamesKey, '1')
    const connections = listItems()
    const wanted = new Map<string, Set<string>>()
    for (const { institution, accounts } of connections) {
      for (const name of Object.values(accounts)) {
        const digits = / ····\d+$/.exec(name)?.[0]
        if (digits) wanted.set(name, (wanted.get(name) ?? new Set()).add(`${institution}${digits}`))
      }
    }
    const renamed = new Map<string, string>()
    const taken = new Set(wanted.keys())
    for (const [name, [newName, ...others]] of wanted) {
      // A joint account has one name, whatever each of its connections would call it.
      if (others.length > 0 || taken.has(newName) || isAccount(newName)) continue
      taken.add(newName)
      renamed.set(name, newName)
    }
    for (const [name, newName] of renamed) moveToName(name, newName)
    return renamed.size
  })
}

/** Gives an account another name, with all that goes by its name: its rows, its next files and its bank. */
export function renameAccount(name: string, newName: string): void {
  if (name === newName || !isAccount(name)) return
  if (isAccount(newName)) {
    throw refusal(
      `There is already an account called ${newName}.`,
      `「${newName}」という口座がすでにあります。`,
    )
  }
  inLedgerTransaction(() => {
    moveToName(name, newName)
    // An account that had this name before is gone.
    const others = [...readGivenNames()].filter(([, each]) => each !== newName)
    const given = others.map(([before, each]) => [before, each === name ? newName : each])
    writeGivenNames([...given, [name, newName]])
  })
}

/** A bank that is linked again calls its accounts as it did first. In others, all that they hold would be there twice. */
function withGivenNames(names: Record<string, string>): Record<string, string> {
  const given = readGivenNames()
  const taken = new Set(Object.values(names))
  const found = Object.entries(names).map(([id, name]) => {
    const own = nameAsGiven(name, given)
    return [id, taken.has(own) ? name : own]
  })
  return Object.fromEntries(found)
}

function moveToName(name: string, newName: string): void {
  const db = ledgerDb()
  db.prepare('UPDATE accounts SET name = ? WHERE name = ?').run(newName, name)
  const rows = db
    .prepare<[string], { id: number; fingerprint: string | null }>(
      'SELECT id, fingerprint FROM transactions WHERE account = ?',
    )
    .all(name)
  const move = db.prepare('UPDATE transactions SET account = ?, fingerprint = ? WHERE id = ?')
  for (const { id, fingerprint } of rows) {
    move.run(newName, fingerprint && underNewName(fingerprint, name, newName), id)
  }
  renameInLastFiles(name, newName)
  renameInBalances(name, newName)
  const store = db.prepare('UPDATE connected_items SET accounts = ? WHERE connection_id = ?')
  for (const { connection_id, accounts } of listItems()) {
    const names = Object.entries(accounts)
    if (!names.some(([, each]) => each === name)) continue
    const newNames = names.map(([id, each]) => [id, each === name ? newName : each])
    store.run(JSON.stringify(Object.fromEntries(newNames)), connection_id)
  }
}
