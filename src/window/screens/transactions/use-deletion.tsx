import { Fragment, useRef, useState } from 'react'
import { flushSync } from 'react-dom'
import { takeFocus } from '../../controls/take-focus.ts'
import { uiTexts } from '../../texts/ui-language.ts'

type Options = {
  /** What would be deleted. Another value withdraws the question. */
  subject: unknown
  /** The words on the button that asks, and on the one that leaves all as it is. */
  ask: string
  keep: string
  busy: boolean
  onDelete(): void
}

/** The button that deletes rows for good, and the two that answer its question while that is asked. */
export function useDeletion({ subject, ask, keep, busy, onDelete }: Options) {
  const texts = uiTexts.transactions
  const [askedFor, setAskedFor] = useState<unknown>(null)
  const askButton = useRef<HTMLButtonElement>(null)
  const withdraw = () => {
    flushSync(() => setAskedFor(null))
    takeFocus(askButton.current)
  }
  return {
    isAsking: askedFor === subject,
    button: (
      <button
        ref={askButton}
        type="button"
        className="button quiet danger"
        title={texts.deleteTitle}
        disabled={busy}
        onClick={() => setAskedFor(subject)}
      >
        {ask}
      </button>
    ),
    answers: (
      // With a key of its own, or a button would keep the focus and become another under the person's hand.
      <Fragment key="answers">
        <button type="button" className="button quiet" ref={takeFocus} onClick={withdraw}>
          {keep}
        </button>
        <button type="button" className="button quiet danger" disabled={busy} onClick={onDelete}>
          {texts.deleteYes}
        </button>
      </Fragment>
    ),
  }
}
