import {
  addDays,
  addMonths,
  dayOfMonth,
  daysBetween,
  monthEnd,
  monthOf,
  monthStart,
  sameDayIn,
} from '../../bridge/days.ts'
import { ledgerMonths } from '../ledger/row-operations.ts'
import { lastDayBeside, monthEndOrToday } from '../money/today.ts'
import { type LedgerRow, newestDays, type Rows, spendRows } from './ledger-rows.ts'
import { isNearPrice } from './recurring.ts'
import { groupName } from './row-category.ts'
import { isSpending } from './spending.ts'
import { wholeMonths } from './whole-months.ts'

/** The rows of a month and of another one that stand beside each other. */
export type ComparedRows = {
  other: string
  /** Up to the same day while one of the two months runs, else all of both. */
  now: Rows
  before: Rows
  /** All of the other month. */
  whole: Rows
  /**
   * What `before` might have been, had bills come a few days earlier or later, and without the accounts whose newest rows
   * are not in the ledger yet.
   */
  least: Rows
  most: Rows
  /**
   * How much more `before` would be beside `now`, had each month its own rent: May may hold that of June as well. By
   * category group.
   */
  moved: ReadonlyMap<string, number>
}

/** So many days a bill may move from one month to another. */
const billSlack = 4

/** The rows of a month beside another one; null when the ledger does not hold that one. */
export function comparedRows(month: string, other: string): ComparedRows | null {
  if (!ledgerMonths().includes(other)) return null
  const whole = spendRows(monthStart(other), monthEndOrToday(other))
  const day = lastDayBeside(month, other)
  const dayNow = lastDayBeside(other, month)
  const until = (last: string) => whole.filter(({ date }) => date <= last)
  return {
    other,
    now: spendRows(monthStart(month), dayNow),
    before: until(day),
    whole,
    least: until(day === monthEnd(other) ? day : addDays(day, -billSlack)).filter(knownTest(month, other)),
    most: until(addDays(day, billSlack)),
    moved: movedBills({ month: other, until: day }, { month, until: dayNow }),
  }
}

type Part = { month: string; until: string }

/** What the first month lacks of the bills that come at the turn of each, less what the second one lacks. */
function movedBills(first: Part, second: Part): Map<string, number> {
  const moved = new Map<string, number>()
  for (const [part, sign] of [
    [first, 1],
    [second, -1],
  ] as const) {
    for (const bill of billsAtTurn(part.month)) {
      if (bill.date > part.until) continue
      const belongs = Number(monthOf(addDays(bill.date, turn)) === part.month)
      const isThere = Number(monthOf(bill.date) === part.month)
      const group = groupName(bill)
      moved.set(group, (moved.get(group) ?? 0) + sign * (belongs - isThere) * -bill.amount)
    }
  }
  return moved
}

/** So many days later, what is due on the 1st lies in its own month, though it came on the 30th. */
const turn = 8

function billsAtTurn(month: string): LedgerRow[] {
  const isAtTurn = ({ date }: LedgerRow) => dayOfMonth(date) <= turn || dayOfMonth(date) >= 26
  const rows = spendRows(monthStart(addMonths(month, -2)), monthEnd(addMonths(month, 1)))
  const charges = rows.filter((row) => row.amount < 0 && isSpending(row))
  return [...Map.groupBy(charges, ({ display }) => display).values()]
    .filter((ofMerchant) => ofMerchant.every(isAtTurn) && isMonthly(ofMerchant))
    .flat()
}

function isMonthly(charges: Rows): boolean {
  return (
    charges.length > 1 &&
    charges.slice(1).every((charge, place) => {
      const days = daysBetween(charges[place].date, charge.date)
      return 24 <= days && days <= 38 && isNearPrice(charge, -charges[place].amount)
    })
  )
}

/** Whether the ledger knows the account of a row as late in `month`: its newest file may not be imported yet. */
function knownTest(month: string, other: string): (row: LedgerRow) => boolean {
  const newest = newestDays(monthStart(other), monthEnd(addMonths(month, 1)))
  return ({ account, date }) => sameDayIn(month, date) <= (newest.get(account) ?? '')
}

/** The rows of each whole month in the year before, all of them and those up to the same day while `month` runs. */
export function typicalRows(month: string): { whole: Rows[]; sameDay: Rows[] } {
  const months = wholeMonths(addMonths(month, -12), addMonths(month, -1))
  return {
    whole: months.map((each) => spendRows(monthStart(each), monthEnd(each))),
    sameDay: months.map((each) => spendRows(monthStart(each), lastDayBeside(month, each))),
  }
}
