/*
 * Puts into words how a figure changes when a worksheet leaves something out. `tellExclusions`
 * compares the figure that was kept with the whole one and picks a sentence by the outcome:
 * unchanged, reduced to nothing, or moved by a difference. Nets, counts and listings have their
 * own branches, and the order of the branches matters because later ones assume the earlier cases
 * are gone. Where the plain figure has to be told first, it calls back to `compose` with a result
 * that no longer carries the whole.
 */
import { flatCategories, isSameName } from '../ledger/category-list.ts'
import { formatAmount, isSameAmount, roundMoney } from '../money/money-format.ts'
import { joinWithAnd } from '../names/joined-names.ts'
import { constraintPhrase, exclusionLabel } from './constraint-words.ts'
import { netClause } from './headline.ts'
import { sumOfListing } from './listings.ts'
import type { QueryResult } from './query-records.ts'
import type { ResultWords } from './result-words.ts'
import { capitalizeFirst, counted, joinSentences } from './sentence-words.ts'
import { countsRows, type Exclusion, isMoneyIn, type Worksheet } from './worksheet.ts'

/**
 * `them` and `are` agree in number with the labels, so that callers can build a sentence around
 * them without counting the exclusions again.
 */
type ExclusionWords = {
  /** What is left out, behind other words: "Rent and Costco". Empty when nothing is. */
  labels: string
  /** The same at the head of a sentence. */
  labelsFirst: string
  them: 'them' | 'it'
  are: 'are' | 'is'
}

/** The words for what a worksheet leaves out, or for `exclusions` of it alone. */
export function exclusionWords(
  worksheet: Worksheet,
  exclusions: readonly Exclusion[] = worksheet.exclude ?? [],
): ExclusionWords {
  const labels = joinWithAnd(exclusions.map((exclusion) => exclusionLabel(exclusion, worksheet)))
  // A single exclusion of refunds is still spoken of in the plural: "them" and "are".
  const isOne = exclusions.length === 1 && !exclusions[0]!.refunds
  // At the head of a sentence a month is joined with "in": "rent of April 2026" becomes "Rent in
  // April 2026". The pattern needs a capitalized word and four digits, so any other "of" stays.
  return {
    labels,
    labelsFirst: capitalizeFirst(labels.replace(/ of (?=[A-Z][a-z]+ \d{4}\b)/g, ' in ')),
    them: isOne ? 'it' : 'them',
    are: isOne ? 'is' : 'are',
  }
}

