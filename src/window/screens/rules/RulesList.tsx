/*
 * Lists the rules and runs the actions on them. Each row reports its clicks upwards and holds no
 * state; switching, applying and deleting all pass through one wrapper that resets the messages
 * and catches failures. Editing opens a sheet for the id kept here, whereas the sheet of a new
 * rule is opened and closed by the parent. Both sheets report back through the same note.
 */
import { useState } from 'react'
import type { CategoryRecord } from '../../../budget/ledger/category-list.ts'
import type { LedgerMethods } from '../../../main/ledger-methods.ts'
import { EmptyBox } from '../../controls/EmptyBox.tsx'
import { ErrorLine } from '../../controls/ErrorLine.tsx'
import { firstPress } from '../../controls/first-press.ts'
import { Notice } from '../../controls/Notice.tsx'
import { Pill } from '../../controls/Pill.tsx'
import { useLedgerQuery, writeLedger } from '../../ledger-query.ts'
import { categoryLabel } from '../../texts/category-label.ts'
import { countText } from '../../texts/count-text.ts'
import { errorText } from '../../texts/error-text.ts'
import { uiTexts } from '../../texts/ui-language.ts'
import { RuleSheet } from './RuleSheet.tsx'
import './rules.css'

type Props = {
  categories: readonly CategoryRecord[]
  /** Whether the sheet of a new rule is open. */
  adding: boolean
  onCloseAdd(): void
}

/**
 * One row of the list, typed after the ledger method that delivers it.
 */
type Rule = ReturnType<LedgerMethods['rules']>[number]

/** Every rule in the order in which they are tried, and what can be done with each. */
export function RulesList({ categories, adding, onCloseAdd }: Props) {
  const texts = uiTexts.categories.rules
  // `data` is missing until the first answer, so the box for an empty list waits for a real, empty
  // array and does not flash up while loading.
  const rules = useLedgerQuery('rules', [])
  // Null while no rule is being edited. Just the id is kept, as the sheet loads the rule itself.
  const [editedId, setEditedId] = useState<number | null>(null)
  // The failure of the last action. It takes the place of the query's own error as long as it is
  // set.
  const [error, setError] = useState<string | null>(null)
  /** What came of the last action, where the list does not show it. */
  const [note, setNote] = useState<string | null>(null)

  // Runs an action of a row. It never rejects, so the click handlers can drop its promise.
  async function write(action: () => Promise<unknown>) {
    // Both messages go before the action starts. Clearing the note afterwards would wipe out the
    // one that applyToPast has just set.
    setError(null)
    setNote(null)
    try {
      // The await keeps a rejected promise inside the try; without it the failure would pass by
      // the catch.
      await action()
    } catch (failure) {
      setError(errorText(failure))
    }
  }

  // Meant to run inside `write`, as it catches nothing itself: if the ledger call fails, no note
  // is set and the error is shown instead.
  async function applyToPast(id: number) {
    const { applied } = await writeLedger('updateRule', id, { applyRetroactive: true })
    // With 3 rows applied the note gives the count; with 0 it says that there was nothing to
    // apply.
    setNote(applied > 0 ? countText(texts.applied, applied) : texts.nothingToApply)
  }
  const noteSaved = (applied: number) => setNote(countText(uiTexts.categories.addRule.saved, applied))

  return (
    <section className="rules">
      <header className="sectionHead">
        <h3>{texts.title}</h3>
        <p>{texts.subtitle}</p>
      </header>
      <p className="lede">{texts.lede}</p>
      <ErrorLine text={error ?? rules.error} />
      {note !== null && <Notice onDismiss={() => setNote(null)}>{note}</Notice>}
      {rules.data?.length === 0 && <EmptyBox>{texts.empty}</EmptyBox>}
      <ul>
        {rules.data?.map((rule) => (
          <RuleItem
            key={rule.id}
            rule={rule}
            category={categories.find(({ id }) => id === rule.category_id)}
            onEdit={() => {
              // An old failure of another row would otherwise stay on show behind the sheet.
              setError(null)
              setEditedId(rule.id)
            }}
            onSwitch={(isActive) => write(() => writeLedger('updateRule', rule.id, { isActive }))}
            onApply={() => write(() => applyToPast(rule.id))}
            onDelete={() => write(() => writeLedger('deleteRule', rule.id))}
          />
        ))}
      </ul>
      {adding && <RuleSheet categories={categories} onSaved={noteSaved} onClose={onCloseAdd} />}
      {editedId !== null && (
        <RuleSheet
          categories={categories}
          ruleId={editedId}
          onSaved={noteSaved}
          onClose={() => setEditedId(null)}
        />
      )}
    </section>
  )
}

type ItemProps = {
  rule: Rule
  /** Undefined for none, and for one that is gone. */
  category: CategoryRecord | undefined
  onEdit(): void
  onSwitch(isActive: boolean): void
  /** Applies it to the transactions that are there already. */
  onApply(): void
  onDelete(): void
}

/**
 * Words the rule by what it does: a renaming rule shows its new name, one that merely hides shows
 * no target, and any other shows its category, or the text for uncategorised if there is none to
 * be found.
 */
function RuleItem({ rule, category, onEdit, onSwitch, onApply, onDelete }: ItemProps) {
  const texts = uiTexts.categories.rules
  const isOn = rule.is_active === 1
  // What it hides keeps its category.
  const onlyHides = rule.set_hidden === 1 && rule.category_id === null
  // The labels double as keys and must differ. The switch names the opposite of the present state
  // and asks for it: a rule that is on offers turning off and calls onSwitch(false).
  const actions: [label: string, action: () => void][] = [
    [texts.edit, onEdit],
    [isOn ? texts.turnOff : texts.turnOn, () => onSwitch(!isOn)],
    [texts.applyPast, onApply],
    [texts.delete, onDelete],
  ]
  return (
    <li className={isOn ? undefined : 'turnedOff'}>
      <p>
        <b>{rule.label}</b>{' '}
        {rule.stage === 'rename' ? (
          <>
            {texts.renamesTo} {rule.rename_merchant_to}
          </>
        ) : (
          !onlyHides && (
            <>
              {texts.goesTo} <i className="dot" style={{ '--dot': category?.color ?? '#6B7280' } as object} />{' '}
              {category ? categoryLabel(category.name) : texts.uncategorised}
            </>
          )
        )}
        {rule.source === 'auto' && <Pill tone="muted">{texts.learned}</Pill>}
        {rule.set_hidden === 1 && <Pill tone="muted">{texts.hidden}</Pill>}
        {!isOn && <Pill tone="muted">{texts.off}</Pill>}
      </p>
      <span className="links">
        {actions.map(([label, action]) => (
          <button key={label} type="button" className="link" onClick={firstPress(action)}>
            {label}
          </button>
        ))}
      </span>
    </li>
  )
}
