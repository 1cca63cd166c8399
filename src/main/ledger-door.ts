import Database from 'better-sqlite3'
import { errorMessage } from '../bridge/error-message.ts'
import { ledgerMoment } from '../budget/ledger/kept-answers.ts'
import { refreshLedgerSummary } from './ledger-line.ts'
import { type LedgerMethods, ledgerMethods } from './ledger-methods.ts'
import { readAheadWhenQuiet } from './read-ahead.ts'

export type LedgerDoor = (name: string, ...args: unknown[]) => unknown

/**
 * The window's one way to the ledger: runs the method called `name`. Of an error only its message passes.
 * `pullBanks` runs once the ledger was emptied, and is not waited for.
 */
export function createLedgerDoor({ pullBanks }: { pullBanks: () => void }): LedgerDoor {
  return (name, ...args) => {
    // A name such as "constructor" is none of ours.
    if (!Object.hasOwn(ledgerMethods, name)) throw new Error(`No budget method called ${name}`)
    const method = ledgerMethods[name as keyof LedgerMethods] as (...args: unknown[]) => unknown
    const before = ledgerMoment()
    let result: unknown
    try {
      result = method(...args)
    } catch (error) {
      throw new Error(fileFailure(error) ?? errorMessage(error))
    }
    if (ledgerMoment() !== before) refreshLedgerSummary()
    if (name === 'resetLedger') pullBanks()
    readAheadWhenQuiet()
    return result
  }
}

/** What the person can do about a ledger file that cannot be written, which the database says in its own words. */
function fileFailure(error: unknown): string | undefined {
  if (!(error instanceof Database.SqliteError)) return undefined
  const [kind] = /^SQLITE_[A-Z]+/.exec(error.code) ?? []
  return fileFailures.get(kind)
}

const fileFailures = new Map<string | undefined, string>([
  ['SQLITE_FULL', 'The disk is full, so nothing was saved. Make some free space and try again.'],
  [
    'SQLITE_IOERR',
    'The disk did not take or give your data, so nothing was saved. Check the disk and try again.',
  ],
  ['SQLITE_READONLY', 'Your data is open read-only, so nothing was saved.'],
  ['SQLITE_BUSY', 'Another program is using your data, so nothing was saved. Try again in a moment.'],
])
