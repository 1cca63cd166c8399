/*
 * Decides whether a question can be answered at all and, where it cannot, words the reason for the
 * person who asked. `queryProblem` hands the worksheet to a list of checks, each of which returns
 * a finished sentence or null for no objection, and the first sentence wins. A later check can
 * therefore rely on what earlier ones let through. The checks share no state: they read the
 * worksheet and ask the ledger, the plan and the accounts anew.
 */
import { addMonths } from '../../bridge/days.ts'
import { inFirstLedgerMonth } from '../figures/new-merchants.ts'
import { budgetOfMonth } from '../figures/plan-lines.ts'
import { activeBalanceAccounts } from '../ledger/accounts.ts'
import { firstLedgerMonth, ledgerMonths } from '../ledger/row-operations.ts'
import { formatMonthLabel } from '../money/day-labels.ts'
import { formatAmount } from '../money/money-format.ts'
import { nameInAnswer } from '../names/name-in-answer.ts'
import { whereBalancesComeFrom } from './empty-sentences.ts'
import { ledgerExtent, periodRange } from './periods.ts'
import { findCategory } from './row-choice.ts'
import { placePrepositions } from './sentence-words.ts'
import { isNamedMerchant, isPlan, isState, isTimeless, type Worksheet } from './worksheet.ts'

/** Why this ledger cannot answer a worksheet, as a sentence; null when it can. */
export function queryProblem(worksheet: Worksheet): string | null {
  // `checks` is a const declared further down, so this may run only once the module has finished
  // loading.
  for (const check of checks) {
    const problem = check(worksheet)
    if (problem !== null) return problem
  }
  return null
}

/** What a worksheet can never mean comes before what this ledger does not hold. */
const checks: ((worksheet: Worksheet) => string | null)[] = [
  emptyBounds,
  boundsWithoutRows,
  plansOfRows,
  nothingImported,
  monthNotImported,
  ({ period }) =>
    period.kind === 'months' && period.from > period.to ? 'That period runs backwards.' : null,
  ({ scope }) => (scope.kind === 'category' ? unknownCategory(scope.name) : null),
  ({ category }) => (category === undefined ? null : unknownCategory(category)),
  (worksheet) =>
    isPlan(worksheet) && worksheet.period.kind !== 'month'
      ? 'A plan is set per month, so that only works for a single month.'
      : null,
  everyMerchantNew,
  noBalances,
]

function emptyBounds({ minAmount, maxAmount }: Worksheet): string | null {
  // Equal bounds pass, and so does a single bound. A minimum of 100 with a maximum of 50 is
  // refused.
  if (minAmount === undefined || maxAmount === undefined || minAmount <= maxAmount) return null
  const [min, max] = [minAmount, maxAmount].map(formatAmount)
  return `A minimum of ${min} is above the maximum of ${max}, so nothing could match.`
}

function boundsWithoutRows(worksheet: Worksheet): string | null {
  const { metric, minAmount, maxAmount } = worksheet
  // Compared with undefined, since a bound of 0 is a bound too.
  if (minAmount === undefined && maxAmount === undefined) return null
  // Recurring charges pass whatever `isState` says, because their monthly amounts are held against
  // the bounds later. Of the other metrics, states and `net` are refused.
  if (metric === 'recurring' || (!isState(worksheet) && metric !== 'net')) return null
  return 'An amount threshold only applies to transactions, to what they add up to or to their number.'
}

function plansOfRows(worksheet: Worksheet): string | null {
  const { groupBy, scope } = worksheet
  if (!isPlan(worksheet)) return null
  // Plans can be shown as one figure or split by category; a split by anything else would need
  // rows.
  if (groupBy !== 'none' && groupBy !== 'category') {
    return 'A plan target is set per category, so it has no transactions of its own. Ask for the spending in those categories instead.'
  }
  if (scope.kind !== 'merchant' && scope.kind !== 'account') return null
  const name = nameInAnswer(scope.name)
  return `A plan target is set per category, so there is no plan for ${name}. Ask how much you spent ${placePrepositions[scope.kind]} ${name} instead.`
}

function nothingImported(worksheet: Worksheet): string | null {
  // An empty ledger is no obstacle where the answer comes from entered balances or from a stored
  // plan.
  if (ledgerMonths().length > 0 || needsNoRows(worksheet)) return null
  return 'Nothing is imported yet, so there is nothing to look up. Use Import to load a bank export.'
}

/** On the first of a month nobody has imported it yet, and its plan and the balances stand all the same. */
function needsNoRows(worksheet: Worksheet): boolean {
  const { metric, period } = worksheet
  if (metric === 'balance') return activeBalanceAccounts().length > 0
  // The period's kind is tested before `period.month` is read, as other kinds of period need not
  // have one.
  return isPlan(worksheet) && period.kind === 'month' && budgetOfMonth(period.month) !== null
}

function monthNotImported(worksheet: Worksheet): string | null {
  const { period } = worksheet
  const extent = ledgerExtent()
  // Only a single month is checked. A range that merely includes a month without rows goes
  // through.
  if (!extent || period.kind !== 'month' || ledgerMonths().includes(period.month)) return null
  if (isTimeless(worksheet) || needsNoRows(worksheet)) return null
  return `Nothing is imported for ${formatMonthLabel(period.month)}. The ledger ${extent.covers}.`
}

function unknownCategory(name: string): string | null {
  // The lookup is lenient: "Car" finds a car payment category, so only a text that matches no name
  // in either direction is refused. A text that folds to nothing is refused as well.
  if (findCategory(name)) return null
  return `There is no ${nameInAnswer(name)} category in your ledger. The Categories screen lists the ones you have.`
}

function everyMerchantNew({ newMerchants, scope, period }: Worksheet): string | null {
  const first = firstLedgerMonth()
  const { from, label } = periodRange(period)
  // Only the start of the period counts, so a range that begins in the first ledger month is
  // refused even if it runs on for a year. With a ledger that starts in January, the sentence
  // suggests February or later.
  if (!newMerchants || isNamedMerchant(scope) || first === null || !inFirstLedgerMonth(from)) return null
  const where = period.kind === 'all' ? 'in it' : `in ${label}`
  return `Your ledger starts in ${formatMonthLabel(first)}, so every merchant ${where} would look new: nothing earlier shows whether you had paid them before. Ask about ${formatMonthLabel(addMonths(first, 1))} or a later month.`
}

function noBalances({ metric, scope }: Worksheet): string | null {
  // `nothingImported` runs earlier and also catches a balance question without accounts, so this
  // sentence appears only once rows have been imported.
  if (metric !== 'balance' || scope.kind === 'category' || scope.kind === 'merchant') return null
  if (activeBalanceAccounts().length > 0) return null
  return `No account balances are entered. ${whereBalancesComeFrom('them')}`
}