/** What leaving something out did to the figure. `compose` tells the figure itself. */
export function tellExclusions(
  result: QueryResult,
  words: ResultWords,
  compose: (result: QueryResult) => string,
): string | null {
  const { query, total, excludedWhole: whole, note } = result
  // Null means there is nothing to tell: either no whole figure was worked out or nothing is
  // excluded.
  if (whole === undefined || !query.exclude?.length) return null
  const { labels, labelsFirst, them, are } = exclusionWords(query)
  const isListed = query.groupBy === 'transaction'
  const isCounted = countsRows(query)
  // For a listing the comparison uses the sum of the listing in place of `total`.
  const kept = isListed ? sumOfListing(result) : total
  const isSame = isSameAmount(kept, whole)
  // The whole must be above zero too. When both figures are 0 the exclusion changed nothing, and
  // the result counts as the same, not as gone.
  const isGone = isSameAmount(kept, 0) && whole > 0.005
  const unmoved = `${labelsFirst} had nothing in that figure, so leaving ${them} out changes nothing`
  const amountOf = (figure: number) =>
    isCounted ? counted(Math.round(figure), ...words.nouns) : formatAmount(figure)
  // Clearing `excludedWhole` makes the guard at the top return null, so a `compose` that asks for
  // the exclusions again gets none and cannot loop.
  const figureAlone = () => compose({ ...result, excludedWhole: undefined })

  const isOfSpending = (query.metric === 'spend' || query.metric === 'count') && !query.rows
  // Every exclusion has to be one that spending leaves out anyway. With a single ordinary one
  // among them, the general wording below is used. The exclusions are also taken off the query
  // here, so the plain sentence does not mention them twice.
  if (isSame && isOfSpending && query.exclude.every(isNeverSpent)) {
    const plain = compose({ ...result, query: { ...query, exclude: undefined }, excludedWhole: undefined })
    return `Spending already leaves out ${labels}: transfers between your own accounts, income and loan and card payments are never in it. ${plain}`
  }

  const where = placeOf(query, words)
  // A net is settled before the other cases because it can be negative or zero in its own right,
  // and "the whole of that figure" would not describe it.
  if (query.metric === 'net') {
    const keptNet = netClause(kept, query) + (words.kind ? '' : where)
    if (isSame) return `${unmoved}: ${keptNet} ${words.during}.`
    return `Leaving out ${labels}, ${keptNet} ${words.during}: ${netClause(whole, query)} with ${them}.`
  }
  // Counts, and listings asked for as a count, tell the figure first and the effect behind it.
  // With 12 rows in all and 9 kept, the sentence ends "12 in all, 3 left out." A figure that is
  // gone skips this and gets the wording further down.
  if (!isGone && (isCounted || (isListed && query.asCount))) {
    const base = figureAlone()
    if (isSame) return `${base} ${unmoved}.`
    return isCounted
      ? `${base} ${Math.round(whole)} in all, ${Math.round(whole - kept)} left out.`
      : `${base} ${formatAmount(whole)} with ${them}.`
  }

  if (isSame && !isListed)
    return joinSentences([`${unmoved}: ${amountOf(kept)}${where} ${words.when}${words.only}.`, note])
  if (isGone) {
    return (
      `${labelsFirst} ${are} the whole of that figure, so leaving ${them} out leaves nothing: ` +
      `${amountOf(whole)}${where} ${words.when}${words.only} ${isCounted && whole !== 1 ? 'were' : 'was'} all of it.`
    )
  }
  // The listings that reach this point say only their own figure; the comparison below is for
  // single totals.
  if (isListed) return figureAlone()

  // The difference is negative when what was left out had lowered the figure. With a whole of 80
  // and 100 kept it is -20, told as 20 "more", and the 80 is then called "with them" because it is
  // not the larger amount that "in all" suggests.
  const difference = roundMoney(whole - kept)
  const isMore = difference < 0
  const change = `${formatAmount(Math.abs(difference))} ${isMore ? 'more' : 'less'}`
  const reason = isMore && query.metric === 'spend' ? becauseOfRefunds(labels, query) : ''
  const all = isMore ? `with ${them}` : 'in all'
  const when = isMoneyIn(query) ? words.during : words.when
  return joinSentences([
    `Leaving out ${labels}, ${keptClause(kept, query)}${where} ${when}${words.only}: ${formatAmount(whole)} ${all}, ${change}${reason}.`,
    note,
  ])
}

function isNeverSpent({ kind, category }: Exclusion): boolean {
  // An exclusion without a category is judged by its kind. One with a category is looked up by
  // name in the category list, and its own flag decides.
  if (category === undefined) return kind === 'income' || kind === 'bonus' || kind === 'side income'
  return flatCategories().some(({ name, excludedFromSpend }) => {
    return excludedFromSpend && isSameName(name, category)
  })
}

/** Where the figure lies, without what is left out of it. */
function placeOf(query: Worksheet, { kind, subject, on }: ResultWords): string {
  // When the kind is itself the subject, the place is named after it; otherwise the ready phrase
  // in `on` is used. The exclusions are cleared for the constraint phrase, since the sentence
  // around it names them already.
  const scope = kind && kind === subject ? ` in ${kind}` : on
  return scope + constraintPhrase({ ...query, exclude: undefined })
}

function becauseOfRefunds(labels: string, { exclude }: Worksheet): string {
  // Labels that begin with refunds explain themselves, while other labels are said to net to a
  // refund, with the verb following the number of exclusions.
  if (/^refunds/i.test(labels)) return ', because those rows are refunds'
  return `, because ${labels} ${exclude!.length > 1 ? 'net' : 'nets'} to a refund`
}

function keptClause(kept: number, query: Worksheet): string {
  // Refund rows are tested before money in, so they read "came back" even if `isMoneyIn` holds for
  // them as well.
  const { metric, rows } = query
  const amount = formatAmount(kept)
  if (rows === 'refunds') return `${amount} came back`
  if (isMoneyIn(query)) return `${amount} came in`
  if (metric === 'outflow') return `${amount} went out`
  return metric === 'debit' ? `you paid ${amount}` : `you spent ${amount}`
}
