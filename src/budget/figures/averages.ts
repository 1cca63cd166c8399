import { sum } from './spending.ts'

/** The mean of the values; 0 of none. */
export function mean(values: readonly number[]): number {
  return values.length > 0 ? sum(values) / values.length : 0
}

/** The middle one of the values; 0 of none. */
export function median(values: readonly number[]): number {
  if (values.length === 0) return 0
  const sorted = values.toSorted((one, other) => one - other)
  const middle = Math.floor(sorted.length / 2)
  return sorted.length % 2 === 1 ? sorted[middle] : (sorted[middle - 1] + sorted[middle]) / 2
}

/** How far the values lie apart: the standard deviation as a part of the mean. */
export function spread(values: readonly number[]): number {
  const middle = mean(values)
  return middle === 0 ? 0 : Math.sqrt(mean(values.map((value) => (value - middle) ** 2))) / middle
}
