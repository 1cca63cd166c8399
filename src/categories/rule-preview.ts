/*
 * Works out what a rule request would do to the ledger as it stands, and writes nothing. The
 * request is first drafted into conditions; these, with the amount bounds and the stage, are held
 * against one reading of the visible rows. The same rows then serve to count a wider rule on the
 * start of the merchant's name, so both counts can be compared. Conflicts come from the active
 * rules, not from the rows.
 */
import { leafCategoryId } from '../budget/ledger/category-list.ts'
import { matchedRows, type RuleRow, readRuleRow, readRuleRows } from './row-merchant.ts'
import { filedElsewhere } from './rule-applying.ts'
import { conditionsText, type RuleStage } from './rule-conditions.ts'
import { findRuleConflicts, type RuleConflict } from './rule-conflicts.ts'
import {
  draftRuleConditions,
  merchantStart,
  type RuleDraft,
  type RuleRequest,
  titleCaseWords,
} from './rule-draft.ts'
import { type RuleProbe, ruleStage } from './rule-matching.ts'
import { rule } from './rules.ts'

export type RulePreviewResult = {
  matches: number
  /** How many of them the person filed elsewhere. */
  other: number
  conflicts: RuleConflict[]
  /** A rule on the start of the merchant's name, where it would match more rows. */
  general: { prefix: string; label: string; matches: number } | null
  label: string
}

/** What a rule would do before it is saved. A request that is not complete yet gives an empty preview. */
export function previewRule(request: RuleRequest): RulePreviewResult {
  const draft = tryDraft(request)
  if (!draft?.conditions.length) return { matches: 0, other: 0, conflicts: [], general: null, label: '' }

  const categoryId = leafCategoryId(request.categoryId ?? null)
  const renameTo = request.renameMerchantTo?.trim() ?? ''
  const stage = previewStage(request, categoryId, renameTo)
  // The stage goes along because it decides under which names a renamed merchant is matched. A
  // bound of 0 still counts; only null leaves that side open.
  const bounds = { min_amount: request.minAmount ?? null, max_amount: request.maxAmount ?? null, stage }
  const rows = readRuleRows()
  const matched = matchedRows({ conditions: conditionsText(draft.conditions), ...bounds }, rows)

  // The parts of a split keep their categories, whatever is chosen for the others.
  const others = matched.filter(
    (row) => row.parent_transaction_id === null && filedElsewhere(row, categoryId),
  )
  const conflicts = findRuleConflicts(draft.conditions, stage, { categoryId, renameTo }, request.ruleId)
  // A filing rule can carry a new name too, and the search above compared categories only.
  if (stage === 'categorise' && request.ruleId == null && renameTo !== '') {
    conflicts.push(...findRuleConflicts(draft.conditions, 'rename', { categoryId: null, renameTo }))
  }
  return {
    matches: matched.length,
    other: stage === 'categorise' ? others.length : 0,
    conflicts,
    general: widerRule(request, bounds, rows, matched.length),
    label: draft.label,
  }
}

function tryDraft(request: RuleRequest): RuleDraft | null {
  try {
    return draftRuleConditions(request)
  } catch {
    // A refusal, as for a name without letter or digit or a rule that is gone, ends here as an
    // empty preview.
    return null
  }
}

function previewStage(request: RuleRequest, categoryId: number | null, renameTo: string): RuleStage {
  // The rule exists here: drafting fails for a missing one, and the preview then returns before
  // this call.
  if (request.ruleId != null) return ruleStage(rule(request.ruleId)!)
  return categoryId === null && !request.setHidden && renameTo !== '' ? 'rename' : 'categorise'
}

function widerRule(
  request: RuleRequest,
  bounds: Omit<RuleProbe, 'conditions'>,
  rows: readonly RuleRow[],
  narrowMatches: number,
): RulePreviewResult['general'] {
  if (request.ruleId != null || request.fromTransaction == null || request.general) return null
  const row = readRuleRow(request.fromTransaction)
  const prefix = row && merchantStart(row)
  if (!prefix) return null
  const conditions = conditionsText([{ op: 'key_starts_with_words', value: prefix }])
  const matches = matchedRows({ conditions, ...bounds }, rows).length
  // With 12 narrow matches, 12 wide ones give null and 15 are offered.
  return matches > narrowMatches ? { prefix, label: titleCaseWords(prefix), matches } : null
}
