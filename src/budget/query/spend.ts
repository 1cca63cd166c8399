/*
 * Works out spending as one figure, as a listing or by groups, from months of rows that are chosen
 * once and handed to whichever form the worksheet asks for. Since refunds lower the figure, each
 * form can add a note on them, and the single figure and the listing then also carry the two sides
 * behind the net.
 */
import { isSameAmount } from '../money/money-format.ts'
import { comparedSide } from './compared-side.ts'
import { largestLeaves, runGroupQuery } from './group-rows.ts'
import { runListing } from './listings.ts'
import {
  addUpAll,
  chooseRows,
  countedRows,
  isEmpty,
  type MonthRows,
  type Sides,
  sidesOf,
} from './measures.ts'
import type { DateSpan, QueryBase, QueryResult } from './query-records.ts'
import { refundsNote, sharedRefundsNote } from './refund-notes.ts'
import { noteOf } from './sentence-words.ts'
import { countsRows, type Worksheet } from './worksheet.ts'

/** Spending, and the number of rows in it. Refunds count against the purchases of their category and month. */
export function runSpendQuery(worksheet: Worksheet, base: QueryBase, span: DateSpan): QueryResult {
  const months = chooseRows(worksheet, span)
  if (worksheet.groupBy === 'none') return spendInAll(worksheet, base, months)
  if (worksheet.groupBy !== 'transaction') return spendByGroups(worksheet, base, months)
  // Single rows are counted together.
  return worksheet.metric === 'count'
    ? spendInAll(worksheet, base, months)
    : listSpending(worksheet, base, months)
}

function spendInAll(worksheet: Worksheet, base: QueryBase, months: readonly MonthRows[]): QueryResult {
  const { scope, rows: kind } = worksheet
  const { amount: total, count } = addUpAll(worksheet, months)
  const { against, note } = comparedSide(worksheet)
  const isCounted = countsRows(worksheet)
  // A count gets no `wholeTotal`. The note goes into both fields, and only `note` is replaced
  // below when refunds have something to add.
  const result: QueryResult = {
    ...base,
    total,
    ...(!isCounted && { wholeTotal: total }),
    rows: [{ key: 'all', label: isCounted ? 'transactions' : 'total', amount: total, count }],
    empty: isEmpty(worksheet, months),
    against,
    note,
    coverage: note,
  }
  const isPlace = scope.kind === 'merchant' || scope.kind === 'account'
  // A purchase of 40 and its refund of 40 give a total of 0, which would read as if nothing had
  // happened; so a zero is explained for any scope, and a merchant or account even when its total
  // is not zero.
  const mayNet = !isCounted && kind !== 'refunds' && (isPlace || total === 0)
  const sides = mayNet ? behindSpending(worksheet, months) : null
  if (!sides || sides.refunds === 0) return result
  return { ...result, listingSides: sides, note: noteOf([note, refundsNote(worksheet, sides, total)]) }
}

function listSpending(worksheet: Worksheet, base: QueryBase, months: readonly MonthRows[]): QueryResult {
  const { amount: total } = addUpAll(worksheet, months)
  let sides: Sides | undefined
  // The callback hands its sides out through `sides`, which is therefore read only after
  // `runListing` has returned. It stays unset for few rows, without refunds, or when refunds are
  // what was asked for.
  const result = runListing(worksheet, base, months, total, (found, isFew) => {
    if (isFew || found.refunds === 0 || worksheet.rows === 'refunds') return []
    sides = found
    return [refundsNote(worksheet, found, total)]
  })
  return { ...result, ...(sides && { listingSides: sides }) }
}

function spendByGroups(worksheet: Worksheet, base: QueryBase, months: readonly MonthRows[]): QueryResult {
  const { groupBy, aggregate, rows: kind } = worksheet
  // Groups that add up to 120 against a whole of 100 get the shared note, with the difference of
  // 20. Where the two agree, refunds are looked up only for a whole of zero.
  const result = runGroupQuery(worksheet, base, months, ({ sum, whole, isFew }) => {
    if (isFew || kind === 'refunds') return []
    if (!isSameAmount(sum, whole)) return [sharedRefundsNote(worksheet, sum - whole)]
    if (whole !== 0) return []
    const sides = behindSpending(worksheet, months)
    return sides.refunds > 0 ? [refundsNote(worksheet, sides, whole)] : []
  })
  if (groupBy !== 'category' || aggregate !== 'max' || countsRows(worksheet)) return result
  // Joined to the rows by key; a group without an entry gets an undefined `topLeaf`.
  const leaves = largestLeaves(worksheet, months)
  return { ...result, rows: result.rows.map((row) => ({ ...row, topLeaf: leaves.get(row.key!) })) }
}

/** The purchases and the refunds among the counted rows. */
function behindSpending(worksheet: Worksheet, months: readonly MonthRows[]): Sides {
  // The sign is turned before the rows are split into sides: -40 goes in as 40, and 15 as -15.
  return sidesOf(countedRows(worksheet, months), ({ amount }) => -amount)
}
