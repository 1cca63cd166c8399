/** Writes letters as people do, where Japanese banks print Latin ones wide and katakana narrow: "ＡＢＣ ｺ-ﾋ-". */
export function readableLetters(text: string): string {
  return text
    .replace(wide, (sign) => String.fromCharCode(sign.charCodeAt(0) - 0xfee0))
    .replace(narrowKana, (kana) => kana.normalize('NFKC'))
    .replace(longVowel, 'ー')
}

const wide = /[０-９Ａ-Ｚａ-ｚ．＆]/g
const narrowKana = /[･-ﾟ]+/g

// Banks and keyboards have many signs for the mark of a long vowel.
const dash = '[-‐-―−─－]'
const behindKana = '(?<=[ァ-ヲヴー])'
/** Before kanji, Latin letters and digits it may part two names. */
const longVowel = new RegExp(`${behindKana}${dash}(?=[ァ-ヶー]|[^\\p{L}\\p{N}]|$)`, 'gu')

/** Writes katakana as Japanese banks may print it: without small ones, and with every dash in it alike. */
export function plainKana(text: string): string {
  return text
    .normalize('NFKC')
    .replace(anyLongVowel, 'ー')
    .replace(partingDash, '')
    .replace(/[ァィゥェォッャュョ]/g, (small) => String.fromCharCode(small.charCodeAt(0) + 1))
}

const anyLongVowel = new RegExp(behindKana + dash, 'g')
/** No vowel is there to be long: people write "セブン-イレブン" without it. */
const partingDash = new RegExp(`(?<=ン)${dash}(?=[ァ-ヶ])`, 'g')

/** A text without its accents, as long as before: "Café" and "Cafe" are one name. The marks of kana stay. */
export function withoutAccents(text: string): string {
  return text
    .normalize('NFD')
    .replace(/[\u0300-\u036f]/g, '')
    .normalize('NFC')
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

/** "Müller" is also written Mueller, and a bank that knows no umlauts writes that for it. */
export function spellingsOf(name: string): string[] {
  const spelledOut = name
    .normalize('NFC')
    .replace(/[äöü]/gi, (letter) => `${umlautVowels[letter.toLowerCase()]}e`)
  return [name, spelledOut, name.replace(/(?<=\p{L})([aou])e(?=\p{L}{2})/giu, '$1')]
}

const umlautVowels: Readonly<Record<string, string>> = { ä: 'a', ö: 'o', ü: 'u' }
