import { foldWord } from '../../categories/word-folding.ts'
import type { PlanContext } from '../../payloads/plan-context.ts'
import { isCategoryWord, isFalseFriend } from './category-names.ts'
import { englishOfWords, ownLanguage } from './country-words.ts'
import type { SpellingFixes } from './fix-spelling.ts'
import { isWordOfName, merchantNames } from './ledger-names.ts'
import { isPlainWord, plainKey } from './name-forms.ts'
import { byRegion } from './wording.ts'

/** A message in English where everyday things have the names of the country: "Strom", "家賃", "yachin". */
export function withEnglishThings(text: string, context: PlanContext): SpellingFixes {
  const fixes: SpellingFixes['fixes'] = []
  const english = text.replace(ownThings().size > 0 ? anyWord : /(?!)/, (typed, at: number) => {
    const thing = ownThings().get(foldWord(typed))
    const word = plainKey(typed)
    // Nobody gives "handy" a capital who means what is at hand.
    const isNoun = ownLanguage() === 'de' && at > 0 && /^\p{Lu}/u.test(typed)
    const isEnglish = isPlainWord(word) || (isFalseFriend(word) && !isNoun) || isCategoryWord(word, context)
    // "Tagesgeld" is the Tagesgeldkonto.
    const isAccount = word.length > 4 && context.accounts.some((name) => plainKey(name).startsWith(word))
    if (thing === undefined || isEnglish || isAccount || isWordOfName(word, context)) return typed
    const to = shopOfKind(word, thing, context) ?? thing
    fixes.push({ from: typed, to })
    return to
  })
  return { text: english, fixes }
}

/** "Bäcker" is the one Bäckerei of the ledger. */
function shopOfKind(word: string, thing: string, context: PlanContext): string | undefined {
  if (word.length < 5) return undefined
  const shops = [...merchantNames(context).byWord]
    .filter(([other]) => other.startsWith(word) && ownThings().get(foldWord(other)) === thing)
    .flatMap(([, merchants]) => merchants.map(({ display }) => display))
  const [shop, ...others] = new Set(shops)
  return others.length === 0 ? shop : undefined
}

const ownThings = byRegion(() => englishOfWords(ownLanguage()))
const anyWord = /(?<![\p{L}\p{M}\p{N}'’ー-])[\p{L}\p{M}ー]+(?:-[\p{L}\p{M}]+)*(?![\p{L}\p{M}\p{N}'’ー-])/gu
