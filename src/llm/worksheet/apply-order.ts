import {
  endOfList,
  type Grouping,
  hasGroups,
  isExtreme,
  isPlan,
  isState,
  type Pick,
  type Worksheet,
  withoutComparison,
} from '../../budget/query/worksheet.ts'
import type { EditedWorksheet } from './apply-edit.ts'
import { overMonths } from './apply-period.ts'
import type { Position, WorksheetEdit } from './edits.ts'
import { asWholeList, noRows } from './whole-list.ts'

type OrderEdit<Op extends WorksheetEdit['op']> = Extract<WorksheetEdit, { op: Op }>

/** Ranks, averages or adds up. */
export function applyAggregate(worksheet: Worksheet, edit: OrderEdit<'aggregate'>): EditedWorksheet {
  const { aggregate, rank = 1 } = edit
  if (isState(worksheet)) return aggregateOfState(worksheet, edit)
  const whole = { ...asWholeList(worksheet), share: undefined }
  const ofMoney = { ...whole, ...moneyMetric(whole), asCount: undefined }
  if (aggregate === 'total') {
    // "Add them up" means the rows that were shown.
    if (isPartOfList(worksheet)) return worksheet
    return { ...ofMoney, groupBy: 'none', sort: 'amount', sortAsc: undefined, limit: 8 }
  }
  // The biggest of the last five purchases is not the biggest ever.
  if (isSlice(worksheet) && worksheet.period.kind === 'all') return { clarify: partOfList }
  // Nor is the average of the five biggest that of all.
  const isOfLargest = worksheet.ranked && worksheet.limit > 1 && worksheet.groupBy === 'transaction'
  if (isOfLargest && aggregate === 'average') return { clarify: partOfList }
  const groupBy =
    aggregate === 'average'
      ? edit.grain === 'month'
        ? 'month'
        : 'transaction'
      : (edit.groupBy ?? (worksheet.groupBy === 'none' ? 'transaction' : worksheet.groupBy))
  // Months and shops can have the most visits; a single row counts as one.
  const measured = groupBy === 'transaction' ? ofMoney : whole
  const next = { ...withoutComparison(measured), aggregate, groupBy, ...(rank > 1 && { rank }) }
  return groupBy === 'month' ? overMonths(next) : next
}

/** Balances, plans and repeating charges are lists that have no rows to rank or to average. */
function aggregateOfState(worksheet: Worksheet, edit: OrderEdit<'aggregate'>): EditedWorksheet {
  const { aggregate, rank = 1, groupBy } = edit
  const whole = { ...worksheet, pick: undefined, ranked: undefined }
  if (aggregate === 'total') return whole
  if (aggregate === 'average' || (groupBy && groupBy !== groupsOfState(worksheet))) {
    return noRows(worksheet, 'average or rank in it')
  }
  return { ...whole, ...endOfList(aggregate === 'min' ? 'smallest' : 'largest', rank) }
}

function groupsOfState(worksheet: Worksheet): Grouping {
  if (worksheet.metric === 'balance') return 'account'
  return isPlan(worksheet) ? 'category' : 'merchant'
}

/** A count has no biggest; what it counted does. */
function moneyMetric({ metric }: Worksheet): Partial<Worksheet> {
  return metric === 'count' ? { metric: 'spend' } : {}
}

/** The row, or the group, after the one that was told. */
export function applyNext(worksheet: Worksheet): EditedWorksheet {
  // Before the last purchase came another one, and not what was brought back since.
  if (!isState(worksheet) && (isExtreme(worksheet) || worksheet.latest))
    return { ...worksheet, rank: (worksheet.rank ?? 1) + 1 }
  const shown = shownSlice(worksheet)
  if (!shown) {
    return {
      clarify:
        'My last answer was not a ranking, so there is no next one. Ask for the biggest first, for example "the biggest one".',
    }
  }
  return { ...withoutComparison(asWholeList(worksheet)), pick: after(shown, 1) }
}

/** Which rows of the list are shown, from where the last answer stopped. */
export function applyPick(worksheet: Worksheet, { position }: OrderEdit<'pick'>): EditedWorksheet {
  const shown = shownSlice(worksheet)
  const list = asList(worksheet)
  const { kind, count } = position
  if (kind === 'largest')
    return { ...list, sort: 'amount', sortAsc: undefined, ranked: true, limit: Math.min(25, count) }
  if (kind === 'smallest')
    return { ...list, sort: 'amount', sortAsc: true, limit: 100_000, pick: { start: 0, count } }
  if (!shown) return { clarify: noList }
  if (kind === 'row')
    return { ...list, pick: { start: position.start, count, ...(shown.byRank && { byRank: true }) } }
  if (kind === 'next' || kind === 'previous') {
    if (worksheet.latest && count === 1) return applyNext(worksheet)
    // Before the newest row came an older one, and that is the next of the list.
    const isNewestFirst = list.sort === 'date' && !list.sortAsc
    const isOlder = isNewestFirst && !shown.fromEnd && (shown.count === 1 || shown.start === 0)
    const isBack = kind === 'previous' && !isOlder
    if (isBack && shown.start === 0 && !shown.fromEnd) return { clarify: nothingBefore }
    return { ...list, pick: isBack ? before(shown, count) : after(shown, count) }
  }
  // How many rows a whole list has, only the ledger knows.
  return kind === 'last' && (!isPartOfList(worksheet) || shown.count === 1)
    ? { ...list, pick: { start: 0, count, fromEnd: true } }
    : { ...list, pick: within(shown, position) }
}

