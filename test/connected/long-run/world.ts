import { addDays } from '../../../src/budget/money/days.ts'
import type { ServerTransaction } from '../../../src/connected/sync-records.ts'
import type { MadeUpBank } from '../../sync-server/banks.ts'

const texts = [
  'COFFEE BAR 12',
  'Coffee bar 12',
  'PARK "N" RIDE, INC',
  '=SUM(A1)',
  'TST*  ÖKO  MARKT',
  'PAYROLL',
]
const amounts = [4.5, 4.5, 12, 0.01, 1234.56, 19.999, -4.5, -2100]

/**
 * What may happen at a bank: anything; nothing that changes a purchase, where two connections send the same account; or
 * nothing that nobody would hear of, where the person is about to link the bank anew.
 */
export type Freedom = 'anything' | 'same values' | 'only more'

/** Lets one thing happen at a bank. */
export function liveOn(
  { accounts, feed }: MadeUpBank,
  freedom: Freedom,
  today: string,
  random: () => number,
): void {
  const oneOf = <T>(list: readonly T[]): T => list[Math.floor(random() * list.length)]
  const some = (chance: number) => random() < chance
  const known = [...feed.transactions.values()]
  const pending = oneOf(known.filter((each) => each.pending))
  const changes = (): Partial<ServerTransaction> =>
    freedom !== 'anything'
      ? {}
      : {
          ...(some(0.3) && { amount: oneOf(amounts) }),
          ...(some(0.2) && { name: oneOf(texts) }),
          ...(some(0.2) && { date: addDays(today, -Math.floor(random() * 4)) }),
          ...(some(0.2) && { merchant_name: oneOf(['Coffee Bar', 'Coffee Bar No. 12', null]) }),
        }
  // An account that was opened after the bank was linked.
  if (freedom !== 'same values' && some(0.003) && accounts.length < 5)
    accounts.push(newAccount(Math.floor(random() * 1e6)))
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
  } else if (freedom !== 'only more') {
    if (some(0.5)) feed.modify(oneOf(known), changes())
    else feed.remove(oneOf(known))
  }
}

function newAccount(number: number): MadeUpBank['accounts'][number] {
  const id = `new-${number}`
  return { account_id: id, name: id, type: 'depository', mask: `${number}`, balance_current: 0 }
}
