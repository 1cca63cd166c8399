import { type RefObject, useEffectEvent, useLayoutEffect, useRef, useState } from 'react'
import { ErrorLine } from '../controls/ErrorLine.tsx'
import { useLayer } from '../controls/open-layers.ts'
import { useLedgerStyle } from '../texts/money.ts'
import { fillTemplate, pluralize } from '../texts/templates.ts'
import { uiTexts } from '../texts/ui-language.ts'
import { BankEntry } from './BankEntry.tsx'
import { handFocusOn } from './hand-focus-on.ts'
import { LinkProgress } from './LinkProgress.tsx'
import { formatAgo, repeatedNames, syncHealth } from './sync-status.ts'
import type { BankActions } from './use-bank-actions.ts'
import type { useSyncStatus } from './use-sync-status.ts'

type Props = {
  /** The button that opened it. */
  opener: RefObject<HTMLElement | null>
  status: ReturnType<typeof useSyncStatus>
  actions: BankActions
  onClose(): void
}

/** What bank sync does here, the banks that are linked, and what can be done about each. */
export function BankSyncPopover({ opener, status, actions, onClose }: Props) {
  const texts = uiTexts.common.sync
  const { region, currency } = useLedgerStyle()
  const { banks, unrecorded, connections } = status
  const { link, signInId, disconnectId, message, error } = actions
  const [askedId, setAskedId] = useState<string | null>(null)
  const dialog = usePopover(opener, onClose)
  const isUs = region === 'US'
  const hasBanks = banks.length > 0
  const isDisconnecting = disconnectId !== null
  const isBusy = isDisconnecting || link.busy

  const entry = (id: string, bank: string, disabled: boolean) => ({
    bank,
    disabled,
    isAsking: id === askedId,
    onAsk: (isAsking: boolean) => setAskedId(isAsking ? id : null),
    isDisconnecting: id === disconnectId,
    onDisconnect: () => actions.disconnect(id),
  })

  return (
    <div
      ref={dialog}
      popover="manual"
      role="dialog"
      tabIndex={-1}
      className="bankPopover"
      aria-label={texts.bankSync}
    >
      <h3>{texts.bankSync}</h3>
      <ul>
        {unrecorded.map(({ id, institution }) => {
          const bank = institution || texts.theBank
          return (
            <BankEntry key={id} {...entry(id, bank, isBusy)}>
              <p>{fillTemplate(texts.unrecorded, { bank })}</p>
            </BankEntry>
          )
        })}
        {syncHealth(banks, connections).needsSignIn.map((bank) => (
          <li key={bank.connection_id} className="notice amber">
            {bank.connection_id === signInId ? (
              <LinkProgress link={link} />
            ) : (
              <>
                <p>{fillTemplate(texts.signInAgain, { bank: bank.institution })}</p>
                <button
                  ref={handFocusOn}
                  type="button"
                  className="button"
                  disabled={isBusy}
                  onClick={() => actions.signIn(bank)}
                >
                  {texts.signInAgainAction}
                </button>
              </>
            )}
          </li>
        ))}
        {repeatedNames(banks.map(({ institution }) => institution)).map((bank) => (
          <li key={bank} className="notice amber">
            {fillTemplate(texts.connectedTwice, { bank })}
          </li>
        ))}
        {banks.map(({ connection_id: id, institution, accounts, last_pulled_at }) => (
          <BankEntry key={id} {...entry(id, institution, isDisconnecting)}>
            <b>{institution}</b>
            <small>
              {pluralize(texts.accounts, Object.keys(accounts).length, {
                when: last_pulled_at === null ? texts.preparing : formatAgo(last_pulled_at),
              })}
            </small>
          </BankEntry>
        ))}
      </ul>
      {!hasBanks && <p>{texts.localNoBank}</p>}
      {message !== null && (
        <p role="status" className="notice">
          {message}
        </p>
      )}
      <ErrorLine text={error} />
      {hasBanks && link.busy && signInId === null ? (
        <LinkProgress link={link} />
      ) : (
        <button
          ref={handFocusOn}
          type="button"
          className={hasBanks ? 'button' : 'button primary'}
          disabled={isBusy || !isUs}
          onClick={actions.connect}
        >
          {hasBanks
            ? texts.addBank
            : link.busy
              ? (link.phase?.short ?? texts.link.opening.short)
              : texts.connectBank}
        </button>
      )}
      <small>
        {fillTemplate(
          isUs
            ? hasBanks
              ? texts.fineConnected
              : texts.fineLocal
            : hasBanks
              ? texts.fineOutsideConnected
              : texts.fineOutsideLocal,
          { currency },
        )}
      </small>
    </div>
  )
}

/** Opens the popover at its button, with the focus, and closes it at a press outside the footer and at Escape. */
function usePopover(opener: RefObject<HTMLElement | null>, onClose: () => void) {
  const dialog = useRef<HTMLDivElement>(null)
  const close = useEffectEvent(onClose)
  useLayer(onClose)
  useLayoutEffect(() => {
    const { current: element } = dialog
    const { current: button } = opener
    if (!element || !button) return
    // The browser's top layer: the sidebar does not clip it there, and the styles place it at the button.
    element.showPopover({ source: button })
    element.focus({ preventScroll: true })
    const onPress = ({ target }: MouseEvent) => {
      if (!element.parentElement?.contains(target as Node)) close()
    }
    window.addEventListener('mousedown', onPress, true)
    return () => {
      window.removeEventListener('mousedown', onPress, true)
      if (element.contains(document.activeElement)) button.focus({ preventScroll: true })
    }
  }, [opener])
  return dialog
}
