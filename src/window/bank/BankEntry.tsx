import type { ReactNode } from 'react'
import { fillTemplate } from '../texts/templates.ts'
import { uiTexts } from '../texts/ui-language.ts'
import { handFocusOn } from './hand-focus-on.ts'
import { onNewPress } from './on-new-press.ts'

type Props = {
  /** What it is called in the question. */
  bank: string
  /** What is told of it, until the question takes its place. */
  children: ReactNode
  isAsking: boolean
  onAsk(isAsking: boolean): void
  isDisconnecting: boolean
  disabled: boolean
  onDisconnect(): void
}

/** A connection, and the way to end it, which asks first. */
export function BankEntry({
  bank,
  children,
  isAsking,
  onAsk,
  isDisconnecting,
  disabled,
  onDisconnect,
}: Props) {
  const texts = uiTexts.common.sync
  return (
    <li className={isAsking ? 'bankEntry asking' : 'bankEntry'}>
      {isAsking ? <p>{fillTemplate(texts.disconnectQuestion, { bank })}</p> : children}
      {isAsking && (
        <button
          ref={handFocusOn}
          type="button"
          className="button danger"
          onClick={onNewPress(() => {
            onAsk(false)
            onDisconnect()
          })}
        >
          {texts.disconnect}
        </button>
      )}
      {/* One button for both, so that the focus stays where the question was opened. */}
      <button
        type="button"
        className={isAsking ? 'button' : 'link'}
        disabled={disabled}
        onClick={onNewPress(() => onAsk(!isAsking))}
      >
        {isAsking ? texts.keep : isDisconnecting ? texts.disconnecting : texts.disconnect}
      </button>
    </li>
  )
}
