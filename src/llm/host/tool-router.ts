import { embedText } from './embedding.ts'
import { nearestPhrases, phraseBank } from './phrase-bank.ts'

const routerNeighbours = 5
const routerKeepRatio = 0.75
const routerMaxTools = 3

/**
 * Names the few tools that a question needs, by the phrases nearest in meaning; none where it needs none, and null without a
 * vector for it.
 */
export async function routeTools(question: string): Promise<string[] | null> {
  const bank = phraseBank('router')
  const vector = bank && (await embedText(question))
  if (!vector) return null
  const sums = new Map<string, number>()
  for (const { label, score } of nearestPhrases(bank, vector, routerNeighbours)) {
    sums.set(label, (sums.get(label) ?? 0) + score)
  }
  return pickRoutedTools(sums)
}

/** The tools for the summed nearness of each label, where "none" stands for a question that needs none. */
export function pickRoutedTools(sums: ReadonlyMap<string, number>): string[] {
  const [top, next] = byWeight(sums)
  if (!top) return []
  if (top[0] === 'none' && (!next || top[1] >= next[1] / routerKeepRatio)) return []
  const named = byWeight(sums).filter(([label]) => label !== 'none')
  const tools = named
    .filter(([, sum], place) => place === 0 || sum >= top[1] * routerKeepRatio)
    .slice(0, routerMaxTools)
    .map(([label]) => label)
  // Whatever a tool gives, there may be something to work out from it.
  return tools.includes('calculate') || tools.length === routerMaxTools ? tools : [...tools, 'calculate']
}

function byWeight(sums: ReadonlyMap<string, number>): [string, number][] {
  return [...sums].sort(([, one], [, other]) => other - one)
}
