import { moneyStyle } from './money-style.ts'
import {
  type DecimalMark,
  hardBlanks,
  ledgerDecimalMark,
  ledgerGroupMarks,
  type NumberReading,
  numberEnd,
  numberPattern,
  numberStart,
  readNumbers,
  valueUnder,
} from './number-text.ts'
import { currentRegion, englishCurrencyName } from './regions.ts'

/** An amount in a text; `end` is exclusive. */
export type MoneyInText = { text: string; value: number; start: number; end: number }

const directionMarks = '\\u200e\\u200f\\u061c'

/** Every amount of a text that is written the way the ledger writes its money. */
export function moneyInText(text: string): MoneyInText[] {
  const { pattern, decimalMark } = ledgerMoneyPattern()
  return Array.from(text.matchAll(pattern), ({ 0: match, index }) => {
    // From the first digit to the last: a symbol may hold a point of its own, as "kr." does.
    const size = valueUnder(/\d(?:.*\d)?/s.exec(match)![0], decimalMark)
    return {
      text: match,
      value: match.startsWith('-') ? -size : size,
      start: index,
      end: index + match.length,
    }
  }).filter(({ value }) => Number.isFinite(value))
}

type MoneyPattern = { pattern: RegExp; decimalMark: DecimalMark | null }

const dollarPattern: MoneyPattern = { pattern: /-?\$\d+(?:,+\d+)*(?:\.\d+)?/g, decimalMark: '.' }

const patternsByRegion = new Map<string, MoneyPattern>()

/** The pattern of money written in the ledger's style, and the decimal mark to read it with. */
function ledgerMoneyPattern(): MoneyPattern {
  const { code, currency } = currentRegion()
  const pattern = patternsByRegion.get(code) ?? (currency === 'USD' ? dollarPattern : patternOfStyle())
  patternsByRegion.set(code, pattern)
  return pattern
}

function patternOfStyle(): MoneyPattern {
  const style = moneyStyle()
  const decimalMark = ledgerDecimalMark()
  // Whichever apostrophe the locale data has, people type the other one too.
  const groupMarks = RegExp.escape(ledgerGroupMarks().replace(/['’]/, "'’")) + hardBlanks
  const decimals = decimalMark === null ? '' : `(?:${RegExp.escape(decimalMark)}\\d+)?`
  // No amount has so many groups. The bound keeps the time from growing with the square of a hostile text.
  const number = `\\d+(?:[${groupMarks}]+\\d+){0,30}${decimals}`
  const gap = `[ ${hardBlanks}${directionMarks}]*`
  const symbol = symbolPattern(style.symbol, '\\p{L}')
  const code = `(?<!\\p{L})${style.currency}(?!\\p{L})`
  const forms = [
    style.prefix ? symbol + gap + number : `(?<!\\d)${number}${gap}${symbol}`,
    code + gap + number,
    `(?<!\\d)${number}${gap}${code}`,
  ]
  const start = `(?:-|(?<![${directionMarks}]))[${directionMarks}]*`
  return { pattern: new RegExp(`${start}(?:${forms.join('|')})`, 'gu'), decimalMark }
}

/** A symbol as literal text. One of letters stands alone: the rand's "R" is not the end of "FOR 500". */
function symbolPattern(symbol: string, letter: string): string {
  const literal = RegExp.escape(symbol)
  return /^\p{L}+$/u.test(symbol) ? `(?<!${letter})${literal}(?!${letter})` : literal
}

/** A number with a currency mark beside it (`money`), or a bare one. */
type MoneyMention = NumberReading & { money: boolean }

/** Every number beside a currency mark; with `bare`, also the numbers without one that hold a separator. */
export function moneyMentions(text: string, { bare = false }: { bare?: boolean } = {}): MoneyMention[] {
  const number = `(${numberPattern()})`
  const mark = currencySymbolPattern()
  const blank = `[\\s${directionMarks}]`
  const forms = [
    `${mark}${blank}{0,3}${number}${numberEnd}`,
    // A mark that touches only the next number belongs to that one: "3 £20 tickets".
    `${numberStart}${number}(?!${blank}+${mark}\\d)${blank}{0,3}${mark}`,
  ]
  if (bare) forms.push(numberStart + number + numberEnd)
  const found = Array.from(text.matchAll(new RegExp(forms.join('|'), 'g')), (match) => ({
    text: match[0],
    number: match[1] ?? match[2] ?? match[3],
    start: match.index,
    end: match.index + match[0].length,
    money: match[3] === undefined,
  })).filter(({ money, number }) => money || /\D/.test(number))
  return readNumbers(found).map((reading, index) => ({ ...reading, money: found[index].money }))
}

// As a class of its own, since a caller's pattern may lack the flag that \p{L} needs.
const europeanLetter = '[A-Za-zÀ-ÖØ-öø-ɏͰ-ԯ]'

/** The currency marks people write, as a part of a larger pattern. */
export function currencySymbolPattern(): string {
  const { symbol, currency } = moneyStyle()
  const symbols = new Set(['$', '€', '£', '¥', symbol])
  return `(?:${[...symbols].map((each) => symbolPattern(each, europeanLetter)).join('|')}|\\b${currency}\\b)`
}

const currencyWords = ['dollars?', 'bucks', 'euros?', 'pounds?', 'quid', 'yen']

/** The currency words people write, in small letters, as a part of a larger pattern. */
export function currencyWordsPattern(): string {
  const name = englishCurrencyName(currentRegion().currency).toLowerCase()
  const word = name.slice(name.lastIndexOf(' ') + 1).replace(/s$/, '')
  const known = word.length <= 2 || currencyWords.some((each) => each.startsWith(word))
  return `(?:${[...currencyWords, ...(known ? [] : [`${word}s?`])].join('|')})`
}
