import type { TransactionRow } from '../budget/ledger/transaction-row.ts'
import { rowMerchantLabel } from '../budget/names/display-name.ts'
import {
  candidateMerchantKeys,
  containsWordRun,
  descriptionWords,
  keyStartsWithWords,
  typedNameKey,
} from '../budget/names/merchant-identity.ts'
import { foldForKey, merchantKey } from '../budget/names/merchant-key.ts'
import { rowMeaning } from '../budget/names/row-meaning.ts'

/** One way for a rule to know a row. Keys and words are folded when they are made, so all comparing is exact. */
export type RuleCondition =
  | { op: 'key_is'; value: string }
  /** The names that the merchant had in earlier versions. */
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

/** What the conditions of a rule are held against. Both take long to make, so each waits for a rule that asks for it. */
export class MatchFacts {
  readonly #row: RuleMatchRow
  readonly #stage: RuleStage
  #keys: readonly string[] | undefined
  #words: readonly string[] | undefined

  constructor(row: RuleMatchRow, stage: RuleStage) {
    this.#row = row
    this.#stage = stage
  }

  /** Whether one of the keys under which a rule may know the merchant passes the test. */
  someKey(test: (key: string) => boolean): boolean {
    // The stored key is at hand, and mostly it is the one.
    const stored = this.#row.merchant_key
    if (stored && test(stored)) return true
    this.#keys ??= merchantKeys(this.#row, this.#stage)
    return this.#keys.some(test)
  }

  /** The words of the statement line. */
  get words(): readonly string[] {
    this.#words ??= descriptionWords(this.#row.name)
    return this.#words
  }
}

/** Whether one condition holds for a row with these facts. */
export function conditionMatches({ op, value }: RuleCondition, facts: MatchFacts): boolean {
  if (op === 'key_is') return facts.someKey((key) => key === value)
  if (op === 'key_one_of') return Array.isArray(value) && facts.someKey((key) => value.includes(key))
  if (op === 'key_starts_with_words') return facts.someKey((key) => keyStartsWithWords(key, value))
  return op === 'description_contains_words' && containsWordRun(facts.words, String(value).split(' '))
}

/**
 * How the merchant is known whose name a person typed, or null when it has neither letter nor digit. No row has a key
 * for names like "Check 1234", "Cash" and "7-11": these are looked for in the statement line.
 */
export function typedNameCondition(name: string): RuleCondition | null {
  const key = typedNameKey(name)
  if (key) return { op: 'key_starts_with_words', value: key }
  const words = descriptionWords(name).join(' ')
  return words ? { op: 'description_contains_words', value: words } : null
}

/** The keys that the texts of the row give. For filing, a renamed merchant is known by its old name and by its new one. */
function merchantKeys(row: RuleMatchRow, stage: RuleStage): string[] {
  const raw = rawMerchant(row)
  const cash = cashKey(row)
  const keys = [...candidateMerchantKeys(raw, row.name), ...(cash === null ? [] : [cash])]
  if (stage !== 'categorise' || row.merchant === raw) return keys
  return [...keys, ...candidateMerchantKeys(row.merchant, row.name)]
}

function rawMerchant({ merchant, merchant_raw }: RuleMatchRow): string | null {
  return merchant_raw === undefined ? merchant : merchant_raw
}

/**
 * The key of cash from a machine that is shown as "ATM Withdrawal" and no more, else null. Behind these words the line has
 * the street of the machine, and the next cash comes from another. No merchant has such a key.
 */
export function cashKey(row: RuleMatchRow): string | null {
  if (row.amount >= 0 || rowMeaning([row.name], row.amount) !== 'cash') return null
  const shown = rowMerchantLabel({ merchant: rawMerchant(row), name: row.name })
  return merchantKey(shown).key === null ? foldForKey(shown) : null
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
