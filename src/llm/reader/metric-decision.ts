import { categoryKind, taxonomyParentOf } from '../../budget/names/taxonomy.ts'
import { isNamedMerchant, type Metric } from '../../budget/query/worksheet.ts'
import type { PlanContext } from '../../payloads/plan-context.ts'
import type { AmountBounds } from './amount-bounds.ts'
import { groupBounded } from './amount-bounds.ts'
import { unexplainedWords } from './content-words.ts'
import { readMetric } from './metric.ts'
import type { PeriodReading } from './period.ts'
import { monthRankWords } from './ranking.ts'
import type { ReaderOptions } from './read-question.ts'
import { monthlyWordsPattern, yearlyWordsPattern } from './reader-words.ts'
import { categoryOf, type ScopeReading } from './scope.ts'
import { whole, words } from './wording.ts'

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
  options: ReaderOptions
}

export type MetricDecision = {
  metric: Metric | null
  /** The newest charge of one merchant is meant. */
  latestCharge: boolean
}

/** Decides what a question measures. */
export function decideMetric(asked: QuestionReading): MetricDecision {
  // "Per month" became "by month" on the way, but a price for each month is no list of months.
  const isPrice = monthlyWordsPattern.test(asked.question.toLowerCase())
  const reading = isPrice ? { ...asked, text: asked.text.replace(/\bby month\b/g, 'per month') } : asked
  const metric = metricOfText(reading) ?? metricWithoutWords(reading)
  if (metric !== null && asksForLatestCharge(reading, metric)) return { metric: 'spend', latestCharge: true }
  const isRecurring = metric === 'spend' && asksForRecurringCost(reading)
  return { metric: isRecurring ? 'recurring' : metric, latestCharge: false }
}

const heldInAccount = words(
  '(how much|what) (money|cash)? (do (i|we) (still)? have|have (i|we) got|is there|do i keep|is left|is|do (i|we) owe) (left)? (in|on) (my|the|our)?',
  "(what's|whats|what is) in (my|the|our)? (savings|checking)",
  '(left|remaining|outstanding|owed|still to pay) on (my|the|our)?',
)
const accountWord = words('savings|checking|accounts?|bank')
const eachPeriod = words('(a|per|each|every) (month|year)')

function metricOfText({ text, metricText, things, time }: QuestionReading): Metric | null {
  const hasAccount = things.scope.kind === 'account' || things.account !== undefined
  // "What is in Housing on Everyday Checking?" is about what was bought from it.
  const isPartOfAccount = hasAccount && categoryOf(things) !== undefined
  const isHeld = heldInAccount.test(text) && (hasAccount || accountWord.test(text)) && !isPartOfAccount
  if (isHeld) return 'balance'
  const metric = readMetric(metricText)
  // "My Verizon bill in May" is what was paid then.
  const isBillOfTime = time.explicit && /\bbills?\b/.test(text) && !eachPeriod.test(text)
  if (metric === 'recurring' && isNamedMerchant(things.scope) && isBillOfTime) return 'spend'
  return isEarned(things) && (metric === null || metric === 'spend') ? 'income' : metric
}

/** "Wages in March" asks for money in. */
function isEarned(things: ScopeReading): boolean {
  const name = categoryOf(things)
  return name !== undefined && categoryKind({ name, parentName: taxonomyParentOf(name) }) === 'income'
}

/** The measure of "and groceries in May?", which no word names. */
function metricWithoutWords(reading: QuestionReading): Metric | null {
  const { question, things, isNamed, time, bounds, text, context, options } = reading
  if (options.metric) return options.metric
  if (options.allowDefault === false || unexplainedWords(question, things, context).length > 0) return null
  const asksForGroup = monthRankWords(text).size > 0 || groupBounded(text, context) !== null
  return bounds || asksForGroup || isNamed || time.explicit ? 'spend' : null
}

const now = 'now|currently|these days|at the moment|right now'
const newest = 'latest|most recent|newest|last'
const bill = 'charge|payment|bill|invoice|deposit|paycheck|check|payout|renewal'

// "Since when do we pay the current amount?" asks for the day of a change.
const latestCharge = words(
  `(?<!since when\\b.*)(${newest}|current) (\\S+)? (\\S+)? (${bill}|transaction|purchase|price|amount)`,
)
const howMuchNow = whole(
  `(so|and)? (how much|what) ('s|is|are|does|do)? (my|the|our)? [^?]{2,40} (cost|charge|run)? (${now}|nowadays|today) [?.!]*`,
)

function asksForLatestCharge({ text, things, time }: QuestionReading, metric: Metric): boolean {
  const isMoney = metric === 'spend' || metric === 'recurring' || metric === 'income'
  if (!isMoney || !isNamedMerchant(things.scope) || yearlyWordsPattern.test(text)) return false
  // "From August to today" is no price of today.
  return latestCharge.test(text) || (!time.explicit && howMuchNow.test(text))
}

const pricePerPeriod = whole(
  '(?!(show|list|give|see|break)\\b)(the)? [^?]{2,40} (per|a|each|every) (year|month) [?.!]*',
)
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
  const isYearly = yearlyWordsPattern.test(text)
  // What one spends at a shop in a month is an average.
  if (/\bspend(?:ing)?\b/.test(text) && !isYearly) return false
  if (pricePerPeriod.test(text)) return true
  return !time.explicit && isYearly && !pastWord.test(text)
}
