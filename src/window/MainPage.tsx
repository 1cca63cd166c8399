import { useEffect, useState } from 'react'
import type { LedgerStatus } from '../payloads/ledger-status.ts'
import { useAppState } from './app-state.ts'
import { EmptyBox } from './controls/EmptyBox.tsx'
import { FirstRunView } from './FirstRunView.tsx'
import { useDataRevision, useLedgerQuery } from './ledger-query.ts'
import { PageHeader } from './PageHeader.tsx'
import { monthTabs, type PageTab, tabLabel } from './page-tabs.ts'
import { SideNav } from './SideNav.tsx'
import { StartFreshSheet } from './StartFreshSheet.tsx'
import { StatusBar } from './StatusBar.tsx'
import { useOpenSettings } from './settings/open-settings.ts'
import { type SettingsSection, SettingsWindow } from './settings/SettingsWindow.tsx'
import { useShownMonth } from './shown-month.ts'
import { setLedgerStyle } from './texts/money.ts'
import { uiTexts } from './texts/ui-language.ts'

/** The sidebar, and the page with the screen of the current tab; over them Settings and Start fresh. */
export function MainPage(props: { navHidden: boolean; onToggleNav(): void; onFeedback(): void }) {
  const { navHidden, onToggleNav, onFeedback } = props
  const status = useLedgerStatus()
  const update = useAppState((state) => state.update)
  const [tab, setTab] = useState<PageTab>('spending')
  const [settingsSection, setSettingsSection] = useState<SettingsSection | null>(null)
  const [isStartFreshOpen, setStartFreshOpen] = useState(false)
  const { month, pick, reset } = useShownMonth(status)
  useOpenSettings(setSettingsSection)

  const sidebar = {
    tab,
    onPick: setTab,
    onToggle: onToggleNav,
    onSettings: () => setSettingsSection('general'),
    onFeedback,
  }
  if (!status || !month) {
    return (
      <>
        <SideNav {...sidebar} badge={0} />
        <main className="page">
          <div className="opening">
            <EmptyBox>{uiTexts.common.app.opening}</EmptyBox>
          </div>
        </main>
      </>
    )
  }

  const months = status.months.length > 0 ? status.months : [month]
  return (
    <>
      <SideNav
        {...sidebar}
        badge={status.needsReview}
        currency={status.currency}
        onReset={status.transactions > 0 ? () => setStartFreshOpen(true) : undefined}
        update={update?.available}
      />
      <main className="page">
        <div className="paper">
          <PageHeader
            title={tabLabel(tab)}
            onShowNav={navHidden ? onToggleNav : undefined}
            stepper={monthTabs.includes(tab) ? { months, month, onMonth: pick } : undefined}
          />
          <div className="pageBody">{status.transactions === 0 && <FirstRunView />}</div>
        </div>
        <StatusBar status={status} onReview={() => setTab('transactions')} />
      </main>
      {settingsSection && (
        <SettingsWindow
          initial={settingsSection}
          currency={status.currency}
          update={update}
          onFeedback={() => {
            setSettingsSection(null)
            onFeedback()
          }}
          onClose={() => setSettingsSection(null)}
        />
      )}
      <StartFreshSheet
        isOpen={isStartFreshOpen}
        onClose={() => setStartFreshOpen(false)}
        onDone={() => {
          setStartFreshOpen(false)
          setTab('spending')
          reset()
        }}
      />
    </>
  )
}

/** What the ledger holds, read again after every change. All money on screen is written in its style. */
function useLedgerStatus(): LedgerStatus | null {
  const { data, error, loading, reload } = useLedgerQuery('status', [], [useDataRevision()])

  // Without a first answer there is nothing to show, so it is asked for until it comes.
  const mustRetry = !data && error !== null && !loading
  useEffect(() => {
    if (!mustRetry) return
    const timer = setTimeout(reload, 1000)
    return () => clearTimeout(timer)
  }, [mustRetry, reload])

  if (data) setLedgerStyle(data.currency, data.otherCurrencies)
  return data
}
