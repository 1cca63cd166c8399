import type { PlanContext } from '../../payloads/plan-context.ts'
import { readAccountNamed } from './account-names.ts'
import { categoryBesideMerchant, isCategoryWord, readCategoryNamed } from './category-names.ts'
import { contentWords } from './content-words.ts'
import { wholeNames } from './ledger-names.ts'
import { isPlainWord, nameWords } from './name-forms.ts'
import { accountsOfKind } from './several-accounts.ts'

/** A text in small letters; `typed` is the same with its capitals. */
export type Question = { text: string; typed: string; context: PlanContext }

/** The whole merchant names of a question, the longest first. A single plain word is one only where a shop must stand. */
export function namedMerchants({ text, typed, context }: Question): ReturnType<typeof wholeNames> {
  return wholeNames(text, context).filter(({ words: [first, ...others] }) => {
    // "The rest" is one plain word, too.
    const name = first.word === 'the' && others.length === 1 ? others[0] : first
    if (name === first && others.length > 0) return true
    const { word, at, end } = name
    const isThing = isCategoryWord(word, context)
    // "Target's total" is about the shop.
    if ((!isThing && !isPlainWord(word)) || name.owner !== undefined) return word.length > 1
    const [before, after] = [text.slice(0, at), text.slice(end)]
    if (isThing && thingBefore.test(before)) return false
    if (onlyThingBefore.test(before) && /^(?:\s+too)?\W*$/u.test(after) && !ordinals.has(word)) return true
    return (
      shopBefore.test(before) ||
      (shopAfter.test(after) && !ordinals.has(word)) ||
      hasCapitalInside(word, typed)
    )
  })
}

const thingBefore = /(?<![\p{L}\p{N}])(?:on|for|my|our|the|much)\s+$/u
const shopBefore =
  /(?<![\p{L}\p{N}])(?:at|with|sp(?:ent|end|ending) on|(?:bought|buy) from|(?:went|go|been) to)\s+$/u
/** In a short follow-up there is nothing else that the word could be: "without target". */
const onlyThingBefore =
  /^\W*(?:(?:and|or|but|only|just|what|how|about|without|except|minus|plus)\s+)*(?:and|or|about|without|except|minus|plus)\s+$/u
const shopAfter = /^\s+(?:purchase|transaction|order|trip|run|visit|receipt)s?(?![\p{L}\p{N}])/u
const ordinals = new Set(['next', 'last', 'first', 'latest', 'best', 'biggest'])

/** "Next", typed with its capital in a sentence that is not all in capitals. */
function hasCapitalInside(word: string, typed: string): boolean {
  const [, ...others] = nameWords(typed).map(({ at, end }) => typed.slice(at, end))
  return (
    others.some((other) => other.toLowerCase() === word && /^\p{Lu}/u.test(other)) &&
    others.some((other) => /^\p{Ll}/u.test(other))
  )
}

/** Whether a text names an account, a category or a merchant of the ledger. */
export function namesLedgerThing(text: string, context: PlanContext): boolean {
  const readers = [readAccountNamed, readCategoryNamed, categoryBesideMerchant]
  return (
    readers.some((read) => read(text, context) !== null) ||
    accountsOfKind(text.toLowerCase(), context) !== null ||
    namedMerchants({ text, typed: text, context }).length > 0
  )
}

/** Whether a text says more than the account that it names. */
export function hasWordsBeyondAccount(text: string, context: PlanContext): boolean {
  const account = readAccountNamed(text, context)?.toLowerCase().split(/\s+/) ?? []
  return contentWords(text).some((word) => !account.includes(word.toLowerCase()))
}
