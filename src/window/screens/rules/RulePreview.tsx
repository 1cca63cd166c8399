/*
 * Shows the effect of a rule request and the questions that depend on it. The figures come from
 * useRulePreview, while the answers to the questions belong to the parent, which gets a whole new
 * choice on each pick and sends it when saving. Which questions appear follows from the figures:
 * one for the wider rule, one for past rows filed elsewhere, one for rules that disagree.
 */
import { useId } from 'react'
import type { CategoryRecord } from '../../../budget/ledger/category-list.ts'
import type { RuleRequest } from '../../../categories/rule-draft.ts'
import { formatNumber } from '../../texts/money.ts'
import { fillTemplate } from '../../texts/templates.ts'
import { uiTexts } from '../../texts/ui-language.ts'
import { conflictNames, conflictText, matchText } from './preview-texts.ts'
import type { RuleChoice } from './rule-choice.ts'
import './rules.css'
import { useRulePreview } from './use-rule-preview.ts'

type Props = {
  /** Null while there is nothing to preview. */
  request: RuleRequest | null
  categories: readonly CategoryRecord[]
  /** Offers the rule for all names that start with the same words. */
  chip?: boolean
  choice: RuleChoice
  onChoice(choice: RuleChoice): void
}

/** What a rule would do once it is saved, and what there is to settle about it before. */
export function RulePreview({ request, categories, chip = false, choice, onChoice }: Props) {
  // `exact` is null without a request and before the first answer, and then nothing is drawn at
  // all.
  const { exact, wider } = useRulePreview(request, chip)
  if (!exact) return null
  const texts = uiTexts.categories.rulePreview
  const offer = chip ? exact.general : null
  // The wider figures are used when they are chosen, offered and already there. If the wide rule
  // is picked while its answer is still on the way, the exact figures stand in until it comes.
  const shown = (choice.general && offer && wider) || exact
  // Splits the conflicts by `same`: those are merely announced as replaced, the rest need a
  // decision. With three conflicts of which one is `same`, one is named as replaced and two lead
  // to the question.
  const replaced = shown.conflicts.filter(({ same }) => same)
  const conflicts = shown.conflicts.filter(({ same }) => !same)
  return (
    <div className="rulePreview">
      {offer && (
        <EitherOr
          value={choice.general}
          options={[
            [false, fillTemplate(texts.exact, { name: exact.label })],
            [true, fillTemplate(texts.general, { words: offer.label, n: formatNumber(offer.matches) })],
          ]}
          onPick={(general) => onChoice({ ...choice, general })}
        />
      )}
      <p role="status">{matchText(shown)}</p>
      {shown.other > 0 && (
        <EitherOr
          value={choice.applyTo}
          options={[
            ['all', texts.applyAll],
            ['keep', texts.applyKeep],
          ]}
          onPick={(applyTo) => onChoice({ ...choice, applyTo })}
        />
      )}
      {replaced.length > 0 && <p>{fillTemplate(texts.replaces, { name: conflictNames(replaced) })}</p>}
      {conflicts.length > 0 && (
        <>
          <p>{conflictText(conflicts, categories)}</p>
          <EitherOr
            value={choice.onConflict}
            options={[
              ['keep', texts.keepBoth],
              ['replace', texts.replace],
            ]}
            onPick={(onConflict) => onChoice({ ...choice, onConflict })}
          />
        </>
      )}
    </div>
  )
}

type EitherOrProps<Value> = {
  value: Value
  /**
   * The label also serves as React key, so the labels within one question must differ.
   */
  options: readonly [value: Value, label: string][]
  onPick(value: Value): void
}

/** Two radio buttons, one of them on. */
function EitherOr<Value extends string | boolean>({ value, options, onPick }: EitherOrProps<Value>) {
  // Several of these can stand in one form. A name of its own for each keeps the browser from
  // treating them as one radio group, where a pick in one would clear another.
  const name = useId()
  return (
    <fieldset>
      {options.map(([option, label]) => (
        <label key={label} className="choice">
          <span className="check">
            <input type="radio" name={name} checked={option === value} onChange={() => onPick(option)} />
          </span>
          <span>{label}</span>
        </label>
      ))}
    </fieldset>
  )
}
