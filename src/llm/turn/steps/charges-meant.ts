import type { PricedCharge } from '../../../budget/figures/charge-prices.ts'
import { categoryKind, taxonomyParentOf } from '../../../budget/names/taxonomy.ts'
import { findCategories } from '../../reader/category-names.ts'
import { merchantNames } from '../../reader/ledger-names.ts'
import { isPlainWord, nameLetters, nameWords } from '../../reader/name-forms.ts'
import { namedMerchants } from '../../reader/named-things.ts'
import { blank, spanOf } from '../../reader/text-spans.ts'
import { words } from '../../reader/wording.ts'
import type { Turn } from '../turn.ts'

/** Merchants, and the repeating charges that they take. */
export type NamedCharges = { shops: readonly string[]; charges: readonly PricedCharge[] }

/** The merchants and categories that a text names, and what it says beside them. */
export function namedIn(text: string, turn: Turn): (NamedCharges & { rest: string }) | null {
  const { plan, context } = turn
  const merchants = namedMerchants(text, plan)
  if (merchants.length > 0) {
    const shops = new Set(merchants.flatMap(({ merchants }) => merchants.map(({ display }) => display)))
    const charges = context.pricedCharges().filter(({ merchant }) => shops.has(merchant))
    const places = merchants.map(({ words }) => ({ at: words[0].at, end: words.at(-1)!.end }))
    return { shops: [...shops], charges, rest: withoutPlaces(text, places) }
  }
  const categories = findCategories(text, plan)
  if (categories.length === 0) return begunNames(text, turn)
  const filed = categories.map(({ category }) => chargesIn(category, turn))
  // "Is rent higher than groceries?" is about two sums.
  const charges = filed.every((each) => each.length > 0) ? [...new Set(filed.flat())] : []
  return { shops: charges.map(({ merchant }) => merchant), charges, rest: withoutPlaces(text, categories) }
}

/** "When is Octopus due?": of what repeats, the first words of Octopus Energy are enough. */
function begunNames(text: string, { plan, context }: Turn): (NamedCharges & { rest: string }) | null {
  const { byStart } = merchantNames(plan)
  const said = nameWords(text)
  const runs = said.flatMap((_, at) => [said.slice(at, at + 2), said.slice(at, at + 1)])
  const found = runs.flatMap((run) => {
    const words = run.map(({ word }) => word)
    if (words.join('').length < 2 || words.every(isPlainWord)) return []
    const shops = (byStart.get(nameLetters(words)) ?? []).map(({ display }) => display)
    const charges = context.pricedCharges().filter(({ merchant }) => shops.includes(merchant))
    return charges.length > 0 ? { ...spanOf(run), charges } : []
  })
  if (found.length === 0) return null
  const charges = [...new Set(found.flatMap((each) => each.charges))]
  return { shops: charges.map(({ merchant }) => merchant), charges, rest: withoutPlaces(text, found) }
}

function chargesIn(name: string, { context }: Turn): PricedCharge[] {
  return context.pricedCharges().filter(({ category }) => {
    return category !== null && [category, taxonomyParentOf(category)].includes(name)
  })
}

/** A text of the same length with blanks in these places. */
export function withoutPlaces(text: string, places: readonly { at: number; end: number }[]): string {
  return places.reduce((rest, { at, end }) => blank(rest, { at, end }), text)
}

const pointing = words(
  'it|its|they|their|them|those|these|that(?! (day|week|month|time)\\b)|any of (them|those|these)',
)

/** What the one charge that was told has: "did the price go up?" */
const ofTold = words(
  'the (price|cost|fee|rate|premium|due date)',
  'the next (one|payment|charge|bill|invoice|renewal|due date)',
)

/** "Which one got more expensive?" */
const oneOfTold = words('which|any(?! (bills?|subscriptions?|charges?)\\b)')

/** The repeating charges of the last answer. "Any of them" means the list behind the one that was picked from it. */
export function chargesTold(turn: Turn, text: string): readonly PricedCharge[] | null {
  const { last, context } = turn
  if (![pointing, ofTold, oneOfTold].some((wording) => wording.test(text))) return null
  const all = context.pricedCharges()
  const isOneOfTold = !pointing.test(text) && oneOfTold.test(text)
  if (last?.query?.metric === 'recurring' && last.query.ranked && (isOneOfTold || several.test(text)))
    return all
  const { scope, metric } = last?.query ?? {}
  const category = scope?.kind === 'category' ? scope.name : last?.query?.category
  const shops = scope?.kind === 'merchant' ? (scope.members ?? [scope.name]) : undefined
  const names = last?.told?.names ?? (metric === 'recurring' ? last?.entities?.merchants : shops)
  const charges =
    category !== undefined && !names
      ? chargesIn(category, turn)
      : all.filter(({ merchant }) => names?.includes(merchant))
  const isMeant = isOneOfTold
    ? charges.length > 1
    : pointing.test(text)
      ? charges.length > 0
      : charges.length === 1
  return isMeant ? charges : null
}

const several = words('they|them|those|these')

/** Whether a charge pays off a loan, and buys nothing. */
export function paysLoan({ category }: PricedCharge): boolean {
  return (
    category !== null && categoryKind({ name: category, parentName: taxonomyParentOf(category) }) === 'debt'
  )
}
