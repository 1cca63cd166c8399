import { taxonomyParentOf } from '../../budget/names/taxonomy.ts'
import { isNamedMerchant, type Worksheet } from '../../budget/query/worksheet.ts'

/** The newest earlier answer of which the last one told a part. */
export function wholeOf(query: Worksheet, earlier: readonly Worksheet[]): Worksheet | null {
  const name = toldName(query)
  if (name === undefined) return null
  const isWider = ({ scope }: Worksheet) =>
    scope.kind === 'category' && query.scope.kind === 'category'
      ? taxonomyParentOf(name) === scope.name
      : scope.kind !== 'merchant'
  return earlier.find((other) => isAlike(other, query) && toldName(other) !== name && isWider(other)) ?? null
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
