import { writeLedger } from '../ledger-query.ts'

/** Sets a category's target for a month; one of 0 is taken away. */
export async function writeTarget(
  month: string,
  categoryId: number,
  plannedAmount: number,
  rolloverEnabled: boolean,
): Promise<void> {
  if (plannedAmount > 0)
    await writeLedger('setPlanned', month, categoryId, { plannedAmount, rolloverEnabled })
  else await writeLedger('clearPlanned', month, categoryId)
}
