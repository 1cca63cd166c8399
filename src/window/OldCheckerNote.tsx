/*
 * Asks the main process whether there is such a file, shows its size with two buttons, and sends
 * back the choice. Nothing is drawn without a file, or once an answer has gone through.
 */
import { useState } from 'react'
import { mainRpc } from './main-rpc.ts'
import { gigabytes } from './texts/gigabytes.ts'
import { fillTemplate } from './texts/templates.ts'
import { uiTexts } from './texts/ui-language.ts'
import { useAnswer } from './use-answer.ts'

/** Offers once to remove the large file that an earlier version left. */
export function OldCheckerNote() {
  const texts = uiTexts.settings.followUps
  const file = useAnswer(() => mainRpc.oldCheckerNote())
  const [outcome, setOutcome] = useState<'done' | 'failed' | null>(null)
  if (!file || outcome === 'done') return null

  async function answer(remove: boolean) {
    // A rejected call counts like a reply of false: the note stays with the failure text, and both
    // buttons can be pressed again.
    setOutcome((await mainRpc.answerOldCheckerNote(remove).catch(() => false)) ? 'done' : 'failed')
  }

  return (
    <p role="status" className="notice amber">
      {outcome === 'failed'
        ? texts.oldRemoveFailed
        : fillTemplate(texts.oldNote, { gb: gigabytes(file.bytes) })}
      <button type="button" className="link" onClick={() => answer(true)}>
        {texts.oldNoteRemove}
      </button>
      <button type="button" className="link" onClick={() => answer(false)}>
        {texts.oldNoteKeep}
      </button>
    </p>
  )
}
