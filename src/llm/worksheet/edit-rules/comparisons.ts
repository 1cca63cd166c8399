import { isDeepStrictEqual } from 'node:util'
import { isOneRow, type Period } from '../../../budget/query/worksheet.ts'
import type { PlanContext } from '../../../payloads/plan-context.ts'
import { readComparisonPeriods, sameTimeIn } from '../../reader/comparison.ts'
import { normalizeDateWords } from '../../reader/date-words.ts'
import { readPeriod } from '../../reader/period.ts'
import { againstUsualPattern } from '../../reader/reader-words.ts'
import { timeNames } from '../../reader/time-names.ts'
import { isWholeYear, periodOf } from '../../reader/time-spans.ts'
import { everywhere, words } from '../../reader/wording.ts'
import type { WorksheetEdit } from '../edits.ts'
import type { FollowUp, PartReading } from '../follow-up.ts'
import { contextAfter, withoutNames } from '../times-after.ts'
import type { Told } from '../told.ts'
import type { EditRule } from './rule.ts'

type ComparisonAfter = {
  compare: 'average' | 'previous'
  compareWith?: Period
  /** Only these months of the other side. */
  compareMonths?: string[]
  /** Where the follow-up names both sides, the one it asks about. */
  period?: Period
  /** The text with blanks in place of the comparison. */
  rest: string
}

/** "Is that more than in March?", "than usual?" */
export function comparisonAsked({ text, told, plan }: FollowUp): PartReading {
  const found = comparisonAfter(text, told, plan)
  if (!found) return null
  const { rest, period, ...compared } = found
  const ofTime: WorksheetEdit[] = period ? [{ op: 'period', period }] : []
  return { edits: [...ofTime, { op: 'compare', ...compared }], rest }
}

/** What a follow-up in small letters sets the last answer against; null where it compares no times. */
export function comparisonAfter(text: string, told: Told, plan: PlanContext): ComparisonAfter | null {
  // "How does it compare to the one before?" behind a single bill is about another bill.
  if (isOneRow(told.query) && oneBefore.test(text)) return null
  const asked: Asked = {
    text: normalizeDateWords(text),
    context: contextAfter(told, plan),
    wasCompared: told.query.compare !== 'none',
  }
  return withUsual(asked) ?? withTime(asked) ?? withNamed(asked)
}

const oneBefore = words('ones? before')

type Asked = { text: string; context: ReturnType<typeof contextAfter>; wasCompared: boolean }
/** "Without the comparison" leaves out no row, so it is read before what does. */
export const onItsOwn: EditRule = {
  says: words(
    "(on|by) (its|it's|their) own|by itself|^just (that|this|it|(that|the) (figure|number))$",
    '(without|no|drop|skip|forget|stop|remove) (the|that|any)? (comparison|comparing)',
  ),
  edits: () => [{ op: 'compare', compare: 'none' }],
}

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

/** "Was it lower in March?", "how much more was April?", and "with April?" behind May against March. */
function withNamed(asked: Asked): ComparisonAfter | null {
  const { text, context, wasCompared } = asked
  const names = timeNames(text, context)
  const isAsked = asksForMore.test(text) || (wasCompared && text.startsWith('with '))
  if (names.length !== 1 || !isAsked) return null
  const { period, months } = readPeriod(text, context)
  const { span } = context.told
  if (period.kind === 'all' || !span || isDeepStrictEqual(period, periodOf(span))) return null
  return {
    ...against(period, asked),
    ...(months && { compareMonths: months }),
    rest: withoutComparing(withoutNames(text, names)),
  }
}

const comparative =
  '(much|a lot|a bit|any)? (more or less|more|less|fewer|higher|lower|bigger|smaller|cheaper|dearer|better|worse|different|the same|as much|as high|more expensive|less expensive)'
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
