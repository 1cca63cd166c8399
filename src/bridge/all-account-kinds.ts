/**
 * The kinds an account can have, in the order in which they are offered. Each place that has to tell them apart holds a
 * record of them all, so that the compiler leads whoever adds one there.
 */
export const allAccountKinds = ['checking', 'savings', 'credit', 'investment', 'loan', 'unknown'] as const

export type AccountKind = (typeof allAccountKinds)[number]

/** Money that can be spent at once, money put away, or money owed. */
type Holding = 'cash' | 'investment' | 'debt'

const holdings: Readonly<Record<AccountKind, Holding | null>> = {
  checking: 'cash',
  savings: 'cash',
  credit: 'debt',
  investment: 'investment',
  loan: 'debt',
  unknown: null,
}

/** What the balance of an account is, by its kind; null where nobody knows. A ledger can hold kinds that are not ours. */
export function holdingOf(kind: string): Holding | null {
  return Object.hasOwn(holdings, kind) ? holdings[kind as AccountKind] : null
}
