/*
 * Words the answer for a query that asks for an extreme or an average, from a finished result and
 * the phrases prepared for it. Each exported function returns null when the result is not of its
 * kind, so a caller can try them in turn. Extremes of single rows branch off to a sentence of
 * their own, while groups get further sentences on ties, empty months and what was left out.
 * Nothing here changes the result or keeps state.
 */
import { plainDayLabel } from '../money/day-labels.ts'
import { formatAmount } from '../money/money-format.ts'
import { joinWithAnd } from '../names/joined-names.ts'
import { nameInAnswer } from '../names/name-in-answer.ts'
import { formatWorksheetMoney } from './claims.ts'
import type { QueryResult } from './query-records.ts'
import type { ResultWords } from './result-words.ts'
import {
  counted,
  countText,
  groupNouns,
  joinSentences,
  ordinalWord,
  rowAmountPhrase,
  rowParts,
} from './sentence-words.ts'
import { countsRows, isExtreme, isMoneyIn, isPlan, type Worksheet } from './worksheet.ts'

/** The fifth biggest of three: how many there are. */
export function tellRankPastEnd({ query, beyond }: QueryResult, words: ResultWords): string | null {
  if (!isExtreme(query) || beyond === undefined) return null
  const { at, tail, bounds, when, nouns, kind } = words
  const isListing = query.groupBy === 'transaction'
  const purchases = query.metric === 'spend' && !kind ? (['purchase', 'purchases'] as const) : nouns
  // Where there is nothing, there are no groups to speak of.
  const [one, several] = isListing || beyond === 0 ? purchases : groupNouns[query.groupBy]
  // `bounds`, `at` and `tail` have to bring their own leading blank, as none is written before
  // them; `when` comes without one.
  const where = `${isListing ? bounds : ''}${at}${tail} ${when}`
  return beyond === 0 ? `No ${several}${where}.` : `Only ${counted(beyond, one, several)}${where}.`
}

/** The biggest or smallest row or group, or the second, third … of them. */
export function tellExtreme(result: QueryResult, words: ResultWords): string | null {
  const { query, rows, coverage } = result
  const [row] = rows
  if (!isExtreme(query) || !row) return null
  if (query.groupBy === 'transaction') return tellExtremeRow(result, words)

  const { at, tail, when, kind, nouns, only, ofWhat } = words
  const name = nameInAnswer(row.label)
  const isMonth = query.groupBy === 'month'
  const during = isMonth ? '' : ` ${when}`
  // Stands directly before "most" or "biggest", so it must end in a blank unless it is empty.
  const rank = ordinalWord(query.rank)
  const isBiggest = query.aggregate === 'max'
  const amount = rowAmountPhrase(query, row.amount)
  // Either the coverage text or a falsy value. Only `joinSentences` may take it: in a template, a
  // missing one would print as "undefined" or "false".
  const leftOut = coverage?.includes('left out') && coverage
  const isCounted = countsRows(query)
  if (kind || isCounted) {
    const measure = kind === 'interest' && isMoneyIn(query) ? 'interest earned' : kind
    // Counts take "fewest" and sums of money take "least": the minimum of a count gives "the
    // fewest purchases".
    const most = `${rank}${isBiggest ? 'most' : isCounted ? 'fewest' : 'least'} ${isCounted ? nouns[1] : measure}`
    // For a query that counts rows, `row.amount` is a number of rows and must not be printed as
    // money.
    const figure = isCounted ? countText(row.amount) : amount
    const told = `${name} had the ${most}${at}${tail}${during} at ${figure}${only}.`
    return joinSentences([told, tellTies(result), tellNone(result), leftOut])
  }

  if (query.metric === 'remaining') {
    const left = row.amount < 0 ? amount : formatAmount(row.amount)
    return `${name} had the ${rank}${isBiggest ? 'most' : 'least'} left of its plan${at}${tail}${during}, ${left}.`
  }

  const which = `${rank}${isBiggest ? 'biggest' : 'smallest'} ${groupNouns[query.groupBy][0]}`
  // For a month `during` is empty, so the amount follows the merchant phrase directly, where " at
  // " could read as a second place.
  const joint = isMonth && query.scope.kind === 'merchant' ? ', ' : ' at '
  const charges = !isMonth && query.metric === 'spend' && row.count > 1 ? ` in ${row.count} charges` : ''
  return joinSentences([
    `${name} was the ${which}${at}${tail}${during}${joint}${amount}${ofWhat}${charges}${only}.`,
    tellTies(result),
    tellNone(result),
    row.topLeaf && `The largest category inside it was ${tellTopLeaf(row.topLeaf, query)}.`,
    leftOut,
  ])
}

