import { Check } from 'lucide-react'

/** The box that ticks a row. By keyboard the row itself is ticked, so the box is left out of the tab order. */
export function RowCheckbox({ on, onToggle, label }: { on: boolean; onToggle(): void; label: string }) {
  return (
    <span className="check">
      <input type="checkbox" tabIndex={-1} aria-label={label} checked={on} onChange={onToggle} />
      <Check className="icon" />
    </span>
  )
}
