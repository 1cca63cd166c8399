import { addDays } from '../../../src/bridge/days.ts'
import type { ServerTransaction } from '../../../src/connected/sync-records.ts'
import type { MadeUpBank } from '../../sync-server/banks.ts'

const texts = [
  ...['COFFEE BAR 12', 'Coffee bar 12', 'PARK "N" RIDE, INC', '=SUM(A1)', 'TST*  ÖKO  MARKT', 'PAYROLL'],
  ...[
    'PENDING',
    'Opening balance',
    'TWO\nLINES',
    '-',
    'TOTAL 12.50',
    'LONG '.repeat(150),
    'Merchant name: ZED',
  ],
]
const amounts = [4.5, 4.5, 12, 0.01, 1234.56, 19.999, -4.5, -2100, 0, 12_345_678.9]

/**
 * Lets one thing happen at a bank. `onlyMore`: nothing that nobody would hear of, where the person is about to link it
 * anew.
 */
export function liveOn(
  { accounts, feed }: MadeUpBank,
  today: string,
  onlyMore: boolean,
  random: () => number,
): void {
  const oneOf = <T>(list: readonly T[]): T => list[Math.floor(random() * list.length)]
  const some = (chance: number) => random() < chance
  const known = [...feed.transactions.values()]
  const pending = oneOf(known.filter((each) => each.pending))
  const changes = (): Partial<ServerTransaction> =>
    onlyMore
      ? {}
      : {
          ...(some(0.3) && { amount: oneOf(amounts) }),
          ...(some(0.2) && { name: oneOf(texts) }),
          ...(some(0.2) && { date: addDays(today, -Math.floor(random() * 4)) }),
          ...(some(0.2) && { merchant_name: oneOf(['Coffee Bar', 'Coffee Bar No. 12', null]) }),
        }
  const chance = random()
  if (chance < 0.45 || !pending) {
    feed.add({
      account_id: oneOf(accounts).account_id,
      date: addDays(today, -Math.floor(random() * random() * 30)),
      name: oneOf(texts),
      merchant_name: oneOf(['Coffee Bar', null]),
      amount: oneOf(amounts),
      pending: some(0.6),
    })
  } else if (chance < 0.75) {
    if (some(0.2)) {
      // The bank removes nothing: the booked transaction stands for the pending one.
      feed.transactions.delete(pending.transaction_id)
      const { transaction_id: id, ...rest } = pending
      feed.add({ ...rest, pending: false, pending_transaction_id: id, ...changes() })
    } else feed.book(pending, changes(), some(0.5))
  } else if (chance < 0.83) {
    // The bank forgets a charge, and tells nobody.
    feed.transactions.delete(pending.transaction_id)
  } else if (!onlyMore) {
    if (some(0.5)) feed.modify(oneOf(known), changes())
    else {
      const removed = oneOf(known)
      const { pending_transaction_id: pendingId } = removed
      // A connection that was slow may know it as pending only.
      if (pendingId) feed.remove({ ...removed, transaction_id: pendingId })
      feed.remove(removed)
    }
  }
}

/** Opens an account that a connection does not know which was made before. */
export function openAccount({ accounts }: MadeUpBank, random: () => number): void {
  const mask = String(Math.floor(random() * 1e6))
  const id = `new ${mask}`
  accounts.push({ account_id: id, name: id, type: 'depository', mask, balance_current: 0 })
}
