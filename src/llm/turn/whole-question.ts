import { displayMerchant } from '../../budget/names/display-name.ts'
import {
  hasGroups,
  isExtreme,
  isMoneyIn,
  isOneRow,
  isPlan,
  isState,
  isTimeless,
  type Worksheet,
} from '../../budget/query/worksheet.ts'
import type { PlanContext } from '../../payloads/plan-context.ts'
import { saysAllTime } from '../reader/all-time.ts'
import { nameKey } from '../reader/name-forms.ts'
import { withoutUntil } from '../reader/plan-patterns.ts'
import type { ReadingHint } from '../reader/read-question.ts'
import { words } from '../reader/wording.ts'
import { namesPeriod } from '../worksheet/named-time.ts'
import { readWorksheetOrAsk, type WorksheetReading } from '../worksheet/read-or-ask.ts'
import { isOfCategory, isOfIncome, type Told } from '../worksheet/told.ts'
import { toldBefore } from './told-before.ts'
import type { Turn } from './turn.ts'

/**
 * A question as a worksheet, when it says by itself what it is about. "And in April?" or "how much did I spend there?"
 * goes on from the last answer, and read alone it would come to all spending.
 */
export function readWholeQuestion(
  turn: Turn,
  question = turn.question,
  hint: ReadingHint | null = null,
): WorksheetReading | null {
  const { plan, typed, last } = turn
  // "And Costco?" goes on from nothing where the last answer had no figure.
  const asked = last?.query ? question : question.replace(joining, '')
  const read = (allowDefault?: boolean) => readWorksheetOrAsk(asked, plan, { typed, hint, allowDefault })
  const goesOn =
    last !== undefined && Boolean(last.query || last.combined || last.pending || last.declined || last.facts)
  // A hint says what is measured.
  const strict = goesOn ? read(hint !== null) : null
  const reading = strict ?? read()
  if (!reading || !('worksheet' in reading)) return reading
  const { worksheet } = reading
  if (pointsBack(question, worksheet)) return null
  if (!goesOn) return reading
  const earlier = turn.history.findLast(({ state }) => state?.query)?.state?.query
  const told = { question, worksheet, last: last.query, earlier, hasPeriod: namesPeriod(question, plan) }
  if (changesLast(told, toldBefore(turn)) || (last.query && isShopAlone(question, plan))) return null
  // A thing that is named can take its measure only from an earlier figure.
  const hadFigure = turn.history.some(({ state }) => state?.query || state?.pending || state?.facts)
  const isWhole = isNarrow(worksheet)
    ? asksAboutThing(told, strict !== null) || !hadFigure || goesOnUnread(told)
    : worksheet.newMerchants === true ||
      asksForAll.test(question) ||
      isSameSum(told) ||
      comparesAll(told) ||
      (strict !== null && asksAboutAll(told))
  return isWhole ? { worksheet: told.hasPeriod ? worksheet : inLastPeriod(turn, worksheet) } : null
}

const joining = /^\s*(?:(?:and|also|plus|what about|how about)[\s,]+)+/i
const lead = '^\\s*(?:(?:and|but|so|or|ok|okay|then|now),? )*'
const theRows =
  '(?:(?:can|could) (?:i|you) |let me )?(?:show|list|see|display|give)(?: me)? (?:all )?(?:the|these|those) (?:individual |single )?(?:transactions|rows|charges|purchases|orders|payments|items)[\\s?.!]*$'
