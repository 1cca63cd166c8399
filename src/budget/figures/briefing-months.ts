import { monthEnd, monthOf, monthStart } from '../../bridge/days.ts'
import { formatMonthLabel } from '../money/day-labels.ts'
import { roundMoney } from '../money/money-format.ts'
import { todayIso } from '../money/today.ts'
import { mean } from './averages.ts'
import { type MerchantTotal, merchantTotals } from './briefing-charges.ts'
import type { ComparedRows } from './compared-rows.ts'
import type { Rows } from './ledger-rows.ts'
import { type Move, movesBetween } from './month-moves.ts'
import { groupName } from './row-category.ts'
import { isSpending, spendTotal, sum } from './spending.ts'
import { lacksBankRows, ledgerReachesBack } from './whole-months.ts'

/** The month that a briefing sets its own against. */
export type ComparedMonth = {
  month: string
  monthLabel: string
  spent: number
  /** Up to the same day while one of the two months runs, else all of it. */
  spentSameDay: number
  /** Whether the ledger holds all of it: half a month would make the other look dear. */
  isComparable: boolean
  /** What `spentSameDay` might have been, as in `ComparedRows`. A month between the two is no news. */
  least: number
  most: number
}

/** How a category group changed against the other month, up to the same day while one of the two runs. */
export type GroupMove = Move & {
  /** As in `ComparedMonth`. */
  most: number
  /** In a typical month, up to the same day while this one runs; null without one. */
  usual: number | null
  /** `delta` with its own rent in each month. */
  change: number
  /** The largest charge of this month: what is bought once is no pace. */
  largest: number
  /** Who is behind it, the largest first. */
  merchants: MerchantTotal[]
}

export function comparedMonth(month: string, rows: ComparedRows): ComparedMonth {
  const { other } = rows
  const moved = sum([...rows.moved.values()])
  const [first, last] = [month, other].sort()
  return {
    month: other,
    monthLabel: formatMonthLabel(other),
    spent: spendTotal(rows.whole),
    spentSameDay: spendTotal(rows.before),
    isComparable:
      other !== monthOf(todayIso()) &&
      ledgerReachesBack(monthStart(first), monthEnd(last)) &&
      ![month, other].some(lacksBankRows),
    least: roundMoney(spendTotal(rows.least) + Math.min(0, moved)),
    most: roundMoney(spendTotal(rows.most) + Math.max(0, moved)),
  }
}

const mostMovers = 4
const mostMerchants = 4

/** The category groups that changed most, the largest change first; without another month all is a change. */
export function groupMoves(
  month: string,
  rows: Rows,
  compared: ComparedRows | null,
  typical: readonly Rows[],
): GroupMove[] {
  return movesBetween(compared?.before ?? [], rows, groupName)
    .filter(({ delta }) => Math.abs(delta) >= 1)
    .slice(0, mostMovers)
    .map((move) => {
      const ofGroup = (all: Rows) => all.filter((row) => isSpending(row) && groupName(row) === move.name)
      const behind = ofGroup(move.delta > 0 ? rows : (compared?.before ?? []))
      return {
        ...move,
        change: roundMoney(move.delta - (compared?.moved.get(move.name) ?? 0)),
        most: spendTotal(ofGroup(compared?.most ?? [])),
        usual: meanSpend(typical.map(ofGroup)),
        largest: Math.max(0, ...ofGroup(rows).map(({ amount }) => -amount)),
        merchants: merchantTotals(behind, month).slice(0, mostMerchants),
      }
    })
}

/** What was spent on average; null of no months. */
export function meanSpend(months: readonly Rows[]): number | null {
  return months.length === 0 ? null : roundMoney(mean(months.map((rows) => spendTotal(rows))))
}
