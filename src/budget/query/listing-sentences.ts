import { plainDayLabel } from '../money/day-labels.ts'
import { formatAmount } from '../money/money-format.ts'
import { joinWithAnd } from '../names/joined-names.ts'
import { nameInAnswer } from '../names/name-in-answer.ts'
import { formatWorksheetMoney } from './claims.ts'
import { countComparison, tellWholeAgainst } from './comparison-sentence.ts'
import { firstWords, rowTotal } from './order.ts'
import type { QueryResult } from './query-records.ts'
import type { ResultWords } from './result-words.ts'
import { capitalizeFirst, counted, countText, joinSentences, rowParts } from './sentence-words.ts'
import { countsRows, hasGroups, isMoneyIn } from './worksheet.ts'

/** How many rows there are, in all groups together. */
export function tellCount(
  { query, total, rows, against, coverage }: QueryResult,
  words: ResultWords,
): string | null {
  // Without any group there is no average to tell.
  const isInAll = query.aggregate === 'total' || (query.aggregate === 'average' && rows.length === 0)
  if (!countsRows(query) || (hasGroups(query) && !isInAll)) return null
  const { at, tail, bounds, when, nouns } = words
  // One group that was picked has no table that would name it.
  const isPicked =
    hasGroups(query) && rows.length === 1 && (query.pick !== undefined || query.ranked === true)
  const one = isPicked ? `${nameInAnswer(rows[0].label)} had ${countText(rows[0].amount)} of ` : ''
  // "How many different restaurants?" Where not all are listed, it is said how many there are.
  const isOfPlaces = query.groupBy === 'merchant' && !isPicked && rows.length > 1
  const from = isMoneyIn(query) || query.rows === 'refunds' ? 'from' : 'at'
  // "Shell or Chevron, where do I go more often?"
  const each = rows.map(({ label, amount }) => `${countText(amount)} ${from} ${nameInAnswer(label)}`)
  const isFew = isOfPlaces && rows.length < 4 && rowTotal(rows) === total
  const many = isOfPlaces && !coverage ? `, ${from} ${rows.length} merchants` : ''
  const places = `${many}${isFew ? `: ${joinWithAnd(each)}` : ''}`
  return joinSentences([
    `${one}${counted(total, ...nouns)}${at}${bounds}${tail} ${when}${places}.`,
    against && countComparison(total, against),
    coverage,
  ])
}

/** The rows themselves. */
export function tellListing(result: QueryResult, words: ResultWords): string | null {
  const { query, rows, total, wholeTotal = total, listed: count = rows.length, sides, note } = result
  const { at, tail, bounds, when, nouns } = words
  const where = `${at}${bounds}${tail} ${when}`
  const isListing = query.groupBy === 'transaction'
  const isPart = rows.length < count
  const isFew = isPart && (query.pick !== undefined || query.ranked === true)
  // One row has no table that would name it.
  const [one] = count === 1 ? rows : []

  if (
    query.metric === 'any' &&
    sides &&
    !(isFew && rows.length === 1) &&
    (isListing || query.groupBy === 'none')
  ) {
    const few = isFew ? `${capitalizeFirst(firstWords(query, rows) ?? String(rows.length))} of ` : ''
    const which = isListing ? `${few}${counted(count, 'transaction')}` : 'All transactions'
    const flows = `${formatAmount(sides.outflow)} out, ${formatAmount(sides.income)} in`
    return joinSentences([`${which}${where}: ${one ? tellRow(one, words) : flows}.`, note])
  }

  if (!isListing) return null
  const whole = formatWorksheetMoney(wholeTotal, query)
  const which = firstWords(query, rows)
  return joinSentences([
    isFew
      ? tellFew(result, words, `${which ?? rows.length} of ${counted(count, ...nouns)}${where}`, whole)
      : count === 0
        ? `No ${nouns[1]}${where}.`
        : `${counted(count, ...nouns)}${where}${one ? `: ${tellRow(one, words)}` : `, ${whole} in total`}.`,
    tellWholeAgainst(result, isFew),
    isPart && !isFew && which !== null && `${capitalizeFirst(which)} are listed.`,
    note,
  ])
}

/** The largest three, or the next two. */
function tellFew(
  { query, rows, total, wholeTotal = total }: QueryResult,
  words: ResultWords,
  which: string,
  whole: string,
): string {
  if (rows.length === 1) return `${capitalizeFirst(which)} was ${tellRow(rows[0]!, words)}.`
  const sum = rowTotal(rows)
  // With refunds elsewhere, two purchases can be more than all of them together.
  const outOf = query.metric === 'net' || sum > wholeTotal ? '' : `, out of ${whole} in all`
  const together = formatWorksheetMoney(sum, query, 'shown')
  return `${capitalizeFirst(which)} add up to ${together}${outOf}.`
}

/** "Costco, $89.89 on June 15, 2026"; without a merchant that has been named. */
function tellRow(row: QueryResult['rows'][number], { subject }: ResultWords): string {
  const { date, merchant } = rowParts(row)
  const isSaid = merchant.toLowerCase() === subject.toLowerCase()
  return `${isSaid ? '' : `${merchant}, `}${formatAmount(row.amount)} on ${plainDayLabel(date)}`
}
