import type { Period } from '../../budget/query/worksheet.ts'
import type { PlanContext } from '../../payloads/plan-context.ts'
import { normalizeDateWords } from '../reader/date-words.ts'
import { readPeriod } from '../reader/period.ts'
import { timeNames, withoutTimes } from '../reader/time-names.ts'
import { whole, words } from '../reader/wording.ts'

/** What a follow-up wants of several earlier answers. */
export type Combining = {
  ask: 'sum' | 'difference' | 'which'
  /** Of how many: "both", "all three". Without it, of those that are alike. */
  count?: number
  /** The lowest is looked for. */
  lowest?: true
  /** "Which was more?" sets two answers against each other, and "the most" looks within the last one. */
  isOfTwo?: true
  /** What is set side by side in place of the money: how often, or how much each time. */
  measure?: 'count' | 'average'
  /** What is left of what came in. */
  isProfit?: true
  /** The difference in a year. */
  aYear?: true
  /** The difference as a part of the other side, or how large the first is beside it. */
  inPercent?: 'more' | 'part' | 'times'
  /** Their mean, and not their sum. */
  isAverage?: true
  /** Months or names are compared: "which month", "which shop". */
  between?: 'period' | 'thing'
  /** It can mean nothing but several answers: "the difference", "both together". */
  isPlain?: true
  /** One of the answers by its month, or another time for all of them. */
  period?: Period
}

/**
 * Reads "which of the two was higher?", "by how much", "all three together". Null for a text with any other word: "is that
 * more than usual?" and "was rent higher?" ask something else.
 */
