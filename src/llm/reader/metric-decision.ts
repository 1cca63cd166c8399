import { categoryKind, taxonomyParentOf } from '../../budget/names/taxonomy.ts'
import { isNamedMerchant, isPlan, type Metric } from '../../budget/query/worksheet.ts'
import type { PlanContext } from '../../payloads/plan-context.ts'
import type { AmountBounds } from './amount-bounds.ts'
import { groupBounded, withoutAmountBounds } from './amount-bounds.ts'
import { readComparisonPeriods } from './comparison.ts'
import { wordsBeyondScope } from './content-words.ts'
import { readMetric } from './metric.ts'
import { monthNamePattern, monthWordPattern } from './month-words.ts'
import type { PeriodReading } from './period.ts'
import { monthRankWords } from './ranking.ts'
import type { ReaderOptions, ReadingHint } from './read-question.ts'
import { monthlyWordsPattern, wordSet, yearlyWordsPattern } from './reader-words.ts'
import { categoryOf, type ScopeReading } from './scope.ts'
import { withoutTimes } from './time-names.ts'
import { everywhere, whole, words } from './wording.ts'

/** What is known of a question when its measure is decided. */
export type QuestionReading = {
  /** As it was typed. */
  question: string
  /** In small letters, in the words that the readers know. */
  text: string
  /** The same without what names the things in it. */
  metricText: string
  things: ScopeReading
  /** Whether the question itself names the scope. */
  isNamed: boolean
  time: PeriodReading
  bounds: AmountBounds | null
  context: PlanContext
  hint: ReadingHint | null
  options: ReaderOptions
}

export type MetricDecision = {
  metric: Metric | null
  /** What the words alone say. Where they say nothing, a hint may fill in the rest too. */
  textMetric: Metric | null
  /** The newest charge of one merchant is meant. */
  latestCharge: boolean
}

/** Decides what a question measures. */
export function decideMetric(asked: QuestionReading): MetricDecision {
  // "Per month" became "by month" on the way, but a price for each month is no list of months.
  const isPrice = monthlyWordsPattern.test(asked.question.toLowerCase())
  const reading = isPrice ? { ...asked, text: asked.text.replace(/\bby month\b/g, 'per month') } : asked
  const textMetric = metricOfText(reading)
  const metric = textMetric ?? metricWithoutWords(reading)
  if (metric === null) return { metric, textMetric, latestCharge: false }
  if (asksForLatestCharge(reading, metric)) return { metric: 'spend', textMetric, latestCharge: true }
  const isRecurring = metric === 'spend' && asksForRecurringCost(reading)
  return { metric: isRecurring ? 'recurring' : metric, textMetric, latestCharge: false }
}

const inSavings = whole(
  "(what's|whats|what (is|are)|show|show me) in (my|the)? (savings|checking) (accounts?)? [?.!]*",
  'what are my (savings|checking) (accounts)? [?.!]*',
)
const heldInAccount = words(
  '(how much|what) (money|cash)? (do (i|we) (still)? have|have (i|we) got|is there|do i keep|is left|is|do (i|we) owe) (left)? (in|on) (my|the|our)?',
  "(what's|whats|what is) (still)? left (in|on) (my|the|our)?",
  '(left|remaining|outstanding|owed|still to pay) on (my|the|our)?',
)
const accountWord = words('savings|checking|accounts?|bank')
const costWord = words('costs?|spent|spend|paid|pay')
const sinceWord = words(`since|so far|in total|altogether|to date|from ${monthNamePattern}`)
const eachPeriod = words('(a|per|each|every) (month|year)', 'monthly', 'yearly', 'annual\\w*')

