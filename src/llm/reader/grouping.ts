import { type Grouping, isPlan, type Metric, type Scope } from '../../budget/query/worksheet.ts'
import { monthWordPattern } from './month-words.ts'
import { byYearOrQuarter } from './period.ts'
import { bestMonth, spentMost } from './ranking.ts'
import { groupNouns, placeNouns, rowNouns, shopNouns, superlatives } from './reader-words.ts'
import { words } from './wording.ts'

export type Dimension = Exclude<Grouping, 'none'>

const dimensionWord = `(${groupNouns}|cards?)`
const byEach = new RegExp(
  String.raw`\b(?:per|for each|for every|each|every|split(?: up)? by|group(?:ed)? by|broken down by|break(?:ing)?(?: (?:it|that|this))? down by)\s+${dimensionWord}\b`,
  'g',
)

/** "Each category", "broken down by stores" in the readers' words: "by category", "by store". Small letters. */
export function normalizeGroupingWords(text: string): string {
  return text.replace(byEach, (_, word: string) => `by ${word.replace(/ies$/, 'y').replace(/s$/, '')}`)
}

/** What a question, in small letters, wants its rows gathered by. */
export function readGroupBy(question: string, scope: Scope, metric: Metric): Grouping {
  if (metric === 'recurring' || metric === 'balance') return 'none'
  if (metric === 'credit' || metric === 'debit' || metric === 'any') return 'transaction'
  const found = groupWordings.find(
    ({ says, unless, isFor }) =>
      says.test(question) && !unless?.test(question) && (isFor === undefined || isFor(metric, scope)),
  )
  return found?.groupBy ?? (isPlan({ metric }) ? 'category' : 'none')
}

const rowWord =
  'transactions?|rows?|charges?(?! (me|us)\\b)|purchases?|payments?|lines?|rides|trips|visits|orders|meals|invoices?'
const everyRow =
  '(show|list|find|see|give) (me)? (all|every|everything|each)(?! (months?|category|categories|merchants?|accounts?|stores?|shops?)\\b)'

const newestRow = words(
  `(last|latest|(most )?recent|newest) (?!((\\d+|few|two|three|six) )?(days?|weeks?|months?|years?|quarter)\\b)(\\d{1,3}|one|two|three|four|five|six|seven|eight|nine|ten)? (\\S+)? (${rowNouns})`,
)

/** Whether a question, in small letters, wants the newest rows: "my last 5 purchases", "when did I last go". */
export function asksForNewest(question: string): boolean {
  return newestRow.test(question) || whenLast.test(question)
}

const whenLast = words(
  // "When was rent last paid?", but "when did I pay rent last month" names its time.
  `(when|where) (did|was|were)\\b[^?]{0,40}?\\blast(?! (week|weekend|month|quarter|year|night|${monthWordPattern})\\b)`,
  '(last|latest|most recent) time (i|we)',
  // "What did we pay for gas last time?", but not "more than last time".
  '(?<!\\b(?:than|since|as|from|to|like|vs|against)\\s(?:the\\s)?)last time(?=[\\s?.!]*$)',
)

const oldestRow = words(
  `(first|oldest|earliest) (\\d{1,2}|two|three|four|five|ten)? (\\S+)? (${rowNouns}|bill)`,
)

/** Whether a question, in small letters, wants the oldest rows: "my first purchase of 2025". */
export function asksForOldest(question: string): boolean {
  return oldestRow.test(question)
}

const groupedByName = words(`by (${groupNouns})`)
const listedRows = words(
  everyRow,
  // "Which month did I spend the most on Uber rides?" ranks months.
  `(show|list|see|find|give me|display|(which|what)(?! (${groupNouns}|cards?)\\b))\\b[^?.]{0,40}\\b(${rowWord})`,
  // "What did I buy yesterday?"
  'what (all)? (did|have|had) (i|we) (just)? (buy|bought|order|ordered|get|purchased?)',
)

/** "Transactions on May 16", "Amazon purchases last month": they are to be seen, and their sum stands above them. */
const rowsAlone = words(
  '^ *(all|any|my|our|the)? ((?!(how|what|which|who|when|where|number|count|did|do|does|have|has|had|is|are|was|were)\\b)\\S+ ){0,2}?(transactions|purchases|charges|payments|orders)',
)
const rowThing =
  '(transactions?|charges?|purchases?|payments?|expenses?|items?|deposits?|debits?|credits?|things?|trips?|visits?|orders?|meals?|rides?|receipts?|amounts?|bills?|hauls?|runs?)'
const group = '(categor\\w*|merchants?|stores?|shops?|places?|accounts?|months?|groups?)'
const largestRow = words(`(${superlatives}|top|single|one)\\b[^.]{0,12}?\\b${rowThing}(?! ${group}\\b)`)

