/*
 * Builds the list of claims, each a value with its metric and label, that an answer's figures can
 * be matched with. Facts of a month are first laid out as tuples, together with sums derived from
 * them and changes against the month before, and then turned into claims in one pass that drops
 * missing values. Numbers in the person's own question become claims of a separate metric, so that
 * they can be told from figures of the ledger.
 */
import { daysInMonth } from '../../bridge/days.ts'
import { roundMoney } from '../../budget/money/money-format.ts'
import { numbersInText } from '../../budget/money/number-text.ts'
import { moneyClaim, percentClaim } from '../../budget/query/claims.ts'
import { percentTokens } from '../../budget/query/figures-in-text.ts'
import type { Claim, ClaimMetric } from '../../budget/query/query-records.ts'
import type { ChatFacts } from '../../payloads/chat-facts.ts'

/** An amount that may be missing, what it measures, its label and its months. */
export type Figure = [value: number | null | undefined, metric: ClaimMetric, label: string, months?: string[]]

/**
 * Callers may list figures without checking them first: null, undefined, NaN and infinite values
 * yield no claim, while zero does.
 */
export function claimsOf(figures: readonly Figure[]): Claim[] {
  return figures.flatMap(([value, metric, label, months]) =>
    isFigure(value) ? [moneyClaim(value, metric, { label, months })] : [],
  )
}

export function isFigure(value: number | null | undefined): value is number {
  return typeof value === 'number' && Number.isFinite(value)
}

/** The figures that an answer may state from the facts of a month; `role` for a month that others are compared with. */
export function factsClaims(facts: ChatFacts | null, { role }: { role?: 'against' } = {}): Claim[] {
  if (!facts) return []
  const { month, spent, income, outflow, refundCredit, remaining, categories, accounts } = facts
  const own = [month]
  // Net counts refund credit and `facts.kept` below does not: with income 3000, refund credit 50
  // and outflow 2800, net is 250 and kept is 200.
  const net = roundMoney(income + refundCredit - outflow)
  // In a month of 30 days with 12 remaining, 18 have elapsed. The outer minimum of 1 keeps the
  // daily spend from dividing by zero when the whole month is still ahead.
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
  // The role goes on the money claims only; percentages stay without it.
  return [
    ...claimsOf(money).map((claim) => (role ? { ...claim, role } : claim)),
    ...percentages.flatMap(([value, label]) => (isFigure(value) ? [percentClaim(value, { label })] : [])),
  ]
}

/** A figure and its size, which is what a text prints where a word tells the direction. */
export function signed(value: number, metric: ClaimMetric, label: string, months?: string[]): Figure[] {
  // For -40 this gives 40 and -40 under the same label; for 40 or zero, one figure is enough.
  const size: Figure = [Math.abs(value), metric, label, months]
  return value < 0 ? [size, [value, metric, label, months]] : [size]
}

/**
 * A remaining of -25 is over by 25; at zero or above, the null makes `claimsOf` drop the figure.
 */
function overBy(remaining: number): number | null {
  return remaining < 0 ? -remaining : null
}

/** What changed against the month before. */
function changeFigures({ month, spent, categories, previous }: ChatFacts): Figure[] {
  if (!previous) return []
  const before = [previous.month]
  const both = [month, previous.month]
  // The key includes `isGroup`, so a group and a category of the same name keep separate amounts.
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
      // Only a missing entry counts as nothing before: one that had spent 0 still gets the label
      // `delta`. Spending of 80 without an earlier entry gives `deltaFromNothing` with 80.
      const other = spentBefore.get(`${category.isGroup} ${category.name}`)
      const label = `facts.categories[${i}].${other === undefined ? 'deltaFromNothing' : 'delta'}`
      return [Math.abs(category.spent - (other ?? 0)), 'spend', label, both]
    }),
  ]
}

/** The figures that the person wrote: an answer may say them again, as what was asked. */
export function questionClaims(question: string): Claim[] {
  const percentages = percentTokens(question)
  // A number that starts inside a percentage is left out here, so "20%" becomes a percent claim
  // and not an amount of 20 as well.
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
