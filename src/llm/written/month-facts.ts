import type { MonthMoves } from '../../budget/figures/month-moves.ts'
import { formatMonthLabel, plainDayLabel } from '../../budget/money/day-labels.ts'
import { formatAmount, roundToUnit } from '../../budget/money/money-format.ts'
import { nameInAnswer } from '../../budget/names/name-in-answer.ts'
import { moneyClaim, percentClaim } from '../../budget/query/claims.ts'
import type { Claim } from '../../budget/query/query-records.ts'
import { counted } from '../../budget/query/sentence-words.ts'
import type { ChatFacts } from '../../payloads/chat-facts.ts'

/** A text with the figures that were worked out for it; those of the facts themselves are claimed with the facts. */
export type FactText = { text: string; claims: Claim[] }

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
  const { ofPlan, isPartial } = spentOfPlan(facts)
  const used = formatAmount(ofPlan)
  const sentences = [
    remaining < 0
      ? `${used} spent against ${formatAmount(planned)} planned in ${monthLabel}, which is ${formatAmount(-remaining)} past it.`
      : asked.isOver
        ? `You are not over. ${used} spent of ${formatAmount(planned)} planned in ${monthLabel}, with ${formatAmount(remaining)} left.`
        : `${used} spent of ${formatAmount(planned)} planned in ${monthLabel}, so ${formatAmount(remaining)} is left.`,
  ]
  const percent = Math.round((ofPlan / planned) * 100)
  if (asked.percent) sentences.unshift(`${percent}% of the plan for ${monthLabel} is used.`)
  if (remaining > 0 && daysRemaining > 0) {
    sentences.push(
      `That leaves ${formatAmount(roundToUnit(remaining / daysRemaining))} a day for the ${daysLeft(facts)}.`,
    )
  }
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
export type MonthOfPlan = { month: string; remaining: number; inProgress: boolean }

/** In which months a plan was not kept; `category` for the plan of one. */
export function monthsOverPlan(months: readonly MonthOfPlan[], category: string | null): FactText {
  const of = category === null ? 'your plan' : `your plan for ${nameInAnswer(category)}`
  if (months.length === 0) {
    return { text: `No month has a target in ${of}, so there is nothing to be over.`, claims: [] }
  }
  const past = months.filter(({ inProgress }) => !inProgress)
  const over = past.filter(({ remaining }) => remaining < 0)
  const list = over.map(({ month, remaining }) => `${formatMonthLabel(month)} by ${formatAmount(-remaining)}`)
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
  return {
    text: sentences.join(' '),
    claims: months.map(({ month, remaining }) =>
      moneyClaim(Math.abs(remaining), 'remaining', { months: [month], label: 'plan.month' }),
    ),
  }
}

/** What a plan for some categories is held against is what was spent in those. */
function spentOfPlan({ planned, remaining, spent }: ChatFacts): { ofPlan: number; isPartial: boolean } {
  const ofPlan = roundToUnit(planned - remaining)
  return { ofPlan, isPartial: ofPlan !== roundToUnit(spent) }
}

function daysLeft({ daysRemaining }: ChatFacts): string {
  return `${counted(daysRemaining, 'day')} left`
}

/** What may be spent on each day that is left of a month. */
export function dayAllowance(facts: ChatFacts): FactText {
  const { monthLabel, planned, remaining, daysRemaining, inProgress, month } = facts
  if (planned <= 0) {
    const text = `No targets are set for ${monthLabel}, so there is no amount left to spread over its days. You spent ${formatAmount(facts.spent)}.`
    return { text, claims: [] }
  }
  const { ofPlan } = spentOfPlan(facts)
  const claims = [moneyClaim(ofPlan, 'spend', { months: [month], label: 'plan.spent' })]
  const left = `${formatAmount(remaining)} still unspent against a ${formatAmount(planned)} plan.`
  if (remaining <= 0) {
    const end = daysRemaining > 0 ? `, with ${counted(daysRemaining, 'day')} still to go.` : '.'
    const over = remaining < 0 ? `already ${formatAmount(-remaining)} past` : 'all of'
    const text = `Nothing is left to spend against the plan. ${formatAmount(ofPlan)} is ${over} the ${formatAmount(planned)} planned for ${monthLabel}${end}`
    return { text, claims }
  }
  if (daysRemaining > 0) {
    const each = formatAmount(roundToUnit(remaining / daysRemaining))
    return { text: `${each} a day for the ${daysLeft(facts)} in ${monthLabel}. That is ${left}`, claims }
  }
  const text = inProgress
    ? `Today is the last day of ${monthLabel}, so all of it is today's: ${left}`
    : `${monthLabel} is over. It ended with ${left}`
  return { text, claims }
}

