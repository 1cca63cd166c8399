import type { TransactionType } from '../budget/ledger/transaction-row.ts'
import { roundMoney } from '../budget/money/money-format.ts'
import { readSummaryLine } from './balance-lines.ts'
import { merchantNameFromDescription } from './description-merchant.ts'
import type { ImportRow, SkippedRow } from './import-records.ts'
import { readRowAmount } from './row-amount.ts'
import { isNotText } from './table/cell-amounts.ts'
import { parseDate } from './table/cell-dates.ts'
import { cellAt } from './table/column-cells.ts'
import { currencyFromCell, isPointsUnit } from './table/currency-cells.ts'
import { foldText } from './table/fold-text.ts'
import { failedStatusWords, rolloverWords } from './table/summary-words.ts'
import type { TableAnalysis } from './table/table-records.ts'

type Row = readonly string[]

export type ReadRow = { row: ImportRow; skipped?: undefined } | { row?: undefined; skipped: SkippedRow }

/** Reads one row of a table: a transaction, or why it is none. The account is for rows that name none. */
export function readImportRow(row: Row, analysis: TableAnalysis, account: string): ReadRow {
  const { mapping } = analysis
  // Most fields have no column, and this is asked twenty times for each row.
  const cell = (column: number) => (column < 0 ? '' : cellAt(row, column))
  const text = (column: number) => stripFormulaGuard(cell(column))
  const label = (column: number) => text(column).slice(0, longestLabel).trim().toWellFormed()

  const status = cell(mapping.status)
  if (status !== '' && failedStatusWords.has(foldText(status))) return { skipped: { kind: 'status', status } }
  const reason = movesNoMoney(row, analysis)
  if (reason !== null) return unreadable(reason)
  const line = analysis.onlyTransactions ? null : readSummaryLine(row, analysis, account)
  if (line) return { skipped: { kind: 'summary', line } }

  const dateText = cell(mapping.date)
  const date = parseDate(dateText, analysis.dayFirst)
  if (date === null) {
    const hasDigit = [dateText, cell(mapping.amount), cell(mapping.debit), cell(mapping.credit)].some(
      (each) => /\d/.test(each),
    )
    if (!hasDigit) return { skipped: { kind: 'note' } }
    return unreadable(dateText === '' ? 'no date' : `"${dateText}" is not a date`)
  }
  const name =
    text(mapping.description) ||
    text(mapping.merchant) ||
    spareText(row, analysis, isNoReference) ||
    // Banks leave interest and fees without a text: their kind is all there is to name them by.
    text(mapping.type) ||
    text(mapping.category) ||
    spareText(row, analysis)
  if (name === '') return unreadable('no description')

  const { amount: read, text: amountText } = readRowAmount(row, analysis)
  if (read === null || Math.abs(read) >= beyondCents) {
    return unreadable(amountText === '' ? 'no amount' : `"${amountText}" is not an amount`)
  }
  const amount = roundMoney(read)
  if (amount === 0) return unreadable('zero amount')

  const type = cell(mapping.type).toLowerCase()
  const isYes = (column: number) => yesWords.has(cell(column).toLowerCase())
  return {
    row: {
      date,
      name,
      merchant: merchantText(row, analysis, text(mapping.merchant), name),
      amount,
      rawCategory: label(mapping.category),
      rawGroup: label(mapping.categoryGroup),
      account: landingAccount(row, analysis, label(mapping.account) || account),
      notes: text(mapping.notes) || null,
      pending: isYes(mapping.pending) || cell(mapping.pending).toLowerCase() === 'pending',
      split: splitRole(cell(mapping.split)),
      rounded: Math.abs(amount - read) > 1e-9,
      type: rowTypes.has(type) ? (type as TransactionType) : /\btransfer\b/.test(type) ? 'transfer' : null,
      review: cell(mapping.review) === '' ? null : isYes(mapping.review),
      hidden: isYes(mapping.hidden),
      sourceRef: cell(mapping.sourceRef) || null,
      pfc: cell(mapping.pfc).toUpperCase() || null,
      pfcDetail: cell(mapping.pfcDetail).toUpperCase() || null,
      entity: cell(mapping.entity) || null,
    },
  }
}

// From here on the ledger loses the cents, also of the sums that such an amount goes into.
const beyondCents = Number.MAX_SAFE_INTEGER / 100
// No account or category is called longer. What stays in the ledger for good must not slow down all that comes later.
const longestLabel = 300
const yesWords = new Set(['yes', 'true', '1', 'y'])
const rowTypes = new Set(['expense', 'income', 'transfer'])

function unreadable(reason: string): ReadRow {
  return { skipped: { kind: 'unreadable', reason } }
}

function movesNoMoney(row: Row, analysis: TableAnalysis): string | null {
  if (analysis.pointsCol >= 0) {
    const unit = cellAt(row, analysis.pointsCol)
    if (unit !== '' && isPointsUnit(unit)) return `in "${unit}", reward points, not money`
  }
  return analysis.deposit && rolloverWords.test(row.join(' '))
    ? 'a deposit rolled over, no money moved'
    : null
}

/** Takes off the apostrophe that our export puts before a text that a spreadsheet would run as a formula. */
export function stripFormulaGuard(text: string): string {
  return text.startsWith("'") && /^'[=+\-@\t\r]/.test(text) ? text.slice(1) : text
}

/** The longest text that stands in a spare column of the row; empty when there is none. */
function spareText(row: Row, analysis: TableAnalysis, isWanted = (_text: string) => true): string {
  let longest = ''
  for (const column of analysis.textCols) {
    const text = stripFormulaGuard(cellAt(row, column))
    if (text.length > longest.length && !isNotText(text) && isWanted(text)) longest = text
  }
  return longest
}

function merchantText(row: Row, analysis: TableAnalysis, merchant: string, name: string): string {
  if (hasLetter(merchant)) return merchant
  const named = merchantNameFromDescription(name)
  if (named !== '') return named
  if (merchant === '' && namesOnlyAccount(name)) {
    const spare = spareText(row, analysis)
    if (spare !== '' && spare !== name) return spare
  }
  return hasLetter(name) ? name : spareText(row, analysis, hasLetter) || name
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

function landingAccount(row: Row, { currencyCols, currencySplit }: TableAnalysis, account: string): string {
  if (!currencySplit) return account
  const currency =
    currencyCols.length > 0
      ? currencyCols.find(({ col }) => cellAt(row, col) !== '')?.currency
      : currencyFromCell(cellAt(row, currencySplit.col))
  return splitAccountName(account, currency ?? currencySplit.list[0])
}

/** The account that holds one of the currencies of a file. */
export function splitAccountName(account: string, currency: string): string {
  return `${account} · ${currency}`
}

/** The currency at the end of such a name; empty when there is none. */
export function splitAccountCurrency(account: string): string {
  return account.includes(' · ') ? account.slice(account.lastIndexOf(' · ') + 3) : ''
}

function splitRole(text: string): ImportRow['split'] {
  const found = /^(parent|part):(\S+)$/.exec(text)
  if (!found) return null
  return found[1] === 'parent' ? { role: 'parent', id: found[2] } : { role: 'part', parent: found[2] }
}