// "Only what I spent at Costco", "against April", "I mean March", "everything but rent", "show me the transactions".
const onlyChanges = new RegExp(
  `${lead}(?:(?:the )?same|only|just|vs\\.?|versus|against|than|compared|more than|less than|higher|lower|(?:i mean|i meant|no|nope|sorry|oops|wait|actually)(?!,? (?:how|what|when|where|who|which) (?:much|did|do|does|is|are|was|were|has|have))|make (?:it|that)|(?:everything|all) (?:but|except)|${theRows})(?![\\p{L}\\p{N}])`,
  'iu',
)
const whatIsLeft = words(
  "(what|whats|what's|how much) (is|was|do (i|we) have|did (i|we) have)? (still)? left (over)? ((of|from) (it|that))? (then|afterwards|after that|(at|by|in) the end)?(?= *[?.!]*$)",
)
const againstPlan = words(
  "(what|whats|what's|how much) (is|was|do (i|we) have|did (i|we) have)? (still)? left (over)? (to spend)? ((for|of|in|on) (it|that))?(?= *[?.!]*$)",
  '(did|have|am|was|are|were|is|has) (i|we|it|that) (go|gone|went)? over (it|that)? ((my|the|its)? (budget|plan|target|limit))?(?= *[?.!]*$)',
  '(how (far|much)|by how much) (over|under) (am|are|is|was|were)? (i|we|it)?(?= *[?.!]*$)',
)
const ofPlanned = words(
  '(what|how much) (did|have|has) (i|we|it) (actually|really|already)? (spend|spent|use|used|pay|paid|cost) (on it|so far)?(?= *[?.!]*$)',
)
const whichMonth = words('(which|what) month')
const whoOrWhere = new RegExp(`${lead}(?:who|where|when) (?:did|do|was|were) (?:i|we|that|it)\\b`, 'i')

/** Whether a question that could stand alone works on what was just told. */
function changesLast({ question, hasPeriod }: Asked, told: Told | null): boolean {
  if (onlyChanges.test(question)) return true
  if (!told || hasPeriod) return false
  if (whatIsLeft.test(question) && isOfIncome(told)) return true
  const last = told.query
  const asksOfPlan = againstPlan.test(question) || (isPlan(last) && ofPlanned.test(question))
  if (asksOfPlan && isOfCategory(told)) return true
  return (
    (last.groupBy === 'month' && whichMonth.test(question)) ||
    ((isOneRow(last) || last.rows !== undefined) && whoOrWhere.test(question))
  )
}

const rowWord =
  '(?:anything|something|everything|things?|stuff|all|money|charges?|transactions?|purchases?|payments?|bills?|subscriptions?|merchants?|shops?|stores?|places?|months?|days?|categories|rides?|trips?|visits?|orders?|meals?|items?)'
const relative = new RegExp(
  `\\b(${rowWord}) that\\b(?! (?:day|week|month|quarter|year|time)\\b)|\\b(?:is|are|was|were|has|have) there\\b|\\bthere (?:is|are|was|were|has|have)\\b`,
  'gi',
)
const pointing = words(
  "it|its|it's|they|them|their|theirs|those|these|there|that|that's|thats|ones",
  'this(?! (time|point|stage|past|last|coming|running|current|calendar|day|week|weekend|month|quarter|year|season|spring|summer|fall|autumn|winter|morning|january|february|march|april|may|june|july|august|september|october|november|december|jan|feb|mar|apr|jun|jul|aug|sep|sept|oct|nov|dec|monday|tuesday|wednesday|thursday|friday|saturday|sunday)\\b)',
  '(the|only|which|other|first|second|third|last|next|biggest) one',
  '(since|until|till|before|after) then',
)

/** Whether a text means something said before. "Charges that repeat" and "that Ikea thing" do not. */
function pointsBack(question: string, { scope, metric }: Worksheet): boolean {
  // "What's left in checking until the next one?"
  const asked = metric === 'balance' ? withoutUntil(question) : question
  const plain = asked.replace(relative, (_, noun = '') => noun)
  // "How much was it at Costco?" names what it is.
  const text =
    scope.kind === 'merchant' ? plain.replace(/\b(is|was) it (?=(?:at|from|with)\b)/gi, '$1 ') : plain
  const [first] = scope.kind === 'all' ? [] : nameKey(scope.name).split(' ')
  return pointing.test(
    first ? text.replace(new RegExp(`\\b(?:that|this|those|these) (?=${first})`, 'i'), '') : text,
  )
}

/** "Now Target" means the shop, though a target is a plan, too. */
function isShopAlone(question: string, { merchants }: PlanContext): boolean {
  const name = nameKey(question.replace(shopLead, '').replace(/[\s?.!]+$/, ''))
  return name !== '' && merchants.some((merchant) => nameKey(displayMerchant(merchant) || merchant) === name)
}

