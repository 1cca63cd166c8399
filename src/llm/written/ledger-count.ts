import type { LedgerSummary } from '../../budget/figures/ledger-summary.ts'
import { formatMonthLabel, plainDayLabel } from '../../budget/money/day-labels.ts'
import { counted } from '../../budget/query/sentence-words.ts'
import { words } from '../reader/wording.ts'

// "How many months of expenses do I have?" asks how long the money lasts.
const things = 'transactions?|rows|records|months?(?! of\\b)|data'
const ledger = '(my|our|the|this) (data|ledger|history|records)'
const whereImported =
  'imported|loaded|(do|have) (you|i) (have|got)|are there|is there|covered|available|in the ledger'

const ledgerMetaPattern = words(
  `(how many|number of|count of|what|which) (?:(?!\\?).)*(${things}) (?:(?!\\?).)*(${whereImported})`,
  'how many transactions|what data do you have|which months are (imported|loaded|covered)',
  'how many accounts (do (i|we) have|are there)',
  `how much (data|history) (do (i|we|you) have|is there)|how (old|new|recent) is ${ledger}`,
  `(date range|dates?|period|time ?span) (of|in|for|does|do) ${ledger}`,
  `when (does|do|did) ${ledger} (start|begin|end|stop)|is ${ledger} (up to date|current|complete)`,
)

/** Without such a word "how many transactions?" behind a figure asks for those of the figure. */
export const namesLedger = words(whereImported, ledger, 'data|history|accounts|months?')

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
  const balances = accounts > 0 ? ` ${counted(accounts, 'account balance')} set.` : ''
  return `${counted(transactions, 'transaction')} in your ledger, from ${plainDayLabel(firstDate!)} to ${plainDayLabel(lastDate!)}.${covered}${balances}`
}

const asksWaiting = words(
  '(how many|number of|count of) .* (needs?|needing|waits?|waiting|left|flagged) .* (reviews?|reviewed|reviewing|filed?|categori[sz]ed?)',
  '(how many|number of|count of) .* (to review|flagged|unreviewed|uncategori[sz]ed)',
)

/** How many rows wait for the person; null for another question. */
export function waitingAnswer(question: string, count: () => number): string | null {
  if (!asksWaiting.test(question)) return null
  const waiting = count()
  if (waiting === 0) return 'None: every transaction has been filed.'
  const [rows, them] =
    waiting === 1 ? ['1 transaction needs', 'it'] : [`${waiting} transactions need`, 'them']
  return `${rows} review. "Needs review", on Transactions, lists ${them}.`
}
