/*
 * Lists the goals and opens a GoalSheet over them, either for the row that was clicked or for a
 * new goal. One piece of state drives the sheet: null means closed, and an object means open, with
 * a null goal inside it for a new one. The wrapping object is what keeps "closed" and "new" apart.
 */
import { ChevronRight } from 'lucide-react'
import { useState } from 'react'
import type { Goal } from '../../../budget/figures/goals.ts'
import { Pill } from '../../controls/Pill.tsx'
import { formatMoney } from '../../texts/money.ts'
import { fillTemplate, splitTemplate } from '../../texts/templates.ts'
import { uiTexts } from '../../texts/ui-language.ts'
import { GoalSheet } from './GoalSheet.tsx'
import { goalMeta } from './goal-meta.ts'
import { GoalMeter } from './HabitDots.tsx'
import { goalTones } from './tones.ts'

/**
 * The categories are not used in the table; they pass through to the sheet as its choices.
 */
type Props = { goals: readonly Goal[]; categories: readonly string[] }

/** The savings goals, each with how far it has come. */
export function GoalsTable({ goals, categories }: Props) {
  const texts = uiTexts.habits.goals
  /** Open for a goal, or for a new one. */
  const [sheet, setSheet] = useState<{ goal: Goal | null } | null>(null)
  // The sheet is mounted only while it is open. GoalSheet fills its draft on mounting, so closing
  // it is what drops unsaved input and lets the next goal start with its own values.
  return (
    <section>
      <header className="sectionHead">
        <h2>{texts.title}</h2>
        <button type="button" className="link" onClick={() => setSheet({ goal: null })}>
          {texts.newGoal}
        </button>
        {goals.length === 0 && <p>{texts.empty}</p>}
      </header>
      {goals.length > 0 && (
        <table className="table goals">
          <thead>
            <tr>
              <th>{texts.colGoal}</th>
              <th>{texts.colStatus}</th>
              <th className="figure">{texts.colPutAside}</th>
              <th>{texts.colProgress}</th>
              <th />
            </tr>
          </thead>
          <tbody>
            {goals.map((goal) => (
              <GoalRow key={goal.id} goal={goal} onOpen={() => setSheet({ goal })} />
            ))}
          </tbody>
        </table>
      )}
      {sheet && <GoalSheet goal={sheet.goal} categories={categories} onClose={() => setSheet(null)} />}
    </section>
  )
}

function GoalRow({ goal, onOpen }: { goal: Goal; onOpen(): void }) {
  const texts = uiTexts.habits
  // The pill takes this tone as it is. The meter knows only two: amber stays amber, and every
  // other tone is drawn as "pos".
  const tone = goalTones[goal.status]
  // Only the target is filled in here. The place for the current amount must stay open, since the
  // next line cuts the text there.
  const amounts = fillTemplate(texts.goals.amounts, { target: formatMoney(goal.target_amount) })
  // Cutting the text lets the amount stand in normal type and what follows it be muted, in
  // whatever order the language puts them.
  const [before, after] = splitTemplate(amounts, 'current')
  return (
    <tr className="opens">
      <td>
        <button type="button" onClick={onOpen}>
          {goal.name}
        </button>
        <small>{goalMeta(goal)}</small>
      </td>
      <td>
        <Pill tone={tone}>{texts.goalStatus[goal.status]}</Pill>
      </td>
      <td className="figure">
        {before}
        {formatMoney(goal.current_amount)}
        <span className="muted">{after}</span>
      </td>
      <td>
        <GoalMeter pct={goal.percentComplete} tone={tone === 'amber' ? 'amber' : 'pos'} />
      </td>
      <td>
        <ChevronRight className="icon" />
      </td>
    </tr>
  )
}
