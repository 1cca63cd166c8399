import { monthNames } from '../money/day-labels.ts'
import type { ClaimMetric } from './query-records.ts'

// What the words of an answer say about the figures beside them. Every pattern here means whole words.

const words = (pattern: string) => new RegExp(`\\b(?:${pattern})`, 'gi')

/**
 * The words for each thing that a figure can measure. An earlier family takes its words from the later ones: "refund
 * credit" is neither a refund nor a credit.
 */
const metricWordFamilies: readonly (readonly [ClaimMetric, RegExp])[] = [
  ['refundCredit', words(String.raw`refund credits?\b`)],
  [
    'net',
    words(
      String.raw`money in\s+(?:\([^()]*\)\s*)?minus money out\b|more (?:came in than went out|went out than came in)\b|more than (?:came in|went out)\b|net cash flow\b|net\b(?! worth)|leaving\b(?! (?:out|it|them|that|those|nothing))|left over\b|was kept\b|surplus\b|shortfall\b`,
    ),
  ],
  ['balance', words(String.raw`(?:net worth|balances?|owed?|entered)\b`)],
  [
    'income',
    words(
      String.raw`(?:came in|comes? in|coming in|money in|income|deposits?|paychecks?|salary|earned|earnings|in plus)\b|in(?=\s*(?:[,;.:]|$))`,
    ),
  ],
  [
    'outflow',
    words(
      String.raw`(?:went out|goes out|go out|money out|outflow|(?:left|leaves) your accounts?)\b|out(?=\s*(?:[,;.]|$))`,
    ),
  ],
  [
    'payments',
    words(String.raw`(?:loan and card payments|(?:debt|loan|card) payments?|re?payments?|payments?)\b`),
  ],
  ['purchases', words(String.raw`(?:purchases?|bought)\b`)],
  ['refunds', words(String.raw`(?:refund(?:s|ed)?|came back|money back|returned)\b`)],
  ['fees', words(String.raw`fees?\b`)],
  ['interest', words(String.raw`interest\b`)],
  ['projected', words(String.raw`(?:finish(?:es)?|projected|projection|at this pace|pace|on track)\b`)],
  ['planned', words(String.raw`(?:planned|plan|targets?|budgeted|budget|allowance)\b`)],
  [
    'remaining',
    words(
      String.raw`remaining\b|left\b(?! (?:out|your|the|my|our|it|them))|(?:past it|(?:over|under|past) the plan|to go|(?:over|under) budget)\b`,
    ),
  ],
  ['recurring', words(String.raw`(?:recurring|repeating|subscriptions?|bills?)\b`)],
  ['debit', words(String.raw`debits?\b(?! cards?\b)`)],
  ['credit', words(String.raw`credits?\b(?! cards?\b)`)],
  ['spend', words(String.raw`(?:spent|spending|spend|costs?)\b`)],
]

/** Phrases that hold such a word and do not say what a figure measures. */
const notMetricPhrases = words(
  [
    '(?:not|never|no) (?:negative |as |an? )?(?:spending|spend|spent|income|money in|money out|refunds?|a refund|fees|interest|purchases?)',
    'days?(?: still)? to go|days? in|bought nothing|against the plan|past (?:its|the|their) targets?|without a target',
    'running (?:ahead|behind)|on target|off target|still running|at the same point',
  ]
    .map((phrases) => `(?:${phrases})\\b`)
    .join('|'),
)

const anyMetricWord = new RegExp(metricWordFamilies.map(([, { source }]) => source).join('|'), 'i')

type MetricMention = { metric: ClaimMetric; start: number; end: number }

/** What a text says its figures measure, in the order of the text. */
export function metricMentions(text: string): MetricMention[] {
  if (!anyMetricWord.test(text)) return []
  const taken = Array.from(text.matchAll(notMetricPhrases), spanOf)
  const mentions: MetricMention[] = []
  for (const [metric, pattern] of metricWordFamilies) {
    for (const match of text.matchAll(pattern)) {
      const span = spanOf(match)
      if (taken.some(({ start, end }) => start < span.end && span.start < end)) continue
      taken.push(span)
      mentions.push({ metric, ...span })
    }
  }
  return mentions.sort((one, other) => one.start - other.start)
}

