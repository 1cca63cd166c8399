import { daysBetween } from '../../bridge/days.ts'
import { categoriesById } from '../ledger/category-list.ts'
import { shortDayLabel } from '../money/day-labels.ts'
import { formatAmountRounded, roundMoney } from '../money/money-format.ts'
import { mean } from './averages.ts'
import { nextAfter } from './cadences.ts'
import { billName } from './forecast-bills.ts'
import type { Rows } from './ledger-rows.ts'
import { outlook } from './outlook.ts'
import { budgetLines, budgetOfMonth } from './plan-lines.ts'
import { mayBeSpending } from './spending.ts'

export type Tone = 'neg' | 'amber' | 'blue' | 'pos'
export type Alert = { id: string; tone: Tone; title: string; body: string }

/** What the insights of a month are drawn from. */
export type MonthView = {
  month: string
  today: string
  isRunning: boolean
  /** How much of the month is gone, from 0 to 1. */
  elapsedShare: number
  /** The month's expenses, up to today while it runs. Categories that are no spending are left out, as below. */
  charges: Rows
  /** The expenses of the six months that end with this one. */
  halfYear: Rows
  /** What the charges come to, by category. */
  spend: ReadonlyMap<number, number>
}

/** A category of the month's plan with what it may spend and what it has spent, its own categories included. */
type PlannedCategory = { id: number; name: string; plan: number; spent: number }

/** The categories for which the month has a plan. */
export function plannedCategories(view: MonthView): PlannedCategory[] {
  const budget = budgetOfMonth(view.month)
  if (!budget) return []
  const spentOf = new Map<number, number>()
  for (const [category, spent] of view.spend) {
    const parentId = categoriesById().get(category)?.parentId ?? null
    for (const each of parentId === null ? [category] : [category, parentId]) {
      spentOf.set(each, (spentOf.get(each) ?? 0) + spent)
    }
  }
  return budgetLines(budget.id)
    .map(({ category_id: id, planned_amount: planned, rollover_amount: carried }) => ({
      id,
      name: categoriesById().get(id)?.name ?? 'Uncategorized',
      plan: roundMoney(planned + carried),
      spent: roundMoney(spentOf.get(id) ?? 0),
    }))
    .filter(({ plan }) => plan > 0)
}

const toneOrder: Tone[] = ['neg', 'amber', 'blue', 'pos']

/** What the month should be told of, the most pressing first. */
export function monthAlerts(view: MonthView, planned: readonly PlannedCategory[]): Alert[] {
  const ofPlan = planned.map((each) => planAlert(view, each)).filter((alert) => alert !== null)
  return [...ofPlan, ...largeCharges(view), ...renewals(view)].sort(
    (one, other) => toneOrder.indexOf(one.tone) - toneOrder.indexOf(other.tone),
  )
}

function planAlert(view: MonthView, { id, name, plan, spent }: PlannedCategory): Alert | null {
  const used = spent / plan
  const difference = formatAmountRounded(Math.abs(plan - spent))
  if (used > 1) {
    const body = `You have spent ${formatAmountRounded(spent)} of your ${formatAmountRounded(plan)} ${name} plan, ${difference} past it.`
    return { id: `over-${id}`, tone: 'neg', title: `${name} over plan`, body }
  }
  if (used >= 0.85) {
    const percent = Math.round(used * 100)
    const body = view.isRunning
      ? `${percent}% used with ${difference} left this month.`
      : `Ended at ${percent}% used, ${difference} unspent.`
    return { id: `near-${id}`, tone: 'amber', title: `${name} nearly maxed`, body }
  }
  if (used <= 0.55 && view.elapsedShare > 0.6 && spent > 0) {
    const percent = Math.round((1 - used) * 100)
    const body = view.isRunning
      ? `You are ${percent}% under your ${name} plan, on track to keep ${difference}.`
      : `You finished ${percent}% under your ${name} plan and kept ${difference}.`
    return { id: `under-${id}`, tone: 'pos', title: `Under on ${name}`, body }
  }
  return null
}

/** The two largest charges that are far above what their category usually takes. */
function largeCharges(view: MonthView): Alert[] {
  const usual = new Map(
    [...Map.groupBy(view.halfYear, (row) => row.category_id)].map(([id, rows]) => {
      return [id, { count: rows.length, typical: mean(rows.map((row) => Math.abs(row.amount))) }]
    }),
  )
  return view.charges
    .filter((row) => row.category !== null && row.amount <= -40)
    .map((row) => ({ row, amount: -row.amount, ...usual.get(row.category_id)! }))
    .filter(({ amount, typical, count }) => count >= 3 && amount / typical >= 2)
    .sort((one, other) => other.amount - one.amount)
    .slice(0, 2)
    .map(({ row, amount, typical }) => {
      const times = (amount / typical).toFixed(1)
      return {
        id: `large-${row.date}-${Math.round(amount)}`,
        tone: 'neg',
        title: 'Large charge',
        body: `${row.display}, ${formatAmountRounded(amount)}, ${times} times your typical ${row.category!.name} charge.`,
      }
    })
}

/** The recurring charges that are due within ten days. */
function renewals(view: MonthView): Alert[] {
  if (!view.isRunning) return []
  return outlook()
    .bills.filter(({ latest }) => mayBeSpending(latest))
    .map((charge) => ({ ...charge, due: nextAfter(charge.lastDate, charge) }))
    .map((charge) => ({ ...charge, wait: daysBetween(view.today, charge.due) }))
    .filter(({ wait }) => wait >= 0 && wait <= 10)
    .map(({ due, wait, ...charge }) => {
      const { key, cadence, chargeAmount } = charge
      const when = ['today', 'tomorrow'][wait] ?? `in ${wait} days`
      const amount = formatAmountRounded(chargeAmount)
      return {
        id: `renew-${key}`,
        tone: 'blue',
        title: `${cadence} renewal`,
        body: `${billName(charge)} at ${amount} is expected to renew ${when}, on ${shortDayLabel(due)}.`,
      }
    })
}
