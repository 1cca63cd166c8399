import { suggestCategories } from '../categories/history-votes.ts'
import { activeRulesInOrder } from '../categories/rules.ts'
import {
  countCategoryLabel,
  createFileCategory,
  fileCategoryResolver,
  groupOfLabel,
  type LabelCounts,
  readLedgerCategories,
} from './file-categories.ts'
import type { FilingContext } from './filing.ts'
import type { ImportOptions, ImportRow } from './import-records.ts'
import type { TableAnalysis } from './table/table-records.ts'

/** All that the rows of one file are filed by, with the category labels of the file and what each stands for. */
export type FileFiling = FilingContext & {
  labels: ReadonlyMap<string, LabelCounts>
  resolve: ReturnType<typeof fileCategoryResolver>
}

/**
 * Reads the rules, the history and the categories for one file. `creates` says that categories of the file's own are
 * made as rows ask for them; a preview makes none.
 */
export function readFiling(
  rows: readonly ImportRow[],
  { format, cardSigned }: TableAnalysis,
  options: ImportOptions,
  creates: boolean,
): FileFiling {
  const categories = readLedgerCategories()
  const resolve = fileCategoryResolver(categories, options, format)
  const labels = new Map<string, LabelCounts>()
  for (const row of rows) countCategoryLabel(labels, row)
  return {
    categories,
    rules: activeRulesInOrder(),
    votes: suggestCategories(rows.map(({ merchant, name }) => merchant || name)),
    format,
    cardFile: cardSigned,
    labels,
    resolve,
    fileCategory({ rawCategory }) {
      const match = resolve(rawCategory)
      const name = match.kind === 'orvel' ? match.leaf : match.name
      const id = categories.idsByName.get(name) ?? null
      if (match.kind === 'orvel') return id === null ? null : { id, name }
      if (id !== null || !creates) return { id, name }
      const group = groupOfLabel(labels.get(rawCategory)!, format, categories)
      return { id: createFileCategory(name, group, categories), name }
    },
  }
}
