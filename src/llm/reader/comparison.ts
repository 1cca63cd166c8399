import { monthOf, monthStart, monthsBetween } from '../../bridge/days.ts'
import { todayIso } from '../../budget/money/today.ts'
import { movedBy, periodRange } from '../../budget/query/periods.ts'
import type { Period } from '../../budget/query/worksheet.ts'
import { setsEarningAgainstSpending } from './metric.ts'
import { monthWordPattern } from './month-words.ts'
import { type PeriodReading, readPeriod } from './period.ts'
import { againstUsualPattern } from './reader-words.ts'
import { joinerOf, type PeriodContext, type TimeName, timeNames } from './time-names.ts'
import { dayMoved, isWholeYear, periodOf, spanOfPeriod } from './time-spans.ts'
import { momentOf } from './times-from-today.ts'
import { toldInYear } from './times-from-told.ts'
import { words } from './wording.ts'

type ComparisonReading = {
  subject: Period
  comparator: Period
  /** Where a side is a list of months. */
  subjectMonths?: string[]
  comparatorMonths?: string[]
  /** A sentence for the answer: how the sides were read. */
  reading?: string
  /** The question names only the other side. */
  subjectDefaulted?: true
}

/** The two times that a question in small letters sets against each other. */
export function readComparisonPeriods(text: string, context: PeriodContext): ComparisonReading | null {
  if (setsEarningAgainstSpending(text)) return null
  const plain = text.replace(againstUsualPattern, ' ')
  const dated = withWrittenYears(plain, context)
  const asked: Asked = { text: dated, names: timeNames(dated, context), context }
  if (asked.names.length === 0) return null
  for (const rule of comparisonRules) {
    const sides = rule(asked)
    if (sides) return comparisonOf(sides, asked)
  }
  return null
}

type Asked = { text: string; names: readonly TimeName[]; context: PeriodContext }
type Side = Omit<PeriodReading, 'explicit'>
type Sides = { subject: Side | null; comparator: Side }
type ComparisonRule = (asked: Asked) => Sides | null

/** Asked in this order; the first that answers decides. */
const comparisonRules: readonly ComparisonRule[] = [
  changeOverTime,
  besideComparingWord,
  besideCompare,
  oneOrOther,
  grownSince,
]

/** Writes the year behind a month that takes it from elsewhere in the text, so that each side can be read alone. */
function withWrittenYears(text: string, context: PeriodContext): string {
  let written = text
  for (const { from, start, end, hasYear } of timeNames(text, context).toReversed()) {
    if (hasYear === undefined || /\d{4}|year/.test(text.slice(start, end))) continue
    const year = process.env.ORVEL_CMP_SCREEN_YEAR === '1' ? context.screenMonth : hasYear ? from : null
    if (year) written = `${written.slice(0, end)} ${year.slice(0, 4)}${written.slice(end)}`
  }
  return written
}

/** "What changed from April to May?" asks about May. */
function changeOverTime({ text, names }: Asked): Sides | null {
  if (!changeWords.test(text) || names.length !== 2) return null
  const [first, second] = names
  const between = text.slice(first.end, second.start)
  const before = text.slice(0, first.start)
  // "The difference between groceries in May and in April"
  const isSpan = /\b(?:from|between)\s+(?:the\s+)?$|\bdifference between\b/.test(before)
  if (!isSpan || !['range', 'list'].includes(joinerOf(between) ?? '')) return null
  return { subject: { period: periodOf(second) }, comparator: { period: periodOf(first) } }
}

const changeWords = words(
  'changed?|changes|difference|differ|differs|higher|lower',
  '(go|goes|going|went|gone) (up|down)',
  'grew|grown|rose|risen|fell|dropped|increased?|decreased?',
)

/** "May vs April", "more in May than in April". */
function besideComparingWord({ text, context }: Asked): Sides | null {
  const word = comparingWord.exec(text)
  return word && sidesAround(text, word.index, word.index + word[0].length, context)
}

const comparingWord = words(
  'than|vs\\.?|versus|compare[ds]? (with|to|against)|against|relative to|ahead of',
  // "Is my spending up from April?", "down on last month".
  '(?<=\\b(up|down|higher|lower|grown|grew|rose|risen|fell|fallen|dropped|increased|decreased|changed)\\s)(from|on|over)',
)

