import { readJsonSetting, setSetting } from '../budget/ledger/settings.ts'
import { isSameAccount } from './bank-accounts.ts'
import { listItems } from './connections.ts'
import { unknownAccount } from './new-rows.ts'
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
  const present = new Set([own, ...connections.map(({ connection_id }) => connection_id)])
  const sightings = new Map<string, Sighting>()
  /** The ids that mean each row: a history is too long to go through it for each purchase. */
  const idsOfRows = new Map<string | null, Set<string>>()
  let isChanged = false

  const idsOf = (row: string | null) => idsOfRows.get(row) ?? new Set<string>()
  const forget = (id: string) => {
    idsOf(sightings.get(id)?.[1] ?? null).delete(id)
    sightings.delete(id)
  }
  const set = (id: string, sighting: Sighting) => {
    forget(id)
    sightings.set(id, sighting)
    idsOfRows.set(sighting[1], idsOf(sighting[1]).add(id))
    isChanged = true
  }
  const stored = readJsonSetting<Record<string, Sighting> | null>(settingsKey, null) ?? {}
  for (const [id, sighting] of Object.entries(stored)) set(id, sighting)
  isChanged = false

  const connectionsOf = (account: string) => {
    const senders = connections.filter(({ accounts }) =>
      Object.values(accounts).some((name) => isSameAccount(name, account)),
    )
    return senders.length > 1 ? senders : []
  }

  const sendersOf = (row: string | null) => {
    const all = [...idsOf(row)].map((id) => sightings.get(id)!)
    return new Set(all.filter(([, , isRemoved]) => !isRemoved).map(([connection]) => connection))
  }

  return {
    /** The connections that send a joint account, the oldest first; none for an account that only one sends. */
    connectionsOf,
    /** Whether a connection sends this account. */
    isSent: (account: string) =>
      connections.some(({ accounts }) => Object.values(accounts).includes(account)),
    /** The reference of the row that stands for a transaction; null for one that another connection sends. */
    referenceOf(id: string): string | null {
      const [connection, reference] = sightings.get(id) ?? [own, id]
      return connection === own ? reference : null
    },
    /** The connections that send a row, or did until they ended. None are known for a row that only ever had one. */
    sendersOf,
    /** Those of them that the ledger still has. */
    presentSendersOf: (row: string | null) => sendersOf(row).intersection(present),
    isKnown: (row: string) => idsOf(row).size > 0,
    remember(id: string, row: string, connection: string = own) {
      set(id, [connection, row])
    },
    /** The transaction has a row of its own, in place of one that stood for it and was deleted for good. */
    rememberOwn(id: string, account: string) {
      // The rows of several banks can lie in the account for unknown ones.
      const isShared = account === unknownAccount || connectionsOf(account).length > 0
      if (isShared || sightings.has(id) || idsOf(id).size > 0) set(id, [own, id])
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
      forget(id)
      set(newId, [sighting[0], sighting[1]])
    },
    renameRow(row: string | null, newReference: string) {
      if (row === newReference) return
      for (const id of idsOf(row)) {
        const [connection, , ...removed] = sightings.get(id)!
        set(id, [connection, newReference, ...removed])
      }
    },
    save() {
      if (isChanged) setSetting(settingsKey, JSON.stringify(Object.fromEntries(sightings)))
    },
  }
}
