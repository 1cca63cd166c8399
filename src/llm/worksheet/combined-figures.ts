import {
  formatAmount,
  formatPercent,
  isSameAmount,
  roundMoney,
  roundPercent,
} from '../../budget/money/money-format.ts'
import { claimMetric, moneyClaim, percentClaim } from '../../budget/query/claims.ts'
import { comparisonSentence, countComparison } from '../../budget/query/comparison-sentence.ts'
import { sideNote } from '../../budget/query/periods.ts'
import type { Receipt, RunQuery } from '../../budget/query/query-records.ts'
import { capitalizeFirst, countText } from '../../budget/query/sentence-words.ts'
import { countsRows, isMoneyIn, isPlan, isState, type Worksheet } from '../../budget/query/worksheet.ts'
import type { Answer } from '../turn/turn-records.ts'
import { addFigures, sumOf } from './added-figures.ts'
import { asTotals, type CombinedTurns } from './combine-turns.ts'
import type { Combining } from './combine-wording.ts'
import { runWorksheet } from './run-worksheet.ts'
import {
  figureText,
  nameAmong,
  rowsBehind,
  sizeOf,
  type ToldFigure,
  timeOfAll,
  toldFigure,
} from './told-figures.ts'
import { profitOf, worksheetOfAll } from './worksheet-of-all.ts'

/** Adds the figures of earlier answers, or sets them side by side. Null where they are of two kinds. */
export function combineFigures(combined: CombinedTurns, asked: Combining, runQuery: RunQuery): Answer | null {
  if (asked.isAverage) return averageOf(combined, runQuery)
  const turns = asked.measure ? measuredAgain(combined, asked.measure) : combined
  if (!turns) return null
  const parts = turns.figures.flatMap((worksheet) => toldFigure(worksheet, runQuery))
  if (parts.length < turns.figures.length) return null
  // What was spent can be a part of what came in, or of what was planned.
  if (asked.inPercent !== 'part' && !areOfOneKind(parts, asked)) return null
  const answer =
    asked.ask === 'sum' ? addFigures(turns, parts, runQuery) : compare(turns, parts, asked, runQuery)
  // What was said names nothing that a worksheet could be held against.
  return answer && { ...answer, readAs: '' }
}

/** "The average of the three" behind three months. Several names have no average of their own. */
function averageOf(turns: CombinedTurns, runQuery: RunQuery): Answer {
  const areMonths = turns.figures.every(
    (figure) => figure.period.kind === 'month' && figure.aggregate === 'total' && !isState(figure),
  )
  const all = turns.by === 'period' && areMonths ? worksheetOfAll(turns) : null
  if (!all) return { path: 'clarify', text: onlyMonths }
  return { ...runWorksheet({ ...all, groupBy: 'month', aggregate: 'average' }, runQuery), readAs: '' }
}

