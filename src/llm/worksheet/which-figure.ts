/*
 * Settles which sum a question about one merchant asks for, where payments, receipts, the latest
 * charge or a repeating one could each be meant. Patterns read the wording, and trial worksheets
 * sent through runQuery show what the ledger holds. Three checks share one record of the question
 * and run in turn until one gives a worksheet to use instead or a question with options; null from
 * all of them leaves the asked worksheet standing. The check on which way the money went is also
 * exported for use by itself.
 */
import { isSameAmount } from '../../budget/money/money-format.ts'
import type { RunQuery } from '../../budget/query/query-records.ts'
import { isNamedMerchant, type MerchantScope, type Worksheet } from '../../budget/query/worksheet.ts'
import type { PlanContext } from '../../payloads/plan-context.ts'
import { merchantNames } from '../reader/ledger-names.ts'
import { plainKey } from '../reader/name-forms.ts'
import { salaryNouns } from '../reader/reader-words.ts'
import { whole, words } from '../reader/wording.ts'
import type { Option } from '../turn/turn-records.ts'
import { namesTime } from './named-time.ts'
import { asWholeSum } from './whole-list.ts'

/** Another worksheet to answer, or a question back with its options. */
type WhichFigure = { use: Worksheet } | { question: string; options: Option[] }

/** What a question about one merchant means where the ledger has several figures for it; null where it is clear. */
export function askWhichFigure(
  question: string,
  worksheet: Worksheet,
  plan: PlanContext,
  runQuery: RunQuery,
): WhichFigure | null {
  const { scope, newMerchants } = worksheet
  if (!isNamedMerchant(scope) || newMerchants) return null
  // asWholeSum drops picks, ranks and comparisons but leaves rows and yearly, so those two are
  // cleared here; the period stays as asked.
  const asked = {
    question,
    worksheet,
    scope,
    plan,
    runQuery,
    plain: { ...asWholeSum(worksheet), rows: undefined, yearly: undefined },
  }
  // The namesakes go first: with charges but no income under the short name, asMoneyWent could
  // turn the question to spending before the longer-named payer was looked for.
  return namesakeThatPaid(asked) ?? paidOrReceived(asked) ?? whatItCosts(asked)
}

type Asked = {
  question: string
  worksheet: Worksheet
  scope: MerchantScope
  /** The same merchant and time, everything asked about its shape aside. */
  plain: Worksheet
  plan: PlanContext
  runQuery: RunQuery
}

/**
 * An error, an empty result, one of another kind and a sum that equals zero as money all give
 * exactly 0, so callers can compare with 0 directly.
 */
function totalOf(worksheet: Worksheet, runQuery: RunQuery): number {
  const answer = runQuery(worksheet)
  if (answer.error !== undefined || answer.result.empty || answer.result.otherKind) return 0
  return isSameAmount(answer.result.total, 0) ? 0 : answer.result.total
}

/**
 * Counts charges instead of adding them up, so that refunds which cancel a charge can't hide that
 * something was paid. The high limit replaces the 8 that asWholeSum sets, and rows of zero or less
 * don't count.
 */
function chargesOf(worksheet: Worksheet, runQuery: RunQuery): number {
  const answer = runQuery({ ...worksheet, metric: 'spend', groupBy: 'transaction', limit: 100_000 })
  if (answer.error !== undefined || answer.result.otherKind) return 0
  return answer.result.rows.filter(({ amount }) => amount > 0).length
}

/** "How much has Acme paid me", when only "Acme Payroll" did. */
function namesakeThatPaid({ worksheet, scope, plan, runQuery }: Asked): WhichFigure | null {
  // Only an income question that found nothing is widened; the merchant's own income is never
  // mixed with a namesake's.
  if (worksheet.metric !== 'income' || totalOf(worksheet, runQuery) !== 0) return null
  // The space at the end asks for a further word: "acme " begins "acme payroll", but neither
  // "acmeology" nor "acme" itself.
  const start = `${plainKey(scope.name)} `
  const namesakes = merchantNames(plan).all.filter(({ keys }) => keys.some((key) => key.startsWith(start)))
  const members = [...(scope.members ?? [scope.name]), ...namesakes.map(({ name }) => name)]
  const use: Worksheet = { ...worksheet, scope: { ...scope, members } }
  return totalOf(use, runQuery) === 0 ? null : { use }
}

