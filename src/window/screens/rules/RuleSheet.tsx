import type { CategoryRecord } from '../../../budget/ledger/category-list.ts'
import { AddRuleSheet } from './AddRuleSheet.tsx'
import { EditRuleSheet } from './EditRuleSheet.tsx'

type Props = {
  categories: readonly CategoryRecord[]
  /** The rule to edit; a new one without it. */
  ruleId?: number | null
  /** Told to how many past transactions the rule was applied once it is saved. */
  onSaved?(applied: number): void
  onClose(): void
}

/** The sheet of a rule: a new one, or one that is there. */
export function RuleSheet({ ruleId, onSaved = () => {}, ...props }: Props) {
  if (ruleId == null) return <AddRuleSheet {...props} onSaved={onSaved} />
  return <EditRuleSheet {...props} ruleId={ruleId} onSaved={onSaved} />
}
