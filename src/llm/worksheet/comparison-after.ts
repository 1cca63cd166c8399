import { isDeepStrictEqual } from 'node:util'
import { formatMonthLabel } from '../../budget/money/day-labels.ts'
import type { Period } from '../../budget/query/worksheet.ts'
import type { PlanContext } from '../../payloads/plan-context.ts'
import { lastYear, readComparisonPeriods, sameTimeIn, thisYearAndLast } from '../reader/comparison.ts'
import { normalizeDateWords } from '../reader/date-words.ts'
import { readPeriod } from '../reader/period.ts'
import { againstUsualPattern } from '../reader/reader-words.ts'
import { timeNames } from '../reader/time-names.ts'
import { isWholeYear, periodOf } from '../reader/time-spans.ts'
import { everywhere, words } from '../reader/wording.ts'
import { contextAfter, withoutNames } from './times-after.ts'
import type { Told } from './told.ts'

type ComparisonAfter = {
  compare: 'none' | 'average' | 'previous'
  compareWith?: Period
  /** Only these months of the other side. */
  compareMonths?: string[]
  /** Where the follow-up names both sides, the one it asks about. */
  period?: Period
  /** The text with blanks in place of the comparison. */
  rest: string
  /** Stands before the answer. */
  lead?: string
}

/** What a follow-up in small letters sets the last answer against; null where it compares no times. */
export function comparisonAfter(text: string, told: Told, plan: PlanContext): ComparisonAfter | null {
  const asked: Asked = {
    text: normalizeDateWords(text),
    context: contextAfter(told, plan),
    wasCompared: told.query.compare !== 'none',
  }
  for (const rule of comparisonRules) {
    const found = rule(asked)
    if (found) return found
  }
  return null
}

type Asked = { text: string; context: ReturnType<typeof contextAfter>; wasCompared: boolean }
type ComparisonRule = (asked: Asked) => ComparisonAfter | null

/** Asked in this order; the first that answers decides. */
const comparisonRules: readonly ComparisonRule[] = [
  onItsOwn,
  withUsual,
  besideNothing,
  withTime,
  withAnother,
  withItself,
  wasItMore,
]

function onItsOwn({ text }: Asked): ComparisonAfter | null {
  return dropsComparison(text) ? { compare: 'none', rest: text.replace(alone, ' ') } : null
}

/** Whether a follow-up wants the figure on its own: "without the comparison" leaves out no row. */
export function dropsComparison(text: string): boolean {
  return alone.test(text)
}

const alone = words(
  "(on|by) (its|it's|their) own|by itself|^just (that|this|it|(that|the) (figure|number))$",
  '(without|no|drop|skip|forget|stop|remove) (the|that|any)? (comparison|comparing)',
  "(don't|do not|dont) compare (it|that|them)?",
)

function withUsual({ text }: Asked): ComparisonAfter | null {
  const usual = [thanUsual, againstUsualPattern].find((wording) => wording.test(text))
  return usual ? { compare: 'average', rest: withoutComparing(text.replace(usual, ' ')) } : null
}

const normal = '(normal|usual|typical|average|ordinary|regular)'
const thanUsual = words(
  `(than|to|with|against|vs\\.?|versus) (in|for|on)? (an?|my|our|the|most|all)? (other)? ${normal}? (months|month usually|${normal} (one|month)?)`,
  '(than|as) (usually|normally|typically)',
  '(than|as|to what) (i|we|it|they) (usually|normally|typically) (do|does|is|am|are|spend|pay|was)?',
  `(is|was) (that|it|this) (about|quite|pretty)? (an?)? (${normal}|unusual|a lot|much|high) (one|month|amount|figure)?`,
  // "Was last month normal?": the time is read later.
  `(?<=\\b(is|was)(\\s+\\S+){1,3}\\s+)(about|quite|pretty)? (an?)? (${normal}|unusual) (one|month|amount|figure)?(?= *$)`,
)

/** "More than before" is the time just before the one told. */
function besideNothing({ text }: Asked): ComparisonAfter | null {
  return thanBefore.test(text)
    ? { compare: 'previous', rest: withoutComparing(text.replace(thanBefore, ' ')) }
    : null
}

const thanBefore = words(
  '(than|to|with|against|vs\\.?|versus) ((it was)? (before|previously|earlier)|the (time|period) before)(?! \\S)',
)

