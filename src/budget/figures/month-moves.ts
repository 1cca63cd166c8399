import { monthOf, monthStart } from '../../bridge/days.ts'
import { keptForLedger } from '../ledger/kept-answers.ts'
import { roundToUnit } from '../money/money-format.ts'
import { lastDayBeside, todayIso } from '../money/today.ts'
import { comparedRows } from './compared-rows.ts'
import type { LedgerRow, Rows } from './ledger-rows.ts'
import { categoryName } from './row-category.ts'
import { isSpending, spendTotal } from './spending.ts'
import { knownSpan, ledgerEndIn } from './whole-months.ts'

/** How the spending changed; `delta` is above zero when there is more now. */
type Change = { now: number; before: number; delta: number }

/** What was spent in a month beside another one, in all and in each category. */
export type MonthMoves = Change & {
  month: string
  other: string
  /** While one of the two runs, both are looked at up to the same day; null for whole months. */
  upTo: { day: string; otherDay: string } | null
  /** The largest change first; those that did not change are left out. */
  categories: Move[]
  merchants: Move[]
  accounts: Move[]
  /** The first day of the ledger, where it lies within the other month: that one is then not whole. */
  beginsOn: string | null
  /** The ledger's last day, where one of the two lacks the days after it. */
  endsOn: string | null
}

/** How the spending changed under a name. */
export type Move = Change & { name: string }

/** Sets a month beside another one. Null when either holds no spending at all. */
export const monthMoves = keptForLedger((month: string, other: string): MonthMoves | null => {
  const rows = comparedRows(month, other)
  if (!rows?.now.some(isSpending) || !rows.before.some(isSpending)) return null
  const today = todayIso()
  const isRunning = [month, other].includes(monthOf(today))
  const first = knownSpan(today)?.first ?? null
  return {
    month,
    other,
    ...change(rows.before, rows.now),
    upTo: isRunning ? { day: lastDayBeside(other, month), otherDay: lastDayBeside(month, other) } : null,
    categories: movesBetween(rows.before, rows.now, categoryName),
    merchants: movesBetween(rows.before, rows.now, ({ display }) => display),
    accounts: movesBetween(rows.before, rows.now, ({ account }) => account),
    beginsOn: first !== null && monthOf(first) === other && first > monthStart(other) ? first : null,
    endsOn: ledgerEndIn(month) ?? ledgerEndIn(other),
  }
})

function change(rowsBefore: Rows, rowsNow: Rows): Change {
  const [before, now] = [rowsBefore, rowsNow].map((rows) => spendTotal(rows))
  return { now, before, delta: roundToUnit(now - before) }
}

/** What changed from some rows to others under each name, the largest change first. */
export function movesBetween(before: Rows, now: Rows, nameOf: (row: LedgerRow) => string): Move[] {
  const [named, namedBefore] = [now, before].map((rows) => Map.groupBy(rows.filter(isSpending), nameOf))
  return [...new Set([...named.keys(), ...namedBefore.keys()])]
    .map((name) => ({ name, ...change(namedBefore.get(name) ?? [], named.get(name) ?? []) }))
    .filter(({ delta }) => delta !== 0)
    .sort((one, other) => Math.abs(other.delta) - Math.abs(one.delta))
}
