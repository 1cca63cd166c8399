const letterOrDigit = '[\\p{L}\\p{N}]'

/**
 * A pattern that finds any of the words in a text, in any case. They count as whole words only, but anywhere in
 * the scripts that write no blanks between words; `anywhere` lists more that count inside a longer word too. A
 * word that ends in "*" stands for every word that begins so.
 */
export function wordPattern(words: readonly string[], anywhere: readonly string[] = []): RegExp {
  const unspaced = words.filter((word) => unspacedScript.test(word))
  const spaced = words.filter((word) => !unspacedScript.test(word))
  const whole = spaced.filter((word) => !word.endsWith('*')).map(RegExp.escape)
  const stems = spaced.filter((word) => word.endsWith('*')).map((word) => RegExp.escape(word.slice(0, -1)))
  const starts = whole.length === 0 ? stems : [`(?:${whole.join('|')})(?!${letterOrDigit})`, ...stems]
  const parts = starts.length === 0 ? [] : [`(?<!${letterOrDigit})(?:${starts.join('|')})`]
  return new RegExp([...parts, ...[...unspaced, ...anywhere].map(RegExp.escape)].join('|'), 'iu')
}

const unspacedScript = /[\p{Script=Han}\p{Script=Hiragana}\p{Script=Katakana}]/u
