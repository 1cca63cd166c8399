/*
 * Holds every figure for a month's spending against one independent sum. `exportedSpend` adds the
 * month up from the exported table, `shownSpend` collects the same amount from each part of the
 * overview and the analysis, and `expectOneAnswer` demands that they all agree. The ledger has to
 * be filled and its categories settled before that last call, as the export is read once at its
 * start. Today is set within each test, because it decides where the running month ends.
 */
import { deepEqual, equal, notEqual } from 'node:assert/strict'
import { beforeEach, test } from 'node:test'
import { fillMadeUpLedger, madeUpToday } from '../../bench/made-up-ledger.ts'
import { addMonths, monthStart } from '../../src/bridge/days.ts'
import { sum } from '../../src/budget/figures/spending.ts'
import { categoryAverages } from '../../src/budget/figures/spending-series.ts'
import { updateCategory } from '../../src/budget/ledger/category-changes.ts'
import { flatCategories } from '../../src/budget/ledger/category-list.ts'
import { roundMoney } from '../../src/budget/money/money-format.ts'
import { setCurrentRegion } from '../../src/budget/money/regions.ts'
import { currentMonth, monthEndOrToday } from '../../src/budget/money/today.ts'
import { exportCsv } from '../../src/import/export.ts'
import { importSample } from '../../src/import/sample.ts'
import { splitCsv } from '../../src/import/table/split-csv.ts'
import { monthAnalysis } from '../../src/payloads/month-analysis.ts'
import { monthOverview } from '../../src/payloads/month-overview.ts'
import { idOf, storeRow } from '../budget/figures/stored-rows.ts'
import { emptyLedger, openFreshLedger } from '../budget/fresh-ledger.ts'

openFreshLedger()
beforeEach(emptyLedger)

/**
 * A month's spending, as a person would add it up who has the exported table before them and knows which categories are
 * no spending.
 */
function exportedSpend(foreignAccounts: readonly string[]): (month: string) => number {
  // The table is read once, and the function returned adds up any month from those rows. A change
  // to the ledger after this point is not seen.
  const [headers, ...lines] = splitCsv(exportCsv())
  const rows = lines.map((cells) =>
    Object.fromEntries(headers.map((header, index) => [header, cells[index]])),
  )
  const noSpending = new Set(
    flatCategories().flatMap(({ name, excludedFromSpend }) => (excludedFromSpend ? [name] : [])),
  )
  // Parts of a split stay in while their parent is dropped, or the same purchase would count
  // twice. Rows without a category are in no spending.
  const counted = rows.filter(
    (row) =>
      row.Hidden === 'No' &&
      !row.Split.startsWith('parent') &&
      row.Type !== 'income' &&
      row.Category !== '' &&
      !noSpending.has(row.Category) &&
      !foreignAccounts.includes(row.Account),
  )
  return (month) => {
    // Dates are compared as text, which works because they are written year first. A running month
    // stops at today.
    const ofMonth = counted.filter(
      ({ Date: day }) => day >= monthStart(month) && day <= monthEndOrToday(month),
    )
    // The group is part of the key, so that categories of the same name in two groups are netted
    // apart.
    const categories = Map.groupBy(ofMonth, (row) => `${row['Category Group']}/${row.Category}`)
    const nets = [...categories.values()].map((each) => sum(each.map(({ Amount }) => Number(Amount))))
    // Spending is negative in the table, hence the sign. A category that got back more than it
    // cost counts as 0 and does not lower the others: nets of -50 and 20 make 50, not 30.
    return roundMoney(sum(nets.map((net) => Math.max(0, -net))))
  }
}

