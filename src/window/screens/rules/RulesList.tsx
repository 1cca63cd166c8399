import { useState } from 'react'
import type { CategoryRecord } from '../../../budget/ledger/category-list.ts'
import type { LedgerMethods } from '../../../main/ledger-methods.ts'
import { EmptyBox } from '../../controls/EmptyBox.tsx'
import { ErrorLine } from '../../controls/ErrorLine.tsx'
import { firstPress } from '../../controls/first-press.ts'
import { Pill } from '../../controls/Pill.tsx'
import { useLedgerQuery, writeLedger } from '../../ledger-query.ts'
import { categoryLabel } from '../../texts/category-label.ts'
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

type Rule = ReturnType<LedgerMethods['rules']>[number]

/** Every rule in the order in which they are tried, and what can be done with each. */
export function RulesList({ categories, adding, onCloseAdd }: Props) {
  const texts = uiTexts.categories.rules
  const rules = useLedgerQuery('rules', [])
  const [editedId, setEditedId] = useState<number | null>(null)
  const [error, setError] = useState<string | null>(null)

  async function write(action: () => Promise<unknown>) {
    setError(null)
    try {
      await action()
    } catch (failure) {
      setError(errorText(failure))
    }
  }

  return (
    <section className="rules">
      <header className="sectionHead">
        <h3>{texts.title}</h3>
        <p>{texts.subtitle}</p>
      </header>
      <p className="lede">{texts.lede}</p>
      <ErrorLine text={error ?? rules.error} />
      {rules.data?.length === 0 && <EmptyBox>{texts.empty}</EmptyBox>}
      <ul>
        {rules.data?.map((rule) => (
          <RuleItem
            key={rule.id}
            rule={rule}
            category={categories.find(({ id }) => id === rule.category_id)}
            onEdit={() => {
              setError(null)
              setEditedId(rule.id)
            }}
            onUpdate={(changes) => write(() => writeLedger('updateRule', rule.id, changes))}
            onDelete={() => write(() => writeLedger('deleteRule', rule.id))}
          />
        ))}
      </ul>
      {adding && <RuleSheet categories={categories} onClose={onCloseAdd} />}
      {editedId !== null && (
        <RuleSheet categories={categories} ruleId={editedId} onClose={() => setEditedId(null)} />
      )}
    </section>
  )
}

type ItemProps = {
  rule: Rule
  /** Undefined for none, and for one that is gone. */
  category: CategoryRecord | undefined
  onEdit(): void
  onUpdate(changes: Parameters<LedgerMethods['updateRule']>[1]): void
  onDelete(): void
}

function RuleItem({ rule, category, onEdit, onUpdate, onDelete }: ItemProps) {
  const texts = uiTexts.categories.rules
  const isOn = rule.is_active === 1
  const actions: [label: string, action: () => void][] = [
    [texts.edit, onEdit],
    [isOn ? texts.turnOff : texts.turnOn, () => onUpdate({ isActive: !isOn })],
    [texts.applyPast, () => onUpdate({ applyRetroactive: true })],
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
          <>
            {texts.goesTo} <i className="dot" style={{ '--dot': category?.color ?? '#6B7280' } as object} />{' '}
            {category ? categoryLabel(category.name) : texts.uncategorised}
          </>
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
