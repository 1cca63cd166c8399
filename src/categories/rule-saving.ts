import { refusal } from '../bridge/told-error.ts'
import { leafCategoryId } from '../budget/ledger/category-list.ts'
import { inLedgerTransaction, ledgerDb } from '../budget/ledger/ledger-file.ts'
import { writeAndPair } from '../budget/ledger/paired-write.ts'
import { NORMALISER_VERSION } from '../budget/names/merchant-key.ts'
import { applyRuleToPast } from './rule-applying.ts'
import { conditionsText, parseRuleConditions, type RuleStage } from './rule-conditions.ts'
import { findRuleConflicts, type RuleConflict } from './rule-conflicts.ts'
import { draftRuleConditions, type RuleDraft, type RuleRequest } from './rule-draft.ts'
import { asksFor, type RuleRecord, ruleStage } from './rule-matching.ts'
import { allRulesInOrder, removeRules, rule } from './rules.ts'

/** A saved rule, with the rule that renames when both were written. */
type SavedRule = RuleRecord & { renameRule?: RuleRecord }

/** Saves what a request describes, one rule for each stage, and applies it to the rows that are there. */
export function createRule(request: RuleRequest): { rule: SavedRule; applied: number } {
  const draft = draftRuleConditions(request)
  if (draft.conditions.length === 0) {
    throw refusal(
      'A rule needs a merchant or a description to match. An amount-only rule would match everything.',
      'ルールには、店名か明細の表記が必要です。金額だけでは、すべての明細が当てはまってしまいます。',
    )
  }
  const stages = wantedStages(request)
  if (stages.length === 0) {
    throw refusal(
      'A rule needs a category, a new name or a hide to do something.',
      'カテゴリか新しい表示名を決めるか、「隠す」を選んでください。',
    )
  }

  return writeAndPair(() => {
    const [first, second] = stages.map((stage) => writeRule(request, stage, draft))
    let applied = 0
    if (request.applyRetroactive !== false) {
      const counts = [first, second]
        .filter((each) => !!each)
        .map((each) => applyRuleToPast(each, applyTo(request)))
      applied = Math.max(...counts)
    }
    return { rule: second ? { ...second, renameRule: first } : first, applied }
  })
}

function wantedStages(request: RuleRequest): RuleStage[] {
  const files = request.categoryId != null || request.setHidden === true || !!request.addTags?.length
  const stages: RuleStage[] = request.renameMerchantTo?.trim() ? ['rename'] : []
  return files ? [...stages, 'categorise'] : stages
}

function applyTo(request: Pick<RuleRequest, 'applyTo'>): 'all' | 'keep' {
  return request.applyTo === 'keep' ? 'keep' : 'all'
}

function writeRule(request: RuleRequest, stage: RuleStage, draft: RuleDraft): RuleRecord {
  const action = {
    categoryId: request.categoryId ?? null,
    renameTo: request.renameMerchantTo?.trim() || null,
  }
  // A rule with the same conditions is replaced below, whatever was chosen.
  const conflicts = findRuleConflicts(draft.conditions, stage, action).filter(({ same }) => !same)
  let priority = request.priority ?? 100
  if (request.onConflict === 'replace') removeRules(conflicts.map(({ id }) => id))
  else priority = Math.max(priority, priorityAbove(conflicts))
  return insertRule(request, stage, draft, priority)
}

/** The priority that ranks a rule above these; nothing to rank above asks for none. */
function priorityAbove(conflicts: readonly RuleConflict[]): number {
  return Math.max(...conflicts.map(({ id }) => rule(id)!.priority + 1))
}

