/*
 * A sheet with a form that creates either a group or a category inside one, depending on whether
 * the parent has an id. Name and colour are held as local state until the form is submitted. The
 * name is checked against its siblings on every render, and a clash shows a hint and blocks
 * saving. useSheetForm wraps the write, reports its progress and error, and is given onClose.
 */
import { useState } from 'react'
import { ColourPicker } from '../../controls/ColourPicker.tsx'
import { LabelledField } from '../../controls/LabelledField.tsx'
import { Sheet } from '../../controls/Sheet.tsx'
import { SheetFoot } from '../../controls/SheetFoot.tsx'
import { takeFocus } from '../../controls/take-focus.ts'
import { writeLedger } from '../../ledger-query.ts'
import { categoryLabel } from '../../texts/category-label.ts'
import { fillTemplate } from '../../texts/templates.ts'
import { uiTexts } from '../../texts/ui-language.ts'
import { useSheetForm } from '../../use-sheet-form.ts'
import { takenName } from './taken-name.ts'

/** The group that a new category goes into; without an id, the new one is a group itself. */
export type NewCategoryParent = { id: number | null; name: string }

type Props = {
  /**
   * The siblings have to fit this parent: the other groups when its id is null, else the
   * categories in that group.
   */
  parent: NewCategoryParent
  /** The names that stand beside the new one, archived ones too. */
  siblings: readonly string[]
  onClose(): void
}

/** A new group, or a new category in a group. */
export function AddCategorySheet({ parent, siblings, onClose }: Props) {
  const texts = uiTexts.categories.add
  const [name, setName] = useState('')
  // A starting colour means that one is sent even if the picker is never touched.
  const [color, setColor] = useState('#0d9488')
  const { busy, error, submit } = useSheetForm(onClose)

  const isGroup = parent.id === null
  const group = categoryLabel(parent.name)
  // Null means that the name is free; anything else is the name it clashes with, which goes into
  // the hint.
  const taken = takenName(name, siblings)
  const clash = fillTemplate(isGroup ? texts.clashGroup : texts.clashChild, { name: taken, parent: group })

  // Kept as a function so that nothing is written before the form is submitted. A parentId of null
  // is what makes the new entry a group.
  const create = () => writeLedger('createCategory', { name, parentId: parent.id, color })

  // Saving needs a form that is not busy, a name with more than blanks and no clash, so three
  // spaces leave the button off. The note about the category 'Other' appears only when adding to a
  // group.
  return (
    <Sheet
      title={isGroup ? texts.titleGroup : fillTemplate(texts.titleChild, { parent: group })}
      onClose={onClose}
    >
      <form className="categoryForm" onSubmit={submit(create)}>
        {!isGroup && <p>{fillTemplate(texts.otherNote, { parent: group, other: categoryLabel('Other') })}</p>}
        <LabelledField label={texts.name} hint={taken !== null && <span className="neg">{clash}</span>}>
          <input
            className="field"
            ref={takeFocus}
            value={name}
            aria-invalid={taken !== null}
            onChange={({ target }) => setName(target.value)}
          />
        </LabelledField>
        <LabelledField label={texts.colour}>
          <ColourPicker value={color} onChange={setColor} />
        </LabelledField>
        <SheetFoot
          error={error}
          cancel={texts.cancel}
          save={texts.create}
          canSave={!busy && name.trim() !== '' && taken === null}
          onClose={onClose}
        />
      </form>
    </Sheet>
  )
}
