import { inLedgerTransaction } from './ledger-file.ts'
import { pairChangedRows } from './transfers.ts'

/**
 * Runs a write that can change which rows are moves between the person's own accounts, and finds these anew. Both are
 * kept or neither: a row that was added all the same would be there twice after the next try.
 */
export function writeAndPair<Result>(write: () => Result): Result {
  return inLedgerTransaction(() => {
    const result = write()
    pairChangedRows()
    return result
  })
}
