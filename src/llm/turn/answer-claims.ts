import { daysInMonth } from '../../bridge/days.ts'
import type { MonthBriefing } from '../../budget/figures/briefing.ts'
import { roundMoney } from '../../budget/money/money-format.ts'
import { numbersInText } from '../../budget/money/number-text.ts'
import { moneyClaim, percentClaim } from '../../budget/query/claims.ts'
import { percentTokens } from '../../budget/query/figures-in-text.ts'
import type { Claim, ClaimMetric } from '../../budget/query/query-records.ts'
import type { ChatFacts } from '../../payloads/chat-facts.ts'

/** An amount that may be missing, what it measures, its label and its months. */
type Figure = [value: number | null | undefined, metric: ClaimMetric, label: string, months?: string[]]

function claimsOf(figures: readonly Figure[]): Claim[] {
  return figures.flatMap(([value, metric, label, months]) =>
    isFigure(value) ? [moneyClaim(value, metric, { label, months })] : [],
  )
}

function isFigure(value: number | null | undefined): value is number {
  return typeof value === 'number' && Number.isFinite(value)
}

/** The figures that an answer may state from the facts of a month; `role` for a month that others are compared with. */
export function factsClaims(facts: ChatFacts | null, { role }: { role?: 'against' } = {}): Claim[] {
  if (!facts) return []
  const { month, spent, income, outflow, refundCredit, remaining, categories, accounts } = facts
  const own = [month]
  const net = roundMoney(income + refundCredit - outflow)
  const daysElapsed = Math.max(1, daysInMonth(month) - Math.max(0, facts.daysRemaining))
  const money: Figure[] = [
    [facts.planned, 'planned', 'facts.planned', own],
    [spent, 'spend', 'facts.spent', own],
    [remaining, 'remaining', 'facts.remaining', own],
    [facts.projectedSpend, 'projected', 'facts.projectedSpend', own],
    [income, 'income', 'facts.income', own],
    [outflow, 'outflow', 'facts.outflow', own],
    [refundCredit, 'refundCredit', 'facts.refundCredit', own],
    ...signed(net, 'net', 'facts.net', own),
    [income - outflow, 'net', 'facts.kept', own],
    [outflow - spent, 'payments', 'facts.gap', own],
    [overBy(remaining), 'remaining', 'facts.overBy', own],
    [spent / daysElapsed, 'spend', 'facts.spent/day', own],
    [
      facts.daysRemaining > 0 ? remaining / facts.daysRemaining : null,
      'remaining',
      'facts.remaining/day',
      own,
    ],
    [facts.liquidCash, 'balance', 'facts.liquidCash'],
    ...categories.flatMap((category, i): Figure[] => [
      [category.planned, 'planned', `facts.categories[${i}].planned`, own],
      [category.spent, 'spend', `facts.categories[${i}].spent`, own],
      [category.remaining, 'remaining', `facts.categories[${i}].remaining`, own],
      [overBy(category.remaining), 'remaining', `facts.categories[${i}].overBy`, own],
    ]),
    ...accounts.flatMap(({ balance, creditLimit }, i): Figure[] => [
      ...signed(balance, 'balance', `facts.accounts[${i}].balance`),
      [creditLimit, 'balance', `facts.accounts[${i}].creditLimit`],
    ]),
    ...changeFigures(facts),
  ]
  const percentages: [number | null, string][] = [
    [facts.savingsRate, 'facts.savingsRate'],
    ...categories.map(({ percentUsed }, i): [number, string] => [
      percentUsed,
      `facts.categories[${i}].percentUsed`,
    ]),
  ]
  return [
    ...claimsOf(money).map((claim) => (role ? { ...claim, role } : claim)),
    ...percentages.flatMap(([value, label]) => (isFigure(value) ? [percentClaim(value, { label })] : [])),
  ]
}

/** A figure and its size, which is what a text prints where a word tells the direction. */
function signed(value: number, metric: ClaimMetric, label: string, months?: string[]): Figure[] {
  const size: Figure = [Math.abs(value), metric, label, months]
  return value < 0 ? [size, [value, metric, label, months]] : [size]
}

function overBy(remaining: number): number | null {
  return remaining < 0 ? -remaining : null
}

/** What changed against the month before. */
function changeFigures({ month, spent, categories, previous }: ChatFacts): Figure[] {
  if (!previous) return []
  const before = [previous.month]
  const both = [month, previous.month]
  const spentBefore = new Map(
    previous.categories.map(({ name, isGroup, spent }) => [`${isGroup} ${name}`, spent]),
  )
  return [
    [previous.spent, 'spend', 'facts.previous.spent', before],
    [previous.income, 'income', 'facts.previous.income', before],
    ...previous.categories.map((category, i): Figure => {
      return [category.spent, 'spend', `facts.previous.categories[${i}].spent`, before]
    }),
    [Math.abs(spent - previous.spent), 'spend', 'facts.delta', both],
    ...categories.map((category, i): Figure => {
      const other = spentBefore.get(`${category.isGroup} ${category.name}`)
      const label = `facts.categories[${i}].${other === undefined ? 'deltaFromNothing' : 'delta'}`
      return [Math.abs(category.spent - (other ?? 0)), 'spend', label, both]
    }),
  ]
}

