/*
 * Steps in when a question about one category or merchant finds nothing of the kind asked for, and
 * tells which rows are there instead. The rows are gathered again from the ledger with the
 * worksheet's scope, period and amount bounds but without its metric, then sorted into kinds. A
 * listing shows them in a table; any other worksheet gets one sentence and keeps its own result.
 * Null means that this answer does not apply.
 */
import { type LedgerRow, type Rows, rowsBetween } from '../figures/ledger-rows.ts'
import { plainDayLabel } from '../money/day-labels.ts'
import { isSameAmount } from '../money/money-format.ts'
import { todayIso } from '../money/today.ts'
import { formatWorksheetMoney } from './claims.ts'
import { queryEntities } from './entities.ts'
import { listedRow } from './listings.ts'
import { nothingThere, pickNote, pickSlice, rowTotal, sortListing } from './order.ts'
import { periodRange } from './periods.ts'
import type { QueryAnswer, QueryResult } from './query-records.ts'
import { isNamedKind, resultWords } from './result-words.ts'
import { everyRow, rowFilter, withinAmountBounds } from './row-choice.ts'
import {
  kindWords,
  movesOnce,
  type RowKind,
  rowKind,
  rowKindReason,
  rowKindsSentence,
  sizeOfRows,
} from './row-kinds.ts'
import { counted } from './sentence-words.ts'
import { resultTable } from './tables.ts'
import type { Metric, Worksheet } from './worksheet.ts'

/** Whether a worksheet is about one category or a merchant, whose other rows a person may be looking for. */
export function isAboutOne(worksheet: Worksheet): boolean {
  const { kind } = worksheet.scope
  return kind === 'category' || (kind === 'merchant' && !isNamedKind(worksheet))
}

/** What happened in a worksheet's scope and time, whatever it was: own transfers, payments and money in too. */
export function rowsOfEveryKind(worksheet: Worksheet, isMeant = everyRow): Rows {
  // The period may run past today, so later rows are cut off. Bounds are held against the size of
  // an amount: a row of -100 and one of 100 pass the same bounds. movesOnce comes last and so sees
  // only rows that passed every test.
  const { from, to } = periodRange(worksheet.period)
  const today = todayIso()
  const keep = rowFilter(worksheet)
  return movesOnce(
    rowsBetween(from, to).filter(
      (row) =>
        isMeant(row) && row.date <= today && keep(row) && withinAmountBounds(Math.abs(row.amount), worksheet),
    ),
  )
}

/** Whether a row could be spending, and is none before somebody files it. */
export function isUnfiled({ category_id, type, is_internal }: LedgerRow): boolean {
  return category_id === null && type !== 'income' && is_internal === 0
}

/**
 * The words that follow "no" in an answer. A metric without an entry here gets no answer from
 * answerOtherKinds.
 */
const measures: Partial<Record<Metric, string>> = {
  spend: 'spending',
  count: 'purchases',
  income: 'income',
  outflow: 'money out',
  net: 'cash flow',
  any: 'transactions',
  credit: 'credits',
  debit: 'debits',
}

/** Where nothing is of the kind asked for, the rows that are there, and what they are. */
export function answerOtherKinds(worksheet: Worksheet, result: QueryResult): QueryAnswer | null {
  const { metric, scope, groupBy, compare } = worksheet
  const isListed = groupBy === 'transaction'
  // A transfer to somebody else is among the rows of spending, and in no figure of it.
  const isUncounted =
    (metric === 'spend' || metric === 'count') && result.rows.every(({ count }) => count === 0)
  // An income total of zero for a merchant counts as nothing even when the result is not marked
  // empty. Rows that all have a count of 0 do so only without a comparison.
  const isNothing =
    result.empty ||
    (isListed && result.rows.length === 0) ||
    (isUncounted && compare === 'none') ||
    (metric === 'income' && scope.kind === 'merchant' && !isListed && isSameAmount(result.total, 0))
  // These checks come before the ledger is read again. They also ensure that the measure has words
  // by the time the sentences below use it.
  if (!isNothing || !isAboutOne(worksheet) || result.beyond !== undefined || !measures[metric]) return null
  const rows = rowsOfEveryKind(worksheet)
  if (rows.length === 0) return null
  const kinds = new Set(rows.map(rowKind))
  const [kind] = kinds
  const onlyKind = kinds.size === 1 ? kind! : null
  const reason = onlyKind && metric !== 'any' ? rowKindReason(onlyKind, metric) : ''
  // Rows that all lack a category give the reason first, whatever their kinds. Otherwise a reason
  // needs a single kind: a payment beside a transfer gets none, and neither does the metric "any".
  const because = rows.every(isUnfiled) ? ', and no spending counts what has no category yet' : reason
  return isListed
    ? listOtherKinds(worksheet, result, rows, because)
    : {
        text: `${tellOtherKinds(worksheet, result, rows, onlyKind)}${because}.`,
        ...{ tables: '', query: worksheet, result },
      }
}

