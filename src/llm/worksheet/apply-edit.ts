import { hasGroups, type Worksheet } from '../../budget/query/worksheet.ts'
import type { PlanContext } from '../../payloads/plan-context.ts'
import { applyKind, applyMetric } from './apply-metric.ts'
import { applyAggregate, applyNext, applyPick, applySort } from './apply-order.ts'
import { applyCompare, applyPeriod } from './apply-period.ts'
import { applyGroup, applyMeasure, applyRows, applyThreshold } from './apply-rows.ts'
import { applyScope, insideShare, spendingBehind } from './apply-scope.ts'
import type { WorksheetEdit } from './edits.ts'
import { applyExclusions, stillLeftOut } from './left-out.ts'
import { noRows } from './whole-list.ts'

/** The next worksheet, or a question back where an edit makes no sense after the last answer. */
export type EditedWorksheet = Worksheet | { clarify: string }

/** Applies the edits of a follow-up one after the other. */
export function editWorksheet(
  worksheet: Worksheet,
  edits: readonly WorksheetEdit[],
  plan: PlanContext,
): EditedWorksheet {
  let edited = worksheet
  for (const edit of edits) {
    const next = applyEdit(edited, edit, plan)
    if ('clarify' in next) return next
    edited = next
  }
  // A yearly rate is that of a repeating charge.
  const { yearly, ...rest } = edited
  return yearly && edited.metric !== 'recurring' ? rest : edited
}

/** The last worksheet with one change. */
export function applyEdit(worksheet: Worksheet, edit: WorksheetEdit, plan: PlanContext): EditedWorksheet {
  if (edit.op === 'explain') return worksheet
  const refusal = worksheet.metric === 'balance' ? balanceRefusal(edit) : null
  if (refusal !== null) return { clarify: refusal }
  // The old one told how a word of the last question was read.
  const { reading, ...last } = changedWorksheet(worksheet, edit, plan)
  const edited = applyTo(last, edit.op, edit, plan)
  if ('clarify' in edited) return edited
  const { asRate, metric, groupBy, aggregate, asCount } = edited
  const isRate = asRate && metric === 'net' && groupBy === 'none' && aggregate === 'total' && !asCount
  const isOldReading = edited.reading === reading
  // What came in and what went out have no sum and no average together.
  const isMixed = metric === 'any' && !asCount && (hasGroups(edited) || aggregate === 'average')
  return withoutEmptyFields({
    ...edited,
    ...(isMixed && { metric: 'spend' as const }),
    ...(!isRate && { asRate: undefined }),
    ...(isOldReading && { reading: undefined }),
  })
}

/** The one that an edit works on: what more is asked of one repeating charge, or of a share, is asked of its rows. */
function changedWorksheet(last: Worksheet, edit: WorksheetEdit, plan: PlanContext): Worksheet {
  const isOfRows = edit.op === 'measure' ? edit.metric === 'count' : opsOnRows.has(edit.op)
  if (!isOfRows) return last
  const isOneCharge = last.metric === 'recurring' && last.scope.kind === 'merchant'
  return isOneCharge ? spendingBehind(last, plan) : insideShare(last)
}

const opsOnRows: ReadonlySet<Op> = new Set([
  ...(['aggregate', 'next', 'sort', 'pick', 'compare', 'threshold', 'group', 'rows'] as const),
])

type Op = WorksheetEdit['op']
type EditOf = { [Each in Op]: Extract<WorksheetEdit, { op: Each }> }
type Operations = {
  [Each in Op]: (worksheet: Worksheet, edit: EditOf[Each], plan: PlanContext) => EditedWorksheet
}

function applyTo<Each extends Op>(
  worksheet: Worksheet,
  op: Each,
  edit: EditOf[Each],
  plan: PlanContext,
): EditedWorksheet {
  const operation: Operations[Each] = operations[op]
  return operation(worksheet, edit, plan)
}

const operations: Operations = {
  period: applyPeriod,
  measure: applyMeasure,
  aggregate: applyAggregate,
  next: applyNext,
  sort: applySort,
  pick: applyPick,
  delta: (_, { query }) => query,
  metric: applyMetric,
  exclude: applyExclude,
  include: (worksheet, { label }) => {
    return { ...worksheet, exclude: stillLeftOut(worksheet, (each) => each.label !== label) }
  },
  scope: applyScope,
  compare: applyCompare,
  threshold: applyThreshold,
  group: applyGroup,
  rows: applyRows,
  kind: applyKind,
  explain: (worksheet) => worksheet,
}

function withoutEmptyFields(worksheet: Worksheet): Worksheet {
  return Object.fromEntries(Object.entries(worksheet).filter(([, value]) => value !== undefined)) as Worksheet
}

const noHistory = "Orvel keeps no history of balances: a balance is today's figure per account, so there is"

/** Balances are those of today, one for each account. */
function balanceRefusal(edit: WorksheetEdit): string | null {
  if (edit.op === 'period') {
    return `${noHistory} none for another month. Ask for spending, money in or money out in that month instead.`
  }
  if (edit.op === 'compare' && edit.compare !== 'none') {
    return `${noHistory} nothing to compare it with. Ask for spending, money in or money out across months instead.`
  }
  if (edit.op === 'group' && edit.groupBy !== 'account') {
    return 'Balances are per account: that is the only way they break down. Ask for spending or money in by category, merchant or month instead.'
  }
  return null
}

function applyExclude(last: Worksheet, { things }: EditOf['exclude'], plan: PlanContext): EditedWorksheet {
  const found = applyExclusions(last, things, plan)
  if ('clarify' in found) return found
  const isOfAccount = found.worksheet.exclude?.every(({ account, accountKind }) => account || accountKind)
  return last.metric === 'balance' && !isOfAccount ? noRows(last, 'leave out of it') : found.worksheet
}
