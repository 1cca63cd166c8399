/*
 * Checks two upkeep steps that bring a ledger to the present way of making merchant keys.
 * stampMerchantKeys gives the rows their keys and makes them again when the stored version
 * differs, and upgradeRuleConditions rewrites the conditions of rules and files waiting rows by
 * them. Both report to a log function, and the tests run each step again to show that it then
 * finds nothing to do.
 */
import { deepEqual, equal } from 'node:assert/strict'
import { beforeEach, test } from 'node:test'
import { categoryIdsByName } from '../../src/budget/ledger/category-list.ts'
import { ledgerDb } from '../../src/budget/ledger/ledger-file.ts'
import { getTransaction } from '../../src/budget/ledger/row-operations.ts'
import { getSetting, setSetting } from '../../src/budget/ledger/settings.ts'
import { stampMerchantKeys } from '../../src/categories/merchant-key-stamps.ts'
import { upgradeRuleConditions } from '../../src/categories/rule-upgrades.ts'
import { emptyLedger, openFreshLedger } from '../budget/fresh-ledger.ts'
import { addRow } from '../budget/ledger/add-row.ts'

openFreshLedger()
beforeEach(emptyLedger)

const idOf = (name: string) => categoryIdsByName().get(name)!

/**
 * Writes a rule straight into the table, since rules in an outdated form are needed here. The keys
 * of fields become column names in the statement and must be real columns, while the values are
 * bound.
 */
function addRule(fields: Record<string, unknown>): number {
  const columns = Object.keys({ rule_name: '', ...fields })
  return Number(
    ledgerDb()
      .prepare(`INSERT INTO rules (${columns}) VALUES (${columns.map((column) => `@${column}`)})`)
      .run({ rule_name: 'rule', ...fields }).lastInsertRowid,
  )
}
/**
 * Tells two cases apart: undefined means that the rule itself is gone, and null that it is there
 * without conditions.
 */
const conditionsOf = (id: number) =>
  ledgerDb().prepare('SELECT conditions FROM rules WHERE id = ?').pluck().get(id)

test('rows are keyed once, and all of them again for another version', () => {
  // Because a rule gives the name "Toolbox", that name on a row says nothing about what the bank
  // wrote. The key of such a row is taken from its line, and merchant_raw stays null.
  addRule({ rename_merchant_to: 'Toolbox', stage: 'rename' })
  const renamed = addRow({ name: 'ACME SUPPLY 0004', merchant: 'Toolbox' })
  // Deleted rows are keyed as well, so this one counts among the two that are stamped.
  const hidden = addRow({ name: 'ZORBA', merchant: 'ZORBA 0001', is_deleted: 1 })
  const log: string[] = []
  deepEqual(
    stampMerchantKeys((line) => log.push(line)),
    { stamped: 2, rekeyed: 0 },
  )
  const keys = (id: number) => {
    const { merchant_raw, merchant_key, key_source } = getTransaction(id)!
    return [merchant_raw, merchant_key, key_source]
  }
  deepEqual(keys(renamed), [null, 'acme supply', 'line'])
  deepEqual(keys(hidden), ['ZORBA 0001', 'zorba', 'merchant'])

  // An outdated version makes the step compute the keys again. Just the key changed to "old" comes
  // out different, so one row is counted as rekeyed.
  setSetting('merchant_key_version', '2')
  ledgerDb().exec("UPDATE transactions SET merchant_key = 'old' WHERE is_deleted = 1")
  deepEqual(
    stampMerchantKeys((line) => log.push(line)),
    { stamped: 0, rekeyed: 1 },
  )
  deepEqual(
    stampMerchantKeys((line) => log.push(line)),
    { stamped: 0, rekeyed: 0 },
  )
  equal(getSetting('merchant_key_version'), '6')
  equal(log.length, 2)
})

test('old rules are brought to the present keys, and rows that wait are filed by them', () => {
  const groceries = idOf('Groceries')
  const learned = { source: 'auto', category_id: groceries, sample_raw: 'SQ *BLUE BOTTLE COFFEE' }
  // This rule and the next have the same sample, so both would end up with the key "blue bottle
  // coffee". The newer one is kept and this one removed.
  const older = addRule({ ...learned, conditions: '[{"op":"key_is","value":"x"}]', normaliser_version: 2 })
  const newer = addRule({ ...learned, conditions: '[{"op":"key_is","value":"y"}]', normaliser_version: 2 })
  // Without the source "auto" the rule keeps its condition, although its version is as old and it
  // has a sample.
  const own = addRule({ conditions: '[{"op":"key_is","value":"z"}]', normaliser_version: 2, sample_raw: 'a' })
  // The pattern stands for "JOE.S" followed by a space, the end, # or -, which can be said as a
  // key that starts with the words "joe s". The pattern "a|b" below has no such form and gets no
  // conditions.
  const plain = addRule({ merchant_pattern: '^JOE\\.S(\\s|$|#|-)', category_id: groceries, add_tags: 'old' })
  const pattern = addRule({ description_pattern: 'a|b' })
  const waiting = addRow({ name: 'JOE.S 12', needs_review: 1 })
  const settled = addRow({ name: 'JOE.S 12' })

  const log: string[] = []
  upgradeRuleConditions((line) => log.push(line))
  deepEqual([older, newer, own, plain, pattern].map(conditionsOf), [
    undefined,
    '[{"op":"key_is","value":"blue bottle coffee"}]',
    '[{"op":"key_is","value":"z"}]',
    '[{"op":"key_starts_with_words","value":"joe s"}]',
    null,
  ])
  // The waiting row gets the category and the tag of the upgraded rule and leaves review. The
  // settled row has the same text but is not touched.
  const { rule_id, needs_review, tags, category_id } = getTransaction(waiting)!
  deepEqual([rule_id, needs_review, tags, category_id], [plain, 0, 'old', groceries])
  equal(getTransaction(settled)!.rule_id, null)
  equal(log.length, 5)
  equal(
    log.at(-1),
    `[rules] upgraded rule ${plain} (manual) "JOE.S": ^JOE\\.S(\\s|$|#|-) -> [{"op":"key_starts_with_words","value":"joe s"}]; rows +0 -0; filed from review 1`,
  )
  // The second run adds no line, so the upgrade can be repeated.
  upgradeRuleConditions((line) => log.push(line))
  equal(log.length, 5)
})
