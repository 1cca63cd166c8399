import { saysOnlyWays } from '../budget/names/ways-of-paying.ts'
import { stripFormulaGuard } from './formula-guard.ts'
import { maskedCards } from './table/card-names.ts'
import { cellAt } from './table/column-cells.ts'
import { currencyFromCell } from './table/currency-cells.ts'
import { flagDirection } from './table/sign-flags.ts'
import { isTextAmongTexts } from './table/spare-columns.ts'
import type { TableAnalysis } from './table/table-records.ts'

type Row = readonly string[]

/** What a row is called: its description, or what comes nearest to one. Empty when it has no text at all. */
export function rowName(row: Row, analysis: TableAnalysis): string {
  const { description, merchant, type, category, categoryGroup } = analysis.mapping
  return (
    textAt(row, description) ||
    textAt(row, merchant) ||
    spareName(row, analysis) ||
    spareText(row, analysis, isNoReference) ||
    // Banks leave interest and fees without a text: their kind is all there is to name them by.
    textAt(row, type) ||
    textAt(row, category) ||
    textAt(row, categoryGroup) ||
    spareText(row, analysis) ||
    (analysis.movedRows.has(row) ? textAt(row, analysis.flag.col) : '')
  )
}

/** Who the money went to or came from, as far as the texts of the row tell; else its name. */
export function rowMerchant(row: Row, analysis: TableAnalysis, name: string, amount: number): string {
  const kind = textAt(row, analysis.mapping.type)
  if (isOwnMove(row, analysis) && hasLetter(kind)) return kind
  const merchant = otherSide(row, analysis, amount)
  if (hasLetter(merchant)) return merchant
  if (merchant === '' && namesOnlyAccount(name)) {
    const spare = spareText(row, analysis, (text) => flagDirection(text) === null && !saysOnlyWays(text))
    if (spare !== '' && spare !== name) return spare
  }
  return hasLetter(name) ? name : spareText(row, analysis, hasLetter) || name
}

/**
 * Where each payment names both people and this row none, it is the person's own money that moves: its kind says so.
 * A column for descriptions would tell more.
 */
function isOwnMove(row: Row, { parties, nameFromValues }: TableAnalysis): boolean {
  return nameFromValues && parties !== null && !textAt(row, parties.payer) && !textAt(row, parties.payee)
}

/** The name in the columns for it; where a table names both sides, the one that is not the person's own. */
function otherSide(row: Row, analysis: TableAnalysis, amount: number): string {
  const { mapping, parties } = analysis
  if (parties) {
    const [payer, payee] = [textAt(row, parties.payer), textAt(row, parties.payee)]
    if (payer !== payee && payee === parties.person) return payer
    if (payer !== payee && payer === parties.person) return payee
    return amount > 0 ? payer : payee
  }
  return textAt(row, mapping.merchant) || (mapping.merchant >= 0 ? spareName(row, analysis) : '')
}

function textAt(row: Row, column: number): string {
  const text = stripFormulaGuard(cellAt(row, column))
  // So some banks fill the cells that others leave empty.
  return text === '/' || text.toLowerCase() === 'no description' ? '' : text
}

/** The first name among the spare columns: files with one column for who paid and one for who was paid fill either. */
function spareName(row: Row, { nameCols }: TableAnalysis): string {
  return (
    nameCols.map((column) => textAt(row, column)).find((text) => text !== '' && isTextAmongTexts(text)) ?? ''
  )
}

/** The longest text that stands in a spare column of the row; empty when there is none. */
function spareText(row: Row, analysis: TableAnalysis, isWanted = (_text: string) => true): string {
  let longest = ''
  for (const column of analysis.textCols) {
    const text = textAt(row, column)
    if (text.length > longest.length && isTextAmongTexts(text) && isWanted(text)) longest = text
  }
  return longest
}

/** Whether a text can name somebody: it holds letters, and not those of a currency beside an amount alone. */
function hasLetter(text: string): boolean {
  if (!/\p{L}/u.test(text) || !/\d/.test(text)) return /\p{L}/u.test(text)
  return text.matchAll(/\p{L}+/gu).some(([word]) => currencyFromCell(word) === null)
}

/** Whether a text is more than a single number, with or without letters in it, or the address of a mailbox. */
function isNoReference(text: string): boolean {
  if (/\s/.test(text)) return true
  return text.replace(/\D+/g, '').length < 4 && !text.includes('@') && !mixedCode.test(text)
}

/** Letters that change with digits twice, as in "4vk2qt1z". */
const mixedCode = /^(?=.{6})[a-z]*\d+[a-z]+\d[a-z\d]*$/i

// What is longer tells more than an account number.
const longestAccountLine = 200
/** American card lines give that of the shop: "HULU 877-8244858 CA". */
const telephone = /\b\d{3}-\d{3}-?\d{4}\b/g
const accountShaped = /\d[\d -]{7,}\d|[A-Z]{2}\d{2}(?: ?[A-Z\d]{4}){2}/
const ibanShaped = /[A-Z]{2}\d{2}(?: ?[A-Z\d]{4}){2,7}/g

/** Whether a text is the number of an account or a card with no more than a word or two around it. */
function namesOnlyAccount(name: string): boolean {
  if (name.length > longestAccountLine) return false
  if (!accountShaped.test(name.replace(telephone, '')) && maskedCards(name).length === 0) return false
  return (name.replace(ibanShaped, ' ').match(/\p{L}{2,}/gu)?.length ?? 0) <= 2
}
