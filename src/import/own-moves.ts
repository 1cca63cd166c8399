import type { ImportRow } from './import-records.ts'

/**
 * The rows of a file that each name the account of another one, which moved the same amount the other way: programs for
 * all accounts of a person export their transfers so.
 */
export function findOwnMoves(rows: readonly ImportRow[]): ReadonlySet<ImportRow> {
  const sides = new Set(
    rows.map(({ date, account, merchant, amount }) => side(date, account, merchant, amount)),
  )
  return new Set(
    rows.filter(
      ({ date, account, merchant, amount }) =>
        account !== merchant && sides.has(side(date, merchant, account, -amount)),
    ),
  )
}

function side(date: string, account: string, other: string, amount: number): string {
  return JSON.stringify([date, account, other, amount])
}
