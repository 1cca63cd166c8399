/*
 * Works out where an import would file the rows, without writing anything. One filing context is
 * read from the usable rows, and the category plan, the choices and the preview rows are all drawn
 * from it, so they cannot disagree with each other.
 */
import type { BankTable } from './bank-table.ts'
import { findCardAccounts } from './card-accounts.ts'
import { planCategories } from './category-plan.ts'
import { leafCategoryChoices } from './file-categories.ts'
import { fileCategoryForRow } from './filing.ts'
import { readFiling } from './filing-context.ts'
import type { CsvAnalysis, ImportOptions } from './import-records.ts'
import type { TableRows } from './table-rows.ts'

const previewLength = 8

type PreviewFiling = Pick<
  CsvAnalysis,
  'recognisedCategories' | 'unrecognisedCategories' | 'categoryPlan' | 'categoryChoices' | 'preview'
>

/** Where an import would file the first rows and the file's own categories. */
export function previewFiling(
  { usable }: TableRows,
  bankTable: BankTable,
  account: string,
  options: ImportOptions,
): PreviewFiling {
  const rows = usable.map(({ row }) => row)
  const cardAccounts = findCardAccounts(bankTable, rows, account, options)
  // Takes all usable rows, not just those shown, since the plan has to cover categories that first
  // turn up further down.
  const filing = readFiling(rows, bankTable.analysis.format, cardAccounts, options, false)
  return {
    ...planCategories(filing),
    categoryChoices: filing.labels.size > 0 ? leafCategoryChoices() : [],
    preview: rows.slice(0, previewLength).map((row) => {
      const { categoryName, source } = fileCategoryForRow(row, filing)
      const { date, name, merchant, amount, account, rawCategory } = row
      // Of two people in a row one is the person, who is the payee of all that came in.
      const shownName = bankTable.analysis.nameFromValues && bankTable.analysis.parties ? merchant : name
      // Empty where the row names no category or the filing cannot resolve its text; `filed` still
      // says where the row would go.
      const category = (rawCategory !== '' && filing.resolve(rawCategory)?.name) || ''
      return {
        date,
        name: shownName,
        merchant,
        amount,
        category,
        account,
        filed: { category: categoryName, source },
      }
    }),
  }
}
