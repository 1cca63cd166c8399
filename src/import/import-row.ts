import { throughAccount } from '../budget/ledger/through-account.ts'
import type { TransactionType } from '../budget/ledger/transaction-row.ts'
import { roundMoney } from '../budget/money/money-format.ts'
import { stripFormulaGuard } from './formula-guard.ts'
import type { ImportRow, SkippedRow } from './import-records.ts'
import { readingTexts } from './reading-texts.ts'
import { rowMerchant, rowName } from './row-texts.ts'
import { splitAccountName } from './split-accounts.ts'
import { saysRenewed, statusOf } from './status-words.ts'
import { readSummaryLine } from './summary-line.ts'
import { parseDate } from './table/cell-dates.ts'
import { cellAt } from './table/column-cells.ts'
import { currencyFromCell, isPointsUnit } from './table/currency-cells.ts'
import { currencyOfAmount } from './table/currency-columns.ts'
import { readRowAmount } from './table/row-amount.ts'
import type { TableAnalysis } from './table/table-records.ts'
import { isPendingRow } from './unbooked-rows.ts'

type Row = readonly string[]

type ReadRow = { row: ImportRow; skipped?: undefined } | { row?: undefined; skipped: SkippedRow }

/** Reads one row of a table: a transaction, or why it is none. The account is for rows that name none. */
export function readImportRow(row: Row, analysis: TableAnalysis, account: string): ReadRow {
  const { mapping } = analysis
  const cell = (column: number) => cellAt(row, column)
  const text = (column: number) => stripFormulaGuard(cell(column))
  // The own export names what the ledger has, whatever its length.
  const longest = analysis.format === 'orvel' ? undefined : longestLabel
  const label = (column: number) => (column < 0 ? '' : text(column).slice(0, longest).trim().toWellFormed())
  const ownAccount = isCutShort(cell(mapping.account)) ? '' : label(mapping.account)

  const status = cell(mapping.status)
  if (statusOf(status) === 'failed') return { skipped: { kind: 'status', status } }
  const reason = noMoneyReason(row, analysis)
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
    return unreadable(dateText === '' ? readingTexts().noDate : readingTexts().notDate(dateText))
  }
  const name = rowName(row, analysis)
  if (name === '') return unreadable(readingTexts().noDescription)

  const { amount: read, text: amountText } = readRowAmount(row, analysis)
  if (read === null || Math.abs(read) >= beyondCents) {
    return unreadable(amountText === '' ? readingTexts().noAmount : readingTexts().notAmount(amountText))
  }
  const amount = roundMoney(read)
  if (amount === 0) return unreadable(readingTexts().zeroAmount)

  const type = cell(mapping.type).toLowerCase()
  // Its category then only says where the money went.
  const isOwnMove = analysis.movedRows.has(row)
  const isYes = (column: number) => yesWords.has(cell(column).toLowerCase())
  return {
    row: {
      date,
      name,
      merchant: rowMerchant(row, analysis, name, amount),
      amount,
      rawCategory: isOwnMove
        ? ''
        : label(mapping.category) || (analysis.format === 'generic' ? label(mapping.categoryGroup) : ''),
      rawGroup: label(mapping.categoryGroup),
      rawType: label(mapping.type),
      account: landingAccount(row, analysis, ownAccount || account),
      notes: text(mapping.notes) || null,
      pending: isYes(mapping.pending) || isPendingRow(row, analysis),
      split: splitRole(cell(mapping.split)),
      rounded: Math.abs(amount - read) > 1e-9,
      type: rowTypes.has(type) ? (type as TransactionType) : /\btransfer\b/.test(type) ? 'transfer' : null,
      ...(isOwnMove && { isOwnMove }),
      review: cell(mapping.review) === '' ? null : isYes(mapping.review),
      hidden: isYes(mapping.hidden),
      sourceRef: cell(mapping.sourceRef) || paidThrough(row, analysis, amount),
      pfc: cell(mapping.pfc).toUpperCase() || null,
      pfcDetail: cell(mapping.pfcDetail).toUpperCase() || null,
      entity: cell(mapping.entity) || null,
    },
  }
}

/** Whether a spreadsheet has cut a long number short: "3.34456E+11" can be that of several accounts. */
export function isCutShort(text: string): boolean {
  return /^\d(?:[.,]\d+)?E\+\d+$/i.test(text)
}

// From here on the ledger loses the cents, also of the sums that such an amount goes into.
const beyondCents = Number.MAX_SAFE_INTEGER / 100
// No bank calls an account or a category longer. What stays in the ledger for good must not slow down all that comes later.
const longestLabel = 300
const yesWords = new Set(['yes', 'true', '1', 'y'])
const rowTypes = new Set(['expense', 'income', 'transfer'])

function unreadable(reason: string): ReadRow {
  return { skipped: { kind: 'unreadable', reason } }
}

function noMoneyReason(row: Row, analysis: TableAnalysis): string | null {
  if (analysis.pointsCol >= 0) {
    const unit = cellAt(row, analysis.pointsCol)
    if (unit !== '' && isPointsUnit(unit)) return readingTexts().points(unit)
  }
  return analysis.deposit && saysRenewed(row.join(' ')) ? readingTexts().rolledOver : null
}

function landingAccount(row: Row, { currencyCols, currencySplit }: TableAnalysis, account: string): string {
  if (!currencySplit) return account
  const currency =
    currencyCols.length > 0
      ? currencyCols.find(({ col }) => cellAt(row, col) !== '')?.currency
      : (currencyFromCell(cellAt(row, currencySplit.col)) ?? currencyOfAmount(cellAt(row, currencySplit.col)))
  return splitAccountName(account, currency ?? currencySplit.list[0])
}

/** The bank account behind a payment of a wallet, as the ledger keeps it; null where its own balance changed. */
function paidThrough(row: Row, { funding }: TableAnalysis, amount: number): string | null {
  const account = funding && cellAt(row, amount < 0 ? funding.source : funding.destination)
  return account && !ownBalance.test(account) ? throughAccount(account.slice(0, longestLabel)) : null
}

const ownBalance = /balance|guthaben|solde|saldo|残高/i

function splitRole(text: string): ImportRow['split'] {
  const found = /^(parent|part):(\S+)$/.exec(text)
  if (!found) return null
  return found[1] === 'parent' ? { role: 'parent', id: found[2] } : { role: 'part', parent: found[2] }
}
