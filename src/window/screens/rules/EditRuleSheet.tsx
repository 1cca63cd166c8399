/*
 * Loads one rule by its id and lets a person change its action. The outer sheet runs the query and
 * shows the loading, failed and not-found states; the form is mounted once the rule is there, so
 * its fields can start from the stored values. The rule's stage decides which fields exist: a new
 * name for a renaming rule, a category and hiding for the others. The preview and the write both
 * follow that split.
 */
import { useState } from 'react'
import type { CategoryRecord } from '../../../budget/ledger/category-list.ts'
import type { LedgerMethods } from '../../../main/ledger-methods.ts'
import { CategoryPicker } from '../../controls/CategoryPicker.tsx'
import { Checkbox } from '../../controls/Checkbox.tsx'
import { LabelledField } from '../../controls/LabelledField.tsx'
import { Sheet } from '../../controls/Sheet.tsx'
import { SheetFoot } from '../../controls/SheetFoot.tsx'
import { takeFocus } from '../../controls/take-focus.ts'
import { useLedgerQuery, writeLedger } from '../../ledger-query.ts'
import { fillTemplate } from '../../texts/templates.ts'
import { uiTexts } from '../../texts/ui-language.ts'
import { useSheetForm } from '../../use-sheet-form.ts'
import { RulePreview } from './RulePreview.tsx'
import { defaultRuleChoice } from './rule-choice.ts'

type Props = {
  categories: readonly CategoryRecord[]
  ruleId: number
  /** Told to how many past transactions the changed rule was applied. */
  onSaved(applied: number): void
  onClose(): void
}

/**
 * The query may find no rule for an id. The form is rendered with a found one alone, so its type
 * leaves the empty case out.
 */
type Rule = NonNullable<ReturnType<LedgerMethods['rule']>>

/** Changes what a rule does. What it matches stays. */
export function EditRuleSheet(props: Props) {
  const texts = uiTexts.categories.addRule
  // Without a rule there are three cases: still loading, failed, or gone. The text about an empty
  // result waits until the first two are ruled out, and the foot then offers no saving.
  const { data: rule, error, loading } = useLedgerQuery('rule', [props.ruleId])
  return (
    <Sheet title={texts.editTitle} onClose={props.onClose}>
      {rule ? (
        <RuleForm {...props} rule={rule} />
      ) : (
        <>
          {!loading && !error && <p>{uiTexts.categories.rules.empty}</p>}
          <SheetFoot
            error={error}
            cancel={uiTexts.transactions.cancel}
            save={texts.save}
            canSave={false}
            onClose={props.onClose}
          />
        </>
      )}
    </Sheet>
  )
}

function RuleForm({ rule, categories, onSaved, onClose }: Props & { rule: Rule }) {
  const texts = uiTexts.categories.addRule
  // Fixed by the stored rule and not changeable here. It picks the fields shown, the test for
  // saving and the shape of what is sent.
  const renames = rule.stage === 'rename'
  // The stored values are read at mount alone. A later answer of the query for the same rule does
  // not overwrite what has been typed since.
  const [categoryId, setCategoryId] = useState(rule.category_id)
  const [newName, setNewName] = useState(rule.rename_merchant_to ?? '')
  const [isHidden, setHidden] = useState(rule.set_hidden === 1)
  const [choice, setChoice] = useState(defaultRuleChoice)
  const { busy, error, submit } = useSheetForm(onClose)

  const renameMerchantTo = newName.trim() || null
  // A renaming rule needs a name that is not blank. Any other needs a category or hiding: with no
  // category, unticking the box leaves the rule nothing to do and blocks saving.
  const canSave = renames ? renameMerchantTo !== null : categoryId !== null || isHidden

  async function save() {
    const { applyTo, onConflict } = choice
    // Sends just the fields of the rule's own stage. A null category is left out instead of being
    // sent as null, whereas hiding is always sent, since false is what turns it off.
    const action = renames
      ? { renameMerchantTo }
      : { ...(categoryId !== null && { categoryId }), setHidden: isHidden }
    const changes = { ...action, applyRetroactive: true, applyTo, onConflict }
    const answer = await writeLedger('updateRule', rule.id, changes)
    onSaved(answer.applied)
  }

  return (
    <form onSubmit={submit(save)}>
      <p>{fillTemplate(texts.matching, { name: rule.label })}</p>
      {renames ? (
        <LabelledField label={texts.rename} hint={texts.renameHint}>
          <input
            className="field"
            ref={takeFocus}
            value={newName}
            onChange={({ target }) => setNewName(target.value)}
          />
        </LabelledField>
      ) : (
        <>
          <LabelledField label={texts.category}>
            <CategoryPicker
              categories={categories}
              allowNone={false}
              value={categoryId}
              onChange={setCategoryId}
            />
          </LabelledField>
          <Checkbox label={texts.hide} checked={isHidden} onChange={setHidden} />
        </>
      )}
      <RulePreview
        request={{
          ruleId: rule.id,
          ...(renames ? { renameMerchantTo } : { categoryId, setHidden: isHidden }),
        }}
        categories={categories}
        choice={choice}
        onChoice={setChoice}
      />
      <SheetFoot
        error={error}
        cancel={uiTexts.transactions.cancel}
        save={texts.save}
        canSave={!busy && canSave}
        onClose={onClose}
      />
    </form>
  )
}
