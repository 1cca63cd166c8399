import { daysInMonth } from '../../../bridge/days.ts'
import type { MonthOverview } from '../../../payloads/month-overview.ts'
import { ledgerDecimals } from '../../texts/money.ts'

/** What the head of the screen goes by. */
export type MonthFigures = {
  spent: number
  /** With what was carried in. */
  planned: number
  hasPlan: boolean
  isOver: boolean
  /** What is left of the plan, or what was spent beyond it. */
  gap: number
  net: number
  isRunning: boolean
  /** In days. */
  length: number
  /** Today's day, while the month runs. */
  day: number
}

export function monthFigures({ month, summary, totals, pace }: MonthOverview): MonthFigures {
  const { spent, planned: targets, rollover } = summary.totals
  const planned = roundAmount(targets + rollover)
  const left = roundAmount(planned - spent)
  const hasPlan = planned > 0
  const length = daysInMonth(month)
  return {
    spent,
    planned,
    hasPlan,
    isOver: hasPlan && left < 0,
    gap: Math.abs(left),
    net: roundAmount(totals.income + totals.refundCredit - totals.expenses),
    isRunning: pace.running,
    length,
    day: length - pace.daysRemaining,
  }
}

/** What adding up leaves behind of a cent is no money: it would put someone over a plan that was met exactly. */
export function roundAmount(amount: number): number {
  const units = 10 ** ledgerDecimals()
  return Math.round(amount * units) / units
}
