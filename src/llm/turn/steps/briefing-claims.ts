/*
 * Turns a month's briefing into the list of claims that an answer may state. Each figure is a
 * tuple of value, metric, label and, where it belongs to particular months, those months; the
 * label spells the path to the field. Amounts are gathered first, with helpers for comparisons and
 * the plan, and converted together, while shares and repeating charges are converted on their own.
 * Differences are worked out here too, so that an answer can state them as well as the amounts
 * behind them.
 */
import type { MonthBriefing } from '../../../budget/figures/briefing.ts'
import { roundMoney } from '../../../budget/money/money-format.ts'
import { percentClaim } from '../../../budget/query/claims.ts'
import type { Claim } from '../../../budget/query/query-records.ts'
import { claimsOf, type Figure, isFigure, signed } from '../answer-claims.ts'

/** The figures that an answer may state from the briefing of a month. */
export function briefingClaims(briefing: MonthBriefing | null): Claim[] {
  // Without a briefing no figure is backed, so the list is empty.
  if (!briefing) return []
  const { month, spent, income, outflow, refundCredit, movers, groups, runway } = briefing
  const own = [month]
  // Net counts refunds and kept does not: with income 3000, refunds 50 and outflow 2000, net is
  // 1050 and kept is 1000. The gap is the part of the outflow that is not spending. Recurring and
  // runway figures carry no month, since they are not of this month alone.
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
  // Shares are stored as fractions, so 0.25 is claimed as 25 percent.
  return [
    ...claimsOf(money),
    ...groups.map(({ share }, i) => percentClaim(share * 100, { label: `briefing.groups[${i}].share` })),
    ...streamClaims(briefing.streams, 'briefing.streams'),
    ...streamClaims(briefing.upcoming, 'briefing.upcoming'),
  ]
}

/** The month before, the usual month, and what is more or less than in them. */
function comparedFigures({ month, spent, previous, typical, movers }: MonthBriefing): Figure[] {
  // Without a previous month both lists are undefined, and the movers' figures are then claimed
  // without naming the months compared.
  const before = previous ? [previous.month] : undefined
  const both = previous ? [month, previous.month] : undefined
  // Each pair of value and change is made from one entry. With 500 spent now and 400 in the month
  // before, the claims hold 400 and a delta of 100. The same-day entries subtract from the same
  // 500, but use what had been spent by that day.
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

/**
 * What is left can fall below zero, so it goes through signed: 1000 planned and 1200 spent leave
 * -200. For an exceeded entry the difference is taken the other way round, so 250 planned and 300
 * spent give 50.
 */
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
type ChargeFigures = {
  amount?: number | null
  monthly?: number | null
  priceFrom?: number | null
  priceTo?: number | null
  usual?: number | null
  latest?: number | null
}

/** The figures of repeating charges. They belong to no month. */
export function streamClaims(streams: readonly ChargeFigures[], prefix = 'streams'): Claim[] {
  // The index in each label is the position in the list passed in, so the order of streams must
  // match the data that the labels refer to.
  return streams.flatMap((stream, i) => {
    const { amount, priceFrom } = stream
    // The change has no direction: from 9.99 to 11.99 and back again both give 2. It is null
    // unless the amount and the earlier price are both figures.
    const change = isFigure(amount) && isFigure(priceFrom) ? roundMoney(Math.abs(amount - priceFrom)) : null
    const fields = ['amount', 'monthly', 'priceFrom', 'priceTo', 'usual', 'latest'] as const
    return claimsOf([
      ...fields.map((field): Figure => [stream[field], 'recurring', `${prefix}[${i}].${field}`]),
      [change, 'recurring', `${prefix}[${i}].change`],
    ])
  })
}
