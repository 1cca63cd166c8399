import { addMonths } from '../../bridge/days.ts'
import { categoryKind, taxonomyParentOf } from '../../budget/names/taxonomy.ts'
import { isNamedMerchant } from '../../budget/query/worksheet.ts'
import { cutNameFromText } from './account-names.ts'
import { withoutAmountBounds } from './amount-bounds.ts'
import { findCategories } from './category-names.ts'
import { categoryAliases } from './category-words.ts'
import { readCompareMode, readComparisonPeriods } from './comparison.ts'
import { unexplainedWords } from './content-words.ts'
import { readDimensionWord } from './grouping.ts'
import { cutMerchant } from './merchant-words.ts'
import { setsEarningAgainstSpending } from './metric.ts'
import type { MetricDecision, QuestionReading } from './metric-decision.ts'
import { isDateWordsOnly } from './month-words.ts'
import { holdsKey, isPlainWord, nameKey, nameWords } from './name-forms.ts'
import { bestMonth, monthRankWords, withoutAskedCount } from './ranking.ts'
import { salaryNouns, spendingVerbWords, wordSet, yearlyWordsPattern } from './reader-words.ts'
import { categoryOf, isAboutEverything, readScope } from './scope.ts'
import { withoutTimes } from './time-names.ts'
import { words } from './wording.ts'
import { asksForYear, withoutLastYearSide } from './worksheet-times.ts'

type Unread = (reading: QuestionReading, decision: MetricDecision) => boolean

/** Whether the figure would leave out something that the question names: none is better. */
export function leavesPartUnread(reading: QuestionReading, decision: MetricDecision): boolean {
  return unreadParts.some((isUnread) => isUnread(reading, decision))
}

// Worked out by others from several figures.
const otherOperation = words(
  '(excluding|except|besides|without|other than|apart from|aside from|not counting|not including|leaving out|ignoring|but not|minus) (?!(my|our|the)? (spending|expenses|costs|outgoings|money out|outflows?)\\b)\\S+',
  '\\S+ aside',
  '(previous|last|next) (two|three|four|five|six)(?=\\s*[?.!]*$)',
  'percent|percentage|(?<!ride )share of|proportion|portion of',
  // "How much is rent of my income?"
  'how (much|big) (is|was|does|did) (?!(left|remaining|most|all|any|some|none)\\b)(\\S+ ){1,3}of (my|our) (total)? (income|salary|pay|paychecks?|earnings|wages|spending|expenses)',
  'twice|double|doubled|duplicates?',
  'extra|because|(bigger|smaller|larger) (share|part)',
  '(can|could) (i|we) (pay|afford|cover)',
  '(?<!\\b(first|second|last|latter|other) )half of|(third|quarter) of (my|our|the) \\S+',
  '(get|got|received?|earn|make)\\b[^?]*\\bor (pay|paid|spend|spent|send|sent)',
)
const dearerThanBefore = words(
  '(get|gets|become|becomes|became) (more expensive|less expensive|cheaper|pricier|dearer)',
  '(getting|got|gotten|become|charging (me|us)|costing (me|us)) (more|less|higher|cheaper|pricier)',
)
// What is coming stands in no row.
const stillToCome = words(
  'upcoming|due',
  'still (have|need|got) to pay',
  'next (\\S+)? (bills?|payments?|charges?|renewals?)',
  '(bills?|payments?|charges?) (are|is|still)? (left|next|coming)',
  'when (is|will|does)',
  'will ((\\S+\\s+){0,3})(be charged|come out|renew)',
)

function needsMoreThanLookup({ metricText }: QuestionReading, { metric }: MetricDecision): boolean {
  const isOfSpending = metric !== 'income' && metric !== 'net'
  if (isOfSpending && bestMonth.test(metricText) && !/\b(?:which|what|worst)\b/.test(metricText)) return true
  // A repeating charge is told with what it was before.
  if (metric !== 'recurring' && dearerThanBefore.test(metricText)) return true
  return otherOperation.test(metricText) || stillToCome.test(metricText) || /\d\s*%/.test(metricText)
}

/** Fees, refunds, pay and the like, which are rows of many categories. */
export const rowKinds = words(
  'fees?',
  'interest',
  'refund(s|ed)?',
  '(get|got|gotten|pay|paid|pays|give|gave|money|anything|something) (anything|something|money|it)? back',
  `${salaryNouns}|payday|bonus|bonuses`,
  '(gross|net|take ?-?home|my|our|how much) pay',
  '(pay|paid|paying|payments?) (off|down|towards?)',
  '(by|with) (an?)? (checks?|cheques?)',
  '(move|moved|moving|transfer|transferred) (money|cash)? (out|from|between)',
)

