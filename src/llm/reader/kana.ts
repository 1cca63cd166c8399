import { answersByText } from '../../budget/names/answers-by-text.ts'

/** Whether the key of a name is in katakana or hiragana. */
export function isKana(key: string): boolean {
  return /^[ぁ-ゖァ-ヺー ]+$/.test(key)
}

/** Whether a name in kana is how Japanese writes a Latin one, which has no blanks: "starbucks" is スターバックス. */
export function isWrittenInKana(latin: string, kana: string): boolean {
  if (!isKana(kana)) return false
  const japanese = latinOfKana(kana.replaceAll(' ', ''))
  if (japanese === '' || !/^[a-z]+$/.test(latin)) return false
  // A plural "s" may be missing, and so may the "r" of "star", but not that of "doutor".
  return [latin, latin.replace(/s$/, '')]
    .flatMap((name) => [name, name.replace(/r(?![aeiou])/g, '')])
    .map(asJapaneseHears)
    .some((name) => name === japanese || hasSameConsonants(name, japanese))
}

/** Japanese puts vowels between consonants, so only the first that is spoken must be the same. */
function hasSameConsonants(name: string, japanese: string): boolean {
  const consonants = name.replace(/[aeiou]/g, '')
  if (consonants.length < 3 || consonants !== japanese.replace(/[aeiou]/g, '')) return false
  const [, before, vowel] = /^([^aeiou]*)([aeiou]?)/.exec(name)!
  return new RegExp(`^(?:[aeiou]*[^aeiou]){${before.length}}${vowel}`).test(japanese)
}

/** Latin letters as the few sounds that kana tells apart. */
function asJapaneseHears(name: string): string {
  const heard = soundsOfLetters.reduce((text, [letters, sound]) => text.replace(letters, sound), name)
  return heard.replace(/(.)\1+/g, '$1')
}

const soundsOfLetters: readonly (readonly [RegExp, string])[] = [
  [/aw|au|ou/g, 'o'],
  [/ck|q|c(?![eiyh])/g, 'k'],
  [/x/g, 'ks'],
  [/ch|t[sz]/g, 't'],
  [/c|sh|th/g, 's'],
  [/v/g, 'b'],
  [/l/g, 'r'],
  [/j/g, 'z'],
  [/ph|f/g, 'h'],
  [/[wy]/g, ''],
]

/** Empty for a name with other letters than kana. */
const latinOfKana = answersByText((name) => {
  const letters = Array.from(name, (letter) =>
    syllables.get(letter.replace(/[ぁ-ゖ]/, (sign) => String.fromCharCode(sign.charCodeAt(0) + 0x60))),
  )
  if (letters.includes(undefined)) return ''
  // A small vowel takes the place of the one before it, as in ファ.
  return letters
    .join('')
    .replace(/[aeiou]\*/g, '')
    .replace(/(.)\1+/g, '$1')
})

const syllables: ReadonlyMap<string, string> = new Map([
  ...[
    'アイウエオ',
    'kカキクケコ',
    'gガギグゲゴ',
    'sサシスセソ',
    'zザジズゼゾ',
    'tタチツテト',
    'dダヂヅデド',
  ].flatMap(rowOf),
  ...[
    'nナニヌネノ',
    'hハヒフヘホ',
    'bバビブベボ',
    'pパピプペポ',
    'mマミムメモ',
    'rラリルレロ',
    '*ァィゥェォ',
  ].flatMap(rowOf),
  ...Object.entries({
    ヤ: 'a',
    ユ: 'u',
    ヨ: 'o',
    ャ: '*a',
    ュ: '*u',
    ョ: '*o',
    ワ: 'a',
    ヲ: 'o',
    ン: 'n',
    ヴ: 'bu',
    ッ: '',
    ー: '',
  }),
])

function rowOf(row: string): [string, string][] {
  const consonant = row.length === 6 ? row[0] : ''
  return Array.from(row.slice(-5), (sign, index) => [sign, consonant + 'aiueo'[index]])
}
