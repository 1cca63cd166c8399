import { moneyStyle } from '../../budget/money/money-style.ts'
import { currencyWordsPattern, moneyMentions } from '../../budget/money/money-text.ts'
import { numberWords } from './reader-words.ts'
import { byRegion } from './wording.ts'

/** A text in small letters with its amounts in digits and their bounds in words: "a hundred dollars", "1k", "> 50", "100+". */
export function amountsInDigits(text: string): string {
  return text
    .replace(signs, (sign) => ` ${wordsOfSigns[sign.trim()]} `)
    .replace(andMore, '$1 or more')
    .replace(shortThousands, (_, number: string, unit: string) => timesDigits(number, scales[unit.trim()]))
    .replace(numberInWords(), (number) => String(valueOfWords(number)))
    .replace(/(?<=\d)\s?円/g, ' yen')
}

const wordsOfSigns: Record<string, string> = {
  '>=': 'at least',
  '≥': 'at least',
  '>': 'over',
  '<=': 'at most',
  '≤': 'at most',
  '<': 'under',
}
const signs = /\s*(?:[<>]=?|[≤≥])\s*(?=[$€£¥]?\s?\d)/g
const andMore = /((?<![\p{L}\d])[$€£¥]?\d[\d.,]*)\+(?=\s|$)/gu

const scales: Record<string, number> = { k: 1000, grand: 1000, thousand: 1000, 千: 1000, 万: 10_000 }
const shortThousands =
  /(?<![\p{L}\d.,])((?:[$€£¥]\s?)?\d+(?:[.,]\d)?)(\s?(?:千|万)|(?<!401)k(?![\p{L}\d]|\s(?:run|race|walk)\b)|\s(?:grand|thousand)\b)/gu

function timesDigits(number: string, scale: number): string {
  const [, mark, digits] = /^(\D*)(.*)$/.exec(number)!
  return `${mark}${Math.round(Number(digits.replace(',', '.')) * scale)}`
}

const ones = [...numberWords, ...'thirteen fourteen fifteen sixteen seventeen eighteen nineteen'.split(' ')]
const tens = 'twenty thirty forty fifty sixty seventy eighty ninety'.split(' ')
const small = [...ones, ...tens].join('|')
const scale = 'hundred|thousand|grand'

/** A number in words, as a part of a larger pattern. */
export const numberWordsPattern = `(?:${small}|${scale})(?:(?:\\s+and)?[\\s-]+(?:${small}|${scale}))*`

const numberInWords = byRegion(() => {
  // "A hundred" is an amount by itself, "ten" only before its currency.
  return new RegExp(
    `\\b(?:(?<=(?:over|under|than|least|most)\\s)a(?=\\s+${currencyWordsPattern()}\\b)|(?:an?\\s+)?${numberWordsPattern}(?=\\s+(?:${currencyWordsPattern()}|per ?cent)\\b)|(?:an?|${small})\\s+(?:${scale})(?:(?:\\s+and)?[\\s-]+(?:${small}|${scale}))*)\\b`,
    'g',
  )
})

/** The first amount of money that a text names: "$900", "900 dollars", "two thousand bucks"; null without one. */
export function amountNamed(text: string): number | null {
  const marked = amountsInDigits(text.toLowerCase()).replace(currencyBehind(), ` ${moneyStyle().symbol}`)
  // In small letters "CHF 900" has lost its mark.
  return [marked, text].flatMap((each) => moneyMentions(each)).find(({ money }) => money)?.value ?? null
}

const spentNumber =
  /(?<=\b(?:for|spend|costs?|costing) (?:about |around |another |some )?)\d[\d.,]*(?=[\s?.!]*$|(?: more)? (?:on|this|today|tonight|more)\b)/i

/** "Can I afford a sofa for 900?" Any mark makes an amount of the number. */
export function withCurrency(text: string): string {
  return text.replace(spentNumber, '$$$&')
}

const currencyBehind = byRegion(() => new RegExp(`(?<=\\d)\\s?${currencyWordsPattern()}\\b`, 'g'))

/** 25 for "twenty-five", 100 for "a hundred". */
export function valueOfWords(number: string): number {
  // "Under a dollar"
  if (number === 'a') return 1
  let [sum, part] = [0, 0]
  for (const word of number.split(/[\s-]+/)) {
    if (word === 'hundred') part = (part || 1) * 100
    else if (word === 'thousand' || word === 'grand') [sum, part] = [sum + (part || 1) * 1000, 0]
    else if (ones.includes(word)) part += ones.indexOf(word) + 1
    else if (tens.includes(word)) part += (tens.indexOf(word) + 2) * 10
  }
  return sum + part
}
