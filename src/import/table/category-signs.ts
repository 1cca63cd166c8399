import { answersByText } from '../../budget/names/answers-by-text.ts'
import { isTaxonomyParent, takesOnlyRefunds, taxonomyParentOf } from '../../budget/names/taxonomy.ts'
import { categoryWordMap } from '../../categories/category-words.ts'
import { foldWord } from '../../categories/word-folding.ts'
import { isWrittenSigned, parseAmount } from './cell-amounts.ts'
import { cellAt, countWhere } from './column-cells.ts'
import { speaksOfIncome } from './said-in-row.ts'
import { flagDirection, isBudgetFlag } from './sign-flags.ts'
import type { Direction, MappedTable, MoneyTable } from './table-records.ts'

/**
 * Whether a table writes what was spent without a minus and what was earned with one, as some programs do for all
 * accounts of a person. Only the kinds or the categories of its rows can tell.
 */
export function hasTurnedSigns({ rows, mapping, decimal }: MoneyTable): boolean {
  const { type, category, amount } = mapping
  if (amount < 0 || (type < 0 && category < 0)) return false
  const counts = { in: { above: 0, below: 0 }, out: { above: 0, below: 0 } }
  for (const row of rows.slice(1)) {
    const kind = cellAt(row, type)
    const side = isBudgetFlag(kind) ? flagDirection(kind) : sideOfLabel(cellAt(row, category))
    const value = parseAmount(cellAt(row, amount), decimal)
    if (side && value) counts[side][value > 0 ? 'above' : 'below']++
  }
  const { in: earned, out: spent } = counts
  const areTurned = spent.above > spent.below && earned.below > earned.above
  // A single refund can stand beside interest that was paid.
  return areTurned && spent.above + earned.below > 2
}

/**
 * The rows that take money out, where no amount has a sign, but the categories tell what was spent; null for any other
 * table. A row whose category is not known was spent, unless it speaks of wages or the like.
 */
export function rowsOutByCategory({ rows, mapping }: MappedTable): ReadonlySet<readonly string[]> | null {
  const { amount, category } = mapping
  if (amount < 0 || category < 0) return null
  const booked = rows.slice(1).filter((row) => cellAt(row, amount) !== '')
  if (booked.some((row) => isWrittenSigned(cellAt(row, amount)) || cellAt(row, amount).startsWith('+')))
    return null
  const sides = new Map(booked.map((row) => [row, sideOfLabel(cellAt(row, category))]))
  const count = (wanted: Direction) => countWhere([...sides.values()], (side) => side === wanted)
  const [earned, spent] = [count('in'), count('out')]
  // An account can have nothing but money in for a month, and a refund or two.
  if (spent < fewestSpent || spent <= earned || earned + spent < booked.length / 2) return null
  return new Set(booked.filter((row) => (sides.get(row) ?? (speaksOfIncome(row) ? 'in' : 'out')) === 'out'))
}

const fewestSpent = 3

/** Whether a category is one of money earned, or of money spent. */
const sideOfLabel = answersByText((label): Direction | null => {
  if (label === '' || label.length > longestLabel) return null
  const name = isTaxonomyParent(label) ? label : categoryWordMap().get(foldWord(label))
  if (name === undefined) return null
  const parentName = isTaxonomyParent(name) ? null : taxonomyParentOf(name)
  if ((parentName ?? name) === 'Income') return 'in'
  // On the card itself it comes in.
  if (name === 'Credit Card Payment') return null
  return takesOnlyRefunds({ name, parentName }) ? 'out' : null
})

const longestLabel = 60
