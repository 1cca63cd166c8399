/*
 * Works out which changes can be offered for an answer, grouped by the chip they belong to, and
 * finds the one the window sends back. A table maps a chip's key to a function that proposes steps
 * from the worksheet, the plan and a few test queries. The proposals of all those functions then
 * pass one common filter, so a function may propose a step that would change nothing. The
 * functions share a cache of grouped rows that lives for one call and fills as they ask, so the
 * same grouping is queried once.
 */
import { isDeepStrictEqual } from 'node:util'
import { formatMonthLabel } from '../../budget/money/day-labels.ts'
import { comparedTimes } from '../../budget/query/compared-side.ts'
import { monthsOfPeriod } from '../../budget/query/periods.ts'
import type { ResultRow, RunQuery } from '../../budget/query/query-records.ts'
import {
  countsRows,
  type Grouping,
  hasGroups,
  isState,
  isTimeless,
  type Worksheet,
  withAllRows,
  withoutComparison,
} from '../../budget/query/worksheet.ts'
import { changedFields } from '../../budget/query/worksheet-fields.ts'
import type { PlanContext } from '../../payloads/plan-context.ts'
import { answeredRows } from './answered-rows.ts'
import { applyEdit } from './apply-edit.ts'
import type { WorksheetEdit } from './edits.ts'
import { checkWorksheet } from './run-worksheet.ts'
import { asOneFigure } from './whole-list.ts'
import { accountOf } from './with-thing.ts'

/**
 * Used twice: as the row limit of the test queries, whatever they group by, and as the cut for the
 * accounts offered.
 */
const mostAccounts = 6

/** A change of an answer, to be picked from a list; `ask` is how a person would have typed it. */
type NextStep = { label: string; ask: string; edit: WorksheetEdit }

type Controls = { key: string; options: NextStep[] }[]

/** What can be changed about an answer, by the chip that it belongs to. Only changes that come to something. */
export function suggestNextSteps(worksheet: Worksheet, plan: PlanContext, runQuery: RunQuery): Controls {
  // A step survives when its edit applies without a question back, the edited worksheet passes its
  // check, and at least one field differs from the present one.
  const isNews = ({ edit }: NextStep) => {
    const edited = applyEdit(worksheet, edit, plan)
    return (
      !('clarify' in edited) && checkWorksheet(edited) === null && changedFields(worksheet, edited).length > 0
    )
  }
  const answer = { worksheet, plan, runQuery, groups: groupsOf(worksheet, plan, runQuery) }
  // Entries come out in the order in which the table below is written, and that is the order of
  // the controls. A key whose steps are all filtered out gets no control.
  return Object.entries(stepsOf).flatMap(([key, steps]) => {
    const options = steps(answer).filter(isNews)
    return options.length > 0 ? [{ key, options }] : []
  })
}

/** The edit that the window sent, when it is one of those offered below the answer; null for any other. */
export function offeredEdit(
  sent: unknown,
  worksheet: Worksheet,
  plan: PlanContext,
  runQuery: RunQuery,
): WorksheetEdit | null {
  // The list is worked out anew and not remembered, so the worksheet and the plan must be those
  // that the answer was offered with.
  const steps = suggestNextSteps(worksheet, plan, runQuery).flatMap(({ options }) => options)
  // The comparison covers the whole structure: an extra property or a number sent as a string
  // fails it. What is returned is the edit built here, not the object that was sent.
  return steps.find(({ edit }) => isDeepStrictEqual(edit, sent))?.edit ?? null
}

type Answered = {
  worksheet: Worksheet
  plan: PlanContext
  runQuery: RunQuery
  /** What its rows lie under. */
  groups: (groupBy: Grouping) => readonly ResultRow[]
}

const stepsOf: Record<string, (answer: Answered) => NextStep[]> = {
  measure: measures,
  period: periods,
  scope: scopes,
  grouping: groupings,
  compare: comparisons,
  exclusions: ({ worksheet }) =>
    (worksheet.exclude ?? []).map(({ label }) => {
      return { label: `put ${label} back`, ask: `Put ${label} back`, edit: { op: 'include', label } }
    }),
}

/**
 * Looks at the newest month of the answer first: going through a long history takes as long as the answer itself, and
 * nearly always that month shows already that there is more than one of something.
 */
