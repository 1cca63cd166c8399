import type { ImportRow } from './import-records.ts'
import { foldText } from './table/fold-text.ts'

// Of fewer names nothing can be said.
const fewestNames = 5

/**
 * Tells whether the text of one of these rows can tell of the same payment as another one: banks cut names short and put
 * their own words around them. A word that stands in most of the names is the bank's, or that of all its shops.
 */
export function samePayments(rows: readonly ImportRow[]): (name: string, other: string) => boolean {
  let common: ReadonlySet<string> | undefined
  const isCommon = (word: string) => {
    common ??= commonWords(new Set(rows.map(({ name }) => name)))
    return common.has(word)
  }

  return (name, other) => {
    if (differInNumbers(foldText(name), foldText(other))) return false
    const [words, others] = [wordsIn(name), wordsIn(other)]
    const telling = [...words].filter((word) => !isCommon(word))
    if (telling.length > 0) return telling.some((word) => others.has(word))
    return words.size > 0 && (words.isSubsetOf(others) || (others.size > 0 && others.isSubsetOf(words)))
  }
}

/** The words of more than half of the names. */
function commonWords(names: ReadonlySet<string>): ReadonlySet<string> {
  if (names.size < fewestNames) return new Set()
  const counts = new Map<string, number>()
  for (const name of names) for (const word of wordsIn(name)) counts.set(word, (counts.get(word) ?? 0) + 1)
  return new Set([...counts].filter(([, count]) => count > names.size / 2).map(([word]) => word))
}

/** Whether two texts are one but for their numbers, as "Shop 12" and "Shop 13", and neither is the other cut short. */
function differInNumbers(one: string, other: string): boolean {
  if (one.startsWith(other) || other.startsWith(one) || !/\d/.test(one) || !/\d/.test(other)) return false
  return one.replace(/\d+/g, '') === other.replace(/\d+/g, '')
}

function wordsIn(text: string): ReadonlySet<string> {
  return new Set(foldText(text).match(/\p{L}{3,}/gu))
}
