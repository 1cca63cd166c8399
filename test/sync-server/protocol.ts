import { randomUUID } from 'node:crypto'
import type {
  ExchangeAnswer,
  ServerAccount,
  ServerConnectionStatus,
  ServerTransaction,
  SyncPage,
} from '../../src/connected/sync-records.ts'
import type { MadeUpBank } from './banks.ts'

/** A request that the server refuses. */
export class Refusal extends Error {
  readonly status: number
  readonly reason?: string

  constructor(status: number, message: string, reason?: string) {
    super(message)
    this.status = status
    this.reason = reason
  }
}

/** A bank that a device has linked. */
export type ServerConnection = {
  id: string
  deviceId: string
  bank: MadeUpBank
  /** "active", "needs_update", "disconnected" or "pending_removal". */
  status: string
  /** Whether the status names it. A server can forget to list some. */
  isListed: boolean
  /** How far its transactions were handed out. */
  cursor: string | null
}

/** What a link page may do: link a bank, or let the person sign in again at one. */
export type LinkVisit = { deviceId: string; connection: ServerConnection | null }

/** The first attempt of an exchange runs until its connection is there. */
type Exchange = { publicToken: string; connection: ServerConnection | null }

type Fields = Record<string, unknown>

/** All that the sync server does, without HTTP: who may ask for what, and what comes of it. */
export function createProtocol(banks: readonly MadeUpBank[], exchangeWork: () => Promise<unknown>) {
  // A server that starts again must not give the ids of its last run to other things.
  const run = randomUUID().slice(0, 4)
  const connections: ServerConnection[] = []
  const visits = new Map<string, LinkVisit>()
  const publicTokens = new Map<string, { deviceId: string; bank: MadeUpBank }>()
  const exchanges = new Map<string, Exchange>()

  function newVisit(deviceId: string, connection: ServerConnection | null) {
    const token = `link-${randomUUID()}`
    visits.set(token, { deviceId, connection })
    return { link_token: token }
  }

  /** A living connection of the device's own. */
  function connectionOf(device: string, { connectionId }: Fields): ServerConnection {
    const connection = connections.find(({ id, deviceId }) => id === connectionId && deviceId === device)
    if (!connection) throw new Refusal(404, 'This bank is not connected.', 'unknown_connection')
    const isAlive = ['active', 'needs_update'].includes(connection.status)
    if (!isAlive) throw new Refusal(410, 'This connection has ended.', 'connection_gone')
    return connection
  }

  async function exchange(device: string, { publicToken, idempotencyKey }: Fields): Promise<ExchangeAnswer> {
    const key = `${device} ${idempotencyKey ?? randomUUID()}`
    const known = exchanges.get(key)
    if (known) {
      if (publicToken !== undefined && publicToken !== known.publicToken) {
        throw new Refusal(422, 'This key belongs to another exchange.')
      }
      if (!known.connection) throw new Refusal(409, 'This exchange is still running.')
      if (known.connection.status === 'disconnected') throw new Refusal(410, 'This connection has ended.')
      return exchangeAnswer(known.connection)
    }
    if (typeof publicToken !== 'string') throw new Refusal(422, 'No exchange has this key.')
    const link = publicTokens.get(publicToken)
    // Otherwise an address made by someone else could bring their bank into this person's ledger.
    if (link?.deviceId !== device) throw new Refusal(400, 'This link is not valid.', 'invalid_public_token')
    publicTokens.delete(publicToken)

    const begun: Exchange = { publicToken, connection: null }
    exchanges.set(key, begun)
    await exchangeWork()
    begun.connection = {
      ...{ id: `${run}-${connections.length + 1}`, deviceId: device, bank: link.bank },
      ...{ status: 'active', isListed: true, cursor: null },
    }
    connections.push(begun.connection)
    return exchangeAnswer(begun.connection)
  }

  async function status(device: string) {
    const listed = connections.filter(({ deviceId, isListed }) => deviceId === device && isListed)
    return { connections: await Promise.all(listed.map(statusOf)) }
  }

  async function sync(device: string, fields: Fields): Promise<SyncPage> {
    const connection = connectionOf(device, fields)
    const { id, bank } = connection
    if (connection.status !== 'active') {
      throw new Refusal(400, `${bank.name} asks you to sign in again.`, 'ITEM_LOGIN_REQUIRED')
    }
    const cursor = fields.cursor === null ? null : readCursor(id, fields.cursor)
    const page = await bank.feed.syncPage(id, cursor)
    connection.cursor = page.next_cursor
    // What was and is no more is not told: a bank that is linked now sends its transactions as they are now.
    const asTheyAre = (transactions: readonly ServerTransaction[]) =>
      transactions.flatMap(({ transaction_id }) => {
        const transaction = bank.feed.transactions.get(transaction_id)
        return transaction ? [ownTransaction(id, transaction)] : []
      })
    return {
      added: asTheyAre(page.added),
      modified: asTheyAre(page.modified),
      removed: page.removed.map((each) => ({ transaction_id: ownId(id, each.transaction_id) })),
      next_cursor: ownId(id, page.next_cursor),
      has_more: page.has_more,
      accounts: accountsOf(connection),
    }
  }

  function pendingCheck(device: string, fields: Fields) {
    const { id, bank } = connectionOf(device, fields)
    const ids = Array.isArray(fields.ids) ? fields.ids : []
    const present = new Set([...bank.feed.transactions.keys()].map((each) => ownId(id, each)))
    return { gone: ids.filter((each) => !present.has(each)) }
  }

  function reauthDone(device: string, fields: Fields) {
    const { status } = connectionOf(device, fields)
    return status === 'active' ? { repaired: true } : { repaired: false, reason: 'ITEM_LOGIN_REQUIRED' }
  }

  /** Also one that ended by itself, or is not known any more: its bank could never leave the ledger otherwise. */
  function disconnect(device: string, { connectionId }: Fields) {
    const connection = connections.find(({ id, deviceId }) => id === connectionId && deviceId === device)
    const removed = connection !== undefined && connection.status !== 'disconnected'
    if (connection) Object.assign(connection, { status: 'disconnected', isListed: false })
    return { removed, institution: connection?.bank.name ?? null }
  }

  const calls: Record<string, (device: string, fields: Fields) => unknown> = {
    'GET /api/plaid/local/status': status,
    'POST /api/plaid/create-unified-link-token': (device) => newVisit(device, null),
    'POST /api/plaid/exchange-unified-token': exchange,
    'POST /api/plaid/local/sync': sync,
    'POST /api/plaid/local/pending-check': pendingCheck,
    'POST /api/plaid/local/reauth': (device, fields) => newVisit(device, connectionOf(device, fields)),
    'POST /api/plaid/local/reauth-done': reauthDone,
    'POST /api/plaid/local/disconnect': disconnect,
  }

  return {
    /** All that were ever made, the latest last. */
    connections,
    /** Answers one request, or raises a refusal. `token` is what the device showed. */
    async answer(request: string, token: string | null, fields: Fields): Promise<unknown> {
      if (request === 'POST /api/auth/device/register') return register(fields)
      if (!Object.hasOwn(calls, request)) throw new Refusal(404, 'There is nothing here.')
      const device = token?.startsWith(tokenStart) && token.slice(tokenStart.length)
      if (!device) throw new Refusal(401, 'This device is not known.')
      return calls[request](device, fields)
    },
    /** What the link page with this token is for; null when there is none. */
    visit: (token: string) => visits.get(token) ?? null,
    /** Ends a visit to the link page. Gives what the address says with which the browser comes back. */
    endVisit(token: string, choice: string): Record<string, string> {
      const visit = visits.get(token)
      if (!visit || choice === 'leave') return { exit: '1' }
      visits.delete(token)
      if (visit.connection) {
        visit.connection.status = 'active'
        return { updated: '1', institution_name: visit.connection.bank.name }
      }
      const bank = banks.find(({ id }) => id === choice)
      if (!bank) return { exit: '1' }
      if (bank.refusal) return { exit: '1', error: bank.refusal, institution_name: bank.name }
      const publicToken = `public-${randomUUID()}`
      publicTokens.set(publicToken, { deviceId: visit.deviceId, bank })
      return { public_token: publicToken, institution_id: bank.id, institution_name: bank.name }
    },
  }
}

