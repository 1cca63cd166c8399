import { ledgerDb } from '../budget/ledger/ledger-file.ts'
import type { TransactionRow } from '../budget/ledger/transaction-row.ts'
import { rowMerchantLabel } from '../budget/names/display-name.ts'
import { keyStartsWithWords } from '../budget/names/merchant-identity.ts'
import { copyFilings } from './filings.ts'
import {
  conditionsText,
  parseRuleConditions,
  type RuleCondition,
  type RuleStage,
  ruleMatchRow,
} from './rule-conditions.ts'
import { type RuleRecord, ruleMatches } from './rule-matching.ts'
import { allRulesInOrder, matchingRules } from './rules.ts'

/** A row as it was, and as it is under the new name of its merchant. */
export type RenamedRow = { before: TransactionRow; after: TransactionRow }

/**
 * Has the rules and what was learned from filings follow rows whose merchants get other keys. A rule knows a merchant by
 * its old names too: they can stand in the lines of the bank.
 */
export function followNewKeys(rows: readonly RenamedRow[]): void {
  const moved = rows.filter(({ before, after }) => before.merchant_key !== after.merchant_key)
  copyFilings(moved.map(({ before, after }) => [before.merchant_key, after.merchant_key]))

  // Amounts are no part of a name.
  const rules = allRulesInOrder().map((rule) => ({ ...rule, min_amount: null, max_amount: null }))
  if (rules.length === 0) return
  const newKeys = new Set(moved.map(({ after }) => after.merchant_key))
  const ofNewKeys = rows.filter(({ after }) => newKeys.has(after.merchant_key))
  const found = new Map<RuleRecord, RenamedRow[][]>()
  for (const [key, ofKey] of Map.groupBy(ofNewKeys, ({ after }) => after.merchant_key)) {
    if (key === null) continue
    for (const [rule, own] of rulesOf(ofKey, rules)) {
      if (knowsKey(rule, key) || !isRuleForAll(rule, own, ofKey)) continue
      found.set(rule, [...(found.get(rule) ?? []), own])
    }
  }
  for (const [rule, merchants] of found) {
    // Lines that tell little were one merchant to a rule, though the person meant some of them.
    const meant = merchants.filter((own) => own.some(({ before }) => isSetBy(rule, before)))
    addKeys(rule, meant.length > 0 ? meant : merchants)
  }
}

/** Whether a row is as the rule would have it. */
function isSetBy({ category_id, rename_merchant_to }: RuleRecord, row: TransactionRow): boolean {
  return category_id === null ? row.merchant === rename_merchant_to : row.category_id === category_id
}

/** The rules that ask for a merchant, each with those of the rows that it matched. */
function rulesOf(rows: readonly RenamedRow[], rules: readonly RuleRecord[]): Map<RuleRecord, RenamedRow[]> {
  const matched = new Map<RuleRecord, RenamedRow[]>()
  for (const row of rows) {
    for (const stage of ['rename', 'categorise'] satisfies RuleStage[]) {
      for (const rule of matchingRules(ruleMatchRow(row.before), rules, stage)) {
        const own = matched.get(rule)
        if (own) own.push(row)
        else matched.set(rule, [row])
      }
    }
  }
  return matched
}

/** Whether a rule holds for a merchant, to which rows can belong now that were another's. */
function isRuleForAll(
  rule: RuleRecord,
  own: readonly RenamedRow[],
  ofMerchant: readonly RenamedRow[],
): boolean {
  const isOwn = new Set(own)
  const others = ofMerchant.filter((row) => !isOwn.has(row) && !wouldAgree(rule, row.before))
  const isLost = own.some(({ after }) => !ruleMatches(rule, ruleMatchRow(after)))
  return others.length < (isLost ? own.length : 1)
}

/** Whether the rule would change nothing that the person has settled. */
function wouldAgree({ category_id }: RuleRecord, row: TransactionRow): boolean {
  return category_id !== null && (row.needs_review === 1 || row.category_id === category_id)
}

/** Whether a rule asks for this key already, or for no key at all. */
function knowsKey(rule: RuleRecord, key: string): boolean {
  const conditions = (parseRuleConditions(rule) ?? []).filter(({ op }) => op !== 'description_contains_words')
  return (
    conditions.length === 0 ||
    conditions.some(({ op, value }) =>
      op === 'key_starts_with_words' ? keyStartsWithWords(key, value) : [value].flat().includes(key),
    )
  )
}

function addKeys(rule: RuleRecord, merchants: readonly (readonly RenamedRow[])[]): void {
  const conditions = parseRuleConditions(rule)!
  const olderKeys = conditions.flatMap(({ op, value }) =>
    op === 'key_is' || op === 'key_one_of' ? value : [],
  )
  const others = conditions.filter(({ op }) => op !== 'key_is' && op !== 'key_one_of')
  // Of which kind its conditions are decides which rule comes first.
  const op = olderKeys.length > 0 ? 'key_is' : 'key_starts_with_words'
  const renewed: RuleCondition[] = merchants.map(([{ after }]) => ({ op, value: after.merchant_key! }))
  if (olderKeys.length > 0) renewed.push({ op: 'key_one_of', value: olderKeys })
  const namesake = merchants.flat().find(({ before }) => bankLabel(before) === rule.rule_name)
  ledgerDb()
    .prepare('UPDATE rules SET conditions = ?, rule_name = ?, sample_raw = ? WHERE id = ?')
    .run(
      conditionsText([...renewed, ...others]),
      namesake ? bankLabel(namesake.after) : rule.rule_name,
      rule.source === 'auto' ? merchants[0][0].after.merchant_raw : rule.sample_raw,
      rule.id,
    )
}

function bankLabel({ merchant_raw, name }: TransactionRow): string {
  return rowMerchantLabel({ merchant: merchant_raw, name })
}
