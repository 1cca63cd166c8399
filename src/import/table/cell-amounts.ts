import type { CurrencyStyle } from '../../budget/money/money-style.ts'
import { type DecimalMark, decimalSeparatorOf } from '../../budget/money/number-text.ts'
import { regionTable } from '../../budget/money/regions.ts'
import { isAccountNumber } from '../../budget/names/account-numbers.ts'
import { isDateLike } from './cell-dates.ts'
import { narrowText } from './fold-text.ts'
import { olderReadingMode } from './older-reading.ts'

// No amount is longer, and what is longer need not be tried.
const longestAmount = 80

/** The signed number of an amount cell as the file writes it; null for any other text. */
export function parseAmount(cell: string, mark: DecimalMark | null = null): number | null {
  const bare = cell.replace(/[$£€¥\s'’]+/g, '')
  const plain = plainAmount.exec(bare)
  if (plain && (plain[1] === undefined || mark === null || plain[1] === mark)) {
    // Adding 0 takes the sign from "-0.00".
    return Number(plain[1] === ',' ? bare.replace(',', '.') : bare) + 0
  }
  const { digits, negative } = signAndDigits(cell)
  if (!/^[\d.,]+$/.test(digits)) return null
  const number = withDecimalPoint(digits, mark)
  if (!/^(?:\d+\.?\d*|\.\d+)$/.test(number)) return null
  const value = Number(number)
  return negative && value !== 0 ? -value : value
}

/** What most cells hold. */
const plainAmount = /^-?\d{1,15}(?:([.,])\d{1,2})?$/

/** An amount in steps: each takes from the text what it understands of its sign. */
function signAndDigits(cell: string): { digits: string; negative: boolean } {
  let text = narrowText(cell.trim())
  if (text.length > longestAmount || !/\d/.test(text) || holdsLongWord.test(text)) {
    return { digits: '', negative: false }
  }
  let negative = false
  const turnAt = (sign: RegExp) => {
    const rest = text.replace(sign, '')
    if (rest !== text) negative = !negative
    text = rest
  }

  if (text.startsWith('(') && text.endsWith(')')) {
    negative = true
    text = text.slice(1, -1).trim()
  }
  turnAt(/(?<=\d)[-−]$/)
  turnAt(/^[-−]/)
  text = text.replace(/^\+/, '')
  if (hasLetters.test(text)) {
    if (/\bDR$/i.test(text)) negative = true
    text = withoutUnits(text.replace(/\b[DC]R$/i, '').replace(currencyCodes, ''))
  } else if (unitSigns.test(text)) text = withoutUnits(text)
  text = text.replace(/[$£€¥\s'’]+/g, '')
  // A sign between the currency and the number shows only now.
  turnAt(/^[-−]/)
  turnAt(/(?<=\d)[-−]$/)
  return { digits: text.replace(/^\+/, ''), negative }
}

function withDecimalPoint(digits: string, mark: DecimalMark | null): string {
  const decimal = mark ?? decimalMarkOf(digits)
  if (decimal === ',') return digits.replaceAll('.', '').replaceAll(',', '.')
  return digits.replaceAll(',', '')
}

/** The decimal mark of a number that stands alone: of two different marks the later one. */
function decimalMarkOf(digits: string): DecimalMark {
  const comma = digits.lastIndexOf(',')
  const point = digits.lastIndexOf('.')
  if (comma < 0) return '.'
  if (point >= 0) return comma > point ? ',' : '.'
  // A comma alone groups thousands, unless the digits around it cannot be such groups.
  return /^\d*,\d{1,2}$/.test(digits) || decimalSeparatorOf(digits) === ',' ? ',' : '.'
}

/** The currencies whose codes stand in amounts most often. */
export const amountCurrencyCodes: readonly string[] = (
  'USD EUR GBP JPY CAD AUD CHF SEK NOK DKK PLN CZK HUF INR BRL MXN ZAR TRY KRW CNY SGD HKD NZD AED SAR TND MAD EGP ' +
  'NGN KES THB VND IDR MYR PHP'
).split(' ')

const knownCurrencyCodes = new Set([...amountCurrencyCodes, ...regionTable.map(({ currency }) => currency)])

/** Whether a text is the code of a currency that some region uses, in capitals. */
export function isKnownCurrencyCode(text: string): boolean {
  return knownCurrencyCodes.has(text)
}

/** The dollar signs that name their currency, where no Latin letter stands before them. */
export const dollarPrefixes: readonly (readonly [prefix: string, currency: string])[] = [
  ['R$', 'BRL'],
  ['A$', 'AUD'],
  ['AU$', 'AUD'],
  ['CA$', 'CAD'],
  ['NZ$', 'NZD'],
  ['US$', 'USD'],
  ['S$', 'SGD'],
  ['HK$', 'HKD'],
  ['MX$', 'MXN'],
  ['NT$', 'TWD'],
]

const hasLetters = /\p{L}/u
// No currency and no unit has as many letters.
const holdsLongWord = /\p{L}{4}/u
const currencyCodes = new RegExp(`(?<!\\p{L})(?:${[...knownCurrencyCodes].join('|')})(?!\\p{L})`, 'giu')
const dollarPrefix = /(?<![a-z])(?:R|AU?|CA|NZ|US|S|HK|MX|NT)(?=\$)/gi
const unitSigns = /[₩₪₸₴₹₦₱฿₫₺₽]/
const unitAtEnd = /(?<=\d)\s*(?:(?:원|円|元|zł|kč|ft|kr|лв|грн|руб)\.?|[₩₪₸₴₹₦₱฿₫₺₽])$/iu
const signAtStart = /^[₩₪₸₴₹₦₱฿₫₺₽]\s*(?=[\d−-])/

function withoutUnits(text: string): string {
  const bare = text.replace(dollarPrefix, '').trim()
  return olderReadingMode() ? bare : bare.replace(unitAtEnd, '').replace(signAtStart, '')
}

/** The digits and marks of an amount cell, without signs, currencies and blanks. */
export function amountDigits(cell: string): string {
  if (/^[\d.,]*$/.test(cell)) return cell
  if (cell.length > longestAmount) return ''
  const text = narrowText(cell)
  const bare = hasLetters.test(text) ? text.replace(/\b[DC]R\b/gi, '').replace(currencyCodes, '') : text
  return bare
    .replace(dollarPrefix, '')
    .trim()
    .replace(unitAtEnd, '')
    .replace(/[₩₪₸₴₹₦₱฿₫₺₽]\s*(?=[\d−-])/, '')
    .replace(/[()+\-−$£€¥\s'’]+/g, '')
}

/**
 * The decimal mark that the amounts of a file prove, or, where none proves one, that of `style`. Null when they prove
 * both, and for a currency in thousandths, where 1.234 can be either.
 */
export function detectDecimalMark(
  cells: readonly string[],
  style: Pick<CurrencyStyle, 'decimal' | 'decimals'> | null = null,
): DecimalMark | null {
  let proved: DecimalMark | null = null
  for (const cell of cells) {
    const mark = decimalSeparatorOf(amountDigits(cell))
    if (mark === null) continue
    if (proved !== null && proved !== mark) return null
    proved = mark
  }
  if (proved !== null || style === null || style.decimals === 3) return proved
  return style.decimal === ',' || style.decimal === '.' ? style.decimal : null
}

/** Whether a cell names nothing: it is blank, a date, an amount, an account number or a code of three capitals. */
export function isNotText(cell: string): boolean {
  const text = cell.trim()
  if (!hasLetters.test(text) || /^[A-Z]{3}$/.test(text)) return true
  return isDateLike(text) || parseAmount(text) !== null || isAccountNumber(text)
}

/** Whether an amount is written with a sign that makes it negative, or with the word DR. */
export function isWrittenSigned(cell: string): boolean {
  const text = cell.trim()
  return /^[-−(]|[-−)]$|\bDR\b/i.test(text) || /^[^\d+−-]*[−-]\D*\d/.test(text)
}
