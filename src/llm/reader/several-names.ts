import { displayMerchant } from '../../budget/names/display-name.ts'
import type { Among } from '../../budget/query/worksheet.ts'
import type { PlanContext } from '../../payloads/plan-context.ts'
import { isKnownShop, phraseOf, startsNoName } from './at-names.ts'
import { findCategories, isCategoryWord } from './category-names.ts'
import { merchantNames } from './ledger-names.ts'
import { resolveMerchant } from './merchants.ts'
import { isPlainWord, type NameWord, nameWords, runLetters } from './name-forms.ts'
import { namedMerchants } from './named-things.ts'
import { titleCase } from './spellings.ts'
import { longestApart, type Span, spanOf } from './text-spans.ts'

/** `names` are several where one word names them all: Tesco Stores and Tesco Express. */
type Named = Span & { names: readonly string[] }

/**
 * The merchants or categories that a question lists, as in "at Costco and Walmart", each to be told by itself. Behind
 * "at" a shop that the ledger lacks is among them, so that the answer can say so.
 */
export function readSeveralNames(text: string, context: PlanContext, typed: string): Among | null {
  // "Netflix Spotify and Disney" lists three.
  const merchants = listed(text, merchantsOf(text, context), /^\s+$/)
  const named = withMissing(text, merchants, context)
  const names = namesOf(named)
  if (named.length > 1 && names.length > 1) return { kind: 'merchant', names }
  const categories = namesOf(listed(text, categoriesOf(text, context, typed)))
  return merchants.length === 0 && categories.length > 1 ? { kind: 'category', names: categories } : null
}

function namesOf(named: readonly Named[]): string[] {
  return [...new Set(named.flatMap(({ names }) => names))]
}

function merchantsOf(text: string, context: PlanContext): Named[] {
  const named = namedMerchants(text, context).map(({ merchants, words }) => ({
    names: merchants.map(({ display }) => display),
    ...spanOf(words),
  }))
  return longestApart(named)
}

function categoriesOf(text: string, context: PlanContext, typed: string): Named[] {
  return findCategories(text, context, typed).map(({ category, at, end }) => ({ names: [category], at, end }))
}

/** Names with nothing but a joining word between them, in the order of the text. */
function listed(text: string, named: readonly Named[], alsoJoining = joining): Named[] {
  const inOrder = named.toSorted((one, other) => one.at - other.at)
  const isJoined = (one: Named | undefined, other: Named | undefined) =>
    one !== undefined &&
    other !== undefined &&
    [joining, alsoJoining].some((joiner) => joiner.test(text.slice(one.end, other.at)))
  const joined = inOrder.filter(
    (name, index) => isJoined(inOrder[index - 1], name) || isJoined(name, inOrder[index + 1]),
  )
  return joined.length > 0 ? joined : inOrder.slice(0, 1)
}

// "Health insurance" is one thing.
const joining =
  /^(?:\s*[,+/]\s*(?:(?:and|or|vs\.?|versus|plus|&)\s+)?|\s+(?:and|or|vs\.?|versus|plus|&)\s+)(?:(?:at|on|from|for|my|the)\s+)*$/

function withMissing(text: string, named: readonly Named[], context: PlanContext): readonly Named[] {
  const [first, last] = [named[0], named.at(-1)]
  if (!first || !last) return named
  const before =
    /(?:^|(?<![\p{L}\p{N}])(at)\s+)((?:(?!\s(?:at|and|or)\s).)+?)\s*(?:,|\s(?:and|or|vs\.?|versus|plus|&))\s+(?:at\s+)?$/u.exec(
      text.slice(0, first.at),
    )
  const after = /^\s*(?:,|\s(?:and|or|vs\.?|versus|plus|&))\s+(?:at\s+)?(?=(\S.*))/u.exec(
    text.slice(last.end),
  )
  const isAtShop = /(?<![\p{L}\p{N}])(?:at|in|from)\s+(?:the\s+)?$/u.test(text.slice(0, first.at))
  return [
    ...missingName(before?.[2], context, before?.[1] !== undefined),
    ...named,
    ...missingName(after?.[1], context, isAtShop),
  ]
}

/** The name at the start of a text. Only where a shop must stand can it be any: "Costco and Bob's" may be about Bob. */
function missingName(text: string | undefined, context: PlanContext, isAtShop: boolean): Named[] {
  const phrase = phraseOf(text ?? '')
  const words = nameWords(phrase)
  const whole = words.length === 1 ? merchantNames(context).byLetters.get(runLetters(words)[0]) : undefined
  // Beside another shop "next" is one, too.
  if (whole) return [{ names: whole.map(({ display }) => display), at: 0, end: 0 }]
  const isPlain = ({ word }: NameWord) => isPlainWord(word) || isCategoryWord(word, context)
  if (words.length === 0 || words.every(isPlain) || startsNoName.test(phrase)) return []
  // Found by a part of its name, it is not missing.
  const found = resolveMerchant(phrase, `at ${phrase}`, context)
  if (!found && (words.some(isPlain) || !(isAtShop || isKnownShop(phrase)))) return []
  const names = found?.members.map((member) => displayMerchant(member) || member) ?? [titleCase(phrase)]
  return [{ names, at: 0, end: 0 }]
}
