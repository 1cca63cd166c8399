import { sampleCurrencyScale, wholeUnitCurrencies } from './sample-tables.ts'

/** A dollar amount of the sample as a plausible one in another currency, rounded as prices are there. */
export function sampleAmount(dollars: number, currency: string): number {
  const cents = Math.abs(dollars) * 100 * (sampleCurrencyScale.get(currency) ?? 1)
  const step = stepInCents(cents, currency)
  // What a multiplication adds far behind the point must not decide over a half.
  const rounded = (Math.round(Number((cents / step).toPrecision(12))) * step) / 100
  return dollars < 0 ? -rounded : rounded
}

function stepInCents(cents: number, currency: string): number {
  if (!wholeUnitCurrencies.has(currency)) return 1
  if (cents >= 100_000_00) return 100_00
  return cents >= 10_000_00 ? 10_00 : 1_00
}

/** An amount of the sample as a cell of its table. */
export function sampleAmountText(amount: number, currency: string): string {
  return amount.toFixed(wholeUnitCurrencies.has(currency) ? 0 : 2)
}
