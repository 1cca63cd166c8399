/*
 * Words the sentences for a net cash-flow result that is not split into groups: the savings rate,
 * or how money in compares with money out. Both exported functions give null for a result they do
 * not fit. tellNet does not look at asRate, so a rate question that should be told as a rate has
 * to reach tellSavingsRate before it. The rate sentence claims its figures as it writes them,
 * while tellSides writes fields of `sides` that resultClaims already claims.
 */
import { formatAmount, formatPercent, isSameAmount, roundPercent } from '../money/money-format.ts'
import { formatWorksheetMoney, percentClaim, recordClaim } from './claims.ts'
import { comparisonSentence } from './comparison-sentence.ts'
import { constraintPhrase } from './constraint-words.ts'
import { exclusionWords } from './exclusion-sentences.ts'
import { netClause } from './headline.ts'
import { periodNote } from './periods.ts'
import type { QueryResult } from './query-records.ts'
import type { ResultWords } from './result-words.ts'
import { capitalizeFirst, joinSentences } from './sentence-words.ts'
import type { Worksheet } from './worksheet.ts'

/** Which part of the money in was kept. */
export function tellSavingsRate(result: QueryResult, words: ResultWords): string | null {
  const { query, total, sides, excludedWhole, excludedIncome = 0 } = result
  if (query.metric !== 'net' || !query.asRate || query.groupBy !== 'none' || query.aggregate !== 'total')
    return null
  const income = sides?.income ?? 0
  const { labels, labelsFirst, them } = exclusionWords(query)
  // The excluded income is the divisor of the second rate in the closing sentence, so without a
  // positive one no comparison is told.
  const isCompared = labels !== '' && excludedWhole !== undefined && excludedIncome > 0
  // The exclusion is taken out of the phrase because the lead names it already.
  const where = words.at + constraintPhrase({ ...query, exclude: undefined })
  // Guards the division below: with no income the share would be infinite or NaN.
  if (!(income > 0)) {
    const nothing = isCompared ? `Leaving out ${labels}, nothing` : 'Nothing'
    return `${nothing} came in${where} ${words.during}, so there is no savings rate to work out.`
  }

  const rate = claimRate(total / income, 'savingsRate')
  // Both parts must match, not just the rate: 1,000 kept of 4,000 and 500 kept of 2,000 are both
  // 25%, yet the exclusion did change the figures.
  const isUnmoved = isCompared && isSameAmount(total, excludedWhole) && isSameAmount(income, excludedIncome)
  const lead = isUnmoved
    ? `${labelsFirst} had nothing in that figure, so leaving ${them} out changes nothing. Your`
    : isCompared
      ? `Leaving out ${labels}, your`
      : 'Your'
  const closing =
    isCompared && !isUnmoved
      ? ` With ${them}, the rate was ${claimRate(excludedWhole / excludedIncome, 'savingsRate.whole')}.`
      : ''

  const money = (amount: number, metric: 'income' | 'net' | 'refundCredit') =>
    formatWorksheetMoney(amount, query, `rate.${metric}`, metric)
  const refundCredit = sides?.refundCredit ?? 0
  const hasCredit = refundCredit > 0.005
  // With refund credit, part of what is left may not come from the income, so "of it" is dropped.
  const kept = total < 0 ? 'more went out than came in' : hasCredit ? 'was kept' : 'of it was kept'
  // The words tell the direction, so the amount is written without its sign, and claimed that way
  // too.
  const figures = `${money(income, 'income')} came in and ${money(Math.abs(total), 'net')} ${kept}`
  const sum = hasCredit ? 'money in, plus refunds larger than the purchases they undo,' : 'money in'
  const credit = hasCredit ? ` Those refunds came to ${money(refundCredit, 'refundCredit')}.` : ''
  return joinSentences([
    `${lead} savings rate${where} ${words.when} was ${rate}: ` +
      `${figures} (${sum} minus money out, over money in).${credit}${closing}`,
    // Half a month may hold half the income, and all of the rent.
    periodNote(query.period),
  ])
}

/**
 * Rounds before claiming, so that the claim holds the very figure that is printed. A share of 0.25
 * becomes 25, and a negative share stays a negative rate.
 */
function claimRate(share: number, label: string): string {
  const rate = roundPercent(share * 100)
  recordClaim(percentClaim(rate, { source: 'receipt', label }))
  return formatPercent(rate)
}

/** Whether more money came in or went out, and how much of each. */
export function tellNet(result: QueryResult, words: ResultWords): string | null {
  const { query, total, sides, note } = result
  if (query.metric !== 'net' || query.groupBy !== 'none' || !sides) return null
  return joinSentences([
    tellSides(query, total, sides, words),
    comparisonSentence(result, { more: 'better', less: 'worse' }),
    note,
  ])
}

function tellSides(
  query: Worksheet,
  total: number,
  { income, outflow, refundCredit = 0, purchases = 0, refunds = 0 }: NonNullable<QueryResult['sides']>,
  { at, tail, when, during }: ResultWords,
): string {
  const where = at + tail
  const credit = refundCredit > 0 ? ` plus ${formatAmount(refundCredit)} of refund credits` : ''
  const both = `${formatAmount(income)} in${credit}, ${formatAmount(outflow)} out.`
  // The branches below rely on this order: from here on the total is exactly 0. With refund credit
  // the two sides still differ, as 900 in plus 100 of credits against 1,000 out, so that case must
  // come before the one that says "the same".
  if (total !== 0) return `${capitalizeFirst(netClause(total, query))} ${during}${where}: ${both}`
  if (refundCredit > 0) return `Money in and money out balanced ${when}${where}: ${both}`
  // Purchases of 80 with 80 refunded leave both sides at 0. Without this branch the answer would
  // tell of 0 each way and hide that anything was bought.
  if (income === 0 && outflow === 0 && purchases > 0) {
    return (
      `Nothing moved net ${when}${where}: ${formatAmount(purchases)} of purchases, all refunded ` +
      `(${formatAmount(refunds)} back), and nothing else came in or went out.`
    )
  }
  return `Money in and money out were the same ${when}${where}, ${formatAmount(income)} each way.`
}
