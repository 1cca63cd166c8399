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
  const likely = likelyPlaces(row, rules)
  const rename = firstAction(row, rules, likely, 'rename')
  const merchant = rename?.renameTo || row.merchant
  const raw = row.merchant_raw === undefined ? row.merchant : row.merchant_raw
  const category = rename
    ? firstMatchingRule({ ...row, merchant, merchant_raw: raw }, rules)
    : firstAction(row, rules, likely, 'categorise')
  return { rename, category, merchant }
}

/** What the first rule for filing that matches the row does, or null. */
export function firstMatchingRule(
  row: RuleMatchRow,
  rules: readonly RuleRecord[] = activeRulesInOrder(),
): RuleAction | null {
  return firstAction(row, rules, likelyPlaces(row, rules), 'categorise')
}

function firstAction(
  row: RuleMatchRow,
  rules: readonly RuleRecord[],
  places: readonly number[],
  stage: RuleStage,
): RuleAction | null {
  if (places.length === 0) return null
  const facts = new MatchFacts(row, stage)
  const place = places.find(
    (each) => ruleStage(rules[each]) === stage && ruleMatches(rules[each], row, facts),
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
  return likelyPlaces(row, rules)
    .map((place) => rules[place])
    .filter((rule) => ruleStage(rule) === stage && ruleMatches(rule, row, facts))
}

/** The places of rules in their list, under the first word of each key or run of words that they ask for. */
type RulePlaces = { anywhere: number[]; byFirstWord: Map<string, number[]> }

const placesByRules = new WeakMap<readonly RuleRecord[], RulePlaces>()

function sortOutRules(rules: readonly RuleRecord[]): RulePlaces {
  const places: RulePlaces = { anywhere: [], byFirstWord: new Map() }
  for (const [place, rule] of rules.entries()) {
    const conditions = parseRuleConditions(rule)
    if (!conditions) places.anywhere.push(place)
    for (const text of conditions?.flatMap(({ value }) => value) ?? []) {
      const word = firstWord(String(text))
      const same = places.byFirstWord.get(word)
      if (same) same.push(place)
      else places.byFirstWord.set(word, [place])
    }
  }
  placesByRules.set(rules, places)
  return places
}

const noPlaces: readonly number[] = []

function firstWord(text: string): string {
  return /[\p{L}\p{N}]+/u.exec(text)?.[0] ?? ''
}

/**
 * The places of the rules that may match the row: what they ask for begins with a word that stands in it. An import
 * holds each of its rows against hundreds of learned rules, and nearly all of them name another merchant.
 */
function likelyPlaces(row: RuleMatchRow, rules: readonly RuleRecord[]): readonly number[] {
  const { anywhere, byFirstWord } = placesByRules.get(rules) ?? sortOutRules(rules)
  if (byFirstWord.size === 0) return anywhere
  const words = descriptionWords(row.name)
  words.push(firstWord(row.merchant_key ?? ''))
  if (row.merchant && row.merchant !== row.name) words.push(...descriptionWords(row.merchant))
  if (row.merchant_raw && row.merchant_raw !== row.name) words.push(...descriptionWords(row.merchant_raw))
  const places: number[] = []
  for (const word of words) places.push(...(byFirstWord.get(word) ?? noPlaces))
  return places.length === 0 ? anywhere : [...new Set([...anywhere, ...places])].sort((a, b) => a - b)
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
