/*
 * Draws the status button and holds the popover it opens. The status and the actions live here and
 * not in the popover, so a link or a disconnect keeps its state when the popover is closed. An
 * outcome that arrives while it is closed is posted, and useSyncMessage brings it back as the
 * button's small line. That line prefers the phase of a running link, then such a message, then
 * restText.
 */
import { useEffect, useEffectEvent, useReducer, useRef, useState } from 'react'
import { ledgerStyle } from '../texts/money.ts'
import { fillTemplate, pluralize } from '../texts/templates.ts'
import { uiTexts } from '../texts/ui-language.ts'
import { BankSyncPopover } from './BankSyncPopover.tsx'
import './bank.css'
import { postSyncMessage, useSyncMessage } from './sync-messages.ts'
import { formatAgo, healthTone, syncHealth } from './sync-status.ts'
import { useBankActions } from './use-bank-actions.ts'
import { useSyncStatus } from './use-sync-status.ts'

/** The linked banks and how up to date they are, at the foot of the sidebar. A press tells more. */
export function BankSyncFooter() {
  const texts = uiTexts.common.sync
  const status = useSyncStatus()
  const [isOpen, setOpen] = useState(false)
  // A successful link closes the popover. Its text has been posted just before, so it shows in the
  // button's small line.
  const actions = useBankActions({ refresh: status.refresh, onLinked: () => setOpen(false) })
  const message = useSyncMessage()
  const pill = useRef<HTMLButtonElement>(null)
  useRedrawEveryMinute()

  // What came of an action must be seen, also by a person who has closed the popover meanwhile.
  const outcome = actions.error ?? actions.message
  // Reads isOpen as it is when the outcome arrives. As a dependency of the effect below, it would
  // make closing the popover post an outcome that was already seen there.
  const tell = useEffectEvent((text: string) => {
    if (!isOpen) postSyncMessage(text)
  })
  useEffect(() => {
    if (outcome !== null) tell(outcome)
  }, [outcome])

  const { banks } = status
  const health = syncHealth(status)
  return (
    <div className="bankFooter">
      <button
        ref={pill}
        type="button"
        className="sideStatus"
        title={texts.bankSync}
        aria-haspopup="dialog"
        aria-expanded={isOpen}
        onClick={() => setOpen(!isOpen)}
      >
        <i className={`state ${healthTone(health)}`} />
        <b>
          {banks.length === 0
            ? texts.noBank
            : banks.length === 1
              ? banks[0].institution
              : pluralize(texts.banksConnected, banks.length)}
        </b>
        <small>{actions.link.phase?.short ?? message ?? restText()}</small>
      </button>
      {isOpen && (
        <BankSyncPopover opener={pill} status={status} actions={actions} onClose={() => setOpen(false)} />
      )}
    </div>
  )

  // The order is the priority: what a person must do comes before what can only be waited for.
  function restText(): string {
    if (banks.length === 0) return ledgerStyle().region === 'US' ? texts.nothingLeaves : texts.usOnly
    if (health.needsSignIn.length > 0) return texts.signInAgainShort
    if (health.ended.length > 0) return texts.endedShort
    const { length: stalledCount } = health.stalled
    // With 1 of 3 banks stalled their number is told; with 3 of 3 the time of the newest pull says
    // more, so that case falls through.
    if (stalledCount > 0 && stalledCount < banks.length) return pluralize(texts.someStalled, stalledCount)
    // Null times are dropped by the flatMap. The sort compares text, so it relies on times whose
    // alphabetical order is their order in time.
    const newest = banks
      .flatMap(({ last_pulled_at }) => last_pulled_at ?? [])
      .sort()
      .at(-1)
    if (newest === undefined) return stalledCount > 0 ? texts.nothingYet : texts.preparing
    return fillTemplate(stalledCount > 0 ? texts.stalled : texts.updated, { when: formatAgo(newest) })
  }
}

/** "12 min ago" must not stay. */
function useRedrawEveryMinute() {
  // The count itself is not used: a new number forces a render, and formatAgo then measures
  // against the current time.
  const [, redraw] = useReducer((count: number) => count + 1, 0)
  useEffect(() => {
    const timer = setInterval(redraw, 60_000)
    return () => clearInterval(timer)
  }, [])
}