// Even where the bank names a merchant so: cash that was taken out is not spent yet.
const cashTaken = words('withdrawals?|withdrew|withdrawn|atm')

/** Fees, interest, refunds, pay, cash and card payments are rows of many categories, and read by others. */
function rowsOfKind({ metricText, text, things }: QuestionReading, { metric }: MetricDecision): boolean {
  const category = categoryOf(things)
  const names = category === undefined ? [] : [category, ...categoryAliases(category)]
  const rest = names.reduce((left, name) => cutNameFromText(left, name), metricText)
  const isCash = /\bcash\b/.test(rest) && metric !== 'balance' && metric !== 'net'
  if (isCash || rowKinds.test(rest) || (cashTaken.test(text) && !cashTaken.test(category ?? ''))) return true
  if (category === undefined || holdsKey(nameKey(text), nameKey(category))) return false
  const kind = categoryKind({ name: category, parentName: taxonomyParentOf(category) })
  return kind === 'cardPayment' || kind === 'transfer'
}

/** What is paid to a loan is no spending on it. */
function paymentsToLoan({ things, context }: QuestionReading, { metric }: MetricDecision): boolean {
  const { scope, account, among } = things
  const accounts = [
    scope.kind === 'account' ? scope.name : account,
    ...(among?.kind === 'account' ? among.names : []),
  ]
  return (
    metric !== 'balance' &&
    accounts.some((name) => name !== undefined && context.accountKinds[name] === 'loan')
  )
}

/** Balances are known for today alone. */
function pastBalance({ time, context }: QuestionReading, { metric }: MetricDecision): boolean {
  if (metric !== 'balance' || !time.explicit) return false
  const { period } = time
  return period.kind === 'month' ? period.month !== context.screenMonth : period.kind !== 'all'
}

const eachDay = words('(a|per|each|every|by) day|daily')

function planByDay({ text }: QuestionReading, { metric }: MetricDecision): boolean {
  return (metric === 'remaining' || metric === 'planned') && eachDay.test(text)
}

/** What is kept has no category and no shop. */
function savingsOnThing({ things }: QuestionReading, { metric }: MetricDecision): boolean {
  return metric === 'net' && things.scope.kind !== 'all' && things.scope.kind !== 'account'
}

function unknownWords({ question, things, context }: QuestionReading): boolean {
  if (!isAboutEverything(things)) return false
  const ranks = monthRankWords(question)
  return unexplainedWords(question, things, context).some((word) => !ranks.has(word.toLowerCase()))
}

// Words that elsewhere only shape a question, where a thing is named: "spent on loans", "how much was the car?"
const plainNoun =
  '(loans?|debts?|investments?|brokerage|savings?|cards?|credit|debit|checking|banks?|accounts?|transfers?|checks?|cashback|cars?|vehicles?|trucks?|house|kids|trips?|meals?|orders?|visits?|stops?|weekends?)'
const nounAsThing = words(
  '(my|our|the) ((checking|current|savings|bank) accounts?|(credit|debit) cards?)',
  '(?<!\\b(i.m|am|just|was|for) )checking',
  '(my|our|the) (cars?|vehicles?|trucks?|house|kids)',
  `(?<!\\bbased )(on|for|to|into|towards?|out of) (my|our|the|an?)? ${plainNoun}`,
  `(was|were|is|are) (my|our|the|an?)? ${plainNoun}`,
  `(?<!\\b(last|this|next|the) )${plainNoun} (spending|expenses|costs|purchases)`,
  `did (my|our|the|an?)? ${plainNoun}\\b[^?]*\\bcost|how (many|much) ${plainNoun}`,
  `(?<!\\S\\s*)(my|our|the)? ${plainNoun} (in|during|for|since|last|this|\\d{4})`,
)
const sums: ReadonlySet<string | null> = new Set(['spend', 'count', 'outflow', 'any'])

function nounOfNothing({ text, things, context }: QuestionReading, { metric }: MetricDecision): boolean {
  return isAboutEverything(things) && sums.has(metric) && nounAsThing.test(withoutTimes(text, context))
}

const aloneWithTime = /^\W*(?:(?:and|but|what about|how about)\s+)*(\p{L}+)\s+(?:in|for|during|since)\s*\W*$/u

