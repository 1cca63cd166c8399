import { holdingOf } from '../../bridge/all-account-kinds.ts'
import { addMonths, monthOf, monthStart } from '../../bridge/days.ts'
import { type AccountRecord, activeBalanceAccounts } from '../ledger/accounts.ts'
import { monthEndOrToday, todayIso } from '../money/today.ts'
import { mean } from './averages.ts'
import { flowRows, type Rows } from './ledger-rows.ts'
import { scoreTexts } from './score-texts.ts'
import { isOutflow, spendByGroup, sum } from './spending.ts'
import { averagedMonths } from './whole-months.ts'

/** How long the cash would last at the usual outflow. */
export type Runway = {
  available: boolean
  /** Why it cannot be measured, in the interface language; null when it can. */
  reason: string | null
  /** With one decimal. Below zero when the accounts are overdrawn. */
  runwayMonths: number | null
  liquid: number
  avgOutflow: number
  targetMonths: number
  asOf: string
  basis: { outflowMonths: number }
}

type AverageOutflow = {
  /** Not rounded; 0 when no month had any outflow. */
  avgOutflow: number
  /** How many months the average covers. */
  months: number
  /** The outflow of each month that has counted expenses, also of those where refunds made up for it. */
  byMonth: Map<string, number>
}

/** So far back the averages look, the running month included. */
const recentMonths = 6

/** The months of outflow that the cash should cover. */
const runwayTargetMonths = 6

/** How many months the checking and savings balances would cover. */
export function computeRunway(asOf: string = todayIso()): Runway {
  const { avgOutflow, months } = averageOutflow(asOf)
  const accounts = liquidAccounts(activeBalanceAccounts())
  const liquid = sum(accounts.map(({ balance }) => balance))
  const reason =
    accounts.length === 0
      ? scoreTexts().runway.noBalances
      : avgOutflow <= 0
        ? scoreTexts().runway.noOutflow
        : null
  return {
    available: reason === null,
    reason,
    runwayMonths: reason === null ? Math.round((liquid / avgOutflow) * 10) / 10 + 0 : null,
    liquid: Math.round(liquid) + 0,
    avgOutflow: Math.round(avgOutflow),
    targetMonths: runwayTargetMonths,
    asOf,
    basis: { outflowMonths: months },
  }
}

/** Those of the accounts whose money can be spent at once. */
export function liquidAccounts(accounts: readonly AccountRecord[]): AccountRecord[] {
  return accounts.filter(({ kind }) => holdingOf(kind) === 'cash')
}

/** What goes out in a usual month, loan payments included: the mean of the recent months that had any outflow. */
export function averageOutflow(asOf: string = todayIso()): AverageOutflow {
  const expenses = recentRows(asOf).rows.filter(({ type }) => type === 'expense')
  const byMonth = spendByGroup(expenses, (row) => monthOf(row.date), isOutflow)
  const outflows = [...byMonth.values()].filter((outflow) => outflow > 0)
  return { avgOutflow: mean(outflows), months: outflows.length, byMonth }
}

/** The recent months that an average can rest on, and the money in and out of them. */
export function recentRows(asOf: string): { months: string[]; rows: Rows } {
  const months = averagedMonths(addMonths(monthOf(asOf), 1 - recentMonths), monthOf(asOf), asOf)
  return {
    months,
    rows: months.flatMap((month) => flowRows(monthStart(month), monthEndOrToday(month, asOf))),
  }
}