// A token says whose it is, so that a device need not register again when the server was started again.
const tokenStart = 'token of '

function register({ deviceId }: Fields) {
  if (typeof deviceId !== 'string' || deviceId === '') throw new Refusal(400, 'Which device?')
  return { userId: `user of ${deviceId}`, token: `${tokenStart}${deviceId}` }
}

/** Each connection has ids of its own for the accounts and transactions of its bank. */
export function ownId(connectionId: string, id: string): string {
  return `${connectionId}.${id}`
}

function readCursor(connectionId: string, cursor: unknown): string {
  const start = ownId(connectionId, '')
  if (typeof cursor !== 'string' || !cursor.startsWith(start)) throw new Refusal(400, 'Unknown cursor.')
  return cursor.slice(start.length)
}

function ownTransaction(connectionId: string, transaction: ServerTransaction): ServerTransaction {
  const { transaction_id, pending_transaction_id, account_id } = transaction
  return {
    ...transaction,
    transaction_id: ownId(connectionId, transaction_id),
    account_id: ownId(connectionId, account_id),
    ...(pending_transaction_id && { pending_transaction_id: ownId(connectionId, pending_transaction_id) }),
  }
}

async function statusOf({ id, bank, status, cursor }: ServerConnection): Promise<ServerConnectionStatus> {
  const { added, modified, removed } = await bank.feed.syncPage(id, cursor)
  return {
    id,
    institution_name: bank.name,
    connection_status: status,
    updates_available: added.length + modified.length + removed.length > 0,
  }
}

function exchangeAnswer(connection: ServerConnection): ExchangeAnswer {
  const { id, bank } = connection
  return { connectionId: id, institution: { name: bank.name }, accounts: accountsOf(connection) }
}

function accountsOf({ id, bank }: ServerConnection): ServerAccount[] {
  return bank.accounts.map((account) => ({ ...account, account_id: ownId(id, account.account_id) }))
}
