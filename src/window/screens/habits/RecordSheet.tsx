import type { FormEvent, ReactNode } from 'react'
import { ErrorLine } from '../../controls/ErrorLine.tsx'
import { Sheet } from '../../controls/Sheet.tsx'
import { uiTexts } from '../../texts/ui-language.ts'
import { useSingleFlight } from '../../use-single-flight.ts'

type Props = {
  title: string
  /** Whether there is enough to save. */
  isComplete: boolean
  onSave(): Promise<unknown>
  /** The button that takes the record away, where there is one. */
  removal?: { label: string; onRemove(): Promise<unknown> }
  onClose(): void
  /** The fields. */
  children: ReactNode
}

/** A sheet for one record. It closes once the record is written, and else says why and keeps what was typed. */
export function RecordSheet({ title, isComplete, onSave, removal, onClose, children }: Props) {
  const texts = uiTexts.habits
  const { busy, error, run } = useSingleFlight()
  async function closeAfter(action: () => Promise<unknown>) {
    if (await run(action)) onClose()
  }
  const submit = (event: FormEvent) => {
    event.preventDefault()
    closeAfter(onSave)
  }
  return (
    <Sheet title={title} onClose={onClose}>
      <form onSubmit={submit}>
        {children}
        <ErrorLine text={error} />
        <div className="actions">
          {removal && (
            <button
              type="button"
              className="button quiet danger removal"
              disabled={busy}
              onClick={() => closeAfter(removal.onRemove)}
            >
              {removal.label}
            </button>
          )}
          <button type="button" className="button" onClick={onClose}>
            {texts.cancel}
          </button>
          <button type="submit" className="button primary" disabled={busy || !isComplete}>
            {texts.save}
          </button>
        </div>
      </form>
    </Sheet>
  )
}
