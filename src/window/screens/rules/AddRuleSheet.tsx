import { useState } from 'react'
import type { CategoryRecord } from '../../../budget/ledger/category-list.ts'
import { bringIntoView } from '../../controls/bring-into-view.ts'
import { CategoryPicker } from '../../controls/CategoryPicker.tsx'
import { Checkbox } from '../../controls/Checkbox.tsx'
import { LabelledField } from '../../controls/LabelledField.tsx'
import { Sheet } from '../../controls/Sheet.tsx'
import { SheetFoot } from '../../controls/SheetFoot.tsx'
import { takeFocus } from '../../controls/take-focus.ts'
import { writeLedger } from '../../ledger-query.ts'
import { countText } from '../../texts/count-text.ts'
import { uiTexts } from '../../texts/ui-language.ts'
import { useSingleFlight } from '../../use-single-flight.ts'
import { RulePreview } from './RulePreview.tsx'
import { defaultRuleChoice } from './rule-choice.ts'

const emptyDraft = { merchant: '', categoryId: null as number | null, newName: '', isHidden: false }

/** A new rule, from the typed start of a merchant's name. It stays open, so that several can be written. */
export function AddRuleSheet(props: { categories: readonly CategoryRecord[]; onClose(): void }) {
  const { categories, onClose } = props
  const texts = uiTexts.categories.addRule
  const [draft, setDraft] = useState(emptyDraft)
  const [choice, setChoice] = useState(defaultRuleChoice)
  /** How many transactions the rule just saved was applied to. */
  const [applied, setApplied] = useState<number | null>(null)
  const { busy, error, run } = useSingleFlight()

  const change = (changes: Partial<typeof emptyDraft>) => {
    setDraft({ ...draft, ...changes })
    setApplied(null)
  }
  const renameMerchantTo = draft.newName.trim() || null
  const hasAction = draft.categoryId !== null || renameMerchantTo !== null || draft.isHidden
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
    setApplied(null)
    const { applyTo, onConflict } = choice
    const answer = await writeLedger('createRule', {
      ...request,
      applyRetroactive: true,
      applyTo,
      onConflict,
    })
    setApplied(answer.applied)
  }

  return (
    <Sheet title={texts.title} onClose={onClose}>
      <form
        className="ruleForm"
        onSubmit={(event) => {
          event.preventDefault()
          run(save)
        }}
      >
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
        {applied !== null && (
          <p ref={bringIntoView} role="status" className="notice pos">
            {countText(texts.saved, applied)}
          </p>
        )}
        <SheetFoot
          error={error}
          cancel={texts.close}
          save={texts.save}
          canSave={!busy && request !== null && hasAction}
          onClose={onClose}
        />
      </form>
    </Sheet>
  )
}
