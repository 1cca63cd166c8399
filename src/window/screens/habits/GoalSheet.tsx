/*
 * Edits a goal as a local draft and writes it to the ledger only on saving. The fields read from
 * the draft and report changes back to it, while RecordSheet runs the save or the delete and
 * closes the sheet afterwards. The same form serves a new goal and a stored one; only a stored one
 * has an id to send and a button to delete it.
 */
import { useState } from 'react'
import type { Goal } from '../../../budget/figures/goals.ts'
import { DatePicker } from '../../controls/DatePicker.tsx'
import { Dropdown } from '../../controls/Dropdown.tsx'
import { LabelledField } from '../../controls/LabelledField.tsx'
import { MoneyInput } from '../../controls/MoneyInput.tsx'
import { takeFocus } from '../../controls/take-focus.ts'
import { writeLedger } from '../../ledger-query.ts'
import { ownText } from '../../texts/own-text.ts'
import { fillTemplate } from '../../texts/templates.ts'
import { uiTexts } from '../../texts/ui-language.ts'
import { RecordSheet } from './RecordSheet.tsx'

type Props = {
  /** Null for a new goal. */
  goal: Goal | null
  /**
   * The kinds on offer. The draft may hold one that is not among them, and the dropdown then shows
   * it through its placeholder.
   */
  categories: readonly string[]
  onClose(): void
}

/** What a person wants to reach, by when, and how. */
export function GoalSheet({ goal, categories, onClose }: Props) {
  const texts = uiTexts.habits.goals
  // Read from the goal once, when the sheet is mounted; a different goal passed in later would not
  // change the fields. Missing amounts become 0 and a missing date becomes an empty string,
  // because the inputs work with plain numbers and strings.
  const [draft, setDraft] = useState({
    name: goal?.name ?? '',
    target: goal?.target_amount ?? 0,
    current: goal?.current_amount ?? 0,
    monthly: goal?.monthly_contribution ?? 0,
    date: goal?.target_date ?? '',
    category: goal?.category ?? 'other',
  })
  // Merges into the latest draft and not the one of this render, so two changes in a row do not
  // undo each other.
  const change = (changes: Partial<typeof draft>) => setDraft((before) => ({ ...before, ...changes }))

  const save = () =>
    writeLedger('saveGoal', {
      ...(goal && { id: goal.id }),
      name: draft.name,
      targetAmount: draft.target,
      currentAmount: draft.current,
      targetDate: draft.date || null,
      category: draft.category,
      monthlyContribution: draft.monthly > 0 ? draft.monthly : null,
    })

  // Saving needs a name that is more than spaces and a target above 0, so a new goal, which starts
  // with neither, cannot be saved untouched.
  return (
    <RecordSheet
      title={goal ? fillTemplate(texts.editGoal, { name: goal.name }) : texts.newGoal}
      isComplete={draft.name.trim() !== '' && draft.target > 0}
      onSave={save}
      removal={
        goal
          ? { label: uiTexts.habits.delete, onRemove: () => writeLedger('deleteGoal', goal.id) }
          : undefined
      }
      onClose={onClose}
    >
      <LabelledField label={texts.fieldName}>
        <input
          className="field"
          ref={takeFocus}
          value={draft.name}
          onChange={({ target }) => change({ name: target.value })}
        />
      </LabelledField>
      <LabelledField label={texts.fieldTarget}>
        <MoneyInput value={draft.target} onChange={(target) => change({ target })} />
      </LabelledField>
      <LabelledField label={texts.fieldSoFar}>
        <MoneyInput value={draft.current} onChange={(current) => change({ current })} />
      </LabelledField>
      <LabelledField label={texts.fieldMonthly} hint={texts.fieldMonthlyHint}>
        <MoneyInput value={draft.monthly} onChange={(monthly) => change({ monthly })} />
      </LabelledField>
      <LabelledField label={texts.fieldDate} hint={texts.fieldDateHint}>
        <DatePicker
          clearable
          label={texts.fieldDate}
          placeholder={texts.noDate}
          value={draft.date}
          onChange={(date) => change({ date })}
        />
      </LabelledField>
      <LabelledField label={texts.fieldKind}>
        <Dropdown
          size="lg"
          ariaLabel={texts.fieldKind}
          value={draft.category}
          options={categories.map((value) => ({ value, label: goalKind(value) }))}
          placeholder={goalKind(draft.category)}
          onChange={(category) => change({ category })}
        />
      </LabelledField>
    </RecordSheet>
  )
}

/** A stored goal may have a kind that is no longer offered. */
function goalKind(kind: string): string {
  // A kind without a text of its own is shown as stored with a capital first letter: "boat"
  // becomes "Boat".
  return ownText(uiTexts.habits.goalKinds, kind) ?? kind.slice(0, 1).toUpperCase() + kind.slice(1)
}
