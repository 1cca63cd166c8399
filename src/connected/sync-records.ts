// What the sync server sends, in its own names, and what comes of it.

/** One bank account of a connection. */
export type ServerAccount = {
  account_id: string
  name?: string | null
  official_name?: string | null
  type?: string | null
  subtype?: string | null
  /** The last digits of its number. */
  mask?: string | null
  balance_current?: number | null
}

export type ServerTransaction = {
  transaction_id: string
  /** The id that a booked transaction had while it was pending. */
  pending_transaction_id?: string | null
  account_id: string
  date: string
  name: string
  merchant_name?: string | null
  /** Above zero for money out, the other way round than in the ledger. */
  amount: number
  pending: boolean
  merchant_entity_id?: string | null
  counterparties?: readonly Counterparty[] | null
  personal_finance_category?: string | null
  personal_finance_category_detailed?: string | null
}

export type Counterparty = {
  type?: string | null
  confidence_level?: string | null
  entity_id?: string | null
  name?: string | null
}

/** What changed at the bank since a cursor. */
export type SyncPage = {
  added: readonly ServerTransaction[]
  modified: readonly ServerTransaction[]
  removed: readonly { transaction_id: string }[]
  next_cursor: string
  has_more: boolean
  accounts?: readonly ServerAccount[] | null
}

/** A connection as the server knows it. */
export type ServerConnectionStatus = {
  id: string
  institution_name?: string | null
  /** "active", "needs_update", "disconnected", "pending_removal", or another word. */
  connection_status: string
  /** The server holds transactions that were not asked for yet. */
  updates_available?: boolean
}

export type ServerStatus = { connections: readonly ServerConnectionStatus[] }

/** The new connection that a link has made. */
export type ExchangeAnswer = {
  connectionId: string
  institution?: { name?: string | null } | null
  accounts: readonly ServerAccount[]
}

/** A linked bank, as the ledger keeps it. */
export type BankConnection = {
  connection_id: string
  institution: string
  /** The ledger's account name for each of the bank's account ids. */
  accounts: Record<string, string>
  /** Where the next pull begins; null before the first page. */
  cursor: string | null
  /** When the last page was stored. */
  last_pulled_at: string | null
  /** The day it was recorded. */
  created_at: string
  /** The last pull ended before the last page. */
  pull_incomplete: boolean
}

/** What a pull changed in the ledger. */
export type PullResult = {
  connection_id: string
  pages: number
  added: number
  modified: number
  relinked: number
  removed: number
  needsReview: number
  /** Why the pull failed, where the caller goes on without it. */
  pending?: string
}