/**
 * "Sent" and "gave" need "I" or "we" before them, because "sent me" is money in.
 */
const spendingWord = words(
  'spend|spent|spending|pay|paid|paying|payments?|costs?|costing|charge|charged|charges|charging',
  'bought|buy|buying|purchased?|purchases|owed?|bill|billed|bills|subscription',
  '(i|we) (send|sent|give|gave|given|donated?)',
)
const moneyInWord = words(
  '(make|made|makes|making|earn|earned|clear|cleared|take|took|bring|brought)( \\S+){0,2} (from|off|at)',
  'get|got|gotten|receive|received|receives|receiving|refund|refunds|refunded|reimburs\\p{L}*|payouts?',
  `deposits?|deposited|${salaryNouns}|stipend|income|earnings`,
  '(came|come|comes|money) in|credited|credits?|(sent|gave|paid|pay) me|back from',
)
const rowsOrSides = words(
  'transactions?|rows?|list|show|every|compare|comparison|versus|vs\\.?|against|how (many|often)',
)

const theyPay = words('(did|does|has|have) (?!(i|we|you)\\b)[^?]{2,40}? (pay|paid)(?! (for|to|on)\\b)')

/** "Kindergeld this year", "how much did Lumen Studio pay?": where all money went one way and no word says which, it is that one. */
export function asMoneyWent(question: string, worksheet: Worksheet, runQuery: RunQuery): Worksheet | null {
  const { metric, scope, rows } = worksheet
  if ((metric !== 'spend' && metric !== 'income') || !isNamedMerchant(scope) || rows) return null
  const isPayer = theyPay.test(question)
  const said = metric === 'spend' ? spendingWord : moneyInWord
  // "Lumen Studio payments" can go either way.
  const text = question.replace(theyPay, ' ').replace(/\bpayments?\b/i, ' ')
  // A word that agrees with the present metric settles it. The payer phrase was cut out first, or
  // the "pay" of "how much did Lumen Studio pay?" would pass for the user's own spending and keep
  // the metric at spend.
  if (said.test(text) || (isPayer && metric === 'income')) return null
  const plain = asWholeSum(worksheet)
  const [paid, received] = [
    chargesOf(plain, runQuery) > 0,
    totalOf({ ...plain, metric: 'income' }, runQuery) !== 0,
  ]
  // The two ways differ: a named payer turns spend to income even where charges exist, while
  // income turns to spend only where nothing was received.
  if (metric === 'spend') return received && (isPayer || !paid) ? { ...worksheet, metric: 'income' } : null
  return paid && !received ? { ...worksheet, metric: 'spend' } : null
}

/** "Venmo in May?" */
function paidOrReceived({ question, worksheet, scope, plain, runQuery }: Asked): WhichFigure | null {
  const { metric, groupBy, compare, period } = worksheet
  const other = asMoneyWent(question, worksheet, runQuery)
  if (other) return { use: other }
  // A grouped or compared answer keeps its shape; two plain sums would be no choice between
  // readings of it.
  if ((metric !== 'spend' && metric !== 'income') || groupBy !== 'none' || compare !== 'none') return null
  if ([rowsOrSides, spendingWord, moneyInWord].some((wording) => wording.test(question))) return null
  const [paid, received] = [
    { ...plain, metric: 'spend' as const },
    { ...plain, metric: 'income' as const },
  ]
  // Asks only when both options lead to something. With 3 charges and no income, for example,
  // there is nothing to choose.
  if (chargesOf(paid, runQuery) === 0 || totalOf(received, runQuery) === 0) return null
  const when = period.kind === 'all' ? '' : ' in that period'
  return {
    question: `Money went both ways with ${scope.name}${when}. Which do you mean?`,
    options: [
      { label: `Paid to ${scope.name}`, query: paid },
      { label: `Received from ${scope.name}`, query: received },
    ],
  }
}

