import type { CategoryRecord } from '../../budget/ledger/category-list.ts'
import type { ListedCategory } from '../../payloads/listed-categories.ts'
import { categoryLabel } from '../texts/category-label.ts'
import type { DropdownOption } from './dropdown-options.ts'

/** What a picker asks of a category. */
export type PickableCategory = Pick<CategoryRecord, 'id' | 'name' | 'parentId' | 'color' | 'isArchived'> &
  Partial<Pick<ListedCategory, 'words'>>

type Choice = {
  /** Leaves out the groups that have subcategories. */
  leavesOnly?: boolean
  /** The label of a first option that stands for no category. */
  none?: string
}

/** The options of a category picker, each group's subcategories under its heading. */
export function categoryOptions(
  categories: readonly PickableCategory[],
  { leavesOnly = false, none }: Choice = {},
): DropdownOption[] {
  const options: DropdownOption[] = none === undefined ? [] : [{ value: '', label: none }]
  const live = categories.filter(({ isArchived }) => !isArchived)
  for (const parent of live.filter(({ parentId }) => parentId === null)) {
    const children = live.filter(({ parentId }) => parentId === parent.id)
    const group = categoryLabel(parent.name)
    const offered = leavesOnly && children.length > 0 ? children : [parent, ...children]
    for (const { id, name, color, words = [] } of offered) {
      options.push({
        value: String(id),
        label: categoryLabel(name),
        group,
        color,
        storedName: name,
        storedGroup: parent.name,
        keywords: words,
      })
    }
  }
  return options
}
