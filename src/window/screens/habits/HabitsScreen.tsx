/*
 * Loads the figures of the whole screen with one ledger query and deals them out to the sections.
 * It also owns the account sheet: the runway section and the accounts table both report the entry
 * to edit through setAccount, and the sheet is drawn while an entry is set. Goals keep their own
 * sheet inside GoalsTable.
 */
import { useState } from 'react'
import { EmptyBox } from '../../controls/EmptyBox.tsx'
import { LeftOutLine } from '../../controls/LeftOutLine.tsx'
import { useLedgerQuery } from '../../ledger-query.ts'
import { useLedgerStyle } from '../../texts/money.ts'
import { fillTemplate } from '../../texts/templates.ts'
import { uiTexts, useUiLanguage } from '../../texts/ui-language.ts'
import { AccountBalanceSheet } from './AccountBalanceSheet.tsx'
import { AccountsTable } from './AccountsTable.tsx'
import type { AccountEntry } from './account-entry.ts'
import { GoalsTable } from './GoalsTable.tsx'
import './habits.css'
import { MeasuresTable } from './MeasuresTable.tsx'
import { RunwaySection } from './RunwaySection.tsx'
import { ScoreSection } from './ScoreSection.tsx'

/** What a list of transactions cannot show: the runway, the score with its measures, the goals and the balances. */
export function HabitsScreen() {
  const texts = uiTexts.habits
  // The frame does not draw this screen again when one of these changes.
  useUiLanguage()
  useLedgerStyle()
  const { data, error } = useLedgerQuery('habits', [])
  // Null means that no sheet is open. A new account is an entry with an empty name, so it still
  // opens one. Like the other hooks, this must stay above the early returns, as React needs the
  // same hooks on each render.
  const [account, setAccount] = useState<AccountEntry | null>(null)

  // Checked before the data, so an error replaces the whole screen even if there are figures to
  // show.
  if (error !== null) return <EmptyBox>{fillTemplate(texts.loadError, { error })}</EmptyBox>
  if (!data) return <EmptyBox waiting>{texts.loading}</EmptyBox>
  const { score, runway, accounts, missingBalances } = data
  return (
    <div className="habits">
      <LeftOutLine leftOut={data.leftOut} />
      <div className="sides">
        <RunwaySection
          runway={runway}
          accounts={accounts}
          missingBalances={missingBalances}
          onEdit={setAccount}
        />
        <ScoreSection score={score} />
      </div>
      {score.available && <MeasuresTable pillars={score.pillars} runway={runway} />}
      <GoalsTable goals={data.goals} categories={data.goalCategories} />
      <AccountsTable accounts={accounts} missingBalances={missingBalances} onEdit={setAccount} />
      {account && (
        <AccountBalanceSheet account={account} accounts={accounts} onClose={() => setAccount(null)} />
      )}
    </div>
  )
}
