import { readableLetters } from '../../bridge/plain-letters.ts'

/** A Japanese name in hiragana, as it is read. Signs that are not known stay. */
export function readingOf(name: string): string {
  return name.replace(knownWords, (word) => readings.get(word)!)
}

/** What somebody means to read who types kana, or Latin letters for them; null for every other text. */
export function typedSound(typed: string): string | null {
  const text = soundOf(typed.trim())
  // While a sign is composed, its first letters stand behind the others: しょくh.
  if (/\p{Script=Hiragana}/u.test(text)) return text.replace(/[a-z]+$/, '')
  const sound = hiraganaOf(text)
  return /^[ぁ-ゖー]+$/.test(sound) ? sound : null
}

/** All kana as hiragana, the small ones too: びよういん is the hairdresser's, びょういん the hospital. */
export function soundOf(text: string): string {
  return readableLetters(text)
    .toLowerCase()
    .replace(/[ァ-ヶ]/g, (sign) => String.fromCharCode(sign.charCodeAt(0) - 0x60))
}

/** Latin letters as Japanese keyboards take them, "shi" as well as "si". What is no syllable stays. */
function hiraganaOf(latin: string): string {
  return spellings
    .reduce((text, [written, plain]) => text.replace(written, plain), latin)
    .replace(/([kgsztdnhbpmr])y([auo])/g, (_, row, vowel) => syllables[row][1] + smallVowels[vowel])
    .replace(/([kgsztdnhbpmryw]?)([aiueo])/g, (_, row, vowel) => syllables[row]['aiueo'.indexOf(vowel)])
}

const spellings: readonly (readonly [RegExp, string])[] = [
  [/-/g, 'ー'],
  [/[ct](?=ch)/g, 'っ'],
  [/shi/g, 'si'],
  [/sh/g, 'sy'],
  [/chi/g, 'ti'],
  [/ch/g, 'ty'],
  [/tsu/g, 'tu'],
  [/fu/g, 'hu'],
  [/fa/g, 'ふぁ'],
  [/fi/g, 'ふぃ'],
  [/fe/g, 'ふぇ'],
  [/fo/g, 'ふぉ'],
  [/ji/g, 'zi'],
  [/jy?/g, 'zy'],
  [/([kgsztdhbpmr])(?=\1)/g, 'っ'],
  [/n(?![aiueoy])/g, 'ん'],
]

const smallVowels: Readonly<Record<string, string>> = { a: 'ゃ', u: 'ゅ', o: 'ょ' }

const syllables: Readonly<Record<string, string>> = {
  '': 'あいうえお',
  k: 'かきくけこ',
  g: 'がぎぐげご',
  s: 'さしすせそ',
  z: 'ざじずぜぞ',
  t: 'たちつてと',
  d: 'だぢづでど',
  n: 'なにぬねの',
  h: 'はひふへほ',
  b: 'ばびぶべぼ',
  p: 'ぱぴぷぺぽ',
  m: 'まみむめも',
  y: 'やいゆえよ',
  r: 'らりるれろ',
  w: 'わいうえを',
}

/** The words that the names of categories are made of, and some more that people look for them by. */
const readings = new Map(
  `
  その他=そのた 医者=いしゃ 医療=いりょう 衣類=いるい 移動=いどう 映画=えいが 音楽=おんがく 音楽配信=おんがくはいしん 贈り物=おくりもの
  外食=がいしょく 買い物=かいもの 家具=かぐ 家賃=やちん 家庭用品=かていようひん 家電=かでん 学費=がくひ 借入=かりいれ 眼科=がんか
  寄付=きふ 給与=きゅうよ 給料=きゅうりょう 教育=きょういく 銀行=ぎんこう 薬=くすり 靴=くつ 携帯=けいたい 健康=けんこう
  公共=こうきょう 公的機関=こうてききかん 口座間=こうざかん 航空券=こうくうけん 交通=こうつう 交通費=こうつうひ 個人=こじん
  娯楽=ごらく 酒=さけ 雑貨=ざっか 歯科=しか 自転車=じてんしゃ 自動車=じどうしゃ 支払い=しはらい 修繕=しゅうぜん
  収入=しゅうにゅう 住居=じゅうきょ 住居費=じゅうきょひ 住宅=じゅうたく 宿泊=しゅくはく 趣味=しゅみ 奨学金=しょうがくきん
  食費=しょくひ 食料品=しょくりょうひん 診察=しんさつ 水道=すいどう 水道光熱=すいどうこうねつ 税=ぜい 税金=ぜいきん 専門=せんもん
  託児=たくじ 駐車場=ちゅうしゃじょう 通信=つうしん 通信費=つうしんひ 手数料=てすうりょう 電化製品=でんかせいひん 電気=でんき
  電車=でんしゃ 電話=でんわ 投資=とうし 動画=どうが 日用品=にちようひん 配車=はいしゃ 配当=はいとう 歯医者=はいしゃ 花=はな
  引き出し=ひきだし 病院=びょういん 美容=びよう 服=ふく 振替=ふりかえ 返済=へんさい 保育=ほいく 保険=ほけん 本=ほん
  預け入れ=あずけいれ 洋服=ようふく 薬局=やっきょく 理美容=りびよう 利息=りそく 料金=りょうきん 旅行=りょこう
  犬=いぬ 化粧=けしょう 高速=こうそく 光熱=こうねつ 魚=さかな 誕生日=たんじょうび 地下鉄=ちかてつ 昼食=ちゅうしょく 床屋=とこや
  肉=にく 猫=ねこ 飛行機=ひこうき 弁当=べんとう 野菜=やさい 夕食=ゆうしょく
  院=いん 園=えん 室=しつ 代=だい 店=てん 費=ひ 品=ひん
`
    .trim()
    .split(/\s+/)
    .map((entry) => entry.split('=') as [word: string, reading: string]),
)

/** The longest first: a part of a word can be read in another way. */
const knownWords = new RegExp(
  [...readings.keys()].sort((one, other) => other.length - one.length).join('|'),
  'g',
)
