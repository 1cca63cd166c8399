import { ledgerDb } from '../budget/ledger/ledger-file.ts'
import { parseRuleConditions, type RuleMatchRow, type RuleStage } from './rule-conditions.ts'
import {
  compareRules,
  lazyFacts,
  type RuleAction,
  type RuleRecord,
  ruleAction,
  ruleLabel,
  ruleMatches,
  ruleStage,
} from './rule-matching.ts'

/** What the rules make of a row. */
export type RuleOutcome = {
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
  const merchant = rename?.renameTo ?? row.merchant
  const raw = row.merchant_raw === undefined ? row.merchant : row.merchant_raw
  const renamed = rename ? { ...row, merchant, merchant_raw: raw } : row
  return { rename, category: firstMatchingRule(renamed, rules, 'categorise'), merchant }
}

/** What the first rule of this stage that matches the row does, or null. */
export function firstMatchingRule(
  row: RuleMatchRow,
  rules: readonly RuleRecord[] = activeRulesInOrder(),
  stage: RuleStage = 'categorise',
): RuleAction | null {
  const { anywhere, byFirstWord } = rulesOfStage(rules, stage)
  if (anywhere.length === 0 && byFirstWord.size === 0) return null

  const facts = lazyFacts(row, stage)
  const places = new Set(anywhere)
  if (byFirstWord.size > 0) {
    for (const key of facts().keys)
      for (const place of byFirstWord.get(firstWord(key)) ?? []) places.add(place)
  }
  for (const place of [...places].sort((a, b) => a - b)) {
    if (ruleMatches(rules[place], row, facts)) return ruleAction(rules[place])
  }
  return null
}

/** The places of a stage's rules in their list: those that ask for a merchant under the first word of its key. */
type StagePlaces = { anywhere: number[]; byFirstWord: Map<string, number[]> }

const placesByRules = new WeakMap<readonly RuleRecord[], Partial<Record<RuleStage, StagePlaces>>>()

// An import holds each of its rows against hundreds of learned rules, and nearly all of them name another merchant.
function rulesOfStage(rules: readonly RuleRecord[], stage: RuleStage): StagePlaces {
  const known = placesByRules.get(rules) ?? {}
  placesByRules.set(rules, known)
  known[stage] ??= sortOutRules(rules, stage)
  return known[stage]
}

function sortOutRules(rules: readonly RuleRecord[], stage: RuleStage): StagePlaces {
  const places: StagePlaces = { anywhere: [], byFirstWord: new Map() }
  for (const [place, rule] of rules.entries()) {
    if (ruleStage(rule) !== stage) continue
    const keys = wantedKeys(rule)
    if (!keys) places.anywhere.push(place)
    for (const key of keys ?? []) {
      const word = firstWord(key)
      const same = places.byFirstWord.get(word)
      if (same) same.push(place)
      else places.byFirstWord.set(word, [place])
    }
  }
  return places
}

/** The merchant keys that a rule asks for, or null when it can match a row by something else. */
function wantedKeys(rule: RuleRecord): string[] | null {
  const conditions = parseRuleConditions(rule)
  if (!conditions?.every(({ op }) => op !== 'description_contains_words')) return null
  return conditions.flatMap(({ value }) => value).map(String)
}

function firstWord(key: string): string {
  const end = key.indexOf(' ')
  return end < 0 ? key : key.slice(0, end)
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
  const remove = ledgerDb().prepare('DELETE FROM rules WHERE id = ?')
  const forget = ['rule_id', 'rename_rule_id'].map((column) =>
    ledgerDb().prepare(`UPDATE transactions SET ${column} = NULL WHERE ${column} = ?`),
  )
  for (const id of ids) {
    for (const statement of forget) statement.run(id)
    remove.run(id)
  }
}
