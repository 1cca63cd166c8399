import { useState } from 'react'
import { Checkbox } from '../../controls/Checkbox.tsx'
import { LabelledField } from '../../controls/LabelledField.tsx'
import { MoneyInput } from '../../controls/MoneyInput.tsx'
import { Sheet } from '../../controls/Sheet.tsx'
import { SheetFoot } from '../../controls/SheetFoot.tsx'
import { categoryLabel } from '../../texts/category-label.ts'
import { uiMonthLabel } from '../../texts/dates.ts'
import { withCents } from '../../texts/money.ts'
import { fillTemplate } from '../../texts/templates.ts'
import { uiTexts } from '../../texts/ui-language.ts'
import { useSheetForm } from '../../use-sheet-form.ts'
import { writeTarget } from '../write-target.ts'

/** A category's target for a month, as it is before it is changed. */
export type TargetEdit = {
  categoryId: number
  /** As it is stored. */
  name: string
  /** The category's own, without what is carried in. */
  planned: number
  /** What last month would add. */
  carried: number
  /** The sum of the targets in it, while it has none of its own; else 0. */
  childrenPlanned: number
  /** Whether unspent money goes on to the next month. */
  rollover: boolean
}

type Props = { month: string; edit: TargetEdit; onClose: () => void }

/** Sets, changes or removes a category's target for a month. */
export function TargetSheet({ month, edit, onClose }: Props) {
  const texts = uiTexts.spending.target
  const [amount, setAmount] = useState(edit.planned)
  const [rollover, setRollover] = useState(edit.rollover)
  const { busy, error, submit } = useSheetForm(onClose)

  const save = () => writeTarget(month, edit.categoryId, amount, rollover)

  return (
    <Sheet title={fillTemplate(texts.title, { name: categoryLabel(edit.name) })} onClose={onClose}>
      <form onSubmit={submit(save)}>
        <LabelledField
          label={fillTemplate(texts.howMuch, { month: uiMonthLabel(month) })}
          hint={fillTemplate(texts.hint, { note: targetNote(edit, amount, rollover) })}
        >
          <MoneyInput value={amount} onChange={setAmount} autoFocus />
        </LabelledField>
        <Checkbox label={texts.carryLabel} checked={rollover} onChange={setRollover}>
          {texts.carryHelp}
        </Checkbox>
        <SheetFoot
          error={error}
          cancel={texts.cancel}
          save={busy ? texts.saving : texts.save}
          canSave={!busy}
          onClose={onClose}
        />
      </form>
    </Sheet>
  )
}

/** What else the target comes to, or takes the place of. */
function targetNote({ carried, childrenPlanned }: TargetEdit, amount: number, rollover: boolean): string {
  const texts = uiTexts.spending.target
  const amounts = {
    amount: withCents(carried),
    total: withCents(amount + carried),
    target: withCents(amount),
  }
  if (carried > 0) return fillTemplate(rollover ? texts.noteWithCarry : texts.noteWithoutCarry, amounts)
  if (childrenPlanned > 0) return fillTemplate(texts.noteSubTargets, { amount: withCents(childrenPlanned) })
  return ''
}
