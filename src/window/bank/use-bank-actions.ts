/*
 * Runs the three actions on banks and keeps what came of the last one for the views. Connecting
 * and signing in share one link flow, while disconnecting has a single flight of its own. Each
 * action calls begin, asks the main process and then reports: a successful link goes through
 * finishLink, other results become the message, and thrown errors are read from the two flights.
 */
import { useState } from 'react'
import type { BankConnection, PullResult } from '../../connected/sync-records.ts'
import { bumpDataRevision } from '../ledger-query.ts'
import { mainRpc } from '../main-rpc.ts'
import { formatNumber } from '../texts/money.ts'
import { fillTemplate } from '../texts/templates.ts'
import { uiTexts } from '../texts/ui-language.ts'
import { useSingleFlight } from '../use-single-flight.ts'
import { describeConnectError, describeSignInError } from './link-outcome.ts'
import { postSyncMessage } from './sync-messages.ts'
import { useLinkFlow } from './use-link-flow.ts'

export type BankActions = ReturnType<typeof useBankActions>

/** What the footer does with banks, and what came of it last. `onLinked` is called when a link has succeeded. */
export function useBankActions({ refresh, onLinked }: { refresh(): void; onLinked(): void }) {
  const link = useLinkFlow()
  const disconnecting = useSingleFlight()
  const [message, setMessage] = useState<string | null>(null)
  /** The connections that are being signed in to, and disconnected. */
  const [signInId, setSignInId] = useState<string | null>(null)
  const [disconnectId, setDisconnectId] = useState<string | null>(null)

  // Both errors are cleared because the views get only one of them, the link's first: an old link
  // error would hide that of a later disconnect.
  function begin() {
    setMessage(null)
    link.clearError()
    disconnecting.clearError()
  }

  // The text is posted rather than set as the message, since onLinked may close the view that
  // shows messages.
  function finishLink(text: string) {
    bumpDataRevision()
    postSyncMessage(text)
    onLinked()
  }

  // The ids are not reset when an action ends, so each is handed out only while its flight is
  // busy; otherwise a finished sign-in would still mark its bank.
  return {
    link,
    signInId: link.busy ? signInId : null,
    disconnectId: disconnecting.busy ? disconnectId : null,
    message,
    error: link.error ?? disconnecting.error,

    async connect() {
      await link.run(async () => {
        begin()
        // An id left by an earlier sign-in would make this link pass for one, and its progress
        // would show at that bank.
        setSignInId(null)
        const texts = uiTexts.common.sync
        const result = await mainRpc.connectBank()
        if (result.ok) finishLink(linkedText(result, texts.connectedPulled, texts.connectedPending))
        else if (result.error === 'timeout') setMessage(texts.timeout)
        else setMessage(describeConnectError(result.error, result.institution))
      })
      refresh()
    },

    async signIn({ connection_id, institution }: BankConnection) {
      await link.run(async () => {
        begin()
        setSignInId(connection_id)
        const texts = uiTexts.common.sync
        const result = await mainRpc.signInAgain(connection_id)
        // The name in the result is preferred; if it is empty, the one from the stored connection
        // is used.
        if (result.ok) finishLink(linkedText(result, texts.signedInAgainPulled, texts.signedInAgainPending))
        else setMessage(describeSignInError(result, result.institution || institution))
      })
      refresh()
    },

    disconnect: (id: string) =>
      disconnecting.run(async () => {
        begin()
        setDisconnectId(id)
        // If this call fails, no message is set and the data revision stays as it was; the error
        // goes to the disconnecting flight.
        const { institution } = await mainRpc.disconnectBank(id)
        const { disconnected, theBank } = uiTexts.common.sync
        setMessage(fillTemplate(disconnected, { bank: institution || theBank }))
        bumpDataRevision()
      }),
  }
}

/** A pull that failed is made up for by the next check. */
function linkedText(
  { institution: bank, pull }: { institution: string; pull: Partial<PullResult> },
  pulled: string,
  pending: string,
): string {
  // The pull may lack its count, which then reads as 0. An added of 3 without pending gives the
  // pulled text with 3; with pending set, the count is ignored.
  const { added = 0 } = pull
  return pull.pending === undefined
    ? fillTemplate(pulled, { bank, n: formatNumber(added) })
    : fillTemplate(pending, { bank })
}
