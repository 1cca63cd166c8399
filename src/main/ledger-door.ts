import { errorMessage } from '../bridge/error-message.ts'
import { refreshLedgerSummary } from './ledger-line.ts'
import { type LedgerMethods, ledgerMethods } from './ledger-methods.ts'

/** The methods after which the rest of the application hears that the ledger changed. */
const ledgerWriteMethods: ReadonlySet<string> = new Set<keyof LedgerMethods>([
  'importCsv',
  'addTransaction',
  'editTransaction',
  'deleteTransactions',
  'restoreTransactions',
  'purgeTransactions',
  'categorizeMany',
  'markReviewed',
  'splitTransaction',
  'unsplitTransaction',
  'createCategory',
  'updateCategory',
  'deleteCategory',
  'mergeCategories',
  'reorderCategories',
  'createRule',
  'updateRule',
  'deleteRule',
  'setAccount',
  'removeAccount',
  'reclassify',
  'resetLedger',
  'importSample',
  'setRegion',
])

/** The window's one way to the ledger: runs the method called `name`. Of an error only its message passes. */
export function callLedgerDoor(name: string, ...args: unknown[]): unknown {
  // A name such as "constructor" is none of ours.
  if (!Object.hasOwn(ledgerMethods, name)) throw new Error(`No budget method called ${name}`)
  const method = ledgerMethods[name as keyof LedgerMethods] as (...args: unknown[]) => unknown
  let result: unknown
  try {
    result = method(...args)
  } catch (error) {
    throw new Error(errorMessage(error))
  }
  if (ledgerWriteMethods.has(name)) refreshLedgerSummary()
  return result
}