const something = '[^?]{1,40}?'
const costQuestion = words(
  `(what|how much) (does|do|did|is|was|has|have) (my|the|our)? ${something} (costs?|costed)`,
  '(how much|what) (do|did|have) (i|we) (pay|paid)',
  `(how much|what) (does|did|has) ${something} charge (me|us)`,
)
const priceQuestion = whole(
  `(and|so|but|ok|okay)? how much (is|was|are|were) (my|the|our)? ${something} \\??`,
)
const timeOrMeasure = words(
  'latest|most recent|newest|last (one|charge|payment|time|bill)|currently?|now|these days|at the moment|today',
  'total|altogether|all together|so far|overall|to date|ever|in all|all time',
  '(a|per|each|every) (year|month|week|charge|time)|yearly|annual|annually|monthly|weekly',
  'how (many|often)|average|typical(ly)?|usual(ly)?|normal(ly)?|biggest|largest|smallest|history|by (month|merchant|category)',
)
const paidInAll = words("(have|has|'ve) (i|we|you)? (paid|spent|put|given)", 'did (i|we) pay at')
/**
 * The lookahead keeps "my last month" from being read as the last payment.
 */
const newest = words(
  '(my|the|our) (last|latest|newest|most recent)(?! (day|week|month|quarter|year|time)\\b)',
)
const past = words('did|was|were|has|have|had|paid')

/** "What does Netflix cost?" can mean one payment, all of them or a year. */
function whatItCosts({ question, worksheet, scope, plan, plain, runQuery }: Asked): WhichFigure | null {
  const { metric } = worksheet
  if (metric !== 'spend' && metric !== 'recurring' && metric !== 'any') return null
  if (!costQuestion.test(question) && !priceQuestion.test(question)) return null
  if (moneyInWord.test(question) || namesTime(question, plan)) return null
  // All time is right here, because a question that names a time has already been left alone
  // above.
  const total: Worksheet = { ...plain, metric: 'spend', period: { kind: 'all' } }
  const latest: Worksheet = { ...total, groupBy: 'transaction', latest: true }
  // "How much was my last Costco run?"
  if (newest.test(question)) return { use: latest }
  // Has to follow the test for the newest payment, as "latest" is in both patterns and would end
  // here with null. With fewer than two charges, the latest payment and the total don't differ, so
  // no question is needed.
  if (timeOrMeasure.test(question) || chargesOf(total, runQuery) < 2) return null
  if (paidInAll.test(question)) return { use: total }
  const repeating: Worksheet = { ...total, metric: 'recurring' }
  const yearly: Worksheet = { ...repeating, yearly: true }
  const isRepeating = isOneCharge(yearly, runQuery)
  // "What does Netflix cost?" gets the repeating charge at once if there is exactly one. "What did
  // Netflix cost?" looks back, so it gets the options, with the yearly estimate as a third.
  if (isRepeating && !past.test(question)) return { use: repeating }
  return {
    question: `For ${scope.name}, do you mean:`,
    options: [
      { label: 'Latest payment', query: latest },
      { label: 'Total paid', query: total },
      ...(isRepeating ? [{ label: 'Estimated yearly cost', query: yearly }] : []),
    ],
  }
}

/**
 * Two repeating rows for one merchant, or a row without its charge or cadence, give no single
 * price to quote.
 */
function isOneCharge(worksheet: Worksheet, runQuery: RunQuery): boolean {
  const answer = runQuery(worksheet)
  if (answer.error !== undefined || answer.result.rows.length !== 1) return false
  const [{ charge, cadence }] = answer.result.rows
  return charge !== undefined && cadence !== undefined
}
