import { useState } from 'react'
import { uiTexts } from '../texts/ui-language.ts'
import { bringIntoView } from './bring-into-view.ts'
import { useLayer } from './open-layers.ts'
import { takeFocus } from './take-focus.ts'

/** Asks whether to drop what was typed into a sheet. Escape goes on writing, where that was left. */
export function UnsavedQuestion({ onKeep, onDrop }: { onKeep: () => void; onDrop: () => void }) {
  const texts = uiTexts.common.unsaved
  const [field] = useState(() => document.activeElement)
  const keep = () => {
    onKeep()
    if (field instanceof HTMLElement) field.focus()
  }
  useLayer(keep)
  return (
    <div ref={bringIntoView} role="alert" className="notice amber">
      {texts.question}{' '}
      <button ref={takeFocus} type="button" className="link" onClick={keep}>
        {texts.keep}
      </button>{' '}
      <button type="button" className="link" onClick={onDrop}>
        {texts.drop}
      </button>
    </div>
  )
}
