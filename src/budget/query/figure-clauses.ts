import { monthNames } from '../money/day-labels.ts'
import {
  commonCapitalWords,
  metricClauseBounds,
  metricMentions,
  metricWordPattern,
  monthBeforeComma,
  monthClauseBounds,
} from './figure-words.ts'
import { type MoneyToken, percentTokens } from './figures-in-text.ts'
import { cover, smallLetters } from './names-in-text.ts'

/** The words that belong to a figure of a text. All positions are kept while words are blanked. */
type FigureClause = {
  /** Where what it measures is said, names and set phrases blanked. */
  metricWords: [before: string, after: string]
  /** Where its months are said. */
  monthWords: string
  /** What stands before the figure, up to another one. */
  lead: string
  /** The whole clause, as it was written. */
  clause: string
}

/** The clause of each of the text's figures. `covered` is the text with its names covered. */
export function figureClauses(text: string, covered: string, figures: readonly MoneyToken[]): FigureClause[] {
  const named = blankAsides(covered, figures)
  const working = joinPhrases(named)
  const masked = maskOtherWords(named, figures)
  const ends = clauseEnds(working, figures)
  return figures.map((figure, at) => {
    const clause = clauseOf(figure, ends, text.length)
    const before = figures[at - 1]
    const after = figures[at + 1]
    const previous = before && before.start >= clause.start ? before : null
    const next = after && after.start < clause.end ? after : null
    const start = windowStart(working, masked, figure, previous, clause.start)
    const end = windowEnd(working, figure, next, clause.end)

    const metricEnd = firstBound(working, metricClauseBounds, figure.end, end)
    const metricAfter = masked.slice(figure.end, metricEnd)
    // "Net: $20 came in": what is said behind the figure stands before a heading.
    const colon = metricMentions(metricAfter).length > 0 ? working.lastIndexOf(':', figure.start - 1) : -1
    const metricStart = lastBound(working, metricClauseBounds, Math.max(start.at, colon + 1), figure.start)

    const monthEnd = firstBound(working, monthClauseBounds, figure.end, end)
    // "…, which was $120": the month stands before the comma.
    const month = start.isWhich ? monthBeforeComma.exec(working.slice(clause.start, start.at)) : null
    const monthStart = month
      ? clause.start + month.index
      : lastBound(working, monthClauseBounds, start.at, figure.start)
    const monthWords = `${working.slice(monthStart, figure.start)} ${working.slice(figure.end, monthEnd)}`
    return {
      metricWords: [masked.slice(metricStart, figure.start), metricAfter],
      monthWords: monthWords.replace(/\([^)]*\)/g, ' '),
      lead: text.slice(start.at, figure.start),
      clause: text.slice(clause.start, clause.end).trim(),
    }
  })
}

const spaces = (match: string) => ' '.repeat(match.length)

/** An aside without a figure only explains: "(refund credits included)". */
function blankAsides(text: string, figures: readonly MoneyToken[]): string {
  return text.replace(/\([^()]*\)/g, (aside, at: number) => {
    const holdsMoney = figures.some(({ start }) => at < start && start < at + aside.length)
    return holdsMoney || percentTokens(aside).length > 0 ? aside : spaces(aside)
  })
}

/** Set phrases become one word each, so that an "and" or a "than" in them ends no clause. */
function joinPhrases(text: string): string {
  return text.replace(
    /loan and card payments|more came in than went out|more went out than came in|more than (?:came in|went out)|against the plan|money in\s+(?:\([^()]*\)\s*)?minus money out/gi,
    (phrase) => phrase.replace(/\s/g, '_'),
  )
}

// Kinds of rows, accounts and times are left out too: "the side income and refunds", "April 2026 and fees".
const leftOut =
  'the|and|on|in|at|from|to|fees|refunds|interest|deposits|income|payments|loan and card payments|purchases|' +
  'side|bonus|pending|hidden|rows|credit|cards|loans|debts|savings|checking|cash|accounts|█+|' +
  `${monthNames.join('|')}|\\d{1,2}|\\d{4}`
const setPhrases = [
  /(?<=^|[.;:\n])[^.;:\n]*(?:had nothing in (?:that|either) figure|(?:is|are) the whole of that figure)/gi,
  new RegExp(`\\bleaving out(?:[\\s,]+(?:${leftOut})(?![\\p{L}\\p{N}]))+`, 'giu'),
  /\bleaving (?:it|them|that|those) out\b|\bleft out\b/gi,
]

