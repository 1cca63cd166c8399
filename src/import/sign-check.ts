import { bankPhrases } from '../budget/names/bank-words.ts'
import type { CheckedRow } from './import-records.ts'
import type { CheckedTable } from './reading-notes.ts'
import { dateDirections } from './running-balance.ts'
import { isWrittenSigned } from './table/cell-amounts.ts'
import { cellAt } from './table/column-cells.ts'
import { foldText } from './table/fold-text.ts'
import {
  isCalledPurchase,
  isCalledRefund,
  isPaidBack,
  isPaymentReceived,
  saysItCameIn,
  saysItWentOut,
  speaksOfIncome,
  speaksOfWages,
} from './table/said-in-row.ts'
import { balanceColumn } from './table/spare-columns.ts'

// With fewer rows, a single word is too little to go by.
const fewRowsLimit = 4
// What the amounts of a side are for shows in a part of them.
const rowsLookedAt = 1000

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

  const sides = [-1, 1].map((sign) => rows.filter(({ row }) => Math.sign(row.amount) === sign))
  const [negatives, positives] = sides.map((side) => side.slice(0, rowsLookedAt).map(textCells))
  if (balanceProves) {
    // The first balance cannot tell whether the row before it was money in.
    return negatives.length > 0 || oldestRows(rows).map(textCells).every(isCalledIncome)
      ? null
      : 'signUncertain'
  }
  if (negatives.length === 0) return positives.every(isSurelyIncome) ? null : 'signUncertain'

  // No bank thanks for money that goes out, and nobody pays wages to an employer.
  const areDoubtful = negatives.some((cells) => cells.some(isPaymentReceived) || speaksOfWages(cells))
  const isUsual = rows.length >= fewRowsLimit && !cardNamed && sides[1].length < sides[0].length
  if ((isUsual && !areDoubtful) || bothWays.test(foldText(headers[mapping.amount] ?? ''))) return null

  if (areDoubtful) return 'signAsWritten'
  if (positives.some(speaksOfWages)) return null
  const isIncome = rows.length < fewRowsLimit ? isSurelyIncome : isCalledIncome
  const isProved =
    positives.some(isIncome) || negatives.some((cells) => isCalledPurchase(cells) || saysItWentOut(cells))
  const isDenied = negatives.some(isPaidBack) || positives.some(isCalledPurchase)
  return isProved && !isDenied ? null : 'signAsWritten'

  function textCells({ cells }: CheckedRow): string[] {
    return cells.filter((_, column) => column !== mapping.amount && column !== mapping.account)
  }
}

function isCalledIncome(cells: readonly string[]): boolean {
  return isSurelyIncome(cells) || saysItCameIn(cells)
}

function isSurelyIncome(cells: readonly string[]): boolean {
  return speaksOfIncome(cells) || isCalledRefund(cells) || cells.some(isPaymentReceived)
}

/** Finds in the header of an amount column that it holds both money in and money out. */
const bothWays = new RegExp(
  bankPhrases('t-in-out')
    .map((phrase) => foldText(phrase).split('/'))
    .map(([one, other]) =>
      other ? `(?<!\\p{L})(?:${one}\\s*/\\s*${other}|${other}\\s*/\\s*${one})(?!\\p{L})` : one,
    )
    .join('|'),
  'u',
)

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
