/*
 * Answers what the newest row was, or the one at a given rank behind it, with a sentence and the
 * row it rests on. A listing by date is fetched, unfiled charges are mixed in for plain spending,
 * and the row is picked by rank. Where none is found the order of the checks matters: first a rank
 * that is not reached, then a merchant that pays instead of charging, then rows of another kind,
 * and last a plain "No charges". A null leaves the question to the caller.
 */
import { monthOf } from '../../bridge/days.ts'
import type { LedgerRow } from '../figures/ledger-rows.ts'
import { plainDayLabel } from '../money/day-labels.ts'
import { claimMetric, formatReceiptMoney } from './claims.ts'
import { queryEntities } from './entities.ts'
import { listedRow } from './listings.ts'
import { sortListing } from './order.ts'
import { isAboutOne, isUnfiled, rowsOfEveryKind } from './other-kinds.ts'
import type { QueryAnswer, QueryResult, ResultRow } from './query-records.ts'
import { resultWords } from './result-words.ts'
import { runLedgerQuery } from './run.ts'
import { ordinalWord, rowParts, scopePhrase } from './sentence-words.ts'
import { isMoneyIn, isNamedMerchant, type Metric, type Worksheet, withAllRows } from './worksheet.ts'

/**
 * With a metric outside this set, such as net, answerLatest returns null even when latest is set.
 */
const metricsOfRows: ReadonlySet<Metric> = new Set(['spend', 'outflow', 'income', 'debit', 'credit'])

/** Answers what the newest charge was, or the one before it, or such a row of another kind. */
export function answerLatest(worksheet: Worksheet): QueryAnswer | null {
  if (!worksheet.latest || !metricsOfRows.has(worksheet.metric)) return null
  const listing = listingOf(worksheet)
  const newest = newestRow(listing, worksheet)
  const { subject, at, tail, when, nouns, kind } = resultWords(listing)
  const isIncome = isMoneyIn(worksheet)
  const which = `${ordinalWord(worksheet.rank)}latest`
  const noun = kind || isIncome ? nouns[0] : worksheet.metric === 'outflow' ? 'payment' : 'charge'
  const where = (isIncome && !kind ? scopePhrase(worksheet.scope, 'from') : at) + tail
  if (newest) {
    const isOfAll = worksheet.period.kind === 'all'
    // Holds only where ordinalWord adds nothing, so a charge further back is not called the most
    // recent one.
    const isNewest = which === 'latest'
    // Of all groceries there is no next one.
    const mayRepeat = isNamedMerchant(worksheet.scope)
    const { date, merchant } = rowParts(newest)
    const isSaid = merchant.toLowerCase() === subject.toLowerCase()
    const what = `${isSaid ? '' : `${merchant}, `}${tellAmount(newest, worksheet, 'latest')}`
    const text =
      `The ${which} ${noun}${where}${isOfAll ? '' : ` ${when}`} was ${what} on ${plainDayLabel(date)}.` +
      (isOfAll && mayRepeat && isNewest
        ? ` That is the most recent ${noun} in your ledger, not a confirmation of what the next one will be.`
        : '')
    return answerWith(text, worksheet, { ...listing, rows: [newest] })
  }

  const { scope, rank } = worksheet
  // Newer rows may exist although this rank is not reached, so the sentence denies just the one
  // asked for. Below this point no rank is set.
  if (rank)
    return answerWith(`There is no ${which} ${noun}${where} ${when}.`, worksheet, { ...listing, rows: [] })
  if (worksheet.metric === 'spend' && !worksheet.rows && isNamedMerchant(scope)) {
    const asIncome: Worksheet = { ...worksheet, metric: 'income' }
    const incomes = listingOf(asIncome)
    const payment = newestRow(incomes, asIncome)
    if (payment) {
      const name = resultWords(incomes).subject
      const text =
        `${name} has no charges${tail}: it pays you. The latest money in from ${name} was ` +
        `${tellAmount(payment, asIncome, 'latest payment')} on ${plainDayLabel(rowParts(payment).date)}.`
      return answerWith(text, asIncome, { ...incomes, rows: [payment] })
    }
  }
  // A payment or a transfer is no charge, and the rows are there all the same.
  if (!kind && isAboutOne(worksheet) && rowsOfEveryKind(worksheet).length > 0) return null
  return answerWith(`No ${kind || isIncome ? nouns[1] : `${noun}s`}${where} ${when}.`, worksheet, {
    ...listing,
    rows: [],
  })
}

function listingOf(worksheet: Worksheet): QueryResult {
  const listing = newestListed(worksheet)
  if (worksheet.metric !== 'spend' || worksheet.rows) return listing
  // Somebody was charged, also before it is filed, and what is new waits for that most of all.
  const isCharge = (row: LedgerRow) => isUnfiled(row) && row.type === 'expense' && row.amount < 0
  // As many as the rank are enough: for rank 2, both places may go to unfiled charges, but never
  // more. The slice counts on rowsOfEveryKind to put the newest last.
  const unfiled = rowsOfEveryKind(worksheet, isCharge).slice(-(worksheet.rank ?? 1))
  // An unfiled expense of -40 is listed as 40, since newestRow passes over spending that is not
  // above zero. The joined rows then need sorting again, or the unfiled ones would stand last
  // whatever their date.
  const rows = [...listing.rows, ...unfiled.map((row) => listedRow(row, -row.amount))]
  return { ...listing, rows: sortListing(rows, { ...worksheet, sort: 'date', sortAsc: undefined }) }
}

/** The newest rows; all of them only where these have nothing that is asked for. */
function newestListed(worksheet: Worksheet): QueryResult {
  const list = (limit: number) =>
    runLedgerQuery({
      ...withAllRows(worksheet),
      ...{
        latest: undefined,
        groupBy: 'transaction',
        compare: 'none',
        limit,
        sort: 'date',
        sortAsc: undefined,
      },
    })
  const newest = list(worksheet.rank ?? 1)
  // The first run holds no more rows than the rank. If the only one is money back of -20,
  // newestRow finds nothing, and the wide run reaches the charge behind it. A result without
  // listed is taken as it is.
  return newest.listed === undefined || newestRow(newest, worksheet) ? newest : list(100_000)
}

/** In a listing of spending, money back is below zero. */
function newestRow({ query, rows }: QueryResult, { rank = 1 }: Worksheet): ResultRow | undefined {
  // The rank starts at 1 and counts after the filter: of 30, -20 and 12, rank 2 is 12. Too few
  // rows give undefined.
  return rows.filter(({ amount }) => (query.rows === 'refunds' ? amount !== 0 : amount > 0))[rank - 1]
}

function tellAmount(row: ResultRow, worksheet: Worksheet, label: string): string {
  const months = [monthOf(rowParts(row).date)]
  return formatReceiptMoney(Math.abs(row.amount), claimMetric(worksheet), { months, label })
}

/**
 * The total and empty are taken from the first row alone, so callers pass one row or none. The
 * outer query is the worksheet that was answered, which is the income one for a merchant that
 * pays, while the result keeps the query of its listing.
 */
function answerWith(text: string, query: Worksheet, listing: QueryResult): QueryAnswer {
  const [row] = listing.rows
  const result: QueryResult = {
    ...{ query: listing.query, periodLabel: listing.periodLabel, rows: listing.rows },
    total: Math.abs(row?.amount ?? 0),
    empty: !row,
  }
  return { text, tables: '', query, result: { ...result, entities: queryEntities(listing.query, result) } }
}
