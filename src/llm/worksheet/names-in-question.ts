import type { PlanContext } from '../../payloads/plan-context.ts'
import { isMeantAsRows } from '../reader/account-names.ts'
import { findCategories } from '../reader/category-names.ts'
import { findName, plainKey } from '../reader/name-forms.ts'
import { namedMerchants } from '../reader/named-things.ts'
import type { Span } from '../reader/text-spans.ts'

/** A name of the ledger in a text. */
export type NameInQuestion = Span & {
  kind: 'merchant' | 'account' | 'category'
  /** As answers tell it. */
  name: string
  /** The forms in which it is compared. */
  keys: readonly string[]
}

/** The names of the ledger that a text in small letters holds, none within another; `typed` has its capitals. */
export function namesInQuestion(text: string, typed: string, plan: PlanContext): NameInQuestion[] {
  const found = [...merchantsIn(text, plan), ...accountsIn(text, plan), ...categoriesIn(text, typed, plan)]
  const isInside = (inner: Span) =>
    found.some(({ at, end }) => at <= inner.at && inner.end <= end && end - at > inner.end - inner.at)
  return found.filter((name) => !isInside(name))
}

function merchantsIn(text: string, plan: PlanContext): NameInQuestion[] {
  return namedMerchants(text, plan).map(({ merchants, words }) => ({
    kind: 'merchant',
    at: words[0].at,
    end: words.at(-1)!.end,
    name: merchants[0].display,
    keys: merchants.flatMap(({ keys }) => keys),
  }))
}

function accountsIn(text: string, { accounts }: PlanContext): NameInQuestion[] {
  return accounts
    .filter((name) => !isMeantAsRows(plainKey(text), plainKey(name)))
    .flatMap((name) =>
      findName(text, name).map((span) => ({
        kind: 'account' as const,
        ...span,
        name,
        keys: [plainKey(name)],
      })),
    )
}

/** Only by their own names: "coffee" is also what one has at a shop. */
function categoriesIn(text: string, typed: string, plan: PlanContext): NameInQuestion[] {
  return findCategories(text, plan, typed).flatMap(({ category: name, isOwnName, at, end }) =>
    isOwnName ? [{ kind: 'category', at, end, name, keys: [plainKey(name)] }] : [],
  )
}
