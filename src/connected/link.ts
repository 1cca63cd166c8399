import { toldError } from '../bridge/told-error.ts'
import { syncServer } from '../state/sync-server.ts'

/** How long a person may take on the link page. */
export const linkWaitMs = 15 * 60_000

/** What the browser brings back from the link page. */
type LinkCallback =
  /** The person left, or the page failed; also "timeout" and "cancelled", which the page does not send. */
  | { exit: true; error?: string; institutionName?: string }
  /** A bank that was linked already has its sign-in again. */
  | { updated: true; institutionName?: string }
  /** A new bank. The token makes the connection, and is as secret as one. */
  | { publicToken: string; institutionId: string; institutionName: string }

type LinkPhase = 'opening' | 'open' | 'signIn' | 'returned' | 'pulling' | 'done'

/** How far a link has come, as the window hears it: one JSON text on the channel `orvel:link`. */
export type LinkPhaseMessage = {
  phase: LinkPhase
  institution: string | null
  /** Counts the links of this process, so that a late word of an older one can be told from the newer one's. */
  flow: number
}

export type PhaseReporter = (phase: LinkPhase, institution?: string | null) => void

export type OpenLink = (token: string, isUpdate?: boolean) => Promise<LinkCallback>

/** Sends a person to the link page in their own browser, one at a time, and hears how that ended. */
export function createLink({ openAddress }: { openAddress: (address: string) => Promise<void> }) {
  let waiting: PromiseWithResolvers<LinkCallback> | null = null

  /** Ends the link that waits, if one does; nothing that comes later counts for it. */
  function end(answer: LinkCallback): boolean {
    const link = waiting
    waiting = null
    link?.resolve(answer)
    return link !== null
  }

  const openLink: OpenLink = async (token, isUpdate = false) => {
    if (typeof token !== 'string' || token === '') {
      throw toldError({
        en: 'Orvel did not open its link page. Try again later.',
        ja: '銀行を接続するページを開けませんでした。時間をおいて、もう一度お試しください。',
      })
    }
    end({ exit: true, error: 'cancelled' })
    const link = Promise.withResolvers<LinkCallback>()
    waiting = link
    // The window keeps the application running, not its timers.
    const timer = setTimeout(() => end({ exit: true, error: 'timeout' }), linkWaitMs).unref()
    openAddress(linkAddress(syncServer(), token, isUpdate)).catch(link.reject)
    try {
      return await link.promise
    } finally {
      clearTimeout(timer)
      if (waiting === link) waiting = null
    }
  }

  return {
    /** Opens the link page with a token of the server, and waits for what comes back from it. */
    openLink,
    /** Takes an address that the system opened this application with. Gives whether a link waited for it. */
    deliverLinkCallback(address: string): boolean {
      const answer = parseLinkCallback(address)
      return answer !== null && end(answer)
    },
    /** Gives whether there was a link to cancel. */
    cancelLinkFlow: () => end({ exit: true, error: 'cancelled' }),
  }
}

function linkAddress(server: string, token: string, isUpdate: boolean): string {
  return `${server}/orvel-local/link?token=${encodeURIComponent(token)}${isUpdate ? '&update=1' : ''}`
}

/** Reads the address that ends a visit to the link page; null for any other. */
export function parseLinkCallback(address: string): LinkCallback | null {
  const url = URL.parse(address)
  if (url?.protocol !== 'orvel-local:' || url.host !== 'link') return null
  const value = (key: string) => url.searchParams.get(key) || undefined
  const institutionName = value('institution_name')
  const named = institutionName !== undefined && { institutionName }
  if (value('exit') === '1') {
    const error = value('error')
    return { exit: true, ...(error !== undefined && { error }), ...named }
  }
  if (value('updated') === '1') return { updated: true, ...named }
  const publicToken = value('public_token')
  if (publicToken === undefined) return null
  return {
    publicToken,
    institutionId: value('institution_id') ?? '',
    institutionName: institutionName ?? '',
  }
}

/** Numbers the links from 1 on. Each `begin` gives the reporter of a new one. */
export function createFlowNumbers(send: (message: LinkPhaseMessage) => void): { begin(): PhaseReporter } {
  let flows = 0
  return {
    begin() {
      const flow = ++flows
      return (phase, institution) => send({ phase, institution: institution || null, flow })
    },
  }
}
