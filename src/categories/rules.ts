import { ledgerDb } from '../budget/ledger/ledger-file.ts'
import { descriptionWords } from '../budget/names/merchant-identity.ts'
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
  const merchant = rename?.renameTo || row.merchant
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
  const facts = new MatchFacts(row, stage)
  const place = likelyPlaces(row, facts, rulesOfStage(rules, stage)).find((each) =>
    ruleMatches(rules[each], row, facts),
  )
  return place === undefined ? null : ruleAction(rules[place])
}

/** The rules of a stage that match the row, in the order of their list. */
export function matchingRules(
  row: RuleMatchRow,
  rules: readonly RuleRecord[],
  stage: RuleStage,
): RuleRecord[] {
  const facts = new MatchFacts(row, stage)
  return likelyPlaces(row, facts, rulesOfStage(rules, stage))
    .map((place) => rules[place])
    .filter((rule) => ruleMatches(rule, row, facts))
}

/** The places of a stage's rules in their list, under the first word of each key or run of words that they ask for. */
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
    const conditions = parseRuleConditions(rule)
    if (!conditions) places.anywhere.push(place)
    for (const text of conditions?.flatMap(({ value }) => value) ?? []) {
      const word = firstWord(String(text))
      const same = places.byFirstWord.get(word)
      if (same) same.push(place)
      else places.byFirstWord.set(word, [place])
    }
  }
  return places
}

function firstWord(text: string): string {
  return /[\p{L}\p{N}]+/u.exec(text)?.[0] ?? ''
}

/** The places of the rules that may match the row: what they ask for begins with a word that stands in it. */
function likelyPlaces(
  row: RuleMatchRow,
  facts: MatchFacts,
  { anywhere, byFirstWord }: StagePlaces,
): readonly number[] {
  if (byFirstWord.size === 0) return anywhere
  const places = new Set(anywhere)
  const addRulesOf = (word: string) => {
    for (const place of byFirstWord.get(word) ?? []) places.add(place)
  }
  addRulesOf(firstWord(row.merchant_key ?? ''))
  facts.words.forEach(addRulesOf)
  for (const text of [row.merchant, row.merchant_raw]) {
    if (text && text !== row.name) descriptionWords(text).forEach(addRulesOf)
  }
  return [...places].sort((a, b) => a - b)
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
