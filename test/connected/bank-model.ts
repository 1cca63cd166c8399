import type { ServerTransaction, SyncPage } from '../../src/connected/sync-records.ts'

/** Numbers from 0 up to 1 that are the same in every run. */
export function seededRandom(seed: number): () => number {
  let state = seed
  return () => {
    state = (Math.imul(state, 1_664_525) + 1_013_904_223) >>> 0
    return state / 2 ** 32
  }
}

type Change = Partial<Pick<SyncPage, 'added' | 'modified' | 'removed'>>

/** A bank behind the sync server: its transactions as they are now, and every change on the way there, by cursor. */
export function createBank({ pageSize = 3 } = {}) {
  const transactions = new Map<string, ServerTransaction>()
  const changes: Change[] = []
  let count = 0
  const bank = {
    transactions,
    add(values: Partial<ServerTransaction> = {}): ServerTransaction {
      const transaction = {
        ...{
          transaction_id: `t${++count}`,
          account_id: 'checking',
          date: '2026-03-02',
          name: 'COFFEE BAR 12',
        },
        ...{ merchant_name: 'Coffee Bar', amount: 4.5, pending: false },
        ...values,
      }
      transactions.set(transaction.transaction_id, transaction)
      changes.push({ added: [transaction] })
      return transaction
    },
    modify(transaction: ServerTransaction, values: Partial<ServerTransaction>) {
      const changed = { ...transaction, ...values }
      transactions.set(transaction.transaction_id, changed)
      changes.push({ modified: [changed] })
    },
    remove({ transaction_id }: ServerTransaction) {
      transactions.delete(transaction_id)
      changes.push({ removed: [{ transaction_id }] })
    },
    /** Books a pending transaction under a new id. The removal of the old one can come before or after it. */
    book(pending: ServerTransaction, values: Partial<ServerTransaction> = {}, removedFirst = false) {
      const { transaction_id: id, ...rest } = pending
      if (removedFirst) bank.remove(pending)
      const booked = bank.add({ ...rest, pending: false, pending_transaction_id: id, ...values })
      if (!removedFirst) bank.remove(pending)
      return booked
    },
    async syncPage(_connectionId: string, cursor: string | null): Promise<SyncPage> {
      const from = Number(cursor ?? 0)
      const page = changes.slice(from, from + pageSize)
      return {
        added: page.flatMap(({ added = [] }) => added),
        modified: page.flatMap(({ modified = [] }) => modified),
        removed: page.flatMap(({ removed = [] }) => removed),
        next_cursor: String(from + page.length),
        has_more: from + page.length < changes.length,
      }
    },
  }
  return bank
}
