/*
 * Builds a new rule from what is typed and saves it. The fields live in one draft, and each render
 * derives from it a request that is either null or complete. The same request feeds the preview
 * and, with the settled choice added, the write to the ledger, so both speak of the same rule.
 * Saving needs a merchant and at least one thing for the rule to do.
 */
import { useState } from 'react'
import type { CategoryRecord } from '../../../budget/ledger/category-list.ts'
import { CategoryPicker } from '../../controls/CategoryPicker.tsx'
import { Checkbox } from '../../controls/Checkbox.tsx'
import { LabelledField } from '../../controls/LabelledField.tsx'
import { Sheet } from '../../controls/Sheet.tsx'
import { SheetFoot } from '../../controls/SheetFoot.tsx'
import { takeFocus } from '../../controls/take-focus.ts'
import { writeLedger } from '../../ledger-query.ts'
import { uiTexts } from '../../texts/ui-language.ts'
import { useSheetForm } from '../../use-sheet-form.ts'
import { RulePreview } from './RulePreview.tsx'
import { defaultRuleChoice } from './rule-choice.ts'

const emptyDraft = { merchant: '', categoryId: null as number | null, newName: '', isHidden: false }

type Props = {
  categories: readonly CategoryRecord[]
  /** Told to how many past transactions the new rule was applied. */
  onSaved(applied: number): void
  onClose(): void
}

/** A new rule, from the typed start of a merchant's name. */
export function AddRuleSheet({ categories, onSaved, onClose }: Props) {
  const texts = uiTexts.categories.addRule
  const [draft, setDraft] = useState(emptyDraft)
  const [choice, setChoice] = useState(defaultRuleChoice)
  const { busy, error, submit } = useSheetForm(onClose)

  // Merges into the draft of the current render, so a handler that changes two fields must pass
  // both in one call: a second call would start from the same old draft and undo the first.
  const change = (changes: Partial<typeof emptyDraft>) => setDraft({ ...draft, ...changes })
  // Blank input counts as no new name: '  ' trims to '' and becomes null, while ' Cafe ' becomes
  // 'Cafe'.
  const renameMerchantTo = draft.newName.trim() || null
  const hasAction = draft.categoryId !== null || renameMerchantTo !== null || draft.isHidden
  // Null while the merchant is blank, which empties the preview and blocks saving. A merchant
  // without an action still gives a request, so its matches can be previewed while the hint asks
  // for something to do.
  const request =
    draft.merchant.trim() === ''
      ? null
      : {
          merchantName: draft.merchant,
          categoryId: draft.categoryId,
          renameMerchantTo,
          setHidden: draft.isHidden,
        }

  async function save() {
    // The choice's `general` is not sent. The preview gets no `chip` here, so it never offers that
    // question and the value stays false.
    const { applyTo, onConflict } = choice
    const answer = await writeLedger('createRule', {
      ...request,
      applyRetroactive: true,
      applyTo,
      onConflict,
    })
    onSaved(answer.applied)
  }

  return (
    <Sheet title={texts.title} onClose={onClose}>
      <form onSubmit={submit(save)}>
        <LabelledField label={texts.merchant} hint={texts.merchantHint}>
          <input
            className="field"
            ref={takeFocus}
            value={draft.merchant}
            onChange={({ target }) => change({ merchant: target.value })}
          />
        </LabelledField>
        <LabelledField label={texts.category}>
          <CategoryPicker
            categories={categories}
            allowNone={false}
            value={draft.categoryId}
            onChange={(categoryId) => change({ categoryId })}
          />
        </LabelledField>
        <LabelledField label={texts.rename} hint={texts.renameHint}>
          <input
            className="field"
            placeholder={texts.renamePlaceholder}
            value={draft.newName}
            onChange={({ target }) => change({ newName: target.value })}
          />
        </LabelledField>
        <Checkbox label={texts.hide} checked={draft.isHidden} onChange={(isHidden) => change({ isHidden })} />
        <RulePreview request={request} categories={categories} choice={choice} onChoice={setChoice} />
        {request && !hasAction && <p className="muted">{texts.needsAction}</p>}
        <SheetFoot
          error={error}
          cancel={uiTexts.transactions.cancel}
          save={texts.save}
          canSave={!busy && request !== null && hasAction}
          onClose={onClose}
        />
      </form>
    </Sheet>
  )
}
