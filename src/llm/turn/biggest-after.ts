/*
 * Rewrites a ranking question that ends in "after" and a name, so that it asks for the ranking
 * without that name; a question that does not fit comes back unchanged. A time behind the name is
 * split off first, and a name that is itself a time, or only points back, is not excluded.
 */
import type { PlanContext } from '../../payloads/plan-context.ts'
import { words } from '../reader/wording.ts'
import { namesTime } from '../worksheet/named-time.ts'

/** "The next biggest charge after rent" is the biggest one but rent. */
export function afterToExcluding(question: string, plan: PlanContext): string {
  const [, before, thing, marks] = ranking.test(question) ? (endsAfter.exec(question) ?? []) : []
  if (thing === undefined) return question
  const time = periodTail.exec(thing)?.[0] ?? ''
  // The time stays outside the name: "after rent last month?" becomes "excluding rent last
  // month?".
  const tail = time !== '' && namesTime(time, plan) ? time : ''
  const name = thing.slice(0, thing.length - tail.length)
  if (startsNoName.test(name) || timeWord.test(name) || namesTime(`in ${name}`, plan)) return question
  return `${before.replace(nextInRank, '$1')}excluding ${name}${tail}${marks}`
}

const ranking = words(
  'most|least|biggest|largest|highest|top|smallest|lowest|cheapest|priciest',
  '(ranks?|comes?) (first|last)',
)
const endsAfter = /^(.*\s)after\s+(?:(?:the|my|our)\s+)?(\p{L}[\p{L}\p{N}_&'’/. -]*?)(\s*[?.!]*)$/iu
const periodTail = /\s+(?:(?:in|during|for)\s+\S.*|this month|last month)$/i
const startsNoName =
  /^(?:(?:that|this|it|those|these|them|which|what)\b|the (?:first|second|third|next|last)\b)/i
const timeWord = words('(month|week|year|day|paycheck|payday)s?')
const nextInRank =
  /\bnext\s+((?:single\s+)?(?:biggest|largest|highest|most expensive|priciest|smallest|lowest|cheapest|least expensive)\b)/i
