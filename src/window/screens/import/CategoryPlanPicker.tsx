import type { CategoryPlanEntry, CsvAnalysis } from '../../../import/import-records.ts'
import { Dropdown } from '../../controls/Dropdown.tsx'
import { categoryLabel } from '../../texts/category-label.ts'
import { countText } from '../../texts/count-text.ts'
import { fillTemplate } from '../../texts/templates.ts'
import { uiTexts } from '../../texts/ui-language.ts'

type Props = {
  plan: readonly CategoryPlanEntry[]
  choices: CsvAnalysis['categoryChoices']
  /** Takes the id of a category, or "" to keep the file's own. */
  onPick(label: string, category: number | ''): void
}

/** The categories of the file, and which of the ledger's each becomes. */
export function CategoryPlanPicker({ plan, choices, onPick }: Props) {
  if (plan.length === 0) return null
  const texts = uiTexts.imports.categories
  const matched = plan.filter(({ outcome }) => outcome === 'orvel').length
  const leaves = choices.map(({ id, name, group, words }) => ({
    value: String(id),
    label: categoryLabel(name),
    storedName: name,
    keywords: words,
    ...(group && { group: categoryLabel(group), storedGroup: group }),
  }))
  return (
    <section className="lines">
      <p>{fillTemplate(texts.summary, { matched, own: plan.length - matched })}</p>
      <ul className="categoryPlan">
        {plan.map(({ label, rows, id, group }) => (
          <li key={label}>
            <span title={label}>{label}</span>
            <span className="muted">· {countText(texts.rows, rows)}</span>
            <Dropdown
              size="sm"
              align="end"
              ariaLabel={fillTemplate(texts.pickAria, { label })}
              value={String(id ?? '')}
              options={[
                {
                  value: '',
                  label: fillTemplate(group === 'Income' ? texts.keepIncome : texts.keep, { label }),
                },
                ...leaves,
              ]}
              onChange={(value) => onPick(label, value && Number(value))}
            />
          </li>
        ))}
      </ul>
      <small>{texts.help}</small>
    </section>
  )
}
