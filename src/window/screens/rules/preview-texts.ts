import type { CategoryRecord } from '../../../budget/ledger/category-list.ts'
import type { RuleConflict } from '../../../categories/rule-conflicts.ts'
import type { RulePreviewResult } from '../../../categories/rule-preview.ts'
import { categoryLabel } from '../../texts/category-label.ts'
import { countText } from '../../texts/count-text.ts'
import { fillTemplate, joinSentences } from '../../texts/templates.ts'
import { uiTexts } from '../../texts/ui-language.ts'

/** How many past transactions a rule matches, and how many of them the person filed elsewhere. */
export function matchText({ matches, other }: Pick<RulePreviewResult, 'matches' | 'other'>): string {
  const texts = uiTexts.categories.rulePreview
  if (matches === 0) return texts.noMatch
  return joinSentences(countText(texts.matches, matches), other > 0 && countText(texts.other, other))
}

/** What other rules do with the same merchants. There is at least one. */
export function conflictText(
  conflicts: readonly RuleConflict[],
  categories: readonly Pick<CategoryRecord, 'id' | 'name'>[],
): string {
  const texts = uiTexts.categories.rulePreview
  const [{ label: name, stage, renameTo, categoryId }] = conflicts
  if (conflicts.length === 1 && stage === 'rename') {
    return fillTemplate(texts.conflictRename, { name, to: renameTo ?? '' })
  }
  const category = categories.find(({ id }) => id === categoryId)
  if (conflicts.length === 1 && category) {
    return fillTemplate(texts.conflictCategory, { name, category: categoryLabel(category.name) })
  }
  // A single rule that only hides comes here too: it puts nothing anywhere.
  return countText(texts.conflictMany, conflicts.length, { names: conflictNames(conflicts) })
}

export function conflictNames(conflicts: readonly RuleConflict[]): string {
  return conflicts.map(({ label }) => label).join(uiTexts.common.comma)
}
