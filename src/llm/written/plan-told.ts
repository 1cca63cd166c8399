import { addDays, monthEnd } from '../../bridge/days.ts'
import { lateDays } from '../../budget/figures/cadences.ts'
import type { PricedCharge } from '../../budget/figures/charge-prices.ts'
import { formatMonthLabel, plainDayLabel } from '../../budget/money/day-labels.ts'
import { roundMoney, roundToUnit } from '../../budget/money/money-format.ts'
import { joinFirst, joinWithAnd } from '../../budget/names/joined-names.ts'
import { nameInAnswer } from '../../budget/names/name-in-answer.ts'
import { taxonomyParentOf } from '../../budget/names/taxonomy.ts'
import { formatReceiptMoney, percentClaim, recordClaim } from '../../budget/query/claims.ts'
import { tellUnplanned } from '../../budget/query/plans.ts'
import { counted, joinSentences } from '../../budget/query/sentence-words.ts'
import type { ChatFacts } from '../../payloads/chat-facts.ts'
import { money, nameOf } from './charge-words.ts'
import { dueBetween } from './coming-charges.ts'

const planned = (value: number) => formatReceiptMoney(value, 'planned')
const spent = (value: number) => formatReceiptMoney(value, 'spend')
const left = (value: number) => formatReceiptMoney(value, 'remaining')

/** What was planned to come in, beside what did. */
export function incomeOfPlan({ monthLabel, plannedIncome, income, inProgress }: ChatFacts): string {
  const came = `${formatReceiptMoney(income, 'income')} came in${inProgress ? ' so far' : ''}.`
  return plannedIncome === null
    ? `No income is planned for ${monthLabel}. ${came}`
    : `You planned to earn ${planned(plannedIncome)} in ${monthLabel}. ${came}`
}

/**
 * How a month stands against its plan; `asked` whether it is over, where it ends, or how many percent are used. `due` is what
 * still comes out of it: until then nobody has all that is left to spend.
 */
export function planStanding(
  facts: ChatFacts,
  due: number,
  asked: { isOver?: boolean; ahead?: boolean; percent?: boolean } = {},
): string {
  const { monthLabel, remaining, daysRemaining, projectedSpend, isPartial, over } = facts
  if (facts.planned <= 0)
    return `No targets are set for ${monthLabel}, so there is nothing to be over or under. You spent ${spent(facts.spent)}.`
  const ofPlan = spentOfPlan(facts)
  const [used, plan] = [spent(ofPlan), `${planned(facts.planned)} planned in ${monthLabel}`]
  const free = Math.max(0, roundToUnit(remaining - due))
  const percent = Math.round((ofPlan / facts.planned) * 100)
  recordClaim(percentClaim(percent, { label: 'plan.used' }))
  const notOver = `${over.length > 0 ? 'Taken together you' : 'You'} are not over${isPartial ? ' your targets' : ''}.`
  return joinSentences([
    asked.percent && `${percent}% of the plan for ${monthLabel} is used.`,
    remaining < 0
      ? `${used} spent against ${plan}, which is ${left(-remaining)} past it.`
      : asked.isOver
        ? `${notOver} ${used} spent of ${plan}, with ${left(remaining)} left.`
        : `${used} spent of ${plan}, so ${left(remaining)} is left.`,
    remaining > 0 &&
      daysRemaining > 0 &&
      `That leaves ${shareOfDays(free, daysRemaining, 'day')}${due > 0 ? ', once what is still due is paid' : ''}.`,
    !isPartial &&
      daysRemaining > 0 &&
      (asked.ahead || projectedSpend > facts.planned) &&
      `At the current rate the month finishes around ${formatReceiptMoney(projectedSpend, 'projected')}.`,
    ...besideTotal(facts),
  ])
}

const mostOverTold = 3

/** What the total of a plan does not tell: which targets were passed, and what was spent without one. */
export function besideTotal({ over, besidePlan, unplanned }: ChatFacts): (string | false)[] {
  const passed = over
    .slice(0, mostOverTold)
    .map(
      ({ name, by }, at) => `${nameInAnswer(name)} ${at === 0 ? `is ${left(by)} over its target` : left(by)}`,
    )
  return [
    over.length > 0 && `${joinFirst(passed, over)}.`,
    besidePlan > 0 && tellUnplanned(besidePlan, unplanned),
  ]
}

/** What is left of a plan in a month, below zero past it. */
type MonthOfPlan = { month: string; remaining: number; inProgress: boolean }

/** In which months a plan was not kept; `category` for the plan of one. */
export function monthsOverPlan(months: readonly MonthOfPlan[], category: string | null): string {
  const of = category === null ? 'your plan' : `your plan for ${nameInAnswer(category)}`
  if (months.length === 0) return `No month has a target in ${of}, so there is nothing to be over.`
  const past = months.filter(({ inProgress }) => !inProgress)
  const over = past.filter(({ remaining }) => remaining < 0)
  const list = over.map(({ month, remaining }) => `${formatMonthLabel(month)} by ${left(-remaining)}`)
  const sentences =
    past.length === 0
      ? []
      : over.length === 0
        ? [`You were not over ${of} in any month that had one.`]
        : [`You were over ${of} in ${over.length} of ${counted(past.length, 'month')}: ${list.join(', ')}.`]
  const running = months.find(({ inProgress }) => inProgress)
  if (running) {
    const { month, remaining } = running
    const standing = remaining < 0 ? `${left(-remaining)} over` : 'not over so far'
    sentences.push(`${formatMonthLabel(month)} is still running, and you are ${standing}.`)
  }
  return sentences.join(' ')
}

