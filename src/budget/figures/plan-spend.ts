import { excludedCategoryIds } from '../ledger/category-list.ts'
import { ledgerDb } from '../ledger/ledger-file.ts'
import type { AnalysisRow } from '../ledger/transaction-row.ts'
import { monthEndOrToday, monthStart } from '../money/days.ts'
import { spendRowCondition, withoutOtherCurrencyAccounts } from './counted-rows.ts'
import type { PlanSpend } from './plan-lines.ts'
import { categoryOf, spendByGroup } from './spending.ts'

/**
 * Reads the spend of one month after another. The sums are those of `monthSpend`, added up in the same order; but the
 * carry asks for every month that was ever planned, and two columns of the rows take half the time of all.
 */
export function planSpendReader(parentIds: ReadonlyMap<string, string | null>): (month: string) => PlanSpend {
  const excluded = excludedCategoryIds('spend')
  const { condition, accounts } = withoutOtherCurrencyAccounts(spendRowCondition)
  const spendRows = ledgerDb().prepare(
    `SELECT CAST(category_id AS TEXT) AS category_id, amount FROM transactions
     WHERE ${condition} AND date >= ? AND date <= ? ORDER BY date, id`,
  )
  return (month) => {
    const rows = spendRows.all(...accounts, monthStart(month), monthEndOrToday(month)) as AnalysisRow[]
    const byCategory = spendByGroup(rows, categoryOf, excluded)
    const byParent = new Map<string, number>()
    for (const [category, spend] of byCategory) {
      const group = parentIds.get(category) ?? category
      byParent.set(group, (byParent.get(group) ?? 0) + spend)
    }
    return { byCategory, byParent }
  }
}
