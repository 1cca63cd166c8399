import {
  formatAmount,
  formatPercent,
  isSameAmount,
  roundMoney,
  roundPercent,
} from '../../budget/money/money-format.ts'
import { joinWithAnd } from '../../budget/names/joined-names.ts'
import { nameInAnswer } from '../../budget/names/name-in-answer.ts'
import { claimMetric, moneyClaim, percentClaim } from '../../budget/query/claims.ts'
import { comparisonSentence, countComparison } from '../../budget/query/comparison-sentence.ts'
import { periodRange } from '../../budget/query/periods.ts'
import type { Receipt, RunQuery } from '../../budget/query/query-records.ts'
import { readingChips } from '../../budget/query/reading-chips.ts'
import { capitalizeFirst, countText, periodPreposition } from '../../budget/query/sentence-words.ts'
import {
  countsRows,
  isExtreme,
  isMoneyIn,
  isPlan,
  isState,
  type Worksheet,
  withAllRows,
} from '../../budget/query/worksheet.ts'
import type { Answer, TurnState } from '../turn/turn-records.ts'
import { asTotals, type CombinedTurns, profitOf, worksheetOfAll } from './combine-turns.ts'
import type { Combining } from './combine-wording.ts'
import { runWorksheet } from './run-worksheet.ts'

/** A told figure with what it comes to. */
type Part = { worksheet: Worksheet; answer: Answer; result: Receipt; total: number }

/** Adds the figures of earlier answers, or sets them side by side. Null where they are of two kinds. */
export function combineFigures(combined: CombinedTurns, asked: Combining, runQuery: RunQuery): Answer | null {
  const turns = asked.measure ? measuredAgain(combined, asked.measure) : combined
  if (!turns) return null
  const parts = turns.figures.flatMap((worksheet) => partOf(worksheet, runQuery))
  if (parts.length < turns.figures.length || !areOfOneKind(parts, asked)) return null
  return asked.ask === 'sum' ? addUp(turns, parts, runQuery) : compare(turns, parts, asked, runQuery)
}

function partOf(worksheet: Worksheet, runQuery: RunQuery): Part[] {
  const answer = runWorksheet(worksheet, runQuery)
  const [result] = answer.results ?? []
  return answer.path === 'query' && result ? [{ worksheet, answer, result, total: result.total }] : []
}

/** "Which do I go to more often?" behind what was spent at two shops. */
function measuredAgain(turns: CombinedTurns, measure: 'count' | 'average'): CombinedTurns | null {
  const figures = turns.figures.map((worksheet): Worksheet | null => {
    const { metric, yearly, asCount, aggregate, ...rest } = worksheet
    if (metric !== 'spend' && metric !== 'count' && metric !== 'recurring') return null
    return measure === 'count'
      ? { ...rest, metric: 'count', aggregate: 'total', groupBy: 'none' }
      : { ...rest, metric: 'spend', aggregate: 'average', groupBy: 'none' }
  })
  return figures.includes(null) ? null : { ...turns, figures: figures as Worksheet[] }
}

/** Money is not added to a number of purchases, nor what came in to what was spent. */
function areOfOneKind(parts: readonly Part[], { ask, aMonth }: Combining): boolean {
  if (aMonth && !parts.every((part) => isAMonth(part.worksheet))) return false
  const [{ worksheet: first, result }] = parts
  const isOwed = ({ rows }: Receipt) => rows.some(({ owed }) => owed)
  return parts.every(({ worksheet, result: other }) => {
    if (countsRows(worksheet) !== countsRows(first)) return false
    if (isState(worksheet) || isState(first)) {
      const isMonthly = [worksheet, first].every(isAMonth)
      if (worksheet.metric !== first.metric && !isMonthly) return false
      return isPlan(worksheet) || ask === 'sum' || isOwed(other) === isOwed(result)
    }
    if (ask !== 'sum') return true
    const isAveraged = worksheet.aggregate === 'average' || first.aggregate === 'average'
    return comesIn(worksheet) === comesIn(first) && (!isAveraged || [worksheet, first].every(isAMonth))
  })
}