function metricOfText({ text, metricText, things, time }: QuestionReading): Metric | null {
  const hasAccount = things.scope.kind === 'account' || things.account !== undefined
  // "What is in Housing on Everyday Checking?" is about what was bought from it.
  const isPartOfAccount = hasAccount && categoryOf(things) !== undefined
  const isHeld = heldInAccount.test(text) && (hasAccount || accountWord.test(text)) && !isPartOfAccount
  if (inSavings.test(text) || isHeld) return 'balance'
  const metric = readMetric(metricText)
  const isSum = costWord.test(text) && sinceWord.test(text) && !eachPeriod.test(text)
  // "My Verizon bill in May" is what was paid then.
  const isBillOfTime = time.explicit && /\bbills?\b/.test(text) && !eachPeriod.test(text)
  if (metric === 'recurring' && isNamedMerchant(things.scope) && (isSum || isBillOfTime)) return 'spend'
  return isEarned(things) && !spendingWord.test(metricText) && (metric === null || metric === 'spend')
    ? 'income'
    : metric
}

const spendingWord = words('spen[dt]|spending|costs?|bought|buy|purchases?|charged?')

/** "Wages in March" asks for money in. */
function isEarned(things: ScopeReading): boolean {
  const name = categoryOf(things)
  return name !== undefined && categoryKind({ name, parentName: taxonomyParentOf(name) }) === 'income'
}

/** The measure of "and groceries in May?", which no word names. */
function metricWithoutWords(reading: QuestionReading): Metric | null {
  const { hint, isNamed, time, bounds, text, context, options } = reading
  if (asksForCurrentCharge(reading) || asksPlanPeriodsAnew(reading)) return 'spend'
  if (hint?.metric && !isHintIgnored(reading, hint.metric)) return hint.metric
  if (options.allowDefault === false || (!hint?.metric && hasUnexplainedWords(reading))) return null
  const asksForGroup = monthRankWords(text).size > 0 || groupBounded(text, context) !== null
  return bounds || asksForGroup || isNamed || time.explicit ? 'spend' : null
}

const explainedHere: ReadonlySet<string> = wordSet(
  `ever send sent gave ride rides trip trips visit visits run runs stop stops orders meal meals breakfast brunch lunch dinner drinks far gets takes car house household family kids store stores shops place places payee payees vendor vendors rank trend avg monthly use used during within before after beginning start middle end single size need gimme gone bottom period since take mean using via line add`,
)

function hasUnexplainedWords({ things, text, context, isNamed }: QuestionReading): boolean {
  const rankWords = monthRankWords(text)
  // "Into groceries" is spent, "into savings" is not.
  return wordsBeyondScope(withoutTimes(withoutAmountBounds(text, context), context), things).some(
    (word) => !explainedHere.has(word) && !rankWords.has(word) && !(word === 'into' && isNamed),
  )
}

const planWord = words('budget|plan|planned|target|remaining|left')

/** After a figure of the plan, "and in March and April?" asks what was spent. */
function asksPlanPeriodsAnew({ hint, text, time, context }: QuestionReading): boolean {
  const isPlan = hint?.metric === 'planned' || hint?.metric === 'remaining'
  if (!isPlan || planWord.test(text)) return false
  return time.months !== undefined || readComparisonPeriods(text, context) !== null
}

const anyPlanWord = words(
  'budg\\w*|bdgt\\w*|buget\\w*|plan|planned|targets?|left|remaining|over|ovr|under|on track|pace|allowance',
)

function isHintIgnored({ things, text }: QuestionReading, metric: Metric): boolean {
  const category = categoryOf(things)
  if (category !== undefined && readMetric(category.toLowerCase()) === metric) return true
  return isPlan({ metric }) && !anyPlanWord.test(text)
}

const now = 'now|currently|these days|at the moment|right now'
const endsNow = new RegExp(`\\b(?:${now}|nowadays)[\\s?.!]*$`)
const newest = 'latest|most recent|newest|last'
const bill = 'charge|payment|bill|invoice|deposit|paycheck|check|payout|renewal'
const pricePerPeriod = whole(
  '(?!(show|list|give|see|break)\\b)(the)? [^?]{2,40} (per|a|each|every) (year|month) [?.!]*',
)

