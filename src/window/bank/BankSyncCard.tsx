/*
 * Lists the linked banks on a card and starts the linking of a new one. connect runs the call
 * inside link.run, and outcomeText turns its result into one sentence. That sentence goes to the
 * card, to the sync messages or to both, depending on success and on whether the card is still
 * mounted. A success also bumps the data revision, so that step must not depend on the card being
 * there.
 */
import { useEffect, useRef, useState } from 'react'
import type { ConnectResult } from '../../main/bank-sync.ts'
import { Card } from '../controls/Card.tsx'
import { ErrorLine } from '../controls/ErrorLine.tsx'
import { firstPress } from '../controls/first-press.ts'
import { bumpDataRevision } from '../ledger-query.ts'
import { mainRpc } from '../main-rpc.ts'
import { errorText } from '../texts/error-text.ts'
import { formatNumber, useLedgerStyle } from '../texts/money.ts'
import { fillTemplate, pluralize } from '../texts/templates.ts'
import { uiTexts } from '../texts/ui-language.ts'
import './bank.css'
import { describeConnectError } from './link-outcome.ts'
import { postSyncMessage } from './sync-messages.ts'
import { formatAgo } from './sync-status.ts'
import { useLinkFlow } from './use-link-flow.ts'
import { useSyncStatus } from './use-sync-status.ts'

/** The way to a linked bank, beside the way of a file. `onDone` is called once one is linked. */
export function BankSyncCard({ onDone }: { onDone(): void }) {
  const texts = uiTexts.imports.bank
  const { region, currency } = useLedgerStyle()
  const { banks, isKnown, error: readError, refresh } = useSyncStatus()
  const link = useLinkFlow()
  const [outcome, setOutcome] = useState<string | null>(null)
  const isShown = useIsShown()
  const isUs = region === 'US'
  // The words of a running link take precedence over the standing explanation. In the US with a
  // bank linked, explain gives null, and no paragraph is drawn.
  const explanation = link.phase?.text ?? explain(isUs, banks.length > 0)

  async function connect() {
    await link.run(async () => {
      setOutcome(null)
      const result = await mainRpc.connectBank().catch((error) => {
        // The card may have gone with its sheet, and a failure must still be seen.
        if (!isShown.current) postSyncMessage(errorText(error))
        // Thrown on so that the steps below, which need a result, are skipped and link.run
        // receives the failure; the card shows it from link.error.
        throw error
      })
      const text = outcomeText(result)
      if (result.ok) bumpDataRevision()
      // A success is posted even while the card is up, because onDone may take the card away. A
      // link that brought no bank is posted only once the card has gone, since otherwise the card
      // shows it itself.
      if (result.ok || !isShown.current) postSyncMessage(text)
      // Past this point only a mounted card is served: onDone is not called for one that has gone,
      // even when the link succeeded.
      if (!isShown.current) return
      setOutcome(text)
      if (result.ok) onDone()
    })
    // Outside the result handling, so the status is read again also after a link that ended
    // without a bank.
    refresh()
  }

  return (
    <Card title={texts.title}>
      <div className="bankCard">
        <div className="lines">
          {banks.map(({ connection_id, institution, accounts, last_pulled_at }) => (
            <p key={connection_id}>
              {pluralize(last_pulled_at ? texts.itemPulled : texts.item, Object.keys(accounts).length, {
                institution,
                date: formatAgo(last_pulled_at),
              })}
            </p>
          ))}
          {outcome !== null && (
            <p role="status" className="notice">
              {outcome}
            </p>
          )}
          <ErrorLine text={link.error ?? readError} />
          {explanation && <p>{fillTemplate(explanation, { currency })}</p>}
        </div>
        {isKnown && (
          <div className="answers">
            {link.canCancel && (
              <button
                type="button"
                className="button quiet"
                aria-disabled={link.isCancelled}
                onClick={firstPress(link.cancel)}
              >
                {texts.cancel}
              </button>
            )}
            <button type="button" className="button" disabled={link.busy || !isUs} onClick={connect}>
              {link.busy ? (link.phase?.short ?? texts.openingPlaid) : texts.connectBank}
            </button>
          </div>
        )}
      </div>
    </Card>
  )
}

/** What linking a bank would do, or why none can be linked here. */
function explain(isUs: boolean, hasBanks: boolean): string | null {
  const { fineLocal, fineOutsideConnected } = uiTexts.common.sync
  // Where banks can be linked, the explanation is needed only before the first one. Elsewhere
  // there is always a text, because the button is disabled and needs a reason.
  if (isUs) return hasBanks ? null : fineLocal
  return hasBanks ? fineOutsideConnected : uiTexts.imports.bank.regionOff
}

function outcomeText(result: ConnectResult): string {
  const texts = uiTexts.imports.bank
  const { institution } = result
  if (result.ok) {
    const { added, pending } = result.pull
    // Without pending the pull has finished and its count can be told: added 12 gives the
    // connectedPulled text with 12. With pending set, the count is left out.
    return pending === undefined
      ? fillTemplate(texts.connectedPulled, { institution, added: formatNumber(added) })
      : fillTemplate(texts.connectedPending, { institution })
  }
  const { error } = result
  if (error === 'cancelled') return texts.cancelled
  if (error === 'timeout') return texts.timeout
  // A null error stops at the && and gets this card's closedNoBank, not the closedEarly text that
  // describeConnectError has for it. The two codes above are taken first because that function
  // returns null for them.
  return (error && describeConnectError(error, institution)) || texts.closedNoBank
}

/** False once the view has gone, for what is still on its way then. */
function useIsShown() {
  // A ref and not state: connect goes on after its await with the values of the render it was
  // started in, and only a ref tells it what has happened since.
  const isShown = useRef(true)
  useEffect(
    () => () => {
      isShown.current = false
    },
    [],
  )
  return isShown
}