function comesIn(worksheet: Worksheet): boolean {
  return isMoneyIn(worksheet) || worksheet.rows === 'refunds'
}

/** Whether a figure is that of a month: what a charge costs each month can stand beside it. */
function isAMonth({ metric, period, aggregate, groupBy }: Worksheet): boolean {
  if (metric === 'recurring') return true
  if (metric !== 'spend' && metric !== 'outflow') return false
  return aggregate === 'average' ? groupBy === 'month' : period.kind === 'month'
}

function addUp(turns: CombinedTurns, parts: readonly Part[], runQuery: RunQuery): Answer | null {
  const [{ worksheet }] = parts
  const all = worksheet.metric === 'balance' ? balancesOf(parts) : worksheetOfAll(turns)
  const whole = all && runWorksheet(all, runQuery)
  const combined = turns.figures
  const total = whole?.results?.[0]?.total
  const sum = sumOf(parts)
  // What is owed takes away from what there is, so only the ledger itself adds balances.
  if (worksheet.metric === 'balance')
    return whole?.path === 'query' ? { ...whole, state: { ...whole.state, combined }, readAs } : null
  const isWhole = whole?.path === 'query' && total !== undefined && isSameAmount(total, sum)
  if (isWhole && all!.groupBy !== 'none' && all!.metric !== 'recurring') {
    return { ...whole, state: { ...whole.state, combined }, readAs }
  }
  return isWhole ? tellSum(parts, parts, { query: all!, combined }) : addOnce(parts, combined, runQuery)
}

function sumOf(parts: readonly Part[]): number {
  return roundMoney(parts.reduce((sum, { total }) => sum + total, 0))
}

/** Adds figures that no worksheet holds together, and none twice: what was paid at Costco lies in Groceries as well. */
function addOnce(parts: readonly Part[], combined: Worksheet[], runQuery: RunQuery): Answer | null {
  const rows = parts.map((part) => rowsOf(part, runQuery))
  const holders = parts.map((part, at) => {
    const holder = rows.findIndex((other, index) => {
      const isInside = index !== at && rows[at].size > 0 && rows[at].isSubsetOf(other)
      return isInside && (other.size > rows[at].size || index < at)
    })
    return { part, holder: parts[holder] }
  })
  const counted = parts.filter((_, at) => !holders[at].holder)
  const left = rows.filter((_, at) => !holders[at].holder)
  if (left.some((each, at) => left.slice(at + 1).some((other) => !each.isDisjointFrom(other)))) {
    const names = joinWithAnd(counted.map((part) => nameAmong(part, parts)))
    const text = `${names} have transactions in common, so their sum would count these twice. Ask about each on its own.`
    return { path: 'clarify', text }
  }
  const inside = holders.flatMap(({ part, holder }) => {
    const name = () => `${nameAmong(part, parts)} (${figureText(part, part.total)})`
    return holder ? [` ${name()} lies within ${nameAmong(holder, parts)} and is counted once.`] : []
  })
  const answer = tellSum(counted, parts, { combined })
  return { ...answer, text: answer.text + inside.join('') }
}

function figureText({ worksheet }: Part, value: number): string {
  return countsRows(worksheet) ? countText(value) : formatAmount(value)
}

/** `parts` are all that were asked about, among which each has its name. */
function tellSum(counted: readonly Part[], parts: readonly Part[], state: TurnState): Answer {
  const [first] = counted
  const sum = sumOf(counted)
  const told = counted
    .toReversed()
    .map((part) => `${figureText(part, part.total)} (${nameAmong(part, parts)})`)
  const each = parts.some(({ worksheet }) => worksheet.metric === 'recurring') ? ' a month' : ''
  return {
    path: 'query',
    text: `Together ${figureText(first, sum)}${each}${counted.length > 1 ? `: ${joinWithAnd(told)}` : ''}.`,
    state,
    results: parts.map(({ result }) => result),
    claims: countsRows(first.worksheet)
      ? []
      : [moneyClaim(sum, claimMetric(first.worksheet), { label: 'sum' })],
    readAs,
  }
}

