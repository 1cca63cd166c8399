/*
 * Shows income against spending from the `cashflow` list of the analysis: tiles with the totals, a
 * dot chart of the months, and a sentence on why the two figures differ. The tiles, the chart and
 * the sentence draw on the same list, which runs from the oldest month to the newest, so its last
 * entry serves as the latest month. Nothing is read here; everything arrives in the props, and the
 * link only calls `onGo`.
 */
import { ArrowDownLeft, ArrowUpRight, Target, Wallet } from 'lucide-react'
import type { MonthAnalysis } from '../../../payloads/month-analysis.ts'
import { CashFlowDots } from '../../charts/CashFlowDots.tsx'
import { LeftOutLine } from '../../controls/LeftOutLine.tsx'
import { Pill } from '../../controls/Pill.tsx'
import { uiMonthLabel, uiMonthName } from '../../texts/dates.ts'
import { formatMoney, withCents } from '../../texts/money.ts'
import { fillTemplate, pluralize } from '../../texts/templates.ts'
import { uiTexts } from '../../texts/ui-language.ts'
import { AnalysisCard } from './AnalysisCard.tsx'
import type { TabProps } from './AnalysisScreen.tsx'
import { AnalysisTile } from './AnalysisTile.tsx'
import { monthSpan, percentText } from './amount-texts.ts'
import { ChartLegend } from './ChartLegend.tsx'

/** What came in against what went out, month by month. */
export function CashFlowTab({ analysis, facts, onGo }: TabProps) {
  const texts = uiTexts.analysis
  // The chart gets ready-made short month names in place of the month keys, and the amounts
  // unchanged.
  const months = analysis.cashflow.map(({ month, income, expenses, net }) => {
    return { label: uiMonthName(month, true), income, expenses, net }
  })
  return (
    <>
      <Tiles {...analysis} />
      <LeftOutLine leftOut={analysis.leftOut} />
      <AnalysisCard
        title={texts.cashflowTitle}
        sub={facts.isUnfinished ? texts.cashflowSub : undefined}
        link={texts.linkTransactions}
        onLink={() => onGo('transactions')}
      >
        <CashFlowDots months={months} />
        <ChartLegend
          items={[
            { color: 'var(--good-fill)', label: texts.legendIn },
            { color: 'var(--data)', label: texts.legendOut },
          ]}
        />
      </AnalysisCard>
      <AnalysisCard title={texts.whyTitle}>
        <p className="prose">{whyText(analysis.cashflow.at(-1))}</p>
      </AnalysisCard>
    </>
  )
}

/**
 * The sums come ready in `cashflowTotal`; only the counts of months and the span are worked out
 * here from the list.
 */
function Tiles({ cashflow, cashflowTotal, savingsRate }: MonthAnalysis) {
  const texts = uiTexts.analysis
  const { income, expenses, refundCredit, net } = cashflowTotal
  // Counts the months in which the field is above zero, over the whole list: incomes of 0, 0,
  // 1200, 0, 1500 and 1500 give 3. An empty month in between is therefore not counted, though the
  // span beside it covers it.
  const monthsWith = (field: 'income' | 'expenses') => (
    <Pill tone="muted">
      {pluralize(texts.monthsCount, cashflow.filter((month) => month[field] > 0).length)}
    </Pill>
  )
  // Months before the first row say nothing.
  const begins = cashflow.findIndex(({ income, expenses }) => income > 0 || expenses > 0)
  // If the first two of six months are empty, `begins` is 2 and the span covers the last four.
  // With no amounts at all, `findIndex` gives -1, and `slice(-1)` would keep just the last month;
  // raising it to 0 keeps the whole list.
  const span = monthSpan(cashflow.slice(Math.max(begins, 0)).map(({ month }) => month))
  // A null `rate` means there is none to show, and the tile then says what it needs. A rate of 0
  // is a real result and takes the other branch, hence the strict test.
  const { rate, completedMonths } = savingsRate
  return (
    <div className="tiles">
      <AnalysisTile
        icon={ArrowDownLeft}
        tone="pos"
        label={texts.moneyIn}
        value={withCents(income)}
        delta={monthsWith('income')}
        vs={span}
      />
      <AnalysisTile
        icon={ArrowUpRight}
        label={texts.moneyOut}
        value={withCents(expenses)}
        delta={monthsWith('expenses')}
        vs={span}
      />
      <AnalysisTile
        icon={Wallet}
        tone={net >= 0 ? 'pos' : 'neg'}
        label={texts.net}
        value={formatMoney(net, { cents: true, sign: true })}
        delta={<Pill tone={net >= 0 ? 'pos' : 'neg'}>{net >= 0 ? texts.kept : texts.drawnDown}</Pill>}
        vs={
          refundCredit > 0
            ? fillTemplate(texts.netWithCredits, { amount: withCents(refundCredit) })
            : texts.netInMinusOut
        }
      />
      {rate === null ? (
        <AnalysisTile
          icon={Target}
          tone="amber"
          label={texts.savingsRate}
          value="—"
          note={texts.savingsRateNeeds}
        />
      ) : (
        <AnalysisTile
          icon={Target}
          tone="amber"
          label={texts.savingsRate}
          value={percentText(rate)}
          delta={<Pill tone="muted">{fillTemplate(texts.completedCount, { n: completedMonths })}</Pill>}
          vs={texts.incomeKept}
        />
      )}
    </div>
  )
}

/** Why the two differ at all, and by how much they do in the last month. */
function whyText(last: MonthAnalysis['cashflow'][number] | undefined): string {
  const texts = uiTexts.analysis
  // `at(-1)` on an empty list gives undefined, and the general explanation stands without a month
  // or an amount.
  if (!last) return texts.whyProse
  const month = uiMonthLabel(last.month)
  return last.beyondSpending === 0
    ? fillTemplate(texts.whyProseEqual, { month })
    : fillTemplate(texts.whyProseDiff, { month, amount: withCents(last.beyondSpending) })
}
