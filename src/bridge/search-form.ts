import { foldSpecialLetters, plainKana, withoutAccents } from './plain-letters.ts'

/**
 * The form in which a typed text is looked for in written ones. Capitals, accents, wide and narrow letters, hiragana and
 * katakana, and the many dashes, quotation marks and blanks make no difference.
 */
export function searchForm(text: string): string {
  if (isPlain.test(text)) return text.toLowerCase()
  const marked = text
    .replace(/[‘’ʼ´`]/g, "'")
    .replace(/[“”„«»]/g, '"')
    .replace(/\p{Cf}/gu, '')
    .replace(/[ぁ-ゖ]/g, (kana) => String.fromCharCode(kana.charCodeAt(0) + 0x60))
  return foldSpecialLetters(withoutAccents(plainKana(marked).toLowerCase()))
    .replace(/[‐-―−]/g, '-')
    .replace(/\s+/g, ' ')
}

/** Most texts have nothing to fold but capitals. */
const isPlain = /^(?!.* {2})[ -_a-~]*$/
