import { answersByText } from '../../budget/names/answers-by-text.ts'
import { kanjiReadings } from './kanji-readings.ts'

// All of a large ledger.
const mostNames = 20_000

/** Whether the key of a name has Japanese letters. */
export function isJapanese(key: string): boolean {
  return /[ぁ-ゖァ-ヺ\p{Script=Han}]/u.test(key)
}

/** Whether Latin letters without blanks are how a Japanese name sounds: "starbucks" is スターバックス, "yoshinoya" 吉野家. */
export function isSpokenAs(latin: string, name: string): boolean {
  const heard = isJapanese(name) ? heardAs(latin) : []
  return heard.some((sound) => soundPattern(name).test(sound) || hasSameConsonants(sound, soundOfKana(name)))
}

const heardAs = answersByText((latin): readonly string[] => {
  if (!/^[a-z]{3,}$/.test(latin)) return []
  // A plural "s" may be missing, and so may the "r" of "star", but not that of "doutor".
  return [latin, latin.replace(/s$/, '')]
    .flatMap((name) => [name, name.replace(/r(?![aeiou])/g, '')])
    .map(asJapaneseHears)
})

/** Japanese puts vowels between the consonants of a foreign name, so only the first that is spoken must be the same. */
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
  [/^ae/, 'i'],
  [/aw|au|ou|oh(?![aeiou])/g, 'o'],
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

/** The sound of a name in kana, which may also have Latin letters. Empty for one with other signs. */
const soundOfKana = answersByText((name) => {
  const signs = Array.from(
    name.replaceAll(' ', ''),
    (sign) => syllables.get(katakana(sign)) ?? (/[a-z]/.test(sign) ? sign : undefined),
  )
  if (signs.includes(undefined)) return ''
  // A small vowel takes the place of the one before it, as in ファ, and the "s" of "Cinemas" is spoken ズ.
  return asJapaneseHears(
    signs
      .join('')
      .replace(/[aeiou]\*/g, '')
      .replace(/zu$/, 'su'),
  )
}, mostNames)

function katakana(sign: string): string {
  return sign.replace(/[ぁ-ゖ]/, (hiragana) => String.fromCharCode(hiragana.charCodeAt(0) + 0x60))
}

/** All ways in which a name can be read, each of its kanji in any of theirs. */
const soundPattern = answersByText((name) => {
  const parts = name.replace(companyForm, '').match(/\p{Script=Han}|[^\p{Script=Han}\s]+/gu) ?? []
  const sounds = parts.map((part) => {
    const readings = kanjiReadings
      .get(part)
      ?.map((reading) => asJapaneseHears(reading).replace(/(?<=[kt])u$/, 'u?'))
    // "Hotel" lacks most vowels of ホテル.
    return readings ?? [soundOfKana(part).replace(/(?<=[^aeiou])[uo]/g, '$&?')]
  })
  // One kanji alone sounds like too many words.
  if (!sounds.flat().every(Boolean) || (parts.length === 1 && kanjiReadings.has(parts[0]))) return /(?!)/
  return new RegExp(`^${sounds.map((readings) => `(?:${readings.map(inName).join('|')})`).join('')}$`)
}, mostNames)

const companyForm = /^(?:株式会社|有限会社|合同会社|[株有カユド] )|(?:株式会社| 株)$/

/** Inside a name the first sound may soften, as that of "kuchi" in "Yamaguchi", and melts with the same sound before it. */
function inName(reading: string): string {
  const start = softened.get(reading[0]) ?? reading[0]
  return `(?:${start}|(?<=${start}))${reading.slice(1).replace(/n$/, '[nm]')}`
}

const softened = new Map([
  ['k', '[kg]'],
  ['s', '[sz]'],
  ['t', '[tdz]'],
  ['h', '[hbp]'],
  ['u', '[uo]'],
])

const syllables: ReadonlyMap<string, string> = new Map([
  ...[
    'アイウエオ',
    'kカキクケコ',
    'gガギグゲゴ',
    'sサシスセソ',
    'zザジズゼゾ',
    'tタチツテト',
    'dダヂヅデド',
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
