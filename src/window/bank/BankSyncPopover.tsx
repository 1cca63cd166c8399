/*
 * Lays out the dialog behind the footer's button: the bank list, the last message or error, then
 * the progress of a new link or the button that starts one. It keeps no state of its own, so
 * closing it loses nothing of a running action. usePopover shows it, gives it the focus and calls
 * onClose.
 */
import { Landmark, Laptop } from 'lucide-react'
import type { RefObject } from 'react'
import { ErrorLine } from '../controls/ErrorLine.tsx'
import { useLedgerStyle } from '../texts/money.ts'
import { fillTemplate } from '../texts/templates.ts'
import { uiTexts } from '../texts/ui-language.ts'
import { BankList } from './BankList.tsx'
import { handFocusOn } from './hand-focus-on.ts'
import { LinkProgress } from './LinkProgress.tsx'
import { healthTone, syncHealth } from './sync-status.ts'
import type { BankActions } from './use-bank-actions.ts'
import { usePopover } from './use-popover.ts'
import type { BankStatus } from './use-sync-status.ts'

type Props = {
  /** The button that opened it. */
  opener: RefObject<HTMLElement | null>
  status: BankStatus
  actions: BankActions
  onClose(): void
}

/** What bank sync does here, the banks that are linked, and the way to one more. */
export function BankSyncPopover({ opener, status, actions, onClose }: Props) {
  const texts = uiTexts.common.sync
  const { region, currency } = useLedgerStyle()
  const { banks } = status
  // A signInId means that the running link is a sign-in, whose progress BankList shows in that
  // bank's notice. The progress below is therefore drawn only when it is null, or it would appear
  // twice.
  const { link, signInId, disconnectId, message, error } = actions
  // Outside the US only the button for a new link is disabled; banks already linked stay listed
  // and can still be disconnected.
  const isUs = region === 'US'
  const hasBanks = banks.length > 0
  // The browser does not close a manual popover by itself, so closing is left to usePopover. The
  // tabIndex of -1 lets scripts focus the dialog, which usePopover does on opening and handFocusOn
  // when a focused button disappears.
  return (
    <div
      ref={usePopover(opener, onClose)}
      popover="manual"
      role="dialog"
      tabIndex={-1}
      className="bankPopover"
      aria-label={texts.bankSync}
    >
      <header className="bankHead">
        <h3>{texts.bankSync}</h3>
        <span
          className={hasBanks ? `bankWay ${healthTone(syncHealth(status))}` : 'bankWay unused'}
          aria-hidden
        >
          <Landmark className="icon" />
          <i />
          <i />
          <i />
          <i />
          <i />
          <Laptop className="icon" />
        </span>
      </header>
      <BankList status={status} actions={actions} />
      {!hasBanks && <p>{texts.localNoBank}</p>}
      {message && (
        <p role="status" className="notice">
          {message}
        </p>
      )}
      <ErrorLine text={error} />
      {link.busy && signInId === null ? (
        <div className="notice">
          <LinkProgress link={link} />
        </div>
      ) : (
        <button
          ref={handFocusOn}
          type="button"
          className={hasBanks ? 'button' : 'button primary'}
          disabled={link.busy || disconnectId !== null || !isUs}
          onClick={actions.connect}
        >
          {hasBanks ? texts.addBank : texts.connectBank}
        </button>
      )}
      <small>{fillTemplate(finePrint(isUs, hasBanks), { currency })}</small>
    </div>
  )
}

/** What leaves this machine, or why no bank can be linked. */
function finePrint(isUs: boolean, hasBanks: boolean): string {
  const { fineConnected, fineLocal, fineOutsideConnected, fineOutsideLocal } = uiTexts.common.sync
  // The region decides first, then whether a bank is linked: in the US with none gives fineLocal,
  // elsewhere with one gives fineOutsideConnected.
  if (isUs) return hasBanks ? fineConnected : fineLocal
  return hasBanks ? fineOutsideConnected : fineOutsideLocal
}
