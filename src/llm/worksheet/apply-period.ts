import { isDeepStrictEqual } from 'node:util'
import { monthsBetween } from '../../bridge/days.ts'
import { isOnlyTime } from '../../budget/query/measures.ts'
import { monthsOfPeriod, movedBy } from '../../budget/query/periods.ts'
import { dropMonthAmong } from '../../budget/query/row-choice.ts'
import {
  countsRows,
  isPlan,
  type Period,
  type Worksheet,
  withoutComparison,
} from '../../budget/query/worksheet.ts'
import type { PlanContext } from '../../payloads/plan-context.ts'
import type { EditedWorksheet } from './apply-edit.ts'
import { namesOrMonths, spendingBehind } from './apply-scope.ts'
import type { WorksheetEdit } from './edits.ts'
import { stillLeftOut } from './left-out.ts'
import { asWholeList, noRows, withoutExactAmount } from './whole-list.ts'

type PeriodEdit = Extract<WorksheetEdit, { op: 'period' }>
type CompareEdit = Extract<WorksheetEdit, { op: 'compare' }>

/** Another time for the same question. */
export function applyPeriod(
  last: Worksheet,
  { period, months }: PeriodEdit,
  plan: PlanContext,
): EditedWorksheet {
  const { scope, category, account } = last
  if (last.metric === 'recurring' && scope.kind === 'all' && !category && !account && !last.among) {
    return {
      clarify:
        'Repeating charges are listed as they stand today. Name one of them to see what was paid in that time.',
    }
  }
  const { among, ...rest } = dropMonthAmong(last.metric === 'recurring' ? spendingBehind(last, plan) : last)
  // Months without a gap are a period like any other.
  const isRun = !months || months.length === monthsOfPeriod(period).length
  if (among && !isRun) return namesOrMonths
  return { ...withPeriod(rest, period), among: isRun ? among : { kind: 'month', names: months } }
}

function withPeriod(last: Worksheet, period: Period): Worksheet {
  const isOwn = (other: Period) => isDeepStrictEqual(other, last.period)
  // "Without rent in May", asked of May, leaves out April's in April. A single month leaves out no others.
  const exclude = last.exclude?.map(({ period: time, ...each }) =>
    time && !isOwn(time) ? { ...each, period: time } : each,
  )
  const next = {
    ...withMovedComparison(last, period),
    period,
    exclude: stillLeftOut({ exclude }, (each) => period.kind !== 'month' || !isOnlyTime(each)),
  }
  // A single month is no list of months, and no average of them.
  if (next.groupBy !== 'month' || monthsOfPeriod(period).length !== 1) return next
  return { ...asWholeList(next), groupBy: 'none', sort: 'amount', sortAsc: undefined, limit: 8 }
}

/** The other side moves along, as from May and last May to April and last April. */
function withMovedComparison(last: Worksheet, period: Period): Worksheet {
  const { compare, compareWith, compareMonths } = last
  if (compare === 'none') return last
  const [from, to] = [last.period, period].map(monthsOfWhole)
  const isSide = [last.period, compareWith].some((side) => isDeepStrictEqual(side, period))
  if (isSide || compareMonths || from.length === 0 || from.length !== to.length)
    return withoutComparison(last)
  if (!compareWith) return last
  const [other] = monthsOfWhole(compareWith)
  if (other === undefined || other > from[0]) return withoutComparison(last)
  return { ...last, compareWith: movedBy(compareWith, monthsBetween(from[0], to[0])) }
}

function monthsOfWhole(period: Period): string[] {
  return period.kind === 'range' ? [] : monthsOfPeriod(period)
}

/** One month has no average month, and none that is the dearest. Nor has the amount of a single charge. */
export function overMonths(last: Worksheet): Worksheet {
  const worksheet = { ...(withoutExactAmount(last) ?? last), groupBy: last.groupBy }
  return monthsOfPeriod(worksheet.period).length === 1 ? { ...worksheet, period: { kind: 'all' } } : worksheet
}

/** Beside another time, or alone again. */
export function applyCompare(last: Worksheet, edit: CompareEdit, plan: PlanContext): EditedWorksheet {
  const { compare, compareWith, compareMonths } = edit
  if (compare === 'none') return withoutComparison(last)
  if (isPlan(last)) return noRows(last, 'compare it with')
  const isFigure = last.groupBy === 'month' || last.latest
  const next = isFigure ? ({ ...asWholeList(last), groupBy: 'none', sort: 'amount' } as const) : last
  const isPrevious = compare === 'previous'
  // "Is that normal?" behind a quarter: what a month of it came to is set against other months.
  const isOfMonths = !isPrevious && next.period.kind === 'months' && next.aggregate === 'total'
  if (isOfMonths && !countsRows(next) && next.groupBy === 'none')
    return { ...next, aggregate: 'average', groupBy: 'month', compare, compareWith: undefined }
  return {
    ...next,
    period: next.period.kind === 'all' ? comparablePeriod(compareWith, plan) : next.period,
    compare,
    compareWith: isPrevious ? compareWith : undefined,
    compareMonths: isPrevious ? compareMonths : undefined,
  }
}

/** A whole history is more than any other time: what is compared is the month on screen, or the time after a longer one. */
function comparablePeriod(other: Period | undefined, { screenMonth }: PlanContext): Period {
  return other?.kind === 'months'
    ? movedBy(other, monthsOfPeriod(other).length)
    : { kind: 'month', month: screenMonth }
}
