import { Check } from 'lucide-react'

/** A line with a tick before it. */
export function CheckedLine({ children }: { children: string }) {
  return (
    <p className="checkedLine">
      <Check className="icon pos" aria-hidden />
      {children}
    </p>
  )
}
