/*
 * Turns follow-ups about salary and bonus into worksheet edits. One function finds a salary and a
 * bonus joined in a single phrase and gives the span of both; the other two take one kind found in
 * the text and read it against the last answer, either adding it to the pay that was told or
 * picking out one named bonus. Null means that the reading does not apply, and a clarify sentence
 * goes back in place of edits.
 */
import { currentMonth } from '../../../budget/money/today.ts'
import { isMoneyIn } from '../../../budget/query/worksheet.ts'
import type { Span } from '../../reader/text-spans.ts'
import { monthsUpTo, periodOf } from '../../reader/time-spans.ts'
import { whole } from '../../reader/wording.ts'
import { isPartOfPay, type KindInText } from '../asked-kinds.ts'
import type { WorksheetEdit } from '../edits.ts'
import type { FollowUp } from '../follow-up.ts'
import { namedBonus } from '../named-bonus.ts'

type PayAsked = { edits: WorksheetEdit[]; lead?: string } | { clarify: string } | null

/** "Salary and bonus last year" asks for all pay: where a text says so. */
export function salaryAndBonus([first, second]: readonly KindInText[], text: string): Span | null {
  const areParts = second && isPartOfPay(first.kind) && isPartOfPay(second.kind)
  // Only a joining word may stand between the two: "salary and my bonus" gives one span over both,
  // "salary without bonus" gives null.
  return areParts && joins.test(text.slice(first.end, second.at)) ? { at: first.at, end: second.end } : null
}

const joins = whole('(and|plus|with|&|\\+) (the|my|our)?')

/** "And with the bonus?" behind the salary, or behind all that came in. */
export function withOtherPay({ kind, at }: KindInText, { text, adds, told: { query } }: FollowUp): PayAsked {
  const isAdded = isPartOfPay(kind) && isMoneyIn(query) && (adds || endsAdding.test(text.slice(0, at)))
  if (!isAdded) return null
  if (!query.rows && query.scope.kind !== 'all')
    return { clarify: 'Ask for all that came in, for example "income this year": your pay is in that.' }
  // With no kind of row set and all in scope, the told sum already holds the pay, so the query is
  // not widened and the lead says why.
  if (!query.rows) return { edits: [{ op: 'measure', metric: 'money' }], lead: 'All pay is in it. ' }
  if (!isPartOfPay(query.rows)) return null
  // "Together with the winter bonus": a year holds each of them once.
  if (kind === 'bonus' && query.rows === 'bonus')
    return { edits: [{ op: 'period', period: periodOf(monthsUpTo(currentMonth(), 12)) }] }
  return query.pick
    ? { clarify: 'A bonus comes in its own month. Ask for a longer time, for example "my pay last year".' }
    : { edits: [{ op: 'kind', kind: 'pay' }] }
}

/**
 * Tied to the end of what precedes the kind, so "and with all my" counts, but "with rent, what"
 * does not.
 */
const endsAdding = /\b(?:with|incl(?:uding|\.)?|plus|add|and also)(?: (?:the|my|our|that|all))*\s*$/

/** "And the summer bonus?" */
export function whichBonus({ kind, at, end }: KindInText, { text, edits, told }: FollowUp): PayAsked {
  if (kind !== 'bonus') return null
  const named = edits.findLast((edit) => edit.op === 'period')
  // A period that this follow-up has already set goes before the one of the last answer, and the
  // latest such edit wins.
  const bonus = namedBonus(text.slice(at, end), named ? { asked: named.period } : { told: told.query.period })
  if (!bonus) return null
  // A named bonus is told apart either by scope or by period, never by both edits at once.
  const which: WorksheetEdit = 'scope' in bonus ? { op: 'scope', ...bonus } : { op: 'period', ...bonus }
  return { edits: [{ op: 'kind', kind }, which] }
}
