import { countedWarnings, uncheckedSignsWarning } from './reader-warnings.ts'
import { isMoneyOut, isZero, turnedRound } from './statement-amounts.ts'

/** Whether a transaction type takes money out or brings it in. */
export type TypeSides = ReadonlyMap<string, 'in' | 'out'>

type TypedRow = { type: string; amount: string; account: string }

/** The rows of a file with the signs that their transaction types tell, and what the person should know of it. */
export function signByTypes<Row extends TypedRow>(
  rows: readonly Row[],
  sides: TypeSides,
  format: string,
): { rows: readonly Row[]; warnings: string[] } {
  const { typed, against, isTurned } = heldAgainstTypes(rows, sides)
  if (isTurned) return { rows: rows.map(turnedRow), warnings: [turnedWarning] }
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
  if (against.length === 0) return { rows, warnings: [] }
  // A card that writes a purchase positive can stand beside an account that does not.
  const accounts = [...Map.groupBy(rows, ({ account }) => account)]
  const cards = new Map(accounts.filter(([, own]) => heldAgainstTypes(own, sides).isTurned))
  const signed = rows.map((row) => (cards.has(row.account) ? turnedRow(row) : row))
  const left = heldAgainstTypes(signed, sides).against.length
  return {
    rows: signed,
    warnings: [
      ...(cards.size > 0 ? [turnedWarning] : []),
      ...countedWarnings(
        left,
        "1 row's sign disagrees with its transaction type in this statement. The rows are imported as written: check it in the preview.",
        "rows' signs disagree with their transaction type in this statement. The rows are imported as written: check them in the preview.",
      ),
    ],
  }
}

/** The rows whose types tell a side, those of them with the other sign, and whether that is how all are written. */
function heldAgainstTypes<Row extends TypedRow>(rows: readonly Row[], sides: TypeSides) {
  const typed = rows.filter(({ type, amount }) => sides.has(type) && !isZero(amount))
  const against = typed.filter(({ type, amount }) => isMoneyOut(amount) !== (sides.get(type) === 'out'))
  // Banks also call it INT when they charge interest, so INT alone turns nothing.
  const isTurned =
    typed.length >= 2 && against.length === typed.length && against.some(({ type }) => type !== 'INT')
  return { typed, against, isTurned }
}

function turnedRow<Row extends { amount: string }>(row: Row): Row {
  return { ...row, amount: turnedRound(row.amount) }
}

const turnedWarning =
  'The amounts in this statement carry the opposite sign of their transaction types (a debit written positive, as a card writes a purchase), so Orvel turned every row round.'