const mostTies = 3

/** Seven months with the same amount have no highest one. */
function tellTies({ tied = [] }: QueryResult): string {
  // With six tied months, three are named and the rest become "3 others"; with four, the last is
  // "one other".
  if (tied.length === 0) return ''
  const names = tied.slice(0, mostTies).map(({ label }) => nameInAnswer(label))
  const others = tied.length - names.length
  if (others > 0) names.push(others === 1 ? 'one other' : `${others} others`)
  return `The same as ${joinWithAnd(names)}.`
}

function tellNone({ none = 0 }: QueryResult): string {
  return none > 0 ? `${counted(none, 'other month')} had none.` : ''
}

/**
 * Passes the figure on with a label of its own, "group top leaf", which plain `formatAmount` would
 * lose.
 */
function tellTopLeaf({ label, amount }: { label: string; amount: number }, query: Worksheet): string {
  return `${nameInAnswer(label)}, ${formatWorksheetMoney(amount, query, 'group top leaf')}`
}

/**
 * Relies on `tellExtreme` having checked that there is a first row.
 */
function tellExtremeRow({ query, rows, tied = [] }: QueryResult, words: ResultWords): string {
  const { subject, at, tail, bounds, when, nouns, kind } = words
  const { date, merchant } = rowParts(rows[0]!)
  const which = ordinalWord(query.rank) + (query.aggregate === 'max' ? 'biggest' : 'smallest')
  const noun = kind || query.metric === 'income' ? nouns[0] : 'single transaction'
  // The merchant asked about is already named in the sentence, so only the amount is told.
  const isSaid = query.scope.kind === 'merchant' && merchant.toLowerCase() === subject.toLowerCase()
  const amount = formatAmount(rows[0]!.amount)
  // Ties are told by merchant, once each. With the row at A and ties at A, B and B, only B is
  // named; ties at A alone say nothing.
  const others = new Set(tied.map((row) => rowParts(row).merchant))
  others.delete(merchant)
  const ties = others.size > 0 ? `, tied with ${joinWithAnd([...others])}` : ''
  const what = isSaid ? amount : `${merchant}, ${amount}`
  return `The ${which} ${noun}${bounds}${at}${tail} ${when} was ${what}${date && ` on ${plainDayLabel(date)}`}${ties}.`
}

/** What a transaction comes to on average. */
export function tellAverageRow({ query, total, averageOf }: QueryResult, words: ResultWords): string | null {
  // `total` holds the average itself: 90 across 3 rows arrives as a total of 30. Without any rows
  // there is no average to tell.
  if (query.aggregate !== 'average' || !averageOf || averageOf.n === 0) return null
  const { on, tail, bounds, when, nouns } = words
  const { sum, n } = averageOf
  return (
    `${formatAmount(total)} per ${nouns[0]}${bounds} on average${on}${tail} ${when}: ` +
    `${formatAmount(sum)} across ${counted(n, ...nouns)}.`
  )
}

/** What a month, a category or a merchant comes to on average. */
export function tellAverageGroup(result: QueryResult, words: ResultWords): string | null {
  const { query, rows, total, coverage } = result
  if (query.aggregate !== 'average' || rows.length === 0) return null
  const { on, tail, when, only, nouns, ofWhat } = words
  // The groups of a plan are called categories, whatever `groupBy` says.
  const [unit, units] = isPlan(query) ? groupNouns.category : groupNouns[query.groupBy]
  const figure = countsRows(query) ? counted(total, ...nouns) : formatAmount(total)
  const what = countsRows(query) ? '' : ofWhat
  // Only "account" gets "an", so another unit that begins with a vowel has to be added here.
  const each = `${figure} ${unit === 'account' ? 'an' : 'a'} ${unit}${what} on average${on}${tail}`
  const leftOut = coverage?.includes('left out') && coverage

  const isMonth = query.groupBy === 'month'
  // A single month is named, since a span would run from that month to itself.
  if (isMonth && rows.length === 1) {
    return joinSentences([`${each}, over the one month counted, ${rows[0]!.label}${only}.`, leftOut])
  }
  const across = rows.length > 1 ? ` across ${rows.length} ${units}` : ''
  // Sorted by key, as labels in alphabetical order would put April before January. `toSorted`
  // makes a copy, so `result.rows` keeps its order for later readers.
  const labels = rows
    .toSorted((one, other) => ((one.key ?? '') < (other.key ?? '') ? -1 : 1))
    .map(({ label }) => label)
  const span = isMonth ? `from ${labels[0]} to ${labels.at(-1)}` : when
  return joinSentences([`${each}${across}, ${span}${only}.`, leftOut])
}
