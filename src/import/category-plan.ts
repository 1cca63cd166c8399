import { groupOfLabel, type LabelCounts } from './file-categories.ts'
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
  const names = [...labels.keys()].sort()
  const isKnown = (label: string) => resolve(label).kind === 'orvel'
  const byRows = [...labels].sort((a, b) => b[1].rows - a[1].rows || compareNames(a[0], b[0]))
  return {
    recognisedCategories: names.filter(isKnown),
    unrecognisedCategories: names.filter((label) => !isKnown(label)).slice(0, maxUnrecognised),
    categoryPlan: byRows.slice(0, maxPlanEntries).map(([label, counts]) => planEntry(label, counts)),
  }

  function planEntry(label: string, counts: LabelCounts): CategoryPlanEntry {
    const match = resolve(label)
    if (match.kind === 'orvel') return { label, rows: counts.rows, outcome: 'orvel', leaf: match.leaf }
    const group = groupOfLabel(counts, format, categories)
    return { label, rows: counts.rows, outcome: 'own', leaf: null, group }
  }
}

const { compare: compareNames } = new Intl.Collator()
