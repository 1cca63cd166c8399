/*
 * Stores rules straight in the ledger's table and checks how they are ordered, matched to a bank
 * row and applied to it. Each test adds rules through addRule, builds a row in memory and compares
 * the rule that was found by the id of its table row. The ledger is opened once and emptied before
 * each test, because a rule left behind could win a later match.
 */
import { deepEqual, equal } from 'node:assert/strict'
import { beforeEach, test } from 'node:test'
import { ledgerDb } from '../../src/budget/ledger/ledger-file.ts'
import {
  conditionsText,
  type RuleCondition,
  type RuleMatchRow,
  typedNameCondition,
} from '../../src/categories/rule-conditions.ts'
import type { RuleRecord } from '../../src/categories/rule-matching.ts'
import { allRulesInOrder, applyRules, firstMatchingRule, removeRules } from '../../src/categories/rules.ts'
import { emptyLedger, openFreshLedger } from '../budget/fresh-ledger.ts'

openFreshLedger()
beforeEach(emptyLedger)

const keyIs = (value: string): RuleCondition => ({ op: 'key_is', value })
const startsWith = (value: string): RuleCondition => ({ op: 'key_starts_with_words', value })
const says = (value: string): RuleCondition => ({ op: 'description_contains_words', value })

/**
 * Builds the column list from the object's keys, so a key has to be the name of a real column;
 * columns that are not given keep the table's own value. Null conditions stay null, which is how a
 * rule with only a pattern is stored.
 */
function addRule(name: string, conditions: RuleCondition[] | null, fields: Partial<RuleRecord> = {}): number {
  const values = { rule_name: name, conditions: conditions && conditionsText(conditions), ...fields }
  const columns = Object.keys(values)
  return Number(
    ledgerDb()
      .prepare(`INSERT INTO rules (${columns}) VALUES (${columns.map((column) => `@${column}`)})`)
      .run(values).lastInsertRowid,
  )
}

function row(name: string, fields: Partial<RuleMatchRow> = {}): RuleMatchRow {
  return { name, merchant: null, amount: -10, ...fields }
}

test("the person's rules come first, then priority, then the more specific, then the newer", () => {
  // Comes out last despite priority 1000, because the source is compared before the priority.
  addRule('learned', [keyIs('acme')], { source: 'auto', priority: 1000 })
  addRule('pattern', null, { merchant_pattern: 'acme' })
  addRule('words', [says('acme')])
  addRule('start', [says('x'), startsWith('acme')])
  addRule('exact', [keyIs('acme')])
  addRule('newer', [keyIs('acme')])
  addRule('urgent', [says('acme')], { priority: 1 })
  deepEqual(
    allRulesInOrder().map((rule) => rule.rule_name),
    ['urgent', 'newer', 'exact', 'start', 'words', 'pattern', 'learned'],
  )
})

test('a rule matches by any of its conditions, within its bounds', () => {
  // The bounds apply to the size of the amount and include both ends: -10 and 10 fit in 0 to 10,
  // while -10.01 does not. Below, STORES after the key is ignored but UNITED makes it another
  // name, and the words of "order 77" must stand in that order.
  addRule('rule', [keyIs('acme supply'), says('order 77')], { min_amount: 0, max_amount: 10 })
  for (const [matching, matches] of [
    [row('Card purchase ACME SUPPLY'), true],
    [row('Order 77 of May'), true],
    [row('77 order'), false],
    [row('ACME SUPPLY', { amount: 10 }), true],
    [row('ACME SUPPLY', { amount: -10.01 }), false],
    [row('ACME SUPPLY STORES'), true],
    [row('ACME SUPPLY UNITED'), false],
  ] as const) {
    equal(firstMatchingRule(matching) !== null, matches, matching.name)
  }
})

test('a typed name finds a shop that has its town behind it, without a blank', () => {
  for (const [condition, name] of [
    [typedNameCondition('セブンイレブン'), 'ｾﾌﾞﾝｲﾚﾌﾞﾝ新宿店'],
    [says('電力'), '口座振替 東京電力エナジーパートナー'],
  ] as const) {
    // The rule of the first round is still stored in the second, so comparing ids also shows that
    // it does not catch the other name.
    const ruleId = addRule('rule', [condition!])
    equal(firstMatchingRule(row(name))?.ruleId, ruleId)
    equal(firstMatchingRule(row('新宿店')), null)
  }
})

test('filing sees the name that a rule gave, and the one it had before', () => {
  // Runs in the rename stage, so the filing rule keyed on "toolbox" can match a row that came in
  // as "Acme Supply".
  const rename = addRule('rename', [keyIs('acme supply')], { stage: 'rename', rename_merchant_to: 'Toolbox' })
  const byNewName = addRule('new name', [keyIs('toolbox')], { set_hidden: 1 })
  const found = applyRules(row('ACME SUPPLY', { merchant: 'Acme Supply' }))
  deepEqual([found.rename?.ruleId, found.category?.ruleId, found.merchant], [rename, byNewName, 'Toolbox'])

  // Both filing rules fit now. The newer one wins, which it could not do if only the new name were
  // looked at.
  const byOldName = addRule('old name', [keyIs('acme supply')])
  equal(applyRules(row('ACME SUPPLY', { merchant: 'Acme Supply' })).category?.ruleId, byOldName)
})

test('old patterns still match, and broken ones match nothing', () => {
  const matching = row('SQ *BLUE BOTTLE', { merchant: 'SQ *BLUE BOTTLE' })
  for (const [pattern, matches] of [
    ['^blue bottle(\\s|$|#|-)', true],
    ['bottle|jug', true],
    ['(bottle', false],
    ['b'.repeat(513), false],
  ] as const) {
    const id = addRule('old', null, { merchant_pattern: pattern })
    equal(firstMatchingRule(matching) !== null, matches, pattern.slice(0, 20))
    // Without this, a pattern that matched would also answer for the next one, and "(bottle" would
    // seem to match.
    removeRules([id])
  }
  // No stage is given here, yet the new name is still taken from the rule.
  addRule('old', null, { merchant_pattern: 'bottle', rename_merchant_to: 'Blue Bottle' })
  equal(applyRules(matching).merchant, 'Blue Bottle')
})