export function readCombining(text: string, plan: PlanContext): Combining | null {
  const dated = normalizeDateWords(inSmallLetters(text))
  const said = withoutTimes(dated, plan)
  if (profit.test(said.replace(/[?!.]+\s*$/, ''))) return { ask: 'difference', isProfit: true }
  const all = said.split(/[^\p{L}\p{N}'+]+/u).filter(Boolean)
  if (all.length === 0 || all.some((word) => !knownWords.has(word)) || eatingOut.test(said)) return null
  const { explicit, period } = readPeriod(dated, plan)
  // "In total" is read as all time.
  const isTime = explicit && period.kind !== 'all'
  // "Both since January"
  const ask = askOf(said) ?? ((isTime && severalWords.test(said)) || bothAlone.test(said) ? 'sum' : null)
  if (!ask || otherRate.test(said)) return null
  // "April and May together" and "the difference to last year" are about the last answer alone.
  if (timeNames(dated, plan).length > 1 || (isTime && ask === 'sum' && !severalWords.test(said))) return null
  const count = countOf(said)
  return {
    ask,
    ...(count !== undefined && { count }),
    ...(lowWords.test(said) && { lowest: true as const }),
    ...(ask === 'which' && comparativeWords.test(said) && { isOfTwo: true as const }),
    ...(oftenWords.test(said) && { measure: 'count' as const }),
    ...(meanOfAll.test(said)
      ? { isAverage: true as const }
      : eachTime.test(said) && { measure: 'average' as const }),
    ...(aYear.test(said) && { aYear: true as const }),
    ...(inPercent.test(said) && { inPercent: 'more' as const }),
    ...(timeNouns.test(said)
      ? { between: 'period' as const }
      : thingNouns.test(said) && { between: 'thing' as const }),
    ...(plainWords.test(said) && { isPlain: true as const }),
    ...(isTime && { period }),
  }
}

function inSmallLetters(text: string): string {
  return text.toLowerCase().replace(/[’`]/g, "'")
}

const profit = whole(
  '((and|so|ok),?)? what (did|do) (we|i) (clear|net|profit|make overall|come out with|end up with)',
  '((and|so|ok),?)? (did|do|have) (we|i) (make|made|come out|came out|turn|turned) (an?|any)? (profit|money|ahead) (there|on (that|it|them))?',
  "((and|so|ok),?)? (what's|whats|what is|what was)? (the|my|our)? (profit|net|take|bottom line) ((of|on|from) (that|it|the two|both))?",
)
const numbers = ['two', 'three', 'four', 'five', 'six']
const timeNoun = 'months?|days?|weeks?|weekends?|quarters?|years?|times'
const thingNoun =
  'shops?|stores?|places?|merchants?|restaurants?|supermarkets?|cards?|accounts?|categor(y|ies)|subscriptions?|bills?'
const comparative =
  'more|less|fewer|higher|lower|bigger|smaller|larger|greater|worse|cheaper|dearer|pricier|costlier'
const superlative =
  'most|least|fewest|highest|lowest|biggest|smallest|largest|greatest|cheapest|dearest|priciest|costliest'

/** Two known words that name a thing. */
const eatingOut = words('(eat|ate) out')

const knownWords = new Set(
  [
    ...[
      timeNoun,
      thingNoun.replace('categor(y|ies)', 'category|categories'),
      comparative,
      superlative,
    ].flatMap((wording) =>
      wording.split('|').flatMap((word) => [word.replace('?', ''), word.replace(/s\?$/, '')]),
    ),
    ...numbers,
    ...`2 3 4 5 6 both all everything those these them they their it its it's that that's thats this one ones other each pair
    difference differ diff gap together combined altogether overall total totals sum summed add added adding plus + up down
    and so ok okay well then now but oh hmm a an the is was are were be been by of in on at to for from since between with or out
    what what's whats which how hows big much many often frequently frequent expensive costly per average visit time purchase order trip ride shopping meal where
    do does did has have i we you my our me us please pls plz thanks just again figures figure numbers amounts answers
    spend spent spending cost costs costing pay paid paying charge charges charged go went gone going come comes came make makes use used
    visit visited visits buy bought shop eat ate annually yearly annum monthly every percent percentage %`.split(
      /\s+/,
    ),
  ].filter((word) => word !== ''),
)

const setWord = `both|the pair|(all|the|these|those|of) (of)? (the)? (${numbers.join('|')}|[2-6])|them( all)?|these|those|all (of)? (them|these|those)?`
const sumWords = words(
  'together(?! with)|combined|altogether|summed|sum',
  `(add|adding|total|plus) (up)? (${setWord})`,
  '(added|add|sum|total) (it|that|this)? (all)? (up|together)',
  `(in)? total (cost|spend|spending)? (of|for) (${setWord})`,
  `(${setWord}) (${timeNoun}|${thingNoun}|ones|figures|numbers|amounts)? (in|the)? total`,
)
// "The average of the three", but "the average for both" can be that of a purchase.
const meanOfAll = words(
  `(average|mean) (of|over|across) ((all|both|the) ?(${numbers.join('|')}|[2-6]|them|months)?|those|these|them)`,
)
const severalWords = words(`both|the pair|(all|the|these|those) (of)? (the)? (${numbers.join('|')}|[2-6])`)
const bothAlone = whole(
  `((and|so|ok),?)? (both|all (of)? (the|those|these)? (${numbers.join('|')}|[2-6])) (of (them|those|these))?[?.!]*`,
)
const comparing = words(comparative, superlative)
export const comparativeWords: RegExp = words(comparative)
const ownMonths = words(`which months? .*\\b(i|we)\\b.*\\b(${superlative})`)
// "Which category is highest?" is about them all, and so is "in which month did I spend the most?"
const whichWords = words(
  `which(?! (${thingNoun}) .*\\b(${superlative})\\b)`,
  `which .*\\bof (${setWord})`,
  `where .*\\b(${comparative})`,
  'what one',
)
const theMostOf = words(`the (${superlative}) (expensive|costly)? (one)? of (${setWord})`)
const differenceWords = words(
  'difference|differ|diff|gap',
  'by how much',
  `how much (${comparative}|up|down)`,
  `(${comparative}|up|down) or (${comparative}|up|down)`,
)
const plainWords = words('difference|differ|diff|gap|by how much|together|combined', setWord)
const yesOrNo = /^\s*(?:(?:and|so|ok|okay|but|well)[\s,]+)*(?:is|was|were|are|did|do)\b/
const lowWords = words('less|fewer|lower|smaller|cheaper|least|fewest|lowest|smallest|cheapest')
export const oftenWords: RegExp = words(
  '(use|used|go|went|visit|eat|shop) (there|at|to|with|it)? (the)? (more|most|less|least)',
  'often|frequently|frequent|more visits|most visits|how many times|more times|most times',
)
const eachTime = words(
  '(per|each|a) (visit|time|purchase|order|trip|ride|shop|shopping|meal)',
  '(on|in|the)? average',
)
const aYear = words('(a|per|each|one|in a) (year|annum)|yearly|annually')
const timeNouns = words(
  'months?(?<!(per|a|each|every) month)|days?|weeks?|weekends?|quarters?',
  '(which|the|both|two|three|those|these) years?',
)
const inPercent = words('percent', 'percentage', '%')
const aMonth = words('(per|a|each|every) month|monthly')
const otherRate = words('(per|a|each|every) (day|week|quarter)|daily|weekly')
const thingNouns = words(thingNoun)

function askOf(said: string): Combining['ask'] | null {
  if (meanOfAll.test(said)) return 'sum'
  if (theMostOf.test(said)) return 'which'
  if (inPercent.test(said)) return 'difference'
  const isCompared = comparing.test(said)
  if (ownMonths.test(said) && !severalWords.test(said)) return null
  if (whichWords.test(said) && isCompared) return 'which'
  if (differenceWords.test(said)) return 'difference'
  if (isCompared) return yesOrNo.test(said) && comparativeWords.test(said) ? 'difference' : null
  if (sumWords.test(said)) return 'sum'
  // "How much is that for the three days?"
  const isSum = /\bhow much\b|\btotal\b/.test(said) || aMonth.test(said)
  return severalWords.test(said) && isSum ? 'sum' : null
}

/** How many are meant: "both", "those three". */
export function countOf(said: string): number | undefined {
  if (/\b(?:both|pair)\b/.test(said)) return 2
  const found = new RegExp(`\\b(?:${numbers.join('|')}|[2-6])\\b`).exec(said)?.[0]
  if (found === undefined) return undefined
  return numbers.includes(found) ? numbers.indexOf(found) + 2 : Number(found)
}

const yearly =
  /^(?:(?:and|so|ok|okay)[\s,]+)*(?:(?:how much|what)(?:'s| is| does| would| will| are| do)?(?: (?:that|it|this|those|they|these))?(?: all)?(?: (?:come to|cost|be|add up to|make))?|(?:that|it|this) (?:is|would be|comes to|makes))?\s*(?:in total )?(?:(?:a|per|each|every|in a|over a|for a)(?: (?:full|whole))? (?:year|annum)|annually|yearly|(?:(?:over|in|for) )?(?:12|twelve) months)(?: then| please| (?:is|would) (?:that|it)(?: be)?)?[\s?.!]*$/

/** "How much is that a year?" */
export function asksForYear(text: string): boolean {
  return yearly.test(inSmallLetters(text).trim())
}
