import { ledgerRows } from '../../budget/figures/ledger-rows.ts'
import { keptForLedger } from '../../budget/ledger/kept-answers.ts'
import { foldLetters, foldWord } from '../../categories/word-folding.ts'
import { isJapanese, isSpokenAs } from '../reader/japanese-names.ts'
import { isPlainWord } from '../reader/name-forms.ts'
import { meaningsIn, nameMeanings } from '../reader/name-meanings.ts'

/**
 * The shops whose names, or what banks write beside them, say the same in whatever language: "the toy shop" is Spielwaren
 * König, and "the Romance Car" was paid to 小田急電鉄. Those that say most of it, where they are few.
 */
export function shopsThatSay(thing: string): string[] {
  const text = foldWord(thing)
  const meanings = meaningsIn(text)
  const rest = meanings.reduce((left, phrase) => left.replace(phrase, '|'), text)
  const others = rest.split('|').flatMap((run) => {
    const words = run.split(' ').filter((word) => word.length > 1 && !isPlainWord(word) && !anyShop.has(word))
    // "Romance Car" is one word in kana.
    return [...words, ...words.slice(1).map((word, before) => `${words[before]} ${word}`)]
  })
  return shopsSayingMost([...meanings, ...others], 1)
}

/** The same by translation alone. A whole message must say two words: "on the Christmas market", "the inspection of the car". */
export function shopsTranslated(text: string, leastWords: number): string[] {
  return shopsSayingMost(meaningsIn(foldWord(text)), leastWords)
}

function shopsSayingMost(parts: readonly string[], leastWords: number): string[] {
  const said = new Map<string, number>()
  for (const part of new Set(parts)) {
    for (const shop of shopsSaying(part)) said.set(shop, (said.get(shop) ?? 0) + part.split(' ').length)
  }
  const most = Math.max(leastWords, ...said.values())
  const shops = [...said].flatMap(([shop, words]) => (words === most ? shop : []))
  return shops.length > mostShops ? [] : shops
}

/** A word that stands beside many means none of them. */
const mostShops = 2
/** What stands for any of them. */
export const anyShop: ReadonlySet<string> = new Set([
  'shop',
  'store',
  'place',
  'one',
  'thing',
  'stuff',
  'company',
])

/** The shops that one word or phrase stands for, in English or as it sounds, the newest first. */
const shopsSaying = keptForLedger((part: string): string[] => {
  const held = nameMeanings.get(part) ?? []
  const letters = part.replaceAll(' ', '')
  const isSaid = ({ latin, japanese, beside }: Line) =>
    latin.includes(` ${part}${part.length < 5 ? ' ' : ''}`) ||
    latin.includes(` ${part}s `) ||
    held.some((name) =>
      isJapanese(name) ? japanese.some((word) => word.includes(name)) : inWords(latin, name),
    ) ||
    japanese.some((word) => isSpokenAs(letters, word)) ||
    beside.some((word) =>
      [...word].some((_, last) => last > 0 && isSpokenAs(letters, word.slice(0, last + 1))),
    )
  return [...linesOfShops()].flatMap(([shop, line]) => (isSaid(line) ? shop : []))
})

/** At the start of a word or at its end: a Seilbahn is a Bahn. What is short is soon in any word. */
const inWords = (line: string, name: string) =>
  name.length < 5 ? line.includes(` ${name} `) : line.includes(` ${name}`) || line.includes(`${name} `)

type Line = {
  latin: string
  japanese: string[]
  /** Those that are not in the name: 箱根湯本 begins with a place, and 高島屋 sounds like Kyoto there by chance. */
  beside: string[]
}

/** What stands on the lines of each shop. */
const linesOfShops = keptForLedger((): ReadonlyMap<string, Line> => {
  const texts = new Map<string, Set<string>>()
  // Money that only moves was paid to nobody.
  for (const { name, display, category } of ledgerRows().toReversed()) {
    if (category?.kind === 'transfer') continue
    const known = texts.get(display) ?? new Set([display])
    if (known.size < mostLines) texts.set(display, known.add(name))
  }
  return new Map(
    [...texts].map(([shop, lines]) => {
      const text = [...lines].join(' ').normalize('NFKC')
      const latin = foldLetters(text.replace(/[^\p{Script=Latin}\p{N}]+/gu, ' '))
      const japanese = text.match(japaneseWord) ?? []
      const beside = japanese.filter((word) => !shop.normalize('NFKC').includes(word))
      return [shop, { latin: ` ${latin} `, japanese, beside }]
    }),
  )
})

const mostLines = 5
/** A change of script parts words: 箱根湯本, ロマンスカー. */
const japaneseWord =
  /[ァ-ヺー]{2,}|[\p{Script=Han}\p{Script=Hiragana}]{2,}|[\p{Script=Han}\p{Script=Hiragana}ァ-ヺー]{3,}/gu
