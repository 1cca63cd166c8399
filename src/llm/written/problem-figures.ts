import { currencyDecimals, moneyStyle } from '../../budget/money/money-style.ts'
import { currencySymbolPattern, currencyWordsPattern } from '../../budget/money/money-text.ts'
import { type NumberReading, numbersInText } from '../../budget/money/number-text.ts'
import { currentRegion, englishCurrencyName } from '../../budget/money/regions.ts'
import { amountsInDigits } from '../reader/amount-words.ts'
import { byRegion } from '../reader/wording.ts'
import { type Unit, unitOf, unitWord } from './time-units.ts'

/**
 * What a number of a question tells: M money, R money by time ("$300 a month"), P a percentage, T a time ("2 years"),
 * W how many share, N how many things, F how often in a time ("3 coffees a week"), H hours of work in a time.
 */
export type Mark = 'M' | 'R' | 'P' | 'T' | 'W' | 'N' | 'F' | 'H'

export type ProblemFigure = {
  mark: Mark
  value: number
  /** That of a time, or of what is told by time. */
  unit?: Unit
  /** Where its mark stands in the text of the problem. */
  place: number
  /** Where its number stands in the source. */
  start: number
  end: number
}

/** A question that may be a sum. */
export type Problem = {
  /** Its words in small letters, with the mark of each figure in the place of its number. */
  text: string
  /** The marks in the order of the alphabet. A kind of sum takes exactly these, so that no number is passed over. */
  marks: string
  figures: readonly ProblemFigure[]
  /** The currency that was typed; null where there are only numbers. */
  currency: string | null
  /** The question with its numbers in digits. */
  source: string
}

/** Numbers that can be read in two ways, where the question does not tell which is meant. */
type UnclearNumbers = { unclear: readonly NumberReading[] }

/** Reads a question with each of its numbers; null when one of them tells nothing that a sum can use. */
export function readProblem(question: string): Problem | UnclearNumbers | null {
  const source = numbersInDigits(question)
  // Read apart from the amounts: "4.5%" proves nothing about "1.200 €".
  const numbers = numbersInText(source.replace(percentage, (text) => ' '.repeat(text.length)))
  if (numbers.some(({ value }) => !Number.isFinite(value))) return null
  const unclear = numbers.filter(isUnclear)
  if (unclear.length > 0) return { unclear }
  const percentages = Array.from(source.matchAll(percentage), ({ 0: text, 1: number, index }) => ({
    ...{ mark: 'P' as const, value: Number(number.replace(',', '.')) },
    ...{ start: index, end: index + text.length },
  }))
  const found = [
    ...percentages,
    ...numbers.map(({ value, start, end }) => ({ mark: null, value, start, end })),
  ]
    .filter((number) => !isYear(number, source))
    .sort((one, other) => one.start - other.start)
  return found.length === 0 || found.length > 12 ? null : markFigures(source, found)
}

const percentage = /(?<![\w.,])(\d*[.,]?\d+)\s?(?:%|percent\b|per cent\b|pct\b)/g

/** Where the comma is the decimal mark, "1,200 €" may be either, and nobody should read a sum over the wrong one. */
function isUnclear({ unproved }: NumberReading): boolean {
  return unproved && currentRegion().currency !== 'USD' && currencyDecimals() < 3
}

const yearBefore =
  /\b(?:in|by|until|till|since|before|during|(?:end|start) of|[a-z]*(?:uary|march|april|may|june|july|august|ember|october)) $/

/** "By 2027" is no amount. */
function isYear(
  { value, start, end }: { value: number; start: number; end: number },
  source: string,
): boolean {
  return end - start === 4 && value >= 1900 && value < 2100 && yearBefore.test(source.slice(0, start))
}

const companion =
  '(?:wife|husband|partner|girlfriend|boyfriend|friend|roommate|flatmate|housemate|brother|sister|colleague)'

