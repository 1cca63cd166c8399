import { monthOf } from '../../../bridge/days.ts'
import {
  hasGroups,
  isMoneyIn,
  isState,
  tellsSpending,
  type Worksheet,
} from '../../../budget/query/worksheet.ts'
import { yearlyWordsPattern } from '../../reader/reader-words.ts'
import { whole, words } from '../../reader/wording.ts'
import { withoutIdleExclusions } from '../../worksheet/left-out.ts'
import { namesTime } from '../../worksheet/named-time.ts'
import { readWorksheetOrAsk, type WorksheetReading } from '../../worksheet/read-or-ask.ts'
import { toldBefore } from '../told-before.ts'
import type { Turn } from '../turn.ts'
import { changesLast, pointsBack } from './about-last-answer.ts'
import { goingOn, inLastPeriod } from './last-period.ts'

/**
 * A question as a worksheet, when it says by itself what it is about. "And in April?" or "how much did I spend there?"
 * goes on from the last answer, and read alone it would come to all spending.
 */
export function readWholeQuestion(turn: Turn, question = turn.question): WorksheetReading | null {
  const { plan, typed, last } = turn
  // "And Costco?" goes on from nothing where the last answer had no figure.
  const asked = last?.query && !inAccount.test(question) ? question : question.replace(joining, '')
  const read = (allowDefault?: boolean) => readWorksheetOrAsk(asked, plan, { typed, allowDefault })
  const goesOn =
    last !== undefined && Boolean(last.query || last.combined || last.pending || last.declined || last.facts)
  const strict = goesOn ? read(false) : null
  const reading = strict ?? read()
  if (!reading || !('worksheet' in reading)) return reading
  const { worksheet } = reading
  if (pointsBack(question, worksheet)) return null
  // "Is the rent paid already?" is about now, whatever was told before.
  if (isNarrow(worksheet) && paidByNow.test(question) && !namesTime(question, plan)) {
    const month = monthOf(turn.context.todayIso)
    return { worksheet: { ...worksheet, period: { kind: 'month', month } } }
  }
  if (!goesOn) return reading
  // "What's my biggest expense besides rent?" behind train rides is no question about those: they hold no rent.
  if (strict && opening.test(question) && leavesOutOther(turn, worksheet))
    return { worksheet: inLastPeriod(turn, worksheet) }
  // "What do we earn in a year?" behind the bonus is about all of it.
  const isOfYear = isMoneyIn(worksheet) && yearlyWordsPattern.test(question)
  // "The net for the month" is of the one that was told.
  const hasPeriod = isOfYear || namesTime(question.replace(/ for the month[\s?.!]*$/i, ''), plan)
  const told = { question, worksheet, last: last.query, hasPeriod }
  if (changesLast(question, toldBefore(turn), hasPeriod)) return null
  // A thing that is named can take its measure only from an earlier figure.
  const hadFigure = turn.history.some(({ state }) => state?.query || state?.facts)
  const isWhole = asksForSpending(told)
    ? strict !== null
    : isNarrow(worksheet)
      ? asksAboutThing(told, strict !== null) || !hadFigure
      : worksheet.newMerchants === true ||
        asksForAll.test(question) ||
        // There is no figure that it could go on from.
        (!last.query && measureAlone.test(question)) ||
        // What the ledger lacks has no groups: "spending by category" is about all of it.
        (last.declined && strict !== null && hasGroups(worksheet) && !goingOn.test(question)) ||
        ((strict !== null || worksheet.compare !== 'none') && asksAboutAll(told))
  return isWhole ? { worksheet: told.hasPeriod ? worksheet : inLastPeriod(turn, worksheet) } : null
}

/** Whether a question leaves out what the last answer had none of. */
function leavesOutOther({ last, context }: Turn, { exclude, scope }: Worksheet): boolean {
  if (!last?.query || !exclude?.length || !isNarrow(last.query) || scope.kind !== 'all') return false
  return withoutIdleExclusions({ ...last.query, exclude }, context.runQuery).exclude === undefined
}

const paidByNow =
  /^\W*(?:(?:and|so|but|ok)\s+)*(?:is|are|has|have|did)\b(?=.*\b(?:already|yet)\b).*\b(?:paid|pay|charged?|billed?|debited?|collect(?:ed)?|take|taken|took|go|gone|come|came)\b/i

const joining = /^\s*(?:(?:ok|okay|so|and|also|plus|only|just|what about|how about)[\s,]+)+/i

type Asked = {
  question: string
  worksheet: Worksheet
  /** What the last answer told. */
  last: Worksheet | undefined
  hasPeriod: boolean
}

const spending = words('spending|expenses?')

