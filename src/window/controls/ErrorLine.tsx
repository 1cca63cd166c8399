import { bringIntoView } from './bring-into-view.ts'

/** Says why something failed, and reads it out; nothing while there is no text. */
export function ErrorLine({ text }: { text: string | null }) {
  if (text === null) return null
  return (
    // In a long sheet, what was pressed can be far away.
    <p ref={bringIntoView} role="alert" className="notice neg">
      {text}
    </p>
  )
}
