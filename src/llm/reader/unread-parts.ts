import { isNamedMerchant } from '../../budget/query/worksheet.ts'
import { cutNameFromText } from './account-names.ts'
import { withoutAmountBounds } from './amount-bounds.ts'
import { categoryAliases } from './category-aliases.ts'
import { findCategories } from './category-names.ts'
import { readCompareMode, readComparisonPeriods } from './comparison.ts'
import { unexplainedWords } from './content-words.ts'
import { readDimensionWord } from './grouping.ts'
import { cutMerchant } from './merchant-words.ts'
import { readMetric, setsEarningAgainstSpending } from './metric.ts'
import type { MetricDecision, QuestionReading } from './metric-decision.ts'
import { isDateWordsOnly } from './month-words.ts'
import { isPlainWord, nameWords } from './name-forms.ts'
import { bothEnds, monthRankWords, withoutAskedCount } from './ranking.ts'
import { numberWords, questionStopWords, salaryNouns } from './reader-words.ts'
import { categoryOf, isAboutEverything } from './scope.ts'
import { withoutTimes } from './time-names.ts'
import { words } from './wording.ts'
import { withoutLastYearSide } from './worksheet-times.ts'

type Unread = (reading: QuestionReading, decision: MetricDecision) => boolean

/** Whether the figure would leave out something that the question names: none is better. */
export function leavesPartUnread(reading: QuestionReading, decision: MetricDecision): boolean {
  return unreadParts.some((isUnread) => isUnread(reading, decision))
}

const share = words('percent|percentage|(?<!ride )share of|proportion|portion of')

/** A share is worked out by others, from two figures. */
function shareOfFigure({ metricText }: QuestionReading): boolean {
  return share.test(metricText)
}

function pastBalance({ time, context }: QuestionReading, { metric }: MetricDecision): boolean {
  if (metric !== 'balance' || !time.explicit) return false
  const { period } = time
  return period.kind === 'month' ? period.month !== context.screenMonth : period.kind !== 'all'
}

/** Fees, refunds, pay and cash are rows of many categories, and read by others. */
const rowKinds = words(
  'fees?',
  'interest',
  'refund(s|ed)?',
  `${salaryNouns}|payday|bonus|bonuses`,
  '(take ?-?home|my|our|how much) pay',
  'cash(?! flow)|withdrawals?|withdrew|withdrawn|atm',
)

function rowsOfKind({ metricText, things }: QuestionReading, { metric }: MetricDecision): boolean {
  const category = categoryOf(things)
  const names = category === undefined ? [] : [category, ...categoryAliases(category)]
  const rest = names.reduce((left, name) => cutNameFromText(left, name), metricText)
  return metric !== 'balance' && metric !== 'net' && rowKinds.test(rest)
}

function unknownWords({ question, things, context }: QuestionReading): boolean {
  if (!isAboutEverything(things)) return false
  const ranks = monthRankWords(question)
  return unexplainedWords(question, things, context).some((word) => !ranks.has(word.toLowerCase()))
}

// Words that elsewhere only shape a question, where a thing is named: "spent on loans", "how much was the car?"
const plainNoun =
  '(loans?|debts?|investments?|brokerage|savings?|cards?|credit|debit|checking|banks?|accounts?|transfers?|checks?|cashback|cars?|vehicles?|trucks?|house|home|work|markets?|kids|trips?|meals?|orders?|visits?|stops?|weekends?)'
const nounAsThing = words(
  `(?<!\\bbased )(on|for|at|to|into|towards?|was|were|is|are) (my|our|the|an?)? ${plainNoun}`,
  `${plainNoun} (spending|expenses?|costs?)`,
  `did (my|our|the|an?)? ${plainNoun}\\b[^?]*\\bcost`,
  `(?<!\\S\\s*)(my|our|the)? (\\S+ )?${plainNoun} (in|during|for|since|from|last|this|\\d{4})`,
)
const sums: ReadonlySet<string | null> = new Set(['spend', 'count', 'outflow', 'any'])

function nounOfNothing({ text, things, context }: QuestionReading, { metric }: MetricDecision): boolean {
  return isAboutEverything(things) && sums.has(metric) && nounAsThing.test(withoutTimes(text, context))
}

const aloneWithTime =
  /^\W*(?:(?:and|but|compare|what about|how about)\s+)*(?!(?:vs|versus|against)\b)(\p{L}+)(?:\s+(?:in|for|during|since|from|to|and))*\s*\W*$/u

