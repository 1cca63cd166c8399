import { bankPhrases } from '../../budget/names/bank-words.ts'

/**
 * A pattern that finds any of these words, in any letter case. They are parted by commas and hold for whole words; a
 * star before or after one lets letters stand there. `start` holds them to the start of the text.
 */
export function pdfWordPattern(
  words: string,
  place: 'anywhere' | 'start' = 'anywhere',
  flags = 'iu',
): RegExp {
  // The bounds are written once for all words that have the same: each of them is slow to compile.
  const byBounds = new Map<string, string[]>()
  for (const word of words.split(',').map((each) => each.trim())) {
    if (!word) continue
    const bounds = `${word.startsWith('*') ? '' : '(?<![\\p{L}\\p{N}])'}@${word.endsWith('*') ? '' : '(?![\\p{L}\\p{N}])'}`
    const body = word.replace(/^\*|\*$/g, '').replaceAll(' ', '\\s+')
    byBounds.set(bounds, [...(byBounds.get(bounds) ?? []), body])
  }
  const parts = Array.from(byBounds, ([bounds, bodies]) =>
    bounds.replace('@', () => `(?:${bodies.join('|')})`),
  )
  return new RegExp(`${place === 'start' ? '^\\s*' : ''}(?:${parts.join('|')})`, flags)
}

/** The same for the phrases of some lines of `data/bank-words`. */
export function phrasePattern(lines: readonly string[], place?: 'start', flags?: string): RegExp {
  return pdfWordPattern(pdfPhrases(lines.flatMap(bankPhrases)).join(), place, flags)
}

/**
 * Phrases of `data/bank-words` for `pdfWordPattern`. A long one counts within longer words too, as in
 * "Onlineüberweisung", and any in the scripts that put no blank between words.
 */
export function pdfPhrases(phrases: readonly string[]): string[] {
  return phrases.map((phrase) => {
    const literal = phrase.replace(/[.*+?^${}()|[\]\\]/g, String.raw`\$&`)
    return phrase.length > 7 || unspaced.test(phrase) ? `*${literal}*` : literal
  })
}

const unspaced = /[\p{Script=Han}\p{Script=Hiragana}\p{Script=Katakana}\p{Script=Hangul}\p{Script=Thai}]/u
