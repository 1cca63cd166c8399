import { answersByText, withPlainNumbers } from '../budget/names/answers-by-text.ts'
import { tokensOf } from '../budget/names/bank-words.ts'
import { maxKeyInputChars } from '../budget/names/merchant-key.ts'
import { taxonomyParentOf } from '../budget/names/taxonomy.ts'
import { wordFile } from '../budget/names/word-files.ts'
import { singular } from './word-folding.ts'

/**
 * Gives the leaf of the longest shop name that stands in a text of this country: one of its own, one that counts
 * everywhere, or what kind of shop it is.
 */
export const shopFinder = answersByText((country): ((text: string) => string | undefined) => {
  // Each name with its leaf, by its first word.
  const names = new Map<string, [name: string, weight: number, leaf: string][]>()
  const lines = [country, 'worldwide', 'kinds'].flatMap((list) => [...wordFile(`shops/${list}`)])
  for (const [line, shops] of lines) {
    const leaf = line.replace(/^kind: /, '')
    if (noShops.has(leaf) || taxonomyParentOf(leaf) === 'Income') continue
    for (const words of shops.map(shopNameWords)) {
      const name = `${words.join(' ')} `
      const saysLittle = leaf === 'Other Housing' || (words.length === 1 && places.has(leaf))
      const alike = names.get(words[0]) ?? []
      // Of a name that stands in several lists the first counts: at home it can be another shop.
      if (alike.some(([known]) => known === name)) continue
      names.set(words[0], [...alike, [name, saysLittle ? name.length / 1000 : name.length, leaf]])
    }
  }

  return (text) => {
    const words = shopNameWords(text.slice(0, maxKeyInputChars))
    let [heaviest, leaf]: [number, string | undefined] = [0, undefined]
    // Statements also write "Lidls", and the number of a branch within the name.
    for (const some of [words, words.filter((word) => !word.startsWith('000')).map(singular)]) {
      const line = `${some.join(' ')} `
      let start = 0
      for (const word of some) {
        for (const [name, weight, itsLeaf] of names.get(word) ?? []) {
          if (weight > heaviest && line.startsWith(name, start)) [heaviest, leaf] = [weight, itsLeaf]
        }
        start += word.length + 1
      }
    }
    return leaf
  }
}, 2)

/** The lines of these lists that name banks and offices. */
const noShops: ReadonlySet<string> = new Set(['bank', 'broker', 'card', 'state'])

/**
 * The leaves of which a single word also says where a shop is: "Rewe Flughafen", "Farmacia Hospital". So do the names of
 * those who look after houses, who are paid the rent too.
 */
const places: ReadonlySet<string> = new Set([
  ...['Doctor', 'Tuition', 'Flights', 'Events & Concerts', 'Taxes & Government', 'Donations'],
])

/** The words in which the names of shops are compared. Any long number stands for any other. */
function shopNameWords(text: string): string[] {
  const words: string[] = []
  for (const { text: word } of tokensOf(withPlainNumbers(text).replaceAll('&', ' and '))) {
    // "Wendy's" is also written "Wendy S" and "Wendys".
    if (word === 's' && /^\p{L}{3,}$/u.test(words.at(-1) ?? '') && !words.at(-1)!.endsWith('s'))
      words.push(`${words.pop()}s`)
    else words.push(word)
  }
  return words
}