const shopLead = /^\s*(?:(?:and|also|now|so|ok|okay|hm+|what about|how about|then|or)[\s,]+)*/i

type Asked = {
  question: string
  worksheet: Worksheet
  /** What the last answer told, and the last one that told anything. */
  last: Worksheet | undefined
  earlier: Worksheet | undefined
  hasPeriod: boolean
}

const saysWho = words("i|i've|i'm|me|my|we|we've|us|our|goes|go|went|did|does|do")
const person = words("i|i've|i'm|me|my|mine|we|we've|us|our")
/** How a question begins that stands by itself. "What about coffee?" leaves open what about it. */
export const opening: RegExp =
  /^\s*(?:(?:and|but|so|or|also|then|now|ok|okay|well),? )*(?!(?:what|how) about\b)(?:how (?:much|often|many times)|what|what['’]?s|which|when|where|who|did|do|does|am|is|are|any|was|were|have|has|show|list|give|tell)\b/i

/** "How much was Lyft in April?", but neither "and Lyft" nor "how many rides". */
function asksAboutThing({ question, worksheet, last, hasPeriod }: Asked, hasMeasure: boolean): boolean {
  // "How much at Lyft?" leaves open what "how much goes to shopping?" says.
  if (opening.test(question) && (hasPeriod || last === undefined || saysWho.test(question))) return true
  if (hasPeriod && /\btotal\b/i.test(question)) return true
  // "Spotify by month" says all that it needs.
  if (last === undefined && hasGroups(worksheet)) return true
  if (hasMeasure) return hasPeriod || person.test(question) || isState(worksheet)
  // Wages come in. Else what has no measure means that of the last answer, where it can have it.
  if (worksheet.metric !== 'spend') return hasPeriod
  return hasPeriod && (last === undefined || isPlainTotal(last) || !canMeasure(last, worksheet))
}

/** "And the gym?" behind something that was not understood: what was spent was the talk before it. */
function goesOnUnread({ worksheet, last, earlier }: Asked): boolean {
  return last === undefined && earlier !== undefined && isPlainTotal(earlier) && isPlainTotal(worksheet)
}

/** A balance has no months, and groceries bring no income. */
function canMeasure(last: Worksheet, { scope, metric }: Worksheet): boolean {
  const isIncome = last.metric === 'income' || last.metric === 'net'
  return !isTimeless(last) && !(isIncome && scope.kind === 'category' && metric === 'spend')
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

const asksForAll = words(
  '(all|total|overall|entire|whole) (of)? (my|our|the)? (spending|expenses|income|money)|everything',
)
const goingOn = /^\s*(?:and|or|also|plus|same|only|just|what about|how about)\b/i
// "How much did I pay in 2025?" means whoever was spoken of.
const ownMeasure = words(
  'spend|spent|spending|expenses?|outgoings|income|earn|earned|earnings|made|make|came in|come in|went out|cash flow',
  'save|saved|saving|savings?|budgets?|plan|target|left|remaining|owe|balances?|debts?|worth|money|cash',
  'transactions?|purchases?|buy|bought|deposits?|subscriptions?|bills?|recurring|repeats?',
)

// "Did I spend more in April?" sets April against the last answer.
const comparing = words('more|less|fewer|higher|lower|bigger|smaller')
const otherSide = words('than|vs\\.?|versus|or|compared?')

const groups = words(
  '(top|biggest|which|what) (\\S+)? (merchants?|shops?|stores?|places?|categor(y|ies)|months?)',
  'who (do|did) (i|we)',
)

/** A ranking, groups or what was saved: no short follow-up says as much. */
function asksMoreThanSum(worksheet: Worksheet): boolean {
  const { metric, aggregate, ranked } = worksheet
  const isOfRows = metric === 'spend' || metric === 'count' || metric === 'any'
  return !isOfRows || aggregate !== 'total' || ranked === true || hasGroups(worksheet)
}

/** "How much this week?" behind all that was spent yesterday: alone it comes to the same. */
function isSameSum({ question, worksheet, last, hasPeriod }: Asked): boolean {
  const isSum = (each: Worksheet) => isPlainTotal(each) && !isNarrow(each) && !each.exclude?.length
  return hasPeriod && opening.test(question) && last !== undefined && isSum(last) && isSum(worksheet)
}

/** "January vs February", or "was May a normal month?", behind what was spent in all. */
function comparesAll({ question, worksheet, last, hasPeriod }: Asked): boolean {
  // "Was February higher?" sets it against the last answer.
  return (
    hasPeriod &&
    worksheet.compare !== 'none' &&
    last !== undefined &&
    isAllMoney(last) &&
    !(comparing.test(question) && !otherSide.test(question))
  )
}

/** Whether an answer was about all that was spent, or all that there is: it has no part that a question could go on with. */
function isAllMoney(last: Worksheet): boolean {
  const isSpending = isPlainTotal({ ...last, groupBy: 'none', compare: 'none' })
  return !isNarrow(last) && !last.exclude?.length && (isSpending || isTimeless(last))
}

/** Whether a question that names no thing means all there is, though the last answer may have been about one. */
function asksAboutAll({ question, worksheet, last, earlier, hasPeriod }: Asked): boolean {
  if (comparing.test(question) && !otherSide.test(question)) return false
  const hasMeasure = ownMeasure.test(question)
  const saysMore = person.test(question) && asksMoreThanSum(worksheet)
  // An answer without a figure has not changed what is talked about.
  const before = last ?? earlier
  if (before && isNarrow(before)) {
    // The three biggest shops of April are not looked for at Costco, nor over $50.
    const isRanking = hasPeriod && worksheet.ranked === true && hasGroups(worksheet)
    if (isRanking && (before.scope.kind !== 'category' || isMoneyIn(before) || isState(before))) return true
    const isOfRow = before.groupBy === 'transaction' && before.scope.kind === 'merchant'
    // "The most expensive thing in April" behind the row of one shop is looked for everywhere.
    if (hasPeriod && isOfRow && isExtreme(worksheet) && !goingOn.test(question)) return true
    const isOther = hasPeriod || isState(worksheet) || (isState(before) && person.test(question))
    return (hasMeasure || saysMore) && !goingOn.test(question) && isOther
  }
  const isOpen = hasMeasure || groups.test(question) || (last && isAllMoney(last) && opening.test(question))
  if (!isOpen) return false
  if (last) return hasPeriod || person.test(question) || isState(worksheet)
  // "How much did I spend?" can still mean what was not found.
  return !goingOn.test(question) && (hasPeriod || isState(worksheet) || saysMore)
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

const past = words('did|was|were|had|went|ended')

/** Where a question names no time, it means that of the last answer, and no longer the month on screen. */
export function inLastPeriod({ history, plan, question }: Turn, worksheet: Worksheet): Worksheet {
  const { aggregate, period, compare } = worksheet
  // A question that went unread in between has not changed it.
  const before = history.findLast(({ state }) => state?.query && !isTimeless(state.query))?.state?.query
    ?.period
  const isScreenMonth = period.kind === 'month' && period.month === plan.screenMonth
  // "And how much at Costco?" goes on with the year that was spoken of, and does not mean all time.
  const isOpen = isScreenMonth || (period.kind === 'all' && goingOn.test(question) && !isTimeless(worksheet))
  const isNamedAll =
    before?.kind === 'all' &&
    history.some(({ role, text }) => role === 'user' && saysAllTime(text.toLowerCase()))
  if (
    !before ||
    (before.kind === 'all' && !isNamedAll) ||
    !isOpen ||
    aggregate === 'average' ||
    compare !== 'none'
  )
    return worksheet
  // The days of a charge that was told are no time that anybody named.
  const isNamed = history.some(({ role, text }) => role === 'user' && namesPeriod(text, plan))
  if (before.kind === 'range' && !isNamed) return worksheet
  // "Which targets am I over?" is about today, "was I over?" about the month that was told.
  if (isTimeless(worksheet) || (isState(worksheet) && !past.test(question))) return worksheet
  return isState(worksheet) && before.kind !== 'month' ? worksheet : { ...worksheet, period: before }
}
