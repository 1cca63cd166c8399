import { addMonths } from '../bridge/days.ts'
import { computeRunway } from '../budget/figures/runway.ts'
import { activeBalanceAccounts } from '../budget/ledger/accounts.ts'
import { ledgerMonths } from '../budget/ledger/row-operations.ts'
import { currentMonth } from '../budget/money/today.ts'
import { canBeOpened, lastViewedMonth } from './fragments.ts'
import type { BudgetGroupLine } from './group-lines.ts'
import { type MonthOverview, monthOverview } from './month-overview.ts'

/** A group, or a category with the group that it belongs to. */
type FactsCategory = {
  name: string
  planned: number
  spent: number
  remaining: number
  percentUsed: number
} & ({ isGroup: true } | { isGroup: false; group: string })

/** What the chat knows of a month without asking the ledger. */
export type ChatFacts = {
  month: string
  monthLabel: string
  planned: number
  spent: number
  remaining: number
  /** Whether the plan is for a part of what is spent, and `remaining` leaves out the others. */
  isPartial: boolean
  /** What has to be told beside the plan: spending without a target, else 0. */
  besidePlan: number
  /** The categories without a target that have spending, most first. */
  unplanned: { name: string }[]
  /** Those that are past their target, the furthest first. */
  over: { name: string; by: number }[]
  daysRemaining: number
  projectedSpend: number
  income: number
  /** Null where none is planned. */
  plannedIncome: number | null
  outflow: number
  refundCredit: number
  /** In percent of the planned income; null without one. */
  savingsRate: number | null
  /** The groups, then their categories. */
  categories: FactsCategory[]
  /** The month before, null when it holds no rows. */
  previous: {
    month: string
    monthLabel: string
    spent: number
    income: number
    categories: { name: string; spent: number; isGroup: boolean }[]
  } | null
  accounts: { name: string; kind: string; balance: number; creditLimit: number | null }[]
  /** Null when the runway cannot be measured, as is the cash. */
  runwayMonths: number | null
  liquidCash: number | null
  /** Whether this is the current month. */
  inProgress: boolean
}

/** The facts of a month, by default the one looked at last. Null for one that cannot be opened. */
export function chatFacts(asked: string | null = null): ChatFacts | null {
  if (asked !== null && !canBeOpened(asked)) return null
  const month = asked ?? lastViewedMonth()
  const monthBefore = addMonths(month, -1)
  const previous = ledgerMonths().includes(monthBefore) ? monthOverview(monthBefore) : null
  const { monthLabel, summary, pace, totals, groups } = monthOverview(month)
  const runway = computeRunway()
  return {
    month,
    monthLabel,
    planned: summary.totals.plan,
    spent: summary.totals.spent,
    remaining: summary.totals.remaining,
    isPartial: summary.totals.isPartial,
    besidePlan: summary.totals.besidePlan,
    unplanned: summary.unplanned.map(({ name }) => ({ name })),
    over: summary.over.map(({ name, remaining }) => ({ name, by: -remaining })),
    daysRemaining: pace.daysRemaining,
    projectedSpend: pace.projectedSpend,
    income: totals.income,
    plannedIncome: summary.totals.income || null,
    outflow: totals.expenses,
    refundCredit: totals.refundCredit,
    savingsRate: summary.totals.income > 0 ? summary.totals.savingsRate : null,
    categories: categoryFacts(groups),
    previous: previous && previousFacts(previous),
    accounts: activeBalanceAccounts().map(({ name, kind, balance, credit_limit }) => {
      return { name, kind, balance, creditLimit: credit_limit }
    }),
    runwayMonths: runway.available ? runway.runwayMonths : null,
    liquidCash: runway.available ? runway.liquid : null,
    inProgress: month === currentMonth(),
  }
}

function categoryFacts(groups: readonly BudgetGroupLine[]): FactsCategory[] {
  const ofGroups = groups.map(({ name, planned, spent, left, percentUsed }): FactsCategory => {
    return { name, planned, spent, remaining: left ?? 0, percentUsed, isGroup: true }
  })
  const ofCategories = groups.flatMap((group) =>
    group.children.map(({ name, planned, spent, remaining }): FactsCategory => {
      const percentUsed = planned > 0 ? (spent / planned) * 100 : 0
      return { name, planned, spent, remaining, percentUsed, isGroup: false, group: group.name }
    }),
  )
  return [...ofGroups, ...ofCategories]
}

function previousFacts({ month, monthLabel, summary, totals, groups }: MonthOverview): ChatFacts['previous'] {
  return {
    month,
    monthLabel,
    spent: summary.totals.spent,
    income: totals.income,
    categories: categoryFacts(groups).map(({ name, spent, isGroup }) => ({ name, spent, isGroup })),
  }
}