/** "Compare May with April", "a comparison of April and May". */
function besideCompare({ text, names, context }: Asked): Sides | null {
  const compare = /\bcompar(?:e|ed|ing|ison)\b/.exec(text)
  if (!compare) return null
  for (const joiner of compareJoiners) {
    for (const { 0: match, index } of text.matchAll(joiner)) {
      if (index < compare.index) continue
      const isWith = match === 'with'
      const [before, after] = [
        names.filter(({ end }) => end <= index),
        names.filter(({ start }) => start > index),
      ]
      // Without "with" a third time makes a list of them, and "from" a span.
      if (!isWith && (before.length > 1 || after.length > 1 || /\bfrom\b/.test(text.slice(0, index))))
        continue
      const sides =
        match === 'and' && before.length === 0
          ? null
          : sidesAround(text, index, index + match.length, context)
      if (sides) return sides
    }
  }
  const behind = text.slice(compare.index + compare[0].length)
  return names.length === 1 && startsWithTime(behind, context) ? sidesOf(null, sideOf(behind, context)) : null
}

const compareJoiners = [/\bwith\b/g, /\bto\b/g, /\band\b/g]

/** "Is April or May higher?" */
function oneOrOther({ text, names }: Asked): Sides | null {
  const [one, other, another] = names
  const between = other && text.slice(one.end, other.start)
  if (!between || another || !/\bor\b/.test(between) || joinerOf(between) !== 'sides') return null
  return { subject: { period: periodOf(one) }, comparator: { period: periodOf(other) } }
}

/** "What grew since March?" */
function grownSince({ text, context }: Asked): Sides | null {
  const since = /\bsince\b/.exec(text)
  if (!since || !growthWords.test(text)) return null
  // "More on coffee or on gas since March?" sets no times against each other.
  if (/\bor\b/.test(text.slice(0, since.index).replace(/ or (?:less|lower|down|fewer)\b/, ''))) return null
  const behind = text.slice(since.index + since[0].length)
  return startsWithTime(behind, context) ? sidesOf(null, sideOf(behind, context)) : null
}

const growthWords = words(
  'grew|grown|rose|risen|increased|changed?|higher|lower|more|less(?! (my|the|our)? (spending|expenses|costs|outgoings)\\b)|compared?|dropped|fell|fallen|shrank|decreased',
  '(go|goes|going|went|gone|is|are|was|were|been|moved) (up|down)|(?<!look )(up|down) since',
)

function sidesAround(text: string, start: number, end: number, context: PeriodContext): Sides | null {
  // "Winter" is a time only behind a word like this.
  const [before, after] = [text.slice(0, start), `than${text.slice(end)}`]
  const subject = sideOf(before, context)
  const beside = subject ? besideSubject(subject, context) : context
  const names = timeNames(after, beside)
  if (names.length === 0) return null
  const isBare = startsWithTime(after, beside)
  if (subject) {
    const comparator = sideOf(after, beside)
    // "Coffee in May vs gas in May" compares no times.
    return isBare || !isEqual(subject, comparator) ? sidesOf(subject, comparator) : null
  }
  if (!isBare) return null
  // "Compared to last month, how is this one?"
  const [first, second] = names
  const isApart = second !== undefined && joinerOf(after.slice(first.end, second.start)) === null
  if (!isApart) return sidesOf(null, sideOf(after, context))
  const behind = sideOf(after.slice(first.end), context)
  return sidesOf(behind, sideOf(after.slice(0, first.end), behind ? besideSubject(behind, context) : context))
}

/** "The week before" and "the same days in April" are counted from the time that stands before them. */
function besideSubject({ period }: Side, context: PeriodContext): PeriodContext {
  const span = spanOfPeriod(period)
  return span ? { ...context, told: { span } } : context
}

function sidesOf(subject: Side | null, comparator: Side | null): Sides | null {
  return comparator && { subject, comparator }
}

function sideOf(text: string, context: PeriodContext): Side | null {
  // Within a side "to" makes a span, whatever is compared.
  const { explicit, ...side } = readPeriod(text.replace(/\bcompar(?:e|ed|ing|ison)\b/, ''), context)
  return explicit && side.period.kind !== 'all' ? side : null
}

/** Whether nothing but small words stands before the first time: "than on gas in May" is about gas. */
function startsWithTime(text: string, context: PeriodContext): boolean {
  const [first] = timeNames(text, context)
  return first !== undefined && smallWords.test(text.slice(0, first.start))
}

const smallWords =
  /^(?:[\s,]|\b(?:i|we|it|they|did|do|was|were|is|had|have|in|on|for|during|at|by|of|the|my|our|same|point|time|what|that|this|spent|spend|paid|made|earned|from|all|back|than)\b)*$/