/** "Three in May" and "other in May" name something, if only a plain word: a sum of everything is no answer to it. */
function wordOfNothing({ metricText, things, context, bounds }: QuestionReading): boolean {
  if (!isAboutEverything(things) || bounds) return false
  const [, word] = aloneWithTime.exec(withoutTimes(metricText, context)) ?? []
  // "Categories in May" are listed.
  if (word === undefined || readMetric(word) !== null || readDimensionWord(word) !== null) return false
  return numberWords.includes(word) || !questionStopWords.has(word)
}

const personPaid =
  /\b(?:pay|pays|paid|paying|owe|owed|sent|send|gave|give|to|from|with)\s+(\p{Lu}\p{Ll}+)(?![\p{L}\p{N}])/gu

/** "Did I pay Will in April?" is about Will. */
function personOfNothing({ question, things }: QuestionReading): boolean {
  if (!isAboutEverything(things)) return false
  return [...question.matchAll(personPaid)].some(([, name]) => !isDateWordsOnly(name))
}

/** "The 42 at the grocer": a number that is neither a time, a bound, a count nor a part of a name would be lost. */
function numberOfNothing({ metricText, context }: QuestionReading): boolean {
  // "In May at Target in 2025": only without the month does its year stand as a time.
  const timeless = withoutTimes(withoutTimes(metricText, context), context)
  const rest = withoutAskedCount(timeless.replace(/\s+/g, ' '))
  return /(?<![\p{L}\d])\d/u.test(rest)
}

const pronoun = words('they|them|he|she|it', '(?<!\\b(is|are|was|were) )there')
// "When did I last get paid, and how much was it?"
const askedAbove = /\band (?:how much|when|where) (?:was|is) it\b/
const whichPlace = words('(which|what) (shops?|stores?|places?|merchants?|restaurants?)')
const goes = words('(go|went|gone|been|visit|visited)')

/** "When did they last charge me?" is about someone named before. */
function pointsAtThing({ text, things }: QuestionReading, { metric }: MetricDecision): boolean {
  if (!isAboutEverything(things) || /\b(?:did|does) it (?:all )?go\b/.test(text)) return false
  const named = text.replace(askedAbove, ' ')
  return pronoun.test(named) || (metric === 'count' && goes.test(text) && !whichPlace.test(text))
}

/** "More than Edeka": only times are set against each other. */
function comparesThings({ text, time, context }: QuestionReading): boolean {
  const lookup = withoutAmountBounds(text, context)
  if (!/\bthan\b/.test(lookup) || setsEarningAgainstSpending(lookup)) return false
  if (readCompareMode(lookup) !== 'none' || withoutLastYearSide(lookup) !== lookup) return false
  return time.months === undefined && readComparisonPeriods(lookup, context) === null
}

const joiner = '(?:and|or|vs\\.?|versus|plus|&)'
const behindShop = new RegExp(`\\s{3}${joiner}\\s+(?:(?:at|on|from|for|my|our|the)\\s+)*(\\S.*)`, 'u')
const beforeShop = new RegExp(`((?:\\S+\\s+){0,2}\\S+)\\s+${joiner}(?:\\s+(?:at|on|from|with))?\\s{3}`, 'u')

/** "Gap and groceries" are two things, and no groceries at Gap. */
function thingBesideShop({ question, things, context }: QuestionReading): boolean {
  const { scope } = things
  if (!isNamedMerchant(scope)) return false
  const rest = cutMerchant(question.toLowerCase(), scope)
  const [, behind = ''] = behindShop.exec(rest) ?? []
  const [, before = ''] = beforeShop.exec(rest) ?? []
  const isOther = [nameWords(before).at(-1), nameWords(behind)[0]].some(
    (next) => next !== undefined && !isPlainWord(next.word) && !isDateWordsOnly(next.word),
  )
  return (
    isOther ||
    findCategories(before, context).length > 0 ||
    findCategories(behind, context).some(({ at }) => at === 0)
  )
}

/** Asked in this order. */
const unreadParts: readonly Unread[] = [
  shareOfFigure,
  ({ text }) => bothEnds.test(text),
  rowsOfKind,
  pastBalance,
  unknownWords,
  nounOfNothing,
  wordOfNothing,
  personOfNothing,
  numberOfNothing,
  pointsAtThing,
  comparesThings,
  thingBesideShop,
]
