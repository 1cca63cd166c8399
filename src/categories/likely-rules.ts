import { descriptionWords, isUnspaced } from '../budget/names/merchant-identity.ts'
import { parseRuleConditions, type RuleMatchRow, type RuleStage } from './rule-conditions.ts'
import { type RuleRecord, ruleStage } from './rule-matching.ts'

/**
 * The rules of a stage that may match the row, in their order: what they ask for begins with a word that stands in it.
 * An import holds each of its rows against hundreds of learned rules, and nearly all of them name another merchant.
 */
export function likelyRules(
  row: RuleMatchRow,
  rules: readonly RuleRecord[],
  stage: RuleStage,
): readonly RuleRecord[] {
  const { anywhere, byFirstWord } = rulesByWord(rules)[stage]
  if (byFirstWord.size === 0) return anywhere.map((place) => rules[place])
  const words = [firstWord(row.merchant_key ?? ''), ...descriptionWords(row.name)]
  for (const merchant of new Set([row.merchant, row.merchant_raw])) {
    if (merchant && merchant !== row.name) words.push(...descriptionWords(merchant))
  }
  const named = words.filter((word) => byFirstWord.has(word)).flatMap((word) => byFirstWord.get(word)!)
  const places = named.length === 0 ? anywhere : [...new Set([...anywhere, ...named])].sort((a, b) => a - b)
  return places.map((place) => rules[place])
}

/** The places of rules in their list, under the first word of each key or run of words that they ask for. */
type PlacesByWord = { byFirstWord: Map<string, number[]>; anywhere: number[] }

const knownLists = new WeakMap<readonly RuleRecord[], Record<RuleStage, PlacesByWord>>()

function rulesByWord(rules: readonly RuleRecord[]): Record<RuleStage, PlacesByWord> {
  const known = knownLists.get(rules)
  if (known) return known
  const stages: Record<RuleStage, PlacesByWord> = {
    rename: { byFirstWord: new Map(), anywhere: [] },
    categorise: { byFirstWord: new Map(), anywhere: [] },
  }
  for (const [place, rule] of rules.entries()) {
    const { byFirstWord, anywhere } = stages[ruleStage(rule)]
    const conditions = parseRuleConditions(rule)
    // A rule of an older version holds a pattern, which has no first word.
    if (!conditions) anywhere.push(place)
    for (const { op, value } of conditions ?? []) {
      for (const text of [value].flat()) {
        const word = firstWord(String(text))
        // It can stand inside a longer word.
        if (op !== 'key_is' && isUnspaced(word)) anywhere.push(place)
        else byFirstWord.set(word, [...(byFirstWord.get(word) ?? []), place])
      }
    }
  }
  knownLists.set(rules, stages)
  return stages
}

function firstWord(text: string): string {
  return /[\p{L}\p{N}]+/u.exec(text)?.[0] ?? ''
}