/** The transactions behind a figure, or the charges behind what repeats. */
function rowsOf({ worksheet, result }: Part, runQuery: RunQuery): ReadonlySet<string> {
  if (worksheet.metric === 'recurring') return new Set(result.rows.map(({ label }) => label))
  if (isState(worksheet)) return new Set()
  const isOneRow = isExtreme(worksheet) || worksheet.latest
  const listed = isOneRow
    ? { error: undefined, result }
    : runQuery({ ...withAllRows(worksheet), groupBy: 'transaction' })
  return new Set(listed.error === undefined ? listed.result.rows.flatMap(({ key }) => key ?? []) : [])
}

/** All accounts behind several balances, each once. */
function balancesOf(parts: readonly Part[]): Worksheet {
  const names = [...new Set(parts.flatMap(({ result }) => result.rows.map(({ label }) => label)))]
  const { accountKind, ...rest } = parts[0].worksheet
  return {
    ...rest,
    scope: { kind: 'all' },
    account: undefined,
    among: { kind: 'account', names },
    groupBy: 'account',
  }
}

// What was said names nothing that a worksheet could be held against.
const readAs = ''

function compare(
  turns: CombinedTurns,
  all: readonly Part[],
  asked: Combining,
  runQuery: RunQuery,
): Answer | null {
  if (asked.isProfit) return { ...runWorksheet(profitOf(turns.figures), runQuery), readAs }
  const parts = asked.ask === 'which' && turns.by !== 'period' ? withoutInner(all, runQuery) : all
  if (parts.length < 2) return null
  const ordered = asked.ask === 'which' ? bySize(parts, asked.lowest === true) : parts
  const [first, second] = ordered
  if (asked.inPercent) return tellPercent(first, second, turns)
  if (parts.length === 2 && !asked.aYear && turns.by === 'period' && canCompareTimes(first.worksheet)) {
    const against = { compare: 'previous', compareWith: second.worksheet.period, framing: 'which' } as const
    const answer = runWorksheet({ ...first.worksheet, ...against }, runQuery)
    // Where the ledger begins within one of the times it would count less of both than was told.
    const isTold = answer.results?.every(({ total }) => isSameAmount(total, first.total))
    if (answer.path === 'query' && isTold) return { ...answer, readAs }
  }
  const beside = setBeside(ordered, asked)
  if (!beside) return null
  const figures = parts.map(({ worksheet }) => worksheet)
  const totals = asTotals(figures)
  const sum = worksheetOfAll({ ...turns, figures: totals })
  const whole = sum && runWorksheet(sum, runQuery)
  // "And in April?" goes on from all of them, if one worksheet holds them and nothing else.
  const isAveraged = totals.some((total, at) => total !== figures[at])
  const isWhole =
    whole?.path === 'query' && (isAveraged || isSameAmount(whole.results![0].total, sumOf(parts)))
  return {
    ...beside,
    path: 'query',
    state: { ...(isWhole && whole.state), combined: figures },
    results: ordered.map(({ result }) => result),
    readAs,
  }
}

/** "In percent?" behind a difference. */
function tellPercent(first: Part, second: Part, { figures }: CombinedTurns): Answer | null {
  const [total, other] = [first, second].map(sizeOf)
  if (!(other > 0)) return null
  const percent = roundPercent((Math.abs(total - other) / other) * 100)
  const [name, otherName] = [first, second].map((part) => nameAmong(part, [first, second]))
  const sides = `${name} was ${figureText(first, total)}, ${otherName} ${figureText(second, other)}`
  return {
    path: 'query',
    text: `${capitalizeFirst(sides)}: ${formatPercent(percent)} ${total < other ? 'less' : 'more'}.`,
    state: { combined: figures },
    results: [first.result, second.result],
    claims: [percentClaim(percent, { label: 'difference' })],
    readAs,
  }
}

