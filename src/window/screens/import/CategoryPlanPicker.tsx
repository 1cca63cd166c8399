import type { CategoryPlanEntry, CsvAnalysis } from '../../../import/import-records.ts'
import { Dropdown } from '../../controls/Dropdown.tsx'
import { categoryLabel } from '../../texts/category-label.ts'
import { fillTemplate, pluralize } from '../../texts/templates.ts'
import { uiTexts } from '../../texts/ui-language.ts'

type Props = {
  plan: readonly CategoryPlanEntry[]
  choices: CsvAnalysis['categoryChoices']
  /** Takes a built-in category, or "" to keep the file's own. */
  onPick(label: string, leaf: string): void
}

/** The categories of the file, and which of the ledger's each becomes. */
export function CategoryPlanPicker({ plan, choices, onPick }: Props) {
  const texts = uiTexts.imports.categories
  const matched = plan.filter(({ outcome }) => outcome === 'orvel').length
  const leaves = choices.map(({ name, group }) => ({
    value: name,
    label: categoryLabel(name),
    keywords: `${name} ${group ?? ''}`,
    ...(group && { group: categoryLabel(group) }),
  }))
  return (
    <section className="plan">
      <p>{fillTemplate(texts.summary, { matched, own: plan.length - matched })}</p>
      <ul>
        {plan.map(({ label, rows, leaf, group }) => (
          <li key={label}>
            <span>
              {label}
              <span className="muted"> · {pluralize(texts.rows, rows)}</span>
            </span>
            <Dropdown
              size="sm"
              align="end"
              ariaLabel={fillTemplate(texts.pickAria, { label })}
              value={leaf ?? ''}
              options={[
                {
                  value: '',
                  label: fillTemplate(group === 'Income' ? texts.keepIncome : texts.keep, { label }),
                },
                ...leaves,
              ]}
              onChange={(value) => onPick(label, value)}
            />
          </li>
        ))}
      </ul>
      <small>{texts.help}</small>
    </section>
  )
}
