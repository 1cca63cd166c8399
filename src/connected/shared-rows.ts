import { readJsonSetting, setSetting } from '../budget/ledger/settings.ts'
import { isSameAccount } from './bank-accounts.ts'
import { listItems } from './connections.ts'
import type { BankConnection } from './sync-records.ts'

const settingsKey = 'connected_shared'

/** Which connection sends a transaction, the reference of its row, and whether the connection has removed it since. */
type Sighting = [connection: string, reference: string, isRemoved?: true]

export type SharedRows = ReturnType<typeof readSharedRows>

/**
 * A joint account can come through two connections, which send each purchase under two ids. This remembers which ids
 * mean one row, so that the purchase is there once, and an equal one of the same day beside it. That outlasts a
 * connection: the other one can be slower to send what both know. The answers are for one connection.
 */
export function readSharedRows({ connection_id: own }: BankConnection) {
  const connections = listItems()
  const stored = Object.entries(readJsonSetting<Record<string, Sighting> | null>(settingsKey, null) ?? {})
  const present = new Set([own, ...connections.map(({ connection_id }) => connection_id)])
  const sightings = new Map(stored)
  let isChanged = false
  const set = (id: string, sighting: Sighting) => {
    sightings.set(id, sighting)
    isChanged = true
  }

  const connectionsOf = (account: string) => {
    const senders = connections.filter(({ accounts }) =>
      Object.values(accounts).some((name) => isSameAccount(name, account)),
    )
    return senders.length > 1 ? senders : []
  }

  const sendersOf = (row: string | null) => {
    const all = [...sightings.values()].filter(([, reference, isRemoved]) => reference === row && !isRemoved)
    return new Set(all.map(([connection]) => connection))
  }

  return {
    /** The connections that send a joint account, the oldest first; none for an account that only one sends. */
    connectionsOf,
    /** The reference of the row that stands for a transaction; null for one that another connection sends. */
    referenceOf(id: string): string | null {
      const [connection, reference] = sightings.get(id) ?? [own, id]
      return connection === own ? reference : null
    },
    /** The connections that send a row, or did until they ended. None are known for a row that only ever had one. */
    sendersOf,
    /** Those of them that the ledger still has. */
    presentSendersOf: (row: string | null) => sendersOf(row).intersection(present),
    isKnown: (row: string) => [...sightings.values()].some(([, reference]) => reference === row),
    remember(id: string, row: string, connection: string = own) {
      set(id, [connection, row])
    },
    /** The transaction has a row of its own, in place of one that stood for it and was deleted for good. */
    rememberOwn(id: string, account: string) {
      if (sightings.has(id) || connectionsOf(account).length > 0) set(id, [own, id])
    },
    /** A pending transaction can still be booked after its removal, so its row stays known. */
    markRemoved(id: string) {
      const sighting = sightings.get(id)
      if (sighting) set(id, [sighting[0], sighting[1], true])
    },
    /** The bank sends a transaction again, most often under another id. */
    renameTransaction(id: string, newId: string) {
      const sighting = sightings.get(id)
      if (!sighting) return
      sightings.delete(id)
      set(newId, [sighting[0], sighting[1]])
    },
    renameRow(row: string | null, newReference: string) {
      if (row === newReference) return
      for (const [id, [connection, reference, ...removed]] of sightings) {
        if (reference === row) set(id, [connection, newReference, ...removed])
      }
    },
    save() {
      if (isChanged) setSetting(settingsKey, JSON.stringify(Object.fromEntries(sightings)))
    },
  }
}
