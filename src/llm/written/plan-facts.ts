/*
 * Puts a month's plan into plain sentences and, for most answers, returns them with claims that
 * tie the amounts to their month. A plan of zero or less is answered first, so the later divisions
 * by the planned amount are reached only with a positive one. What was used comes from the planned
 * amount minus what remains, and the standing and allowance answers share that figure and the
 * split over the days left. Charges still to come go through three steps: they are selected, added
 * up and told. The telling step divides by the days remaining, so it needs a list from the
 * selecting step, which is empty when no day is left.
 */
import { monthEnd } from '../../bridge/days.ts'
import { nextAmount, type PricedCharge } from '../../budget/figures/charge-prices.ts'
import { formatMonthLabel, plainDayLabel } from '../../budget/money/day-labels.ts'
import { formatAmount, roundMoney, roundToUnit } from '../../budget/money/money-format.ts'
import { joinWithAnd } from '../../budget/names/joined-names.ts'
import { nameInAnswer } from '../../budget/names/name-in-answer.ts'
import { taxonomyParentOf } from '../../budget/names/taxonomy.ts'
import { formatReceiptMoney, moneyClaim, percentClaim } from '../../budget/query/claims.ts'
import { counted } from '../../budget/query/sentence-words.ts'
import type { ChatFacts } from '../../payloads/chat-facts.ts'
import { money, nameOf } from './charge-words.ts'
import { dueBetween } from './coming-charges.ts'
import type { FactText } from './month-facts.ts'

/** What was planned to come in, beside what did. */
export function incomeOfPlan({ month, monthLabel, plannedIncome, income, inProgress }: ChatFacts): FactText {
  const came = `${formatAmount(income)} came in${inProgress ? ' so far' : ''}.`
  // Null means no income plan at all. A planned income of 0 still takes the second wording and
  // gets a claim. The income that came in is told in both but claimed in neither.
  if (plannedIncome === null) return { text: `No income is planned for ${monthLabel}. ${came}`, claims: [] }
  return {
    text: `You planned to earn ${formatAmount(plannedIncome)} in ${monthLabel}. ${came}`,
    claims: [moneyClaim(plannedIncome, 'planned', { months: [month] })],
  }
}

/** How a month stands against its plan; `asked` whether it is over, where it ends, or how many percent are used. */
export function planStanding(
  facts: ChatFacts,
  asked: { isOver?: boolean; ahead?: boolean; percent?: boolean } = {},
): FactText {
  const { month, monthLabel, planned, spent, remaining, daysRemaining, projectedSpend } = facts
  if (planned <= 0) {
    const text = `No targets are set for ${monthLabel}, so there is nothing to be over or under. You spent ${formatAmount(spent)}.`
    return { text, claims: [] }
  }
  // The sentences measure the plan by its own spending, not by all spending of the month. With 500
  // planned, 120 remaining and 900 spent, they speak of 380 used, and the plan counts as partial.
  const { ofPlan, isPartial } = spentOfPlan(facts)
  const used = formatAmount(ofPlan)
  // A remaining of exactly 0 is not past the plan, so it is told as 0 left. Past it, the sign is
  // flipped so that the text shows a positive amount.
  const sentences = [
    remaining < 0
      ? `${used} spent against ${formatAmount(planned)} planned in ${monthLabel}, which is ${formatAmount(-remaining)} past it.`
      : asked.isOver
        ? `You are not over. ${used} spent of ${formatAmount(planned)} planned in ${monthLabel}, with ${formatAmount(remaining)} left.`
        : `${used} spent of ${formatAmount(planned)} planned in ${monthLabel}, so ${formatAmount(remaining)} is left.`,
  ]
  // Rounded for the sentence only; the claim below is given the unrounded share. It can pass 100:
  // 600 used of 500 gives 120.
  const percent = Math.round((ofPlan / planned) * 100)
  if (asked.percent) sentences.unshift(`${percent}% of the plan for ${monthLabel} is used.`)
  // Both checks matter: past the plan there is nothing to share out, and with no days remaining
  // the share would divide by zero.
  if (remaining > 0 && daysRemaining > 0) {
    sentences.push(`That leaves ${shareOfDays(remaining, facts, 'day').text}.`)
  }
  // Told unasked only when the projection passes the plan. For a partial plan it is left out even
  // when asked for.
  if (!isPartial && daysRemaining > 0 && (asked.ahead || projectedSpend > planned)) {
    sentences.push(`At the current rate the month finishes around ${formatAmount(projectedSpend)}.`)
  }
  if (isPartial)
    sentences.push(`The plan covers a part of your spending, which was ${formatAmount(spent)} in all.`)
  return {
    text: sentences.join(' '),
    claims: [
      moneyClaim(ofPlan, 'spend', { months: [month], label: 'plan.spent' }),
      percentClaim((ofPlan / planned) * 100, { label: 'plan.used' }),
    ],
  }
}

