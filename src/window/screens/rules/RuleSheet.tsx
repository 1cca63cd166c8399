import type { CategoryRecord } from '../../../budget/ledger/category-list.ts'
import { AddRuleSheet } from './AddRuleSheet.tsx'
import { EditRuleSheet } from './EditRuleSheet.tsx'

type Props = {
  categories: readonly CategoryRecord[]
  /** The rule to edit; a new one without it. */
  ruleId?: number | null
  onClose(): void
}

/** The sheet of a rule: a new one, or one that is there. */
export function RuleSheet({ categories, ruleId, onClose }: Props) {
  if (ruleId == null) return <AddRuleSheet categories={categories} onClose={onClose} />
  return <EditRuleSheet categories={categories} ruleId={ruleId} onClose={onClose} />
}
