/**
 * The form in which words and phrases for categories are compared: no accents, capitals, signs or plural "s". Scripts
 * whose vowels are marks of their own fall into pieces here; both sides of a comparison do, so they still meet.
 */
export function foldWord(text: string): string {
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
    .split(' ')
    .map((word) => (word.length > 3 && /[^s]s$/.test(word) ? word.slice(0, -1) : word))
    .join(' ')
}

/** Writes the small letters that are no letter with an accent, such as "ø" and "ß", in plain ones. */
export function foldSpecialLetters(text: string): string {
  return text.replace(/[ıøłđþðæœß]/g, (letter) => plainLetters[letter] ?? letter)
}

const plainLetters: Readonly<Record<string, string>> = {
  ı: 'i',
  ø: 'o',
  ł: 'l',
  đ: 'd',
  þ: 'th',
  ð: 'd',
  æ: 'ae',
  œ: 'oe',
  ß: 'ss',
}
