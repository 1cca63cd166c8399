import type { Period } from '../../budget/query/worksheet.ts'
import type { PlanContext } from '../../payloads/plan-context.ts'
import { findCategories } from '../reader/category-names.ts'
import { normalizeDateWords } from '../reader/date-words.ts'
import { wholeNames } from '../reader/ledger-names.ts'
import { findName } from '../reader/name-forms.ts'
import { blank, type Span } from '../reader/text-spans.ts'
import { timeNames } from '../reader/time-names.ts'
import { timeIn } from './named-time.ts'

/** One of several things that a text lists, with the time that stands behind it. */
export type ThingWithPeriod = { thing: string; period?: Period }

/** Parts a list at its commas and at "and" or "or", but never inside a name of the ledger. */
export function splitThings(text: string, plan: PlanContext): string[] {
  const names = namesIn(text, plan)
  const parts: string[] = []
  let start = 0
  for (const { index, 0: joiner } of text.matchAll(joiners)) {
    const end = index + joiner.length
    if (names.some((name) => name.at < index && end < name.end)) continue
    parts.push(text.slice(start, index))
    start = end
  }
  return [...parts, text.slice(start)].map((part) => part.trim()).filter((part) => part !== '')
}

const joiners =
  /\s*[,;+]\s*(?:(?:and|or)\s+)?|\s+(?:and|or|plus|&)\s+(?:(?:without|except|excluding|no)\s+)?/gi

function namesIn(text: string, plan: PlanContext): Span[] {
  const merchants = wholeNames(text, plan).map(({ words }) => ({ at: words[0].at, end: words.at(-1)!.end }))
  const accounts = plan.accounts.flatMap((account) => findName(text, account))
  return [...merchants, ...accounts, ...findCategories(text, plan)]
}

/** The things of a list, each with its own time: "Amazon in March and Costco in April". */
export function thingsWithPeriods(text: string, plan: PlanContext): ThingWithPeriod[] {
  const { thing, time } = timeAtEnd(text, plan)
  const parts = splitThings(thing, plan)
  return parts.map((part, at) => {
    const own = at === parts.length - 1 ? { thing: part, time } : timeAtEnd(part, plan)
    const period = own.time && timeIn(own.time, plan).period
    return { thing: own.thing, ...(period && { period }) }
  })
}

/** Parts "rent in May" into "rent" and "in May". A time alone is the thing itself. */
export function timeAtEnd(text: string, plan: PlanContext): { thing: string; time: string | null } {
  const names = namesIn(text, plan)
  for (const { index, 0: gap } of [...text.matchAll(/\s+/g)].slice(-longestTime)) {
    const start = index + gap.length
    if (names.some(({ at, end }) => at < start && start < end)) continue
    const [thing, time] = [text.slice(0, index), text.slice(start)]
    if (!isTime(time, plan)) continue
    // "Rent and March" lists two things.
    // "Costco, in May" tells one thing and its time.
    const isListed =
      /(?:^|\s)(?:and|or|plus|&)$/i.test(thing) || (/[,;]$/.test(thing) && !timeStart.test(time))
    return isListed || isTime(thing, plan)
      ? { thing: text, time: null }
      : { thing: thing.replace(/[,;]$/, ''), time }
  }
  return { thing: text, time: null }
}

/** In words, with room to spare: "between the 1st of March 2025 and the end of April 2026". */
const longestTime = 20
const timeStart = /^(?:in|on|for|during|over|since|from|between)\b/i
const timeJoiners =
  /\b(?:in|on|for|during|over|since|from|to|and|until|till|through|before|after|between|of|the|start|beginning|end|whole|all|now|today|date|onwards?)\b|[\s,.?!-]/g

/** Whether a text tells a time and nothing else. */
export function isTime(text: string, plan: PlanContext): boolean {
  const lookup = normalizeDateWords(text.toLowerCase())
  const names = timeNames(lookup, plan)
  const rest = names.reduce((left, { start, end }) => blank(left, { at: start, end }), lookup)
  return names.length > 0 && rest.replace(timeJoiners, '') === ''
}
