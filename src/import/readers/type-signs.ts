import { uncheckedSignsWarning } from './reader-warnings.ts'
import { isMoneyOut, isZero, turnedRound } from './statement-amounts.ts'

/** Whether a transaction type takes money out or brings it in. */
export type TypeSides = ReadonlyMap<string, 'in' | 'out'>

/** The rows of a statement with the signs that their transaction types tell, and what the person should know of it. */
export function signByTypes<Row extends { type: string; amount: string }>(
  rows: readonly Row[],
  sides: TypeSides,
  format: string,
): { rows: readonly Row[]; warnings: string[] } {
  const typed = rows.filter(({ type, amount }) => sides.has(type) && !isZero(amount))
  const against = typed.filter(({ type, amount }) => isMoneyOut(amount) !== (sides.get(type) === 'out'))

  // Banks also call it INT when they charge interest, so INT alone turns nothing.
  if (typed.length >= 2 && against.length === typed.length && against.some(({ type }) => type !== 'INT')) {
    return { rows: rows.map(turnedRow), warnings: [turnedWarning] }
  }
  // Some banks write no sign at all and leave it to the type.
  if (against.length >= 2 && !rows.some(({ amount }) => isMoneyOut(amount))) {
    return {
      rows: rows.map((row) => (sides.get(row.type) === 'out' ? turnedRow(row) : row)),
      warnings: ['signFromFlag'],
    }
  }
  if (typed.length === 0 && rows.length > 0) {
    return { rows, warnings: [uncheckedSignsWarning(format, 'transaction type')] }
  }
  return { rows, warnings: against.length > 0 ? [againstWarning(against.length)] : [] }
}

function turnedRow<Row extends { amount: string }>(row: Row): Row {
  return { ...row, amount: turnedRound(row.amount) }
}

const turnedWarning =
  'The amounts in this statement carry the opposite sign of their transaction types (a debit written positive, as a card writes a purchase), so Orvel turned every row round.'

function againstWarning(count: number): string {
  return count === 1
    ? "1 row's sign disagrees with its transaction type in this statement. The rows are imported as written: check it in the preview."
    : `${count} rows' signs disagree with their transaction type in this statement. The rows are imported as written: check them in the preview.`
}
