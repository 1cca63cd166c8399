import { keptForLedger } from '../ledger/kept-answers.ts'
import { type BriefingStream, runningCharges, streamOf } from './briefing-streams.ts'
import { flowRows, type LedgerRow, type Rows } from './ledger-rows.ts'
import { priceSteps } from './price-steps.ts'
import { chargeKeyOf, isNearPrice } from './recurring.ts'
import { isCharge } from './spending.ts'

/** A charge that repeats, with all prices that the ledger has of it. */
export type PricedCharge = BriefingStream

/** What repeats as of a day, the largest charge first. */
export const pricedCharges = keptForLedger((asOf: string): readonly PricedCharge[] => {
  const running = runningCharges(asOf)
  const keys = new Set(running.map(({ key }) => key))
  const charges = flowRows('0000-01-01', asOf).filter((row) => isCharge(row) && keys.has(chargeKeyOf(row)))
  const byMerchant = Map.groupBy(charges, chargeKeyOf)
  return running.map((charge) => {
    const { key, rows, steps, isAll, cadence } = charge
    const isOnly = isAll && running.filter((other) => other.key === key).length === 1
    const earlier = (byMerchant.get(key) ?? []).filter(({ date }) => date < rows[0].date)
    const all = [...(isOnly ? earlier : atItsPrice(earlier, rows[0])), ...rows]
    return {
      ...streamOf({ ...charge, steps: steps && (priceSteps(all, cadence === 'Yearly') ?? steps) }),
      firstDate: all[0].date,
    }
  })
})

/** Where a merchant takes other amounts too, those that lead to the first known charge without a leap in the price. */
function atItsPrice(earlier: Rows, first: LedgerRow): Rows {
  let next = first
  const back = earlier.toReversed().filter((row) => {
    const isSame = isNearPrice(row, -next.amount)
    if (isSame) next = row
    return isSame
  })
  return back.reverse()
}
