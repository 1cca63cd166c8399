/** Words under the built-in leaves that they stand for. */
export type LeafWords = readonly (readonly [leaf: string, words: readonly string[]])[]

/**
 * The words of one language, a comma between two of them. Small letters, and plain ones in the Latin script. A label is
 * also told by the first of its words that is known, so a phrase stands here only where that would mislead or find
 * nothing. A word that means something else in another language stands under one leaf only, or nowhere.
 */
export type LanguageWords = Readonly<Record<string, string>>

/** Several lists as one, each leaf once. */
function mergedLeafWords(lists: readonly LeafWords[]): LeafWords {
  const merged = new Map<string, readonly string[]>()
  for (const [leaf, words] of lists.flat()) merged.set(leaf, [...(merged.get(leaf) ?? []), ...words])
  return [...merged]
}

/**
 * The words of several languages as one list, each with its own word for "and" where some of its phrases hold
 * a "&": banks write either, so such a phrase stands for both.
 */
export function languageLeafWords(
  languages: readonly (readonly [words: LanguageWords, and?: string])[],
): LeafWords {
  return mergedLeafWords(
    languages.map(([language, and]) =>
      Object.entries(language).map(([leaf, words]) => [leaf, splitWords(words, and)] as const),
    ),
  )
}

function splitWords(words: string, and = '&'): string[] {
  return words
    .trim()
    .split(/,\s+/)
    .flatMap((word) => (word.includes(' & ') ? [word, word.replaceAll('&', and)] : [word]))
}
