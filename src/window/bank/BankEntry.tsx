import type { ReactNode } from 'react'
import { firstPress } from '../controls/first-press.ts'
import { fillTemplate } from '../texts/templates.ts'
import { uiTexts } from '../texts/ui-language.ts'
import { handFocusOn } from './hand-focus-on.ts'

type Props = {
  /** Something is wrong with it, and ending it is what helps. */
  isWarning?: boolean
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
  isWarning = false,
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
    <li className={isWarning ? 'notice amber' : 'bankEntry'}>
      {isAsking ? <p>{fillTemplate(texts.disconnectQuestion, { bank })}</p> : children}
      {isAsking && (
        <button
          ref={handFocusOn}
          type="button"
          className="button danger"
          onClick={firstPress(() => {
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
        className={isAsking || isWarning ? 'button' : 'button quiet'}
        disabled={disabled}
        onClick={firstPress(() => onAsk(!isAsking))}
      >
        {isAsking ? texts.keep : isDisconnecting ? texts.disconnecting : texts.disconnect}
      </button>
    </li>
  )
}
