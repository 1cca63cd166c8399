import type { Told } from '../worksheet/told.ts'
import type { Turn } from './turn.ts'

/** What a follow-up goes on from; null where the last answer had no figure. */
export function toldBefore({ last, history }: Turn): Told | null {
  if (!last?.query) return null
  const worksheets = history.flatMap(({ state }) => (state?.query ? [state.query] : []))
  return { query: last.query, entities: last.entities, earlier: worksheets.toReversed().slice(1) }
}