/** Food is more than restaurants whatever was bought: each row is looked at once, by the finer names if there are two. */
function withoutInner(parts: readonly Part[], runQuery: RunQuery): readonly Part[] {
  const rows = parts.map((part) => rowsOf(part, runQuery))
  const isWithin = (one: number, other: number) =>
    rows[one].size > 0 && rows[one].size < rows[other].size && rows[one].isSubsetOf(rows[other])
  const outer = parts.filter((_, at) => !parts.some((_, other) => isWithin(at, other)))
  return outer.length > 1 ? outer : parts.filter((_, at) => !parts.some((_, other) => isWithin(other, at)))
}

function canCompareTimes(worksheet: Worksheet): boolean {
  return (
    !isState(worksheet) &&
    worksheet.aggregate === 'total' &&
    !worksheet.latest &&
    worksheet.among?.kind !== 'month'
  )
}

function bySize(parts: readonly Part[], isLowest: boolean): Part[] {
  const largest = parts.toSorted((one, other) => sizeOf(other) - sizeOf(one))
  return isLowest ? largest.reverse() : largest
}

function sizeOf({ total, worksheet }: Part): number {
  // What is over a plan is less than nothing.
  return worksheet.metric === 'net' || worksheet.metric === 'remaining' ? total : Math.abs(total)
}

/** The first in its own sentence, and the others against it. */
function setBeside(parts: readonly Part[], asked: Combining): Pick<Answer, 'text' | 'claims'> | null {
  const [first, second, ...others] = parts
  const { worksheet, answer } = first
  const [query, total] = [{ ...worksheet, framing: 'which' as const }, sizeOf(first)]
  const against = { label: nameAmong(second, parts), total: sizeOf(second) }
  const isCount = countsRows(worksheet)
  const difference = roundMoney(Math.abs(total - against.total))
  const claims = [difference, difference * 12].map((value) =>
    moneyClaim(value, claimMetric(worksheet), { label: 'difference' }),
  )
  const sentence = isCount ? countComparison(total, against) : comparisonSentence({ query, total, against })
  const rest = others.map((part) => {
    const figure = isCount ? countText(sizeOf(part)) : formatAmount(sizeOf(part))
    return ` ${nameAmong(part, parts)} was ${figure}.`
  })
  const text = `${answer.text} ${sentence}${rest.join('')}`
  if (!asked.aYear) return { text, claims: isCount ? [] : claims }
  if (!parts.every((part) => isAMonth(part.worksheet)) || isCount) return null
  const year = roundMoney(difference * 12)
  return { text: `${text} That is ${formatAmount(year)} a year: 12 × ${formatAmount(difference)}.`, claims }
}

/** What a figure is called beside the others: by what tells it from them. */
function nameAmong({ worksheet }: Part, parts: readonly Part[]): string {
  const all = parts.map((part) => namesOf(part.worksheet))
  const own = namesOf(worksheet)
  const names = own.names.filter((name) => !all.every((other) => other.names.includes(name)))
  const isOfOneMeasure = all.every(({ measure }) => measure === own.measure)
  // "Money in", or "Spending" beside groceries.
  if (!isOfOneMeasure || (names.length === 0 && all.some((other) => other.names.length > own.names.length))) {
    names.unshift(own.measure)
  }
  // Interest that was earned has the name of the interest that was paid.
  const isNameless = names.length === 0 && all.every(({ time }) => time === own.time)
  const name = isNameless
    ? isMoneyIn(worksheet)
      ? 'what came in'
      : 'what was paid'
    : nameInAnswer(names.join(' · '))
  if ((isState(worksheet) && !isPlan(worksheet)) || all.every(({ time }) => time === own.time)) return name
  return name ? `${name} ${periodPreposition(worksheet.period)} ${own.time}` : own.time
}

function namesOf(worksheet: Worksheet): { measure: string; names: string[]; time: string } {
  const labels = new Map(readingChips(worksheet).map(({ key, label }) => [key, label]))
  const names = isNarrow(worksheet) ? labels.get('scope')!.split(' · ') : []
  const leftOut = labels.get('exclusions')
  if (leftOut) names.push(leftOut)
  return { measure: labels.get('measure')!, names, time: periodRange(worksheet.period).label }
}

function isNarrow({ scope, among, category, account, accountKind }: Worksheet): boolean {
  return scope.kind !== 'all' || Boolean(among || category || account || accountKind)
}
