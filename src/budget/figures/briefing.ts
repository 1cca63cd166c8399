import { addDays, addMonths, dayOfMonth, daysInMonth, monthOf, monthStart } from '../../bridge/days.ts'
import { keptForLedger } from '../ledger/kept-answers.ts'
import { formatMonthLabel } from '../money/day-labels.ts'
import { roundMoney } from '../money/money-format.ts'
import { monthEndOrToday, todayIso } from '../money/today.ts'
import {
  type DoubledCharge,
  doubledCharges,
  isOneOff,
  type LargestCharge,
  largestCharge,
  type MerchantTotal,
  merchantTotals,
} from './briefing-charges.ts'
import {
  type ComparedMonth,
  comparedMonth,
  type GroupMove,
  groupMoves,
  meanSpend,
} from './briefing-months.ts'
import { type BriefingNotice, briefingNotices } from './briefing-notices.ts'
import { type BriefingStream, briefingStreams } from './briefing-streams.ts'
import { lateDays } from './cadences.ts'
import { comparedRows, typicalRows } from './compared-rows.ts'
import { flowRows, spendRows } from './ledger-rows.ts'
import { budgetMonth } from './month-plan.ts'
import { nameOfCategory } from './row-category.ts'
import { computeRunway } from './runway.ts'
import { flowsOf, monthSpend } from './spending.ts'
import { ledgerEndIn } from './whole-months.ts'

/** What happened in a month. Money out is positive. */
export type MonthBriefing = {
  month: string
  /** In English, "January 2026". */
  monthLabel: string
  /** Whether it is the current month. */
  inProgress: boolean
  /** How many of its `days` are gone. */
  day: number
  days: number
  /** The ledger's last day, where the month lacks the days after it: it is no thrifty one. */
  endsOn: string | null
  spent: number
  income: number
  outflow: number
  refundCredit: number
  /** How many rows can be spending. */
  transactions: number
  /** Null when the ledger does not hold it. */
  previous: ComparedMonth | null
  /** The mean of the whole months in the year before; null without one. */
  typical: { months: number; spent: number; spentSameDay: number } | null
  movers: GroupMove[]
  /** The largest first, each with its part of `spent`. */
  groups: { name: string; amount: number; share: number }[]
  largest: LargestCharge | null
  /** The largest charge that does not repeat: rent is no news. */
  largestOnce: LargestCharge | null
  /** First seen in this month, the largest first. */
  newMerchants: MerchantTotal[]
  streams: readonly BriefingStream[]
  duplicates: DoubledCharge[]
  /** What is due soon as of today, whichever month this is; the soonest first. */
  upcoming: BriefingStream[]
  runway: { months: number; liquid: number; avgOutflow: number } | null
  plan: BriefingPlan | null
  notices: BriefingNotice[]
}

type BriefingPlan = {
  planned: number
  /** Every line that is past its target, the furthest first. */
  over: { name: string; planned: number; spent: number }[]
}

const smallestNewMerchant = 5

/** What happened in a month of the ledger, set against `compareTo` or the month before. */
export const monthBriefing = keptForLedger((month: string, compareTo: string | null): MonthBriefing => {
  const today = todayIso()
  const inProgress = month === monthOf(today)
  const days = daysInMonth(month)
  const [from, to] = [monthStart(month), monthEndOrToday(month)]
  const rows = spendRows(from, to)
  const { totalSpent: spent, transactionCount } = monthSpend(month)
  const { income, expenses, refundCredit } = flowsOf(flowRows(from, to))
  const compared = comparedRows(month, compareTo ?? addMonths(month, -1))
  const typical = typicalRows(month)
  const streams = briefingStreams(to)
  const repeating = new Set([...streams, ...briefingStreams(today)].map(({ merchant }) => merchant))
  const briefing = {
    month,
    monthLabel: formatMonthLabel(month),
    inProgress,
    day: inProgress ? dayOfMonth(today) : days,
    days,
    endsOn: ledgerEndIn(month),
    spent,
    income,
    outflow: expenses,
    refundCredit,
    transactions: transactionCount,
    previous: compared && comparedMonth(month, compared),
    typical: typicalMonth(typical),
    movers: groupMoves(month, rows, compared, typical.sameDay),
    groups: groupTotals(month),
    largest: largestCharge(rows),
    largestOnce: largestCharge(rows, (row) => !repeating.has(row.display) && isOneOff(row)),
    newMerchants: merchantTotals(rows, month).filter(
      ({ isNew, amount }) => isNew && amount >= smallestNewMerchant,
    ),
    streams,
    duplicates: doubledCharges(from, to),
    upcoming: dueSoon(today),
    runway: runwayFigures(),
    plan: planFigures(month),
  }
  return { ...briefing, notices: briefingNotices(briefing, today) }
})

function typicalMonth({ whole, sameDay }: ReturnType<typeof typicalRows>): MonthBriefing['typical'] {
  const [spent, spentSameDay] = [whole, sameDay].map(meanSpend)
  return spent === null || spentSameDay === null ? null : { months: whole.length, spent, spentSameDay }
}

function groupTotals(month: string): MonthBriefing['groups'] {
  const { byParent, totalSpent } = monthSpend(month)
  return [...byParent]
    .map(([id, spent]) => ({ name: nameOfCategory(id), amount: roundMoney(spent) }))
    .filter(({ amount }) => amount > 0)
    .map(({ name, amount }) => ({ name, amount, share: amount / totalSpent }))
    .sort((one, other) => other.amount - one.amount)
}

/** What is a little late may still come. */
function dueSoon(today: string): BriefingStream[] {
  const [first, last] = [addDays(today, -lateDays), addDays(today, 35)]
  return briefingStreams(today)
    .filter(({ nextDate }) => first <= nextDate && nextDate <= last)
    .sort((one, other) => one.nextDate.localeCompare(other.nextDate))
}

function runwayFigures(): MonthBriefing['runway'] {
  const { runwayMonths, liquid, avgOutflow } = computeRunway()
  return runwayMonths === null ? null : { months: runwayMonths, liquid, avgOutflow }
}

function planFigures(month: string): BriefingPlan | null {
  const { over, totals } = budgetMonth(month)
  if (totals.plan <= 0) return null
  return {
    planned: totals.plan,
    over: over.map(({ name, planned, spent }) => ({ name, planned, spent })),
  }
}
