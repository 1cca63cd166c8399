import { leafCategoryId } from '../budget/ledger/category-list.ts'
import { keyStartsWithWords } from '../budget/names/merchant-identity.ts'
import { parseRuleConditions, type RuleCondition, type RuleStage } from './rule-conditions.ts'
import { asksFor, ruleLabel, ruleStage } from './rule-matching.ts'
import { allRulesInOrder } from './rules.ts'

/** An active rule that does something else with rows that the new one would match. */
export type RuleConflict = {
  id: number
  label: string
  source: string
  stage: RuleStage
  categoryId: number | null
  renameTo: string | null
  /** Its conditions are the same, so saving the new rule replaces it in any case. */
  same: boolean
}

/** The active rules of a stage that would match some of the same rows and do something else with them. */
export function findRuleConflicts(
  conditions: readonly RuleCondition[],
  stage: RuleStage,
  action: { categoryId: number | null; renameTo: string | null },
  leaveOut?: number | null,
): RuleConflict[] {
  const categoryId = leafCategoryId(action.categoryId)
  return allRulesInOrder().flatMap((each) => {
    if (each.id === leaveOut || ruleStage(each) !== stage || each.is_active !== 1) return []
    const others = parseRuleConditions(each)
    if (!others || !conditionsOverlap(others, conditions)) return []
    const doesSame =
      stage === 'rename'
        ? (each.rename_merchant_to ?? '') === (action.renameTo ?? '')
        : each.category_id === categoryId
    if (doesSame) return []
    return {
      id: each.id,
      label: ruleLabel(each),
      source: each.source,
      stage,
      categoryId: each.category_id,
      renameTo: each.rename_merchant_to,
      same: asksFor(each, conditions),
    }
  })
}

/** Whether two lists of conditions can hold for one and the same row, as far as they tell. */
function conditionsOverlap(a: readonly RuleCondition[], b: readonly RuleCondition[]): boolean {
  const keysOfB = keyValues(b)
  const sharesKey = keyValues(a).some((x) =>
    keysOfB.some(
      (y) =>
        x.key === y.key ||
        (x.isPrefix && keyStartsWithWords(y.key, x.key)) ||
        (y.isPrefix && keyStartsWithWords(x.key, y.key)),
    ),
  )
  const wordsOfB = new Set(wordRuns(b))
  return sharesKey || wordRuns(a).some((run) => wordsOfB.has(run))
}

function keyValues(conditions: readonly RuleCondition[]): { key: string; isPrefix: boolean }[] {
  return conditions.flatMap(({ op, value }) => {
    if (op === 'key_one_of') return Array.isArray(value) ? value.map((key) => ({ key, isPrefix: false })) : []
    if (op !== 'key_is' && op !== 'key_starts_with_words') return []
    return { key: value, isPrefix: op === 'key_starts_with_words' }
  })
}

function wordRuns(conditions: readonly RuleCondition[]): string[] {
  return conditions.flatMap(({ op, value }) => (op === 'description_contains_words' ? value : []))
}
