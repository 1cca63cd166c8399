import { plainKana } from '../bridge/plain-letters.ts'
import { maxKeyInputChars } from '../budget/names/merchant-key.ts'
import { wordFile } from '../budget/names/word-files.ts'
import { belgium, france, netherlands } from './shops/benelux-france.ts'
import { britain, ireland } from './shops/british-isles.ts'
import { czechia, poland } from './shops/central-europe.ts'
import { earnings } from './shops/earnings.ts'
import { japan, korea } from './shops/east-asia.ts'
import { austria, germany, switzerland } from './shops/german-speaking.ts'
import { brazil, mexico } from './shops/latin-america.ts'
import { denmark, finland, norway, sweden } from './shops/nordic.ts'
import { australia, canada, india, newZealand, southAfrica } from './shops/overseas-english.ts'
import { italy, portugal, spain, turkey } from './shops/southern-europe.ts'
import { trades } from './shops/trades.ts'
import { unitedStates } from './shops/united-states.ts'
import { wages } from './shops/wages.ts'
import { worldwide } from './shops/worldwide.ts'
import { foldLetters, singular } from './word-folding.ts'

/**
 * Names of shops and services as statements write them, a comma between two, under the leaf that they are filed in.
 * People shop abroad, so a name counts everywhere; behind one that means something else elsewhere stand the countries
 * in which it counts. An "s" at the end of a name must stand in the text too; one in the text may be missing here.
 */
export type ShopWords = Readonly<Record<string, string>>

/** Every table of shops. Of a name that stands in several the first counts. */
export const shopTables: readonly ShopWords[] = [
  ...[worldwide, unitedStates, britain, ireland, canada, australia, newZealand, india, southAfrica],
  ...[germany, austria, switzerland, netherlands, belgium, france, spain, portugal, italy, poland, czechia],
  ...[sweden, norway, denmark, finland, turkey, japan, korea, brazil, mexico, trades],
]

/** The words for wages, as they are written. */
export const wordsForWages: readonly string[] = [...wordsOf([wages])].map(({ word }) => word)

/** Gives the leaf of the longest shop name that stands in a text of this country. */
export function shopFinder(country: string): LeafFinder {
  const own =
    country === ''
      ? []
      : [...wordFile(`shops/${country}`)].filter(([leaf]) => !['bank', 'card', 'state'].includes(leaf))
  return leafFinder(
    [Object.fromEntries(own.map(([leaf, names]) => [leaf, names.join(', ')])), ...shopTables],
    country,
  )
}

/** Gives the leaf of Income that a text of this country says, such as "Wages". */
export function incomeFinder(country: string): LeafFinder {
  return leafFinder([wages, earnings], country)
}

type LeafFinder = (text: string) => string | undefined

function leafFinder(tables: readonly ShopWords[], country: string): LeafFinder {
  // Each name with its leaf, by its first word.
  const spaced = new Map<string, [name: string, leaf: string][]>()
  const unspaced: [name: string, leaf: string][] = []
  for (const { leaf, word, countries } of wordsOf(tables)) {
    if (countries.length > 0 && !countries.includes(country)) continue
    if (unspacedScript.test(word)) {
      unspaced.push([unspacedForm(word), leaf])
      continue
    }
    const name = foldLetters(withPlainNumbers(word))
    const [first = ''] = name.split(' ')
    spaced.set(first, [...(spaced.get(first) ?? []), [`${name} `, leaf]])
  }

  return (wholeText) => {
    const text = wholeText.slice(0, maxKeyInputChars)
    // A town in these scripts can follow a name in Latin letters without a blank.
    const words = foldLetters(withPlainNumbers(text).replace(unspacedLetters, ' ')).split(' ')
    let [longest, leaf]: [number, string | undefined] = [0, undefined]
    for (const some of [words, words.map(singular)]) {
      const line = `${some.join(' ')} `
      let start = 0
      for (const word of some) {
        for (const found of spaced.get(word) ?? []) if (line.startsWith(found[0], start)) consider(found)
        start += word.length + 1
      }
    }
    if (unspacedScript.test(text)) {
      const line = unspacedForm(text)
      for (const found of unspaced) if (line.includes(found[0])) consider(found)
    }
    return leaf

    function consider([name, itsLeaf]: [name: string, leaf: string]): void {
      if (name.length > longest) [longest, leaf] = [name.length, itsLeaf]
    }
  }
}

function* wordsOf(tables: readonly ShopWords[]) {
  for (const [leaf, words] of tables.flatMap((table) => Object.entries(table))) {
    for (const entry of words.trim().split(/,\s+/)) {
      yield { leaf, ...countriesBehind(entry) }
    }
  }
}

/** Takes off a word the countries that stand behind it; none says that it counts everywhere. */
export function countriesBehind(entry: string): { word: string; countries: readonly string[] } {
  const codes = /(?: [A-Z]{2})*$/.exec(entry)![0]
  return { word: entry.slice(0, entry.length - codes.length), countries: codes.split(' ').filter(Boolean) }
}

/** Any long number stands for any other, as in the lines that kept answers go by; that of a branch leaves the name. */
function withPlainNumbers(text: string): string {
  return text.replace(/\d{3,}/g, (digits) => '0'.repeat(digits.length)).replace(/(?<=\p{L}{3})0{3,}/gu, ' ')
}

const unspacedScript = /[\p{Script=Han}\p{Script=Hiragana}\p{Script=Katakana}\p{Script=Hangul}]/u
const unspacedLetters = new RegExp(`${unspacedScript.source}+`, 'gu')

/** The form in which names of these scripts are compared. Some statements leave out the mark of a long vowel. */
function unspacedForm(text: string): string {
  return plainKana(text)
    .toLowerCase()
    .replace(/[^\p{L}\p{N}]+|ー/gu, '')
}
