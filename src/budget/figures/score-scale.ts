/** The (x, value) pairs of a curve, in rising x. */
type Curve = readonly (readonly [x: number, value: number])[]

/** What each measure is worth in points. */
export const scoreCurves = {
  /** By the share of expected charges that arrived. */
  bills: [
    [0, 10],
    [0.5, 40],
    [0.8, 70],
    [0.9, 85],
    [1, 100],
  ],
  /** By the part of the card limits that is in use. Some use scores higher than none. */
  utilisation: [
    [0, 92],
    [0.05, 100],
    [0.1, 95],
    [0.3, 75],
    [0.5, 50],
    [0.75, 25],
    [1, 10],
  ],
  /** By the part of the income that goes to loans. */
  debtToIncome: [
    [0, 100],
    [0.1, 92],
    [0.2, 80],
    [0.28, 65],
    [0.36, 50],
    [0.43, 35],
    [0.6, 15],
    [1, 5],
  ],
  /** By the months of outflow held in cash. */
  buffer: [
    [0, 5],
    [0.5, 30],
    [1, 45],
    [2, 65],
    [3, 80],
    [6, 100],
  ],
  /** By the part of the income that is kept. */
  savings: [
    [-0.25, 0],
    [0, 40],
    [0.05, 55],
    [0.1, 70],
    [0.2, 90],
    [0.3, 100],
  ],
} satisfies Record<string, Curve>

/** The value of a curve at `x`: straight lines between its points, level before the first and after the last. */
export function piecewiseLinear(points: Curve, x: number): number {
  const next = points.findIndex(([at]) => x <= at)
  if (next === -1) return points[points.length - 1][1]
  if (next === 0) return points[0][1]
  const [fromX, from] = points[next - 1]
  const [toX, to] = points[next]
  return from + ((to - from) * (x - fromX)) / (toX - fromX)
}

export type PillarBand = 'na' | 'strong' | 'good' | 'fair' | 'weak'

/** The band of one measure; "na" for one that is left out. */
export function pillarBand(score: number | null): PillarBand {
  if (score === null) return 'na'
  return score >= 85 ? 'strong' : score >= 70 ? 'good' : score >= 50 ? 'fair' : 'weak'
}

export type ScoreBand = 'Exceptional' | 'Strong' | 'Stable' | 'Building' | 'At Risk'

/** The band of the whole score. The window has words for it in each language. */
export function scoreBand(score: number): ScoreBand {
  if (score >= 90) return 'Exceptional'
  return score >= 75 ? 'Strong' : score >= 60 ? 'Stable' : score >= 45 ? 'Building' : 'At Risk'
}

/** A fraction in whole percent. */
export function percentText(fraction: number): string {
  return `${Math.round(fraction * 100)}%`
}
