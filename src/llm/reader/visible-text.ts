/**
 * A message without what nobody sees: signs that print nothing, with some of which the readers mark places, and blanks
 * beside blanks, each of which they would try as the start of a time.
 */
export function visibleText(message: string): string {
  return message.replace(unseen, '').replace(/\s{2,}/g, (blanks) => (blanks.includes('\n') ? '\n' : ' '))
}

// Inside a word of Persian or Hindi, and inside an emoji, a joiner changes what is drawn.
const joined = '[\\p{L}\\p{M}\\p{Extended_Pictographic}]'
const unseen = new RegExp(
  `(?![\\u200c\\u200d])[\\p{Cf}\\p{Co}\\p{Cs}]|(?!\\s)\\p{Cc}|(?<!${joined})[\\u200c\\u200d]|[\\u200c\\u200d](?!${joined})`,
  'gu',
)
