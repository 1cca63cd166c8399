import type { CategoryRecord } from '../../../budget/ledger/category-list.ts'
import type { TargetFigures } from './target-figures.ts'

/** What can be changed about a category beside the list. */
export type CategoryFields = Pick<CategoryRecord, 'name' | 'color' | 'parentId'> & {
  target: number
  /** Whether unspent money goes on to the next month. */
  carries: boolean
}

export type CategoryEdits = Partial<CategoryFields>

/** The fields as the ledger holds them. Until the month has been read, there is no target. */
export function heldFields(
  { name, color, parentId }: Pick<CategoryRecord, 'name' | 'color' | 'parentId'>,
  figures: TargetFigures | null,
): CategoryFields {
  return { name, color, parentId, target: figures?.base ?? 0, carries: figures?.rolloverEnabled ?? false }
}

/** The edits that differ from what the ledger holds. All other fields go on following it. */
export function openEdits(edits: CategoryEdits, held: CategoryFields): CategoryEdits {
  const names = Object.keys(edits) as (keyof CategoryFields)[]
  return Object.fromEntries(
    names.filter((name) => edits[name] !== held[name]).map((name) => [name, edits[name]]),
  )
}

/** Edits that were saved, as the ledger holds them: names without blanks around them, no carrying without a target. */
export function savedEdits(edits: CategoryEdits, held: CategoryFields): CategoryEdits {
  const { carries, ...saved } = edits
  if (saved.name !== undefined) saved.name = saved.name.trim()
  if ((saved.target ?? held.target) > 0) return carries === undefined ? saved : { ...saved, carries }
  return saved.target === undefined ? saved : { ...saved, target: 0 }
}
