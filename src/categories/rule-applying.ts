import { inLedgerTransaction, ledgerDb } from '../budget/ledger/ledger-file.ts'
import { refiledRowType } from '../budget/ledger/row-type.ts'
import { matchedRows, type RuleRow, readRuleRows } from './row-merchant.ts'
import { type RuleRecord, ruleStage } from './rule-matching.ts'

/** Applies a rule to the rows that are there already, all or none, and gives how many it changed. */
export function applyRuleToPast(rule: RuleRecord, applyTo: 'all' | 'keep' = 'all'): number {
  return inLedgerTransaction(() => {
    const matched = matchedRows(rule, readRuleRows())
    return ruleStage(rule) === 'rename' ? renameRows(rule, matched) : fileRows(rule, matched, applyTo)
  })
}

function renameRows(rule: RuleRecord, rows: readonly RuleRow[]): number {
  const newName = rule.rename_merchant_to
  if (!newName) return 0
  const rename = ledgerDb().prepare('UPDATE transactions SET merchant = ?, rename_rule_id = ? WHERE id = ?')
  const changed = rows.filter((row) => row.merchant !== newName || row.rename_rule_id !== rule.id)
  for (const { id } of changed) rename.run(newName, rule.id, id)
  return changed.length
}

function fileRows(rule: RuleRecord, rows: readonly RuleRow[], applyTo: 'all' | 'keep'): number {
  const claim = ledgerDb().prepare('UPDATE transactions SET rule_id = ?, needs_review = 0 WHERE id = ?')
  const onlyFiles = rule.category_id !== null && rule.add_tags === null && rule.set_hidden === 0
  const write = ruleFiler(rule)
  let changed = 0
  for (const row of rows) {
    // Who splits a receipt says that the merchant's usual category does not hold for all of it.
    const staysFiled = applyTo === 'keep' || row.parent_transaction_id !== null
    if (staysFiled && filedElsewhere(row, rule.category_id)) continue
    if (onlyFiles && row.category_id === rule.category_id) {
      if (row.rule_id === null) claim.run(rule.id, row.id)
      continue
    }
    write(row)
    changed++
  }
  return changed
}

/** Whether the person filed the row under another category than this one. */
export function filedElsewhere(
  row: Pick<RuleRow, 'needs_review' | 'category_id'>,
  categoryId: number | null,
): boolean {
  return (
    categoryId !== null &&
    row.needs_review === 0 &&
    row.category_id !== null &&
    row.category_id !== categoryId
  )
}

/** Does to a row what a rule of the second stage says: category with its type, tags, hiding. It is reviewed then. */
export function ruleFiler(
  rule: RuleRecord,
): (row: Pick<RuleRow, 'id' | 'type' | 'amount' | 'account'>) => void {
  const write = ledgerDb().prepare(
    `UPDATE transactions SET needs_review = 0, type = @type,
       category_id = coalesce(@categoryId, category_id), rule_id = iif(@categoryId IS NULL, rule_id, @ruleId),
       tags = coalesce(@tags, tags), is_deleted = max(is_deleted, @hide) WHERE id = @id`,
  )
  const values = {
    categoryId: rule.category_id,
    ruleId: rule.id,
    tags: rule.add_tags,
    hide: rule.set_hidden,
  }
  return (row) => {
    write.run({ ...values, type: refiledRowType(row, rule.category_id), id: row.id })
  }
}
