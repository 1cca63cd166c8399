import { isDay } from '../bridge/days.ts'
import type { Counterparty, ServerAccount, ServerTransaction, SyncPage } from './sync-records.ts'

type Fields = Record<string, unknown>

/**
 * Reads a page as the server sent it, before anything of it reaches the ledger. One that is not what it should be is
 * refused as a whole and asked for again: no transaction may be lost, or stored wrong.
 */
export function readSyncPage(answer: unknown): SyncPage {
  const page = fieldsOf(answer)
  return {
    added: listOf(page.added).map(readTransaction),
    modified: listOf(page.modified).map(readTransaction),
    removed: listOf(page.removed).map((each) => ({ transaction_id: readId(fieldsOf(each).transaction_id) })),
    next_cursor: typeof page.next_cursor === 'string' ? page.next_cursor : refuse(),
    has_more: page.has_more === true,
    accounts: listOf(page.accounts ?? []).map((each) => fieldsOf(each) as ServerAccount),
  }
}

function readTransaction(value: unknown): ServerTransaction {
  const fields = fieldsOf(value)
  const merchant = textOf(fields.merchant_name)
  return {
    transaction_id: readId(fields.transaction_id),
    pending_transaction_id: textOf(fields.pending_transaction_id),
    account_id: textOf(fields.account_id) ?? refuse(),
    date: isDay(fields.date) ? fields.date : refuse(),
    // The ledger keeps no row without a text.
    name: textOf(fields.name) ?? merchant ?? 'Unnamed transaction',
    merchant_name: merchant,
    amount: Number.isFinite(fields.amount) ? (fields.amount as number) : refuse(),
    pending: fields.pending === true,
    merchant_entity_id: textOf(fields.merchant_entity_id),
    counterparties: Array.isArray(fields.counterparties)
      ? fields.counterparties.flatMap(readCounterparty)
      : [],
    personal_finance_category: textOf(fields.personal_finance_category),
    personal_finance_category_detailed: textOf(fields.personal_finance_category_detailed),
  }
}

/** They only help to know the merchant, so one that is none is passed over. */
function readCounterparty(value: unknown): Counterparty[] {
  if (typeof value !== 'object' || value === null) return []
  const { type, confidence_level, entity_id, name } = value as Fields
  return [
    {
      type: textOf(type),
      confidence_level: textOf(confidence_level),
      entity_id: textOf(entity_id),
      name: textOf(name),
    },
  ]
}

function fieldsOf(value: unknown): Fields {
  return typeof value === 'object' && value !== null ? (value as Fields) : refuse()
}

function listOf(value: unknown): unknown[] {
  return Array.isArray(value) ? value : refuse()
}

/** The text without the blanks around it, or null when there is none. */
function textOf(value: unknown): string | null {
  return (typeof value === 'string' && value.trim()) || null
}

/** An id with blanks would not be found again. */
function readId(value: unknown): string {
  return typeof value === 'string' && /^\S+$/.test(value) ? value : refuse()
}

function refuse(): never {
  throw new Error('Orvel sent transactions that could not be read.')
}
