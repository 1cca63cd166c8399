import type { ReactNode } from 'react'
import { ErrorLine } from './ErrorLine.tsx'

type Props = {
  /** Why the last attempt to save failed. */
  error: string | null
  /** The words on the button that closes the sheet. */
  cancel: string
  /** The words on the button that submits the form. */
  save: string
  canSave: boolean
  onClose: () => void
  /** What stands before the two buttons. */
  children?: ReactNode
}

/** The end of a sheet's form: why it could not be saved, and the buttons. */
export function SheetFoot({ error, cancel, save, canSave, onClose, children }: Props) {
  return (
    <>
      <ErrorLine text={error} />
      <div className="actions">
        {children}
        <button type="button" className="button" onClick={onClose}>
          {cancel}
        </button>
        <button type="submit" className="button primary" disabled={!canSave}>
          {save}
        </button>
      </div>
    </>
  )
}
