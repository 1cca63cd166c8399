/*
 * Draws the body of a month that has dots: the amount spent with a phrase beside it, the
 * comparison and plan notes, the chart, and a key to its colours. Figures come from the overview
 * and the daily series from dots, which MonthSection passes only when they exist. The month before
 * appears in the chart and in the key only while this month is running.
 */
import { type CSSProperties, useMemo } from 'react'
import type { PaceDots } from '../../../budget/figures/pace.ts'
import type { MonthOverview } from '../../../payloads/month-overview.ts'
import { SpendingDotsChart } from '../../charts/SpendingDotsChart.tsx'
import { LeadFigure } from '../../controls/LeadFigure.tsx'
import { categoryLabel } from '../../texts/category-label.ts'
import { uiMonthName } from '../../texts/dates.ts'
import { withCents } from '../../texts/money.ts'
import { fillTemplate } from '../../texts/templates.ts'
import { uiTexts } from '../../texts/ui-language.ts'
import { comparedText, dotsDescription, planNotes } from './month-texts.ts'

type Props = { overview: MonthOverview; dots: PaceDots }

/** What the month has spent, how that compares, and how it grew from day to day. */
export function SpendingDotsBody({ overview, dots }: Props) {
  const texts = uiTexts.spending.dots
  const { spent, wholePlan, isRunning, length } = overview.figures
  const carried = overview.summary.totals.rollover
  // Set to null for a month that is over, which takes the earlier month out of the chart's name
  // and series and out of the key at once.
  const lastMonth = isRunning ? dots.lastMonth : null
  const compared = comparedText(overview)
  // The chart draws its dots again for another list.
  const colors = useMemo(() => dots.groups.map(({ color }) => color), [dots.groups])
  // With a whole plan the phrase sets the amount against it, and mentions the carry only when it
  // is above zero: a plan of 500 with 40 carried in uses ofPlannedCarry. Without one it only says
  // that the money was spent, or spent so far.
  const beside =
    wholePlan !== null
      ? fillTemplate(carried > 0 ? texts.ofPlannedCarry : texts.ofPlanned, {
          amount: withCents(wholePlan),
          carry: withCents(carried),
        })
      : isRunning
        ? texts.spentSoFar
        : texts.spent
  return (
    <>
      <p className="spent">
        <LeadFigure amount={spent} /> {beside}
      </p>
      {[compared, ...planNotes(overview.figures)].map(
        (line) =>
          line && (
            <p key={line} className="compared">
              {line}
            </p>
          ),
      )}
      <SpendingDotsChart
        month={overview.month}
        lastMonth={lastMonth?.month ?? null}
        days={length}
        running={isRunning}
        thisDays={dots.thisMonth.days}
        lastDays={lastMonth?.days ?? null}
        colors={colors}
        plan={wholePlan}
        describe={(unit) => dotsDescription(overview, unit)}
      />
      <ul>
        {largestGroups(dots).map(({ id, name, color, spent }) => (
          <li key={id} className="name">
            <i className="dot" style={{ '--dot': color } as CSSProperties} />
            {categoryLabel(name)} <b>{withCents(spent)}</b>
          </li>
        ))}
        {lastMonth && (
          <li className="name">
            <i className="dot ring" />
            {fillTemplate(texts.lastKey, { month: uiMonthName(lastMonth.month) })}
          </li>
        )}
      </ul>
    </>
  )
}

/**
 * Picks the groups for the key. It returns copies with a spent field, so the order in dots, on
 * which the chart colours depend, stays as it is.
 */
function largestGroups({ groups, thisMonth }: PaceDots) {
  // The last day's entry is read as the total of the month so far, so the days have to hold
  // running sums. A month without days gives an empty list, and then no group is named.
  const totals = thisMonth.days.at(-1) ?? []
  // Totals belong to groups by position, so they have to be joined before filtering and sorting
  // move anything. Totals of 120, 0, 45, 80 and 10 lose the zero, sort to 120, 80, 45, 10 and end
  // as the first three.
  return groups
    .map((group, index) => ({ ...group, spent: totals[index] ?? 0 }))
    .filter(({ spent }) => spent > 0)
    .sort((one, other) => other.spent - one.spent)
    .slice(0, 3)
}
