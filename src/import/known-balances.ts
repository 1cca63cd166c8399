import { addDays } from '../bridge/days.ts'
import { isAccount } from '../budget/ledger/given-names.ts'
import { ledgerDb } from '../budget/ledger/ledger-file.ts'
import { readJsonSetting, setSetting } from '../budget/ledger/settings.ts'
import type { CheckedRow } from './import-records.ts'
import type { CheckedTable } from './reading-notes.ts'
import { balanceSteps, dateDirections, moneyUnits } from './running-balance.ts'
import { parseAmount } from './table/cell-amounts.ts'
import { cellAt } from './table/column-cells.ts'
import { balanceColumn } from './table/spare-columns.ts'

/** What an account held before the oldest row of a file, and after the newest one. */
export type FileBalances = {
  first: LastBalance
  last: LastBalance
  /** What it held after each row around a day. */
  around(day: string): readonly number[]
}

/** The last day that the files of an account told of, and what it held then. */
type LastBalance = { date: string; balance: number }

const balancesKey = 'import.balances'

function lastBalances(): Record<string, LastBalance> {
  return readJsonSetting<Record<string, LastBalance> | null>(balancesKey, null) ?? {}
}

// Whether a balance adds up shows in a part of a long file.
const rowsLookedAt = 500

/** Null where a file prints no running balance, or one that does not add up. */
export function fileBalances({ headers, analysis, rows }: CheckedTable): FileBalances | null {
  const column = balanceColumn(headers, analysis.mapping)
  if (column < 0 || rows.length === 0 || analysis.currencySplit) return null
  const steps = balanceSteps({ headers, analysis, rows: rows.slice(0, rowsLookedAt) })
  const way = dateDirections(rows).find((each) => rows.length === 1 || steps?.agree[each] === steps?.count)
  if (way === undefined || (rows.length > 1 && !steps)) return null
  const [oldest, newest] = way === 0 ? [rows[0], rows.at(-1)!] : [rows.at(-1)!, rows[0]]
  const balanceAfter = ({ cells }: CheckedRow) => parseAmount(cellAt(cells, column), analysis.decimal)
  const [after, last] = [oldest, newest].map(balanceAfter)
  if (after === null || last === null) return null
  return {
    first: { date: oldest.row.date, balance: after - oldest.row.amount },
    last: { date: newest.row.date, balance: last },
    around(day) {
      const [from, to] = [addDays(day, -daysBeside), addDays(day, daysBeside)]
      const ofDays = rows.filter(({ row }) => from <= row.date && row.date <= to)
      return ofDays.flatMap((row) => balanceAfter(row) ?? [])
    },
  }
}

// A bank can date a purchase anew once it is booked.
const daysBeside = 3

/**
 * What the running balance of a file says: the account that goes on with it, if any, and those that held something else on
 * a day of which it tells.
 */
export type AccountsByBalance = { own: string | null; others: ReadonlySet<string> }

/** No two accounts hold the same to the cent. */
export function accountsByBalance(balances: FileBalances | null): AccountsByBalance {
  if (balances === null) return { own: null, others: new Set() }
  const verdicts = Object.entries(lastBalances())
    .filter(([account]) => isAccount(account))
    .map(([account, last]) => [account, tellsSame(balances, account, last)] as const)
  const own = verdicts.filter(([, isSame]) => isSame).map(([account]) => account)
  const others = verdicts.filter(([, isSame]) => isSame === false).map(([account]) => account)
  return { own: own.length === 1 ? own[0] : null, others: new Set(others) }
}

/** Whether a file tells the same of an account as the last one did; null where that cannot be told. */
function tellsSame(
  { first, last, around }: FileBalances,
  account: string,
  known: LastBalance,
): boolean | null {
  const units = moneyUnits()
  const held = units(known.balance)
  const whenTelling = (isSame: boolean) => (isSame && isTelling(held) ? true : null)
  if (first.date > known.date) return whenTelling(units(first.balance) === held)
  if (last.date >= known.date) {
    const isSame = around(known.date).some((balance) => units(balance) === held)
    return isSame ? whenTelling(true) : false
  }
  // An older file. What came in since can have gaps, and then says nothing.
  const since = movedAfter(account, last.date, known.date).reduce((total, amount) => total + units(amount), 0)
  return whenTelling(units(last.balance) + since === held)
}

/** The amounts that files brought to an account after a day, until another one. */
function movedAfter(account: string, day: string, last: string): number[] {
  return ledgerDb()
    .prepare<string[], number>(
      `SELECT amount FROM transactions
       WHERE account = ? AND date > ? AND date <= ? AND source = 'csv' AND pending = 0
         AND +parent_transaction_id IS NULL`,
    )
    .pluck()
    .all(account, day, last)
}

/** Many accounts hold nothing, or a round sum. */
function isTelling(balance: number): boolean {
  return `${Math.abs(balance)}`.replace(/0+$/, '').length >= 4
}

/** Remembers what an account held at the end of a file, unless a later one has told. */
export function rememberBalance(account: string, { last }: FileBalances): void {
  const known = lastBalances()
  if (Object.hasOwn(known, account) && known[account].date > last.date) return
  setSetting(balancesKey, JSON.stringify({ ...known, [account]: last }))
}

/** Has an account keep its balance under a new name. */
export function renameInBalances(name: string, newName: string): void {
  const { [name]: balance, ...others } = lastBalances()
  if (balance) setSetting(balancesKey, JSON.stringify({ ...others, [newName]: balance }))
}
