import { monthNames } from '../../budget/money/day-labels.ts'
import { currentRegion } from '../../budget/money/regions.ts'
import type { PlanContext } from '../../payloads/plan-context.ts'
import { readQuotedOrAtName } from './at-names.ts'
import { merchantNames } from './ledger-names.ts'
import { monthNamesLower } from './month-words.ts'
import { holdsKey, nameLetters, plainKey, spellingsOf, withoutAccents } from './name-forms.ts'
import { numberWords, wordSet } from './reader-words.ts'
import { byRegion } from './wording.ts'

/** A message in English alone, where people put months and particles of their own language: "in Mai", "スターバックスは?" */
export function inEnglish(text: string, context: PlanContext): string {
  return withShopsForNumbers(withoutParticles(withEnglishMonths(text, context), context), context)
}

function withEnglishMonths(text: string, context: PlanContext): string {
  const { names, pattern } = ownMonths()
  return text.replace(pattern, (typed, at: number) => {
    const name = typed.toLowerCase()
    const isDoubtful = otherMeanings.has(withoutAccents(name)) || isInName(plainKey(name), context)
    const [before, after] = [text.slice(0, at), text.slice(at + typed.length)]
    const isMonth = isDoubtful ? isTimeHere(before, after) : !atShop.test(before)
    return isMonth ? monthNames[names.get(name)!] : typed
  })
}

function isInName(word: string, context: PlanContext): boolean {
  const others = [...context.categories, ...context.accounts]
  return merchantNames(context).byWord.has(word) || others.some((name) => holdsKey(plainKey(name), word))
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
    const shop = readQuotedOrAtName(`at ${typed}`, context)
    return shop?.kind === 'merchant' && shop.members?.length ? shop.name : typed
  })
}
