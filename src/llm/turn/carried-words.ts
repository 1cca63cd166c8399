/*
 * Puts into a question's words what it leaves to the context or says in a roundabout way, and
 * gives back unchanged a question that does not fit. One rewrite takes the month from the last
 * answer's worksheet in the history, the other turns "after" and a name in a ranking into
 * "excluding" that name. Both ask `namesTime` with the plan, so that a time already in the words
 * is respected.
 */
import { formatMonthLabel } from '../../budget/money/day-labels.ts'
import type { PlanContext } from '../../payloads/plan-context.ts'
import { lastState } from '../host/continuing.ts'
import { words } from '../reader/wording.ts'
import { namesTime } from '../worksheet/named-time.ts'
import type { ChatTurn } from './turn-records.ts'

/** A question about savings, refunds or shares with the month of the last answer, where it points back at that. */
export function carryLastMonth(question: string, history: readonly ChatTurn[], plan: PlanContext): string {
  const last = lastState(history)?.query
  if (last?.period.kind !== 'month' || !partOfMonth.test(question)) return question
  const month = `in ${formatMonthLabel(last.period.month)}`
  // An outright "that month" gives way to the label even behind a balance, so this has to stand
  // before the next check.
  if (sameMonth.test(question)) return question.replace(sameMonth, month)
  if (last.metric === 'balance' || !shareOfThat.test(question) || namesTime(question, plan)) return question
  // The pattern also matches an empty end, so the month is added with or without a question mark.
  // With a global flag it would match once more behind the marks and add the month twice.
  return question.replace(endMarks, (marks) => ` ${month}${marks}`)
}

const partOfMonth = words(
  'savings? rate|saved?|saving|kept|keep|(hang|hanging|hold|holding) on to|(hang|hold) onto',
  'refund(s|ed)?|return(s|ed)?|percent|percentage|share|portion|fraction',
)
const sameMonth = words('(in|for|during|over|of)? (that|the same|that same|this same) (month|period)')
const shareOfThat = words(
  '(how much|how many|what)\\b.*\\b(share|part|portion|fraction|percent|percentage|proportion) (of|from|out of) (that|it|this|those)',
)
const endMarks = /[\s?.!]*$/

/** "The next biggest charge after rent" is the biggest one but rent. */
export function afterToExcluding(question: string, plan: PlanContext): string {
  const [, before, thing, marks] = ranking.test(question) ? (endsAfter.exec(question) ?? []) : []
  if (thing === undefined) return question
  const time = periodTail.exec(thing)?.[0] ?? ''
  const tail = time !== '' && namesTime(time, plan) ? time : ''
  const name = thing.slice(0, thing.length - tail.length)
  // "After March" is left alone, since "in March" names a time.
  if (startsNoName.test(name) || timeWord.test(name) || namesTime(`in ${name}`, plan)) return question
  return `${before.replace(nextInRank, '$1')}excluding ${name}${tail}${marks}`
}

const ranking = words('most|least|biggest|largest|highest|top|smallest|lowest|cheapest|priciest')
/**
 * The name is matched as short as possible, so closing marks fall to the last group although a
 * name may hold a dot.
 */
const endsAfter = /^(.*\s)after\s+(?:(?:the|my|our)\s+)?(\p{L}[\p{L}\p{N}_&'’/. -]*?)(\s*[?.!]*)$/iu
const periodTail = /\s+(?:(?:in|during|for)\s+\S.*|this month|last month)$/i
const startsNoName =
  /^(?:(?:that|this|it|those|these|them|which|what)\b|the (?:first|second|third|next|last)\b)/i
const timeWord = words('(month|week|year|day|paycheck|payday)s?')
const nextInRank =
  /\bnext\s+((?:single\s+)?(?:biggest|largest|highest|most expensive|priciest|smallest|lowest|cheapest|least expensive)\b)/i