/** "What did I pay Three in May?" */
const numberAsName =
  /\b(?:pay|paid|from|at)\s+(?:two|three|four|five|six|seven|eight|nine|ten)\s*(?:(?:in|for|during|since)\s*)?\W*$/

/** "Three in May" and "change in May" name something, if only a plain word: a sum of everything is no answer to it. */
function wordOfNothing(
  { metricText, things, context, bounds }: QuestionReading,
  { textMetric }: MetricDecision,
): boolean {
  if (!isAboutEverything(things) || bounds) return false
  const rest = withoutTimes(metricText, context)
  if (textMetric !== null) return numberAsName.test(rest)
  const [, word] = aloneWithTime.exec(rest) ?? []
  // "Categories in May" are listed.
  if (word === undefined || readDimensionWord(word) !== null) return false
  return !spendingVerbWords.has(word) && !sumWords.has(word)
}

const sumWords = wordSet(
  `total totals all everything sum money expenses expense outgoings outflow average more less higher lower now then same just only also and but or what how`,
)

const personPaid =
  /\b(?:pay|pays|paid|paying|owe|owed|sent|send|gave|give|to|from|with)\s+(\p{Lu}\p{Ll}+)(?![\p{L}\p{N}])/gu

/** "Did I pay Will in April?" is about Will. */
function personOfNothing({ question, things }: QuestionReading): boolean {
  if (!isAboutEverything(things)) return false
  return [...question.matchAll(personPaid)].some(([, name]) => !isDateWordsOnly(name))
}

const longNumber = /(?<![\p{L}\p{N}.,/-])(?!(?:19|20)\d\d(?!\d))\d{3,}(?![\p{L}\p{N}/-])/u

const rankedByMonth = words(
  '(top|biggest|largest|smallest|cheapest|most expensive|which|what) (\\S+)? (merchant|store|shop|category|purchase|expense|transaction|charge)\\b[^?]*\\b(by|each|every|per) month',
)

/** "The biggest purchase of each month" parts the rows twice. */
function groupsTwice({ text }: QuestionReading): boolean {
  return rankedByMonth.test(text)
}

/** "What is check 1045?": of many checks one is meant. */
function numberOfRow({ metricText, things }: QuestionReading): boolean {
  return things.scope.kind === 'merchant' && longNumber.test(metricText)
}

/** "The 42 at the grocer": a number that is neither a time, a bound, a count nor a part of a name would be lost. */
function numberOfNothing({ metricText, context }: QuestionReading): boolean {
  const rest = withoutAskedCount(withoutTimes(metricText, context).replace(/\s+/g, ' ')).replace(
    yearlyWords,
    ' ',
  )
  return /(?<![\p{L}\d])\d/u.test(rest)
}

const yearlyWords = new RegExp(yearlyWordsPattern.source, 'giu')

/** A year by habit is told by the last whole one, of which a young ledger holds too little. */
function yearNotHeld(reading: QuestionReading, decision: MetricDecision): boolean {
  const { months, screenMonth } = reading.context
  return asksForYear(reading, decision) && !months.includes(addMonths(screenMonth, -9))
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

/** "Doctors and the pharmacy": one of them alone is less than was asked for. */
function secondThing({ text, things, context, question }: QuestionReading): boolean {
  const { scope, category, among } = things
  if (scope.kind !== 'category' || category || among) return false
  const names = [scope.name, ...categoryAliases(scope.name), ...nameKey(scope.name).split(' ')].toSorted(
    (one, other) => other.length - one.length,
  )
  const rest = names.reduce((left, name) => cutNameFromText(left, name), text.replace(kindOfInsurance, ''))
  const other = readScope(rest, context, question).scope
  if (other.kind !== 'category' || other.name === scope.name) return false
  // "Parking tickets" are one thing, though banks call other tickets a category.
  return joinsThings.test(text) || findCategories(rest, context).length > 0
}

const joinsThings = /[,&+/]|\b(?:and|or|vs|versus|plus|than|with)\b/

/** Health insurance is no doctor beside an insurance. */
const kindOfInsurance = /(?<!\p{L})\p{L}+ (?=insurance\b)/gu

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
  needsMoreThanLookup,
  rowsOfKind,
  paymentsToLoan,
  pastBalance,
  planByDay,
  savingsOnThing,
  unknownWords,
  nounOfNothing,
  wordOfNothing,
  personOfNothing,
  numberOfRow,
  numberOfNothing,
  groupsTwice,
  yearNotHeld,
  pointsAtThing,
  comparesThings,
  secondThing,
  thingBesideShop,
]