function isEqual(one: Side, other: Side | null): boolean {
  return JSON.stringify([one.period, one.months]) === JSON.stringify([other?.period, other?.months])
}

function comparisonOf({ subject, comparator }: Sides, { text, context }: Asked): ComparisonReading | null {
  const asked: Side = subject ?? { period: timeAskedAbout(comparator.period, context) }
  // "Is this month higher than this month?" has no other side.
  if (!subject && isEqual(asked, comparator) && !(context.told && lastMonth.test(text))) return null
  const settled = settledComparator(asked, comparator, text, context)
  const other = asFarAsThisYear(asked, settled)
  const itself = isEqual(asked, other)
    ? `Comparing ${periodRange(asked.period).label} with itself.`
    : undefined
  const reading = [asked.reading, other.reading, itself].filter(Boolean).join(' ')
  return {
    subject: asked.period,
    comparator: other.period,
    ...(asked.months && { subjectMonths: asked.months }),
    ...(other.months && { comparatorMonths: other.months }),
    ...(reading && { reading }),
    ...(!subject && { subjectDefaulted: true as const }),
  }
}

/** Several months that still run are less than the same ones of another year, whatever was spent. */
function asFarAsThisYear({ period }: Side, other: Side): Side {
  const today = todayIso()
  if (period.kind !== 'months' || other.period.kind !== 'months' || period.to !== monthOf(today)) return other
  const months = monthsBetween(other.period.to, period.to)
  const isSame = months > 0 && months % 12 === 0 && movedBy(period, -months)
  return isSame && isEqual({ period: isSame }, other)
    ? { period: { kind: 'range', from: monthStart(other.period.from), to: dayMoved(today, -months) } }
    : other
}

/**
 * What a time is set against where only that one is named: the one told before, else this year against a year and the
 * screen month against all others.
 */
function timeAskedAbout(comparator: Period, { screenMonth, told }: PeriodContext): Period {
  const running = soFarAs(comparator)
  if (running) return running
  if (told?.span) return periodOf(told.span)
  if (isYear(comparator)) return readPeriod('this year', { screenMonth, months: [] }).period
  return { kind: 'month', month: screenMonth }
}

/** "Last year so far" ends on the day that today is, and has this year so far beside it. */
function soFarAs(other: Period): Period | null {
  // A month so far has the one on screen beside it.
  if (other.kind !== 'range' || monthOf(other.from) === monthOf(other.to)) return null
  const today = todayIso()
  const months = monthsBetween(monthOf(other.to), monthOf(today))
  const isSoFar = months > 0 && dayMoved(today, -months) === other.to
  return isSoFar ? { kind: 'range', from: dayMoved(other.from, months), to: today } : null
}

function settledComparator(subject: Side, comparator: Side, text: string, context: PeriodContext): Side {
  const [asked, other] = [subject.period, comparator.period]
  if (isYear(other) && !isYear(asked)) return { period: sameTimeIn(other, asked, text, context) }
  if (!isEqual(subject, comparator)) return comparator
  // "This May vs last May", and "May vs last month" in June.
  if (lastNamedMonth.test(text)) return { period: movedBy(asked, -12) }
  return lastMonth.test(text) ? { period: movedBy(asked, -1) } : comparator
}

/** As much of a year as was asked about: "Is May higher than last year?" means last May. */
export function sameTimeIn(year: Period, asked: Period, text: string, context: PeriodContext): Period {
  const told = spanOfPeriod(asked)
  if (!told || year.kind !== 'months') return year
  const named = lastYear.test(text) ? 'last year' : year.from.slice(0, 4)
  const span = toldInYear(named, 'span', { span: told }, momentOf(text, context))
  return span ? periodOf(span) : year
}

const lastYear: RegExp = words('last year')
const lastNamedMonth = words(`last ${monthWordPattern}`)
const lastMonth = words('last month')

function isYear(period: Period): period is Extract<Period, { kind: 'months' }> {
  return period.kind === 'months' && isWholeYear(period)
}

/** Whether a figure is wanted beside another: that of the usual month, or of another time. */
export function readCompareMode(text: string): 'average' | 'previous' | 'none' {
  if (againstUsualPattern.test(text)) return 'average'
  return comparingWords.test(text) ? 'previous' : 'none'
}

const comparingWords = words(
  'compare|compared|comparison|versus|vs|against',
  'than last (month|year)',
  'what changed',
  '(going|go|went|gone|goes) (up|down)',
  'higher|lower|more or less|grew|increased|unusual',
)
