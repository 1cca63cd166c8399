import type { LedgerSummary } from '../../budget/figures/ledger-summary.ts'
import { formatMonthLabel } from '../../budget/money/day-labels.ts'
import { words } from '../reader/wording.ts'

const counted = 'transactions?|rows|records|months?|data'
const whereImported =
  'imported|loaded|(do|have) (you|i) (have|got)|are there|is there|covered|available|in the ledger'

export const ledgerMetaPattern = words(
  `(how many|number of|count of|what|which) (?:(?!\\?).)*(${counted}) (?:(?!\\?).)*(${whereImported})`,
  'how many transactions|what data do you have|which months are (imported|loaded|covered)',
)

/** How much is imported, and from when; null for another question. `months` are the newest ones. */
export function ledgerCountAnswer(
  question: string,
  { transactions, firstDate, lastDate, accounts }: LedgerSummary,
  months: readonly string[],
): string | null {
  if (!ledgerMetaPattern.test(question)) return null
  if (transactions === 0) {
    return 'No transactions are imported yet. Press "Import" to load a file from your bank.'
  }
  const covered =
    months.length > 0 ? ` Months covered: ${months.map((month) => formatMonthLabel(month)).join(', ')}.` : ''
  const balances = accounts > 0 ? ` ${accounts} account balance${accounts === 1 ? '' : 's'} set.` : ''
  return `${transactions} transactions imported, from ${firstDate} to ${lastDate}.${covered}${balances}`
}
