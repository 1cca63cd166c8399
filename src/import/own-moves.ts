import type { ImportRow } from './import-records.ts'
import { isRefund } from './row-meanings.ts'

/**
 * The rows of a file that are marked as moves between accounts of the person's own, or that each name the account of
 * another one, which moved the same amount the other way: programs for all accounts of a person export transfers so.
 */
export function findOwnMoves(rows: readonly ImportRow[]): ReadonlySet<ImportRow> {
  const accounts = new Set(rows.map(({ account }) => account))
  const sides = new Set(
    rows
      .filter(({ merchant }) => accounts.has(merchant))
      .map(({ date, account, merchant, amount }) => side(date, account, merchant, amount)),
  )
  return new Set(
    rows.filter((row) => {
      const { date, account, merchant, amount } = row
      // Wallets mark what a shop paid back in the same way.
      if (row.isOwnMove) return !isRefund(row)
      return (
        account !== merchant && accounts.has(merchant) && sides.has(side(date, merchant, account, -amount))
      )
    }),
  )
}

function side(date: string, account: string, other: string, amount: number): string {
  return JSON.stringify([date, account, other, amount])
}
