import { moneyStyle } from '../money/money-style.ts'
import { type MoneyInText, moneyInText } from '../money/money-text.ts'
import { currentRegion, regionTable } from '../money/regions.ts'

type Figure = { text: string; start: number; end: number }

/** An amount of money in a text, with the currency mark it bears. */
export type MoneyToken = MoneyInText & { mark: string }

/** Every amount of a text that is written as the ledger writes its money; beside dollars, also "€", "£" and "¥". */
export function moneyTokens(text: string): MoneyToken[] {
  if (currentRegion().currency !== 'USD') {
    return moneyInText(text).map((money) => ({ ...money, mark: moneyMark(money.text) }))
  }
  return Array.from(text.matchAll(symbolMoneyPattern), ({ 0: match, 1: sign, 2: mark, 3: number, index }) => {
    const size = Number(number.replaceAll(',', ''))
    return { text: match, value: sign ? -size : size, start: index, end: index + match.length, mark }
  })
}

const symbolMoneyPattern = /(-?)([$€£¥])\s?(\d(?:[\d,]*\d)?(?:\.\d+)?)/g

/** The currency mark of an amount: its text without the number. */
export function moneyMark(money: string): string {
  return money.replace(/[\d.,\s'’\u200e\u200f\u061c-]/g, '')
}

/** Every percentage of a text with its sign: "12.5%", "-12 percent". */
export function percentTokens(text: string): (Figure & { value: number })[] {
  return Array.from(text.matchAll(percentPattern), ({ 0: match, 1: sign, 2: number, index }) => {
    const size = Number(number.replace(/,(?=\d{3}(?!\d))/g, '').replace(',', '.'))
    return { text: match, value: sign ? -size : size, start: index, end: index + match.length }
  })
}

const percentPattern = /(?<![$€£¥.,\w])(-?)(\d+(?:[.,]\d+)*)\s?(?:%|percent\b)/gi

/** Every amount of a text in another currency than the ledger's. */
export function foreignMoney(text: string): Figure[] {
  // In a dollar ledger the tokens hold euros and pounds as well.
  const own = currentRegion().currency === 'USD' ? [] : moneyTokens(text)
  return Array.from(text.matchAll(foreignMoneyPattern()), ({ 0: match, index }) => {
    return { text: match, start: index, end: index + match.length }
  }).filter(({ start, end }) => !own.some((token) => start < token.end && token.start < end))
}

const foreignPatterns = new Map<string, RegExp>()

function foreignMoneyPattern(): RegExp {
  const { code, currency } = currentRegion()
  const pattern = foreignPatterns.get(code) ?? patternWithout(currency)
  foreignPatterns.set(code, pattern)
  return pattern
}

function patternWithout(ledgerCurrency: string): RegExp {
  const others = regionTable.filter(({ currency }) => currency !== ledgerCurrency)
  const marks = new Set(others.flatMap(({ code, currency }) => [currency, moneyStyle(code).symbol]))
  marks.delete('')
  marks.delete(moneyStyle().symbol)
  const longestFirst = [...marks].sort((one, other) => other.length - one.length)
  const literals = (wanted: (mark: string) => boolean) =>
    longestFirst.filter(wanted).map(RegExp.escape).join('|')
  // One of letters stands alone: "R" is not the end of "FOR 500".
  const isWord = (each: string) => /^[\p{L}.]+$/u.test(each)
  const mark = `(?<!\\p{L})(?:${literals(isWord)})(?!\\p{L})|${literals((each) => !isWord(each))}`
  const number = String.raw`\d(?:[\d,.\u00a0\u202f'’]*\d)?`
  const gap = String.raw`[ \u00a0\u202f]?`
  return new RegExp(`-?(?:(?:${mark})${gap}${number}|(?<!\\d)${number}${gap}(?:${mark}))`, 'gu')
}
