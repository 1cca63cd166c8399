import { spellingsOf, withoutAccents } from '../../bridge/plain-letters.ts'
import { monthNames } from '../../budget/money/day-labels.ts'
import { ledgerDecimalMark } from '../../budget/money/number-text.ts'
import { currentRegion } from '../../budget/money/regions.ts'
import type { PlanContext } from '../../payloads/plan-context.ts'
import { ownLanguage } from './country-words.ts'
import { isWordOfName, merchantNames, wholeNames } from './ledger-names.ts'
import { monthNamesLower } from './month-words.ts'
import { isPlainWord, nameLetters, plainKey } from './name-forms.ts'
import { numberWords, wordSet } from './reader-words.ts'
import { byRegion } from './wording.ts'

/** A message in English alone, where people put months and particles of their own language: "in Mai", "スターバックスは?" */
export function inEnglish(text: string, context: PlanContext): string {
  const dated = withoutGermanWords(withWrittenDays(withEnglishMonths(text, context)), context)
  return withShopsForNumbers(withoutParticles(dated, context), context)
}

/** "And in der Apotheke?", "beim Friseur": behind other names these words belong to them, as in "Gasthof zum Löwen". */
function withoutGermanWords(text: string, context: PlanContext): string {
  if (ownLanguage() !== 'de') return text
  const joined = isWordOfName('und', context) ? text : text.replace(/(?<![\p{L}\p{N}-])und(?=\s)/giu, 'and')
  return joined.replace(germanBeforeName, (typed, at: number) => {
    const [before] = /[\p{L}\p{N}]+(?=\s+$)/u.exec(joined.slice(0, at)) ?? []
    if (before !== undefined && !isPlainWord(before)) return typed
    const word = typed.split(/\s/)[0].toLowerCase()
    const next = /^\p{L}+/u.exec(joined.slice(at + typed.length))![0]
    const english = word === 'im' && monthNames.includes(next) ? 'in' : germanPrepositions.get(word)
    return english === undefined ? '' : `${english} `
  })
}

const germanPrepositions = new Map(
  Object.entries({
    für: 'for',
    fürs: 'for',
    vom: 'from',
    bei: 'at',
    beim: 'at',
    im: 'at',
    in: 'at',
    mein: 'my',
    meine: 'my',
    unser: 'our',
    unsere: 'our',
  }),
)
const germanBeforeName =
  /(?<![\p{L}\p{N}-])(?:(?:[Ff]ürs?|[Vv]om|[Bb]eim?|[Ii]m|[Mm]eine?|[Uu]nsere?)(?:\s+(?:der|die|das|dem|den))?|[Ii]n (?:der|dem|den)|der|die|das|dem|den)\s+(?=\p{Lu}\p{Ll})/gu

/** "From 16.3. till 31.3." has two dates, and no sentence ends behind the first. */
function withWrittenDays(text: string): string {
  if (ledgerDecimalMark() !== ',') return text
  return text
    .replace(dayOfMonth, '$1 ')
    .replace(dayAndMonth, (typed, day: string, month: string, next: string | undefined) => {
      const name = monthNames[Number(month) - 1]
      if (name === undefined || Number(day) < 1 || Number(day) > 31) return typed
      return `${name} ${Number(day)}${next && isPlainWord(next) ? '.' : ''}`
    })
}

/** "2. May" */
const dayOfMonth = new RegExp(
  `(?<![\\p{L}\\p{N}.,/-])(\\d{1,2})\\.\\s?(?=(?:${monthNames.join('|')})(?!\\p{L}))`,
  'gu',
)
const dayAndMonth =
  /(?<![\p{L}\p{N}.,/-])(\d{1,2})\.\s?(\d{1,2})\.(?=\s+(\p{Lu}\p{Ll}+)|\s|[?!,]|$)(?!\s?(?:20)?\d\d(?!\d|\.))/gu

