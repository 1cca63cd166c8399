import { ledgerDb } from '../budget/ledger/ledger-file.ts'
import type { TransactionRow } from '../budget/ledger/transaction-row.ts'
import { isWaiting } from '../budget/ledger/waiting-rows.ts'
import { rowMerchantLabel } from '../budget/names/display-name.ts'
import { isEntityKey, merchantIdentity } from '../budget/names/merchant-identity.ts'
import { merchantKey } from '../budget/names/merchant-key.ts'
import { cashKey, conditionsText, ruleMatchRow } from './rule-conditions.ts'
import { type RuleProbe, ruleMatches } from './rule-matching.ts'

/** A ledger row as far as rules are made from it and matched with it. */
export type RuleRow = Pick<
  TransactionRow,
  | 'id'
  | 'name'
  | 'merchant'
  | 'amount'
  | 'account'
  | 'type'
  | 'category_id'
  | 'needs_review'
  | 'merchant_key'
  | 'merchant_raw'
  | 'key_source'
  | 'rule_id'
  | 'rename_rule_id'
  | 'parent_transaction_id'
>

const ruleRowColumns = `id, name, merchant, amount, account, type, category_id, needs_review, merchant_key, merchant_raw,
  key_source, rule_id, rename_rule_id, parent_transaction_id`

/** One row, hidden or not. */
export function readRuleRow(id: number): RuleRow | null {
  const row = ledgerDb().prepare(`SELECT ${ruleRowColumns} FROM transactions WHERE id = ?`).get(id)
  return (row as RuleRow | undefined) ?? null
}

/**
 * The rows that rules are held against: every visible one but split parents, newest first; `waiting` gives only those
 * that need review.
 */
export function readRuleRows({ waiting = false } = {}): RuleRow[] {
  return ledgerDb()
    .prepare(
      `SELECT ${ruleRowColumns} FROM transactions
       WHERE is_deleted = 0 AND is_split_parent = 0 ${waiting ? `AND ${isWaiting}` : ''}
       ORDER BY date DESC, id DESC`,
    )
    .all() as RuleRow[]
}

/** Those of the rows that a rule matches. */
export function matchedRows(probe: RuleProbe, rows: readonly RuleRow[]): RuleRow[] {
  return rows.filter((row) => ruleMatches(probe, ruleMatchRow(row)))
}

/** The merchant key by which a row is remembered: the stored one, where the row was keyed. */
export function rowKey(
  row: Pick<RuleRow, 'name' | 'merchant' | 'merchant_key' | 'key_source'>,
): string | null {
  return row.key_source === null ? merchantIdentity(row.name, row.merchant).key : row.merchant_key
}

/** The key by which a rule that the person makes from a row knows its merchant. */
export function ruleKey(row: RuleRow): string | null {
  return cashKey(ruleMatchRow(row)) ?? rowKey(row)
}

/** The text that a row's key came from, kept so that the key can be made anew by a later version. */
export function keySample(row: RuleRow, key: string): string {
  if (isEntityKey(key)) return key
  const raw = row.merchant_raw ?? row.merchant
  return raw?.trim() && merchantKey(raw).key === key ? raw : row.name
}

/** The merchant of a row as it would be remembered, or null when the row names none. */
export function rememberable(id: number): { merchant: string; key: string } | null {
  const row = readRuleRow(id)
  const key = row && ruleKey(row)
  return key ? { merchant: rowMerchantLabel(row), key } : null
}

/** The other rows of the same merchant that wait for the person, newest first. */
export function reviewSiblings(id: number): { merchant: string; ids: number[]; key: string | null } {
  const row = readRuleRow(id)
  if (!row) return { merchant: '', ids: [], key: null }
  const key = ruleKey(row)
  const merchant = rowMerchantLabel(row)
  if (!key) return { merchant, ids: [], key: null }
  const probe = { conditions: conditionsText([{ op: 'key_is', value: key }]) }
  const ids = matchedRows(probe, readRuleRows({ waiting: true })).map((each) => each.id)
  return { merchant, ids: ids.filter((each) => each !== id), key }
}