/** How long the cash would last at the usual outflow, or at `monthly`. */
export function cashRunway(facts: ChatFacts, monthly: number | null): FactText {
  const { runwayMonths, liquidCash, accounts } = facts
  if (runwayMonths === null || liquidCash === null) {
    const hasCash = accounts.some(({ kind }) => kind === 'checking' || kind === 'savings')
    const text = hasCash
      ? 'How long your cash lasts depends on what goes out in a usual month, and no money has gone out yet.'
      : 'That takes the balance of a checking or savings account, and a bank export carries none. Enter it on the Habits screen, under "Accounts and balances".'
    return { text, claims: [] }
  }
  const cash = formatAmount(liquidCash)
  if (liquidCash <= 0) {
    return {
      text: `No time at all: the balances of your checking and savings accounts come to ${cash}.`,
      claims: [],
    }
  }
  if (monthly !== null) {
    const months = monthsText(liquidCash / monthly)
    const text = `${months} at ${formatAmount(monthly)} a month: that is the ${cash} in your checking and savings accounts, divided by it. At what usually goes out it would be ${monthsText(runwayMonths)}.`
    return { text, claims: [moneyClaim(monthly, 'outflow', { label: 'runway.monthly' })] }
  }
  const text = `${monthsText(runwayMonths)}. That is the ${cash} in your checking and savings accounts, divided by what goes out in an average month. Three months is the usual floor, and six reads as comfortable.`
  return { text, claims: [] }
}

function monthsText(count: number): string {
  const months = Math.round(count * 10) / 10
  return `${months} ${months === 1 ? 'month' : 'months'}`
}

/** How much of their limits the cards have used; null where no limit is known. */
export function cardUse({ accounts }: ChatFacts): FactText | null {
  const cards = accounts.filter(({ kind }) => kind === 'credit')
  const limited = cards.filter(({ creditLimit }) => (creditLimit ?? 0) > 0)
  if (limited.length === 0) return null
  const owed = limited.reduce((sum, { balance }) => sum + Math.abs(balance), 0)
  const limits = limited.reduce((sum, { creditLimit }) => sum + creditLimit!, 0)
  const percent = Math.round((owed / limits) * 100)
  const names = limited.map(({ name }) => nameInAnswer(name)).join(' and ')
  const text =
    limited.length < cards.length
      ? `${percent}% of the limit of ${names} is used.`
      : `That is ${percent}% of ${cards.length === 1 ? 'its limit' : 'their limits together'}.`
  return {
    text,
    claims: [percentClaim((owed / limits) * 100, { label: 'utilisation' })],
  }
}

const movesTold = 6

/** How a month's spending changed against another's, and in which categories. */
export function monthChange(moves: MonthMoves, asked: 'up' | 'down' | 'any'): FactText {
  const { month, other, now, before, delta, categories, upTo, beginsOn } = moves
  const months = [month, other]
  const [label, otherLabel] = months.map((each) => formatMonthLabel(each))
  const size = formatAmount(Math.abs(delta))
  const sides = `${formatAmount(now)} against ${formatAmount(before)}`
  const than = delta > 0 ? `${size} more than` : `${size} less than`
  const overall = upTo
    ? delta === 0
      ? `By ${plainDayLabel(upTo.day)} you had spent as much as by ${plainDayLabel(upTo.otherDay)}, ${formatAmount(now)}.`
      : `By ${plainDayLabel(upTo.day)} you had spent ${than} by ${plainDayLabel(upTo.otherDay)}: ${sides}.`
    : delta === 0
      ? `${label} and ${otherLabel} came to the same, ${formatAmount(now)}.`
      : `${label} was ${than} ${otherLabel}: ${sides}.`
  // Who asks why a month was dear, and it was not, is told what made it cheap.
  const way = asked === 'any' ? null : asked
  const told = categories
    .filter(({ delta }) => way === null || (way === 'up' ? delta > 0 : delta < 0))
    .slice(0, movesTold)
  const list = told.map(({ name, now, before, delta }) => {
    const to = before === 0 ? 'from nothing' : `to ${now === 0 ? 'nothing' : formatAmount(now)}`
    return `${nameInAnswer(name)} ${delta > 0 ? 'up' : 'down'} ${formatAmount(Math.abs(delta))} ${to}`
  })
  const movesText =
    list.length > 0
      ? `${way === null ? 'The biggest changes' : way === 'up' ? 'What went up' : 'What went down'}: ${list.join('; ')}.`
      : `No category went ${way ?? 'up or down'}.`
  const begins = beginsOn ? ` Your ledger begins on ${plainDayLabel(beginsOn)}.` : ''
  const figures = [
    ...[now, before, Math.abs(delta)],
    ...told.flatMap((move) => [move.now, Math.abs(move.delta)]),
  ]
  return {
    text: `${overall} ${movesText}${begins}`,
    claims: figures.map((value) => moneyClaim(value, 'spend', { months, label: 'moves' })),
  }
}
