/*
 * Shows what the chosen month cost: a row of tiles, a column for each day, the biggest merchants
 * and the categories under pressure. InsightsTab builds the day columns and their legend itself
 * and hands its props on unchanged to the other sections. The tiles compare with facts.previous,
 * and where that is null the texts about the month before stay empty. PlanChip words how the
 * spending stands against the plan.
 */
import { Store, Target, TrendingUp, Wallet } from 'lucide-react'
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
import { percentText } from './amount-texts.ts'
import { ChangeChip } from './ChangeChip.tsx'
import { ChartLegend } from './ChartLegend.tsx'
import { PressureCards } from './PressureCards.tsx'
import { WhereItWent } from './WhereItWent.tsx'

/**
 * Days that get a label under their column; the others get an empty one. A day that the month
 * lacks is simply not matched, so a February ends with the label 25.
 */
const labelledDays = [1, 5, 10, 15, 20, 25, 30]

/** What was spent and how fast, and who took it. */
export function InsightsTab(props: TabProps) {
  const texts = uiTexts.analysis
  const { month, facts, analysis, overview, onGo } = props
  const monthName = uiMonthName(month, true)

  // The data is cut to the month's length, so entries past its last day get no column.
  const columns = analysis.comparison.data.slice(0, overview.figures.length).map(({ day, spent: value }) => {
    // A zero means two things: nothing spent on a day gone by, or a day not reached yet. With
    // daysGone at 12, a zero on day 15 reads as still to come and a zero on day 10 as an amount. A
    // later day that already has spending shows that amount.
    const amount = day > facts.daysGone && value === 0 ? texts.stillToCome : withCents(value)
    return {
      label: labelledDays.includes(day) ? String(day) : '',
      value,
      tip: fillTemplate(texts.byDayTip, { month: monthName, day, amount }),
    }
  })
  // The second entry goes by the days remaining and not by isUnfinished, which is also true on the
  // last day of a running month, when no days are left to count.
  const legend = [
    { color: 'var(--data)', label: texts.legendSpent },
    ...(overview.pace.daysRemaining > 0
      ? [{ color: 'var(--chart-rule)', label: pluralize(texts.daysToCome, overview.pace.daysRemaining) }]
      : []),
  ]
  return (
    <>
      <Tiles {...props} />
      <div className="pair">
        <AnalysisCard
          title={texts.byDayTitle}
          sub={uiMonthLabel(month)}
          link={texts.linkTransactions}
          onLink={() => onGo('transactions')}
        >
          <DotColumnChart columns={columns} height={250} perRow={3} />
          <ChartLegend items={legend} />
        </AnalysisCard>
        <WhereItWent {...props} />
      </div>
      <PressureCards {...props} />
    </>
  )
}

function Tiles({ analysis, overview, facts }: TabProps) {
  const texts = uiTexts.analysis
  const { isUnfinished, previous, previousName, previousDay } = facts
  const { pace, insights, figures } = overview
  const { spent, planned, hasPlan } = figures
  const projected = analysis.expected.spend
  const [top] = insights.topMerchants
  // The share divides by the purchases, so it needs a merchant and a sum above 0: 150 of 600 gives
  // 25 percent. Without such a sum the value is a dash, though the chip can still name the
  // merchant.
  const hasShare = top && insights.grossPurchases > 0
  return (
    <div className="tiles">
      <AnalysisTile
        icon={Wallet}
        label={isUnfinished ? texts.spentToDate : texts.spent}
        value={withCents(spent)}
        delta={<ChangeChip value={spent} base={previous?.spentByNow} facts={facts} />}
        vs={
          previous
            ? fillTemplate(texts.vsPrevAtDay, {
                amount: withCents(previous.spentByNow),
                month: previousName,
                day: previousDay,
              })
            : ''
        }
      />
      <AnalysisTile
        icon={Target}
        tone="amber"
        label={texts.planned}
        value={hasPlan ? withCents(planned) : '—'}
        delta={<PlanChip {...figures} />}
        vs={
          isUnfinished
            ? fillTemplate(texts.monthGone, { percent: Math.round(pace.dayProgress) })
            : texts.monthComplete
        }
      />
      <AnalysisTile
        icon={TrendingUp}
        tone="neg"
        label={isUnfinished ? texts.onPace : texts.finishedAt}
        value={formatMoney(projected)}
        delta={<ChangeChip value={projected} base={previous?.spent} facts={facts} />}
        vs={
          previous && previous.spent > 0
            ? fillTemplate(texts.vsPrev, { amount: withCents(previous.spent), month: previousName })
            : ''
        }
      />
      <AnalysisTile
        icon={Store}
        tone="pos"
        label={texts.biggestMerchant}
        value={hasShare ? percentText(Math.round((top.amount / insights.grossPurchases) * 100)) : '—'}
        delta={top ? <Pill tone="ink">{top.name}</Pill> : <Pill tone="muted">{texts.nothingYet}</Pill>}
        vs={top && pluralize(texts.merchantCharges, top.txns, { amount: withCents(top.amount) })}
      />
    </div>
  )
}

/**
 * Without a plan there is nothing to measure against, so the chip says just that. Otherwise isOver
 * picks both the text and the tone, and gap supplies the amount either way, leaving the direction
 * to the wording.
 */
function PlanChip({ planned, hasPlan, wholePlan, isOver, gap, passed }: MonthFigures) {
  const texts = uiTexts.analysis
  if (!hasPlan) return <Pill tone="muted">{texts.noPlan}</Pill>
  // A wholePlan of null means that the amounts cover only a part of the plan, which has its own
  // pair of texts.
  const { left, over } =
    wholePlan === null ? uiTexts.spending.dots.ofPart : { left: texts.leftBy, over: texts.overBy }
  const amounts = { amount: withCents(gap), planned: withCents(planned) }
  // It is good news only where each target and the whole plan are kept.
  const tone = wholePlan === null || passed ? 'muted' : 'pos'
  // Being over outranks the tone worked out above: it gives 'neg' even where wholePlan is null.
  return <Pill tone={isOver ? 'neg' : tone}>{fillTemplate(isOver ? over : left, amounts)}</Pill>
}