/** The figures that an answer may state from the briefing of a month. */
export function briefingClaims(briefing: MonthBriefing | null): Claim[] {
  if (!briefing) return []
  const { month, spent, income, outflow, refundCredit, movers, groups, runway } = briefing
  const own = [month]
  const money: Figure[] = [
    [spent, 'spend', 'briefing.spent', own],
    [income, 'income', 'briefing.income', own],
    [outflow, 'outflow', 'briefing.outflow', own],
    [refundCredit, 'refundCredit', 'briefing.refundCredit', own],
    ...signed(roundMoney(income + refundCredit - outflow), 'net', 'briefing.net', own),
    ...signed(income - outflow, 'net', 'briefing.kept', own),
    [outflow - spent, 'payments', 'briefing.gap', own],
    ...comparedFigures(briefing),
    ...groups.map(({ amount }, i): Figure => [amount, 'spend', `briefing.groups[${i}].amount`, own]),
    [briefing.largest?.amount, 'spend', 'briefing.largest', own],
    [briefing.largestOnce?.amount, 'spend', 'briefing.largestOnce', own],
    ...briefing.newMerchants.map(({ amount }, i): Figure => {
      return [amount, 'spend', `briefing.newMerchants[${i}].amount`, own]
    }),
    [briefing.recurringMonthly, 'recurring', 'briefing.recurringMonthly'],
    ...briefing.duplicates.map(({ amount }, i): Figure => {
      return [amount, 'spend', `briefing.duplicates[${i}].amount`, own]
    }),
    [runway?.liquid, 'balance', 'briefing.runway.liquid'],
    [runway?.avgOutflow, 'outflow', 'briefing.runway.avgOutflow'],
    ...planFigures(briefing),
    ...movers.flatMap(({ merchants }, i) =>
      merchants.map(({ amount }, j): Figure => {
        return [amount, 'spend', `briefing.movers[${i}].merchants[${j}].amount`, own]
      }),
    ),
  ]
  return [
    ...claimsOf(money),
    ...groups.map(({ share }, i) => percentClaim(share * 100, { label: `briefing.groups[${i}].share` })),
    ...streamClaims(briefing.streams, 'briefing.streams'),
    ...streamClaims(briefing.upcoming, 'briefing.upcoming'),
  ]
}

/** The month before, the usual month, and what is more or less than in them. */
function comparedFigures({ month, spent, previous, typical, movers }: MonthBriefing): Figure[] {
  const before = previous ? [previous.month] : undefined
  const both = previous ? [month, previous.month] : undefined
  return [
    ...(previous
      ? [
          ['spent', 'delta', previous.spent] as const,
          ['spentSameDay', 'deltaSameDay', previous.spentSameDay] as const,
        ].flatMap(([field, change, value]): Figure[] => [
          [value, 'spend', `briefing.previous.${field}`, before],
          ...signed(spent - value, 'spend', `briefing.${change}`, both),
        ])
      : []),
    ...(typical
      ? [
          ['spent', 'typicalDelta', typical.spent] as const,
          ['spentSameDay', 'typicalDeltaSameDay', typical.spentSameDay] as const,
        ].flatMap(([field, change, value]): Figure[] => [
          [value, 'spend', `briefing.typical.${field}`],
          ...signed(spent - value, 'spend', `briefing.${change}`),
        ])
      : []),
    ...movers.flatMap((mover, i): Figure[] => [
      [mover.now, 'spend', `briefing.movers[${i}].now`, [month]],
      [mover.before, 'spend', `briefing.movers[${i}].before`, before],
      ...signed(mover.delta, 'spend', `briefing.movers[${i}].delta`, both),
    ]),
  ]
}

function planFigures({ month, plan }: MonthBriefing): Figure[] {
  if (!plan) return []
  const own = [month]
  return [
    [plan.planned, 'planned', 'briefing.plan.planned', own],
    [plan.spentInPlan, 'spend', 'briefing.plan.spentInPlan', own],
    ...signed(plan.planned - plan.spentInPlan, 'remaining', 'briefing.plan.left', own),
    ...plan.over.flatMap(({ planned, spent }, i): Figure[] => [
      [planned, 'planned', `briefing.plan.over[${i}].planned`, own],
      [spent, 'spend', `briefing.plan.over[${i}].spent`, own],
      [spent - planned, 'remaining', `briefing.plan.over[${i}].by`, own],
    ]),
  ]
}

/** The amounts that a repeating charge can come with. */
export type ChargeFigures = {
  amount?: number | null
  monthly?: number | null
  priceFrom?: number | null
  priceTo?: number | null
  usual?: number | null
  latest?: number | null
}

/** The figures of repeating charges. They belong to no month. */
export function streamClaims(streams: readonly ChargeFigures[], prefix = 'streams'): Claim[] {
  return streams.flatMap((stream, i) => {
    const { amount, priceFrom } = stream
    const change = isFigure(amount) && isFigure(priceFrom) ? roundMoney(Math.abs(amount - priceFrom)) : null
    const fields = ['amount', 'monthly', 'priceFrom', 'priceTo', 'usual', 'latest'] as const
    return claimsOf([
      ...fields.map((field): Figure => [stream[field], 'recurring', `${prefix}[${i}].${field}`]),
      [change, 'recurring', `${prefix}[${i}].change`],
    ])
  })
}

/** The figures that the person wrote: an answer may say them again, as what was asked. */
export function questionClaims(question: string): Claim[] {
  const percentages = percentTokens(question)
  const amounts = numbersInText(question).filter(
    ({ value, start }) =>
      Number.isFinite(value) && !percentages.some((each) => each.start <= start && start < each.end),
  )
  const claim = { metric: 'question', source: 'question', label: 'question' } as const
  return [
    ...amounts.map(({ value }): Claim => ({ value, unit: 'money', ...claim })),
    ...percentages.map(({ value }): Claim => ({ value, unit: 'percent', ...claim })),
  ]
}
