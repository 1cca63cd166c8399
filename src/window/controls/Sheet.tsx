import { type ReactNode, type SyntheticEvent, useRef, useState } from 'react'
import { Modal } from './Modal.tsx'
import { SheetHead } from './SheetHead.tsx'
import { UnsavedQuestion } from './UnsavedQuestion.tsx'

type Props = {
  title: string
  onClose: () => void
  children: ReactNode
  wide?: boolean
  /** Whether what is typed here is written while the sheet stays open, so that it can be left without a question. */
  savesInPlace?: boolean
}

/**
 * A modal sheet: a title, a close button, and what it is for. Escape and a press beside it close it too. None of these
 * drops what was typed without a question; a Cancel button of the sheet's own does.
 */
export function Sheet({ title, onClose, children, wide = false, savesInPlace = false }: Props) {
  /** The fields that something was typed into. One that has gone since, as after a step, has done its work. */
  const typedInto = useRef(new Set<Element>())
  const [isAsking, setAsking] = useState(false)

  const noteTyping = ({ target }: SyntheticEvent) => {
    const isText = target instanceof Element && target.matches(textFields) && !target.closest('[popover]')
    if (isText) typedInto.current.add(target)
  }
  const close = () => {
    const isUnsaved = [...typedInto.current].some((field) => field.isConnected)
    if (isUnsaved && !savesInPlace) setAsking(true)
    else onClose()
  }
  return (
    <Modal title={title} className={wide ? 'wide' : ''} onClose={close}>
      <SheetHead title={title} onClose={close} />
      <div className="sheetBody" onInput={noteTyping}>
        {children}
        {isAsking && <UnsavedQuestion onKeep={() => setAsking(false)} onDrop={onClose} />}
      </div>
    </Modal>
  )
}

const textFields = 'textarea, input:not([type="checkbox"], [type="radio"])'
