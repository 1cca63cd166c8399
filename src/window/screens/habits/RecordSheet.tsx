import type { ReactNode } from 'react'
import { Sheet } from '../../controls/Sheet.tsx'
import { SheetFoot } from '../../controls/SheetFoot.tsx'
import { uiTexts } from '../../texts/ui-language.ts'
import { useSheetForm } from '../../use-sheet-form.ts'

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
  const { busy, error, closeAfter, submit } = useSheetForm(onClose)
  return (
    <Sheet title={title} onClose={onClose}>
      <form onSubmit={submit(onSave)}>
        {children}
        <SheetFoot
          error={error}
          cancel={texts.cancel}
          save={texts.save}
          canSave={!busy && isComplete}
          onClose={onClose}
        >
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
        </SheetFoot>
      </form>
    </Sheet>
  )
}
