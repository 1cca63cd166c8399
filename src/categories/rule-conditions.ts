import type { TransactionRow } from '../budget/ledger/transaction-row.ts'
import {
  candidateMerchantKeys,
  containsWordRun,
  descriptionWords,
  keyStartsWithWords,
} from '../budget/names/merchant-identity.ts'

/** One way for a rule to know a row. Keys and words are folded when they are made, so all comparing is exact. */
export type RuleCondition =
  | { op: 'key_is'; value: string }
  | { op: 'key_one_of'; value: string[] }
  | { op: 'key_starts_with_words'; value: string }
  | { op: 'description_contains_words'; value: string }

/** A rule is for renaming a merchant or for filing a row. */
export type RuleStage = 'rename' | 'categorise'

/**
 * What a rule sees of a row. `merchant_raw` is the merchant as the bank wrote it: null says that the bank named none,
 * and only when it is not given at all does the present merchant stand for it.
 */
export type RuleMatchRow = Pick<TransactionRow, 'name' | 'merchant' | 'amount'> & {
  merchant_key?: string | null
  merchant_raw?: string | null
}

/** What the conditions of a rule are held against. */
export type MatchFacts = { keys: string[]; words: string[] }

/** Whether one condition holds for a row with these facts. */
export function conditionMatches({ op, value }: RuleCondition, { keys, words }: MatchFacts): boolean {
  if (op === 'key_is') return keys.includes(value)
  if (op === 'key_one_of') return Array.isArray(value) && keys.some((key) => value.includes(key))
  if (op === 'key_starts_with_words') return keys.some((key) => keyStartsWithWords(key, value))
  return op === 'description_contains_words' && containsWordRun(words, String(value).split(' '))
}

/** The facts of a row. For filing, a merchant that was renamed is known by its old name and by its new one. */
export function matchFacts(row: RuleMatchRow, stage: RuleStage): MatchFacts {
  const raw = row.merchant_raw === undefined ? row.merchant : row.merchant_raw
  const keys = new Set<string>()
  if (row.merchant_key) keys.add(row.merchant_key)
  for (const key of candidateMerchantKeys(raw, row.name)) keys.add(key)
  if (stage === 'categorise' && row.merchant !== raw) {
    for (const key of candidateMerchantKeys(row.merchant, row.name)) keys.add(key)
  }
  return { keys: [...keys], words: descriptionWords(row.name) }
}

/** A stored row as a rule sees it. A row that was never keyed says nothing about its raw merchant. */
export function ruleMatchRow(
  row: Pick<TransactionRow, 'name' | 'merchant' | 'amount' | 'merchant_key' | 'merchant_raw' | 'key_source'>,
): RuleMatchRow {
  const { name, merchant, amount, merchant_key, merchant_raw } = row
  return row.key_source === null
    ? { name, merchant, amount }
    : { name, merchant, amount, merchant_key, merchant_raw }
}

/** The conditions as they are stored. Rules are found again by this text, so nothing else may write it. */
export function conditionsText(conditions: readonly RuleCondition[]): string {
  return JSON.stringify(conditions.map(({ op, value }) => ({ op, value })))
}

const conditionsCacheLimit = 5000
const parsedConditions = new Map<string, RuleCondition[] | null>()

/** The conditions of a rule; null for a rule of an older version, which holds patterns instead. */
export function parseRuleConditions(rule: { conditions?: string | null }): RuleCondition[] | null {
  const text = rule.conditions
  if (!text) return null
  const known = parsedConditions.get(text)
  if (known !== undefined) return known
  if (parsedConditions.size > conditionsCacheLimit) parsedConditions.clear()
  const conditions = readConditions(text)
  parsedConditions.set(text, conditions)
  return conditions
}

function readConditions(text: string): RuleCondition[] | null {
  try {
    const read: unknown = JSON.parse(text)
    return Array.isArray(read) && read.length > 0 ? read.filter((each) => each instanceof Object) : null
  } catch {
    return null
  }
}
