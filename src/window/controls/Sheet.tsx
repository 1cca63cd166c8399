import type { ReactNode } from 'react'
import { Modal } from './Modal.tsx'
import { SheetHead } from './SheetHead.tsx'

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
      <SheetHead title={title} onClose={onClose} />
      <div className="sheetBody">{children}</div>
    </Modal>
  )
}
