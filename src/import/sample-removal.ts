import { inLedgerTransaction, ledgerDb } from '../budget/ledger/ledger-file.ts'
import { writeAndPair } from '../budget/ledger/paired-write.ts'
import { accountConnections } from '../budget/ledger/pending-marks.ts'
import { importHistory } from './export.ts'
import { sampleAccounts, sampleFileName } from './sample-tables.ts'

export type SampleRemoval = {
  /** Only rows with a smaller id belong to the sample: those from here on came with a file of the person's own. */
  before?: number
  /** Accounts that an import has just landed in, which stay. */
  landed?: readonly string[]
}

/**
 * Takes the sample out of a ledger whose imported rows are the sample's, and gives how many rows went. The moves
 * between accounts are not paired anew.
 */
export function removeSample({ before, landed = [] }: SampleRemoval = {}): number {
  return inLedgerTransaction(() => {
    const db = ledgerDb()
    const ofSample = `source = 'csv' AND (@before IS NULL OR id < @before)`
    const limits = { before: before ?? null }
    const parts = db
      .prepare(
        `DELETE FROM transactions
         WHERE parent_transaction_id IN (SELECT id FROM transactions WHERE ${ofSample})`,
      )
      .run(limits)
    const rows = db.prepare(`DELETE FROM transactions WHERE ${ofSample}`).run(limits)
    db.prepare('DELETE FROM imports WHERE file = ?').run(sampleFileName)

    const kept = new Set([...accountConnections().keys(), ...landed])
    const removeUnused = db.prepare(
      `DELETE FROM accounts
       WHERE name = @name AND NOT EXISTS (SELECT 1 FROM transactions WHERE account = @name)`,
    )
    for (const name of sampleAccounts) if (!kept.has(name)) removeUnused.run({ name })
    return parts.changes + rows.changes
  })
}

/**
 * Takes the sample away once a bank is connected, and gives how many rows went. It stays while the ledger also holds a
 * file that the person imported: its rows look the same.
 */
export function removeSampleBesideBank(): number {
  const files = ledgerDb().prepare<[], string>('SELECT DISTINCT file FROM imports').pluck().all()
  const synced = files.filter((file) => file.startsWith('plaid:'))
  const holdsOnlySample = files.includes(sampleFileName) && files.length === synced.length + 1
  const hasBank = synced.length > 0 || accountConnections().size > 0
  if (!holdsOnlySample || !hasBank) return 0
  return writeAndPair(() => removeSample())
}

/** Whether the ledger holds the sample, and no row or file of the person's own. */
export function isSampleOnlyLedger(): boolean {
  const history = importHistory()
  return (
    history.length > 0 &&
    history.every(({ file }) => file === sampleFileName) &&
    holdsRow() &&
    !holdsRow(`WHERE source <> 'csv'`)
  )
}

/** Whether nothing of the person's own is in the ledger. Hidden rows count as theirs. */
export function isEmptyOrSampleLedger(): boolean {
  return !holdsRow() || isSampleOnlyLedger()
}

function holdsRow(condition = ''): boolean {
  return ledgerDb().prepare(`SELECT 1 FROM transactions ${condition} LIMIT 1`).get() !== undefined
}
