/*
 * Edits the merchant, category and note of one transaction, and can turn a new category into a
 * rule for the merchant. What the person changes is kept as a set of edits laid over the stored
 * row, so untouched fields follow the ledger. Whether the row counts as renamed or refiled decides
 * if a rule is offered and what it is made from. Saving writes the row first and the rule after
 * it, while RowActions runs its own writes through the same sheet form and shares its busy flag.
 */
import { useState } from 'react'
import type { CategoryRecord } from '../../../budget/ledger/category-list.ts'
import type { TransactionRecord } from '../../../budget/ledger/transaction-row.ts'
import { CategoryPicker } from '../../controls/CategoryPicker.tsx'
import { Checkbox } from '../../controls/Checkbox.tsx'
import { LabelledField } from '../../controls/LabelledField.tsx'
import { Sheet } from '../../controls/Sheet.tsx'
import { SheetFoot } from '../../controls/SheetFoot.tsx'
import { useLedgerQuery, writeLedger } from '../../ledger-query.ts'
import { accountLabel } from '../../texts/account-label.ts'
import { fullDayLabel } from '../../texts/dates.ts'
import { formatMoney } from '../../texts/money.ts'
import { fillTemplate } from '../../texts/templates.ts'
import { uiTexts } from '../../texts/ui-language.ts'
import { useSheetForm } from '../../use-sheet-form.ts'
import { RulePreview } from '../rules/RulePreview.tsx'
import { defaultRuleChoice } from '../rules/rule-choice.ts'
import { RowActions, type RowNotes } from './RowActions.tsx'
import './transactions.css'

type Props = {
  row: TransactionRecord
  categories: readonly CategoryRecord[]
  notes: RowNotes
  onClose(): void
  onOpenRule(id: number): void
}

