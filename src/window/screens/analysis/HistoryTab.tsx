/*
 * Draws the history of the months in three sections: tiles, a column chart with one column per
 * month, and a line chart that sets the chosen month beside the one before. The sections get the
 * same props and keep no state, so their order only decides the layout. The tiles and the columns
 * read analysis.history, while the line chart reads analysis.comparison and is cut by the day
 * count in facts. Amounts are worded here, so the charts receive plain numbers with finished
 * labels and tips.
 */
import { Target, TrendingUp, Wallet } from 'lucide-react'
import type { ReactNode } from 'react'
import { monthOf } from '../../../bridge/days.ts'
import type { MonthAnalysis } from '../../../payloads/month-analysis.ts'
import { today } from '../../app-state.ts'
import { DotColumnChart } from '../../charts/DotColumnChart.tsx'
import { MonthLinesChart } from '../../charts/MonthLinesChart.tsx'
import { Pill } from '../../controls/Pill.tsx'
import { uiMonthLabel, uiMonthName } from '../../texts/dates.ts'
import { formatMoney, withCents } from '../../texts/money.ts'
import { fillTemplate, splitTemplate } from '../../texts/templates.ts'
import { uiTexts } from '../../texts/ui-language.ts'
import { AnalysisCard } from './AnalysisCard.tsx'
import type { TabProps } from './AnalysisScreen.tsx'
import { AnalysisTile } from './AnalysisTile.tsx'
import { monthSpan } from './amount-texts.ts'
import { ChartLegend } from './ChartLegend.tsx'

type Period = MonthAnalysis['history']['periods'][number]

/** The month beside those before it. */
export function HistoryTab(props: TabProps) {
  return (
    <>
      <Tiles {...props} />
      <ByMonth {...props} />
      <AgainstLast {...props} />
    </>
  )
}

/**
 * Only periods flagged as averaged count here, both for the number under the average and for the
 * ranking. The average itself arrives finished in averageTotal, so the flag and that figure must
 * go on describing the same months.
 */
function Tiles({ analysis }: TabProps) {
  const texts = uiTexts.analysis
  const { periods, averageTotal } = analysis.history
  const averaged = periods.filter((period) => period.averaged)
  // Sorting keeps the earlier one of two equal months first.
  const ranked = averaged.filter(({ total }) => total > 0).toSorted((one, other) => other.total - one.total)
  const highest = ranked.at(0)
  // Takes the first month whose total equals the smallest one, so that a tie names the earlier
  // month, as it does for the highest. With totals of 500, 300 and 300, at(-1) supplies the 300
  // and find stops at the second entry. An empty ranking gives undefined.
  const lowest = ranked.find(({ total }) => total === ranked.at(-1)?.total)
  // Without a ranked month a tile falls back to a dash and a muted note. That also happens when
  // averaged months exist but none has a total above 0, while the average tile still shows its
  // figure.
  const figures = (period: Period | undefined) => ({
    value: period ? withCents(period.total) : '—',
    delta: <Pill tone="muted">{period ? uiMonthLabel(period.period) : texts.nothingYet}</Pill>,
  })
  return (
    <div className="tiles">
      <AnalysisTile
        icon={Wallet}
        label={texts.averageMonth}
        value={averaged.length > 0 ? formatMoney(averageTotal) : '—'}
        delta={<Pill tone="muted">{fillTemplate(texts.averagedCount, { n: averaged.length })}</Pill>}
        vs={monthSpan(averaged.map(({ period }) => period))}
      />
      <AnalysisTile icon={TrendingUp} label={texts.highest} {...figures(highest)} />
      <AnalysisTile icon={Target} tone="pos" label={texts.lowest} {...figures(lowest)} />
    </div>
  )
}

function ByMonth({ analysis, facts, onGo }: TabProps) {
  const texts = uiTexts.analysis
  const runningMonth = monthOf(today())
  const columns = analysis.history.periods.map(({ period, total, covered }) => {
    // Months are compared as text, which follows the calendar only while their keys put the year
    // first and pad the month.
    const isSoFar = period >= runningMonth
    // Missing coverage is asked first, so a running month without data gets the empty tip and not
    // the one for a month so far.
    const tip = !covered ? texts.byMonthTipEmpty : isSoFar ? texts.byMonthTipSoFar : texts.byMonthTip
    return {
      label: uiMonthName(period, true),
      value: total,
      faint: !covered,
      color: isSoFar ? 'var(--data-soft)' : undefined,
      tip: fillTemplate(tip, { month: uiMonthLabel(period), amount: withCents(total) }),
    }
  })
  const legend = [
    { color: 'var(--data)', label: texts.legendCompletedMonth },
    ...(facts.isUnfinished ? [{ color: 'var(--data-soft)', label: texts.legendThisMonth }] : []),
  ]
  return (
    <AnalysisCard
      title={texts.byMonthTitle}
      sub={
        facts.isUnfinished
          ? fillTemplate(texts.byMonthRunning, { month: uiMonthLabel(runningMonth) })
          : texts.byMonthCompleted
      }
      link={texts.linkTransactions}
      onLink={() => onGo('transactions')}
    >
      <DotColumnChart columns={columns} height={300} />
      <ChartLegend items={legend} />
    </AnalysisCard>
  )
}

/**
 * The chosen month's line stops at the day it has reached, while the one before is drawn in full:
 * with daysGone at 12, slice keeps 12 points. If the two are not comparable, the chart gets an
 * empty list and a muted note stands where the second legend entry would be.
 */
function AgainstLast({ month, analysis, overview, facts }: TabProps) {
  const texts = uiTexts.analysis
  const { data, totalCurrent, totalPrevious, isComparable } = analysis.comparison
  const names = { current: uiMonthName(month, true), previous: facts.previousName }
  const ownKey = facts.isUnfinished ? texts.keySoFar : texts.keyInFull
  return (
    <AnalysisCard title={texts.againstLastTitle} sub={texts.againstLastSub}>
      <MonthLinesChart
        days={overview.figures.length}
        current={data.slice(0, facts.daysGone).map(({ current }) => current)}
        previous={isComparable ? data.map(({ previous }) => previous) : []}
        plan={overview.figures.wholePlan ?? 0}
        labels={names}
      />
      <ul className="legend">
        <li className="name">
          <i className="stroke" />
          <span>{boldAmount(ownKey, names.current, totalCurrent)}</span>
        </li>
        {isComparable ? (
          <li className="name">
            <i className="stroke dashed" />
            <span>{boldAmount(texts.keyInFull, names.previous, totalPrevious)}</span>
          </li>
        ) : (
          <li className="muted">{fillTemplate(texts.noPrev, { month: names.previous })}</li>
        )}
      </ul>
    </AnalysisCard>
  )
}

/**
 * The month is filled in first and the amount's place is left standing, so that the text can be
 * split there. This lets the amount be bold wherever a language puts it in the sentence.
 */
function boldAmount(text: string, month: string, amount: number): ReactNode {
  const [before, after] = splitTemplate(fillTemplate(text, { month }), 'amount')
  return (
    <>
      {before}
      <b>{withCents(amount)}</b>
      {after}
    </>
  )
}