function withEnglishMonths(text: string, context: PlanContext): string {
  const { names, pattern } = ownMonths()
  return text.replace(pattern, (typed, at: number) => {
    const name = typed.toLowerCase()
    const isDoubtful = otherMeanings.has(withoutAccents(name)) || isWordOfName(plainKey(name), context)
    const [before, after] = [text.slice(0, at), text.slice(at + typed.length)]
    const isMonth = isDoubtful ? isTimeHere(before, after) : !atShop.test(before)
    return isMonth ? monthNames[names.get(name)!] : typed
  })
}

/** The long names of the months in the language of the country, in each of its forms. Short ones mean too much else. */
const ownMonths = byRegion(() => {
  const names = new Map<string, number>()
  // Many languages write a month otherwise beside a day.
  const forms = [{}, { day: 'numeric' }, { year: 'numeric' }] as const
  for (const form of forms) {
    const format = new Intl.DateTimeFormat(currentRegion().locale, {
      month: 'long',
      timeZone: 'UTC',
      ...form,
    })
    for (const index of monthNames.keys()) {
      const parts = format.formatToParts(Date.UTC(2024, index, 15))
      const name = parts.find(({ type }) => type === 'month')!.value.toLowerCase()
      for (const spelling of [name, withoutAccents(name), ...spellingsOf(name)])
        if (/\p{L}/u.test(spelling) && !monthNamesLower.includes(spelling)) names.set(spelling, index)
    }
  }
  const longestFirst = [...names.keys()].toSorted((one, other) => other.length - one.length)
  const anyName = longestFirst.map(RegExp.escape).join('|') || '(?!)'
  return { names, pattern: new RegExp(`(?<![\\p{L}\\p{N}])(?:${anyName})(?![\\p{L}\\p{N}])`, 'giu') }
})

/** Months that are also an English word, a shop or a person. */
const otherMeanings = wordSet('avril augusta jula julio mac maja marca marco mars mart marts mayo nisan')

const atShop = /(?<!\p{L})at\s+$/iu

function isTimeHere(before: string, after: string): boolean {
  return timeBefore.test(before) || (aloneBefore.test(before) && /^\s*(?:(?:19|20)\d\d)?\W*$/u.test(after))
}

const timeBefore =
  /(?<!\p{L})(?:in|during|of|since|until|till|before|after|last|this|next|early|mid|late|\d+\.?)\s+$/iu
const aloneBefore = /^\W*(?:(?:and|or|but|what about|how about)\s+)*$/iu

/** What Japanese puts behind the name that it asks about. */
const particle = /(?<![\p{L}\p{N}ー])([\p{L}\p{N}ー]+?)(?:は|を|の|も|って|で)(?=[\s?？。!]|$)/gu

function withoutParticles(text: string, context: PlanContext): string {
  const { byLetters } = merchantNames(context)
  const isName = (name: string) => byLetters.has(nameLetters(plainKey(name).split(' ')))
  return text.replace(particle, (typed, name: string) => {
    // Behind hiragana it may belong to a name that the ledger lacks.
    const isOpen = /\p{Script=Hiragana}$/u.test(name) && !isName(name)
    return isOpen || isName(typed) ? typed : name
  })
}

/** "Seven this month?", "at Seven": a number with its capital that counts nothing is the shop that begins with it. */
const numberAlone = new RegExp(
  `(?<!(?:top|last|first|past|next|the|all|these|those|of)\\s+)(?<![\\p{L}\\p{N}-])(?:${numberWords
    .slice(1)
    .map((word) => word[0].toUpperCase() + word.slice(1))
    .join('|')})(?=\\s*(?:[?.!,]|$)|\\s+(?:in|on|and|or|this|last|yesterday|today|since|during)\\b)`,
  'gu',
)

function withShopsForNumbers(text: string, context: PlanContext): string {
  return text.replace(numberAlone, (typed) => {
    const [shop] = wholeNames(typed, context)
    return shop?.merchants[0].display ?? typed
  })
}
