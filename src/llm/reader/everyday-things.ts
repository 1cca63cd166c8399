import { foldWord } from '../../categories/word-folding.ts'
import type { PlanContext } from '../../payloads/plan-context.ts'
import { isCategoryWord, isFalseFriend } from './category-names.ts'
import { chainsOfThing, englishOfWords, ownLanguage } from './country-words.ts'
import type { SpellingFixes } from './fix-spelling.ts'
import { isWordOfName, merchantNames } from './ledger-names.ts'
import { isPlainWord, plainKey } from './name-forms.ts'
import { byRegion } from './wording.ts'

/** A message in English where everyday things have the names of the country: "Strom", "家賃", "yachin". */
export function withEnglishThings(text: string, context: PlanContext): SpellingFixes {
  const fixes: SpellingFixes['fixes'] = []
  const english = text.replace(anyThing(), (typed, at: number) => {
    const thing = ownThings().get(foldWord(typed))
    const word = plainKey(typed)
    // Nobody gives "handy" a capital who means what is at hand.
    const isNoun = ownLanguage() === 'de' && at > 0 && /^\p{Lu}/u.test(typed)
    const shops = thing ? shopsOfKind(word, thing, context) : brandOf(word, context)
    // "The bakery" is the Bäckerei, and not all that is eaten.
    if (shops && !isWordOfName(word, context)) {
      fixes.push({ from: typed, to: shops })
      return shops
    }
    const isEnglish = isPlainWord(word) || (isFalseFriend(word) && !isNoun) || isCategoryWord(word, context)
    if (isEnglish || isWordOfName(word, context)) return typed
    // "Tagesgeld" is the Tagesgeldkonto.
    const [account, ...others] = context.accounts.filter(
      (name) => word.length > 4 && plainKey(name).startsWith(word),
    )
    if (account !== undefined) return others.length === 0 ? account : typed
    if (thing === undefined) return typed
    fixes.push({ from: typed, to: thing })
    return thing
  })
  return { text: english, fixes }
}

/** "Bäcker" is the one Bäckerei of the ledger, and "konbini" all its chains. */
function shopsOfKind(word: string, thing: string, context: PlanContext): string | undefined {
  const { all, byWord } = merchantNames(context)
  const chains = chainsOfThing.get(thing)
  if (chains) {
    const names = all.map(({ display }) => display)
    const isChain = (name: string) => chains.some((chain) => name.toLowerCase().startsWith(chain))
    return [...new Set(names.filter(isChain))].join(' and ') || undefined
  }
  if (word.length < 5) return undefined
  const shops = [...byWord]
    .filter(
      ([other]) => (word === thing || other.startsWith(word)) && ownThings().get(foldWord(other)) === thing,
    )
    .flatMap(([, merchants]) => merchants.map(({ display }) => display))
  const [shop, ...others] = new Set(shops)
  return others.length === 0 ? shop : undefined
}

/** "Yodobashi" is the ヨドバシカメラ of the ledger. */
function brandOf(word: string, context: PlanContext): string | undefined {
  if (word.length < 7 || isPlainWord(word) || isCategoryWord(word, context)) return undefined
  const { spokenAs, brandSpokenAs } = merchantNames(context)
  const [brand, ...others] = spokenAs(word).length > 0 ? [] : brandSpokenAs(word)
  return others.length === 0 ? brand?.display : undefined
}

const ownThings = byRegion(() => englishOfWords(ownLanguage()))
const anyThing = byRegion(() => {
  if (ownThings().size === 0) return /(?!)/g
  const ofSeveralWords = [...ownThings().keys()].filter((thing) => thing.includes(' '))
  const word = '[\\p{L}\\p{M}ー]+(?:-[\\p{L}\\p{M}]+)*'
  const inWord = "[\\p{L}\\p{M}\\p{N}'’ー-]"
  return new RegExp(`(?<!${inWord})(?:${[...ofSeveralWords, word].join('|')})(?!${inWord})`, 'giu')
})
