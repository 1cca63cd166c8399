import { addMonths, dayOfMonth, daysInMonth, monthEnd, monthOf, monthStart } from '../../bridge/days.ts'
import { categoriesById } from '../ledger/category-list.ts'
import { formatAmountRounded, roundMoney } from '../money/money-format.ts'
import { lastDayBeside, monthEndOrToday, todayIso } from '../money/today.ts'
import { type Alert, type MonthView, monthAlerts, plannedCategories, type Tone } from './insight-alerts.ts'
import { flowRows, type Rows } from './ledger-rows.ts'
import { chargeKeyOf } from './recurring.ts'
import { categoryOf, isIncome, mayBeSpending, spendByGroup, sum } from './spending.ts'
import { comparableMonthBefore } from './whole-months.ts'

/** What stands out in a month. */
export type MonthInsights = {
  month: string
  recap: {
    saved: number
    income: number
    spent: number
    /** Against the same days of the month before; null when those have no rows, or when the ledger begins among them. */
    deltaVsLastMonth: number | null
    categoriesUnder: number
    categoriesTotal: number
    headline: string
  }
  paceInsights: PaceInsight[]
  alerts: Alert[]
  topMerchants: { name: string; amount: number; txns: number; category: string; color: string }[]
  /** What the first three of them charged together. */
  topThree: number
  /** The month's purchases, refunds not taken off. */
  grossPurchases: number
}

type PaceInsight = { id: string; tag: string; tone: Tone; body: string }

/** Draws a month's insights from the ledger, up to today while the month runs. */
export function monthInsights(month: string): MonthInsights {
  const today = todayIso()
  const isRunning = month === monthOf(today)
  const halfYear = flowRows(monthStart(addMonths(month, -5)), monthEnd(month))
  const rows = datedWithin(halfYear, monthStart(month), monthEndOrToday(month, today))
  const before = comparableMonthBefore(month)
  const rowsBefore =
    before === null ? [] : datedWithin(halfYear, monthStart(before), lastDayBeside(month, before, today))
  const spendBefore = spendByGroup(expensesOf(rowsBefore), categoryOf)
  const charges = expensesOf(rows)

  const view: MonthView = {
    month,
    today,
    isRunning,
    elapsedShare: isRunning ? dayOfMonth(today) / daysInMonth(month) : 1,
    charges,
    halfYear: expensesOf(halfYear),
    spend: spendByGroup(charges, categoryOf),
  }
  const income = incomeOf(rows)
  const spent = totalOf(view.spend)
  const saved = roundMoney(income - spent)
  const savedBefore = roundMoney(incomeOf(rowsBefore) - totalOf(spendBefore))
  const planned = plannedCategories(view)
  return {
    month,
    recap: {
      saved,
      income,
      spent,
      deltaVsLastMonth: rowsBefore.length > 0 ? roundMoney(saved - savedBefore) : null,
      categoriesUnder: planned.filter((category) => category.spent <= category.plan).length,
      categoriesTotal: planned.length,
      headline: headline(saved, isRunning),
    },
    paceInsights: paceInsights(view, spendBefore, saved),
    alerts: monthAlerts(view, planned),
    ...largestMerchants(view),
  }
}

function expensesOf(rows: Rows): Rows {
  return rows.filter((row) => row.type === 'expense' && mayBeSpending(row))
}

function datedWithin(rows: Rows, from: string, to: string): Rows {
  return rows.filter(({ date }) => from <= date && date <= to)
}

function incomeOf(rows: Rows): number {
  const amounts = rows.filter(isIncome).map(({ amount }) => amount)
  return roundMoney(Math.max(0, sum(amounts)))
}

function totalOf(spend: ReadonlyMap<number, number>): number {
  return roundMoney(sum([...spend.values()]))
}

function headline(saved: number, isRunning: boolean): string {
  const amount = formatAmountRounded(Math.abs(saved))
  if (saved >= 0) {
    return isRunning ? `You have kept ${amount} so far this month.` : `You kept ${amount} this month.`
  }
  return isRunning
    ? `You have spent ${amount} more than you have earned so far this month.`
    : `You spent ${amount} more than you earned this month.`
}

/** How the spending compares with that of the month before, in all and in the category that fell most. */
function paceInsights(
  view: MonthView,
  spendBefore: ReadonlyMap<number, number>,
  saved: number,
): PaceInsight[] {
  const against = view.isRunning ? 'this time last month' : 'the month before'
  const insights: PaceInsight[] = []

  const less = percentLess(totalOf(spendBefore), totalOf(view.spend))
  if (less >= 5) {
    const keeping = saved > 0 ? `, keeping about ${formatAmountRounded(saved)}` : ''
    const body = `You spent ${less}% less than ${against}${keeping}.`
    insights.push({ id: 'pace-slower', tag: 'ON PACE', tone: 'pos', body })
  } else if (less <= -8) {
    const body = `You spent ${-less}% more than ${against}.`
    insights.push({ id: 'pace-faster', tag: 'WATCH', tone: 'amber', body })
  }

  const [win] = [...view.spend]
    .map(([id, spent]) => ({ id, before: spendBefore.get(id) ?? 0, spent }))
    .filter(({ before }) => before >= 30)
    .map(({ id, before, spent }) => ({ id, less: percentLess(before, spent) }))
    .sort((one, other) => other.less - one.less)
  if (win && win.less >= 25) {
    const body = `${categoriesById().get(win.id)?.name} is down ${win.less}% against ${against}.`
    insights.push({ id: 'win-cat', tag: 'WIN', tone: 'blue', body })
  }
  return insights
}

/** By how many percent an amount is below the one before; 0 when there was none. */
function percentLess(before: number, now: number): number {
  return before > 0 ? Math.round(((before - now) / before) * 100) : 0
}

/** The five merchants that charged most, and what all of them charged. */
function largestMerchants(
  view: MonthView,
): Pick<MonthInsights, 'topMerchants' | 'topThree' | 'grossPurchases'> {
  const purchases = view.charges.filter(({ amount }) => amount < 0)
  const groups = Map.groupBy(purchases, chargeKeyOf)
  groups.delete('')
  const merchants = [...groups.values()].map((rows) => ({
    rows,
    amount: -sum(rows.map((row) => row.amount)),
  }))
  const topMerchants = merchants
    .toSorted((one, other) => other.amount - one.amount)
    .slice(0, 5)
    .map(({ rows: [first, ...others], amount }) => ({
      name: first.display,
      amount: roundMoney(amount),
      txns: others.length + 1,
      category: first.category?.name ?? 'Uncategorized',
      color: first.category?.color ?? '#7FB6FF',
    }))
  return {
    topMerchants,
    topThree: roundMoney(sum(topMerchants.slice(0, 3).map(({ amount }) => amount))),
    grossPurchases: roundMoney(-sum(purchases.map(({ amount }) => amount))),
  }
}
