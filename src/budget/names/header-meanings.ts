import { currentRegion } from '../money/regions.ts'
import { answersByText } from './answers-by-text.ts'
import { foldToken } from './bank-words.ts'
import { wordFile, wordFilesIn } from './word-files.ts'

/** What a column is, as the lines of `data/bank-words` that begin with "h-" tell it. */
export type HeaderMeaning =
  | 'date'
  | 'booked'
  | 'value-date'
  | 'payee'
  | 'payer'
  | 'description'
  | 'type'
  | 'amount'
  | 'debit'
  | 'credit'
  | 'total'
  | 'balance'
  | 'fee'
  | 'rate'
  | 'currency'
  | 'account-currency'
  | 'original-amount'
  | 'original-currency'
  | 'category'
  | 'category-group'
  | 'account'
  | 'other-account'
  | 'card'
  | 'holder'
  | 'product'
  | 'reference'
  | 'status'
  | 'place'
  | 'country'
  | 'maturity'
  | 'interest-rate'
  | 'quantity'
  | 'market-value'

/** How much of a header a phrase of banks is: all of it, some of its words, or a part of one. */
type Extent = 'whole' | 'words' | 'part'

/** Something that a header says. The smaller its rank, the rather is it the column one wants of two that say the same. */
export type HeaderSense = { meaning: HeaderMeaning; rank: number; extent: Extent }

type Phrase = { meaning: HeaderMeaning; rank: number; languages: string[] }
type FoundPhrase = Phrase & { extent: Extent }

/**
 * All that a header says, in any language: what it means as a whole, or else the phrases in it, none within a longer one.
 * What it means in the ledger's country counts for more than what it means elsewhere.
 */
export function headerSenses(header: string): readonly HeaderSense[] {
  const found = phrasesOf(header)
  if (found.length < 2 || found[0].extent !== 'whole') return found
  const own = ['en', ...currentRegion().languages]
  const isOwn = ({ languages }: Phrase) => languages.some((language) => own.includes(language))
  if (!found.some(isOwn)) return found
  return found.map((phrase) => (isOwn(phrase) ? phrase : { ...phrase, extent: 'words' }))
}

/** Whether a header says one of these things, be it beside others. */
export function headerSays(header: string | undefined, ...meanings: readonly HeaderMeaning[]): boolean {
  return phrasesOf(header ?? '').some(({ meaning }) => meanings.includes(meaning))
}

/** A line of text as a row of headers: what each phrase in it means, and how much of the line they are together. */
export const headersInLine = answersByText((line) => {
  const name = headerWords(line)
  const places = placesWithin(name)
  const letters = places.reduce((sum, { from, to }) => sum + to - from, 0)
  const keys = new Set(places.map(({ key }) => key))
  return {
    headers: Array.from(keys, (key) => phrases.get(key)!.map(({ meaning }) => meaning)),
    share: letters / name.length,
  }
}, 10_000)

/**
 * The words of a header in the form in which they are compared, with single blanks between them. Programs write
 * "merchant_name" and "MerchantName", Japanese banks a polite お.
 */
export const headerWords = answersByText((header): string => {
  const name = header
    .slice(0, longestHeader)
    .replaceAll('_', ' ')
    .replace(/(?<=\p{Ll})(?=\p{Lu})/gu, ' ')
    .replace(/^\s*[おご](?=[\p{Script=Hiragana}\p{Script=Katakana}\p{Script=Han}])/u, '')
  return (name.match(/[\p{L}\p{M}\p{N}]+/gu) ?? []).map(foldToken).join(' ')
}, 10_000)

// What is longer names no column.
const longestHeader = 200
const longestPhrase = 60