function groupsOf(worksheet: Worksheet, { months }: PlanContext, runQuery: RunQuery): Answered['groups'] {
  // The later spreads override the earlier ones. Sorting by amount, not ascending, matters to the
  // scopes, which take the first category as the largest.
  const whole: Worksheet = {
    ...withAllRows(withoutComparison(worksheet)),
    ...{ latest: undefined, share: undefined, asRate: undefined, sort: 'amount', sortAsc: undefined },
    limit: mostAccounts,
  }
  const { period } = worksheet
  const own = period.kind === 'all' ? months : monthsOfPeriod(period)
  // The plan lists its months newest first, so the first match is the newest. With no month in
  // common this is undefined, and the whole period is queried at once.
  const newest = months.find((month) => own.includes(month))
  const known = new Map<Grouping, readonly ResultRow[]>()
  const rowsIn = (period: Worksheet['period'], groupBy: Grouping) =>
    answeredRows({ ...whole, period, groupBy }, runQuery)
  // The rows may come from the newest month alone. Callers can rely on there being more than one,
  // but not on the list or its counts covering the whole period.
  return (groupBy) => {
    // Each row has a merchant: without one there is nothing to look for under other groups.
    const found = known.get('merchant')?.length === 0 ? [] : known.get(groupBy)
    if (found) return found
    // A period of a single month skips this look, as it would be the same query twice.
    const recent = newest && own.length > 1 ? rowsIn({ kind: 'month', month: newest }, groupBy) : []
    // One row or none in the newest month proves nothing about the rest, so only then is the whole
    // period read.
    const rows = recent.length > 1 ? recent : rowsIn(period, groupBy)
    known.set(groupBy, rows)
    return rows
  }
}

function measures({ worksheet, groups }: Answered): NextStep[] {
  const { metric, aggregate, rank = 1, period, newMerchants } = worksheet
  if (isState(worksheet) || metric === 'net' || newMerchants) return []
  // Adds up the rows behind the merchants: a single merchant with three rows gives 3, which is
  // enough for an average or a biggest.
  const rows = groups('merchant').reduce((sum, { count }) => sum + count, 0)
  // The rank counts too: behind the second biggest, "the biggest" is still a different answer and
  // stays on offer.
  const isOne = (which: Worksheet['aggregate']) => aggregate === which && rank === 1
  const isCount = countsRows(worksheet)
  const steps: (NextStep | false)[] = [
    !isCount && { label: 'the count', ask: 'How many?', edit: { op: 'measure', metric: 'count' } },
    (isCount || aggregate !== 'total') && {
      label: 'the total',
      ask: 'The total?',
      edit: { op: 'aggregate', aggregate: 'total' },
    },
    aggregate !== 'average' &&
      (period.kind === 'month'
        ? {
            label: 'the average',
            ask: 'The average?',
            edit: { op: 'aggregate', aggregate: 'average', grain: 'transaction' },
          }
        : {
            label: 'the average month',
            ask: 'On average per month?',
            edit: { op: 'aggregate', aggregate: 'average', grain: 'month' },
          }),
    !isOne('max') && {
      label: 'the biggest',
      ask: 'The biggest?',
      edit: { op: 'aggregate', aggregate: 'max' },
    },
    !isOne('min') && {
      label: 'the smallest',
      ask: 'The smallest?',
      edit: { op: 'aggregate', aggregate: 'min' },
    },
  ]
  // Of a single row the total, the average, the biggest and the smallest are all the same figure.
  return rows > 1 ? steps.filter((step) => step !== false) : []
}

const mostMonths = 6

/** The figure behind an answer: whether it is there shows sooner without a list to write. */
function plainest(worksheet: Worksheet): Worksheet {
  if (isState(worksheet) || worksheet.newMerchants) return worksheet
  return asOneFigure(worksheet)
}

function periods({ worksheet, plan, runQuery }: Answered): NextStep[] {
  const { period } = worksheet
  const { months } = plan
  if (isTimeless(worksheet) || months.length < 2) return []
  // Without a single month the index is -1, and the maximum turns -4 into 0, the newest month.
  const own = period.kind === 'month' ? period.month : ''
  // The newest ones, or those around a month that lies further back.
  const first = Math.max(0, months.indexOf(own) - mostMonths / 2)
  // One more than needed is taken, since the own month drops out. At index 10 the slice covers 7
  // to 13 and leaves three newer and three older months; at index 1 it covers 0 to 6.
  const near = months.slice(first, first + mostMonths + 1).filter((month) => month !== own)
  const steps = near.slice(0, mostMonths).map((month): NextStep => {
    const label = formatMonthLabel(month)
    return { label, ask: `And in ${label}?`, edit: { op: 'period', period: { kind: 'month', month } } }
  })
  const holdsRows = ({ edit }: NextStep) => {
    const edited = applyEdit(worksheet, edit, plan)
    const answer = 'clarify' in edited ? null : runQuery(plainest(edited))
    // An edit that needs a question back has no answer here: it passes the first test and fails
    // the second, so its month is dropped.
    return answer?.error === undefined && answer?.result.empty === false
  }
  // Oldest and newest month; both exist because fewer than two months returned early.
  const [from, to] = [months.at(-1)!, months[0]]
  const [since, until] = [from, to].map((month) => formatMonthLabel(month))
  const whole: NextStep = {
    label: `${since} to ${until}`,
    ask: `And from ${since} to ${until}?`,
    edit: { op: 'period', period: { kind: 'months', from, to } },
  }
  const isWholeNews = period.kind !== 'all' && !isState(worksheet) && !worksheet.newMerchants
  return [...steps.filter(holdsRows), ...(isWholeNews ? [whole] : [])]
}

