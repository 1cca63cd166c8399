import {
  isExtreme,
  isPlan,
  isState,
  type Worksheet,
  withoutComparison,
} from '../../budget/query/worksheet.ts'
import type { PlanContext } from '../../payloads/plan-context.ts'
import type { EditedWorksheet } from './apply-edit.ts'
import { asRows, isPartOfList } from './apply-order.ts'
import { overMonths } from './apply-period.ts'
import { spendingBehind } from './apply-scope.ts'
import type { WorksheetEdit } from './edits.ts'
import { asWholeList, noRows, stateWords } from './whole-list.ts'

type RowsEdit<Op extends WorksheetEdit['op']> = Extract<WorksheetEdit, { op: Op }>

/** Counts the rows, or adds up their money. */
export function applyMeasure(last: Worksheet, { metric }: RowsEdit<'measure'>): EditedWorksheet {
  if (isState(last)) {
    // The answer begins with the number of repeating charges.
    return metric === 'money' || last.metric === 'recurring'
      ? last
      : {
          clarify: `That answer is ${stateWords(last)}, which has no transactions of its own to count. Ask how many transactions there were in a month, a category or at a merchant.`,
        }
  }
  if (metric === 'count') {
    const inPlainOrder = { share: undefined, sort: 'amount', sortAsc: undefined } as const
    const whole = { ...asWholeList(last), ...inPlainOrder, groupBy: 'none' } as const
    const isSpending = (last.metric === 'spend' || last.metric === 'count') && !last.rows
    return isSpending ? { ...whole, metric: 'count' } : { ...whole, asCount: true }
  }
  // "How much was it?" asks for the row that was told, "how much are those?" for their sum.
  if (last.metric !== 'count' && !last.asCount) return last
  return { ...last, asCount: undefined, ...(last.metric === 'count' && { metric: 'spend' }) }
}

const noBounds = {
  minAmount: undefined,
  maxAmount: undefined,
  minInclusive: undefined,
  maxInclusive: undefined,
}

/** Only rows of some size. */
export function applyThreshold(last: Worksheet, edit: RowsEdit<'threshold'>): EditedWorksheet {
  const { bound, amount, inclusive, replace } = edit
  const isInclusive = inclusive ? (true as const) : undefined
  const limits =
    bound === 'min'
      ? { minAmount: amount, minInclusive: isInclusive }
      : { maxAmount: amount, maxInclusive: isInclusive }
  // "And under $20?" behind what was over $100: no row is both.
  const isBetween =
    bound === 'min' ? amount <= (last.maxAmount ?? amount) : amount >= (last.minAmount ?? amount)
  const bounded = {
    ...last,
    ...((replace || !isBetween) && noBounds),
    ...limits,
    // Of the rows that are left, those shown are the first again.
    ...(last.pick && { pick: { ...last.pick, start: 0 } }),
  }
  const isList = last.groupBy === 'transaction' && last.aggregate === 'total' && !last.ranked
  if (isState(last) || last.metric === 'count' || last.asCount || (isList && last.metric !== 'net'))
    return bounded
  // A bound is on single rows: a group would miss those below it, and a difference has none of its own.
  return { ...asRows(bounded), limit: 100_000, ...(last.metric === 'net' && { metric: 'any' }) }
}

/** Puts the rows together under names or months. */
export function applyGroup(last: Worksheet, { groupBy }: RowsEdit<'group'>): EditedWorksheet {
  if (last.metric === 'balance') return last
  if (last.metric === 'recurring') return noRows(last, 'group it by')
  const grouped = {
    ...asWholeList(last),
    ...{ groupBy, share: undefined, framing: undefined, limit: Math.max(last.limit, 8), sortAsc: undefined },
    sort: groupBy === 'month' ? 'name' : 'amount',
  } as const
  return groupBy === 'month' ? overMonths(withoutComparison(grouped)) : grouped
}

/** The rows behind a figure; an answer that told some of them tells them again. */
export function applyRows(last: Worksheet, _: RowsEdit<'rows'>, plan: PlanContext): EditedWorksheet {
  const isList = last.groupBy === 'transaction'
  const isTold = last.latest || (isList && (isPartOfList(last) || isExtreme(last)))
  if (isTold || (isState(last) && !isPlan(last))) return last
  return { ...withoutComparison(asRows(spendingBehind(last, plan))), limit: 100_000 }
}