/** What a person can change about one transaction. The sheet stays open until it is written. */
export function EditTransactionSheet({ row: before, categories, notes, onClose, onOpenRule }: Props) {
  const texts = uiTexts.transactions
  const row = useStoredRow(before)
  // A missing key means the field was not touched, which differs from a categoryId of null: that
  // one is a category taken away on purpose.
  const [edits, setEdits] = useState<{ merchant?: string; categoryId?: number | null; notes?: string }>({})
  const [isRemembered, setRemembered] = useState(false)
  // Kept here rather than in RulePreview, because save sends it along with the rule.
  const [choice, setChoice] = useState(defaultRuleChoice)
  // The merchant a rule could be made for when the name is left alone. It is undefined until the
  // query has data, and no rule is offered until then.
  const knownMerchant = useLedgerQuery('rememberable', [row.id]).data?.merchant
  const { busy, error, closeAfter, submit } = useSheetForm(onClose)

  // The edits come last and so win over the row. If a rule files the row from category 5 to 7
  // while the sheet is open, the picker moves to 7, unless the person has picked a category
  // already.
  const shown = { merchant: row.display, categoryId: row.category_id, notes: row.notes ?? '', ...edits }
  // Held against the row that was opened: when only the rule fails, the rest is written already.
  const isRenamed = edits.merchant !== undefined && edits.merchant.trim() !== before.display.trim()
  // The loose comparison rules out undefined and null alike, so neither an untouched category nor
  // a removed one counts. Going from 5 to 7 does; picking 7 and then 5 again does not.
  const isRefiled = edits.categoryId != null && edits.categoryId !== before.category_id
  // A name typed here replaces the known one. If the field was emptied, this is an empty text and
  // canRemember turns false.
  const merchant = isRenamed ? shown.merchant.trim() : knownMerchant
  const canRemember = isRefiled && !!merchant
  // Null stands for no rule, both for the preview and for save. The tick alone is not enough: it
  // stays set when the category is put back, but canRemember then keeps it from having an effect.
  // A renamed row asks for the rule by the typed name, any other by its id.
  const ruleRequest =
    canRemember && isRemembered
      ? {
          ...(isRenamed ? { merchantName: shown.merchant } : { fromTransaction: row.id }),
          categoryId: shown.categoryId,
        }
      : null

  // The order matters: the row must be written before the rule, and a failing rule does not undo
  // it. Saving again then sends the row once more and tries the rule a second time.
  async function save() {
    // The category and note are sent even when untouched, with the values on screen. An empty note
    // is stored as null. The merchant goes along only after a real rename, so added spaces at its
    // ends change nothing.
    await writeLedger('editTransaction', row.id, {
      categoryId: shown.categoryId,
      notes: shown.notes || null,
      ...(isRenamed && { merchant: shown.merchant }),
    })
    if (!ruleRequest) return
    // A general choice may have been made before the name was edited, and it must not apply to a
    // rule by typed name. It is therefore worked out anew and placed after the spread of choice,
    // where it overrides the old value.
    const general = !isRenamed && choice.general
    await writeLedger('createRule', { ...ruleRequest, ...choice, general, applyRetroactive: true })
  }

  return (
    <Sheet title={texts.editTitle} onClose={onClose}>
      <form className="rowForm" onSubmit={submit(save)}>
        <div className="rowFacts">
          <small>
            {[
              fullDayLabel(row.date),
              formatMoney(row.amount, { currency: row.currency, cents: true }),
              accountLabel(row.account),
            ].join(' · ')}
          </small>
          <small>{fillTemplate(texts.statementLine, { name: row.name })}</small>
          <SetByRule text={texts.setByRule} name={row.rule_label} id={row.rule_id} onOpen={onOpenRule} />
          <SetByRule
            text={texts.renamedByRule}
            name={row.rename_rule_label}
            id={row.rename_rule_id}
            onOpen={onOpenRule}
          />
        </div>
        <LabelledField label={texts.merchant}>
          <input
            className="field"
            value={shown.merchant}
            onChange={({ target }) => setEdits({ ...edits, merchant: target.value })}
          />
        </LabelledField>
        <LabelledField label={texts.category}>
          <CategoryPicker
            categories={categories}
            leavesOnly
            value={shown.categoryId}
            onChange={(categoryId) => setEdits({ ...edits, categoryId })}
          />
        </LabelledField>
        <LabelledField label={texts.note}>
          <input
            className="field"
            placeholder={texts.notePlaceholder}
            value={shown.notes}
            onChange={({ target }) => setEdits({ ...edits, notes: target.value })}
          />
        </LabelledField>
        {canRemember && (
          <Checkbox
            label={fillTemplate(texts.rememberFor, { merchant })}
            checked={isRemembered}
            onChange={setRemembered}
          >
            {texts.rememberNote}
          </Checkbox>
        )}
        <RulePreview
          request={ruleRequest}
          categories={categories}
          chip={!isRenamed}
          choice={choice}
          onChoice={setChoice}
        />
        <SheetFoot
          error={error}
          cancel={texts.cancel}
          save={busy ? texts.saving : texts.save}
          canSave={!busy}
          onClose={onClose}
        >
          <RowActions row={row} notes={notes} busy={busy} onAct={closeAfter} />
        </SheetFoot>
      </form>
    </Sheet>
  )
}

/** The row as it is now. A rule edited over this sheet can file it anew, and take it off the list behind. */
function useStoredRow(row: TransactionRecord): TransactionRecord {
  // Until the query has data the row that was passed in is used, so the sheet has something to
  // show at once.
  return useLedgerQuery('transaction', [row.id]).data ?? row
}

type SetByRuleProps = { text: string; name: string | null; id: number | null; onOpen(id: number): void }

/** Which rule set something of the row, with the way to it. */
function SetByRule({ text, name, id, onOpen }: SetByRuleProps) {
  // Both are needed: the name fills the text and the id opens the rule.
  if (name === null || id === null) return null
  return (
    <small>
      {fillTemplate(text, { name })}{' '}
      <button type="button" className="link" onClick={() => onOpen(id)}>
        {uiTexts.transactions.editRule}
      </button>
    </small>
  )
}
