/*
 * Answers questions about planned and remaining money from one month's budget. The worksheet
 * becomes a category test, the test narrows the budget lines, and the aggregate then decides
 * between an average, one ranked line and a total with all its rows. Planned and remaining share
 * this path and differ in which amount of a line is read and in the sort direction.
 */
import { type BudgetLine, budgetMonth, countedLines } from '../figures/month-plan.ts'
import { isPlanForSpending } from '../figures/plan-lines.ts'
import { sum } from '../figures/spending.ts'
import { roundMoney } from '../money/money-format.ts'
import { currentMonth } from '../money/today.ts'
import { nameInAnswer } from '../names/name-in-answer.ts'
import { formatReceiptMoney } from './claims.ts'
import type { QueryBase, QueryResult } from './query-records.ts'
import { findCategory } from './row-choice.ts'
import type { Worksheet } from './worksheet.ts'

/** What is planned for a month, or what is left of it, line by line. */
export function runPlanQuery(worksheet: Worksheet, base: QueryBase): QueryResult {
  const { metric, period, scope, sort, onlyOver } = worksheet
  // Any period that is not a single month is answered with the current month.
  const { lines, totals, unplanned } = budgetMonth(period.kind === 'month' ? period.month : currentMonth())
  const isAskedFor = categoryTest(worksheet)
  // Lines of a named category are kept even when they are within their target, so the filter for
  // overspending is off there.
  const isOnlyOver = onlyOver === true && scope.kind !== 'category'
  // Lines without a plan drop out. When only overspent lines are wanted, one with exactly 0 left
  // is dropped as well. The filter makes a new array, so the sorts below leave the month's own
  // lines in place.
  const asked = lines.filter(
    (line) =>
      line.planned > 0 &&
      (isAskedFor ?? isPlanForSpending)(line.categoryId) &&
      !(isOnlyOver && line.remaining >= 0),
  )
  const amountOf = (line: BudgetLine) => (metric === 'planned' ? line.planned : line.remaining)
  // The largest plan comes first, and what is most overspent.
  if (sort === 'amount') {
    // Plans sort downwards and what remains sorts upwards, so -50 comes before 20.
    const direction = metric === 'planned' ? -1 : 1
    asked.sort((one, other) => direction * (amountOf(one) - amountOf(other)))
  }
  const whole = metric === 'planned' ? totals.plan : totals.remaining
  // Depends on the plan of the whole month, not on the lines asked for: a filter that matches
  // nothing does not make the result empty.
  const result = { ...base, empty: totals.plan <= 0 }
  const rowOf = (line: BudgetLine) => ({
    label: line.name,
    amount: amountOf(line),
    count: 0,
    planned: line.planned,
    delta: line.remaining,
  })
  if (worksheet.aggregate === 'average') {
    // Both the sum and the divisor use the counted lines, and so do the rows. The check on the
    // length avoids dividing by zero.
    const counted = countedLines(asked)
    const total = counted.length > 0 ? roundMoney(totalOf(counted, amountOf) / counted.length) : 0
    return { ...result, total, rows: counted.map(rowOf) }
  }
  if (worksheet.aggregate !== 'total') {
    const direction = worksheet.aggregate === 'max' ? -1 : 1
    asked.sort((one, other) => direction * (amountOf(one) - amountOf(other)))
    // Ranks start at 1, so rank 2 reads index 1. Past the end, `beyond` carries how many lines
    // there were.
    const found = asked.at((worksheet.rank ?? 1) - 1)
    if (!found) return { ...result, total: 0, rows: [], beyond: asked.length }
    return { ...result, total: amountOf(found), rows: [rowOf(found)] }
  }
  // A plan for the whole month also pays for what has no target.
  const paysForOthers = metric === 'remaining' && !isOnlyOver && !totals.isPartial && asked.length > 0
  // Without a category test the optional call gives undefined, and every unplanned category is
  // kept.
  const others = paysForOthers ? unplanned.filter(({ id }) => isAskedFor?.(id) ?? true) : []
  // With 250 left on the lines asked for and 40 spent in categories without a target, 210 is left.
  const ofAsked = totalOf(countedLines(asked), amountOf) - sum(others.map(({ spent }) => spent))
  return {
    ...result,
    total: isAskedFor || isOnlyOver ? roundMoney(ofAsked) : whole,
    rows: [
      ...asked.map(rowOf),
      ...others.map(({ name, spent }) => ({
        ...{ label: name, count: 0, planned: 0 },
        ...{ amount: -spent, delta: -spent },
      })),
    ],
    ...(metric === 'remaining' &&
      !isAskedFor &&
      totals.besidePlan > 0 && { note: tellUnplanned(totals.besidePlan, unplanned) }),
  }
}

/** What was spent beside a plan, and where, most first. */
export function tellUnplanned(spent: number, categories: readonly { name: string }[]): string {
  // Takes the first category as the largest, so the order of the list matters, and it needs at
  // least one name.
  const amount = formatReceiptMoney(spent, 'spend', { label: 'plan.beside' })
  const [largest, another] = categories.map(({ name }) => nameInAnswer(name))
  return `${amount} was spent without a target, ${another ? 'most of all ' : ''}on ${largest}.`
}

function totalOf(lines: readonly BudgetLine[], amountOf: (line: BudgetLine) => number): number {
  return roundMoney(sum(lines.map(amountOf)))
}

/** Which categories are asked for; null for the whole plan. */
function categoryTest({ scope, category, among, exclude = [] }: Worksheet): ((id: number) => boolean) | null {
  // Each condition that is set gives one set of ids. A name that finds no category gives an empty
  // set, which lets nothing through.
  const wanted = [
    scope.kind === 'category' && idsUnder([scope.name]),
    category !== undefined && idsUnder([category]),
    among?.kind === 'category' && idsUnder(among.names),
  ].filter((ids) => ids !== false)
  // Exclusions that name no category add nothing here.
  const leftOut = idsUnder(
    exclude.flatMap(({ category, scope }) => category ?? (scope?.kind === 'category' ? scope.name : [])),
  )
  if (wanted.length === 0 && leftOut.size === 0) return null
  // A category must be in every wanted set, and one exclusion is enough to drop it.
  return (id) => wanted.every((ids) => ids.has(id)) && !leftOut.has(id)
}

function idsUnder(names: readonly string[]): ReadonlySet<number> {
  return new Set(names.flatMap((name) => [...(findCategory(name)?.ids ?? [])]))
}
