import type { BankCategoryMatch } from '../categories/bank-categories.ts'
import { type CategoryVote, suggestCategories } from '../categories/history-votes.ts'
import type { RuleRecord } from '../categories/rule-matching.ts'
import { activeRulesInOrder } from '../categories/rules.ts'
import { createFileCategory } from './category-creation.ts'
import {
  countCategoryLabels,
  fileCategoryResolver,
  groupOfLabel,
  type LabelCounts,
  type LedgerCategories,
  matchedName,
  readLedgerCategories,
} from './file-categories.ts'
import type { ImportOptions, ImportRow } from './import-records.ts'
import type { ExportFormat, TableAnalysis } from './table/table-records.ts'

/** What the rows of one file are filed by. Read once, since an import has thousands of rows. */
export type FilingContext = {
  categories: LedgerCategories
  rules: readonly RuleRecord[]
  votes: ReadonlyMap<string, CategoryVote>
  format: ExportFormat
  /** The file writes purchases positive, as a card statement does. */
  cardSigned: boolean
  /** The category labels of the file. */
  labels: ReadonlyMap<string, LabelCounts>
  /** What a label stands for. */
  resolve: (label: string) => BankCategoryMatch
  /** The category that the file itself names for a row, without an id where it would be created only now. */
  fileCategory: (row: ImportRow) => { id: number | null; name: string } | null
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
): FilingContext {
  const categories = readLedgerCategories()
  const resolve = fileCategoryResolver(categories, options, format)
  const labels = countCategoryLabels(rows)
  return {
    categories,
    rules: activeRulesInOrder(),
    votes: suggestCategories(rows.map(({ merchant, name }) => merchant || name)),
    format,
    cardSigned,
    labels,
    resolve,
    fileCategory({ rawCategory }) {
      const match = resolve(rawCategory)
      const name = matchedName(match)
      const id = categories.idsByName.get(name) ?? null
      if (match.kind === 'orvel') return id === null ? null : { id, name }
      if (id !== null || !creates) return { id, name }
      const group = groupOfLabel(labels.get(rawCategory)!, format, categories)
      return { id: createFileCategory(name, group, categories), name }
    },
  }
}
