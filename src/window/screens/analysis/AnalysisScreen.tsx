/*
 * Joins two ledger reads for the chosen month into one `MonthData`, then hands it, with the facts
 * worked out from it, to whichever of the analysis tabs is open. Both reads must have answered
 * before the steady answer can take on a new pair, so a tab gets both parts at once and needs no
 * loading or error state of its own. Leaving for another screen goes up through `onGo`.
 */
import './analysis.css'
import { type ComponentType, useMemo, useState } from 'react'
import { EmptyBox } from '../../controls/EmptyBox.tsx'
import { Tabs } from '../../controls/Tabs.tsx'
import { useLedgerQuery } from '../../ledger-query.ts'
import type { PageTab } from '../../page-tabs.ts'
import { useLedgerStyle } from '../../texts/money.ts'
import { fillTemplate } from '../../texts/templates.ts'
import { uiTexts, useUiLanguage } from '../../texts/ui-language.ts'
import { useSteadyAnswer } from '../../use-steady-answer.ts'
import { CashFlowTab } from './CashFlowTab.tsx'
import { FlowTab } from './FlowTab.tsx'
import { ForecastTab } from './ForecastTab.tsx'
import { HistoryTab } from './HistoryTab.tsx'
import { InsightsTab } from './InsightsTab.tsx'
import { type MonthData, type MonthFacts, monthFacts } from './tab-facts.ts'

/** Shows another screen of the page. */
type GoTo = (tab: Extract<PageTab, 'transactions' | 'spending'>) => void

export type TabProps = MonthData & { facts: MonthFacts; onGo: GoTo }

const analysisTabs = ['insights', 'history', 'flow', 'cashflow', 'forecast'] as const
type AnalysisTab = (typeof analysisTabs)[number]

/**
 * Being a Record over `AnalysisTab`, this fails to compile if a name is added to the list above
 * without a view.
 */
const views: Record<AnalysisTab, ComponentType<TabProps>> = {
  insights: InsightsTab,
  history: HistoryTab,
  flow: FlowTab,
  cashflow: CashFlowTab,
  forecast: ForecastTab,
}

const monthCount = 6

/** A month against its recent past, and where the next ones are heading. */
export function AnalysisScreen({ month, onGo }: { month: string; onGo: GoTo }) {
  const texts = uiTexts.analysis
  // Kept here and not in the tabs, so a new month leaves the same tab open.
  const [tab, setTab] = useState<AnalysisTab>('insights')
  // The frame does not draw this screen again when one of these changes.
  useUiLanguage()
  useLedgerStyle()
  const analysis = useLedgerQuery('analysis', [month, monthCount])
  const overview = useLedgerQuery('overview', [month])

  // Both are of one month, also while the next one is on its way.
  const data = useSteadyAnswer(
    useMemo(
      () => analysis.data && overview.data && { month, analysis: analysis.data, overview: overview.data },
      [month, analysis.data, overview.data],
    ),
  )

  // A failure of either read replaces all the tabs, even if `data` has something to show. If both
  // fail, the text from `analysis` wins.
  const error = analysis.error ?? overview.error
  if (error !== null) return <EmptyBox>{fillTemplate(texts.loadFailed, { error })}</EmptyBox>
  if (!data) return <EmptyBox waiting>{texts.working}</EmptyBox>

  const View = views[tab]
  return (
    <div className="analysis">
      <Tabs
        areViews
        names={analysisTabs}
        labelOf={(name) => texts.sections[name]}
        chosen={tab}
        onChoose={setTab}
      />
      <div className="view" role="tabpanel" aria-label={texts.sections[tab]}>
        <View {...data} facts={monthFacts(data)} onGo={onGo} />
      </div>
    </div>
  )
}
