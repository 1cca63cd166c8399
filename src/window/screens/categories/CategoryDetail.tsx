/*
 * Draws the panel of one category and writes its changes to the ledger. Typed values do not stay
 * here: each change goes up through onEdits and comes back in edits, which is laid over what the
 * ledger holds to give the shown fields. Saving sends just the parts that were edited, one write
 * after the other, and then reduces the edits to the form in which the ledger keeps them.
 * Archiving writes at once, apart from the form, but shares its busy state and its error line.
 */
import { Ellipsis, X } from 'lucide-react'
import type { CSSProperties } from 'react'
import type { CategoryRecord } from '../../../budget/ledger/category-list.ts'
import { ColourPicker } from '../../controls/ColourPicker.tsx'
import { Dropdown } from '../../controls/Dropdown.tsx'
import { ErrorLine } from '../../controls/ErrorLine.tsx'
import { firstPress } from '../../controls/first-press.ts'
import { IconButton } from '../../controls/IconButton.tsx'
import { LabelledField } from '../../controls/LabelledField.tsx'
import { writeLedger } from '../../ledger-query.ts'
import { categoryLabel } from '../../texts/category-label.ts'
import { uiTexts } from '../../texts/ui-language.ts'
import { useSingleFlight } from '../../use-single-flight.ts'
import { writeTarget } from '../write-target.ts'
import { type CategoryEdits, heldFields, savedEdits } from './category-edits.ts'
import { TargetSection } from './TargetSection.tsx'
import type { TargetFigures } from './target-figures.ts'
import type { ChangeEdits } from './use-category-edits.ts'
import { usePanelFocus } from './use-panel-focus.ts'

type Props = {
  category: CategoryRecord
  /** Where a subcategory may move to. */
  groups: readonly CategoryRecord[]
  /**
   * The month that a saved target is written for.
   */
  month: string
  /** Null until the month has been read. */
  figures: TargetFigures | null
  /** What was typed and is not saved. */
  edits: CategoryEdits
  /**
   * Takes a function of the present edits, not a finished value, so two changes in a row do not
   * overwrite each other.
   */
  onEdits: ChangeEdits
  onMore(): void
  onRules(): void
  /** Given where the panel can be closed. */
  onClose?(): void
}

