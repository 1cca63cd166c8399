import { merchantNameFromDescription } from './description-merchant.ts'
import { stripFormulaGuard } from './formula-guard.ts'
import { isNotText } from './table/cell-amounts.ts'
import { cellAt } from './table/column-cells.ts'
import type { TableAnalysis } from './table/table-records.ts'

type Row = readonly string[]

/** What a row is called: its description, or what comes nearest to one. Empty when it has no text at all. */
export function rowName(row: Row, analysis: TableAnalysis): string {
  const { description, merchant, type, category } = analysis.mapping
  return (
    textAt(row, description) ||
    textAt(row, merchant) ||
    spareText(row, analysis, isNoReference) ||
    // Banks leave interest and fees without a text: their kind is all there is to name them by.
    textAt(row, type) ||
    textAt(row, category) ||
    spareText(row, analysis)
  )
}

/** Who the money went to or came from, as far as the texts of the row tell; else its name. */
export function rowMerchant(row: Row, analysis: TableAnalysis, name: string): string {
  const merchant = textAt(row, analysis.mapping.merchant)
  if (hasLetter(merchant)) return merchant
  const named = merchantNameFromDescription(name)
  if (named !== '') return named
  if (merchant === '' && namesOnlyAccount(name)) {
    const spare = spareText(row, analysis)
    if (spare !== '' && spare !== name) return spare
  }
  return hasLetter(name) ? name : spareText(row, analysis, hasLetter) || name
}

function textAt(row: Row, column: number): string {
  return stripFormulaGuard(cellAt(row, column))
}

/** The longest text that stands in a spare column of the row; empty when there is none. */
function spareText(row: Row, analysis: TableAnalysis, isWanted = (_text: string) => true): string {
  let longest = ''
  for (const column of analysis.textCols) {
    const text = textAt(row, column)
    if (text.length > longest.length && !isNotText(text) && isWanted(text)) longest = text
  }
  return longest
}

function hasLetter(text: string): boolean {
  return /\p{L}/u.test(text)
}

/** Whether a text is more than a single number, with or without letters in it. */
function isNoReference(text: string): boolean {
  return /\s/.test(text) || text.replace(/\D+/g, '').length < 4
}

// What is longer tells more than an account number.
const longestAccountLine = 200
const accountShaped = /\d[\d -]{7,}\d|[A-Z]{2}\d{2}(?: ?[A-Z\d]{4}){2}/
const ibanShaped = /[A-Z]{2}\d{2}(?: ?[A-Z\d]{4}){2,7}/g

/** Whether a text is an account number with no more than a word or two around it. */
function namesOnlyAccount(name: string): boolean {
  if (name.length > longestAccountLine || !accountShaped.test(name)) return false
  return (name.replace(ibanShaped, ' ').match(/\p{L}{2,}/gu)?.length ?? 0) <= 2
}