function spanOf({ 0: text, index }: RegExpExecArray): { start: number; end: number } {
  return { start: index, end: index + text.length }
}

/** A single word that is read as one of those also with a capital, where another would be a name. */
export const metricWordPattern =
  /^(?:income|net|money|spending|spent|spend|fees?|interest|refund(?:s|ed)?|purchases?|deposits?|payments?|planned|plan|budget|remaining|balances?|outflow|debits?|credits?|earnings|salary|costs?|subscriptions?|bills?)$/i

/** Words that begin a sentence or a cell, and no name. */
export const commonCapitalWords =
  /\b(?:Your|My|The|Our|Its|This|That|These|Those|No|Not|Nothing|Only|Most|Money|In|On|At|Ask|It|So|You|We|A|An|And|Or|Then|There|Here|Of|Over|Under|Up|Down|About|Also|Each|Every|Both|Since|From|By|To|For|With|Which|What|Where|When|Leaving|Left|Spending|Spent|Net)\b/g

/** The header of a column that holds names. */
export const labelHeaderPattern =
  /^(?:item|merchants?|category|categories|accounts?|date|month|name|group|payee)$/i

const monthName = `(?:${monthNames.join('|')})`

/** A month that a text names; without its year `key` is null. */
type MonthInText = { key: string | null; month: string }

const monthPattern = new RegExp(`\\b(${monthName})\\b(?:\\s+\\d{1,2},)?(?:\\s+(\\d{4})\\b)?`, 'gi')

/** Every month that a text names, also as a part of a day. `month` is its number, "01" to "12". */
export function monthsInText(text: string): MonthInText[] {
  return Array.from(text.matchAll(monthPattern), ([, name, year]) => {
    // In small letters and without a year these two are a verb each: "you may see".
    if (!year && (name === 'may' || name === 'march')) return null
    const month = String(monthNames.findIndex((each) => each.toLowerCase() === name.toLowerCase()) + 1)
    return { key: year ? `${year}-${month.padStart(2, '0')}` : null, month: month.padStart(2, '0') }
  }).filter((found) => found !== null)
}

/** A month with its year and a comma at the end of a text. */
export const monthBeforeComma = new RegExp(`\\b${monthName}\\s+\\d{4},\\s*$`, 'i')

const comparedMonth = String.raw`\b(?:above|below|against|versus|vs\.?|compared with|than|since|from|over|under)\s+${monthName}\s+\d{4}\s*:`
const clauseBounds = String.raw`${comparedMonth}|,\s*(?:so|then|because)\b|\b(?:plus|minus|against|versus|vs|and|or|of which|which (?:was|were|is)|instead of|offset by|netted against`

/** Words behind which another figure's clause begins, for what a figure measures. */
export const metricClauseBounds = new RegExp(`${clauseBounds}|less|(?:more |less |fewer )?than)\\b`, 'gi')

/** The same for the months that it belongs to. */
export const monthClauseBounds = new RegExp(`${clauseBounds}|is (?:on|in|at|from))\\b`, 'gi')

/** The clause of a figure that the person's own question gave: "nothing over $100". */
export const boundContextPattern =
  /\b(?:exactly|above|over|under|below|more than|less than|at least|at most|up to|not|no\b|nothing|there is no|asked|whether|that is|is that|takes|payments? of|a month|per month|than\b|of\s+(?:my|the|your))/i

/** What stands before a figure that is a bound on amounts, and behind one. */
export const leadingBoundPattern =
  /\b(?:over|above|under|below|(?:more|less|bigger|smaller|greater) than|at least|at most|up to|only|exactly)\s*$/i
export const trailingBoundPattern =
  /^\s*(?:or (?:more|less|over|under|above|below|fewer|bigger|smaller)|and (?:up|under|over|above|below))\b/i