/**
 * Only for these does a listing add ", no spending" or the like before it names the kinds.
 */
const amongOthers: readonly Metric[] = ['spend', 'income', 'outflow']

function listOtherKinds(worksheet: Worksheet, result: QueryResult, rows: Rows, because: string): QueryAnswer {
  const { metric, pick } = worksheet
  const listing = sortListing(
    rows.map((row) => listedRow(row, row.amount)),
    worksheet,
  )
  // The pick is taken after sorting, because its start and count are places in the order asked
  // for.
  const shown = pick ? pickSlice(listing, pick) : listing
  if (pick && shown.length === 0) {
    return { text: nothingThere(pick, listing.length), tables: '', query: worksheet, result }
  }
  // Leads from the listed rows back to their ledger rows, by key and id as text. The kinds and the
  // day then describe just what is shown, while the reason passed in was drawn from all the rows.
  const ids = new Set(shown.map(({ key }) => key))
  const told = rows.filter(({ id }) => ids.has(String(id)))
  const day = told.length === 1 ? ` on ${plainDayLabel(told[0].date)}` : ''
  const kinds = rowKindsSentence(told) + day
  const { at, tail, bounds, when } = resultWords(result)
  const nothing = amongOthers.includes(metric)
    ? `, no ${measures[metric]}${shown.length > 1 ? ' among them' : ''}`
    : ''
  // Told only when the pick left something out: the first 3 of 8 rows give "The first 3 rows of
  // 8", and a pick that covers all 8 gives no note.
  const note = pick && shown.length < listing.length ? ` ${pickNote(pick, listing.length, worksheet)}` : ''
  // The rows shown are not of the metric asked for, so the total stays that of the original
  // result. Under "any" each row counts, and the total is added up from the shown ones.
  const found: QueryResult = {
    ...{ ...result, rows: shown, empty: false, otherKind: true },
    total: metric === 'any' ? rowTotal(shown) : result.total,
  }
  return {
    text: `${counted(shown.length, 'transaction')}${at}${bounds}${tail} ${when}${nothing}: ${kinds}${because}.${note}`,
    tables: resultTable(found),
    query: worksheet,
    result: { ...found, entities: queryEntities(worksheet, found) },
  }
}

/** Without the reason and the full stop. */
function tellOtherKinds(worksheet: Worksheet, result: QueryResult, rows: Rows, kind: RowKind | null): string {
  const { at, tail, bounds, when } = resultWords(result)
  const nothing = `No ${measures[worksheet.metric]}${at}${bounds}${tail} ${when}`
  // With several kinds the sentence names them and gives no joint amount.
  if (!kind) return `${nothing}: its rows are ${rowKindsSentence(rows)}`
  const size = (label: string) => formatWorksheetMoney(sizeOfRows(rows), worksheet, label, 'rows')
  const [row, another] = rows
  if (!another) {
    // Income takes no article and a payment is spelled out; the other kinds read well after "a".
    const one = kind === 'income' ? 'income' : kind === 'payment' ? 'a card or loan payment' : `a ${kind}`
    return `${nothing}: its one row, ${size('other kind row')} on ${plainDayLabel(row!.date)}, is ${one}`
  }
  return `${nothing}: its ${rows.length} rows, ${size('other kind rows')}, are ${kindWords[kind].several}`
}
