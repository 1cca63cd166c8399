/*
 * Answers questions about rows by their direction. The rows of the span are chosen month by month,
 * then either grouped or listed, and the listing supplies just the fields that the base of the
 * result does not have. A plain sum of salary may get one more sentence in its note, about bonuses
 * of the same span.
 */
import { formatWorksheetMoney } from './claims.ts'
import { runGroupQuery } from './group-rows.ts'
import { listRows, oneOfListing, shownRows } from './listings.ts'
import { addUpAll, chooseRows, type MonthRows, sidesOf } from './measures.ts'
import { firstWords, pickNote } from './order.ts'
import type { DateSpan, QueryBase, QueryResult } from './query-records.ts'
import { noteOf } from './sentence-words.ts'
import { longestTable } from './tables.ts'
import { countsRows, hasGroups, isKeyword, type Worksheet } from './worksheet.ts'

/** Rows by their direction alone, nothing netted: credits, debits, or any. */
export function runCreditDebitRows(worksheet: Worksheet, base: QueryBase, span: DateSpan): QueryResult {
  const months = chooseRows(worksheet, span)
  const result = hasGroups(worksheet)
    ? runGroupQuery(worksheet, base, months)
    : { ...base, ...listDirection(worksheet, months) }
  // A single row, an average, a pick or a count of salary rows gets no word about the bonus, which
  // belongs beside a sum.
  const isSum = worksheet.aggregate === 'total' && !worksheet.pick && !countsRows(worksheet)
  return worksheet.rows === 'salary' && isSum ? withBonusBeside(result, worksheet, span) : result
}

/** Some mean it with the bonus when they ask for the salary of a year. */
function withBonusBeside(result: QueryResult, worksheet: Worksheet, span: DateSpan): QueryResult {
  // Only the kind of row changes; every other constraint of the salary question holds for the
  // bonus too. Its amount goes into the note and never into the total.
  const bonus: Worksheet = { ...worksheet, rows: 'bonus' }
  const { amount, count } = addUpAll(bonus, chooseRows(bonus, span))
  if (count === 0) return result
  const sum = formatWorksheetMoney(amount, bonus, 'bonus')
  const beside = `${count === 1 ? 'A bonus' : 'Bonuses'} of ${sum} came on top.`
  return { ...result, note: noteOf([result.note, beside]) }
}

function listDirection(
  worksheet: Worksheet,
  months: readonly MonthRows[],
): Omit<QueryResult, keyof QueryBase> {
  const { metric, groupBy, aggregate, pick, ranked, limit } = worksheet
  // A row of -40 is listed as 40 for credits or debits, where the metric already tells the
  // direction. For 'any' it stays -40.
  const listing = listRows(worksheet, months, (amount) => (metric === 'any' ? amount : Math.abs(amount)))
  const { count } = listing
  const isListed = groupBy === 'transaction'
  if (isListed && aggregate !== 'total') return oneOfListing(worksheet, listing, listing.sides.signed)

  const isPart = ranked || pick
  // A ranking stops at its limit and a pick may show every row, while a plain listing shows at
  // least as many as longestTable allows.
  const most = ranked ? limit : pick ? count : Math.max(limit, longestTable)
  const { rows, from } = isListed || isPart ? shownRows(worksheet, listing, most) : { rows: [], from: 0 }
  // All that came in stands where a spending listing has its purchases.
  const sides = isPart ? sidesOf([rows], ({ amount }) => amount) : listing.sides
  // For a ranking or a pick the sides add up the shown rows alone. Of debits of 50, 30 and 20
  // ranked with a limit of 2, the total is 80, wholeTotal 100 and listed 3.
  return {
    total: countsRows(worksheet) ? count : sides.signed,
    ...(isListed && { wholeTotal: listing.sides.signed }),
    rows: isListed ? rows : [],
    ...(isListed && rows.length < count && { listed: count }),
    empty: count === 0,
    ...(count > 0 && {
      note: noteOf([
        pick && firstWords(worksheet, rows) === null && pickNote(pick, from, worksheet),
        nothingNetted(worksheet),
      ]),
    }),
    sides: { income: sides.purchases, outflow: sides.refunds },
  }
}

function nothingNetted({ metric, scope, rows }: Worksheet): string | false {
  if (metric === 'any' || isKeyword(scope) || rows) return false
  return metric === 'credit'
    ? 'A credit is any row that added money: income, a refund and a transfer in alike; nothing is netted here.'
    : 'A debit is any row that took money out: purchases, fees, payments and transfers out alike; nothing is netted here.'
}
