import type { PlanContext } from '../../payloads/plan-context.ts'
import { readAccountNamed } from './account-names.ts'
import { categoryBesideMerchant, isCategoryWord } from './category-names.ts'
import { wholeNames } from './ledger-names.ts'
import { isDateWordsOnly } from './month-words.ts'
import { isPlainWord } from './name-forms.ts'
import { wordSet } from './reader-words.ts'
import { accountsSpentFrom } from './several-accounts.ts'

/** The whole merchant names of a text in small letters, the longest first. A single plain word is one only where a shop must stand. */
export function namedMerchants(text: string, context: PlanContext): ReturnType<typeof wholeNames> {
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
    if (shopBefore.test(before)) return true
    return (
      !askingWords.has(word) &&
      (besideShop.test(before) || shopAfter.test(after) || (opening.test(before) && isTimeAlone(after)))
    )
  })
}

const thingBefore = /(?<![\p{L}\p{N}])(?:on|for|my|our|the|much)\s+$/u
const shopBefore =
  /(?<![\p{L}\p{N}])(?:at|with|sp(?:ent|end|ending) on|(?:bought|buy) from|(?:went|go|been) to)\s+$/u
/** "At Costco and Target" */
const besideShop = /(?<![\p{L}\p{N}])at\s+\S[^?!.]{0,40}\s(?:and|or|vs)\s+$/u
const shopAfter = /^\s+(?:purchase|transaction|order|trip|run|visit|receipt)s?(?![\p{L}\p{N}])/u
/** Where nothing else is said, the word can only be the shop: "target in May", "and without target?" */
const opening = /^\W*(?:(?:and|or|but|only|just|what|how|about|without|except|minus|plus)\s+)*$/u
/** These ask for something there, whatever shop is called so. */
const askingWords = wordSet(
  'next last first latest best biggest more less same total average all just only check',
)

function isTimeAlone(rest: string): boolean {
  const time = rest
    .replace(/^\s+(?:too\b|(?:in|for|during|since)\s)/u, '')
    .replace(/\W+$/u, '')
    .trim()
  return time === '' || isDateWordsOnly(time)
}

/** Whether a text names an account, a category or a merchant of the ledger. */
export function namesLedgerThing(text: string, context: PlanContext): boolean {
  const readers = [readAccountNamed, categoryBesideMerchant]
  return (
    readers.some((read) => read(text, context) !== null) ||
    accountsSpentFrom(text.toLowerCase(), context) !== null ||
    namedMerchants(text, context).length > 0
  )
}
