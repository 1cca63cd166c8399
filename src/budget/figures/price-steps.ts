import { roundMoney } from '../money/money-format.ts'

/** A price, and the day of the first charge at it. */
export type PriceStep = { price: number; since: string }

type Charges = readonly { date: string; amount: number }[]

/** A price that moves at once by more than this is another thing: the fee for joining, or a purchase. */
export const largestMove = 1.5

/**
 * The prices of a charge that repeats, the oldest first: the last one is what it costs now. Null where it is another amount
 * each time. `charges` stand in their order; what comes once a year shows each of its prices once.
 */
export function priceSteps(charges: Charges, isYearly = false): PriceStep[] | null {
  const fewest = isYearly ? 1 : 2
  const held = pricesInTurn(charges, fewest)
  // A month with a discount has no price of its own. The first charge may be the last at its price, and the newest the first.
  const prices = held.filter(({ times }, at) => at === 0 || at === held.length - 1 || times >= fewest)
  const [first, next] = prices
  if (next && first.times < fewest && moveBetween(first.price, next.price) > largestMove) prices.shift()
  return isPriceList(prices, charges, fewest) ? stepsOf(prices, charges) : null
}

/** A price, the place of the first charge at it, and how many there were. */
type HeldPrice = { price: number; from: number; times: number }

function pricesInTurn(charges: Charges, fewest: number): HeldPrice[] {
  const held: HeldPrice[] = []
  for (const [from, charge] of charges.entries()) {
    const price = priceOf(charge)
    const place = held.findLastIndex((each) => each.price === price)
    // Between two charges at one price another amount was an odd month, unless it held for some time.
    if (place >= 0 && held.slice(place + 1).every(({ times }) => times < fewest)) {
      held.length = place + 1
      held[place].times++
    } else held.push({ price, from, times: 1 })
  }
  return held
}

function priceOf({ amount }: { amount: number }): number {
  return roundMoney(Math.abs(amount))
}

/** Whether most charges were at the price of their time. What is topped up with 20, then 40, then 20 again has none. */
function isPriceList(prices: readonly HeldPrice[], charges: Charges, fewest: number): boolean {
  const newest = prices.at(-1)
  if (!newest || prices[0].from > 1) return false
  const known = new Set(prices.slice(0, -1).map(({ price }) => price))
  const returns = prices.length - new Set([...known, newest.price]).size
  const wasOdd =
    !known.has(newest.price) && charges.filter((each) => priceOf(each) === newest.price).length > 1
  return (
    returns <= 1 &&
    (newest.times >= fewest || !wasOdd) &&
    prices.every(({ from, times }, at) => {
      const end = prices[at + 1]?.from ?? charges.length
      return times >= ((end - from) * 2) / 3
    })
  )
}

function stepsOf(prices: readonly HeldPrice[], charges: Charges): PriceStep[] {
  const steps: PriceStep[] = []
  for (const { price, from } of prices) {
    const last = steps.at(-1)
    // A few cents more are the exchange rate of a day.
    if (last && moveBetween(last.price, price) < 1.005) last.price = price
    else steps.push({ price, since: charges[from].date })
  }
  return steps
}

/** How many times as much one of two prices is. */
export function moveBetween(one: number, other: number): number {
  return Math.max(one, other) / Math.min(one, other)
}