/** The panel of a category: its name, colour and group, a subcategory's target for the month, and archiving. */
export function CategoryDetail(props: Props) {
  const { category, groups, month, figures, edits, onEdits, onMore, onRules, onClose } = props
  const texts = uiTexts.categories.panel
  const { id, isSystem, isArchived, parentName } = category
  // A group gets neither the group list nor the target section, so parentId, target and carries do
  // not come into its edits.
  const isGroup = category.parentId === null
  const held = heldFields(category, figures)
  // The edits arrive without values equal to the held ones. Typing "Foods" and then "Food" again,
  // where "Food" is held, leaves nothing to save.
  const isChanged = Object.keys(edits).length > 0
  // A field without an edit shows the ledger's value and changes with it.
  const fields = { ...held, ...edits }
  const edit = (changes: CategoryEdits) => onEdits((now) => ({ ...now, ...changes }))
  // One run serves both saving and archiving, so a failed archiving also shows its error under the
  // form.
  const { busy, error, run, clearError } = useSingleFlight()

  // The writes wait for each other. If one is rejected, the later ones are not made and the edits
  // stay as typed, while what was written before it remains in the ledger.
  async function save() {
    const { name, color, parentId, target, carries } = fields
    if ('name' in edits || 'color' in edits) {
      // The name of a system category is left out, as its field is disabled and shows a translated
      // label instead of the stored name.
      await writeLedger('updateCategory', id, isSystem ? { color } : { name, color })
    }
    if ('parentId' in edits) await writeLedger('updateCategory', id, { parentId })
    // Target and carrying are written together, so an edit of one takes the other from the held
    // values: with a held target of 50 and only the checkbox ticked, 50 and true are sent.
    if ('target' in edits || 'carries' in edits) await writeTarget(month, id, target, carries)
    // Works on the edits of this moment, so what was typed into another field during the save is
    // kept. Trimming matters here: " Food " becomes "Food", equals the ledger's name once that is
    // read again, and so stops being an edit.
    onEdits((now) => savedEdits(now, held))
  }

  // Indexed below by Number(isArchived): 0 offers to archive, 1 to restore.
  const archiveLabel = isGroup
    ? [texts.archiveGroup, texts.restoreGroup]
    : [texts.archiveSubcategory, texts.restoreSubcategory]
  // The heading keeps the stored name until a save, while its dot already shows the colour being
  // chosen. The tabIndex of -1 lets usePanelFocus put the focus on the section without making it a
  // stop for the Tab key.
  return (
    <section
      ref={usePanelFocus<HTMLElement>()}
      className="categoryDetail"
      aria-label={categoryLabel(category.name)}
      tabIndex={-1}
    >
      <header>
        <small>
          {isGroup ? texts.crumbGroup : `${categoryLabel(parentName)} / ${categoryLabel(category.name)}`}
        </small>
        <IconButton icon={Ellipsis} label={texts.more} title={texts.moreTitle} onClick={onMore} />
        {onClose && <IconButton icon={X} label={texts.close} onClick={onClose} />}
        <h3 className="name">
          <i className="dot" style={{ '--dot': fields.color } as CSSProperties} />
          {categoryLabel(category.name)}
        </h3>
        <p>
          {isGroup ? texts.kindGroup : texts.kindSubcategory} ·{' '}
          {category.excludedFromSpend ? texts.excludedFromSpend : texts.includedInSpend}
        </p>
      </header>
      <form
        onSubmit={(event) => {
          // Without this the browser would submit the form itself and load the page anew.
          event.preventDefault()
          run(save)
        }}
      >
        <LabelledField label={texts.name}>
          <input
            className="field"
            value={isSystem ? categoryLabel(category.name) : fields.name}
            disabled={isSystem}
            title={isSystem ? texts.systemName : undefined}
            onChange={({ target }) => edit({ name: target.value })}
          />
        </LabelledField>
        <LabelledField label={texts.colour}>
          <ColourPicker value={fields.color} onChange={(color) => edit({ color })} />
        </LabelledField>
        {!isGroup && (
          <>
            <LabelledField label={texts.group}>
              <Dropdown
                size="lg"
                ariaLabel={texts.group}
                value={String(fields.parentId)}
                // An archived group is not offered, but may be where it is now.
                placeholder={categoryLabel(parentName)}
                options={groups.map((group) => ({
                  value: String(group.id),
                  label: categoryLabel(group.name),
                  storedName: group.name,
                  color: group.color,
                }))}
                onChange={(group) => edit({ parentId: Number(group) })}
              />
            </LabelledField>
            <TargetSection month={month} figures={figures} fields={fields} onEdit={edit} />
          </>
        )}
        <div className="actions">
          <button
            type="submit"
            className={isChanged ? 'button primary' : 'button'}
            disabled={busy || !isChanged}
          >
            {busy ? texts.saving : texts.save}
          </button>
          <button
            type="button"
            className="button"
            disabled={busy || !isChanged}
            onClick={() => {
              // With no edits left, every field falls back to the held value.
              onEdits(() => ({}))
              // Once the edits are gone, the message of a failed save has nothing left to refer
              // to.
              clearError()
            }}
          >
            {texts.cancel}
          </button>
        </div>
        <ErrorLine text={error} />
      </form>
      <div className="links">
        <button type="button" className="link" onClick={onRules}>
          {texts.manageRules}
        </button>
        <button
          type="button"
          className="link"
          onClick={firstPress(() =>
            run(() => writeLedger('updateCategory', id, { isArchived: !isArchived })),
          )}
        >
          {archiveLabel[Number(isArchived)]}
        </button>
      </div>
    </section>
  )
}
