import type { CheckedRow } from './import-records.ts'
import type { CheckedTable } from './reading-notes.ts'
import { dateDirections } from './running-balance.ts'
import { incomeTransferWords, inOutHeaderWords, moneyInWords, sureMoneyInWords } from './sign-words.ts'
import { isBanksThanks } from './table/bank-thanks.ts'
import { cardCreditWords } from './table/card-signs.ts'
import { isWrittenSigned } from './table/cell-amounts.ts'
import { cellAt } from './table/column-cells.ts'
import { normalizeHeader } from './table/fold-text.ts'
import { balanceColumn } from './table/spare-columns.ts'
import type { ImportField } from './table/table-records.ts'

// With fewer rows, a single word is too little to go by.
const fewRowsLimit = 4

/**
 * The note on a file with one amount column whose way round nothing proves. `balanceProves` says that its running
 * balance tells money in from money out, `isSettled` that the person did.
 */
export function signNote(
  { headers, analysis, rows }: CheckedTable,
  balanceProves: boolean,
  isSettled: boolean,
): string | null {
  const { mapping, flag, cardSigned, cardNamed } = analysis
  const hasOneColumn = mapping.amount >= 0 && mapping.debit < 0 && mapping.credit < 0 && flag.col < 0
  if (!hasOneColumn || cardSigned || isSettled || rows.length === 0) return null

  const negatives = rows.filter(({ row }) => row.amount < 0)
  if (balanceProves) {
    // The first balance cannot tell whether the row before it was money in.
    const text = rowText(['amount', 'date'])
    return negatives.length > 0 || oldestRows(rows).every((checked) => moneyInWords.test(text(checked)))
      ? null
      : 'signUncertain'
  }
  if (negatives.length === 0) return 'signUncertain'

  const text = rowText(['amount', 'date', 'account', 'category', 'categoryGroup'])
  const holds = (words: RegExp) => (checked: CheckedRow) => words.test(text(checked))
  const positives = rows.filter(({ row }) => row.amount > 0)
  const spendsIncome = negatives.some(holds(incomeTransferWords))
  // No bank thanks for money that goes out. A card with so little bought has few rows.
  const isThanked = negatives.slice(0, 1000).some(({ cells }) => cells.some(isBanksThanks))
  const isUsual = rows.length >= fewRowsLimit && !cardNamed && positives.length < negatives.length
  if (isUsual && !spendsIncome && !isThanked) return null
  const header = headers[mapping.amount] ?? ''
  if (inOutHeaderWords.test(header) || inOutHeaderWords.test(normalizeHeader(header))) return null

  const bringsMoneyIn = holds(rows.length < fewRowsLimit ? sureMoneyInWords : moneyInWords)
  const isProved = positives.some(bringsMoneyIn) && !spendsIncome && !negatives.some(holds(cardCreditWords))
  return isProved ? null : 'signAsWritten'

  function rowText(without: readonly ImportField[]): (row: CheckedRow) => string {
    const columns = new Set(without.map((field) => mapping[field]))
    return ({ cells }) => cells.filter((_, column) => !columns.has(column)).join(' ')
  }
}

/** The note on what tells money in from money out, for amounts that all come without a sign. */
export function flagNote({ headers, analysis, rows }: CheckedTable): string | null {
  const { flag, mapping, outRows } = analysis
  const isSigned = ({ cells }: CheckedRow) => isWrittenSigned(cellAt(cells, mapping.amount))
  if (mapping.amount < 0 || rows.some(isSigned)) return null
  if (flag.col >= 0) return 'signFromFlag'
  // Where the running balance tells, nothing is in doubt.
  return outRows?.size && balanceColumn(headers, mapping) < 0 ? 'signFromCategories' : null
}

function oldestRows(rows: readonly CheckedRow[]): CheckedRow[] {
  const directions = dateDirections(rows)
  return [
    ...(directions.includes(0) ? [rows[0]] : []),
    ...(directions.includes(1) ? [rows[rows.length - 1]] : []),
  ]
}
