import type { LucideIcon } from 'lucide-react'
import type { ComponentProps } from 'react'

type Props = ComponentProps<'button'> & {
  icon: LucideIcon
  /** Its name for a screen reader. */
  label: string
}

/** A button that shows an icon and no words. */
export function IconButton({ icon: Icon, label, className = '', ...rest }: Props) {
  return (
    <button {...rest} type="button" className={`iconButton ${className}`} aria-label={label}>
      <Icon className="icon" />
    </button>
  )
}
