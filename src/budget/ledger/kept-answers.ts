import type { Statement } from 'better-sqlite3'
import { currentRegion } from '../money/regions.ts'
import { todayIso } from '../money/today.ts'
import { clearCategoryCache } from './category-list.ts'
import { followRowChanges, type RowChanges, rowChanges } from './changed-rows.ts'
import { ledgerDb } from './ledger-file.ts'
import { settingsWritten } from './settings.ts'

type Plain = string | number | boolean | null | undefined

let countChanges: Statement<[], number> | null = null

/** Rises with every change of the ledger, settings aside: the month looked at and the saved chat are no figures. */
export function ledgerRevision(): number {
  if (followedRevision !== null) return followedRevision
  // The first counts what this process has written, the second moves when another one writes.
  countChanges ??= ledgerDb()
    .prepare<[], number>('SELECT total_changes() + data_version FROM pragma_data_version')
    .pluck()
  return countChanges.get()! - settingsWritten()
}

/** How far the ledger has changed, for another thread that keeps answers too. */
export type LedgerChanges = { revision: number; rows: RowChanges }

export function ledgerChanges(): LedgerChanges {
  return { revision: ledgerRevision(), rows: rowChanges() }
}

let followedRevision: number | null = null

/**
 * Takes over what the thread tells that writes the ledger. By its own connection this one would see that something has
 * changed, a saved chat too, but not what.
 */
export function followLedger({ revision, rows }: LedgerChanges): void {
  if (revision === followedRevision) return
  followedRevision = revision
  followRowChanges(rows)
  clearCategoryCache()
}

let heldMoment: string | null = null

/** Another text whenever the revision, the country or the day is another. */
export function ledgerMoment(): string {
  return heldMoment ?? `${ledgerRevision()} ${currentRegion().code} ${todayIso()}`
}

/** Does what only reads, and asks once for it whether the ledger has changed, not for each month of rows. */
export function atOneMoment<Answer>(read: () => Answer): Answer {
  const before = heldMoment
  heldMoment = ledgerMoment()
  try {
    return read()
  } finally {
    heldMoment = before
  }
}

/**
 * The same function, its answers kept by their arguments until `ledgerMoment()` changes. `work` only reads, and nobody
 * changes what it gives. What it says in words may depend on the language, and is not for keeping.
 */
export function keptForLedger<Args extends readonly Plain[], Answer>(
  work: (...args: Args) => Answer,
): (...args: Args) => Answer {
  let moment = ''
  const answers = new Map<string, Answer>()
  return (...args) => {
    const now = ledgerMoment()
    if (now !== moment) answers.clear()
    moment = now
    const key = JSON.stringify(args)
    const known = answers.get(key)
    if (known !== undefined) return known
    const answer = work(...args)
    // A transaction that is taken back does not take the revision back.
    if (!ledgerDb().inTransaction) answers.set(key, answer)
    return answer
  }
}
