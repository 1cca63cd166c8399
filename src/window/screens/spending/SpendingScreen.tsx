import './spending.css'
import { useState } from 'react'
import { EmptyBox } from '../../controls/EmptyBox.tsx'
import { useLedgerQuery } from '../../ledger-query.ts'
import { useLedgerStyle } from '../../texts/money.ts'
import { fillTemplate } from '../../texts/templates.ts'
import { uiTexts, useUiLanguage } from '../../texts/ui-language.ts'
import { useSteadyAnswer } from '../../use-steady-answer.ts'
import { CashBox } from './CashBox.tsx'
import { MonthSection } from './MonthSection.tsx'
import { PlanTable } from './PlanTable.tsx'
import { PlanToolsSheet } from './PlanToolsSheet.tsx'
import { RecentRows } from './RecentRows.tsx'
import { type TargetEdit, TargetSheet } from './TargetSheet.tsx'

type Props = {
  month: string
  /** Given a category with its stored name, shows its transactions. */
  onOpenCategory: (id: number, name: string) => void
  onImport: () => void
  /** Given a question, puts it to the chat. */
  onAsk?: (question: string) => void
  onManageCategories: () => void
  onViewAll: () => void
}

/** A month at a glance: what was spent, the plan by category, the cash, the newest rows. */
export function SpendingScreen(props: Props) {
  // What holds the screen does not draw it again for these.
  useUiLanguage()
  useLedgerStyle()
  const { data, error } = useLedgerQuery('overview', [props.month])
  const newest = { month: props.month, excludeInternal: true, limit: 5 }
  const recent = useSteadyAnswer(useLedgerQuery('transactions', [newest]).data)
  const overview = useSteadyAnswer(data)
  const [opened, setOpened] = useState<ReadonlySet<number>>(new Set())
  // Each keeps the month and the values that it was opened with, whatever is read anew behind it.
  const [target, setTarget] = useState<{ month: string; edit: TargetEdit } | null>(null)
  const [plan, setPlan] = useState<{ month: string; plannedIncome: number } | null>(null)

  function drawMonth() {
    const texts = uiTexts.spending
    if (error !== null) return <EmptyBox>{fillTemplate(texts.loadError, { error })}</EmptyBox>
    if (!overview) return <EmptyBox waiting>{texts.working}</EmptyBox>
    const { month, groups, summary } = overview
    const openPlan = () => setPlan({ month, plannedIncome: summary.totals.income })
    return (
      <>
        <MonthSection overview={overview} onPlan={openPlan} />
        <div className="planAndCash">
          <PlanTable
            {...props}
            month={month}
            groups={groups}
            opened={opened}
            onToggle={(id) => setOpened((ids) => toggled(ids, id))}
            onPlan={openPlan}
            onTarget={(edit) => setTarget({ month, edit })}
          />
          <CashBox overview={overview} onAsk={props.onAsk} />
        </div>
        <RecentRows month={month} rows={recent?.transactions ?? null} onViewAll={props.onViewAll} />
      </>
    )
  }

  return (
    <>
      {drawMonth()}
      {target && <TargetSheet {...target} onClose={() => setTarget(null)} />}
      {plan && <PlanToolsSheet {...plan} onClose={() => setPlan(null)} />}
    </>
  )
}

function toggled(ids: ReadonlySet<number>, id: number): ReadonlySet<number> {
  const others = new Set(ids)
  return others.delete(id) ? others : others.add(id)
}
