/*
 * Shows one month's money as tiles and as a flow chart from income to categories. The figures of
 * the month come from `overview`, while the nodes and links of the chart, the earlier incomes and
 * the count of internal moves come from `analysis`; that works because the screen hands over both
 * parts for the same month. `Tiles` and `Flow` each take the full tab props and share nothing
 * else.
 */
import { ArrowDownLeft, ArrowLeftRight, ArrowUpRight } from 'lucide-react'
import { FlowSankey } from '../../charts/FlowSankey.tsx'
import { EmptyBox } from '../../controls/EmptyBox.tsx'
import { LeftOutLine } from '../../controls/LeftOutLine.tsx'
import { Pill } from '../../controls/Pill.tsx'
import { categoryLabel } from '../../texts/category-label.ts'
import { uiMonthLabel, uiMonthName } from '../../texts/dates.ts'
import { formatNumber, withCents } from '../../texts/money.ts'
import { fillTemplate } from '../../texts/templates.ts'
import { uiTexts } from '../../texts/ui-language.ts'
import { AnalysisCard } from './AnalysisCard.tsx'
import type { TabProps } from './AnalysisScreen.tsx'
import { AnalysisTile } from './AnalysisTile.tsx'
import { ChangeChip } from './ChangeChip.tsx'
import { ChartLegend } from './ChartLegend.tsx'

/** Where the month's spending went, category by category. */
export function FlowTab(props: TabProps) {
  return (
    <>
      <Tiles {...props} />
      <LeftOutLine leftOut={props.overview.leftOut} />
      <Flow {...props} />
    </>
  )
}

/**
 * Without a `previous` month the base is undefined, which `ChangeChip` is made to take, and `vs`
 * is an empty string, for which the tile draws no line.
 */
function Tiles({ month, analysis, overview, facts }: TabProps) {
  const texts = uiTexts.analysis
  const { expenses, income } = overview.totals
  const { previous, previousName, previousDay } = facts
  // The newest month with income, which may be the one on screen. It is mentioned only if it is
  // another one: with nothing received in June and 1500 in May, the June tile shows zero and
  // points to May.
  const lastIncome = analysis.cashflow.findLast((each) => each.income > 0)
  return (
    <div className="tiles">
      <AnalysisTile
        icon={ArrowUpRight}
        label={texts.moneyOut}
        value={withCents(expenses)}
        delta={<ChangeChip value={expenses} base={previous?.out} facts={facts} />}
        vs={
          previous
            ? fillTemplate(overview.pace.running ? texts.vsPrevAtDay : texts.vsPrev, {
                amount: withCents(previous.out),
                month: previousName,
                day: previousDay,
              })
            : ''
        }
      />
      <AnalysisTile
        icon={ArrowDownLeft}
        tone="pos"
        label={texts.moneyIn}
        value={withCents(income)}
        delta={<Pill tone="muted">{income > 0 ? uiMonthLabel(month, true) : withCents(0)}</Pill>}
        vs={
          lastIncome && lastIncome.month !== month
            ? fillTemplate(texts.lastIncome, {
                month: uiMonthName(lastIncome.month, true),
                amount: withCents(lastIncome.income),
              })
            : ''
        }
      />
      <AnalysisTile
        icon={ArrowLeftRight}
        tone="amber"
        label={texts.internalMoves}
        value={formatNumber(analysis.internal)}
        delta={<Pill tone="muted">{texts.excluded}</Pill>}
        vs={texts.internalNote}
      />
    </div>
  )
}

function Flow({ month, analysis, overview, onGo }: TabProps) {
  const texts = uiTexts.analysis
  // This is the total for the chart and the base of the legend's shares. The tile above shows
  // `totals.expenses` instead, so the two figures need not be equal.
  const { spent } = overview.figures
  // Only above 0.5 does this amount get into the subtitle; 0.5 or less leaves the plain wording.
  const { beyondSpending } = overview.totals
  const { nodes, links } = analysis.flow
  const monthLabel = uiMonthLabel(month)
  // The legend names at most six groups, the largest first, while the chart gets every node.
  // `toSorted` works on a copy, so the order in `overview` stays as it was. Shares are rounded one
  // by one, 125 of 1000 becoming 13%, so they need not add up to 100, and groups past the sixth
  // are missing from the sum.
  const largest = overview.groups
    .filter((group) => group.spent > 0)
    .toSorted((one, other) => other.spent - one.spent)
    .slice(0, 6)
  // With no links there is nothing to connect, so the empty box takes the place of the chart and
  // its legend alike. The title, subtitle and link remain.
  return (
    <AnalysisCard
      title={texts.flowTitle}
      sub={
        beyondSpending > 0.5
          ? fillTemplate(texts.flowSubWithDebt, { amount: withCents(beyondSpending) })
          : texts.flowSub
      }
      link={texts.linkTransactions}
      onLink={() => onGo('transactions')}
    >
      {links.length === 0 ? (
        <EmptyBox>{fillTemplate(texts.flowEmpty, { month: monthLabel })}</EmptyBox>
      ) : (
        <>
          <FlowSankey
            nodes={nodes.map((node) => ({
              ...node,
              label: node.id === 'income' ? texts.moneyIn : categoryLabel(node.label),
            }))}
            links={links}
            total={spent}
            rootLabel={texts.flowRoot}
            rootSub={fillTemplate(texts.flowRootSub, { month: monthLabel })}
          />
          <ChartLegend
            items={largest.map((group) => ({
              color: group.color,
              label: `${categoryLabel(group.name)} ${spent > 0 ? Math.round((group.spent / spent) * 100) : 0}%`,
            }))}
          />
        </>
      )}
    </AnalysisCard>
  )
}