/** What a plan for some categories is held against is what was spent in those. */
function spentOfPlan({ planned, remaining }: ChatFacts): number {
  return roundToUnit(planned - remaining)
}

/** What may be spent on each day that is left of a month, or in each week, once `due` is paid. */
export function dayAllowance(facts: ChatFacts, due: number, unit: 'day' | 'week'): string {
  const { monthLabel, remaining, daysRemaining, inProgress } = facts
  if (facts.planned <= 0)
    return `No targets are set for ${monthLabel}, so there is no amount left to spread over its days. You spent ${spent(facts.spent)}.`
  if (remaining <= 0) {
    const end = daysRemaining > 0 ? `, with ${counted(daysRemaining, 'day')} still to go.` : '.'
    const over = remaining < 0 ? `already ${left(-remaining)} past` : 'all of'
    return `Nothing is left to spend against the plan. ${spent(spentOfPlan(facts))} is ${over} the ${planned(facts.planned)} planned for ${monthLabel}${end}`
  }
  const unspent = `${left(remaining)} still unspent against a ${planned(facts.planned)} plan.`
  const free = roundToUnit(remaining - due)
  if (daysRemaining > 0 && free <= 0) return `Nothing is free to spend in ${monthLabel}, with ${unspent}`
  if (daysRemaining > 0 && due > 0) {
    const before = eachOf(remaining, daysRemaining, unit)
    return `${shareOfDays(free, daysRemaining, unit)} in ${monthLabel}, and ${before} before what is still due is taken off: ${unspent}`
  }
  if (daysRemaining > 0)
    return `${shareOfDays(remaining, daysRemaining, unit)} in ${monthLabel}. That is ${unspent}`
  return inProgress
    ? `Today is the last day of ${monthLabel}, so all of it is today's: ${unspent}`
    : `${monthLabel} is over. It ended with ${unspent}`
}

/** The charges that are still to come out of a plan this month. */
export function dueOfPlan(facts: ChatFacts, charges: readonly PricedCharge[], today: string): PricedCharge[] {
  if (!facts.inProgress || facts.remaining <= 0 || facts.daysRemaining === 0) return []
  // One that is a little late may still come.
  return dueBetween(charges, addDays(today, -lateDays), monthEnd(facts.month)).flatMap(({ charge }) =>
    isPlanned(charge, facts) ? [charge] : [],
  )
}

/** What they come to. */
export function sumDue(due: readonly PricedCharge[]): number {
  return roundMoney(due.reduce((sum, charge) => sum + charge.amount, 0))
}

/** What they come to, and who takes it. */
export function whatIsDue(due: readonly PricedCharge[], until: string): string {
  const names = [...new Set(due.map(nameOf))]
  const who = names.length > 3 ? counted(names.length, 'repeating charge') : joinWithAnd(names)
  return `Still due by ${plainDayLabel(until)}: ${money(sumDue(due))} for ${who}`
}

/** What a plan has left beside what still comes out of it. */
export function freeOfPlan({ monthLabel, remaining }: ChatFacts, due: number): string {
  const free = Math.max(0, roundToUnit(remaining - due))
  return `${left(free)} of the plan for ${monthLabel} is free${due > 0 ? ', with what is still due taken off' : ''}.`
}

/** The same with what stays free of a plan beside them. */
export function tellDue({ month, remaining }: ChatFacts, due: readonly PricedCharge[]): string {
  const free = roundMoney(remaining - sumDue(due))
  const rest = free > 0 ? `which leaves ${left(free)} free` : 'which takes all of it'
  return `${whatIsDue(due, monthEnd(month))}, ${rest}.`
}

/** A target on a group covers its categories where none of them has its own. */
function isPlanned({ category }: PricedCharge, { categories }: ChatFacts): boolean {
  if (category === null) return false
  const group = taxonomyParentOf(category)
  const hasTarget = (name: string) => categories.some((line) => line.name === name && line.planned > 0)
  const isSplit = categories.some((line) => !line.isGroup && line.group === group && line.planned > 0)
  return hasTarget(category) || (hasTarget(group) && !isSplit)
}

/** What is left, shared out over the days to come. The last few of them make no week. */
export function shareOfDays(rest: number, days: number, unit: 'day' | 'week'): string {
  return `${eachOf(rest, days, unit)} for the ${counted(days, 'day')} left`
}

function eachOf(rest: number, days: number, unit: 'day' | 'week'): string {
  const isWeek = unit === 'week' && days > 7
  return `${left(roundToUnit((rest / days) * (isWeek ? 7 : 1)))} a ${isWeek ? 'week' : 'day'}`
}
