/*
 * Finds the words of a question that nothing read from it accounts for. `unexplainedWords`
 * rewrites the question in plain wording, takes its times out and hands it to `wordsBeyondScope`,
 * which cuts the merchants and sends the rest through `contentWords`. There the words are held
 * against the set that `explainedWords` builds from the names and aliases of the reading. What
 * survives is tested once more as a question word, a measure or a period, so an empty list means
 * that each word was accounted for.
 */
import { spellingsOf, withoutAccents } from '../../bridge/plain-letters.ts'
import { displayMerchant } from '../../budget/names/display-name.ts'
import { brandAliases } from '../../budget/names/known-merchants.ts'
import { isNamedMerchant } from '../../budget/query/worksheet.ts'
import { categoryAliases, categoryOfBankPhrase } from './category-aliases.ts'
import { normalizeDateWords } from './date-words.ts'
import { cutMerchant } from './merchant-words.ts'
import { readMetric } from './metric.ts'
import { monthWordPattern } from './month-words.ts'
import { plainKey } from './name-forms.ts'
import { readPeriod, withoutAllTime } from './period.ts'
import { inPlainWords } from './plain-wordings.ts'
import {
  commonWords,
  questionShapeWords,
  questionStopWords,
  spendingVerbWords,
  wordSet,
} from './reader-words.ts'
import type { ScopeReading } from './scope.ts'
import { type PeriodContext, withoutTimes } from './time-names.ts'

/** One word that names a month. */
const monthTokenPattern = new RegExp(`^(?:${monthWordPattern}|sepember)$`, 'i')

