/** The smallest of 1, 2, 5 and 10 times a power of ten that is at least the amount. For 0 and less it is 1. */
export function niceUnit(amount: number): number {
  if (!(amount > 0)) return 1
  const exponent = Math.floor(Math.log10(amount))
  // Written out, since a product like 5 * 0.001 can miss the number that the person would type.
  return [1, 2, 5, 10].map((step) => Number(`${step}e${exponent}`)).find((unit) => unit >= amount) ?? amount
}

/** The amounts at which an axis up to `largest` has its lines: 0, and about four round steps. */
export function chartTicks(largest: number): number[] {
  const step = niceUnit(Math.max(1, largest) / 4)
  const count = Math.floor(largest / step + 0.001)
  return Array.from({ length: Math.max(0, count) + 1 }, (_, index) => index * step)
}
