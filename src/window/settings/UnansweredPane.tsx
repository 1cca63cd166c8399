/*
 * Shows the logged questions and lets the person clear them. Reading and clearing both go through
 * show, which runs one call and replaces the list with what it returns, so no second read is
 * needed after clearing. If a call fails, the list on screen stays and the error appears under it.
 */
import { useEffect, useEffectEvent, useState } from 'react'
import type { UnansweredList } from '../../state/unanswered-log.ts'
import { ErrorLine } from '../controls/ErrorLine.tsx'
import { mainRpc } from '../main-rpc.ts'
import { pluralize } from '../texts/templates.ts'
import { uiTexts } from '../texts/ui-language.ts'
import { useSingleFlight } from '../use-single-flight.ts'

/** The questions that the chat could not answer. They stay on this machine. */
export function UnansweredPane({ onFeedback }: { onFeedback(): void }) {
  const texts = uiTexts.settings.unanswered
  // Null means not read yet, which differs from empty: the text for no questions waits for a real
  // answer.
  const [list, setList] = useState<UnansweredList | null>(null)
  const { busy, error, run } = useSingleFlight()
  const show = (read: () => Promise<UnansweredList>) => run(async () => setList(await read()))
  // As an effect event it can use the current show without being a dependency, so the effect below
  // reads once at mount and not after every render.
  const readFirst = useEffectEvent(() => show(() => mainRpc.unansweredList()))
  useEffect(() => void readFirst(), [])

  // The count speaks of all items while the list stops at twelve: with 15 questions it says 15 and
  // shows the first 12.
  const items = list?.items ?? []
  return (
    <div className="setting">
      {list && items.length === 0 && <p className="muted">{texts.none}</p>}
      {items.length > 0 && (
        <>
          <p>{pluralize(texts.count, items.length)}</p>
          <ul className="unanswered">
            {items.slice(0, 12).map(({ question, path, count }) => (
              <li key={`${path} ${question}`}>
                {question}
                <small>
                  {' · '}
                  {path === 'model' ? texts.model : texts.clarify}
                  {count > 1 && ` · ${pluralize(texts.times, count)}`}
                </small>
              </li>
            ))}
          </ul>
        </>
      )}
      <p className="muted">{texts.explain}</p>
      <ErrorLine text={error} />
      <p className="links">
        <button
          type="button"
          className="link"
          disabled={busy || items.length === 0}
          onClick={() => show(() => mainRpc.clearUnanswered())}
        >
          {busy && list ? texts.clearing : texts.clear}
        </button>
        <button type="button" className="link" onClick={onFeedback}>
          {texts.sendFeedback}
        </button>
      </p>
    </div>
  )
}
