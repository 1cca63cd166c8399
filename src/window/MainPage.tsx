import { useCallback, useEffect, useLayoutEffect, useReducer, useState } from 'react'
import type { LedgerStatus } from '../payloads/ledger-status.ts'
import { today, useAppState } from './app-state.ts'
import { saveTable } from './browser-dialogs.ts'
import { CurrentScreen } from './CurrentScreen.tsx'
import { changeRail } from './chat/rail.ts'
import { screenContext } from './chat/screen-context.ts'
import { EmptyBox } from './controls/EmptyBox.tsx'
import { ErrorLine } from './controls/ErrorLine.tsx'
import { Notice } from './controls/Notice.tsx'
import { FirstRunView } from './FirstRunView.tsx'
import { HelpView } from './help/HelpView.tsx'
import { callLedger, useLedgerQuery } from './ledger-query.ts'
import { monthChoices } from './month-follow.ts'
import { OldCheckerNote } from './OldCheckerNote.tsx'
import { PageHeader } from './PageHeader.tsx'
import { monthTabs, tabLabel } from './page-tabs.ts'
import { firstPlace, nextPlace } from './place.ts'
import { SideNav } from './SideNav.tsx'
import { StartFreshSheet } from './StartFreshSheet.tsx'
import { StatusBar } from './StatusBar.tsx'
import { ImportSheet } from './screens/import/ImportSheet.tsx'
import { type SettingsSection, SettingsWindow } from './settings/SettingsWindow.tsx'
import { useShownMonth } from './shown-month.ts'
import { setLedgerStyle } from './texts/money.ts'
import { fillTemplate } from './texts/templates.ts'
import { uiTexts } from './texts/ui-language.ts'
import { useSingleFlight } from './use-single-flight.ts'

/** The sidebar, and the page with the screen of the current tab; over them Settings and Start fresh. */
export function MainPage(props: { navHidden: boolean; onToggleNav(): void; onFeedback(): void }) {
  const { navHidden, onToggleNav, onFeedback } = props
  const { status, error: statusError } = useLedgerStatus()
  const update = useAppState((state) => state.update)
  const [place, go] = useReducer(nextPlace, firstPlace)
  const { tab, isHelpOpen } = place
  const [settingsSection, setSettingsSection] = useState<SettingsSection | null>(null)
  const [isStartFreshOpen, setStartFreshOpen] = useState(false)
  /** Open, with the files that it begins with. */
  const [importSheet, setImportSheet] = useState<{ files: File[] } | null>(null)
  const exporting = useSingleFlight()
  const [exportedTo, setExportedTo] = useState<string | null>(null)
  // The same at each draw, so that the screen draws anew only for itself.
  const openEmptyImport = useCallback(() => setImportSheet({ files: [] }), [])
  const { month, pick, follow, reset } = useShownMonth(status)

  // After the screen has begun its own reads: the chat's read of a month can begin its plan.
  useEffect(() => {
    if (!status || !month) return
    const hasRows = !status.isEmpty
    const hasMonthRows = status.months.includes(month)
    screenContext.replace({ tab, month, hasMonthRows, hasRows, needsReview: status.needsReview })
    changeRail({ hasRows })
  }, [tab, month, status])

  // Before anything is painted, or the chat would be seen folding.
  useLayoutEffect(() => changeRail({ isHelpOpen }), [isHelpOpen])

  const sidebar = {
    place: isHelpOpen ? ('help' as const) : tab,
    onPick: go,
    onToggle: onToggleNav,
    onSettings: () => setSettingsSection('general'),
    onFeedback,
  }
  if (!status || !month) {
    return (
      <>
        <SideNav {...sidebar} badge={0} />
        <main className="page">
          {isHelpOpen ? (
            <div className="paper bare">
              <HelpView />
            </div>
          ) : (
            <div className="opening">
              <EmptyBox waiting>{uiTexts.common.app.opening}</EmptyBox>
              <ErrorLine text={statusError} />
            </div>
          )}
        </main>
      </>
    )
  }

  const exportOutcome = (
    <>
      <ErrorLine text={exporting.error} />
      {exportedTo !== null && (
        <Notice onDismiss={() => setExportedTo(null)}>
          {fillTemplate(uiTexts.common.app.saved, { file: exportedTo })}
        </Notice>
      )}
    </>
  )
  const hasStepper = monthTabs.includes(tab)
  return (
    <>
      <SideNav
        {...sidebar}
        badge={status.needsReview}
        currency={status.currency}
        onExport={() =>
          exporting.run(async () => {
            // The place of the last one would stand beside why this one failed.
            setExportedTo(null)
            setExportedTo(await exportLedger())
          })
        }
        onReset={!status.isEmpty ? () => setStartFreshOpen(true) : undefined}
        update={update?.available}
      />
      <main className="page">
        <div className="paper">
          <PageHeader
            title={isHelpOpen ? uiTexts.help.title : tabLabel(tab)}
            isSample={status.isSample && !isHelpOpen}
            onShowNav={navHidden ? onToggleNav : undefined}
            onImport={openEmptyImport}
            stepper={
              !isHelpOpen && hasStepper
                ? { months: monthChoices(status.months, today(), month), month, onMonth: pick }
                : undefined
            }
          />
          {isHelpOpen && <HelpView>{exportOutcome}</HelpView>}
          {/* Under Help it stays as it is. */}
          <div className="pageBody" tabIndex={-1} hidden={isHelpOpen}>
            {/* Asked anew behind Settings, where the file can have been removed. */}
            {settingsSection === null && <OldCheckerNote />}
            {exportOutcome}
            {/* Who only notes cash begins with the list itself. */}
            {status.isEmpty && tab !== 'transactions' ? (
              <FirstRunView onFiles={(files) => setImportSheet({ files })} />
            ) : (
              <CurrentScreen
                place={place}
                month={month}
                onMonth={pick}
                isLedgerEmpty={status.isEmpty}
                onGo={go}
                onImport={openEmptyImport}
              />
            )}
          </div>
        </div>
        <StatusBar status={status} onReview={() => go('review')} />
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
          onHelp={() => {
            setSettingsSection(null)
            go('help')
          }}
          onClose={() => setSettingsSection(null)}
        />
      )}
      {importSheet && (
        <ImportSheet
          initialFiles={importSheet.files}
          month={month}
          onImported={follow}
          onShowMonth={(added) => {
            setImportSheet(null)
            pick(added)
            if (!hasStepper) go('spending')
          }}
          onClose={() => setImportSheet(null)}
        />
      )}
      <StartFreshSheet
        isOpen={isStartFreshOpen}
        onClose={() => setStartFreshOpen(false)}
        onFailed={() => setStartFreshOpen(true)}
        onDone={() => {
          setStartFreshOpen(false)
          go('spending')
          reset()
        }}
      />
    </>
  )
}

async function exportLedger(): Promise<string | null> {
  return saveTable(`orvel-local-${today()}.csv`, await callLedger('exportCsv'))
}

/**
 * What the ledger holds, read again after every change; until that is known, why it can't be told. All money on screen
 * is written in its style.
 */
function useLedgerStatus(): { status: LedgerStatus | null; error: string | null } {
  const { data, error, loading, reload } = useLedgerQuery('status', [])

  // Without a first answer there is nothing to show, so it is asked for until it comes.
  const mustRetry = !data && error !== null && !loading
  useEffect(() => {
    if (!mustRetry) return
    const timer = setTimeout(reload, 1000)
    return () => clearTimeout(timer)
  }, [mustRetry, reload])

  if (data) setLedgerStyle(data.currency, data.otherCurrencies)
  return { status: data, error }
}
