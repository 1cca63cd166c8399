import { ledgerDb } from '../budget/ledger/ledger-file.ts'
import { likelyRules } from './likely-rules.ts'
import { MatchFacts, parseRuleConditions, type RuleMatchRow, type RuleStage } from './rule-conditions.ts'
import {
  compareRules,
  type RuleAction,
  type RuleRecord,
  ruleAction,
  ruleLabel,
  ruleMatches,
  ruleStage,
} from './rule-matching.ts'

/** What the rules make of a row. */
type RuleOutcome = {
  rename: RuleAction | null
  category: RuleAction | null
  /** The new name, else the merchant that the row came with. */
  merchant: string | null
}

/**
 * Runs a row through the rules: first those that rename, then those that file, which see the new name as well. Whoever
 * has many rows reads the rules once and hands them on.
 */
export function applyRules(
  row: RuleMatchRow,
  rules: readonly RuleRecord[] = activeRulesInOrder(),
): RuleOutcome {
  const rename = firstMatchingRule(row, rules, 'rename')
  const merchant = rename?.renameTo || row.merchant
  const merchantRaw = row.merchant_raw === undefined ? row.merchant : row.merchant_raw
  const renamed = rename ? { ...row, merchant, merchant_raw: merchantRaw } : row
  const category = firstMatchingRule(renamed, rules)
  // Rules of older versions renamed and filed at once.
  return { rename, category, merchant: rename?.renameTo || category?.renameTo || merchant }
}

/** What the first rule of a stage that matches the row does, or null. */
export function firstMatchingRule(
  row: RuleMatchRow,
  rules: readonly RuleRecord[] = activeRulesInOrder(),
  stage: RuleStage = 'categorise',
): RuleAction | null {
  const facts = new MatchFacts(row, stage)
  const first = likelyRules(row, rules, stage).find((rule) => ruleMatches(rule, row, facts))
  return first ? ruleAction(first) : null
}

/** The rules of a stage that match the row, in the order of their list. */
export function matchingRules(
  row: RuleMatchRow,
  rules: readonly RuleRecord[],
  stage: RuleStage,
): RuleRecord[] {
  const facts = new MatchFacts(row, stage)
  return likelyRules(row, rules, stage).filter((rule) => ruleMatches(rule, row, facts))
}

/** Every rule, in the order in which they are tried. */
export function allRulesInOrder(): RuleRecord[] {
  return (ledgerDb().prepare('SELECT * FROM rules').all() as RuleRecord[]).sort(compareRules)
}

/** The rules that are switched on, in the order in which they are tried. */
export function activeRulesInOrder(): RuleRecord[] {
  return allRulesInOrder().filter((rule) => rule.is_active === 1)
}

/** Every rule as the list shows it. */
export function rules(): (RuleRecord & { label: string; legacy: boolean; stage: RuleStage })[] {
  return allRulesInOrder().map((each) => ({
    ...each,
    label: ruleLabel(each),
    legacy: !each.conditions,
    stage: ruleStage(each),
  }))
}

/** One rule as its sheet shows it, or null when it is gone. */
export function rule(id: number): (RuleRecord & { label: string; legacy: boolean }) | null {
  const found = ledgerDb().prepare('SELECT * FROM rules WHERE id = ?').get(id) as RuleRecord | undefined
  return found ? { ...found, label: ruleLabel(found), legacy: !parseRuleConditions(found) } : null
}

/** Takes rules out of the ledger. Their rows name them no longer, since the id goes to the next rule that is written. */
export function removeRules(ids: readonly number[]): void {
  if (ids.length === 0) return
  const removed = '(SELECT value FROM json_each(?))'
  for (const statement of [
    `UPDATE transactions SET rule_id = NULL WHERE rule_id IN ${removed}`,
    `UPDATE transactions SET rename_rule_id = NULL WHERE rename_rule_id IN ${removed}`,
    `DELETE FROM rules WHERE id IN ${removed}`,
  ]) {
    ledgerDb().prepare(statement).run(JSON.stringify(ids))
  }
}
