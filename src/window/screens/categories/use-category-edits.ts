import { useState } from 'react'
import type { CategoryRecord } from '../../../budget/ledger/category-list.ts'
import { type CategoryEdits, heldFields, openEdits } from './category-edits.ts'
import type { TargetFigures } from './target-figures.ts'

/** Changes the edits of the category they were made for, and of no other. */
export type ChangeEdits = (change: (now: CategoryEdits) => CategoryEdits) => void

/**
 * What was typed about the selected category and is not saved. It outlives the panel, which moves when the window
 * becomes narrow and goes while the rules show.
 */
export function useCategoryEdits(category: CategoryRecord | undefined, figures: TargetFigures | null) {
  const id = category?.id
  const [typed, setTyped] = useState<{ id?: number; edits: CategoryEdits }>({ edits: {} })
  const edits = category && typed.id === id ? openEdits(typed.edits, heldFields(category, figures)) : {}
  // Another category begins afresh, and a field that the ledger holds by now follows it again.
  if (typed.id !== id || Object.keys(edits).length < Object.keys(typed.edits).length) setTyped({ id, edits })

  const changeEdits: ChangeEdits = (change) =>
    setTyped((now) => (now.id === id ? { id, edits: change(now.edits) } : now))
  return { edits, changeEdits }
}
