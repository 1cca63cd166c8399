import type { PlanContext } from '../../payloads/plan-context.ts'
import { categoryAliasTable } from './category-aliases.ts'
import { merchantNamedInText, merchantNames } from './ledger-names.ts'
import { transpositionDistance } from './letter-distance.ts'
import { resolveMerchant, singularizeMerchantWords } from './merchants.ts'
import { monthNamesLower, monthWordPattern } from './month-words.ts'
import { plainKey } from './name-forms.ts'
import { isReaderWord } from './reader-words.ts'
import { realWords } from './real-words.ts'

/** The mended question, and what was mended in it, as typed and as read. */
export type SpellingFixes = { text: string; fixes: { from: string; to: string }[] }

/** Mends slips against the words of the ledger, the months and the commonest words of a question. */
export function fixSpelling(question: string, context: PlanContext): SpellingFixes {
  const fixes: SpellingFixes['fixes'] = []
  const fix = (from: string, to: string) => {
    fixes.push({ from, to })
    return to
  }
  const singular = singularizeMerchantWords(question.replace(holidayInDays, ''), context)
  const dated = holidays.reduce((text, holiday) => nameMonth(text, holiday, context, fix), singular)
  const spelled = dated.replace(/\b[a-z]{2,8}\b/gi, (word) => {
    const meant = slips.get(word.toLowerCase())
    return meant ? fix(word, meant) : word
  })
  const text = spelled.replace(/(?<!\p{L})[a-z]{5,}(?!\p{L})/giu, (word, at: number) => {
    const before = spelled.slice(0, at)
    // "At Doutor" names a shop, and no doctor.
    if (/^\p{Lu}\p{Ll}/u.test(word) && /\bat\s+(?:the\s+)?$/i.test(before)) return word
    const meant = nearestWord(word.toLowerCase(), before, context)
    return meant ? fix(word, meant) : word
  })
  return { text, fixes }
}

/** The commonest words with what is typed in their place; two letters that changed places come by themselves. */
const slips = new Map(
  Object.entries({
    spend: 'spnd sped',
    spent: 'spnt',
    spending: 'spnding',
    paid: 'payed',
    earned: 'ernd',
    many: 'mny',
    much: 'mch',
    how: 'hw',
    what: 'wht',
    month: 'mnth mth moth',
    that: '',
    march: '',
    april: '',
    june: '',
    july: 'jully',
    please: 'plase plese',
    together: 'tgt togther',
  }).flatMap(([meant, typed]) =>
    [...typed.split(' '), ...withExchangedLetters(meant)].map((slip) => [slip, meant] as const),
  ),
)

function withExchangedLetters(word: string): string[] {
  return Array.from(word.slice(1), (letter, at) => word.slice(0, at) + letter + word[at] + word.slice(at + 2))
}

type Holiday = { pattern: RegExp; month: string }

