import { errorMessage } from '../bridge/error-message.ts'
import type { Told } from '../bridge/told-error.ts'
import { inLedgerTransaction, ledgerOpenState } from '../budget/ledger/ledger-file.ts'
import { currentRegion, isUsRegion } from '../budget/money/regions.ts'
import { createSyncChecker, scheduleSyncChecks } from '../connected/checks.ts'
import { connectionWithId, listItems, removeConnection } from '../connected/connections.ts'
import { createCredentials } from '../connected/credentials.ts'
import { createFlowNumbers, createLink } from '../connected/link.ts'
import { createNewConnections } from '../connected/new-connections.ts'
import { hideGone, reconcile } from '../connected/pending-rows.ts'
import { createPulls } from '../connected/pull.ts'
import {
  createSightings,
  createStatusCache,
  findGoneConnections,
  readServerStatus,
  statusMaxAgeMs,
  type UnrecordedConnection,
} from '../connected/server-status.ts'
import { pendingPull, type SignInAgainResult, signInAgainFlow } from '../connected/sign-in-again.ts'
import { createSyncApi } from '../connected/sync-api.ts'
import { SyncApiError } from '../connected/sync-http.ts'
import type { BankConnection, PullResult, ServerStatus } from '../connected/sync-records.ts'
import type { Desktop, DesktopWindow } from '../platform/desktop.ts'
import { isConnectedMode, setConnectedMode } from '../state/mode-file.ts'
import { syncServer } from '../state/sync-server.ts'
import { ledgerChangedOutside, refreshLedgerSummary } from './ledger-line.ts'

/** The linked banks, as the window shows them. */
export type SyncStatus = {
  /** Whether the application is in the mode for linked banks. */
  connected: boolean
  /** Whether this device is registered at the server. */
  hasAccount: boolean
  /** The oldest first. */
  items: BankConnection[]
  /** The ids of those that nothing can be fetched from at the moment. */
  stalled: string[]
  /** The ids of those that the server has ended. */
  ended: string[]
  /** Null when the server was not asked, or did not answer. */
  remote: ServerStatus | null
  /** Why it did not. */
  error: string | null
  /** The server's address. */
  origin: string
  /** What the server keeps for this device and the ledger lacks. */
  unrecorded: UnrecordedConnection[]
}

export type ConnectResult =
  /** No new bank; `error` is the link page's word for it, "timeout" or "cancelled". */
  | { ok: false; exit: true; error: string | null; institution: string | null }
  /** `accounts` are the names in the ledger. */
  | { ok: true; institution: string; accounts: string[]; pull: PullResult }

type DisconnectResult = {
  removed: boolean
  institution: string | null
  /** How many banks are still linked. */
  remaining: number
}

/** The window's methods for its banks. */
export type BankMethods = {
  connectedStatus(): Promise<SyncStatus>
  /** Links a new bank in the person's browser, and pulls it. */
  connectBank(): Promise<ConnectResult>
  /** Lets the person sign in again at a linked bank that asks for it. */
  signInAgain(connectionId: string): Promise<SignInAgainResult>
  /** Stops waiting for the browser. Gives whether a link waited. */
  cancelConnect(): boolean
  /** Ends a connection at the server and in the ledger, which keeps the transactions. */
  disconnectBank(connectionId: string): Promise<DisconnectResult>
}

export type BankSync = ReturnType<typeof createBankSync>

type BankSyncSurroundings = {
  desktop: Pick<Desktop, 'keychain' | 'openAddress' | 'onPower'>
  dataFolder: string
  /** The window that is open, or null. */
  window: () => Pick<DesktopWindow, 'send'> | null
}

