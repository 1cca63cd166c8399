import { Info } from 'lucide-react'

/** A mark beside a figure that says why it is what it is, under the pointer or with the focus. */
export function Explained({ text }: { text: string }) {
  return (
    <button type="button" className="explained" aria-label={text}>
      <Info className="icon" />
      <span className="tip" aria-hidden="true">
        {text}
      </span>
    </button>
  )
}
