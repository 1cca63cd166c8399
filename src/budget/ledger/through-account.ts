/**
 * What a wallet's payment has as its `source_ref` when the money did not come from the wallet: a bank account paid, and its
 * own file has that row, too.
 */
export function throughAccount(account: string): string {
  return mark + account
}

const mark = 'through: '

export function isThrough(sourceRef: string | null | undefined): boolean {
  return sourceRef?.startsWith(mark) === true
}

/** The condition for such rows. */
export const isThroughAccount = `(source_ref >= 'through:' AND source_ref < 'through;')`
