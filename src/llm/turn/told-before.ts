import { type Worksheet, withAllRows } from '../../budget/query/worksheet.ts'
import { words } from '../reader/wording.ts'
import { isPartOfList } from '../worksheet/apply-order.ts'
import type { Told } from '../worksheet/told.ts'
import type { Turn } from './turn.ts'
import type { TurnState } from './turn-records.ts'

/** What a follow-up goes on from; null where the last answer had no figure. */
export function toldBefore({ last, history, question }: Turn): Told | null {
  if (!last?.query) return null
  const worksheets = history.flatMap(({ state }) => (state?.query ? [state.query] : []))
  const query = (pointing.test(question) && chargePicked(last)) || last.query
  return { query, entities: last.entities, earlier: worksheets.toReversed().slice(1) }
}

const pointing = words('it|that|this')

/** "When did it start?" behind the dearest subscription is about that one, and not about all of them. */
function chargePicked({ query, entities }: TurnState): Worksheet | null {
  const [name, ...others] = entities?.merchants ?? []
  if (query?.metric !== 'recurring' || query.scope.kind !== 'all' || !isPartOfList(query)) return null
  return name === undefined || others.length > 0
    ? null
    : { ...withAllRows(query), scope: { kind: 'merchant', name, members: [name] } }
}