const onlyMonths =
  'I can work out an average over months, but not over several names. Ask about one of them, for example "average groceries per month this year".'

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
function areOfOneKind(parts: readonly ToldFigure[], { ask }: Combining): boolean {
  const [{ worksheet: first, result }] = parts
  const isOwed = ({ rows }: Receipt) => rows.some(({ owed }) => owed)
  return parts.every(({ worksheet, result: other }) => {
    if (countsRows(worksheet) !== countsRows(first)) return false
    if (isState(worksheet) || isState(first)) {
      const isMonthly = [worksheet, first].every(isAMonth)
      if (worksheet.metric !== first.metric && !isMonthly) return false
      return isPlan(worksheet) || ask !== 'which' || isOwed(other) === isOwed(result)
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

function compare(
  turns: CombinedTurns,
  all: readonly ToldFigure[],
  asked: Combining,
  runQuery: RunQuery,
): Answer | null {
  if (asked.isProfit) return runWorksheet(profitOf(turns.figures), runQuery)
  const parts = asked.ask === 'which' && turns.by !== 'period' ? withoutInner(all, runQuery) : all
  if (parts.length < 2) return null
  const ordered = asked.ask === 'which' ? bySize(parts, asked.lowest === true) : parts
  const [first, second] = ordered
  if (asked.inPercent) return tellPercent([first, second], turns, asked.inPercent)
  if (parts.length === 2 && !asked.aYear && turns.by === 'period' && canCompareTimes(first.worksheet)) {
    const against = { compare: 'previous', compareWith: second.worksheet.period, framing: 'which' } as const
    const answer = runWorksheet({ ...first.worksheet, ...against }, runQuery)
    // Where the ledger begins within one of the times it would count less of both than was told.
    const isTold = answer.results?.every(({ total }) => isSameAmount(total, first.total))
    if (answer.path === 'query' && isTold) return answer
  }
  const beside = setBeside(ordered, asked)
  if (!beside) return null
  const figures = parts.map(({ worksheet }) => worksheet)
  const totals = asTotals(figures)
  const sum = worksheetOfAll({ ...turns, figures: totals })
  const whole = sum && runWorksheet(sum, runQuery)
  // "And in April?" goes on from all of them, if one worksheet holds them and nothing else.
  const isAveraged = totals.some((total, at) => total !== figures[at])
  const isOwed = parts.map(({ result }) => result.rows.some(({ owed }) => owed === true))
  const isWhole =
    isOwed.every((each) => each === isOwed[0]) &&
    whole?.path === 'query' &&
    (isAveraged || isSameAmount(whole.results![0].total, sumOf(parts)))
  return {
    ...beside,
    path: 'query',
    state: { ...(isWhole && whole.state), combined: figures },
    results: ordered.map(({ result }) => result),
  }
}

/** "In percent?" behind a difference, what part one figure is of the other, or how many times as much. */
function tellPercent(
  both: readonly ToldFigure[],
  { figures }: CombinedTurns,
  asked: NonNullable<Combining['inPercent']>,
): Answer | null {
  const [total, other] = both.map(sizeOf)
  if (!(other > 0)) return null
  const percent = roundPercent(((asked === 'part' ? total : Math.abs(total - other)) / other) * 100)
  const [name, otherName] = both.map((part) => nameAmong(part, both))
  const [figure, otherFigure] = both.map((part) => figureText(part, sizeOf(part)))
  const sides = capitalizeFirst(`${name} was ${figure}, ${otherName} ${otherFigure}`)
  const [{ worksheet }, { worksheet: against }] = both
  const note = sideNote({ ...worksheet, compare: 'previous', compareWith: against.period })
  const texts = {
    more: () => `${sides}: ${formatPercent(percent)} ${total < other ? 'less' : 'more'}.`,
    part: () =>
      `${figure} (${name}) is ${formatPercent(percent)} of ${otherFigure} (${otherName})${timeOfAll(both)}.`,
    times: () => `${sides}: ${countText(roundPercent(total / other))} times as much.`,
  }
  return {
    path: 'query',
    text: [texts[asked](), note].filter(Boolean).join(' '),
    state: { combined: figures },
    results: both.map(({ result }) => result),
    claims: [percentClaim(percent, { label: 'difference' })],
  }
}

/** Food is more than restaurants whatever was bought: each row is looked at once, by the finer names if there are two. */
function withoutInner(parts: readonly ToldFigure[], runQuery: RunQuery): readonly ToldFigure[] {
  const rows = parts.map((part) => rowsBehind(part, runQuery))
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

function bySize(parts: readonly ToldFigure[], isLowest: boolean): ToldFigure[] {
  const largest = parts.toSorted((one, other) => sizeOf(other) - sizeOf(one))
  return isLowest ? largest.reverse() : largest
}

/** The first in its own sentence, and the others against it. */
function setBeside(parts: readonly ToldFigure[], asked: Combining): Pick<Answer, 'text' | 'claims'> | null {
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
  const rest = others.map((part) => ` ${nameAmong(part, parts)} was ${figureText(part, sizeOf(part))}.`)
  const text = `${answer.text} ${sentence}${rest.join('')}`
  if (!asked.aYear) return { text, claims: isCount ? [] : claims }
  if (!parts.every((part) => isAMonth(part.worksheet)) || isCount) return null
  const year = roundMoney(difference * 12)
  return { text: `${text} That is ${formatAmount(year)} a year: 12 × ${formatAmount(difference)}.`, claims }
}
