import { Check } from 'lucide-react'
import { type ReactNode, useId } from 'react'

type Props = {
  label: string
  checked: boolean
  onChange: (checked: boolean) => void
  disabled?: boolean
  /** What it does, in small print under the caption. */
  children?: ReactNode
}

/** A box to tick, with its caption. A press on the caption ticks it too. */
export function Checkbox({ label, checked, onChange, disabled, children }: Props) {
  const hint = useId()
  return (
    <label className="choice">
      <span className="check">
        <input
          type="checkbox"
          checked={checked}
          disabled={disabled}
          // Without it the small print would be part of the name.
          aria-label={label}
          aria-describedby={children ? hint : undefined}
          onChange={(event) => onChange(event.target.checked)}
        />
        <Check className="icon" />
      </span>
      <span>
        {label}
        {children && <small id={hint}>{children}</small>}
      </span>
    </label>
  )
}
