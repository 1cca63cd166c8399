import { foldWord } from '../../categories/word-folding.ts'
import type { PlanContext } from '../../payloads/plan-context.ts'
import { isCategoryWord, isFalseFriend } from './category-names.ts'
import { chainsOfThing, englishOfWords, ownLanguage } from './country-words.ts'
import type { SpellingFixes } from './fix-spelling.ts'
import { isWordOfName, merchantNames } from './ledger-names.ts'
import { isPlainWord, plainKey } from './name-forms.ts'
import { byRegion, words } from './wording.ts'

/** A message in English where everyday things have the names of the country: "Strom", "家賃", "yachin". */
export function withEnglishThings(text: string, context: PlanContext): SpellingFixes {
  const { text: withShops, fixes } = withShopsOfThings(text, context)
  const english = withShops.replace(anyThing(), (typed, at: number) => {
    const thing = ownThings().get(foldWord(typed))
    const word = plainKey(typed)
    // Nobody gives "handy" a capital who means what is at hand.
    const isNoun = ownLanguage() === 'de' && at > 0 && /^\p{Lu}/u.test(typed)
    const shops = thing && shopsOfKind(word, thing, context)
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
  return { text: withoutOtherShops(english, context), fixes }
}

/** A message with the shops in place of what no category holds alone: "the car insurance" is Geico. */
export function withShopsOfThings(text: string, context: PlanContext): SpellingFixes {
  const fixes: SpellingFixes['fixes'] = []
  const found = ofSomeShops.reduce((text, { said, thing, category }) => {
    const isCategory = context.categories.some((name) => category.test(name))
    const shops = isCategory ? '' : chainsNamed(thing, context)
    return shops === ''
      ? text
      : text.replace(said, (typed) => {
          fixes.push({ from: /^(?:food|meals|in)$/i.test(typed) ? 'ordered food' : typed, to: shops })
          return shops
        })
  }, text)
  return { text: found, fixes }
}

/** "Food delivery", or food that was ordered: no category holds it alone, and the shops that bring it tell it in any country. */
const deliveredFood =
  /(?<=^|\b(?:on|for|the|without|get|got|order|ordered|ordering|our|my|all|any|and|or|was|is|about)\s)(?:food |meal )?deliver(?:y|ies)(?: food| services?| apps?)?(?=[\s?.!,]*$|,| (?:in|this|last|so far|since|and|or|by|per|an?|each|every)\b)|\b(?:food|meals) (?:that )?(?:i|we) order(?:ed)?(?: home| in)?\b|(?<=\border(?:ed|ing)? )(?:food|meals|in)(?=[\s?.!,]*$|,| (?:in|this|last|so far|since)\b)/gi

/** Their names hold a price, which no category does. */
const oneCoinShop =
  /\b(?:dollar|pound|(?:one|1)[- ]euro|(?:hundred|100)[- ]yen|hyaku(?:en|kin))(?: (?:stores?|shops?|places?))\b/gi

const carInsurance = /\b(?:(?:car|auto) insurance|insurance (?:of|for|on) (?:the |my |our )?car)\b/gi

/** What no category holds alone, though shops do. */
const ofSomeShops = [
  { said: deliveredFood, thing: 'delivery', category: /deliver/i },
  { said: oneCoinShop, thing: 'dollar store', category: /(?!)/ },
  { said: carInsurance, thing: 'car insurance', category: /(?:car|auto) insurance/i },
]

/** The shops of the ledger that belong to the chains which go by one word. */
function chainsNamed(thing: string, context: PlanContext): string {
  const chains = chainsOfThing.get(thing) ?? []
  const isChain = (name: string) => chains.some((chain) => name.toLowerCase().startsWith(chain))
  return [
    ...new Set(
      merchantNames(context)
        .all.map(({ display }) => display)
        .filter(isChain),
    ),
  ].join(' and ')
}

/** "Which supermarket do we go to most?" is about no bakery, though that sells groceries too. */
function withoutOtherShops(text: string, context: PlanContext): string {
  if (!supermarket.test(text) || setsAgainst.test(text)) return text
  const bakers = [...merchantNames(context).byWord].flatMap(([word, merchants]) =>
    besideSupermarkets.has(ownThings().get(foldWord(word)) ?? '')
      ? merchants.map(({ display }) => display)
      : [],
  )
  const konbini = chainsNamed('konbini', context)
  const others = [...new Set(bakers), ...(konbini ? [konbini] : [])].join(' and ')
  return others === '' ? text : text.replace(/[\s?.!]*$/, (marks) => ` excluding ${others}${marks}`)
}

const supermarket = words('supermarkets?')
const setsAgainst = words('than|vs\\.?|versus|or|(?<=\\S\\s)and|without|except|excluding|besides|apart from')
const besideSupermarkets: ReadonlySet<string> = new Set(['bakery', 'butcher'])

/** "Bäcker" is the one Bäckerei of the ledger, and "konbini" all its chains. */
function shopsOfKind(word: string, thing: string, context: PlanContext): string | undefined {
  if (chainsOfThing.has(thing)) return chainsNamed(thing, context) || undefined
  if (word.length < 5) return undefined
  const shops = [...merchantNames(context).byWord]
    .filter(
      ([other]) => (word === thing || other.startsWith(word)) && ownThings().get(foldWord(other)) === thing,
    )
    .flatMap(([, merchants]) => merchants.map(({ display }) => display))
  const [shop, ...others] = new Set(shops)
  return others.length === 0 ? shop : undefined
}

const ownThings = byRegion(() => englishOfWords(ownLanguage()))
const anyThing = byRegion(() => {
  if (ownThings().size === 0) return /(?!)/g
  // Their keys have no plural "s".
  const ofSeveralWords = [...ownThings().keys()].flatMap((thing) => (thing.includes(' ') ? `${thing}s?` : []))
  const word = '[\\p{L}\\p{M}ー]+(?:-[\\p{L}\\p{M}]+)*'
  const inWord = "[\\p{L}\\p{M}\\p{N}'’ー-]"
  return new RegExp(`(?<!${inWord})(?:${[...ofSeveralWords, word].join('|')})(?!${inWord})`, 'giu')
})