/** What is left of a plan in a month, below zero past it. */
type MonthOfPlan = { month: string; remaining: number; inProgress: boolean }

/** In which months a plan was not kept; `category` for the plan of one. */
export function monthsOverPlan(months: readonly MonthOfPlan[], category: string | null): FactText {
  const of = category === null ? 'your plan' : `your plan for ${nameInAnswer(category)}`
  if (months.length === 0) {
    return { text: `No month has a target in ${of}, so there is nothing to be over.`, claims: [] }
  }
  // The running month is kept out of the count, since it can still change. With two finished
  // months and one running, the text says "1 of 2 months".
  const past = months.filter(({ inProgress }) => !inProgress)
  const over = past.filter(({ remaining }) => remaining < 0)
  const list = over.map(({ month, remaining }) => `${formatMonthLabel(month)} by ${formatAmount(-remaining)}`)
  // Stays empty when the running month is the only one, and the answer is then just the sentence
  // about that month.
  const sentences =
    past.length === 0
      ? []
      : over.length === 0
        ? [`You were not over ${of} in any month that had one.`]
        : [`You were over ${of} in ${over.length} of ${counted(past.length, 'month')}: ${list.join(', ')}.`]
  const running = months.find(({ inProgress }) => inProgress)
  if (running) {
    const { month, remaining } = running
    const standing = remaining < 0 ? `${formatAmount(-remaining)} over` : 'not over so far'
    sentences.push(`${formatMonthLabel(month)} is still running, and you are ${standing}.`)
  }
  // Every month gets a claim, also those that were kept and the one still running. The absolute
  // value matches the text, which writes an overrun as a positive amount.
  return {
    text: sentences.join(' '),
    claims: months.map(({ month, remaining }) =>
      moneyClaim(Math.abs(remaining), 'remaining', { months: [month], label: 'plan.month' }),
    ),
  }
}

/** What a plan for some categories is held against is what was spent in those. */
export function spentOfPlan({ planned, remaining, spent }: ChatFacts): {
  ofPlan: number
  isPartial: boolean
} {
  // Both sides are rounded the same way before they are compared, so a difference that rounding
  // removes does not make the plan partial.
  const ofPlan = roundToUnit(planned - remaining)
  return { ofPlan, isPartial: ofPlan !== roundToUnit(spent) }
}

function daysLeft({ daysRemaining }: ChatFacts): string {
  return `${counted(daysRemaining, 'day')} left`
}

/** What may be spent on each day that is left of a month, or in each week. */
export function dayAllowance(facts: ChatFacts, unit: 'day' | 'week'): FactText {
  const { monthLabel, planned, remaining, daysRemaining, inProgress, month } = facts
  if (planned <= 0) {
    const text = `No targets are set for ${monthLabel}, so there is no amount left to spread over its days. You spent ${formatAmount(facts.spent)}.`
    return { text, claims: [] }
  }
  const { ofPlan } = spentOfPlan(facts)
  const claims = [moneyClaim(ofPlan, 'spend', { months: [month], label: 'plan.spent' })]
  // Ends with its own full stop, so the sentences that embed it below add none.
  const left = `${formatAmount(remaining)} still unspent against a ${formatAmount(planned)} plan.`
  // Covers a plan used up exactly as well as one that was passed. Everything after this branch can
  // rely on a positive remaining.
  if (remaining <= 0) {
    const end = daysRemaining > 0 ? `, with ${counted(daysRemaining, 'day')} still to go.` : '.'
    const over = remaining < 0 ? `already ${formatAmount(-remaining)} past` : 'all of'
    const text = `Nothing is left to spend against the plan. ${formatAmount(ofPlan)} is ${over} the ${formatAmount(planned)} planned for ${monthLabel}${end}`
    return { text, claims }
  }
  if (daysRemaining > 0) {
    // The unit is only a wish: near the end of the month the text comes back per day even when
    // weeks were asked for.
    const { each, text } = shareOfDays(remaining, facts, unit)
    return {
      text: `${text} in ${monthLabel}. That is ${left}`,
      claims: [...claims, moneyClaim(each, 'remaining', { months: [month], label: 'a day' })],
    }
  }
  // Something is left here but no days are. In a running month that means today is the last day,
  // because the days remaining do not count today.
  const text = inProgress
    ? `Today is the last day of ${monthLabel}, so all of it is today's: ${left}`
    : `${monthLabel} is over. It ended with ${left}`
  return { text, claims }
}