/** "Vs last year", "compared to March", "more than the month before", "compare April with May". */
function withTime(asked: Asked): ComparisonAfter | null {
  const { text, context } = asked
  const sides = readComparisonPeriods(text, context)
  if (!sides) return null
  const { subject, comparator, comparatorMonths, subjectDefaulted } = sides
  return {
    ...against(comparator, asked, subjectDefaulted ? undefined : subject),
    ...(comparatorMonths && { compareMonths: comparatorMonths }),
    rest: withoutComparing(withoutNames(text, timeNames(text, context))),
  }
}

const withAlone = /^with\s/

/** "With April?" behind May against March. */
function withAnother(asked: Asked): ComparisonAfter | null {
  const { text, context, wasCompared } = asked
  const names = timeNames(text, context)
  if (!wasCompared || !withAlone.test(text) || names.length !== 1) return null
  const { period } = readPeriod(text, context)
  return period.kind === 'all' ? null : { ...against(period, asked), rest: withoutNames(text, names) }
}

const comparedWith = words('compared? (it|that|this)? (to|with|against)|against|versus|vs\\.?')

/** "Compared to May", asked of May. */
function withItself({ text, context }: Asked): ComparisonAfter | null {
  const names = timeNames(text, context)
  const { span } = context.told
  if (!span || names.length !== 1 || !comparedWith.test(text)) return null
  const { period } = readPeriod(text, context)
  if (period.kind !== 'month' || !isDeepStrictEqual(period, periodOf(span))) return null
  return {
    compare: 'none',
    rest: withoutComparing(withoutNames(text, names)),
    lead: `Comparing ${formatMonthLabel(period.month)} with itself. `,
  }
}

/** "Was it lower in March?", "how much more was April?" */
function wasItMore(asked: Asked): ComparisonAfter | null {
  const { text, context } = asked
  const names = timeNames(text, context)
  if (names.length !== 1 || !asksForMore.test(text)) return null
  const { period, explicit, months } = readPeriod(text, context)
  if (!explicit || period.kind === 'all') return null
  const compared = against(period, asked)
  if (!context.told.span || isDeepStrictEqual(compared.compareWith, periodOf(context.told.span))) return null
  return {
    ...compared,
    ...(months && { compareMonths: months }),
    rest: withoutComparing(withoutNames(text, names)),
  }
}

const comparative =
  '(much|a lot|a bit|any)? (more|less|fewer|higher|lower|bigger|smaller|cheaper|dearer|better|worse|different|the same|as much|as high|more expensive|less expensive)'
const asksForMore = words(
  `^(and|but|so|ok)? (is|was|were|are|did|do|does|had|have)\\b[^?]* ${comparative}(?! than)`,
  `how much ${comparative}(?! than)`,
  // "In winter it was more, right?"
  `(it|that) (is|was) ${comparative}(?! than)`,
)

/** A year is set against as much of it as was told: May against last May. */
function against(
  comparator: Period,
  { text, context }: Asked,
  period?: Period,
): Omit<ComparisonAfter, 'rest'> {
  const sides = { compare: 'previous', ...(period && { period }) } as const
  const { span } = context.told
  // All time is no match for a year: this one is, as far as it has come.
  if (!period && !span && lastYear.test(text)) {
    const years = thisYearAndLast(context)
    if (years) return { ...sides, period: years.subject, compareWith: years.comparator }
  }
  if (period || !span || !isYear(comparator, context) || isWholeYear(span))
    return { ...sides, compareWith: comparator }
  return { ...sides, compareWith: sameTimeIn(comparator, periodOf(span), text, context) }
}

function isYear(
  period: Period,
  { screenMonth }: Asked['context'],
): period is Extract<Period, { kind: 'months' }> {
  if (period.kind !== 'months') return false
  return isWholeYear(period) || (period.from === `${screenMonth.slice(0, 4)}-01` && period.to === screenMonth)
}

function withoutComparing(text: string): string {
  return text.replace(comparingWords, ' ')
}

const comparingWords = everywhere(
  // "Is that up from April?", once the time is read.
  '(?<=\\b(that|it|this|they) (is|was|are|were|went|been)? *)(up|down)(?= *$)',
  comparative,
  '(how (does|do|did|is|was))? (that|it|this|they)? (compared?|comparison|comparing|stack up) (it|that|this|them|those)? (to|with|against)?',
  'than|vs\\.?|versus|against|relative to|gone up|gone down|went up|went down|up (from|on)|down (from|on)|as (much|many|high)|the same as',
)