function scopes({ worksheet, plan, groups }: Answered): NextStep[] {
  const { scope, category, among, metric, groupBy, newMerchants } = worksheet
  if (isState(worksheet) || newMerchants || plan.accounts.length === 0) return []
  const isWhole = scope.kind === 'all' && !category && !among
  const accounts = accountOf(worksheet) === undefined && plan.accounts.length > 1 ? groups('account') : []
  // A second category is required, so that leaving out the largest still leaves something to tell.
  const [largest, next] = isWhole && metric === 'spend' && groupBy !== 'transaction' ? groups('category') : []
  return [
    ...(accounts.length > 1 ? accounts : []).slice(0, mostAccounts).map(({ label }): NextStep => {
      return { label: `on ${label}`, ask: `And on ${label}?`, edit: { op: 'scope', account: label } }
    }),
    ...(next ? [withoutIt(largest.label)] : []),
  ]
}

function withoutIt(thing: string): NextStep {
  return { label: `without ${thing}`, ask: `Without ${thing}?`, edit: { op: 'exclude', things: [{ thing }] } }
}

const showThem: NextStep = { label: 'the rows', ask: 'Show them', edit: { op: 'rows' } }

function groupings({ worksheet, plan, groups }: Answered): NextStep[] {
  // Asking for merchants first lets an empty result settle the other groupings without further
  // queries.
  if (isState(worksheet) || worksheet.newMerchants || groups('merchant').length === 0) return []
  const names = (['category', 'merchant', 'account'] as const).filter(
    (groupBy) => (groupBy !== 'account' || plan.accounts.length > 1) && groups(groupBy).length > 1,
  )
  // Months are not tested by a query: it is enough that the plan has more than one.
  const dimensions = [...names, ...(plan.months.length > 1 ? (['month'] as const) : [])]
  const isList = worksheet.groupBy === 'transaction' && worksheet.aggregate === 'total'
  return [
    ...dimensions
      .filter((groupBy) => groupBy !== worksheet.groupBy)
      .map((groupBy): NextStep => {
        return { label: `by ${groupBy}`, ask: `By ${groupBy}`, edit: { op: 'group', groupBy } }
      }),
    ...(isList ? [] : [showThem]),
  ]
}

function comparisons({ worksheet }: Answered): NextStep[] {
  const { compare, aggregate, groupBy, share, latest, asRate, newMerchants } = worksheet
  if (isState(worksheet) || aggregate !== 'total' || share || latest || asRate || newMerchants) return []
  // Tries the comparison on a worksheet freed of its present one. A missing result becomes an
  // empty string, so it is refused along with any string; only other values count as times to
  // compare with.
  const canCompare = (how: 'previous' | 'average') =>
    compare !== how &&
    !(hasGroups(worksheet) || groupBy === 'transaction') &&
    typeof (comparedTimes({ ...withoutComparison(worksheet), compare: how }) ?? '') !== 'string'
  const { period } = worksheet
  const before = period.kind === 'month' ? 'month' : 'time'
  const steps: (NextStep | false)[] = [
    canCompare('previous') && {
      label: `with the ${before} before`,
      ask: `Compared with the ${before} before?`,
      edit: { op: 'compare', compare: 'previous' },
    },
    period.kind === 'month' &&
      canCompare('average') && {
        label: 'with the average month',
        ask: 'Compared with the average month?',
        edit: { op: 'compare', compare: 'average' },
      },
    compare !== 'none' && {
      label: 'on its own',
      ask: 'On its own?',
      edit: { op: 'compare', compare: 'none' },
    },
  ]
  return steps.filter((step) => step !== false)
}