function asksForCurrentCharge({ things, time, text }: QuestionReading): boolean {
  if (!isNamedMerchant(things.scope) || time.explicit) return false
  return endsNow.test(text) || ((isYearly(text) || isMonthly(text)) && pricePerPeriod.test(text))
}

function isYearly(text: string): boolean {
  return yearlyWordsPattern.test(text)
}

function isMonthly(text: string): boolean {
  return monthlyWordsPattern.test(text)
}

const latestCharge = words(
  `(${newest}|current) (\\S+)? (\\S+)? (${bill}|transaction|purchase|price|amount)`,
  'still (paying|pay|subscribed|being charged|getting charged)',
)
const chargeWord = words('(charges?|charging) (me|us)?', 'costs?|costing|price')
const todayWord = words(`${now}|today`)
const howMuchNow = whole(
  `(so|and)? (how much|what) ('s|is|are|does|do)? (my|the|our)? [^?]{2,40} (cost|charge|run)? (${now}|nowadays) [?.!]*`,
)

function asksForLatestCharge({ text, things, time }: QuestionReading, metric: Metric): boolean {
  const isMoney = metric === 'spend' || metric === 'recurring' || metric === 'income'
  if (!isMoney || !isNamedMerchant(things.scope) || isYearly(text)) return false
  // "From August to today" is no price of today.
  const isPriceNow =
    !time.explicit && ((chargeWord.test(text) && todayWord.test(text)) || howMuchNow.test(text))
  return latestCharge.test(text) || isPriceNow
}

const recurringCost = words(
  '(charges?|charging|costs?|costing|runs?|running) (me|us)',
  '(what|how much) (do|does) (my|the|our)? [^?]{2,40} cost',
  '(do|does) (i|we) (pay|spend)',
  'how much is (my|the|our)? \\S+ (\\S+)? (subscription|membership|plan)',
  "(what's|what is) (my|the|our)? \\S+ (\\S+)? (subscription|membership) (cost|price)",
  'price of \\S+',
  '(yearly|annual|monthly|weekly) (cost|price|charge|bill|fee|rate)',
  'how much (is|does|was) (that|it|this|they) (cost)? (a|per|each|every) (year|month)',
)
const namedYear = words('(in|during|for|since) (19|20)\\d\\d')
const namedTime = words(
  'so far|in total|altogether',
  `(in|during|for|since|last|this) (${monthWordPattern}|month|year|week)`,
)
const perPeriod = everywhere('(a|per|each|every) (month|year)')
const pastWord = words('did|spent|paid|have|has|had|so far|since|in total|altogether|last year|this year')

// "Did Netflix go up?" is about its price, which is told with the one before.
const priceChange = words(
  '(go|goes|went|gone|going) (up|down)(?! (from|on)\\b)',
  '(get|got|gotten|getting|become|became) (more expensive|less expensive|cheaper|pricier|dearer)',
  '(raise|raised|raising|increased?) (its|their|the|my|our) (price|prices|rate|fee)s?',
)

function asksForRecurringCost({ text, things, time }: QuestionReading): boolean {
  if (!isNamedMerchant(things.scope)) return false
  if (!time.explicit && priceChange.test(text)) return true
  // What one spends at a shop in a month is an average.
  if (/\bspend(?:ing)?\b/.test(text) && !isYearly(text)) return false
  const isRepeating = (!time.explicit && todayWord.test(text)) || isYearly(text) || isMonthly(text)
  const isCost = recurringCost.test(text) || pricePerPeriod.test(text)
  const namesTime = namedYear.test(text) || namedTime.test(text.replace(perPeriod, ' '))
  // A sum is worked out from what was paid.
  if (isCost && isRepeating && !namesTime) return true
  return !time.explicit && isYearly(text) && !pastWord.test(text)
}
