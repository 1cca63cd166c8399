import {
  daysApart,
  isFeedTransfer,
  laterDay,
  looksLikeTransfer,
  type TransferCandidate,
  transferAmountTolerance,
  transferMaxDays,
} from './transfer-tests.ts'

export type TransferPairs = {
  /** The ids of the rows that are neither spending nor income. */
  internal: Set<string>
  /** The id that the two halves of a pair share, by row id. */
  groups: Map<string, string>
}

/**
 * Finds the moves between accounts among rows of one currency, given by date. A row that is filed as one is internal
 * with or without a partner. Each row goes with a later one that fits; those after the day `until` look for none.
 */
export function pairTransfers(rows: readonly TransferCandidate[], until = '~'): TransferPairs {
  const internal = new Set(rows.filter((row) => isFeedTransfer(row) && !row.wallet).map(({ id }) => id))
  const groups = new Map<string, string>()
  const candidates = rows.filter(({ accountId }) => accountId !== null)
  const free = freePlaces(candidates)
  for (const [place, row] of candidates.entries()) {
    if (row.date > until) break
    const ownList = free.get(sizeOf(row.amount))!
    if (ownList.at(-1) !== place) continue
    ownList.pop()
    const other = takeOtherHalf(row, candidates, free)
    if (!other) continue
    const groupId = [row.id, other.id].sort().join('_')
    for (const { id, wallet } of [row, other]) {
      if (!wallet) internal.add(id)
      groups.set(id, groupId)
    }
  }
  return { internal, groups }
}

type Places = Map<number, number[]>

/** The places of the rows that have no partner yet, by the size of the amount. Each list ends with the earliest. */
function freePlaces(candidates: readonly TransferCandidate[]): Places {
  return Map.groupBy([...candidates.keys()].reverse(), (place) => sizeOf(candidates[place].amount))
}

/** An amount in steps of two cents: two that add up to nothing, or to a cent, lie in opposite steps or next to them. */
function sizeOf(amount: number): number {
  return Math.floor(amount * 50)
}

/** How many of the next rows of a size a row is held against, so that no odd table takes minutes. */
const nextRows = 200

/** The earliest later row that fits, which then is no longer free. One that is filed as a move comes before all others. */
function takeOtherHalf(
  row: TransferCandidate,
  candidates: readonly TransferCandidate[],
  free: Places,
): TransferCandidate | null {
  const opposite = sizeOf(-row.amount)
  const lists = [opposite - 1, opposite, opposite + 1]
    .map((size) => free.get(size) ?? [])
    .filter((list) => list.length > 0)
  const lastDay = lists.length > 0 ? laterDay(row.date, transferMaxDays) : null
  if (lastDay === null) return null
  let best: { list: number[]; index: number; rank: number } | null = null
  for (const list of lists) {
    const end = Math.max(0, list.length - nextRows)
    for (let index = list.length - 1; index >= end; index--) {
      const other = candidates[list[index]]
      if (other.date > lastDay) break
      if (!areHalves(row, other) || (!isFeedTransfer(row) && hasFiledHalf(other, row, candidates, free)))
        continue
      const rank = isFeedTransfer(other) ? list[index] : candidates.length + list[index]
      if (best === null || rank < best.rank) best = { list, index, rank }
    }
  }
  return best && candidates[best.list.splice(best.index, 1)[0]]
}

/**
 * Whether a row that is filed as a move has its other half among the rows to come, filed as one too. An everyday purchase
 * of the same amount, shortly before, must not take its place.
 */
function hasFiledHalf(
  move: TransferCandidate,
  rival: TransferCandidate,
  candidates: readonly TransferCandidate[],
  free: Places,
): boolean {
  if (!isFeedTransfer(move)) return false
  const size = sizeOf(rival.amount)
  const lastDay = laterDay(move.date, transferMaxDays)!
  return [size - 1, size, size + 1].some((each) => {
    const list = free.get(each) ?? []
    for (let index = list.length - 1; index >= Math.max(0, list.length - nextRows); index--) {
      const half = candidates[list[index]]
      if (half.date > lastDay) return false
      if (isFeedTransfer(half) && areHalves(half, move)) return true
    }
    return false
  })
}

/** Whether two rows are what left one account and what reached another, and at least one of them says so. */
function areHalves(one: TransferCandidate, other: TransferCandidate): boolean {
  return (
    Math.abs(one.amount + other.amount) <= transferAmountTolerance &&
    Math.sign(one.amount) !== Math.sign(other.amount) &&
    one.accountId !== other.accountId &&
    (saysItMoved(one) || saysItMoved(other)) &&
    !(one.isCashOrRefund && other.isCashOrRefund) &&
    isTakenBy(one.wallet, other) &&
    isTakenBy(other.wallet, one) &&
    daysApart(one.date, other.date) <= transferMaxDays
  )
}

/** Whether a row can be the money that a wallet took from a bank, which names the service there. */
function isTakenBy(wallet: TransferCandidate['wallet'], row: TransferCandidate): boolean {
  if (!wallet) return true
  return !row.wallet && row.service != null && (wallet.service ?? row.service) === row.service
}

/** A loan calls each payment a move. Only the account that paid tells a mortgage, which is spending, from one. */
function saysItMoved(row: TransferCandidate): boolean {
  return looksLikeTransfer(row) && !row.isOnLoan
}