const wordsForNumbers: readonly [RegExp, string | ((...match: string[]) => string)][] = [
  [/[’‘]/g, "'"],
  [/(?<=\d)\s*[x×*]\s*(?=[$€£¥]?\s?\d)/g, ' * '],
  [/(?<=\d)\s*\+\s*(?=[$€£¥(]?\s?\d)/g, ' + '],
  // "50 cents on the dollar" is a half.
  [/\b(\d+) cents? (?:per|on|for) (?:the |every |each )?(?:dollar\b|\$\s?1\b)(?!\.?\d)/g, '$1%'],
  [/(?<=[$€£¥]\s?)(\d+(?:[.,]\d+)?)\s?m(?:illion|il)?\b/g, (_, number) => millions(number)],
  [/(?<!\S)(\d+(?:[.,]\d+)?)\s(?:million|mil)\b/g, (_, number) => millions(number)],
  // "Half of $350" is a sum with a sign.
  [
    /\b(half|(?:an?|one) (?:third|quarter|fifth|tenth)|two thirds|three quarters|double|twice|triple) (?:of )?(?=([$€£¥]?\s?\d[\d.,]*\d(?:\s?[$€£¥])?))\2/g,
    (_, part, amount) => `${amount} ${signsOfParts[part.replace(/^(?:an|one) /, 'a ')]}`,
  ],
  [new RegExp(`\\bmy ${companion} and (?:i|me)\\b|\\b(?:i|me) and my ${companion}\\b`, 'g'), '2 people'],
  [/\bone (?=(?:hour|day|week|month|year)s?\b)/g, '1 '],
  [/\b(for|after|in|over|within) an? (?:whole |full )?(?=(?:day|week|month|year)\b)/g, '$1 1 '],
]

/** A question in small letters with its numbers in digits. */
function numbersInDigits(question: string): string {
  let text = question.toLowerCase().trim()
  for (const [pattern, digits] of wordsForNumbers) text = text.replace(pattern, digits as string)
  return amountsInDigits(text).replace(smallNumber, (word) => String(smallNumbers.indexOf(word) + 2))
}

const signsOfParts: Record<string, string> = {
  ...{ half: '/ 2', 'a third': '/ 3', 'a quarter': '/ 4', 'a fifth': '/ 5', 'a tenth': '/ 10' },
  ...{ 'two thirds': '* 2 / 3', 'three quarters': '* 3 / 4', double: '* 2', twice: '* 2', triple: '* 3' },
}

function millions(number: string): string {
  return String(Math.round(Number(number.replace(',', '.')) * 1_000_000))
}

const smallNumbers =
  'two three four five six seven eight nine ten eleven twelve thirteen fourteen fifteen sixteen seventeen eighteen nineteen twenty'.split(
    ' ',
  )
const smallNumber = new RegExp(`\\b(?:${smallNumbers.join('|')})\\b`, 'g')

type Found = { mark: Mark | null; value: number; start: number; end: number; unit?: Unit }

// While words are still read, a letter of no script stands for each figure.
const firstLetter = 0xe000
const letter = '[\\ue000-\\ue0ff]'
const letterOf = (at: number) => String.fromCharCode(firstLetter + at)

function markFigures(source: string, figures: Found[]): Problem | null {
  const figureIn = (match: string) => figures[match.charCodeAt(match.search(letter)) - firstLetter]
  let [text, end] = ['', 0]
  for (const [at, figure] of figures.entries()) {
    text += source.slice(end, figure.start) + letterOf(at)
    end = figure.end
  }
  text += source.slice(end)
  // A number inside a word, such as "401k" or "b12", is none that was read.
  if (/\d/.test(text)) return null

  const currencies = new Set<string>()
  text = text.replace(moneyMarks(), (match) => {
    const figure = figureIn(match)
    figure.mark = 'M'
    const found = match.match(letter)![0]
    currencies.add(currencyOf(match.replace(found, '').trim()))
    return found
  })
  // Nothing here turns one into another.
  if (currencies.size > 1) return null

  for (const { mark, of, pattern, more = 0 } of wordings) {
    text = text.replace(pattern, (match: string, unit: unknown) => {
      const figure = figureIn(match)
      if (!of.includes(figure.mark)) return match
      Object.assign(figure, { mark, value: figure.value + more })
      if (typeof unit === 'string') figure.unit = unitOf(unit)
      return match.match(letter)![0]
    })
  }
  for (const [at, figure] of figures.entries()) {
    figure.mark ??= bareMark(figure.value, text, text.indexOf(letterOf(at)), currencies.size > 0)
  }
  const marked = figures.map((figure, at) => ({
    ...figure,
    mark: figure.mark!,
    place: text.indexOf(letterOf(at)),
  }))
  return {
    text: text.replace(new RegExp(letter, 'g'), (found) => figureIn(found).mark!),
    marks: marked
      .map(({ mark }) => mark)
      .sort()
      .join(''),
    figures: marked,
    currency: [...currencies][0] ?? null,
    source,
  }
}

const moneyMarks = byRegion(() => {
  const sign = `(?:${currencySymbolPattern()}|\\b(?:usd|eur|gbp|jpy)\\b)`
  return new RegExp(`${sign}\\s?${letter}|${letter}\\s?(?:${sign}|${currencyWordsPattern()}\\b)`, 'gi')
})

const currencyNames: readonly [RegExp, string][] = [
  [/^(?:\$|usd|dollars?|bucks)$/, 'USD'],
  [/^(?:€|eur|euros?)$/, 'EUR'],
  [/^(?:£|gbp|pounds?|quid)$/, 'GBP'],
  [/^(?:¥|jpy|yen)$/, 'JPY'],
]

/** What a sign or a name means; the ledger's own currency, where it bears the same. */
function currencyOf(name: string): string {
  const { symbol, currency } = moneyStyle()
  const ownName = englishCurrencyName(currency).toLowerCase()
  const word = name.replace(/^bucks$/, 'dollar').replace(/s$/, '')
  if (name === symbol.toLowerCase() || ownName.endsWith(word)) return currency
  return currencyNames.find(([pattern]) => pattern.test(name))?.[1] ?? currency
}

type Wording = { mark: Mark; of: readonly (Mark | null)[]; pattern: RegExp; more?: number }

const people =
  '(?:friends|colleagues|roommates|housemates|flatmates|co-?workers|others|other people|people|kids|children|buddies|mates|cousins|siblings|sisters|brothers|neighbou?rs)'
const self = '(?:i|me|myself)'
const by = '(?:an?|per|each|every)'
const notBetween =
  '(?!(?:how|what|whats|is|was|that|it|much|makes?|earns?|get|costs?|yields?|gives?|be|to|in|at|and|or|over)\\b)'

/** What the words around a number make of it, each in what the ones before it left. */
const wordings: readonly Wording[] = [
  {
    mark: 'W',
    of: [null],
    more: 1,
    pattern: around(
      `# (?:other )?${people}(?: and |, | plus )${self}`,
      `${self}(?: and|,| plus) (?:my |our )?# (?:other )?${people}`,
      `with (?:my |our )?# (?!people)(?:other )?${people}`,
    ),
  },
  {
    mark: 'W',
    of: [null],
    pattern: around(
      `#[ -](?:of us|persons?|ways?|guests|diners|adults|heads|${people})(?: including ${self})?`,
      `we(?:'re| are) #`,
      'split (?:by|between|among) #',
    ),
  },
  { mark: 'H', of: [null], pattern: around(`# (?:hours?|hrs?) ${by} (day|week|month)`) },
  { mark: 'T', of: [null], pattern: around(`#[ -]?(${unitWord})`) },
  { mark: 'F', of: [null], pattern: around(`# (?:times|[a-z]+s) ${by} (day|week|month|year)`) },
  { mark: 'R', of: ['M', null], pattern: around(`#(?: ${by} |/ ?| )(${unitWord})`) },
  // "Monthly expenses of $3,000"
  {
    mark: 'R',
    of: ['M', null],
    pattern: around(
      `(?<=\\b(daily|weekly|monthly|yearly|annual) ${notBetween}[a-z]+ (?:of |is |are |was |were )?)#`,
    ),
  },
  // "$75 extra every week", but not "$75, how much a week".
  {
    mark: 'R',
    of: ['M'],
    pattern: around(`#(?=(?: ${notBetween}[a-z]+){1,3} ${by} (hour|day|week|month|year)\\b)`),
  },
]

/** Matches in whole words, with "#" for a number. */
function around(...words: string[]): RegExp {
  return new RegExp(`(?<![a-z])(?:${words.join('|').replaceAll('#', letter)})(?![a-z])`, 'g')
}

const countBefore = /(?:[*/]|\b(?:times|by|into|between|among)) ?$/
const things =
  /^ (?!(?:is|was|as|plus|minus|times|less|this|versus|vs|us|has|was|savings?|bonus)\b)(?:[a-z]+ )?[a-z]+s\b/

/** Beside amounts with a currency a bare number counts something, unless it is as large as an amount. */
function bareMark(value: number, text: string, place: number, hasMoney: boolean): Mark {
  if (countBefore.test(text.slice(0, place))) return 'N'
  const after = text.slice(place + 1)
  if (things.test(after) && Number.isInteger(value)) return 'N'
  return hasMoney && value < 100 && Number.isInteger(value) ? 'N' : 'M'
}
