import { checkReading, refuseMismatch } from '../worksheet/reading-check.ts'
import { noFigure } from '../worksheet/run-worksheet.ts'
import type { Turn } from './turn.ts'
import type { Answer } from './turn-records.ts'

/** Withholds a true figure that answers another question than was asked, and says why. */
export function checkIntent(turn: Turn, answer: Answer): Answer {
  const [result, ...also] = answer.results ?? []
  if (answer.path !== 'query' || !result || wasOffered(turn, answer)) return answer
  const ran = result.query
  const others = also.map(({ query }) => query)
  const isTold = answer.lead?.startsWith('Orvel has no category called ')
  const mismatches = checkReading(answer.readAs ?? turn.said, ran, turn.plan, others).filter(
    ({ field }) => field !== 'words' || !isTold,
  )
  if (mismatches.length === 0) return answer
  if (process.env.PIPELINE_DEBUG) console.error('[pipeline:intent]', turn.said, mismatches)
  const text = refuseMismatch(mismatches[0])
  // An older worksheet is not what the next "and in May?" goes on from.
  return { path: 'clarify', kind: 'intent', text, state: noFigure }
}

/** Who picks an option has read what it counts. */
function wasOffered({ last }: Turn, { state }: Answer): boolean {
  return last?.pending?.options?.some(({ query }) => query && query === state?.query) ?? false
}