const rankedMonths = rankedGroup('months?(?! to date)')
const rankedAccounts = rankedGroup('accounts?')

function rankedGroup(name: string): RegExp {
  return words(
    `(${superlatives}|top) (\\d{1,2})? ((?!(this|last|next|that|the|a|each|every|per|by)\\b)\\S+)? (${name})`,
  )
}

/** "List my groceries" */
const listOfThing = /^\W*(?:(?:please|can you|could you) )*list\b/

/** "Did I spend more than I earned in any month?" */
const anyMonth = words('(any|some) months?', '(is|are|was|were) there (\\S+ )?months?')

const overTime = words('by month|over time|trends?|monthly (breakdown|totals?)', '(which|what) months?')

const byPlace = words(
  'merchants?|stores?|shops?|payees?|vendors?',
  '(which|what|by|top|new) (\\d{1,2})? places?',
  'who (do|did|have) (i|we) (pay|paid|spend|spent|buy|bought|give|given)',
  'who (has|have)? (paid|pays|pay|sent|sends|gave) (me|us)',
  'where (do|did|have) (i|we) (usually|mostly|mainly|always)? (buy|bought|shop|shopped|eat|eaten|get|go|make|order|ordered)',
)

const whichPlace = words(`(which|what|top|different) (\\d{1,2}|three|five|ten)? (${placeNouns})`)

const byEachAccount = words('(by|which|what) (credit)? (account|card)s?')

const inParts = words('break (it|that|this)? down|broken down|breakdown', 'what.{0,4}s in', 'itemi[sz]e')

const whatGotMost = words(
  'categor\\w*',
  '(spend|spent|spending|cost|went|paid|pay)\\b[^.?]{0,20}\\bthe (most|least)',
  spentMost,
  'biggest|top',
)

type GroupWording = {
  groupBy: Dimension
  says: RegExp
  unless?: RegExp
  isFor?: (metric: Metric, scope: Scope) => boolean
}

const isNoCount = (metric: Metric) => metric !== 'count'
const isDifference = (metric: Metric) => metric === 'net'
const isOfThing = (metric: Metric, { kind }: Scope) => metric === 'spend' && kind !== 'all'
const isInCategory = (_metric: Metric, scope: Scope) => scope.kind === 'category'

/** Asked in this order; the first that fits decides. */
const groupWordings: readonly GroupWording[] = [
  { groupBy: 'month', says: anyMonth, isFor: isDifference },
  // "Show everything by month"
  { groupBy: 'transaction', says: listedRows, unless: groupedByName, isFor: isNoCount },
  { groupBy: 'transaction', says: listOfThing, unless: groupedByName, isFor: isOfThing },
  { groupBy: 'transaction', says: rowsAlone, unless: groupedByName, isFor: isNoCount },
  { groupBy: 'transaction', says: newestRow, isFor: isNoCount },
  { groupBy: 'transaction', says: whenLast, isFor: isNoCount },
  { groupBy: 'transaction', says: oldestRow, isFor: isNoCount },
  { groupBy: 'transaction', says: largestRow },
  { groupBy: 'month', says: rankedMonths },
  { groupBy: 'month', says: bestMonth },
  { groupBy: 'account', says: rankedAccounts },
  { groupBy: 'month', says: overTime },
  { groupBy: 'month', says: byYearOrQuarter },
  { groupBy: 'merchant', says: byPlace },
  { groupBy: 'merchant', says: whichPlace, isFor: isInCategory },
  { groupBy: 'account', says: byEachAccount },
  { groupBy: 'merchant', says: inParts, isFor: isInCategory },
  { groupBy: 'category', says: inParts },
  { groupBy: 'category', says: whatGotMost },
]

const oneMonth = /\b(?:this|last|next|the) months?\b/i
const dimensionPatterns: readonly (readonly [RegExp, Dimension])[] = [
  [/\baccounts?\b/i, 'account'],
  [/\b(?:category|categories)\b/i, 'category'],
  [new RegExp(`\\b(?:${shopNouns})\\b`, 'i'), 'merchant'],
  [/\bmonths?\b(?!\s*'?s?\s*(?:ago|before)\b)/i, 'month'],
  [/\b(?:expenses?|purchases?|transactions?|charges?|payments?|items?|deposits?)\b/i, 'transaction'],
]

/** The dimension that a short text names. */
export function readDimensionWord(text: string): Dimension | null {
  const found = dimensionPatterns.find(
    ([pattern, dimension]) => pattern.test(text) && !(dimension === 'month' && oneMonth.test(text)),
  )
  return found?.[1] ?? null
}