/** "Spending by category", or on a card, behind the pay or the fees is about neither. "And spending?" goes on from them. */
function asksForSpending({ question, worksheet, last }: Asked): boolean {
  if (last === undefined || tellsSpending(last) || worksheet.metric !== 'spend') return false
  const saysMore = isNarrow(worksheet) || asksMoreThanSum(worksheet)
  return saysMore && spending.test(question) && !goingOn.test(question)
}

const saysWho = words("i|i've|i'm|me|my|we|we've|us|our|goes|go|went|did|does|do")
/** "Us" may be the country. */
export const person: RegExp = words("i|i've|i'm|me|my|mine|we|we've|our")
/** How a question begins that stands by itself. "What about coffee?" leaves open what about it. */
export const opening: RegExp =
  /^\s*(?:(?:and|but|so|or|also|then|now|ok|okay|well),? )*(?!(?:what|how) about\b)(?:how (?:much|often|many times)|what|what['’]?s|which|when|where|who|did|do|does|am|is|are|any|was|were|have|has|show|list|give|tell)\b/i

const inAccount = /\b(?:what['’]?s|what is|how much(?: money)? is) (?:left )?in (?:my |our |the )?\p{L}+/iu

/** "How much was Lyft in April?", but neither "and Lyft" nor "how many rides". */
function asksAboutThing({ question, worksheet, last, hasPeriod }: Asked, hasMeasure: boolean): boolean {
  // "And what's in checking?" behind what a shop got is about no shop.
  if (hasMeasure && worksheet.metric === 'balance' && inAccount.test(question)) return true
  // "How much at Lyft?" leaves open what "how much goes to shopping?" says.
  if (opening.test(question) && (hasPeriod || last === undefined || saysWho.test(question))) return true
  if (hasPeriod && /\btotal\b/i.test(question)) return true
  // "Spotify by month" says all that it needs.
  if (last === undefined && hasGroups(worksheet)) return true
  if (hasMeasure) return hasPeriod || person.test(question) || isState(worksheet)
  // Wages come in. Else what has no measure means that of the last answer, where it can have it.
  if (worksheet.metric !== 'spend') return hasPeriod
  return hasPeriod && (last === undefined || isPlainTotal(last))
}

function isPlainTotal({ metric, groupBy, compare, aggregate, asCount, rows }: Worksheet): boolean {
  return (
    metric === 'spend' &&
    groupBy === 'none' &&
    compare === 'none' &&
    aggregate === 'total' &&
    !asCount &&
    !rows
  )
}

const measureAlone = whole('(spending|expenses|income) [?.!]*')
const asksForAll = words(
  '(all|total|overall|entire|whole) (of)? (my|our|the)? (spending|expenses|income|money)|everything',
)
// "How much did I pay in 2025?" means whoever was spoken of.
const ownMeasure = words(
  'spend|spent|spending|expenses?|outgoings|income|earn|earned|earnings|made|make|(pay|paid|pays) (me|us)|came in|come in|went out|cash flow',
  'save|saved|saving|savings?|budgets?|plan|target|left|remaining|owe|balances?|debts?|worth|money|cash|ahead(?= (in|during|last|this)\\b)',
  'transactions?|purchases?|buy|bought|deposits?|subscriptions?|bills?|recurring|repeats?',
)

// "Did I spend more in April?" sets April against the last answer.
const comparing = words('more|less|fewer|higher|lower|bigger|smaller')
const otherSide = words('than|vs\\.?|versus|or|compared?')

/** A ranking, groups, a comparison or what was saved: no short follow-up says as much. */
function asksMoreThanSum(worksheet: Worksheet): boolean {
  const { metric, aggregate, ranked, compare } = worksheet
  const isOfRows = metric === 'spend' || metric === 'count' || metric === 'any'
  return !isOfRows || aggregate !== 'total' || ranked === true || compare !== 'none' || hasGroups(worksheet)
}

/** Whether a question that names no thing means all there is, though the last answer may have been about one. */
function asksAboutAll({ question, worksheet, last, hasPeriod }: Asked): boolean {
  if (comparing.test(question) && !otherSide.test(question)) return false
  const isOfPart = last !== undefined && isNarrow(last) && !isState(last)
  // "And what did I spend in April?" behind a shop goes on with that.
  if (isOfPart && goingOn.test(question)) return false
  const isOwn = person.test(question)
  const saysWhat = ownMeasure.test(question) || (asksMoreThanSum(worksheet) && (isOwn || !isOfPart))
  return saysWhat && (hasPeriod || isState(worksheet) || (isOwn && !isOfPart))
}

/** Whether a worksheet is about a part of the money: a shop, a category, an account, an amount. */
export function isNarrow({
  scope,
  account,
  accountKind,
  category,
  among,
  minAmount,
  maxAmount,
}: Worksheet): boolean {
  if (scope.kind !== 'all' || account || accountKind || category) return true
  return (among !== undefined && among.kind !== 'month') || minAmount !== undefined || maxAmount !== undefined
}
