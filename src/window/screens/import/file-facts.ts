import type { CsvAnalysis, ImportOptions, OpenedFile, RefusedFile } from '../../../import/import-records.ts'
import type { ColumnMapping, ImportField } from '../../../import/table/table-records.ts'
import { fillTemplate } from '../../texts/templates.ts'
import { uiTexts } from '../../texts/ui-language.ts'
import { resolveReadNote } from './read-notes.ts'

/** What the person corrected about the reading of a file. */
export type ReadingChoices = {
  mapping: Partial<ColumnMapping>
  dayFirst?: boolean
  cardSigned?: boolean
  /** A label of the file to the id of a category, or to "" to keep it. */
  categoryMap: Record<string, number | ''>
}

export const noChoices: ReadingChoices = { mapping: {}, categoryMap: {} }

/** The options of a file with the person's choices laid over them. */
export function readingOptions(
  { options, account, currency }: OpenedFile,
  { mapping, dayFirst, cardSigned, categoryMap }: ReadingChoices,
): ImportOptions {
  return {
    ...options,
    mapping: { ...options.mapping, ...mapping },
    categoryMap,
    ...(account && { statedAccount: account }),
    ...(currency && { statedCurrency: currency }),
    ...(dayFirst !== undefined && { dayFirst }),
    ...(cardSigned !== undefined && { cardSigned }),
  }
}

/** Why a file is not read. */
export function refusalText({ name, refused, message }: RefusedFile): string {
  if (refused === 'declined' && message) return resolveReadNote(message)
  const { refusedExcel, refusedPdf, notCsv } = uiTexts.imports
  const text = refused === 'excel' ? refusedExcel : refused === 'pdf' ? refusedPdf : notCsv
  return fillTemplate(text, { name })
}

const statementFormats = new Set([
  ...['ofx', 'qif', 'mt940', 'camt', 'camt053', 'camt052', 'camt054', 'pdf', 'n43', 'coda', 'ofc', 'fnb'],
])

/** Whether a file is a statement whose columns are known, and not a table of the bank's own making. */
export function isStatementFile({ format, options }: OpenedFile): boolean {
  return statementFormats.has(format) && options.mapping !== undefined
}

/** The columns that a person can pick, in the order in which they are listed. */
export const importColumns = [
  ...(['date', 'description', 'merchant', 'amount', 'debit', 'credit', 'category', 'account'] as const),
] satisfies ImportField[]

/** Whether a column is missing without which nothing can be imported. */
export function lacksColumn({ mapping }: CsvAnalysis): boolean {
  const has = (field: ImportField) => (mapping[field] ?? -1) >= 0
  const isNamed = has('description') || has('merchant')
  return !has('date') || !isNamed || !(has('amount') || has('debit') || has('credit'))
}

/** What the accounts of a file are called once the person's name stands for the offered one. */
export function accountNamer(typedName: string, offeredName: string): (account: string) => string {
  const name = typedName.trim() || 'Imported'
  return (account) => {
    if (account === offeredName) return name
    return account.startsWith(`${offeredName} · `) ? name + account.slice(offeredName.length) : account
  }
}

/** How many transactions an import adds as things are chosen. */
export function rowsToAdd(
  { usableRows, newRows, feedOverlap }: Pick<CsvAnalysis, 'usableRows' | 'newRows' | 'feedOverlap'>,
  { account, skipFeedOverlap }: { account: { typed: string; offered: string }; skipFeedOverlap: boolean },
): number {
  // Under another name than the one offered nothing is there yet.
  if (account.typed.trim() !== account.offered) return usableRows
  return newRows + (skipFeedOverlap ? 0 : (feedOverlap?.matched ?? 0))
}

/** The accounts that the rows of a file will land in. */
export function targetAccounts(
  accounts: readonly string[],
  nameOf: (account: string) => string,
  offeredName: string,
): string[] {
  return [...new Set((accounts.length > 0 ? accounts : [offeredName]).map(nameOf))]
}
