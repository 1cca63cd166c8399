import { foldSpecialLetters } from '../bridge/plain-letters.ts'

/**
 * The form in which words and phrases for categories are compared: no accents, capitals, signs or plural "s". Scripts
 * whose vowels are marks of their own fall into pieces here; both sides of a comparison do, so they still meet.
 */
export function foldWord(text: string): string {
  return foldLetters(text).split(' ').map(singular).join(' ')
}

/** The same with every "s" in its place. */
export function foldLetters(text: string): string {
  const letters = foldSpecialLetters(
    text
      .normalize('NFKD')
      .replace(/[\u0300-\u036f]/g, '')
      .toLowerCase(),
  )
  return letters
    .replaceAll('&', ' and ')
    .replace(/[^\p{L}\p{N}]+/gu, ' ')
    .trim()
}

/** A folded word without its plural "s". */
export function singular(word: string): string {
  return word.length > 3 && /[^s]s$/.test(word) ? word.slice(0, -1) : word
}
