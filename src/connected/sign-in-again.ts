import { errorMessage } from '../bridge/error-message.ts'
import type { OpenLink, PhaseReporter } from './link.ts'
import type { SyncApi } from './sync-api.ts'
import { SyncApiError } from './sync-http.ts'
import type { BankConnection, PullResult } from './sync-records.ts'

export type SignInAgainResult =
  /** The person left the page, or it failed. */
  | { ok: false; exit: true; error: string | null; institution: string | null }
  /** They came back, and the bank still wants them to sign in. */
  | { ok: false; notRepaired: true; reason: string; institution: string }
  /** `pending` alone: the pull failed, and why. */
  | { ok: true; institution: string; pull: PullResult | { pending: string } }

type SignInAgainServices = {
  api: Pick<SyncApi, 'reauthToken' | 'reauthDone'>
  item: (connectionId: string) => BankConnection | null
  openLink: OpenLink
  pull: (connection: BankConnection) => Promise<PullResult>
  phase: PhaseReporter
  forgetStatus: () => void
}

/** Lets a person sign in again at a linked bank, and pulls what it has sent since. The connection stays the same. */
export async function signInAgainFlow(
  { api, item, openLink, pull, phase, forgetStatus }: SignInAgainServices,
  connectionId: string,
): Promise<SignInAgainResult> {
  const connection = item(connectionId)
  if (!connection) {
    const told = {
      en: 'This bank is not connected on this machine.',
      ja: 'この銀行は、この端末では接続されていません。',
    }
    throw new SyncApiError(told, 'unknown_item')
  }
  const { institution } = connection
  try {
    phase('opening')
    const { link_token } = await api.reauthToken(connectionId)
    phase('signIn', institution)
    const answer = await openLink(link_token, true)
    if ('exit' in answer) {
      const { error = null, institutionName } = answer
      return { ok: false, exit: true, error, institution: institutionName ?? institution }
    }
    const { repaired, reason } = await api.reauthDone(connectionId)
    forgetStatus()
    if (repaired !== true) return { ok: false, notRepaired: true, reason: reason || 'unknown', institution }
    phase('pulling', institution)
    return { ok: true, institution, pull: await pull(connection).catch(pendingPull) }
  } finally {
    phase('done')
  }
}

/** What is said of a pull that failed where a bank was just linked: the next check pulls it. */
export function pendingPull(error: unknown): { pending: string } {
  const { reason } = (error ?? {}) as { reason?: unknown }
  return { pending: typeof reason === 'string' && reason !== '' ? reason : errorMessage(error) }
}
