import { formatAmount } from '../../budget/money/money-format.ts'
import { nameInAnswer } from '../../budget/names/name-in-answer.ts'
import { periodRange } from '../../budget/query/periods.ts'
import type { Receipt, RunQuery } from '../../budget/query/query-records.ts'
import { readingChips } from '../../budget/query/reading-chips.ts'
import { countText, periodPreposition } from '../../budget/query/sentence-words.ts'
import {
  countsRows,
  isExtreme,
  isMoneyIn,
  isPlan,
  isState,
  type Worksheet,
  withAllRows,
} from '../../budget/query/worksheet.ts'
import type { Answer } from '../turn/turn-records.ts'
import { answeredRows } from './answered-rows.ts'
import { runWorksheet } from './run-worksheet.ts'

/** A figure that was told, with what it comes to. */
export type ToldFigure = { worksheet: Worksheet; answer: Answer; result: Receipt; total: number }

/** The figure of a worksheet; none where it has no answer. */
export function toldFigure(worksheet: Worksheet, runQuery: RunQuery): ToldFigure[] {
  const answer = runWorksheet(worksheet, runQuery)
  const [result] = answer.results ?? []
  return answer.path === 'query' && result ? [{ worksheet, answer, result, total: result.total }] : []
}

/** A value in the measure of a figure: money, or a number of rows. */
export function figureText({ worksheet }: ToldFigure, value: number): string {
  return countsRows(worksheet) ? countText(value) : formatAmount(value)
}

/** How large it is beside others. */
export function sizeOf({ total, worksheet }: ToldFigure): number {
  // What is over a plan is less than nothing.
  return worksheet.metric === 'net' || worksheet.metric === 'remaining' ? total : Math.abs(total)
}

/** The transactions behind a figure, or the charges behind what repeats. */
export function rowsBehind({ worksheet, result }: ToldFigure, runQuery: RunQuery): ReadonlySet<string> {
  if (worksheet.metric === 'recurring') return new Set(result.rows.map(({ label }) => label))
  if (isState(worksheet)) return new Set()
  const isOneRow = isExtreme(worksheet) || worksheet.latest
  const rows = isOneRow
    ? result.rows
    : answeredRows({ ...withAllRows(worksheet), groupBy: 'transaction' }, runQuery)
  return new Set(rows.flatMap(({ key }) => key ?? []))
}

/** What a figure is called beside others: by what tells it from them. */
export function nameAmong({ worksheet }: ToldFigure, all: readonly ToldFigure[]): string {
  const others = all.map((figure) => namesOf(figure.worksheet))
  const own = namesOf(worksheet)
  const isOfOneTime = others.every(({ time }) => time === own.time)
  const isOfOneMeasure = others.every(({ measure }) => measure === own.measure)
  const names = own.names.filter((name) => !others.every((other) => other.names.includes(name)))
  // "Money in", or "Spending" beside groceries.
  if (
    !isOfOneMeasure ||
    (names.length === 0 && others.some((other) => other.names.length > own.names.length))
  ) {
    names.unshift(own.measure)
  }
  // Interest that was earned has the name of the interest that was paid.
  const isNameless = names.length === 0 && isOfOneTime
  const name = isNameless
    ? isMoneyIn(worksheet)
      ? 'what came in'
      : 'what was paid'
    : nameInAnswer(names.join(' · '))
  if ((isState(worksheet) && !isPlan(worksheet)) || isOfOneTime) return name
  return name ? `${name} ${periodPreposition(worksheet.period)} ${own.time}` : own.time
}

/** The time that all figures have in common, behind a blank. */
export function timeOfAll(figures: readonly ToldFigure[]): string {
  const [time, ...others] = new Set(
    figures.map(({ worksheet }) => {
      const { period } = worksheet
      return isState(worksheet) ? '' : ` ${periodPreposition(period)} ${periodRange(period).label}`
    }),
  )
  return others.length > 0 ? '' : (time ?? '')
}

function namesOf(worksheet: Worksheet): { measure: string; names: string[]; time: string } {
  const labels = new Map(readingChips(worksheet).map(({ key, label }) => [key, label]))
  const names = isNarrow(worksheet) ? labels.get('scope')!.split(' · ') : []
  names.push(...(['share', 'exclusions'] as const).flatMap((key) => labels.get(key) ?? []))
  return { measure: labels.get('measure')!, names, time: periodRange(worksheet.period).label }
}

function isNarrow({ scope, among, category, account, accountKind }: Worksheet): boolean {
  return scope.kind !== 'all' || Boolean(among || category || account || accountKind)
}
