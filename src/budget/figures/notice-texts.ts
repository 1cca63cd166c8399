/*
 * Words the notices in English and hands out the set of texts for a language. A caller picks a set
 * once, then calls the title and the body of a notice with the same arguments whichever language
 * it got. The English object is also the source of the shared type, which the Japanese one is
 * checked against. The functions only build strings: amounts go in as they come, while names, days
 * and months pass through helpers first.
 */
import type { Language } from '../../state/language.ts'
import { formatMonthLabel, shortDayLabel } from '../money/day-labels.ts'
import { nameInAnswer } from '../names/name-in-answer.ts'
import { cadences } from './cadences.ts'
import { japaneseNoticeTexts } from './notice-texts-ja.ts'

/** The words of the notices. Amounts come written; names, days and months as the ledger has them. */
export function noticeTextsIn(language: Language): NoticeTexts {
  return texts[language]
}

/**
 * Taken from the English object, so a changed parameter there is checked against the Japanese
 * texts too. Those import only this type, which leaves no import cycle at run time.
 */
export type NoticeTexts = typeof englishNoticeTexts

const day = shortDayLabel
const month = (key: string) => formatMonthLabel(key)
/**
 * A clause that opens with a comma and has no full stop, since the sentence around it goes on to
 * end itself.
 */
const mostly = (name: string | undefined) => (name ? `, mostly ${nameInAnswer(name)}` : '')

/**
 * The parameters need their types written out: the object cannot be annotated with `NoticeTexts`,
 * which is derived from it.
 */
const englishNoticeTexts = {
  duplicate: {
    title: (merchant: string) => `${nameInAnswer(merchant)} charged twice`,
    body: (amount: string, earlier: string, later: string) =>
      `${amount} ${earlier === later ? `twice on ${day(later)}` : `on ${day(earlier)} and again on ${day(later)}`}.`,
  },
  price: {
    title: (merchant: string, change: 'varies' | 'up' | 'down') => {
      const words = { varies: 'is above its usual', up: 'went up', down: 'went down' }
      return `${nameInAnswer(merchant)} ${words[change]}`
    },
    varies: (now: string, on: string, usual: string) => `${now} on ${day(on)}, against a usual ${usual}.`,
    // `cadence` has to be a key of `cadences`; for another one the lookup gives undefined and
    // reading `words` throws.
    moved: (before: string, now: string, cadence: string) =>
      `${before} to ${now} ${cadences.get(cadence)!.words}.`,
  },
  over: {
    title: (category: string) => `${nameInAnswer(category)} is past its target`,
    body: (spent: string, planned: string, others: number) =>
      `${spent} against ${planned} planned${others > 0 ? `, and ${others} more` : ''}.`,
  },
  pace: {
    title: (category: string) => `${nameInAnswer(category)} is running ahead`,
    body: (now: string, dayNumber: number, before: string, previous: string, merchant: string | undefined) =>
      `${now} by day ${dayNumber} against ${before} at the same point in ${month(previous)}${mostly(merchant)}.`,
  },
  delta: {
    /** `change` is how many times as much it is, or by how many percent it differs. */
    title: (key: string, isUp: boolean, change: { times: number } | { percent: number }) =>
      `${month(key)} is ${isUp ? 'up' : 'down'} ${'times' in change ? `${change.times} times` : `${change.percent}%`}`,
    /** `dayNumber` while the month runs, else null. */
    body: (
      now: string,
      then: string,
      previous: string,
      dayNumber: number | null,
      name: string | undefined,
    ) =>
      dayNumber === null
        ? `${now} against ${then} in ${month(previous)}${mostly(name)}.`
        : `${now} by day ${dayNumber} against ${then} at the same point in ${month(previous)}${mostly(name)}.`,
  },
  newMerchant: {
    // In the body, one charge goes without a count, while three add "over 3 charges"; `known`
    // follows as a sentence of its own.
    title: (merchant: string) => `First charge from ${nameInAnswer(merchant)}`,
    /** `known` tells in English who the merchant is. */
    body: (amount: string, charges: number, key: string, category: string, known: string | null) =>
      `${amount}${charges > 1 ? ` over ${charges} charges` : ''} in ${month(key)}, filed under ${nameInAnswer(category)}.${known ? ` ${known}` : ''}`,
  },
  largest: {
    title: (merchant: string) => `Biggest one-off charge: ${nameInAnswer(merchant)}`,
    body: (amount: string, on: string, category: string) =>
      `${amount} on ${day(on)}, ${nameInAnswer(category)}.`,
  },
  renewal: {
    // Here `on` is the day the next charge is expected, but in both bodies it is the day of the
    // last one.
    title: (merchant: string, on: string) => `${nameInAnswer(merchant)} due around ${day(on)}`,
    varies: (last: string, on: string) => `Last time it was ${last}, on ${day(on)}.`,
    steady: (amount: string, cadence: string, on: string) =>
      `${amount} ${cadences.get(cadence)!.words}, last charged on ${day(on)}.`,
  },
}

/**
 * Stands below the English texts because it reads them while the module loads. A language added to
 * `Language` needs an entry here to compile.
 */
const texts: Readonly<Record<Language, NoticeTexts>> = { en: englishNoticeTexts, ja: japaneseNoticeTexts }
