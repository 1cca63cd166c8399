import {
  endOfList,
  isNamedMerchant,
  type Metric,
  plainTotal,
  type Worksheet,
} from '../../budget/query/worksheet.ts'
import type { PlanContext } from '../../payloads/plan-context.ts'
import { accountsThatAre, accountsWithMoney } from './account-kinds.ts'
import { refineBalanceScope } from './balance-scope.ts'
import { merchantScope } from './merchants.ts'
import { asksWhereToSave } from './metric.ts'
import type { MetricDecision, QuestionReading } from './metric-decision.ts'
import { readAskedCount } from './ranking.ts'
import { largestWords, smallestWords } from './reader-words.ts'
import { ledgerSpelling, userCapitalisation } from './spellings.ts'
import { words } from './wording.ts'
import {
  countOfIncome,
  countOfLargest,
  groupOfAggregate,
  groupOfNames,
  groupsOfBound,
  latestCharge,
  mendGrouping,
  newestRows,
  orderOfRows,
  rank,
  shape,
} from './worksheet-groups.ts'
import {
  allTime,
  averageOverMonths,
  averageOverWholeMonths,
  compare,
  lastWholeYear,
  listedMonths,
  rowsOfDays,
} from './worksheet-times.ts'

/** A question on its way: `lookup` is its text without amount bounds. */
export type Lookup = QuestionReading & MetricDecision & { lookup: string }

/** Changes the worksheet that is being made. */
type WorksheetStep = (worksheet: Worksheet, question: Lookup) => void

/** The worksheet of a question whose parts are read; null where it cannot hold them all. */
export function writeWorksheet(lookup: Lookup, metric: Metric): Worksheet | null {
  const { things, time, bounds, text, question, context } = lookup
  const { scope, account, category, among } = things
  const worksheet: Worksheet = {
    ...plainTotal(metric, scope, time.period),
    ...(time.reading && { reading: time.reading }),
    ...(account && { account }),
    ...(category && { category }),
    ...(among && { among }),
    ...bounds,
  }
  for (const step of worksheetSteps) step(worksheet, lookup)
  // One list is all that a worksheet holds: accounts or shops, and months that leave some out, are two.
  if (among && worksheet.among !== among) return null
  return refineBalanceScope(applyLedgerSpellings(worksheet, question, context), text, context)
}

/** The worksheet with each name as the ledger spells it, or as it was typed with capitals. */
export function applyLedgerSpellings(
  worksheet: Worksheet,
  question: string,
  context: PlanContext,
): Worksheet {
  const spelled = (name: string) => ledgerSpelling(name, question, context)
  const { scope, account, category } = worksheet
  return {
    ...worksheet,
    scope: spelledScope(scope, question, context),
    ...(account === undefined ? {} : { account: spelled(account) }),
    ...(category === undefined ? {} : { category: spelled(category) }),
  }
}

function spelledScope(scope: Worksheet['scope'], question: string, context: PlanContext): Worksheet['scope'] {
  if (scope.kind === 'all') return scope
  if (isNamedMerchant(scope)) {
    // Who the merchants are was decided with the whole question before it.
    if (scope.members) return { ...scope, name: userCapitalisation(scope.name, question) }
    const known = merchantScope(scope.name, question, context)
    if (known) return known
  }
  return { ...scope, name: ledgerSpelling(scope.name, question, context) }
}

const past = words('over|past|exceed\\w*|blew|blown|blowing|blow|bust|busted')
const whichLines = words(
  'which|what|anywhere|anything|any of|any categor\\w*|where|(go|went|gone|going) over(?! (budget|plan|target|my|the)\\b)',
)

function onlyOver(worksheet: Worksheet, { lookup, metric }: Lookup): void {
  const isAsked = metric === 'remaining' && past.test(lookup) && whichLines.test(lookup)
  if (isAsked && worksheet.scope.kind === 'all') worksheet.onlyOver = true
}

const whichAccount = words(
  '(which|what) (\\S+ ){0,2}?(cards?|accounts?|loans?|debts?|balances?)',
  '(highest|biggest|largest|lowest|smallest) (\\S+ ){0,2}?(loan|mortgage|debt|balance)',
)
const theMost = words('highest|higher|biggest|bigger|largest|larger|most|more')
const theLeast = words('lowest|lower|smallest|smaller|least|less')
const owing = words('owe|owed|owing|debts?|cards?|loans?|mortgage')