function insertRule(request: RuleRequest, stage: RuleStage, draft: RuleDraft, priority: number): RuleRecord {
  const files = stage === 'categorise'
  const conditions = conditionsText(draft.conditions)
  const same = allRulesInOrder().filter(
    (each) => ruleStage(each) === stage && asksFor(each, draft.conditions),
  )
  removeRules(same.map(({ id }) => id))
  const { lastInsertRowid } = ledgerDb()
    .prepare(
      `INSERT INTO rules (rule_name, category_id, min_amount, max_amount, priority, is_active, source,
         rename_merchant_to, add_tags, set_hidden, conditions, normaliser_version, sample_raw, stage)
       VALUES (@label, @categoryId, @minAmount, @maxAmount, @priority, 1, @source,
         @renameTo, @tags, @hide, @conditions, @version, @sample, @stage)`,
    )
    .run({
      label: draft.label,
      sample: draft.sample,
      conditions,
      stage,
      priority,
      version: NORMALISER_VERSION,
      source: request.source ?? 'manual',
      minAmount: request.minAmount ?? null,
      maxAmount: request.maxAmount ?? null,
      categoryId: files ? leafCategoryId(request.categoryId ?? null) : null,
      tags: files && request.addTags?.length ? request.addTags.join('; ') : null,
      hide: files && request.setHidden ? 1 : 0,
      renameTo: files ? null : request.renameMerchantTo!.trim(),
    })
  return ledgerDb().prepare('SELECT * FROM rules WHERE id = ?').get(lastInsertRowid) as RuleRecord
}

/** What an edit may change of a rule. A field that is there without a value is cleared. */
export type RuleChanges = {
  categoryId?: number | null
  isActive?: boolean
  priority?: number
  renameMerchantTo?: string | null
  setHidden?: boolean
  minAmount?: number | null
  maxAmount?: number | null
} & Pick<RuleRequest, 'applyRetroactive' | 'applyTo' | 'onConflict'>

const changeColumns = {
  categoryId: 'category_id',
  isActive: 'is_active',
  priority: 'priority',
  renameMerchantTo: 'rename_merchant_to',
  setHidden: 'set_hidden',
  minAmount: 'min_amount',
  maxAmount: 'max_amount',
} as const

/** Changes a rule and gives it as it is then, or null when it is gone, with the number of rows it changed. */
export function updateRule(
  id: number,
  changes: RuleChanges,
): { rule: ReturnType<typeof rule>; applied: number } {
  return writeAndPair(() => {
    writeChanges(id, changes)
    if (changes.onConflict) resolveRuleConflicts(id, changes.onConflict)
    const changed = rule(id)
    const applied = changed && changes.applyRetroactive ? applyRuleToPast(changed, applyTo(changes)) : 0
    return { rule: changed, applied }
  })
}

function writeChanges(id: number, changes: RuleChanges): void {
  const fields = Object.keys(changeColumns) as (keyof typeof changeColumns)[]
  const given = fields.filter((field) => Object.hasOwn(changes, field))
  if (given.length === 0) return
  const values = given.map((field) => {
    const value = field === 'categoryId' ? leafCategoryId(changes.categoryId ?? null) : changes[field]
    return typeof value === 'boolean' ? Number(value) : (value ?? null)
  })
  // The column names are our own list's.
  const assignments = given.map((field) => `${changeColumns[field]} = ?`).join(', ')
  ledgerDb()
    .prepare(`UPDATE rules SET ${assignments} WHERE id = ?`)
    .run(...values, id)
}

/** Removes the rules that contradict this one, or ranks it above them, and gives how many there were. */
function resolveRuleConflicts(id: number, mode: string): number {
  const settled = rule(id)
  const conditions = settled && parseRuleConditions(settled)
  if (!conditions) return 0
  const action = { categoryId: settled.category_id, renameTo: settled.rename_merchant_to }
  const conflicts = findRuleConflicts(conditions, ruleStage(settled), action, id)
  if (conflicts.length === 0) return 0
  if (mode === 'replace') {
    removeRules(conflicts.map((conflict) => conflict.id))
    return conflicts.length
  }
  // Learned rules come after all others whatever their priority, so a learned one becomes the person's own here.
  const becomesManual = settled.source === 'auto' && conflicts.some(({ source }) => source !== 'auto')
  ledgerDb()
    .prepare('UPDATE rules SET priority = max(priority, ?), source = ? WHERE id = ?')
    .run(priorityAbove(conflicts), becomesManual ? 'manual' : settled.source, id)
  return conflicts.length
}

/** Deletes a rule. The rows it filed keep what it gave them. */
export function deleteRule(id: number): void {
  inLedgerTransaction(() => removeRules([id]))
}
