import { mean } from '../figures/averages.ts'
import { roundMoney } from '../money/money-format.ts'
import { addUpAll, chooseRows } from './measures.ts'
import {
  averageLabel,
  comparedLabel,
  earlierMonths,
  otherPeriod,
  outsideLedgerNote,
  periodRange,
} from './periods.ts'
import type { QueryResult } from './query-records.ts'
import { dropMonthAmong, rowFilter } from './row-choice.ts'
import type { Period, Worksheet } from './worksheet.ts'

/** The figure that a worksheet is compared with, or the sentence that says why there is none. */
export function comparedSide(worksheet: Worksheet): { against?: QueryResult['against']; note?: string } {
  const times = comparedTimes(worksheet)
  if (times === null) return {}
  if (typeof times === 'string') return { note: times }

  const { compareMonths = [] } = worksheet
  const elsewhen = dropMonthAmong(worksheet)
  const keep = rowFilter(elsewhen)
  // Its rows are added up month by month, as those of the figure itself.
  const figures = times.periods.map((period) => {
    const months = chooseRows(elsewhen, periodRange(period), keep)
    const isMeant = (month: string) => compareMonths.length === 0 || compareMonths.includes(month)
    const { amount } = addUpAll(
      worksheet,
      months.filter(({ month }) => isMeant(month)),
    )
    return amount
  })
  return { against: { label: times.label, total: meanOf(figures) } }
}

export function meanOf(figures: readonly number[]): number {
  return roundMoney(mean(figures))
}

export type ComparedTimes = { label: string; periods: Period[] }

/**
 * The time that a worksheet is compared with, or the months whose mean it is. A sentence where the ledger has none of it,
 * null where no comparison is asked for.
 */
export function comparedTimes(worksheet: Worksheet): ComparedTimes | string | null {
  const { compare, period } = worksheet
  if (compare === 'average') {
    // A year or a week is always more or less than a month. What one purchase or one month comes to is not.
    if (period.kind !== 'month' && worksheet.aggregate === 'total') {
      return `Your average is that of a month, and ${periodRange(period).label} is not one, so I do not set them against each other.`
    }
    const months = earlierMonths(period)
    if (months.length === 0) return 'There is no earlier month in the ledger to average against.'
    return { label: averageLabel(months), periods: months.map((month) => ({ kind: 'month', month })) }
  }
  const other = otherPeriod(worksheet)
  if (!other) return null
  const label = comparedLabel(worksheet, periodRange(other).label)
  return outsideLedgerNote(other) ?? { label, periods: [other] }
}
