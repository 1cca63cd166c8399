import { writeAndPair } from '../budget/ledger/paired-write.ts'
import { refileTransactions } from '../budget/ledger/transaction-changes.ts'
import { type Filing, recordFilings } from './filings.ts'
import { activeOwnRules, learnFromFiling } from './learned-rules.ts'

/** Files rows as the person chose, and gives how many there were. With `remember` their merchants' next rows follow. */
export function categorizeMany(items: readonly Filing[], remember = false): number {
  return writeAndPair(() => {
    const changed = refileTransactions(items)
    // All filings are recorded before anything is learned from them.
    recordFilings(items)
    const ownRules = remember ? activeOwnRules() : []
    for (const { id, categoryId } of remember ? items : []) {
      if (categoryId != null) learnFromFiling(id, categoryId, ownRules)
    }
    return changed
  })
}
