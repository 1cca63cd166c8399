import { taxonomyParentOf } from '../../budget/names/taxonomy.ts'
import type { RunQuery } from '../../budget/query/query-records.ts'
import { isNamedMerchant, type Worksheet } from '../../budget/query/worksheet.ts'
import { asOneFigure } from './whole-list.ts'

/** The newest earlier answer of which the last one told a part. */
export function wholeOf(
  query: Worksheet,
  earlier: readonly Worksheet[],
  runQuery: RunQuery,
): Worksheet | null {
  // A shop within restaurants is a part of all restaurants.
  const { scope, category, among, ...rest } = query
  if (scope.kind === 'merchant' && category)
    return asOneFigure({
      ...rest,
      ...(among && among.kind !== 'merchant' && { among }),
      scope: { kind: 'category', name: category },
    })
  const name = toldName(query)
  if (name === undefined) return null
  const isWider = (other: Worksheet) => {
    if (other.scope.kind !== 'category') return other.scope.kind !== 'merchant'
    if (scope.kind === 'category') return taxonomyParentOf(name) === other.scope.name
    const inside = runQuery({ ...asOneFigure(query), category: other.scope.name })
    return inside.error !== undefined || !inside.result.empty
  }
  const found = earlier.find((other) => isAlike(other, query) && toldName(other) !== name && isWider(other))
  // "DoorDash, I mean" takes the place of the group that "delivery" was read as: the whole is its category.
  return found?.scope.kind === 'category' && found.among?.kind === 'merchant'
    ? asOneFigure({ ...found, among: undefined })
    : (found ?? null)
}

/** Whether two answers are about the same rows, be it by their money or their number. */
export function isAlike(one: Worksheet, other: Worksheet): boolean {
  const [own, others] = [one, other].map(({ metric }) => (metric === 'count' ? 'spend' : metric))
  return own === others
}

/** What an answer is about by name, if it is about one thing. */
export function toldName({ scope, category, account }: Worksheet): string | undefined {
  const isNamed = isNamedMerchant(scope) || scope.kind === 'category' || scope.kind === 'account'
  return isNamed ? scope.name : (category ?? account)
}