/** Blanks the words that say nothing about a figure, and covers what looks like a name. */
export function maskOtherWords(text: string, figures: readonly MoneyToken[]): string {
  let masked = text
  for (const { start, end } of figures) {
    // "You spent $20 more than came in" tells a net.
    const spent = /\bspent\s+$/i.exec(masked.slice(Math.max(0, start - 10), start))
    if (!spent || !/^ more than (?:came in|went out)\b/i.test(masked.slice(end, end + 20))) continue
    masked = masked.slice(0, start - spent[0].length) + spaces(spent[0]) + masked.slice(start)
  }
  for (const phrase of setPhrases) masked = masked.replace(phrase, spaces)
  return masked
    .replace(commonCapitalWords, smallLetters)
    .replace(sentenceStart, smallLetters)
    .replace(/\p{Lu}[\p{L}\p{N}'’&.-]*(?:\s+(?:\p{Lu}[\p{L}\p{N}'’&.-]*|&|\d+(?![\p{L}\p{N}])))+/gu, cover)
    .replace(/\p{Lu}[\p{L}\p{N}]*/gu, (word) =>
      metricWordPattern.test(word) ? smallLetters(word) : cover(word),
    )
}

// No sentence begins behind an abbreviation: "St. Louis".
const sentenceStart = /(?<=^\s*|(?<!\b\p{Lu}\p{Ll}{0,3})[.;:?!]\s+)\p{Lu}\p{Ll}*(?![\p{L}\p{N}])/gu

/** Where clauses end. The point of "20 kr." does so only when a new sentence follows. */
function clauseEnds(text: string, figures: readonly MoneyToken[]): number[] {
  const ends = Array.from(text.matchAll(/[\n;]|\.(?=\s|$)/g), ({ index }) => index)
  let at = 0
  return ends.filter((end) => {
    while (at < figures.length && figures[at].end <= end) at += 1
    const isInFigure = at < figures.length && figures[at].start <= end
    return !isInFigure || /^\.\s*(?:[\p{Lu}█]|$)/u.test(text.slice(end, end + 8))
  })
}

function clauseOf(
  { start }: MoneyToken,
  ends: readonly number[],
  length: number,
): { start: number; end: number } {
  // The ends are in order, and there can be many: a figure is found among them by halves.
  let low = 0
  let high = ends.length
  while (low < high) {
    const middle = (low + high) >> 1
    if (ends[middle] < start) low = middle + 1
    else high = middle
  }
  return { start: low > 0 ? ends[low - 1] + 1 : 0, end: ends[low] ?? length }
}

type WindowStart = { at: number; isWhich: boolean }

function windowStart(
  working: string,
  masked: string,
  figure: MoneyToken,
  previous: MoneyToken | null,
  clauseStart: number,
): WindowStart {
  const from = previous?.end ?? clauseStart
  const between = working.slice(from, figure.start)
  const openAside = unclosedAside(between)
  const starts = [from]
  if (openAside >= 0) starts.push(from + openAside + 1)
  if (!previous) return { at: Math.max(...starts), isWhich: false }

  // "$500 income and $300 …": the word right behind a figure is that figure's.
  const [mention] = metricMentions(masked.slice(from, figure.start))
  if (mention && !/[^\s(]/.test(masked.slice(from, from + mention.start))) starts.push(from + mention.end)
  const mark = Math.max(between.lastIndexOf(','), between.lastIndexOf(':'))
  if (mark >= 0) starts.push(from + mark + 1)
  const at = Math.max(...starts)
  return { at, isWhich: mark >= 0 && /^\s*which (?:was|were|is)\b/.test(between.slice(mark + 1)) }
}

function unclosedAside(text: string): number {
  let depth = 0
  for (let at = text.length - 1; at >= 0; at -= 1) {
    if (text[at] === ')') depth += 1
    else if (text[at] === '(' && depth-- === 0) return at
  }
  return -1
}

function windowEnd(working: string, figure: MoneyToken, next: MoneyToken | null, clauseEnd: number): number {
  const end = Math.max(figure.end, next?.start ?? clauseEnd)
  const behind = working.slice(figure.end, end)
  const ends = [end]
  const closing = behind.search(/^[^(]*\)/) < 0 ? -1 : behind.indexOf(')')
  if (closing >= 0) ends.push(figure.end + closing)
  const mark = next ? behind.search(/[,:]/) : -1
  if (mark >= 0) ends.push(figure.end + mark)
  return Math.min(...ends)
}

function firstBound(text: string, bounds: RegExp, start: number, end: number): number {
  const at = text.slice(start, end).search(bounds)
  return at < 0 ? end : start + at
}

function lastBound(text: string, bounds: RegExp, start: number, end: number): number {
  const last = [...text.slice(start, end).matchAll(bounds)].at(-1)
  return last ? start + last.index + last[0].length : start
}
