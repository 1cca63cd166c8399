import type { ServerAccount } from '../../src/connected/sync-records.ts'
import { createBank } from '../connected/bank-model.ts'

/** A bank that does not exist. Its transactions are in `feed`, with ids that each connection gives a form of its own. */
export type MadeUpBank = {
  id: string
  name: string
  accounts: (ServerAccount & { balance_current: number })[]
  feed: ReturnType<typeof createBank>
  /** The word with which the link page ends when this bank is chosen. */
  refusal?: string
}

/** Banks of several kinds: with and without account numbers, with two equal ones, and one that cannot be linked. */
export function madeUpBanks({ pageSize = 100 } = {}): MadeUpBank[] {
  return [
    {
      ...{ id: 'harbor', name: 'Harbor Credit Union' },
      accounts: [
        account('checking', 'Everyday Checking', 'depository', '1234', 2400),
        account('savings', 'Rainy Day Savings', 'depository', '5678', 9000),
        account('card', 'Rewards Card', 'credit', '9012', 310),
      ],
    },
    {
      ...{ id: 'lakeside', name: 'Lakeside Bank' },
      accounts: [
        account('checking', 'Checking', 'depository', '4321', 800),
        account('savings', 'Savings', 'depository', '4321', 1500),
      ],
    },
    {
      ...{ id: 'meadow', name: 'Meadow Trust' },
      accounts: [account('checking', 'Household', 'depository', null, 650)],
    },
    { id: 'northgate', name: 'Northgate Bank', refusal: 'INSTITUTION_DOWN', accounts: [] },
  ].map((bank) => ({ ...bank, feed: createBank({ pageSize }) }))
}

function account(id: string, name: string, type: string, mask: string | null, balance: number) {
  const subtype = type === 'credit' ? 'credit card' : id
  return { account_id: id, name, type, subtype, mask, balance_current: balance }
}