const noList =
  'My last answer was not a list, so it has no rows to pick from. Ask to list the rows first, for example "show those transactions".'
const nothingBefore = 'My last answer began with the first row of its list, so there is none before it.'

/** "The second one" is one of the rows shown; "number 4" after three of them, or after one, is that of the list. */
function within(shown: Pick, { kind, start, count }: Position): Pick {
  const { count: most, fromEnd, ...slice } = shown
  if (start + count > most || most === 1) return { ...slice, start, count }
  const before = kind === 'last' ? most - count : start
  return fromEnd
    ? { ...slice, start: shown.start + most - count - before, count, fromEnd }
    : { ...slice, start: shown.start + before, count }
}

function after({ start, count: shown, fromEnd, ...slice }: Pick, count: number): Pick {
  return fromEnd
    ? { ...slice, start: Math.max(0, start - count), count, fromEnd }
    : { ...slice, start: start + shown, count }
}

function before({ start, count: shown, fromEnd, ...slice }: Pick, count: number): Pick {
  return fromEnd
    ? { ...slice, start: start + shown, count, fromEnd }
    : { ...slice, start: Math.max(0, start - count), count: Math.min(start, count) }
}

/** Another order of the rows. */
export function applySort(worksheet: Worksheet, { sort, dir }: OrderEdit<'sort'>): EditedWorksheet {
  const { pick, ranked } = worksheet
  if (isSlice(worksheet)) return { clarify: partOfList }
  const list = asList(worksheet)
  const key = sort ?? list.sort
  const isByDate = key === 'date' && hasGroups(list) && list.groupBy !== 'month' && !isState(list)
  const ordered = { ...list, sort: key, sortAsc: directionOf(list, sort, dir) }
  if (isByDate) return { ...ordered, groupBy: 'transaction' }
  return { ...ordered, ranked, ...(pick?.byRank && { pick }) }
}

/** Whether an answer showed a few rows that depend on the order of their list. */
function isSlice({ pick }: Worksheet): boolean {
  return pick !== undefined && !pick.byRank && pick.count > 1
}

const partOfList =
  'My last answer showed a part of its list, and I can only order, rank or average the whole of it. Ask for the whole list first, for example "show all purchases in September 2026".'

/** Turned round or not; unset is the list's own order. */
function directionOf(
  list: Worksheet,
  sort: Worksheet['sort'] | null,
  dir: OrderEdit<'sort'>['dir'],
): boolean | undefined {
  if (dir === 'reverse') return !list.sortAsc
  if (dir !== null) return (sort ?? list.sort) === 'name' ? dir === 'desc' : dir === 'asc'
  if (sort === null) return list.sortAsc
  return isState(list) ? false : undefined
}

/** The rows behind an answer, or its groups where it has some. */
function asList(worksheet: Worksheet): Worksheet {
  const list = withoutComparison(asWholeList(worksheet))
  return isState(list) || hasGroups(list) ? list : asRows(list)
}

/** The single rows behind a figure, a list or its groups. */
export function asRows(worksheet: Worksheet): Worksheet {
  const list = asWholeList(worksheet)
  const order = hasGroups(list) && ({ sort: 'amount', sortAsc: undefined } as const)
  return {
    ...{ ...list, ...moneyMetric(list), ...order },
    ...{ groupBy: 'transaction', asCount: undefined, share: undefined },
  }
}

const listedAtLeast = 50

/** Which rows of that list were shown; null when the answer was a figure. */
function shownSlice(worksheet: Worksheet): Pick | null {
  const { pick, ranked, limit, latest, rank = 1, aggregate, groupBy } = worksheet
  if (pick) return pick
  if (ranked) return { start: 0, count: limit, byRank: true }
  if (isState(worksheet)) return { start: 0, count: limit }
  if (latest) return { start: rank - 1, count: 1 }
  if (isExtreme(worksheet)) return { start: rank - 1, count: 1, ...(aggregate === 'max' && { byRank: true }) }
  if (aggregate === 'average' || groupBy === 'none') return null
  return { start: 0, count: groupBy === 'transaction' ? Math.max(limit, listedAtLeast) : limit }
}

/** Whether an answer showed only some rows of its list. */
export function isPartOfList({ pick, ranked }: Worksheet): boolean {
  return pick !== undefined || ranked === true
}
