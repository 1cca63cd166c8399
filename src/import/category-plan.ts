import { groupOfLabel, type LabelCategory, type LabelCounts } from './file-categories.ts'
import type { FilingContext } from './filing-context.ts'
import type { CategoryPlanEntry, CsvAnalysis } from './import-records.ts'

const maxPlanEntries = 200
const maxUnrecognised = 25

/** How the category labels of a file will be filed, the most frequent first, and which of them are known. */
export function planCategories({
  labels,
  resolve,
  format,
  categories,
}: FilingContext): Pick<CsvAnalysis, 'categoryPlan' | 'recognisedCategories' | 'unrecognisedCategories'> {
  const plan = [...labels].flatMap(([label, counts]) => {
    const category = resolve(label)
    return category ? [planEntry(label, counts, category)] : []
  })
  const labelsOf = (wanted: CategoryPlanEntry['outcome']) =>
    plan.flatMap(({ label, outcome }) => (outcome === wanted ? [label] : [])).sort()
  return {
    recognisedCategories: labelsOf('orvel'),
    unrecognisedCategories: labelsOf('own').slice(0, maxUnrecognised),
    categoryPlan: plan
      .sort((a, b) => b.rows - a.rows || compareNames(a.label, b.label))
      .slice(0, maxPlanEntries),
  }

  function planEntry(label: string, counts: LabelCounts, { id, name }: LabelCategory): CategoryPlanEntry {
    const stored = categories.byId.get(id ?? -1)
    if (stored?.isSystem) return { label, rows: counts.rows, outcome: 'orvel', id, leaf: name }
    const group = stored ? (stored.parentName ?? '') : groupOfLabel(counts, format, categories)
    return { label, rows: counts.rows, outcome: 'own', id, leaf: null, group }
  }
}

const { compare: compareNames } = new Intl.Collator()