const phrasesOf = answersByText((written): readonly FoundPhrase[] => {
  const header = written.trim().slice(0, longestHeader)
  // "Amount (EUR)" and "Amount in EUR" are no other column than "Amount".
  const withoutUnit = header.replace(/[(（][^()（）]{1,12}[)）]$| in [a-z]{3}$/i, '')
  const name = headerWords(withoutUnit)
  const known = phrases.get(headerWords(header)) ?? phrases.get(name)
  if (known) return known.map(asWhole)
  if (header.includes('\ufffd')) return damagedPhrases(withoutUnit)
  // "Waehrung" is "Währung", whose accent the phrases have lost.
  const bare = name.replace(/([aou])e/g, '$1')
  return phrases.get(bare)?.map(asWhole) ?? phrasesWithin(name)
}, 10_000)

function asWhole(phrase: Phrase): FoundPhrase {
  return { ...phrase, extent: 'whole' }
}

/** A file read in the wrong code page shows � for every letter that it lost. */
function damagedPhrases(header: string): readonly FoundPhrase[] {
  const parts = header.split('\ufffd').map((part) => RegExp.escape(headerWords(part)))
  const whole = new RegExp(`^${parts.join(' ?\\p{L} ?')}$`, 'u')
  const key = phrases.keys().find((each) => whole.test(each))
  return key === undefined ? [] : phrases.get(key)!.map(asWhole)
}

function phrasesWithin(name: string): FoundPhrase[] {
  return placesWithin(name).flatMap(({ extent, key }) =>
    phrases.get(key)!.map((phrase) => ({ ...phrase, extent })),
  )
}

type Place = { from: number; to: number; extent: Extent; key: string }

/** Where phrases stand in a name, but for those within a longer one. */
function placesWithin(name: string): Place[] {
  const places: Place[] = []
  for (let from = 0; from < name.length; from++) {
    if (name[from] === ' ') continue
    const begins = from === 0 || name[from - 1] === ' '
    const isSpaced = spacedScript.test(name[from])
    const blank = name.indexOf(' ', from)
    const wordEnd = blank < 0 ? name.length : blank
    // Within a word, what ends it can be a phrase of its own: "Startsaldo".
    const first = begins || !isSpaced ? from + 1 : wordEnd
    const last = begins || !isSpaced ? Math.min(name.length, from + longestPhrase) : wordEnd
    for (let to = first; to <= last; to++) {
      const key = name.slice(from, to)
      if (!phrases.has(key)) continue
      const ends = to === name.length || name[to] === ' '
      // What is shorter only happens to stand there, as "dare" in "avsändare", and "No." is Vietnamese for money out.
      if (isSpaced && key.length < (begins && ends ? 3 : 5)) continue
      places.push({ from, to, extent: begins && ends ? 'words' : 'part', key })
    }
  }
  const isWithin = (one: Place, other: Place) =>
    other.from <= one.from && other.to >= one.to && other.to - other.from > one.to - one.from
  return places.filter((place) => !places.some((other) => isWithin(place, other)))
}

/** The scripts that put blanks between words, and do not join articles to them. */
const spacedScript = /[\p{Script=Latin}\p{Script=Greek}\p{Script=Cyrillic}\p{N}]/u

const phrases = phrasesOfAllLanguages()

function phrasesOfAllLanguages(): ReadonlyMap<string, readonly Phrase[]> {
  const found = new Map<string, Phrase[]>()
  for (const file of wordFilesIn('bank-words')) {
    const list = wordFile(file)
    const languages = list.get('languages')![0].split(' ')
    for (const [line, texts] of list) {
      if (!line.startsWith('h-')) continue
      const meaning = line.slice(2) as HeaderMeaning
      const names = texts.map((text) => headerWords(text.replace(/\s*[(（][^()（）]{1,12}[)）]$/, '')))
      for (const [at, text] of texts.entries()) {
        // With a unit behind it, a phrase is as good as without.
        const rank = names.indexOf(names[at])
        const key = headerWords(text)
        const known = found.get(key)?.find((phrase) => phrase.meaning === meaning)
        if (known) {
          known.rank = Math.min(known.rank, rank)
          known.languages.push(...languages)
        } else found.set(key, [...(found.get(key) ?? []), { meaning, rank, languages: [...languages] }])
      }
    }
  }
  return found
}
