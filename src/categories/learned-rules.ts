import { categoryIdsByName, leafCategoryId } from '../budget/ledger/category-list.ts'
import { ledgerDb } from '../budget/ledger/ledger-file.ts'
import { rowMerchantLabel } from '../budget/names/display-name.ts'
import { NORMALISER_VERSION } from '../budget/names/merchant-key.ts'
import { recentFilings } from './filings.ts'
import { isGenericMerchantText } from './history-votes.ts'
import { leafOfWords } from './leaf-of-words.ts'
import { keySample, type RuleRow, readRuleRow, rowKey } from './row-merchant.ts'
import { conditionsText, type RuleCondition, ruleMatchRow } from './rule-conditions.ts'
import { asksFor, type RuleRecord, ruleStage } from './rule-matching.ts'
import { activeRulesInOrder, firstMatchingRule } from './rules.ts'

const learnWindow = 3
const learnAgreement = 2
const maxLearnedRules = 500
const learnedPriority = 50

/**
 * Learns from a row that the person filed, so that the merchant's next rows land in the same category. Nothing is
 * learned where one of the person's own rules or the words of the row already decide. The words do not where the row
 * lay elsewhere before: the bank's label or the rows before it said more, and would again.
 */
export function learnFromFiling(
  id: number,
  category: number,
  categoryBefore: number | null,
  ownRules: readonly RuleRecord[],
): void {
  const row = readRuleRow(id)
  const key = row && rowKey(row)
  if (!key || isGenericMerchantText(row.merchant_raw ?? row.merchant ?? row.name)) return
  if (firstMatchingRule(ruleMatchRow(row), ownRules)) return

  const categoryId = leafCategoryId(category)!
  const isMoved = categoryBefore !== null && categoryBefore !== categoryId
  const condition = { op: 'key_is', value: key } as const
  const learned = learnedRule(condition)
  if (learned) {
    if (learned.category_id === categoryId) return
    const agreeing = recentFilings(key, learnWindow).filter((filed) => filed === categoryId)
    if (agreeing.length < learnAgreement) return
    ledgerDb().prepare('UPDATE rules SET category_id = ? WHERE id = ?').run(categoryId, learned.id)
  } else if ((isMoved || keywordCategoryOf(row) !== categoryId) && countLearnedRules() < maxLearnedRules) {
    ledgerDb()
      .prepare(
        `INSERT INTO rules (rule_name, category_id, priority, is_active, source, conditions, normaliser_version,
           sample_raw, stage) VALUES (?, ?, ${learnedPriority}, 1, 'auto', ?, ${NORMALISER_VERSION}, ?, 'categorise')`,
      )
      .run(rowMerchantLabel(row), categoryId, conditionsText([condition]), keySample(row, key))
  }
}

/** The rules that the person wrote and that are switched on. */
export function activeOwnRules(): RuleRecord[] {
  return activeRulesInOrder().filter(({ source }) => source !== 'auto')
}

/** What the words alone would file the row under. A row whose words tell nothing waits under Other, which is no filing. */
function keywordCategoryOf(row: RuleRow): number | undefined {
  const text = row.name || (row.merchant_raw ?? row.merchant ?? '')
  const ids = categoryIdsByName()
  const leaf = leafOfWords(text, row.amount, ids)
  return leaf === 'Other' ? undefined : ids.get(leaf)
}

function learnedRule(condition: RuleCondition): RuleRecord | undefined {
  const found = ledgerDb()
    .prepare("SELECT * FROM rules WHERE source = 'auto' AND instr(conditions, ?) > 0")
    .all(conditionsText([condition]).slice(1, -1))
  return (found as RuleRecord[]).find(
    (rule) => ruleStage(rule) === 'categorise' && asksFor(rule, [condition]),
  )
}

function countLearnedRules(): number {
  return ledgerDb().prepare("SELECT count(*) FROM rules WHERE source = 'auto'").pluck().get() as number
}
