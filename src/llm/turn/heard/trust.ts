import fs from 'node:fs'
import path from 'node:path'
import type { Signs } from './signs.ts'

let weights: ReadonlyMap<string, readonly number[]> | undefined

/** What was learned of each sign, a line each. `training/trust.py` writes them. */
function readWeights(): ReadonlyMap<string, readonly number[]> {
  const file = path.join(import.meta.dirname, '../../../../data/reader/trust.tsv')
  const lines = fs.readFileSync(file, 'utf8').trimEnd().split('\n')
  return new Map(
    lines.map((line) => {
      const [name, numbers] = line.split('\t')
      return [name, numbers.split(' ').map(Number)]
    }),
  )
}

/** How likely an answer with these signs is what was asked for, from 0 to 1. */
export function trustIn(signs: Signs): number {
  weights ??= readWeights()
  const [sums, parts, [bias]] = ['(start)', '(end)', '(bias)'].map((name) => [...weights!.get(name)!])
  for (const [name, holds] of signs) {
    const own = weights.get(name)
    if (own) for (const place of sums.keys()) sums[place] += own[place] * holds
  }
  const sum = sums.reduce((total, each, place) => total + Math.max(each, 0) * parts[place], bias)
  return 1 / (1 + Math.exp(-sum))
}
