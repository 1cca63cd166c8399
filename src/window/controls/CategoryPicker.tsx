import { categoryLabel } from '../texts/category-label.ts'
import { uiTexts } from '../texts/ui-language.ts'
import { categoryOptions, type PickableCategory } from './category-options.ts'
import { Dropdown, type DropdownSize } from './Dropdown.tsx'

type Props = {
  categories: readonly PickableCategory[]
  /** The category's id, or null for none. */
  value: number | null | undefined
  onChange: (value: number | null) => void
  /** Offers "uncategorised" as the first choice; it does unless told otherwise. */
  allowNone?: boolean
  size?: DropdownSize
  placeholder?: string
  leavesOnly?: boolean
}

/** The list box of categories. */
export function CategoryPicker({
  categories,
  value,
  onChange,
  allowNone = true,
  size = 'lg',
  placeholder,
  leavesOnly,
}: Props) {
  const { uncategorised, categoryAria, chooseCategory } = uiTexts.analysis.bits
  // An archived category is not offered, but may be the one that is set.
  const current = categories.find(({ id }) => id === value)
  return (
    <Dropdown
      value={String(value ?? '')}
      options={categoryOptions(categories, { leavesOnly, none: allowNone ? uncategorised : undefined })}
      onChange={(picked) => onChange(picked === '' ? null : Number(picked))}
      ariaLabel={categoryAria}
      placeholder={current ? categoryLabel(current.name) : (placeholder ?? chooseCategory)}
      size={size}
    />
  )
}
