/** From dot to dot, in the units of a chart. */
export const dotPitch = 9
export const dotRadius = 3.4

/** The line of a ring stands outside this by half its width: so it is as wide as a dot. */
const ringRadius = 2.6

export type Dot = { x: number; y: number }

/** All dots of one colour as one path, whose stroke has round ends: a dot is a line of no length. */
export function dotPath(dots: readonly Dot[]): string {
  return dots.map(({ x, y }) => `M${short(x)} ${short(y)}h0`).join('')
}

/** The same dots as rings. */
export function ringPath(dots: readonly Dot[], radius = ringRadius): string {
  const turn = `a${radius} ${radius} 0 1 1 0 .01`
  return dots.map(({ x, y }) => `M${short(x - radius)} ${short(y)}${turn}`).join('')
}

/** A coordinate as it is written into a path: a chart of many dots is read sooner without endless digits. */
export function short(coordinate: number): number {
  return Math.round(coordinate * 10) / 10
}