const possessiveEnd = /['’]s(?![\p{L}\p{N}])/gu
/**
 * A plain whole number such as "300" is not matched; `wordsBeyondScope` drops it later. The "k"
 * may not run on into a word, so "20k" goes and "20km" stays.
 */
const moneyOrDecimal = /[$€£¥]\s?\d[\d,.]*k?|\d[\d,]*\.\d+k?|\d+(?:k(?!\p{L})|\s?[千万]?円)/gu
const endMarks = /[?!.,;:"“”„()]/g
const datePart =
  /^(?:(?:19|20)\d\d|\d{1,2}(?:st|nd|rd|th)?(?:[-–]\d{1,2}(?:st|nd|rd|th)?)?|\d{4}-\d\d(?:-\d\d)?|(?:\d+[年月日](?:から|まで|[〜～~])?)+)$/i

/** The words of a text that say what it is about, as written. */
export function contentWords(text: string): string[] {
  // Amounts have to go before the end marks, which turn commas and points into spaces: "$1,234.50"
  // would otherwise leave "234" and "50" behind as words.
  return text
    .replace(possessiveEnd, '')
    .replace(moneyOrDecimal, ' ')
    .replace(endMarks, ' ')
    .split(/\s+/)
    .filter(
      (word) =>
        word !== '' &&
        !questionStopWords.has(word.toLowerCase()) &&
        !monthTokenPattern.test(word) &&
        !datePart.test(word),
    )
}

/** The content words that the things read do not explain, as written. */
export function wordsBeyondScope(text: string, things: ScopeReading): string[] {
  const explained = explainedWords(things)
  // Only known words of four letters or more explain longer words that begin with them: "rent"
  // explains "rental", but "car" must not explain "carpet".
  const explainedStarts = [...explained].filter((word) => word.length >= 4)
  const categories = categoriesOf(things)
  const { scope, among } = things
  // A Japanese shop can be written in Latin letters.
  const listed = among?.kind === 'merchant' ? among.names : []
  // The names listed in `among` are cut only if the scope itself is no named merchant.
  const shops = isNamedMerchant(scope) ? [scope] : listed.map((name) => ({ kind: 'merchant', name }) as const)
  // Shops are cut while the text is still whole, since a name of several words could not be found
  // as one after the split.
  const rest = shops.reduce((left, shop) => cutMerchant(left, shop), text)
  return contentWords(rest).filter((word) => {
    const parts = plainKey(word).split(' ')
    // A word whose key has several parts is explained if each part is. Otherwise the parts are
    // joined and tested as one, the way `explainedWords` also stores merchants without spaces.
    if (parts.length > 1 && parts.every((part) => explained.has(part))) return false
    const letters = parts.join('')
    // A word is reported only if it passes each of these tests. Beginnings count both ways, but
    // not alike: two letters that begin a known word are enough, while a known word that begins
    // this one needs four.
    return (
      letters.length > 1 &&
      !/^\d+$/.test(letters) &&
      !explained.has(letters) &&
      !explained.has(stemOf(letters)) &&
      !spendingVerbWords.has(letters) &&
      !comparisonWords.has(letters) &&
      !askingWords.has(letters) &&
      !categories.some((category) => categoryOfBankPhrase(word) === category) &&
      !explained.values().some((known) => known.startsWith(letters)) &&
      !explainedStarts.some((known) => letters.startsWith(known))
    )
  })
}

const comparisonWords: ReadonlySet<string> = wordSet(
  `larger greater usual usually average typical normal comparison against versus vs difference`,
)

const askingWords: ReadonlySet<string> = wordSet(
  `where when since why whose can could would should will might anywhere anyplace somewhere wherever together btw wow`,
)

/** The categories of a question, by themselves or beside a merchant. */
export function categoriesOf({ scope, category, among }: ScopeReading): string[] {
  return [
    ...(scope.kind === 'category' ? [scope.name] : []),
    ...(category ? [category] : []),
    ...(among?.kind === 'category' ? among.names : []),
  ]
}

function explainedWords(things: ScopeReading): ReadonlySet<string> {
  const { scope, account, category, among } = things
  const names = [account, category, scope.kind === 'all' ? undefined : scope.name]
  // A list of months adds no names, so its words are not explained here.
  if (among && among.kind !== 'month') names.push(...among.names)
  names.push(...categoriesOf(things).flatMap((name) => categoryAliases(name)))
  const merchants = scope.kind === 'merchant' ? [scope.name, ...(scope.members ?? [])] : []
  // Only the first merchant, the scope's own name, brings its brand aliases; the members count
  // just by their names.
  names.push(...merchants, ...merchants.slice(0, 1).flatMap((name) => brandAliases(name)))
  const explained = new Set<string>()
  for (const word of names.flatMap((name) =>
    spellingsOf(name ?? '')
      .map(plainKey)
      .join(' ')
      .split(' '),
  )) {
    // An unset name can come out as an empty word, whose forms would add "" and "s" to the set.
    if (word === '') continue
    // Singular and plural explain each other: "taxi" adds "taxis", and "groceries" adds "grocery".
    for (const form of [word, word.replace(/(?<=[a-z]{3})s$/, ''), `${word}s`, stemOf(word)])
      explained.add(form)
  }
  for (const name of merchants) explained.add(plainKey(displayMerchant(name) || name).replaceAll(' ', ''))
  return explained
}

function stemOf(word: string): string {
  // The order matters: "groceries" becomes "grocery", where cutting "es" first would leave
  // "groceri".
  return word.replace(/ies$/, 'y').replace(/(?:es|s)$/, '')
}

/** Those that no measure, period or wording of a question explains either. */
export function unexplainedWords(text: string, things: ScopeReading, context: PeriodContext): string[] {
  // Small letters come before the date wordings, which are matched in small letters only.
  const question = normalizeDateWords(withoutAllTime(inPlainWords(text).toLowerCase()))
  return wordsBeyondScope(withoutTimes(question, context), things).filter((word) => {
    const letters = withoutAccents(word).replace(/[^\p{L}\p{N}]/gu, '')
    return (
      letters.length > 1 &&
      !verbForms(letters).some(isQuestionWord) &&
      readMetric(word) === null &&
      !readPeriod(word, context).explicit
    )
  })
}

function isQuestionWord(word: string): boolean {
  return commonWords.has(word) || questionShapeWords.has(word)
}

/** A word and what it may be a form of: "dropped" and "dropping" of "drop", "tried" of "try", "using" of "use". */
function verbForms(word: string): string[] {
  // Each rule guesses for itself, so "dropped" gives "dropp" as well as "drop"; the caller needs
  // just one form that is a question word.
  return [
    word,
    word.replace(/(?:ed|ing|es|s)$/, ''),
    word.replace(/(\p{L})\1(?:ed|ing)$/u, '$1'),
    word.replace(/ied$/, 'y'),
    word.replace(/ing$/, 'e'),
    word.replace(/d$/, ''),
  ]
}
