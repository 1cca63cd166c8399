import type { MouseEvent, ReactNode } from 'react'

type Props = {
  label: ReactNode
  hint?: ReactNode
  children: ReactNode
}

/** A control with its caption over it and a hint under it. A press on the caption leads to the control. */
export function LabelledField({ label, hint, children }: Props) {
  return (
    // biome-ignore lint/a11y/noLabelWithoutControl: its control comes as children.
    // biome-ignore lint/a11y/useKeyWithClickEvents: by keyboard one is at the control already.
    <label className="labelled" onClick={focusButton}>
      <span>{label}</span>
      {children}
      {hint && <small>{hint}</small>}
    </label>
  )
}

/** By itself a label presses its button, which would open a list box. */
function focusButton(event: MouseEvent<HTMLLabelElement>) {
  const { control } = event.currentTarget
  if (!(control instanceof HTMLButtonElement) || control.contains(event.target as Node)) return
  event.preventDefault()
  control.focus()
}
