import { inLedgerTransaction, ledgerDb } from '../budget/ledger/ledger-file.ts'
import { recordBankAccounts, storeBankBalances } from './bank-accounts.ts'
import { connectionWithId, markPullComplete, markPullStarted } from './connections.ts'
import { readSyncPage } from './read-page.ts'
import type { SyncApi } from './sync-api.ts'
import { applySyncPage, type SyncPageResult } from './sync-page.ts'
import type { BankConnection, PullResult, SyncPage } from './sync-records.ts'

/** The most pages that one pull reads. The next one goes on from there. */
const maxPages = 200

/** Pulls banks. A pull waits for the one before it on the same connection, however that ends. */
export function createPulls({ syncPage }: Pick<SyncApi, 'syncPage'>) {
  const chains = new Map<string, Promise<unknown>>()
  const failing = new Set<string>()
  return {
    /** Whether the last pull of a bank failed. */
    isFailing: ({ connection_id: id }: Pick<BankConnection, 'connection_id'>) => failing.has(id),

    async pullItem({ connection_id: id }: Pick<BankConnection, 'connection_id'>): Promise<PullResult> {
      const pull = (chains.get(id) ?? Promise.resolve())
        .catch(() => {})
        .then(() => {
          // Read only now: the pull before has moved the cursor, and the bank may be gone.
          const connection = connectionWithId(id)
          return connection ? pullConnection(connection, syncPage) : noChanges(id)
        })
      chains.set(id, pull)
      try {
        const result = await pull
        failing.delete(id)
        return result
      } catch (error) {
        failing.add(id)
        throw error
      } finally {
        if (chains.get(id) === pull) chains.delete(id)
      }
    },
  }
}

/**
 * Brings what changed at a bank since its last pull into the ledger. A failure is raised with what was done until then
 * as its `partial`.
 */
async function pullConnection(
  connection: BankConnection,
  syncPage: SyncApi['syncPage'],
): Promise<PullResult> {
  const { connection_id: id } = connection
  const result = noChanges(id)
  try {
    markPullStarted(id)
    let { cursor } = connection
    while (result.pages < maxPages) {
      const page = readSyncPage(await syncPage(id, cursor))
      const changes = storePage(id, cursor, page)
      if (!changes) break
      result.pages++
      result.added += changes.imported?.inserted ?? 0
      result.modified += changes.modified
      result.relinked += changes.relinked
      result.removed += changes.removed
      result.needsReview += changes.imported?.needsReview ?? 0
      if (!page.has_more) break
      cursor = page.next_cursor
    }
    return result
  } catch (error) {
    throw Object.assign(error instanceof Error ? error : new Error(String(error)), { partial: { ...result } })
  }
}

function noChanges(id: string): PullResult {
  return { connection_id: id, pages: 0, added: 0, modified: 0, relinked: 0, removed: 0, needsReview: 0 }
}

/**
 * Stores a page and the cursor behind it, both or neither: whenever the process is killed, the next pull finds each page
 * done or not begun. Null when the connection is gone or has moved on, and the page is not for it any more.
 */
function storePage(id: string, cursor: string | null, page: SyncPage): SyncPageResult | null {
  return inLedgerTransaction(() => {
    const connection = connectionWithId(id)
    if (connection?.cursor !== cursor) return null
    const accounts = page.accounts ?? []
    // Before the rows: whether money in is income depends on the kind of its account.
    recordBankAccounts(accounts, connection.accounts)
    const changes = applySyncPage(connection, page)
    storeBankBalances(accounts, connection.accounts)
    ledgerDb()
      .prepare('UPDATE connected_items SET cursor = ?, last_pulled_at = ? WHERE connection_id = ?')
      .run(page.next_cursor, new Date().toISOString(), id)
    if (!page.has_more) markPullComplete(id)
    return changes
  })
}
