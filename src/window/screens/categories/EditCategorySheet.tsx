/*
 * A sheet that edits a category's name, colour and flags, and can merge it into another or delete
 * it. The form works on copies made when the sheet opens and writes them in one go on saving.
 * Merging and deleting are separate writes that leave the typed fields unsaved. All three go
 * through the same sheet form, which gives them a common busy state and error. How much the
 * category is used is read from the ledger and decides whether deleting needs another category to
 * take its transactions.
 */
import { useState } from 'react'
import type { CategoryRecord } from '../../../budget/ledger/category-list.ts'
import { CategoryPicker } from '../../controls/CategoryPicker.tsx'
import { Checkbox } from '../../controls/Checkbox.tsx'
import { ColourPicker } from '../../controls/ColourPicker.tsx'
import { firstPress } from '../../controls/first-press.ts'
import { LabelledField } from '../../controls/LabelledField.tsx'
import { Sheet } from '../../controls/Sheet.tsx'
import { SheetFoot } from '../../controls/SheetFoot.tsx'
import { useLedgerQuery, writeLedger } from '../../ledger-query.ts'
import { categoryLabel } from '../../texts/category-label.ts'
import { countText } from '../../texts/count-text.ts'
import { fillTemplate } from '../../texts/templates.ts'
import { uiTexts } from '../../texts/ui-language.ts'
import { useSheetForm } from '../../use-sheet-form.ts'

type Props = {
  category: CategoryRecord
  categories: readonly CategoryRecord[]
  onClose(): void
}

/**
 * The order in which the parts are listed. A count of 0 is shown for the first three, but children
 * are mentioned only if there are some.
 */
const usageParts = ['transactions', 'rules', 'budgetLines', 'children'] as const

/** What is seldom done to a category: how it counts, joining it to another, deleting it. */
export function EditCategorySheet({ category, categories, onClose }: Props) {
  const texts = uiTexts.categories.edit
  const { id, isSystem } = category
  // Taken from the record once, so a later change in the ledger does not overwrite what is being
  // typed.
  const [name, setName] = useState(category.name)
  const [color, setColor] = useState(category.color)
  const [excludeFromBudget, setExcluded] = useState(category.excludeFromBudget)
  const [treatAsIncome, setIncome] = useState(category.treatAsIncome)
  const [isArchived, setArchived] = useState(category.isArchived)
  // Null until one is picked, and the merge button stays disabled until then.
  const [mergeInto, setMergeInto] = useState<number | null>(null)
  // Kept apart from the category to merge into, so a choice in one picker does not set the other.
  const [reassignTo, setReassignTo] = useState<number | null>(null)
  // The first press on delete only sets this, which changes the button's text; the second one
  // deletes. Nothing sets it back while the sheet is open.
  const [asksToDelete, setAsksToDelete] = useState(false)
  // Null until it has been read; the line with the counts is left out for that long.
  const { data: usage } = useLedgerQuery('categoryUsage', [id])
  // The save goes through submit, merging and deleting through closeAfter.
  const { busy, error, closeAfter, submit } = useSheetForm(onClose)

  // A category can neither be merged into itself nor take over its own transactions.
  const others = categories.filter((other) => other.id !== id)
  // Only transactions call for a replacement: a category with 4 rules and no transactions can be
  // deleted without one. The constant also lets TypeScript know that usage is not null where the
  // note on deleting reads it.
  const hasRows = usage !== null && usage.transactions > 0
  const flags = { excludeFromBudget, treatAsIncome, isArchived }
  // Sends every field, changed or not. For a system category the spread of false adds nothing, so
  // no name is sent.
  const save = () => writeLedger('updateCategory', id, { ...(!isSystem && { name }), color, ...flags })
  // Without a choice the key is left out, not sent as null.
  const remove = () => writeLedger('deleteCategory', id, reassignTo === null ? {} : { reassignTo })

  // The title keeps the stored name while another is typed. Merging is offered for subcategories
  // alone and only into leaves, while the picker for deleting is not limited to leaves.
  return (
    <Sheet title={fillTemplate(texts.title, { name: categoryLabel(category.name) })} onClose={onClose}>
      <form className="categoryForm" onSubmit={submit(save)}>
        <LabelledField label={texts.name} hint={isSystem && texts.systemName}>
          <input
            className="field"
            value={isSystem ? categoryLabel(name) : name}
            disabled={isSystem}
            onChange={({ target }) => setName(target.value)}
          />
        </LabelledField>
        <LabelledField label={texts.colour}>
          <ColourPicker value={color} onChange={setColor} />
        </LabelledField>
        <Checkbox label={texts.excludeLabel} checked={excludeFromBudget} onChange={setExcluded}>
          {texts.excludeNote}
        </Checkbox>
        <Checkbox label={texts.incomeLabel} checked={treatAsIncome} onChange={setIncome}>
          {texts.incomeNote}
        </Checkbox>
        <Checkbox label={texts.archiveLabel} checked={isArchived} onChange={setArchived}>
          {texts.archiveNote}
        </Checkbox>
        {usage && (
          <p className="muted">
            {usageParts
              .filter((part) => part !== 'children' || usage.children > 0)
              .map((part) => countText(texts.usage[part], usage[part]))
              .join(uiTexts.common.comma)}
          </p>
        )}
        {category.parentId !== null && (
          <section className="categoryMove" aria-label={texts.mergeTitle}>
            <h4>{texts.mergeTitle}</h4>
            <p>{texts.mergeNote}</p>
            <div>
              <CategoryPicker
                categories={others}
                leavesOnly
                allowNone={false}
                value={mergeInto}
                onChange={setMergeInto}
              />
              <button
                type="button"
                className="button"
                disabled={busy || mergeInto === null}
                onClick={() =>
                  mergeInto !== null && closeAfter(() => writeLedger('mergeCategories', id, mergeInto))
                }
              >
                {texts.merge}
              </button>
            </div>
          </section>
        )}
        {hasRows && (
          <section className="categoryMove" aria-label={texts.deleteTitle}>
            <h4>{texts.deleteTitle}</h4>
            <p>{countText(texts.deleteNote, usage.transactions)}</p>
            <CategoryPicker
              categories={others}
              allowNone={false}
              value={reassignTo}
              onChange={setReassignTo}
            />
          </section>
        )}
        <SheetFoot error={error} cancel={texts.cancel} save={texts.save} canSave={!busy} onClose={onClose}>
          <button
            type="button"
            className="button quiet danger"
            disabled={busy || (hasRows && reassignTo === null)}
            onClick={firstPress(() => (asksToDelete ? closeAfter(remove) : setAsksToDelete(true)))}
          >
            {asksToDelete ? texts.confirmDelete : texts.delete}
          </button>
        </SheetFoot>
      </form>
    </Sheet>
  )
}
