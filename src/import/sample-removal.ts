import { inLedgerTransaction, ledgerDb } from '../budget/ledger/ledger-file.ts'
import { writeAndPair } from '../budget/ledger/paired-write.ts'
import { accountConnections, hasLinkedBank } from '../budget/ledger/pending-marks.ts'
import { hasRows } from '../budget/ledger/row-operations.ts'
import { sampleAmount } from './sample-amounts.ts'
import { sampleAccounts, sampleCurrencyScale, sampleFileName } from './sample-tables.ts'

/**
 * Takes the sample out of a ledger whose imported rows are the sample's, and gives how many rows went. The moves
 * between accounts are not paired anew.
 */
export function removeSample(): number {
  return inLedgerTransaction(() => {
    const db = ledgerDb()
    const parts = db
      .prepare(
        `DELETE FROM transactions
         WHERE parent_transaction_id IN (SELECT id FROM transactions WHERE source = 'csv')`,
      )
      .run()
    const rows = db.prepare(`DELETE FROM transactions WHERE source = 'csv'`).run()
    db.prepare('DELETE FROM imports WHERE file = ?').run(sampleFileName)
    removeSampleAccounts()
    return parts.changes + rows.changes
  })
}

/** An account that the person or a bank uses by now stays, without the balance that was made up. */
function removeSampleAccounts(): void {
  const db = ledgerDb()
  const connections = accountConnections()
  const hasRows = db.prepare('SELECT 1 FROM transactions WHERE account = ? LIMIT 1')
  const isMadeUp = 'name = ? AND balance IN (SELECT value FROM json_each(?))'
  const remove = db.prepare(`DELETE FROM accounts WHERE ${isMadeUp}`)
  const clearBalance = db.prepare(
    `UPDATE accounts SET balance = 0, credit_limit = NULL, has_balance = 0 WHERE ${isMadeUp}`,
  )
  // The ledger may have been in another country when the sample came.
  const currencies = [...sampleCurrencyScale.keys()]
  for (const { name: firstName, localNames = {}, balance } of sampleAccounts) {
    const madeUp = JSON.stringify(currencies.map((currency) => sampleAmount(balance, currency)))
    for (const name of [firstName, ...Object.values(localNames)]) {
      const isUsed = connections.has(name) || hasRows.get(name) !== undefined
      ;(isUsed ? clearBalance : remove).run(name, madeUp)
    }
  }
}

/**
 * Takes the sample away once a bank is connected, and gives how many rows went. It stays while the ledger also holds a
 * file that the person imported: its rows look the same.
 */
export function removeSampleBesideBank(): number {
  const hasBank = hasLinkedBank() || importedFiles().some(isSyncedPage)
  return hasBank && holdsOnlySample() ? writeAndPair(removeSample) : 0
}

/** Whether the sample is the only file in the ledger, but for the pages that a bank sent. */
export function holdsOnlySample(): boolean {
  const files = importedFiles().filter((file) => !isSyncedPage(file))
  return files.length === 1 && files[0] === sampleFileName
}

/** The files that brought rows. One that the ledger held already, such as its own export, changed nothing. */
function importedFiles(): string[] {
  return ledgerDb().prepare<[], string>('SELECT DISTINCT file FROM imports WHERE inserted > 0').pluck().all()
}

function isSyncedPage(file: string): boolean {
  return file.startsWith('plaid:')
}

/** Whether the ledger shows rows of the sample. */
export function holdsSample(): boolean {
  const sampleRow = `SELECT 1 FROM transactions WHERE source = 'csv' AND is_deleted = 0 LIMIT 1`
  return holdsOnlySample() && ledgerDb().prepare(sampleRow).get() !== undefined
}

/** Whether the ledger holds the sample, and no row or file of the person's own. */
export function isSampleOnlyLedger(): boolean {
  const files = importedFiles()
  return files.length === 1 && files[0] === sampleFileName && hasRows() && !holdsOtherRows()
}

/** Whether nothing of the person's own is in the ledger. Hidden rows count as theirs. */
export function isEmptyOrSampleLedger(): boolean {
  return !hasRows() || isSampleOnlyLedger()
}

/** Whether a row came in another way than by a file. */
function holdsOtherRows(): boolean {
  return ledgerDb().prepare(`SELECT 1 FROM transactions WHERE source <> 'csv' LIMIT 1`).get() !== undefined
}