/** A month's spending by every way in which a screen can show it. */
function shownSpend(month: string): Record<string, number> {
  const { summary, totals, groups, pace } = monthOverview(month)
  const { cashflow, history, comparison, flow } = monthAnalysis(month)
  const total = (amounts: number[]) => roundMoney(sum(amounts))
  // The month asked for is the last entry of each series. The dots must exist, so a month still to
  // come cannot be passed.
  return {
    summary: summary.totals.spent,
    totals: totals.spend,
    groups: total(groups.map(({ spent }) => spent)),
    dots: total(pace.dots!.thisMonth.days.at(-1)!),
    cashflow: cashflow.at(-1)!.spend,
    history: history.periods.at(-1)!.total,
    comparison: comparison.totalCurrent,
    curve: comparison.data.at(-1)!.current,
    flow: total(flow.links.flatMap(({ source, value }) => (source === 'income' ? value : []))),
    ...(month < currentMonth() && shownLater(month)),
  }
}

/** What is said of a finished month beside the one after it. */
function shownLater(month: string): Record<string, number> {
  // Seen from the following month, this one is the last but one in each series, and an average
  // over one month is simply its total.
  const next = addMonths(month, 1)
  const { cashflow, history, comparison } = monthAnalysis(next)
  return {
    cashflowBefore: cashflow.at(-2)!.spend,
    historyBefore: history.periods.at(-2)!.total,
    comparisonBefore: comparison.totalPrevious,
    averages: roundMoney(sum([...categoryAverages(1, next).values()].map(({ average }) => average))),
  }
}

function expectOneAnswer(months: readonly string[], foreignAccounts: readonly string[] = []) {
  const spendOf = exportedSpend(foreignAccounts)
  for (const month of months) {
    const shown = shownSpend(month)
    // Every way of showing the month is expected to give the same number, so a failure names the
    // ways that differ.
    deepEqual(shown, Object.fromEntries(Object.keys(shown).map((way) => [way, spendOf(month)])), month)
    // An empty month would agree with itself everywhere and prove nothing.
    notEqual(shown.summary, 0)
  }
  const { projection, comparison } = monthAnalysis(currentMonth())
  const recorded = projection.months.slice(0, 4)
  // The first four months of the projection are three that are over and the running one. It works
  // in whole amounts, so the exported sums are rounded too, and the running month is compared by
  // what is spent so far.
  deepEqual(
    recorded.map((month) => (month.kind === 'current' ? month.actualToDate : month.total)),
    recorded.map(({ key }) => Math.round(spendOf(key))),
  )
  const { day, amount } = monthOverview(currentMonth()).pace.lastMonthByNow!
  // The data begin with day 1 at index 0, so day 20 is found at 19.
  equal(comparison.data[day - 1].previous, amount)
}

test('every screen and the export say the same of a month of the sample', () => {
  process.env.ORVEL_TODAY = '2026-09-20'
  // Dollars have two decimals, yen none and Kuwaiti dinars three, so rounding is tried at each
  // precision.
  for (const region of ['US', 'JP', 'KW']) {
    emptyLedger()
    setCurrentRegion(region)
    importSample()
    expectOneAnswer(['2026-06', '2026-07', '2026-08', '2026-09'])
  }
})

test('they do so with everything that makes a ledger hard to add up', () => {
  process.env.ORVEL_TODAY = madeUpToday
  // Splits, transfers, refunds, hidden, pending and uncategorised rows, loan payments, and an account in kronor.
  fillMadeUpLedger(10_000)
  // A category that is excluded by choice has to vanish from the screens and from the exported sum
  // alike.
  updateCategory(idOf('Doctor'), { excludeFromBudget: true })
  for (const month of ['2026-04', '2026-05', '2026-06']) {
    // More comes back than the month's clothes cost, and in June the last groceries are still to come.
    storeRow({ date: `${month}-12`, category: 'Clothing', amount: 4000 })
    storeRow({ date: `${month}-30`, category: 'Groceries', amount: -33.33 })
  }
  expectOneAnswer(['2025-12', '2026-02', '2026-04', '2026-05', '2026-06'], ['Konto Stockholm'])
})