// Those that last a while; "Christmas Eve" is a day that the readers know.
const holidays: readonly Holiday[] = [
  {
    pattern: /(?<!\b(?:before|after|since|until|by) )\b(?:christmas|xmas)\b(?! (?:eve|day|bonus)\b)/gi,
    month: 'december',
  },
  { pattern: /\bthanksgiving\b/gi, month: 'november' },
  { pattern: /\bhalloween\b/gi, month: 'october' },
  { pattern: /\bvalentine['’]?s\b(?! day\b)/gi, month: 'february' },
  { pattern: /\bblack friday\b/gi, month: 'november' },
]

/** "Thanksgiving week, Nov 24 to 30" tells its days, and means no whole month. */
const holidayInDays = new RegExp(
  `\\b(?:christmas|xmas|thanksgiving|halloween|black friday)(?: (?:week|weekend|break|time|holidays?))?[\\s,:(]+(?=(?:from )?${monthWordPattern}\\.? \\d\\d?\\b)`,
  'gi',
)

const beforeTime =
  /\b(?:in|for|during|over|at|on|around|last|this|since|before|after|until|of)\s+(?:the\s+)?$/i
/** "At the Christmas market" names a place, and "over the Christmas break" a time. */
const ofThing = /(?<=\b(?:the|an?|our|my) )$/i
const thing =
  /^\s+(?!(?:season|time|period|break|holidays?|weekend|weeks?|month|in|of|and|or|this|last)\b)\p{L}/iu
const year = /\b(?:last year|this year|(?:19|20)\d\d)\b/i

/** "Spending at Christmas" means December; where the holiday stands alone, its month joins the year or the end. */
function nameMonth(
  text: string,
  { pattern, month }: Holiday,
  context: PlanContext,
  fix: (from: string, to: string) => string,
): string {
  if (text.search(pattern) < 0) return text
  const merchant = merchantNamedInText(text, context)
  if (merchant !== null && merchant.search(pattern) >= 0) return text
  let isLoose = false
  const replaced = text.replace(pattern, (match, at: number) => {
    fix(match, month)
    const isThing = ofThing.test(text.slice(0, at)) && thing.test(text.slice(at + match.length))
    if (!isThing && beforeTime.test(text.slice(0, at))) return month
    isLoose = true
    return ''
  })
  const place = year.exec(replaced)?.index ?? /[\s?.!]*$/.exec(replaced)!.index
  const before = replaced.slice(0, place).trimEnd()
  const after = replaced.slice(place)
  const named = isLoose ? `${before} in ${month}${/^\w/.test(after) ? ' ' : ''}${after}` : replaced
  return named.replace(/ {2,}/g, ' ').trim()
}

/** The word of a category, month or measure that a misspelled one is nearest to, when all that are near mean the same. */
function nearestWord(word: string, before: string, context: PlanContext): string | null {
  const { targets, known } = dictionaryOf(context)
  const forms = [word, word.replace(/s$/, ''), `${word}s`, word.replace(/y$/, 'ies')]
  if (forms.some((form) => known.has(form) || merchantNames(context).byWord.has(form))) return null
  if (realWords.has(word) || isReaderWord(word)) return null
  const reach = word.length >= 9 ? 2 : 1
  const near = [...targets]
    .filter(([target]) => target[0] === word[0] && Math.abs(target.length - word.length) <= reach)
    .filter(([target, thing]) => word.length > 5 || isNearShort(word, target, thing, before))
    .map(([target, thing]) => ({ target, thing, distance: transpositionDistance(word, target) }))
    .filter(({ distance }) => distance <= reach)
    .sort((one, other) => one.distance - other.distance || other.target.length - one.target.length)
  if (near.length === 0 || near.some(({ thing }) => thing !== near[0].thing)) return null
  // "Doutor" is ドトール, and no doctor.
  return resolveMerchant(word, word, context) ? null : near[0].target
}

/** A short word is soon another one: it may lack a letter or have one too many, and be a month behind "in". */
function isNearShort(word: string, target: string, thing: string, before: string): boolean {
  const isMonth = monthNamesLower.includes(thing)
  return isMonth ? /\b(?:in|of|during|since)\s+$/i.test(before) : target.length !== word.length
}

type Dictionary = {
  /** What may be meant, and the month or category that it stands for. */
  targets: ReadonlyMap<string, string>
  /** Words that are never changed. */
  known: ReadonlySet<string>
}

const dictionaries = new WeakMap<readonly string[], Dictionary>()

function dictionaryOf({ categories, accounts }: PlanContext): Dictionary {
  const dictionary = dictionaries.get(categories) ?? compile(categories, accounts)
  dictionaries.set(categories, dictionary)
  return dictionary
}

function compile(categories: readonly string[], accounts: readonly string[]): Dictionary {
  const targets = new Map<string, string>(monthNamesLower.map((month) => [month, month]))
  const known = new Set([...categories, ...accounts].flatMap(wordsOf))
  const learn = (word: string, category: string) => {
    known.add(word)
    if (word.length >= 5 && !targets.has(word)) targets.set(word, category)
  }
  // A lost "average" or "yesterday" would leave a true figure that answers another question.
  for (const word of shapeWords) learn(word, word.replace(/(?:ies|y|s)$/, ''))
  // Names first: "travel" is the category's own before it is an everyday word of another.
  for (const category of categories) for (const word of wordsOf(category)) learn(word, category)
  for (const category of categories)
    for (const word of (categoryAliasTable.get(category) ?? []).flatMap(wordsOf)) learn(word, category)
  for (const word of accounts.flatMap(wordsOf)) learn(word, word)
  for (const target of targets.keys()) known.add(target)
  return { targets, known }
}

/** Words that decide which figure is told, and for when. */
const shapeWords = `
  average balance before beginning biggest budget categories category cheapest checking counting current
  during excluding expenses expensive friday highest income largest latest leaving lowest merchant
  merchants monday monthly months newest number outgoings payment payments please previous priciest
  purchase purchases quarter recent saturday second smallest spending summer sunday thursday transaction
  transactions tuesday wednesday weekend without yesterday
`
  .trim()
  .split(/\s+/)

function wordsOf(name: string): string[] {
  return plainKey(name).match(/[a-z]+/g) ?? []
}