/** "Which card has the higher balance?" picks one of them: a balance has no other time to be set against. */
function oneOfBalances(worksheet: Worksheet, { lookup, metric, context }: Lookup): void {
  const isLeast = theLeast.test(lookup)
  if (metric !== 'balance' || !whichAccount.test(lookup) || !(isLeast || theMost.test(lookup))) return
  Object.assign(worksheet, { compare: 'none', groupBy: 'none', aggregate: 'total' })
  Object.assign(worksheet, endOfList(isLeast ? 'smallest' : 'largest', worksheet.rank))
  delete worksheet.rank
  // A mortgage is no account with much money.
  const isOfMoney = !owing.test(lookup) && worksheet.scope.kind === 'all' && !worksheet.among
  const holding = accountsWithMoney(context)
  if (isOfMoney && holding.length > 0) worksheet.among = { kind: 'account', names: holding }
}

const dearest = words(largestWords, 'top')
const cheapest = words(smallestWords)

/** "Which of my subscriptions is the biggest?" wants one. */
const severalCharges = words(
  '(highest|biggest|largest|priciest|expensive|lowest|smallest|cheapest) (\\S+ )?(bills|subscriptions|charges|payments|memberships)',
)
const fewCharges = 3

/** "What is my biggest subscription?", "my three biggest bills" */
function someOfRecurring(worksheet: Worksheet, { lookup, metric }: Lookup): void {
  if (metric !== 'recurring') return
  const count = readAskedCount(lookup) ?? (severalCharges.test(lookup) ? fewCharges : 1)
  const end = cheapest.test(lookup) ? 'smallest' : dearest.test(lookup) && count > 0 ? 'largest' : null
  if (!end) return
  // "My second and third biggest bills" are among the largest three.
  Object.assign(worksheet, endOfList(end, count === 1 ? worksheet.rank : 1, count))
  delete worksheet.rank
}

const subscribed = words('subscriptions?|memberships?')
const allThatRepeats = words(
  'recurring|repeat(s|ing)?|bills?|charges?|payments?|contracts|renewals?|everything',
)

/** "My subscriptions" are what repeats beside the bills. */
function onlySubscriptions(worksheet: Worksheet, { lookup, metric }: Lookup): void {
  const { scope, category } = worksheet
  if (metric !== 'recurring' || scope.kind === 'merchant' || scope.kind === 'category' || category) return
  if (subscribed.test(lookup) && !allThatRepeats.test(lookup)) worksheet.withoutBills = true
}

const eachCard = words('(which|what|by|per|each) (credit)? cards?')

/** "Which card did I use most?" is none of the other accounts. */
function onlyCards(worksheet: Worksheet, { lookup, metric, context }: Lookup): void {
  if (worksheet.groupBy !== 'account' || metric === 'balance' || !eachCard.test(lookup)) return
  const names = accountsThatAre('credit', context)
  // Beside a single one, an account has a card too.
  if (names.length > 1) worksheet.among ??= { kind: 'account', names }
}

const whichIsMore = words('which\\b[^?]*\\b(higher|more|bigger|larger|lower|less|smaller|cheaper|pricier)')
const twoSides = words('than|or|versus|vs|compared?|between')

function framing(worksheet: Worksheet, { lookup }: Lookup): void {
  if (asksWhereToSave(lookup)) worksheet.framing = 'where-to-save'
  else if (whichIsMore.test(lookup) && twoSides.test(lookup)) worksheet.framing = 'which'
}

/** Taken in this order. */
const worksheetSteps: readonly WorksheetStep[] = [
  shape,
  countOfIncome,
  averageOverMonths,
  rank,
  groupOfAggregate,
  compare,
  latestCharge,
  allTime,
  newestRows,
  rowsOfDays,
  onlyOver,
  mendGrouping,
  groupOfNames,
  averageOverWholeMonths,
  lastWholeYear,
  listedMonths,
  countOfLargest,
  groupsOfBound,
  orderOfRows,
  oneOfBalances,
  someOfRecurring,
  onlySubscriptions,
  onlyCards,
  framing,
]
