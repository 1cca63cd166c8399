import { categoryIdsByName, flatCategories } from '../budget/ledger/category-list.ts'
import { ledgerDb } from '../budget/ledger/ledger-file.ts'
import { writeAndPair } from '../budget/ledger/paired-write.ts'
import type { TransactionRow } from '../budget/ledger/transaction-row.ts'
import { isFiledByHand } from './filings.ts'

/** Whether money that came in is cash back or another reward: income, though it looks like a transfer. */
export function isRewardCredit(text: string, amount: number): boolean {
  return amount > 0 && rewardCreditPattern.test(text)
}

/**
 * A payment to a reward card is none, nor is the fee of a reward program. And some accounts are called so: what comes from
 * "Rewards Checking" was moved.
 */
const rewardCreditPattern =
  /\b(?:(?:cash\s?-?back|rewards?(?!\s*(?:card|program|member)))\b(?!\s*(?:checking|savings|debit|current account))|points redemption\b)|ポイント|キャッシュバック/i

/**
 * Moves cash back and other rewards from the transfers to the income, and gives how many rows moved. It runs at each start,
 * so what the person or a rule has filed there stays.
 */
export function fileRewardCreditsAsIncome(): number {
  const income = categoryIdsByName().get('Other Income')
  if (income === undefined) return 0
  const transfers = flatCategories().filter(({ kind }) => kind === 'transfer')
  const rewards = ledgerDb()
    .prepare<[string], TransactionRow>(
      `SELECT * FROM transactions
       WHERE is_deleted = 0 AND amount > 0 AND category_id IN (SELECT value FROM json_each(?))
         AND rule_id IS NULL AND source IN ('csv', 'plaid')`,
    )
    .all(JSON.stringify(transfers.map(({ id }) => id)))
    .filter(({ name, merchant, amount }) => isRewardCredit(`${merchant ?? ''} ${name}`, amount))
    .filter((row) => !isFiledByHand(row))
  if (rewards.length === 0) return 0

  // What such a row was paired with is perhaps no transfer either.
  writeAndPair(() => {
    const file = ledgerDb().prepare(
      `UPDATE transactions
       SET category_id = ?, type = 'income', is_internal = 0, transfer_group_id = NULL
       WHERE id = ?`,
    )
    for (const { id } of rewards) file.run(income, id)
  })
  return rewards.length
}
