import type { Worksheet } from '../../budget/query/worksheet.ts'
import { monthNamePattern } from './month-words.ts'
import {
  againstUsualPattern,
  eachPurchase,
  everSpent,
  groupNouns,
  largestWords,
  numberOf,
  numberWords,
  onePurchase,
  ordinalWords,
  placeNouns,
  purchaseNoun,
  rowNouns,
  salaryNouns,
  smallestWords,
  superlatives,
} from './reader-words.ts'
import { everywhere, words } from './wording.ts'

type Aggregate = Worksheet['aggregate']

type AggregateRule = (question: string) => Aggregate | null

/** Whether a question, in small letters, wants the sum, an average, the biggest or the smallest. */
export function readAggregate(question: string): Aggregate {
  for (const rule of aggregateRules) {
    const aggregate = rule(question)
    if (aggregate) return aggregate
  }
  return 'total'
}

const averageWording = words(
  'averaged?|avg',
  eachPurchase,
  'typical|typically|usually|normally',
  `(usual|normal) (\\S+)? (month|amount|spending|bill|${purchaseNoun})`,
  'per month|(?<!\\b(in|there) )a month(?! (ago|earlier|before)\\b)|monthly',
)
const oneMonth = words('(this|last) month')
/** What asks for the average of single purchases. */
export const averageRow: RegExp = words(
  `(average|avg|typical|usual|normal) (\\S+ ){0,2}?(${purchaseNoun}|price|fare)`,
  eachPurchase,
  onePurchase,
)

function anAverage(question: string): Aggregate | null {
  // "My biggest monthly expense" is one of them.
  const isOne =
    (biggestThing.test(question) || smallestThing.test(question)) && !/\b(?:average|avg)\b/.test(question)
  // One month has no average month, but its purchases have one.
  const hasAverage = !oneMonth.test(question) || averageRow.test(question)
  const isAverage = averageWording.test(question) && hasAverage && !isOne
  return isAverage && !againstUsualPattern.test(question) ? 'average' : null
}

/** Whether a question, in small letters, wants the average of months, and not of what was bought in them. */
export function averagesMonths(question: string): boolean {
  return anAverage(question) !== null && !averageRow.test(question)
}

const spentWord = 'spend|spent|spending|cost|costs|went|paid|pay|buy|bought|earn|earned'
/** "What am I spending most on?", "where does most of my money go?" */
export const spentMost = '(buy|bought|spend|spent|spending) most|most (of)? (our|my)? money'
const theMost = words(`(${spentWord}|blew|blow)\\b[^?.]{0,20}\\bthe most`, `the most ${everSpent}`, spentMost)
const theLeast = words(`(${spentWord})\\b[^?.]{0,20}\\bthe least`)

function theMostOrLeast(question: string): Aggregate | null {
  if (theMost.test(question)) return 'max'
  return theLeast.test(question) ? 'min' : null
}

// One of these is meant; "biggest expenses" wants a list, and "this month" is a time.
const thing =
  '(purchase|transaction|charge|expense|buy|subscription|merchant|category|deposit|payment|money out|outflow|money in|income|debit|credit|(?<!\\b(this|last|next|that|the|each|every|by|per|a) )month|account|thing|item|trip|visit|order|meal|ride|receipt|checkout|run|haul|tab|outing|amount|store|shop|place|payee|vendor|bill|single)'
const biggestThing = words(`(${largestWords})\\b[^?.]{0,20}?\\b${thing}`)
const smallestThing = words(`(${smallestWords})\\b[^?.]{0,20}?\\b${thing}`)
const anyBig = words(largestWords, 'top')

const andTheOther = '(\\S+ ){0,3}?(and|or) (\\S+ ){0,2}?'
/** "The lowest and the highest bill" are two figures. */
export const bothEnds: RegExp = words(
  `(${largestWords}) ${andTheOther}(${smallestWords})`,
  `(${smallestWords}) ${andTheOther}(${largestWords})`,
)

function theBiggestThing(question: string): Aggregate | null {
  const isRanked = readOrdinalRank(question) !== null
  if (biggestThing.test(question) || (isRanked && anyBig.test(question))) return 'max'
  return isRanked || smallestThing.test(question) ? 'min' : null
}

const changes = words('grew|rose|increased|dropped|fell|changed|moved')

function whichMonth(question: string): Aggregate | null {
  return changes.test(question) ? null : monthRankDirection(question)
}

const whichGroup = `(which|what) (${groupNouns}|cards?|${placeNouns})\\b[^?]*`
const groupWithMost = words(`${whichGroup}\\b(biggest|largest|highest|top|most)`)
const groupWithLeast = words(`${whichGroup}\\b(smallest|lowest|least|fewest)`)
const monthWithMore = words('(which|what) month\\b[^?]*\\b(more|higher|bigger)')
const monthName = new RegExp(`\\b(?:${monthNamePattern})\\b`, 'g')

function groupOnTop(question: string): Aggregate | null {
  if (changes.test(question)) return null
  if (groupWithMost.test(question)) return 'max'
  const namesTwoMonths = (question.match(monthName)?.length ?? 0) > 1
  if (monthWithMore.test(question) && !namesTwoMonths) return 'max'
  return groupWithLeast.test(question) ? 'min' : null
}

/** Asked in this order; the first that answers decides. */
const aggregateRules: readonly AggregateRule[] = [
  anAverage,
  theMostOrLeast,
  theBiggestThing,
  whichMonth,
  groupOnTop,
]