/** The charges that are still to come out of a plan this month. */
export function dueOfPlan(facts: ChatFacts, charges: readonly PricedCharge[], today: string): PricedCharge[] {
  // Nothing is listed for a finished month, a used-up plan or the last day. The caller that tells
  // the charges depends on this for its division by the days remaining.
  if (!facts.inProgress || facts.remaining <= 0 || facts.daysRemaining === 0) return []
  return dueBetween(charges, today, monthEnd(facts.month)).flatMap(({ charge }) =>
    isPlanned(charge, facts) ? [charge] : [],
  )
}

/** What they come to. */
export function sumDue(due: readonly PricedCharge[]): number {
  // Rounded once after adding, so that floating-point remainders from the sum do not reach the
  // text.
  return roundMoney(due.reduce((sum, charge) => sum + nextAmount(charge), 0))
}

/** Names them, and what stays free beside them. */
export function tellDue(
  { month, remaining, daysRemaining }: ChatFacts,
  due: readonly PricedCharge[],
): string {
  // A name that occurs twice is said once, while the sum still counts both charges. Above three
  // different names, only their number is told.
  const names = [...new Set(due.map(nameOf))]
  const who = names.length > 3 ? counted(names.length, 'repeating charge') : joinWithAnd(names)
  // With 120 remaining, 70 due and 10 days to go, 50 stays free, which is 5 a day. At 0 or below,
  // the charges are said to take all of it.
  const free = roundMoney(remaining - sumDue(due))
  const write = (amount: number) => formatReceiptMoney(amount, 'remaining')
  const rest =
    free > 0
      ? `which leaves ${write(free)} free, ${write(roundToUnit(free / daysRemaining))} a day`
      : 'which takes all of it'
  return `Still due by ${plainDayLabel(monthEnd(month))}: ${money(sumDue(due))} for ${who}, ${rest}.`
}

/** A target on a group covers its categories where none of them has its own. */
function isPlanned({ category }: PricedCharge, { categories }: ChatFacts): boolean {
  // A charge without a category cannot be matched to a target, so it is not counted against the
  // plan.
  if (category === null) return false
  const group = taxonomyParentOf(category)
  const hasTarget = (name: string) => categories.some((line) => line.name === name && line.planned > 0)
  // One category with its own target is enough to split the group. From then on the group's target
  // covers none of the others, and a charge counts only if its own category has a target.
  const isSplit = categories.some((line) => !line.isGroup && line.group === group && line.planned > 0)
  return hasTarget(category) || (hasTarget(group) && !isSplit)
}

/** What is left, shared out over the days to come. The last few of them make no week. */
export function shareOfDays(
  left: number,
  facts: ChatFacts,
  unit: 'day' | 'week',
): { each: number; text: string } {
  const { daysRemaining } = facts
  // A week is used only with more than 7 days to go. 140 over 14 days is 70 a week, but 140 over 7
  // days is told as 20 a day.
  const isWeek = unit === 'week' && daysRemaining > 7
  const each = roundToUnit((left / daysRemaining) * (isWeek ? 7 : 1))
  return { each, text: `${formatAmount(each)} a ${isWeek ? 'week' : 'day'} for the ${daysLeft(facts)}` }
}
