/** Says why something failed, and reads it out; nothing while there is no text. */
export function ErrorLine({ text }: { text: string | null }) {
  if (text === null) return null
  return (
    <p role="alert" className="notice neg">
      {text}
    </p>
  )
}
