/*
 * Shows and edits the target of a subcategory for one month and works out what is left of it. The
 * target and the carrying come from the fields, which include unsaved edits, so the sums follow
 * the typing; what was spent and could be carried comes from the month's figures. Changes go out
 * through onEdit, and nothing is written here.
 */
import { Checkbox } from '../../controls/Checkbox.tsx'
import { MoneyInput } from '../../controls/MoneyInput.tsx'
import { uiMonthLabel } from '../../texts/dates.ts'
import { useLedgerStyle, withCents } from '../../texts/money.ts'
import { fillTemplate, splitTemplate } from '../../texts/templates.ts'
import { uiTexts } from '../../texts/ui-language.ts'
import type { CategoryEdits, CategoryFields } from './category-edits.ts'
import type { TargetFigures } from './target-figures.ts'

type Props = {
  month: string
  figures: TargetFigures | null
  fields: CategoryFields
  onEdit(edits: CategoryEdits): void
}

/** A subcategory's target for the month, with what the month before adds to it. */
export function TargetSection({ month, figures, fields, onEdit }: Props) {
  const texts = uiTexts.categories.target
  // The symbol stands before or after the money field, depending on prefix.
  const { symbol, prefix, decimals } = useLedgerStyle()
  const { target, carries } = fields

  const carried = figures?.carried ?? 0
  // With a target of 100 and 20 carried, 120 is available if carrying is ticked and 100 if not.
  // After spending 130, left is -10 or -30.
  const available = target + (carries ? carried : 0)
  const left = available - (figures?.spent ?? 0)
  // Rounded to the smallest unit first, since sums of fractions can miss zero by a hair: 0.3 -
  // (0.1 + 0.2) is slightly negative but rounds to zero, which is not over.
  const isOver = Math.round(left * 10 ** decimals) < 0
  // Split around the amount so that the amount alone can be bold, wherever the language puts it.
  const [beforeSpent, afterSpent] = splitTemplate(texts.spent, 'amount')
  // Whether the target is exceeded is told by the choice of text, so the amount is given without
  // its sign. With a target of 0 no remainder is shown, even if something was carried.
  return (
    // Until the month is known, no target is shown, and saving that would remove the one there is.
    <fieldset className="monthTarget" disabled={figures === null}>
      <h4>{texts.title}</h4>
      {/* biome-ignore lint/a11y/noLabelWithoutControl: the field for money is one. */}
      <label className="amount">
        <span>{uiMonthLabel(month)}</span>
        {prefix && <span aria-hidden>{symbol}</span>}
        <MoneyInput value={target} onChange={(amount) => onEdit({ target: amount })} />
        {!prefix && <span aria-hidden>{symbol}</span>}
      </label>
      <small>
        {carried > 0 &&
          `${fillTemplate(carries ? texts.carryOn : texts.carryOff, {
            carried: withCents(carried),
            available: withCents(available),
          })} `}
        {fillTemplate(texts.onlyFor, { month: uiMonthLabel(month, true) })}
      </small>
      <Checkbox label={texts.carryLabel} checked={carries} onChange={(ticked) => onEdit({ carries: ticked })}>
        {texts.carryNote}
      </Checkbox>
      {figures && (
        <p className="spentAndLeft">
          <span>
            {beforeSpent}
            <b>{withCents(figures.spent)}</b>
            {afterSpent}
          </span>
          {target > 0 ? (
            <b className={isOver ? 'neg' : undefined}>
              {fillTemplate(isOver ? texts.over : texts.left, { amount: withCents(Math.abs(left)) })}
            </b>
          ) : (
            <b>{texts.noTarget}</b>
          )}
        </p>
      )}
    </fieldset>
  )
}
