import type Database from 'better-sqlite3'
import { monthOf } from '../../bridge/days.ts'

/** From the first day to the last, both as the rows have them. */
export type DaySpan = Readonly<{ first: string; last: string }>

/** What is known of the rows. A transaction that is taken back takes this back too. */
type Known = Readonly<{
  highestId: number
  /** Moves when another program writes. */
  dataVersion: number
  /** What pairing went by when the stored pairs were made; null while nobody can tell. */
  pairedBy: string | null
  /** In each month the days on which rows have changed since then. */
  unpaired: ReadonlyMap<string, DaySpan>
}>

let known: Known = { highestId: 0, dataVersion: 0, pairedBy: null, unpaired: new Map() }
let look: () => Pick<Known, 'highestId' | 'dataVersion'> = () => known
let daysAbove: (id: number) => string[] = () => []

// These only rise. A month that was read before its rows were changed and changed back is read once more.
let changes = 0
let changesOfAll = 0
const changesOfMonths = new Map<string, number>()

/**
 * Notes from now on the days on which rows of `db` change. New rows are found by their ids, which rise: a trigger would
 * make each insert take seven times as long.
 */
export function watchRows(db: Database.Database): void {
  const readKnown = db.prepare<[], Pick<Known, 'highestId' | 'dataVersion'>>(
    `SELECT (SELECT coalesce(max(id), 0) FROM transactions) AS highestId, data_version AS dataVersion
     FROM pragma_data_version`,
  )
  const readDays = db.prepare<[number], string>('SELECT DISTINCT date FROM transactions WHERE id > ?').pluck()
  look = () => readKnown.get()!
  daysAbove = (id) => readDays.all(id)
  known = { ...look(), pairedBy: null, unpaired: new Map() }

  db.function('row_changed', (before: string, after: string, pairsAnew: number) => {
    noteDay(before, pairsAnew === 1)
    if (after !== before) noteDay(after, pairsAnew === 1)
  })
  db.function('row_deleted', (day: string, highestId: number) => {
    noteDay(day, true)
    // The ids above are given out again.
    if (highestId < known.highestId) known = { ...known, highestId }
  })
  const differs = pairedColumns.map((column) => `old.${column} IS NOT new.${column}`).join(' OR ')
  db.exec(`
    CREATE TEMP TRIGGER note_changed_row AFTER UPDATE ON main.transactions BEGIN
      SELECT row_changed(old.date, new.date, ${differs});
    END;
    CREATE TEMP TRIGGER note_deleted_row AFTER DELETE ON main.transactions BEGIN
      SELECT row_deleted(old.date, (SELECT coalesce(max(id), 0) FROM transactions));
    END;
  `)
}

/** What decides which rows are halves of one move, and what says that they are. */
const pairedColumns = [
  ...['date', 'name', 'amount', 'type', 'account', 'category_id', 'is_deleted', 'is_split_parent'],
  ...['parent_transaction_id', 'is_internal', 'transfer_group_id', 'source_ref'],
]

function noteDay(day: string, pairsAnew: boolean): void {
  const month = monthOf(day)
  changesOfMonths.set(month, ++changes)
  if (!pairsAnew) return
  const { first, last } = known.unpaired.get(month) ?? { first: day, last: day }
  if (known.unpaired.has(month) && first <= day && day <= last) return
  const span = { first: day < first ? day : first, last: day > last ? day : last }
  known = { ...known, unpaired: new Map(known.unpaired).set(month, span) }
}

function noteNewRows(): void {
  const { highestId, dataVersion } = look()
  if (highestId === known.highestId && dataVersion === known.dataVersion) return
  if (dataVersion !== known.dataVersion) {
    changesOfAll = ++changes
    known = { ...known, pairedBy: null }
  } else {
    for (const day of daysAbove(known.highestId)) noteDay(day, true)
  }
  known = { ...known, highestId, dataVersion }
}

/** Another number whenever a row of the month has changed. */
export function changesOfMonth(month: string): number {
  noteNewRows()
  return Math.max(changesOfAll, changesOfMonths.get(month) ?? 0)
}

/** What `changesOfMonth` goes by, for another thread that reads the same rows. */
export type RowChanges = { ofAll: number; ofMonths: [month: string, change: number][] }

export function rowChanges(): RowChanges {
  noteNewRows()
  return { ofAll: changesOfAll, ofMonths: [...changesOfMonths] }
}

/** Takes over what the thread tells that watches the rows. */
export function followRowChanges({ ofAll, ofMonths }: RowChanges): void {
  changesOfAll = ofAll
  for (const [month, change] of ofMonths) changesOfMonths.set(month, change)
}

/**
 * The days on which rows have changed, as far as that can change a pair, since all were paired: a span for each month,
 * oldest first. `pairedBy` is all else that pairing goes by. When that is new, null says that every day counts.
 */
export function unpairedDays(pairedBy: string): DaySpan[] | null {
  noteNewRows()
  if (known.pairedBy !== pairedBy) return null
  return [...known.unpaired.values()].sort((one, other) => (one.first < other.first ? -1 : 1))
}

/** Call it when the rows of all days are paired. */
export function noteAllPaired(pairedBy: string): void {
  noteNewRows()
  known = { ...known, pairedBy, unpaired: new Map() }
}

/** Call it when the pairs that were there when the ledger was opened hold. */
export function noteStoredPairsHold(pairedBy: string): void {
  known = { ...known, pairedBy }
}

/** Call it before a transaction. It gives what to call when that is taken back. */
export function rememberRows(): () => void {
  const before = known
  return () => {
    known = before
  }
}