/** Joins all of bank sync, with its one link, one status and one checker. */
export function createBankSync({ desktop, dataFolder, window }: BankSyncSurroundings) {
  const api = createSyncApi(createCredentials(dataFolder, desktop.keychain))
  const sightings = createSightings()
  const status = createStatusCache(() => readServerStatus(api, sightings))
  const { pullItem, isFailing } = createPulls(api)
  const { openLink, deliverLinkCallback, cancelLinkFlow } = createLink(desktop)
  const { connect, checkLostExchange } = createNewConnections({
    api,
    sightings,
    forgetStatus: status.forget,
    ledgerChanged: ledgerChangedOutside,
  })
  const linkPhases = createFlowNumbers((message) => window()?.send('orvel:link', JSON.stringify(message)))
  const absentSince = new Map<string, number>()
  const checker = createSyncChecker({
    listItems,
    hasAccount: api.hasAccount,
    status: () => status.read(0),
    pullItem,
    isFailing,
    reconcile: (connection) => reconcile(connection, api.pendingCheck),
    hideGone: (gone, others) => hideGone(gone, others).length,
    absentSince,
  })
  let checkAfterFocus = () => {}

  const methods: BankMethods = {
    async connectedStatus() {
      const hasAccount = await api.hasAccount()
      let remote: ServerStatus | null = null
      let error: string | null = null
      try {
        if (hasAccount) remote = await status.read(statusMaxAgeMs)
      } catch (failure) {
        error = errorMessage(failure)
      }
      const items = listItems()
      const ended = remote ? findGoneConnections(items, remote.connections, Date.now(), absentSince) : []
      const isReached = hasAccount && checker.isAnswered()
      return {
        connected: isConnectedMode(),
        hasAccount,
        items,
        stalled: items.filter((bank) => !isReached || isFailing(bank)).map((bank) => bank.connection_id),
        ended: ended.map((bank) => bank.connection_id),
        remote,
        error,
        origin: syncServer(),
        unrecorded: sightings.list(),
      }
    },

    async connectBank() {
      requireBankSyncRegion()
      requireWritableLedger({ en: 'add a bank', ja: '銀行を追加' })
      desktop.keychain.askAgain()
      const phase = linkPhases.begin()
      const release = sightings.hold()
      try {
        phase('opening')
        await api.ensureAccount()
        const { link_token } = await api.linkToken()
        phase('open')
        const answer = await openLink(link_token)
        if (!('publicToken' in answer)) {
          const error = ('exit' in answer && answer.error) || null
          return { ok: false, exit: true, error, institution: answer.institutionName ?? null }
        }
        phase('returned', answer.institutionName)
        const connection = await connect(answer.publicToken)
        phase('pulling', connection.institution)
        return await firstPullAfterConnect(connection)
      } finally {
        phase('done')
        release()
      }
    },

    async signInAgain(connectionId) {
      desktop.keychain.askAgain()
      const result = await signInAgainFlow(
        {
          api,
          item: connectionWithId,
          openLink,
          pull: pullItem,
          phase: linkPhases.begin(),
          forgetStatus: status.forget,
        },
        connectionId,
      )
      if (result.ok) ledgerChangedOutside()
      return result
    },

    cancelConnect: cancelLinkFlow,

    async disconnectBank(connectionId) {
      requireWritableLedger({ en: 'disconnect a bank', ja: '銀行の接続を解除' })
      desktop.keychain.askAgain()
      const release = sightings.hold()
      const { removed, institution } = await api.disconnect(connectionId).finally(release)
      status.forget()
      const remaining = forgetBank(connectionId)
      if (remaining === 0) setConnectedMode(false)
      refreshLedgerSummary()
      return { removed: removed === true, institution: institution ?? null, remaining }
    },
  }

  /** A pull that fails takes nothing back: the bank is linked, and the next check pulls it. */
  async function firstPullAfterConnect(connection: BankConnection): Promise<ConnectResult> {
    const { connection_id, institution, accounts } = connection
    const nothing = {
      connection_id,
      pages: 0,
      added: 0,
      modified: 0,
      relinked: 0,
      removed: 0,
      needsReview: 0,
    }
    const pull = await pullItem(connection).catch((error) => ({ ...nothing, ...pendingPull(error) }))
    refreshLedgerSummary()
    return { ok: true, institution, accounts: Object.values(accounts), pull }
  }

  return {
    methods,
    /** Takes the addresses that a launch of this application was given. */
    takeLaunch(args: readonly string[]) {
      for (const arg of args) deliverLinkCallback(arg)
    },
    /** Keeps the banks up to date from now on. On a read-only ledger there is nothing to do: it stays as it is. */
    startChecks() {
      if (ledgerOpenState()?.readOnly) return
      scheduleSyncChecks(
        {
          checker,
          checkLostExchange,
          onFocus(listener) {
            checkAfterFocus = listener
          },
          onPower: desktop.onPower,
        },
        ledgerChangedOutside,
      )
    },
    /** Call it each time a window gains the focus. */
    checkAfterFocus: () => checkAfterFocus(),
    /** Pulls every bank from its beginning, after the ledger was emptied. */
    async pullAfterStartFresh() {
      const connections = listItems()
      if (connections.length === 0) return
      const pulls = connections.map((connection) =>
        pullItem(connection).catch((error) => console.error('pull after Start fresh failed', error)),
      )
      await Promise.all(pulls)
      ledgerChangedOutside()
    },
  }
}

/** Takes a bank out of the ledger, with the pending rows that nobody would settle now. Gives how many banks are left. */
function forgetBank(connectionId: string): number {
  return inLedgerTransaction(() => {
    const connection = connectionWithId(connectionId)
    removeConnection(connectionId)
    const others = listItems()
    try {
      if (connection) hideGone(connection, others)
    } catch (error) {
      console.error("hiding the disconnected bank's pending rows failed", error)
    }
    return others.length
  })
}

function requireBankSyncRegion() {
  if (isUsRegion()) return
  const { currency } = currentRegion()
  throw new SyncApiError(
    {
      en: `Bank sync is for US banks only for now, and this ledger is kept in ${currency}.`,
      ja: `銀行連携は、今のところ米国の銀行だけに対応しています。この家計簿の通貨は${currency}です。`,
    },
    'bank_sync_region',
  )
}

function requireWritableLedger(task: Told) {
  if (!ledgerOpenState()?.readOnly) return
  throw new SyncApiError(
    {
      en: `Your data is open read-only, so Orvel Local cannot ${task.en} now. Quit Orvel Local and open it again.`,
      ja: `データは読み取り専用で開いているため、今は${task.ja}できません。Orvel Localを終了して開き直してください。`,
    },
    'ledger_read_only',
  )
}
