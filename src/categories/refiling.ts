import { writeAndPair } from '../budget/ledger/paired-write.ts'
import { refileTransactions } from '../budget/ledger/transaction-changes.ts'
import { type Filing, recordFilings } from './filings.ts'
import { activeOwnRules, learnFromFiling } from './learned-rules.ts'
import { readRuleRow } from './row-merchant.ts'

/** Files rows as the person chose, and gives how many there were. With `remember` their merchants' next rows follow. */
export function categorizeMany(items: readonly Filing[], remember = false): number {
  return writeAndPair(() => {
    const before = new Map(remember ? items.map(({ id }) => [id, readRuleRow(id)?.category_id ?? null]) : [])
    const changed = refileTransactions(items)
    // All filings are recorded before anything is learned from them.
    recordFilings(items)
    const ownRules = remember ? activeOwnRules() : []
    for (const { id, categoryId } of remember ? items : []) {
      if (categoryId != null) learnFromFiling(id, categoryId, before.get(id)!, ownRules)
    }
    return changed
  })
}
