import type { ReactNode } from 'react'
import { uiTexts } from '../texts/ui-language.ts'
import { Modal } from './Modal.tsx'

type Props = {
  title: string
  onClose: () => void
  children: ReactNode
  wide?: boolean
}

/** A modal sheet: a title, a close button, and what it is for. Escape and a press beside it close it too. */
export function Sheet({ title, onClose, children, wide = false }: Props) {
  return (
    <Modal title={title} className={wide ? 'wide' : ''} onClose={onClose}>
      <div className="sectionHead">
        <h3>{title}</h3>
        <button type="button" className="button quiet" onClick={onClose}>
          {uiTexts.analysis.bits.close}
        </button>
      </div>
      <div className="sheetBody">{children}</div>
    </Modal>
  )
}
