import { legacyPatternMatches, legacyPatternText } from './legacy-patterns.ts'
import {
  conditionMatches,
  conditionsText,
  MatchFacts,
  parseRuleConditions,
  type RuleCondition,
  type RuleMatchRow,
  type RuleStage,
} from './rule-conditions.ts'

/** A row of `rules` as it is stored. */
export type RuleRecord = {
  id: number
  rule_name: string
  merchant_pattern: string | null
  description_pattern: string | null
  category_id: number | null
  min_amount: number | null
  max_amount: number | null
  priority: number
  is_active: number
  /** `auto`: learned from the person's filings. */
  source: string
  rename_merchant_to: string | null
  add_tags: string | null
  set_hidden: number
  created_at: string
  conditions: string | null
  normaliser_version: number | null
  sample_raw: string | null
  stage: string
}

/** As much of a rule as is needed to match it. */
export type RuleProbe = Pick<RuleRecord, 'conditions'> & Partial<RuleRecord>

/** What a matching rule does. */
export type RuleAction = {
  categoryId: number | null
  renameTo: string | null
  tags: string[]
  hide: boolean
  ruleId: number
}

/** Whether the rule matches the row: any one of its conditions holds, and the amount lies within its bounds. */
export function ruleMatches(
  rule: RuleProbe,
  row: RuleMatchRow,
  facts = new MatchFacts(row, ruleStage(rule)),
): boolean {
  const size = Math.abs(row.amount)
  // A bound of 0 is a bound.
  if (rule.min_amount != null && size < rule.min_amount) return false
  if (rule.max_amount != null && size > rule.max_amount) return false
  const conditions = parseRuleConditions(rule)
  return conditions
    ? conditions.some((condition) => conditionMatches(condition, facts))
    : legacyPatternMatches(rule, row)
}

/** Whether a rule asks for just these conditions. It can know the merchant by older names besides. */
export function asksFor(rule: Pick<RuleRecord, 'conditions'>, conditions: readonly RuleCondition[]): boolean {
  const own = (parseRuleConditions(rule) ?? []).filter(({ op }) => op !== 'key_one_of')
  return conditionsText(own) === conditionsText(conditions)
}

/** Which of the two stages a rule belongs to. */
export function ruleStage(rule: { stage?: string }): RuleStage {
  return rule.stage === 'rename' ? 'rename' : 'categorise'
}

/** The order in which rules are tried: the person's before the learned, then priority, then the more specific. */
export function compareRules(a: RuleRecord, b: RuleRecord): number {
  return (
    Number(a.source === 'auto') - Number(b.source === 'auto') ||
    b.priority - a.priority ||
    vagueness(a) - vagueness(b) ||
    b.id - a.id
  )
}

function vagueness(rule: RuleRecord): number {
  const ops = parseRuleConditions(rule)?.map(({ op }) => op)
  if (!ops) return 3
  if (ops.includes('key_is') || ops.includes('key_one_of')) return 0
  return ops.includes('key_starts_with_words') ? 1 : 2
}

/** What the rule does to the rows it matches. */
export function ruleAction(rule: RuleRecord): RuleAction {
  return {
    categoryId: rule.category_id,
    renameTo: rule.rename_merchant_to,
    tags: (rule.add_tags ?? '')
      .split(';')
      .map((tag) => tag.trim())
      .filter((tag) => tag !== ''),
    hide: rule.set_hidden === 1,
    ruleId: rule.id,
  }
}

/** The name by which the person knows the rule. */
export function ruleLabel(rule: RuleRecord): string {
  if (parseRuleConditions(rule)) return rule.rule_name
  return legacyPatternText(rule.merchant_pattern ?? rule.description_pattern)
}
