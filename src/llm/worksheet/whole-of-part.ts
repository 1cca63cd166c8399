import { taxonomyParentOf } from '../../budget/names/taxonomy.ts'
import type { RunQuery } from '../../budget/query/query-records.ts'
import { isNamedMerchant, type Worksheet, withoutComparison } from '../../budget/query/worksheet.ts'
import type { ThingWithPeriod } from './thing-lists.ts'

/** The newest earlier answer of which the last one told a part. */
export function wholeOf(
  query: Worksheet,
  earlier: readonly Worksheet[],
  runQuery: RunQuery,
): Worksheet | null {
  // A shop within restaurants is a part of all restaurants.
  const { scope, category, ...rest } = query
  if (scope.kind === 'merchant' && category)
    return asTotal({ ...rest, scope: { kind: 'category', name: category } })
  const name = thingOf(query)?.thing
  if (name === undefined) return null
  const isWider = (other: Worksheet) => {
    if (other.scope.kind !== 'category') return other.scope.kind !== 'merchant'
    if (scope.kind === 'category') return taxonomyParentOf(name) === other.scope.name
    const inside = runQuery({ ...asTotal(query), category: other.scope.name })
    return inside.error !== undefined || !inside.result.empty
  }
  return (
    earlier.find((other) => isAlike(other, query) && thingOf(other)?.thing !== name && isWider(other)) ?? null
  )
}

/** Whether two answers are about the same rows, be it by their money or their number. */
export function isAlike(one: Worksheet, other: Worksheet): boolean {
  const [own, others] = [one, other].map(({ metric }) => (metric === 'count' ? 'spend' : metric))
  return own === others
}

/** What an answer is about by name, if it is about one thing. */
export function thingOf({ scope, category, account }: Worksheet): ThingWithPeriod | null {
  if (isNamedMerchant(scope) || scope.kind === 'category' || scope.kind === 'account')
    return { thing: scope.name }
  const name = category ?? account
  return name === undefined ? null : { thing: name }
}

/** The sum behind an answer, whatever it was told by. */
export function asTotal(worksheet: Worksheet): Worksheet {
  return { ...withoutComparison(worksheet), groupBy: 'none', aggregate: 'total', rank: undefined, limit: 8 }
}
