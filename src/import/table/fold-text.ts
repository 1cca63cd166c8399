import { foldSpecialLetters } from '../../bridge/plain-letters.ts'
import { answersByText } from '../../budget/names/answers-by-text.ts'

/**
 * A text as the readers compare it: small letters without accents, no blanks at the ends. The marks of other scripts
 * are part of their words and stay, as in ガ, and so do whole Korean syllables.
 */
export function foldText(text: string): string {
  const trimmed = text.trim()
  if (isAscii(trimmed)) return trimmed.toLowerCase()
  const bare = trimmed
    .normalize('NFD')
    .replace(/[\u0300-\u036f]+/g, '')
    .toLowerCase()
  return foldSpecialLetters(bare).normalize('NFC').trim()
}

function isAscii(text: string): boolean {
  return !/[^\0-\x7f]/.test(text)
}

// What is longer names no column, and every header is compared with hundreds of words.
const longestHeader = 200

/** The name of a column without what only surrounds it: a polite お, "(EUR)" or "in EUR" at the end. "_" is a blank. */
export const normalizeHeader = answersByText((header) => {
  const whole = header.replaceAll('_', ' ').trim().slice(0, longestHeader)
  const name = whole
    .replace(/^[おご](?=[\p{Script=Hiragana}\p{Script=Katakana}\p{Script=Han}])/u, '')
    .replace(/[(（][^()（）]{1,12}[)）]$/, '')
    .trimEnd()
    .replace(/ in [a-z]{3}$/i, '')
  return foldText(name) || foldText(whole)
})

/** Whether a header holds one of these words, or runs of words, as whole words. What parts the words is no matter. */
export function headerHolds(header: string | undefined, words: readonly string[]): boolean {
  const run = wordRun(normalizeHeader(header ?? ''))
  return words.some((word) => run.includes(wordRun(word)))
}

/** The words of a text, each between two blanks, so that one run holds another only at the bounds of words. */
export const wordRun = answersByText((text) => {
  const words = text.replace(/[^\p{L}\p{N}\p{M}]+/gu, ' ').trim()
  return words === '' ? '' : ` ${words} `
})

/** A text with wide digits, letters and signs, as Japanese files write them, and Arabic digits in their ordinary form. */
export function narrowText(text: string): string {
  if (!/[\uff01-\uffe6\u0660-\u066c\u06f0-\u06f9]/.test(text)) return text
  return text
    .normalize('NFKC')
    .replace(/[\u0660-\u0669\u06f0-\u06f9]/g, (digit) => String(digit.charCodeAt(0) & 15))
    .replaceAll('٫', '.')
    .replaceAll('٬', ',')
}
