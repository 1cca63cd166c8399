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
  /** The cash beyond the target, in whole units. */
  idleCash: number
  /** Whether the idle cash is worth a word. */
  surfaced: boolean
  liquid: number
  avgOutflow: number
  targetMonths: number
  asOf: string
  basis: { outflowMonths: number; depositoryAccounts: number }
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

/** The months of outflow that the cash should cover; cash beyond them is idle. */
export const runwayTargetMonths = 6
const runwaySurfaceMonths = 7
const runwaySurfaceIdle = 1000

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
    ...runwayFigures(liquid, reason === null ? avgOutflow : 0),
    liquid: Math.round(liquid) + 0,
    avgOutflow: Math.round(avgOutflow),
    targetMonths: runwayTargetMonths,
    asOf,
    basis: { outflowMonths: months, depositoryAccounts: accounts.length },
  }
}

/** Those of the accounts whose money can be spent at once. */
export function liquidAccounts(accounts: readonly AccountRecord[]): AccountRecord[] {
  return accounts.filter(({ kind }) => kind === 'checking' || kind === 'savings')
}

/** The runway that cash gives at an average outflow, and what lies idle beyond the target. */
export function runwayFigures(
  liquid: number,
  avgOutflow: number,
  targetMonths: number = runwayTargetMonths,
): Pick<Runway, 'runwayMonths' | 'idleCash' | 'surfaced'> {
  if (!Number.isFinite(avgOutflow) || avgOutflow <= 0) {
    return { runwayMonths: null, idleCash: 0, surfaced: false }
  }
  const months = liquid / avgOutflow
  const idle = Math.max(0, liquid - targetMonths * avgOutflow)
  return {
    runwayMonths: Math.round(months * 10) / 10 + 0,
    idleCash: Math.round(idle),
    surfaced: months >= runwaySurfaceMonths && idle >= runwaySurfaceIdle,
  }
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
