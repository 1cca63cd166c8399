import { daysBetween } from '../../../bridge/days.ts'
import { isState, isTimeless, type Period, type Worksheet } from '../../../budget/query/worksheet.ts'
import { words } from '../../reader/wording.ts'
import { namesTime, timeIn } from '../../worksheet/named-time.ts'
import { contextAfter } from '../../worksheet/times-after.ts'
import { toldBefore } from '../told-before.ts'
import type { Turn } from '../turn.ts'

/** Where a question names no time, it means that of the last answer, and no longer the month on screen. */
export function inLastPeriod(turn: Turn, worksheet: Worksheet): Worksheet {
  const { history, plan, question } = turn
  const { aggregate, period, compare } = worksheet
  // "Which targets am I over?" is about today, "was I over?" about the month that was told.
  if (isTimeless(worksheet) || (isState(worksheet) && !past.test(question))) return worksheet
  // "How much cash have I taken out since then?"
  const before = toldBefore(turn)
  const sinceTold = before && timeIn(question, contextAfter(before, plan))
  if (sinceTold?.explicit) return { ...worksheet, period: sinceTold.period }
  const isScreenMonth = period.kind === 'month' && period.month === plan.screenMonth
  // "And how much at Costco?" goes on with the year that was spoken of, and does not mean all time.
  const isByMonth = period.kind === 'all' && worksheet.groupBy === 'month'
  const isOpen = isScreenMonth || isByMonth || (period.kind === 'all' && goingOn.test(question))
  if (!isOpen || aggregate === 'average' || compare !== 'none') return worksheet
  // A question that went unread in between has not changed it.
  const told = history.findLast(({ state }) => state?.query && !isTimeless(state.query))?.state?.query
  if (!told || !wasNamed(told.period, turn)) return worksheet
  // One month has no months to tell.
  if (isByMonth && told.period.kind !== 'months') return worksheet
  // Behind a week, neither "did I pay the rent?" nor "where do I shop most?" is about these days.
  if (isDays(told.period) && ofNoDays.test(question)) return worksheet
  return isState(worksheet) && told.period.kind !== 'month'
    ? worksheet
    : { ...worksheet, period: told.period }
}

function isDays(period: Period): boolean {
  return period.kind === 'range' && daysBetween(period.from, period.to) < 27
}

const ofNoDays = words(
  '(do|does) (i|we|my|our)',
  '(did|have) (i|we) (already)? (pay|paid)(?! (more|less|the most)\\b)',
  '(did|has|have|is|are|was|were) (the|my|our) (\\S+ ){1,3}(paid|charged|(go|gone|went|come|came) (through|out|off)|clear|cleared)',
)

const past = words('did|was|were|had|went|ended')

/** How a question begins that goes on with what was said before. */
export const goingOn: RegExp = /^\s*(?:and|or|also|plus|same|only|just|what about|how about)\b/i

/** Nobody has to have named all time, or the days of a charge that was told. */
function wasNamed({ kind }: Period, { history, plan }: Turn): boolean {
  const isSaid = (test: (text: string) => boolean) =>
    history.some(({ role, text }) => role === 'user' && test(text))
  const saysAllTime = (text: string) => {
    const { period, explicit } = timeIn(text, plan)
    return explicit && period.kind === 'all'
  }
  if (kind === 'all') return isSaid(saysAllTime)
  return kind !== 'range' || isSaid((text) => namesTime(text, plan))
}
