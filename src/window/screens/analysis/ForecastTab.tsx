/*
 * Puts the projection from the analysis into tiles, a column chart, a line of advice and two cards
 * on bills and surplus. The chart runs from recorded months over the current one to estimated
 * ones, and `forecastColumn` decides for each how much of its column is drawn hollow. Amounts
 * already spent are shown with cents, estimates without. The tiles also use the month's own
 * figures from `overview`, which hold the plan and the days gone by.
 */
import { Target, TrendingUp, Wallet } from 'lucide-react'
import type { ForecastMonth } from '../../../budget/figures/forecast.ts'
import type { ExpectedSpend } from '../../../payloads/month-analysis.ts'
import type { MonthFigures } from '../../../payloads/month-figures.ts'
import { DotColumnChart } from '../../charts/DotColumnChart.tsx'
import { Pill } from '../../controls/Pill.tsx'
import { uiMonthLabel, uiMonthName } from '../../texts/dates.ts'
import { formatMoney, withCents } from '../../texts/money.ts'
import { fillTemplate, pluralize } from '../../texts/templates.ts'
import { uiTexts } from '../../texts/ui-language.ts'
import { AnalysisCard } from './AnalysisCard.tsx'
import type { TabProps } from './AnalysisScreen.tsx'
import { AnalysisTile } from './AnalysisTile.tsx'
import { billCandidates } from './bill-candidates.ts'
import { ChartLegend } from './ChartLegend.tsx'
import { SurplusCard } from './SurplusCard.tsx'
import { UpcomingBills } from './UpcomingBills.tsx'

/** How this month and the next ones are likely to end. */
export function ForecastTab(props: TabProps) {
  const texts = uiTexts.analysis
  const { projection } = props.analysis
  // `action` may be missing, and then no advice is drawn. Praise, which is the tone `pos`, also
  // needs an average forecast above 0; advice in any other tone is shown even when that average is
  // 0.
  const { method, action, surplus } = projection
  // Without recent months to go by, the forecast is nothing: that is no reason for praise.
  const isFounded = surplus.forecastAvgSpend > 0 || action?.tone !== 'pos'
  return (
    <>
      <Tiles {...props} />
      <AnalysisCard title={texts.endTitle} sub={fillTemplate(texts.endSub, { method })}>
        <DotColumnChart columns={projection.months.map(forecastColumn)} height={300} />
        <ChartLegend
          items={[
            { color: 'var(--data)', label: texts.legendRecorded },
            { color: 'var(--data)', label: texts.legendEstimate, hollow: true },
          ]}
        />
        {action && isFounded && <p className={`advice ${action.tone}`}>{action.text}</p>}
      </AnalysisCard>
      <div className="pair even">
        <UpcomingBills {...props.analysis} />
        <SurplusCard {...projection} />
      </div>
    </>
  )
}

function Tiles({ month, analysis, overview, facts }: TabProps) {
  const texts = uiTexts.analysis
  // While `isFirstEstimate` holds, the typical month is labelled as an estimate and its split into
  // bills and flexible spending is left out.
  const { typicalMonth: typical, billsMonthly, recurring, isFirstEstimate } = analysis.projection
  const { spent, day, length } = overview.figures
  const { expected } = analysis
  // These are bills still to be confirmed, counted apart from `recurring`, which holds the named
  // ones. At 0 the line under the tile is dropped.
  const candidates = billCandidates(analysis).length
  return (
    <div className="tiles">
      <AnalysisTile
        icon={TrendingUp}
        tone="neg"
        label={fillTemplate(texts.forecastOf, { month: uiMonthLabel(month, true) })}
        value={formatMoney(expected.spend)}
        delta={<PlanChip {...overview.figures} {...expected} />}
        vs={
          facts.isUnfinished
            ? fillTemplate(texts.spentInDays, { amount: withCents(spent), day, days: length })
            : texts.monthComplete
        }
      />
      <AnalysisTile
        icon={Wallet}
        label={texts.typicalMonth}
        value={formatMoney(typical.total)}
        delta={<Pill tone="muted">{isFirstEstimate ? texts.legendEstimate : texts.methodMedian}</Pill>}
        // The rent is among the rest until it is known as a bill.
        vs={
          isFirstEstimate
            ? ''
            : fillTemplate(texts.billsFlex, {
                bills: formatMoney(typical.bills),
                flexible: formatMoney(typical.flex),
              })
        }
      />
      <AnalysisTile
        icon={Target}
        tone="amber"
        label={texts.billsWeCanName}
        value={formatMoney(billsMonthly)}
        delta={
          <Pill tone="muted">
            {recurring.length === 0
              ? texts.noneYet
              : fillTemplate(texts.perMonthCount, { n: recurring.length })}
          </Pill>
        }
        vs={candidates > 0 ? pluralize(texts.candidatesNeed, candidates) : ''}
      />
    </div>
  )
}

/**
 * Gets the month's figures and the expected spending spread together, the latter last, so its
 * fields win where both have the same name.
 */
function PlanChip({ hasPlan, wholePlan, isOver, gap }: ExpectedSpend & MonthFigures) {
  const texts = uiTexts.analysis
  // `wholePlan` is null both without a plan and with one that covers only a part; `hasPlan` tells
  // these apart. In neither case is there a full sum to compare with, so no gap is shown.
  if (wholePlan === null) return <Pill tone="muted">{hasPlan ? texts.partPlanned : texts.noPlan}</Pill>
  return (
    <Pill tone={isOver ? 'neg' : 'pos'}>
      {fillTemplate(isOver ? texts.overPlan : texts.underPlan, { amount: formatMoney(gap) })}
    </Pill>
  )
}

/** The forecast is in whole units: cents would make another figure of what a month has cost. */
function forecastColumn(month: ForecastMonth) {
  const texts = uiTexts.analysis
  const { key, kind, total } = month
  const label = uiMonthName(key, true)
  // Shared by all three kinds, which differ in the tip and in `hollowFrom`, the amount above which
  // the column stands for an estimate. A recorded month has no `hollowFrom` and stays filled.
  const column = { label, value: total }
  if (kind === 'actual') {
    return { ...column, tip: fillTemplate(texts.forecastTipActual, { label, amount: formatMoney(total) }) }
  }
  // Nothing of a coming month is recorded yet, so its column is hollow from 0, that is, all of it.
  if (kind === 'forecast') {
    const tip = fillTemplate(texts.forecastTipEstimate, { label, amount: formatMoney(total) })
    return { ...column, hollowFrom: 0, tip }
  }
  // Read only after the two returns above, since they narrow `month` to the kind that has this
  // field. With 600 recorded and 1000 expected, the column reaches 1000, is filled up to 600 and
  // hollow beyond, and the tip names both amounts.
  const { actualToDate } = month
  const amounts = { soFar: formatMoney(actualToDate), expected: formatMoney(total) }
  return {
    ...column,
    hollowFrom: actualToDate,
    tip: fillTemplate(texts.forecastTipCurrent, { label, ...amounts }),
  }
}
