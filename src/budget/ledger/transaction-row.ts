export type TransactionType = 'expense' | 'income' | 'transfer'

/** A row of `transactions` as it is stored: every column under its own name, flags as 0 and 1. */
export type TransactionRow = {
  id: number
  date: string
  name: string
  merchant: string | null
  amount: number
  category_id: number | null
  account: string
  type: TransactionType
  notes: string | null
  tags: string | null
  pending: number
  is_deleted: number
  is_internal: number
  transfer_group_id: string | null
  is_split_parent: number
  parent_transaction_id: number | null
  needs_review: number
  source: 'csv' | 'manual' | 'split' | 'plaid'
  fingerprint: string | null
  created_at: string
  source_ref: string | null
  merchant_key: string | null
  key_source: string | null
  merchant_raw: string | null
  merchant_entity: string | null
  rule_id: number | null
  rename_rule_id: number | null
}

/** A row as lists and sheets show it: the stored row with the names that stand behind its ids. */
export type TransactionRecord = TransactionRow & {
  category_name: string | null
  category_color: string | null
  parent_name: string | null
  rule_label: string | null
  rename_rule_label: string | null
  display: string
  /** Only on rows of an account kept in another currency than the ledger's. */
  currency?: string
  /** Only on hidden rows that the bank dropped. */
  dropped?: true
}
