import { deepEqual } from 'node:assert/strict'
import { test } from 'node:test'
import { priceSteps } from '../../../src/budget/figures/price-steps.ts'

test('a price is what most charges of a time came to, and the newest one', () => {
  for (const [amounts, steps] of [
    [[10, 10, 10, 12, 12], '10 from 1, 12 from 4'],
    [[10, 10, 10, 10, 12], '10 from 1, 12 from 5'],
    [[2340, 2265, 2265], '2340 from 1, 2265 from 2'],
    // An odd month, something bought beside it, and a discount that ended.
    [[10, 10, 10, 5, 12], '10 from 1, 12 from 5'],
    [[2340, 2340, 2265, 2265, 286, 2265], '2340 from 1, 2265 from 3'],
    [[10, 10, 10, 5, 5, 10], '10 from 1, 5 from 4, 10 from 6'],
    [[10, 10, 12, 10], '10 from 1'],
    // What joining cost is no price.
    [[75, 25, 25, 25], '25 from 2'],
    // A few cents are the exchange rate.
    [[100, 100, 100.2, 100.2], '100.2 from 1'],
    // Each time another amount: a power bill, and what is topped up as needed.
    [[61, 48, 70.2, 55, 49.5], null],
    [[30, 40, 30, 35, 30, 35], null],
    [[30, 30, 30, 20, 40, 20, 30, 20, 40, 30, 20, 20], null],
    [[100, 100, 150, 150, 100, 100, 150, 150, 100], null],
    [[], null],
  ] as const) {
    const charges = amounts.map((amount, at) => ({ date: String(at + 1), amount: -amount }))
    const told = priceSteps(charges)?.map(({ price, since }) => `${price} from ${since}`)
    deepEqual(told?.join(', ') ?? null, steps, amounts.join())
  }
  const renewals = [99, 109, 119].map((amount, at) => ({ date: `202${at + 4}-07-10`, amount: -amount }))
  deepEqual(
    priceSteps(renewals, true)?.map(({ price }) => price),
    [99, 109, 119],
  )
})