const count = `\\d{1,3}|${numberWords.join('|')}`
const ranked = `${superlatives}|top`
const newest = 'last|latest|newest|(?:most )?recent|first|oldest|earliest'
const askedCounts = [
  new RegExp(`\\b(?:top|bottom) (${count})\\b`),
  new RegExp(
    `\\b(?:which|what) (${count}) (?:restaurants|merchants|stores|shops|places|categories|months|accounts|cards)\\b`,
  ),
  new RegExp(`\\b(${count}) (?:${ranked})\\b`),
  new RegExp(`\\b(?:${ranked}) (${count})\\b`),
  new RegExp(`\\b(?:${newest}) (${count}) (?:\\S+ )?(?:${rowNouns})\\b`),
  new RegExp(`\\b(${count}) (?:${newest}) (?:\\S+ )?(?:${rowNouns})\\b`),
]

/** The number of rows that a question names, at most 25: "top 3", "my 12 biggest", "my last five purchases". */
export function readAskedCount(question: string): number | null {
  for (const pattern of askedCounts) {
    const found = pattern.exec(question)?.[1]
    if (found === undefined) continue
    return Math.min(Math.max(numberOf(found), 1), 25)
  }
  return null
}

/** The question, in small letters, without the number of rows and the places in a ranking that it names. */
export function withoutAskedCount(question: string): string {
  const ranked = normalizeOrdinalWords(question).replace(rankedOrdinal, ' ')
  return askedCounts.reduce((rest, pattern) => rest.replace(pattern, ' '), ranked)
}

/** How many rows a question wants to see: 1 to 25, else 8. */
export function readLimit(question: string): number {
  return readAskedCount(question) ?? 8
}

const ordinal = [...ordinalWords.keys()].join('|')
const ordinals = ['second', 'third', 'fourth', 'fifth']
const numbered =
  /(?:\b(?:number|no\.?)|#)\s*(two|three|four|five|[2-5])\b(?!\s*(?:(?:dollar|month|year|day|week|time)s?\b|%))/gi

/** "Number two" as "second". */
function normalizeOrdinalWords(text: string): string {
  return text.replace(numbered, (_, number: string) => ordinals[numberOf(number.toLowerCase()) - 2])
}

const laterOrdinals: Record<string, number> = { eleventh: 11, twelfth: 12 }
const rankedOrdinal = new RegExp(
  `\\b(${ordinal}|${Object.keys(laterOrdinals).join('|')}|\\d\\d(?:st|nd|rd|th))\\s+(?:single\\s+)?(?:${ranked})\\b`,
)

/** The place from 2 on when the text, in small letters, names the second, third … 11th biggest or smallest. */
export function readOrdinalRank(text: string): number | null {
  const place = rankedOrdinal.exec(normalizeOrdinalWords(text))?.[1]
  return place === undefined ? null : (ordinalWords.get(place) ?? laterOrdinals[place] ?? parseInt(place, 10))
}

/** `words` are those that decided. */
type MonthRank = { dir: 'max' | 'min'; words: ReadonlySet<string> }

/** Whether a "which month" question wants the largest or the smallest month. */
function readMonthRank(question: string): MonthRank | null {
  const text = question.toLowerCase()
  const isOfIncome = moneyInWords.test(text)
  if (!/\b(?:which|what)\s+month/.test(text) && !bestMonth.test(text)) return null
  const ranks = process.env.ORVEL_MONTH_RANK_SHORT === '1' ? fewRankWords : rankWords
  for (const { dir, pattern, ofIncome = isOfIncome } of ranks) {
    const found = text.match(pattern)
    if (found && ofIncome === isOfIncome)
      return { dir, words: new Set(found.flatMap((words) => words.split(/\s+/))) }
  }
  return null
}

const moneyInWords = words(
  `incomes?|earn|earned|earnings?|paid (me|us)|payday|${salaryNouns}|deposits?|deposited|money in`,
  '(came|come) in|received?|refunds?|refunded|saved?|saving|savings|kept|keep|net|profit|cash ?flow',
)

/** "My best month for income" is the one with the most; the best month of spending could be any. */
export const bestMonth = words('(best|worst) (cash flow|\\S+)? months?')

type RankWords = { dir: MonthRank['dir']; pattern: RegExp; ofIncome?: boolean }

const rankWords: readonly RankWords[] = [
  { dir: 'min', pattern: everywhere('least expensive|least|fewest|smallest|lowest|cheapest|lightest') },
  {
    dir: 'max',
    pattern: everywhere(
      'most expensive|most|biggest|largest|highest|top|priciest|costliest|dearest|heaviest|peak',
    ),
  },
  // The worst month of spending is the dearest, that of income the poorest.
  { dir: 'max', pattern: everywhere('worst'), ofIncome: false },
  { dir: 'min', pattern: everywhere('worst'), ofIncome: true },
  { dir: 'max', pattern: everywhere('best'), ofIncome: true },
]

const fewRankWords: readonly RankWords[] = [
  { dir: 'min', pattern: everywhere('least|smallest|lowest') },
  { dir: 'max', pattern: everywhere('most|biggest|highest|largest|top') },
]

export function monthRankDirection(question: string): MonthRank['dir'] | null {
  return readMonthRank(question)?.dir ?? null
}

export function monthRankWords(question: string): ReadonlySet<string> {
  return readMonthRank(question)?.words ?? new Set()
}
