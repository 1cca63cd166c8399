import { leafCategoryId } from '../budget/ledger/category-list.ts'
import { keyStartsWithWords } from '../budget/names/merchant-identity.ts'
import { type RuleRow, readRuleRow, readRuleRows } from './row-merchant.ts'
import {
  conditionsText,
  parseRuleConditions,
  type RuleCondition,
  type RuleStage,
  ruleMatchRow,
} from './rule-conditions.ts'
import {
  draftRuleConditions,
  merchantStart,
  type RuleDraft,
  type RuleRequest,
  titleCaseWords,
} from './rule-draft.ts'
import { type RuleProbe, ruleLabel, ruleMatches, ruleStage } from './rule-matching.ts'
import { allRulesInOrder, rule } from './rules.ts'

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
  const bounds = { min_amount: request.minAmount ?? null, max_amount: request.maxAmount ?? null, stage }
  const rows = readRuleRows()
  const matched = matchedRows({ conditions: conditionsText(draft.conditions), ...bounds }, rows)

  // The parts of a split keep their categories, whatever is chosen for the others.
  const whole = matched.filter((row) => row.parent_transaction_id === null)
  const conflicts = findRuleConflicts(draft.conditions, stage, { categoryId, renameTo }, request.ruleId)
  if (stage === 'categorise' && request.ruleId == null && renameTo !== '') {
    conflicts.push(...findRuleConflicts(draft.conditions, 'rename', { categoryId: null, renameTo }))
  }
  return {
    matches: matched.length,
    other: stage === 'categorise' ? whole.filter((row) => filedElsewhere(row, categoryId)).length : 0,
    conflicts,
    general: widerRule(request, bounds, rows, matched.length),
    label: draft.label,
  }
}

function tryDraft(request: RuleRequest): RuleDraft | null {
  try {
    return draftRuleConditions(request)
  } catch {
    return null
  }
}

function previewStage(request: RuleRequest, categoryId: number | null, renameTo: string): RuleStage {
  if (request.ruleId != null) return ruleStage(rule(request.ruleId)!)
  return categoryId === null && !request.setHidden && renameTo !== '' ? 'rename' : 'categorise'
}

function matchedRows(probe: RuleProbe, rows: readonly RuleRow[]): RuleRow[] {
  return rows.filter((row) => ruleMatches(probe, ruleMatchRow(row)))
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
  return matches > narrowMatches ? { prefix, label: titleCaseWords(prefix), matches } : null
}

/** Whether the person filed the row under another category than this one. */
export function filedElsewhere(
  row: Pick<RuleRow, 'needs_review' | 'category_id'>,
  categoryId: number | null,
): boolean {
  return (
    categoryId !== null &&
    row.needs_review === 0 &&
    row.category_id !== null &&
    row.category_id !== categoryId
  )
}

/** The active rules of a stage that would match some of the same rows and do something else with them. */
export function findRuleConflicts(
  conditions: readonly RuleCondition[],
  stage: RuleStage,
  action: { categoryId: number | null; renameTo: string | null },
  leaveOut?: number | null,
): RuleConflict[] {
  const text = conditionsText(conditions)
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
      same: each.conditions === text,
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
