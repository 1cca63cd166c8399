import { type CategoryRecord, flatCategories } from '../ledger/category-list.ts'
import { inLedgerTransaction } from '../ledger/ledger-file.ts'
import { currencyDecimals } from '../money/money-style.ts'
import {
  budgetLines,
  budgetOfMonth,
  copyLines,
  createBudget,
  isPlanForSpending,
  setPlanned,
} from './plan-lines.ts'
import type { CategoryAverage } from './spending-series.ts'

/** The methods by which an income can be spread over the categories. */
export const budgetTemplates = [
  {
    id: '50_30_20',
    name: '50/30/20',
    description: 'Half of the income for needs, three tenths for wants, a fifth for saving and debt.',
  },
  {
    id: 'zero_based',
    name: 'Zero-based',
    description: 'The whole income is given to categories, and what they leave is carried forward.',
  },
  {
    id: 'envelope',
    name: 'Envelope',
    description: 'Every category has a fixed amount, and nothing is carried to the next month.',
  },
  {
    id: 'pay_yourself_first',
    name: 'Pay yourself first',
    description: 'Saving and debt take three tenths of the income, and the categories share the rest.',
  },
] as const

type Bucket = 'needs' | 'wants' | 'goals'

const goalGroups = new Set(['Investments', 'Debt Payments'])

const needs = new Set([
  ...['Groceries', 'Rent/Mortgage', 'Home Maintenance', 'Other Housing', 'Gas & Electric', 'Water'],
  ...['Internet & Cable', 'Phone', 'Trash & Recycling', 'Insurance', 'Other Bills', 'Gas & Fuel'],
  ...['Public Transit', 'Parking', 'Other Transportation', 'Doctor', 'Pharmacy', 'Dental', 'Vision'],
  ...['Other Healthcare', 'Childcare', 'Professional Services', 'Other Services', 'Bank Fees'],
  ...['Taxes & Government', 'Other Fees', 'Tuition', 'Other Education'],
])

/** What a method takes a category for. */
export function budgetBucket(name: string, groupName: string | null): Bucket {
  if (groupName !== null && goalGroups.has(groupName)) return 'goals'
  return needs.has(name) ? 'needs' : 'wants'
}

type AppliedTemplate = {
  written: number
  /** Lines that already had an amount. */
  skipped: number
}

/** Spreads an income over the categories by a method. What is already planned stays. */
export function applyTemplate(month: string, method: string, income: number): AppliedTemplate {
  const unit = 10 ** currencyDecimals()
  const shares = splitIncome(method, Math.round(income * unit), leavesByBucket()).flatMap(spreadEvenly)
  return inLedgerTransaction(() => {
    const lines = budgetLines(createBudget(month, income).id)
    const planned = new Set(lines.filter((line) => line.planned_amount > 0).map((line) => line.category_id))
    const open = shares.filter(({ categoryId }) => !planned.has(categoryId))
    for (const { categoryId, units } of open) {
      setPlanned(month, categoryId, {
        plannedAmount: units / unit,
        rolloverEnabled: method === 'zero_based',
        alertThreshold: method === 'envelope' ? 90 : 80,
      })
    }
    return { written: open.length, skipped: shares.length - open.length }
  })
}

/** The ids of the categories that can take a share, in the order of the categories. */
function leavesByBucket(): Record<Bucket, number[]> {
  const leaves = flatCategories().filter(({ parentId }) => parentId !== null)
  const isOpen = (leaf: CategoryRecord) => !leaf.isArchived && !leaf.excludedFromSpend
  const buckets: Record<Bucket, number[]> = { needs: [], wants: [], goals: [] }
  for (const leaf of leaves.filter(isOpen)) buckets[budgetBucket(leaf.name, leaf.parentName)].push(leaf.id)
  // Paying off a debt is no spending, and a goal all the same.
  for (const leaf of leaves) {
    if (!isOpen(leaf) && budgetBucket(leaf.name, leaf.parentName) === 'goals') buckets.goals.push(leaf.id)
  }
  return buckets
}

type Portion = { units: number; categoryIds: number[] }

/** What each bucket gets, in the currency's smallest units. */
function splitIncome(
  method: string,
  income: number,
  { needs, wants, goals }: Record<Bucket, number[]>,
): Portion[] {
  // Tenths of a whole number: 0.3 itself would turn some halves into a little less.
  const tenths = (count: number) => Math.round((income * count) / 10)
  const everyday = [...needs, ...wants]
  switch (method) {
    case '50_30_20':
      return [
        { units: tenths(5), categoryIds: needs },
        { units: tenths(3), categoryIds: wants },
        { units: income - tenths(5) - tenths(3), categoryIds: goals },
      ]
    case 'pay_yourself_first':
      return [
        { units: tenths(3), categoryIds: goals },
        { units: tenths(7), categoryIds: everyday },
      ]
    default:
      return [{ units: income, categoryIds: everyday }]
  }
}

/** Equal shares; the first categories take the units that are left over. */
function spreadEvenly({ units, categoryIds }: Portion): { categoryId: number; units: number }[] {
  if (units <= 0) return []
  const share = Math.floor(units / categoryIds.length)
  const leftOver = units % categoryIds.length
  return categoryIds.map((categoryId, index) => ({
    categoryId,
    units: share + (index < leftOver ? 1 : 0),
  }))
}

/**
 * Plans in one month what is planned in another, and gives the number of lines. Of a line that is already there only
 * the planned amount changes.
 */
export function copyBudget(sourceMonth: string, targetMonth: string): number {
  const source = budgetOfMonth(sourceMonth)
  if (!source) return 0
  return inLedgerTransaction(() => copyLines(source.id, createBudget(targetMonth, source.total_income).id))
}

/** Plans for each category what it took on average, and gives the number of lines. Averages below 1 are left out. */
export function seedFromHistory(month: string, averages: ReadonlyMap<number, CategoryAverage>): number {
  const usual = [...averages].filter(([id, { average }]) => isPlanForSpending(id) && average >= 1)
  inLedgerTransaction(() => {
    for (const [id, { average }] of usual) {
      setPlanned(month, id, { plannedAmount: average })
    }
  })
  return usual.length
}
