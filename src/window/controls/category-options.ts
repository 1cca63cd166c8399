import type { CategoryRecord } from '../../budget/ledger/category-list.ts'
import { categoryLabel } from '../texts/category-label.ts'
import type { DropdownOption } from './dropdown-options.ts'

/** What a picker asks of a category. */
export type PickableCategory = Pick<CategoryRecord, 'id' | 'name' | 'parentId' | 'color' | 'isArchived'>

type Choice = {
  /** Leaves out the groups that have subcategories. */
  leavesOnly?: boolean
  /** The label of a first option that stands for no category. */
  none?: string
}

/**
 * The options of a category picker, each group's subcategories under its heading. The stored English names are
 * keywords, so that they find a category in every language.
 */
export function categoryOptions(
  categories: readonly PickableCategory[],
  { leavesOnly = false, none }: Choice = {},
): DropdownOption[] {
  const options: DropdownOption[] = none === undefined ? [] : [{ value: '', label: none }]
  const live = categories.filter(({ isArchived }) => !isArchived)
  for (const parent of live.filter(({ parentId }) => parentId === null)) {
    const children = live.filter(({ parentId }) => parentId === parent.id)
    const group = categoryLabel(parent.name)
    const optionOf = ({ id, name, color }: PickableCategory, keywords: string) =>
      options.push({ value: String(id), label: categoryLabel(name), group, color, keywords })
    if (!leavesOnly || children.length === 0) optionOf(parent, parent.name)
    for (const child of children) optionOf(child, `${child.name} ${parent.name}`)
  }
  return options
}
