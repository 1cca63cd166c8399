import type { CurrencyStyle } from '../../budget/money/money-style.ts'
import { type DecimalMark, decimalSeparatorOf } from '../../budget/money/number-text.ts'
import { regionTable } from '../../budget/money/regions.ts'
import { isAccountNumber } from '../../budget/names/account-numbers.ts'
import { isDateLike } from './cell-dates.ts'
import { narrowText } from './fold-text.ts'
import { olderReadingMode } from './older-reading.ts'
import type { Direction } from './table-records.ts'

// No amount is longer, even in a cell padded with blanks, and what is longer need not be tried.
const longestAmount = 200

/** The signed number of an amount cell as the file writes it; null for any other text. */
export function parseAmount(cell: string, mark: DecimalMark | null = null): number | null {
  if (cell.length > longestAmount) return null
  const bare = cell.replace(marksAroundNumbers, '')
  // Adding 0 takes the sign from "-0.00".
  if (plainAmount.test(bare)) return Number(bare.replace(',', '.')) + 0
  const { digits, negative } = signAndDigits(cell)
  const number = withDecimalPoint(digits, mark)
  if (!/^(?:\d+\.?\d*|\.\d+)$/.test(number)) return null
  const value = Number(number)
  return negative && value !== 0 ? -value : value
}

/** What most cells hold. With one or two digits behind it, a mark is the decimal one whatever the file proves. */
const plainAmount = /^-?(?:\d{1,15}(?:[.,]\d{1,2})?|[.,]\d{1,2})$/

/** The digits and marks of an amount, and whether what stands around them makes it negative. */
function signAndDigits(cell: string): { digits: string; negative: boolean } {
  const [, sign, bareDigits] = bareNumber.exec(cell) ?? []
  if (bareDigits !== undefined) return { digits: bareDigits, negative: sign === '-' }
  // Japanese banks and their bookkeepers write a triangle for a minus.
  const text = narrowText(cell.trim()).replace(/^([^\d]?)[▲△]/, '-$1')
  const bracketed = bracketedAmount.exec(text)
  const isBracketed = bracketed !== null
  const inner = bracketed?.slice(1).join('') ?? text
  const bare = /^[\d.,+−-]*$/.test(inner) ? inner : withoutUnits(inner)
  const [, before, digits, after] = /^([+−-]?)([\d.,]+)([+−-]?)$/.exec(bare) ?? []
  if (digits === undefined) return { digits: '', negative: false }
  const minuses = [isBracketed, isMinus(before), isMinus(after)].filter(Boolean).length
  return { digits, negative: minuses % 2 === 1 || writtenSide(inner) === 'out' }
}

/** What most cells hold, with nothing around it that would have to be taken away. */
const bareNumber = /^(-?)([\d.,]+)$/

/** Around the whole amount, or around all but its currency. */
const bracketedAmount = /^([^\d()+−-]{0,4})\((.*)\)([^\d()+−-]{0,4})$/

function isMinus(sign: string): boolean {
  return sign === '-' || sign === '−'
}

/** What the letters at the end of an amount say, as in "45.00 DR" and "45,00H": money out, money in, or nothing. */
export function writtenSide(cell: string): Direction | null {
  const side = sideAtEnd.exec(cell.trim())?.[1]
  if (side === undefined) return null
  return /^[ds]/i.test(side) ? 'out' : 'in'
}

// Of one letter only behind decimals: "12 C" is a place.
const sideAtEnd = /(?<=\d[)]?)\s?\(?([DC]R|DB|(?<=[.,]\d\d\s?)[DCSH])\)?\.?$/i

function withDecimalPoint(digits: string, mark: DecimalMark | null): string {
  const proved = mark === null || digits.includes(mark) ? null : provedMark(digits)
  const decimal = proved ?? mark ?? decimalMarkOf(digits)
  if (decimal === ',') return digits.replaceAll('.', '').replaceAll(',', '.')
  return digits.replaceAll(',', '')
}

/** The decimal mark of a number that stands alone: of two different marks the later one. */
function decimalMarkOf(digits: string): DecimalMark {
  const comma = digits.lastIndexOf(',')
  const point = digits.lastIndexOf('.')
  if (comma >= 0 && point >= 0) return comma > point ? ',' : '.'
  // A comma alone groups thousands, unless the digits around it cannot be such groups.
  return provedMark(digits) ?? '.'
}

/** The decimal mark that the groups of a number prove. */
function provedMark(digits: string): DecimalMark | null {
  // No mark groups the thousands of "1234,567".
  const ungrouped = /^\d{4,}([.,])\d{3}$/.exec(digits)
  return decimalSeparatorOf(digits) ?? (ungrouped?.[1] as DecimalMark | undefined) ?? null
}

/** The codes of the currencies that some region uses. */
export const knownCurrencyCodes: ReadonlySet<string> = new Set(regionTable.map(({ currency }) => currency))

/** Whether a text is such a code, in capitals. */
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

const marksAroundNumbers = /[$£€¥\s'’]+/g
const hasLetters = /\p{L}/u
// No currency and no unit has as many letters.
const holdsLongWord = /\p{L}{5}/u
const currencyCodes = new RegExp(`(?<!\\p{L})(?:${[...knownCurrencyCodes].join('|')})(?!\\p{L})`, 'giu')
const dollarPrefix = /(?<![a-z])(?:(?:R|AU?|CA|NZ|US|S|HK|MX|NT)(?=\$)|(?:CN|JP)(?=[¥￥]))/gi
const unitSigns = /[₩₪₸₴₹₦₱฿₫₺₽৳₡₵]/
const unitAtEnd = new RegExp(
  [
    '(?<=\\d[-−]?)\\s*(?:(?:원|円|元|zł|kč|ft|kr|lei|tl|euro|din|дин|лв|грн|руб|р|тг|dhs?|d[at])\\.?',
    `|${unitSigns.source})(?=[-−]?$)`,
  ].join(''),
  'iu',
)
// A reference can begin with the same letters, but has neither a blank nor decimals.
const unitAtStart = new RegExp(
  [
    `^([−-]?)\\s*(?:${unitSigns.source}\\s*(?=[\\d−-])`,
    '|(?:Rs|Rp|RM|[BS]/|Kshs?|GH₵|E£|Tk|Br|kr|S?Fr|Dhs?|[RP])\\.?',
    '(?:\\s+(?=[−-]?\\d)|(?=[−-]?\\d[\\d.,\\s]*[.,]\\d\\d$)))',
  ].join(''),
  'i',
)

// Arabic signs are short for two words: "د.ا." is the Jordanian dinar.
const shortWord = '\\p{Script=Arabic}\\p{M}?'
const signWithPoints = new RegExp(
  `(?<=^[−-]?\\s*)${shortWord}\\.${shortWord}\\.?(?!\\p{L})|(?<!\\p{L})${shortWord}\\.${shortWord}\\.?(?=[−-]?$)`,
  'u',
)

/** An amount without the currency and the side that stand around it, and without blanks. */
function withoutUnits(amount: string): string {
  if (amount.length > longestAmount || !/\d/.test(amount) || holdsLongWord.test(amount)) return ''
  const text = amount.replace(sideAtEnd, '').replace(currencyCodes, '').replace(dollarPrefix, '').trim()
  if (olderReadingMode()) return text.replace(marksAroundNumbers, '')
  const bare = text.replace(signWithPoints, '').replace(unitAtEnd, '').replace(unitAtStart, '$1')
  return bare.replace(marksAroundNumbers, '')
}

/** The digits and marks of an amount cell, without signs, currencies and blanks. */
export function amountDigits(cell: string): string {
  return signAndDigits(cell).digits
}

/**
 * The decimal mark that the amounts of a file prove, or, where none proves one, that of `style`, which has the decimals
 * of the file's currency. Null when they prove both, and for thousandths, where 1.234 can be either.
 */
export function detectDecimalMark(
  cells: readonly string[],
  style: Pick<CurrencyStyle, 'decimal' | 'decimals'> | null = null,
): DecimalMark | null {
  let proved: DecimalMark | null = null
  for (const cell of cells) {
    const mark = provedMark(amountDigits(cell))
    if (mark === null) continue
    if (proved !== null && proved !== mark) return null
    proved = mark
  }
  proved ??= threeDigitMark(cells, style?.decimals ?? null)
  if (proved !== null || style === null || style.decimals === 3) return proved
  return style.decimal === ',' || style.decimal === '.' ? style.decimal : null
}

// So many amounts with three digits behind their mark are no accident.
const manyAmounts = 4

/**
 * The decimal mark of amounts that all have three digits behind theirs, such as 4,200. It groups thousands where smaller
 * amounts lack it, such as 420; else the decimals of the currency tell, where they are known.
 */
function threeDigitMark(cells: readonly string[], decimals: number | null): DecimalMark | null {
  const marks = new Set<string>()
  let [small, marked] = [0, 0]
  for (const cell of cells) {
    const digits = amountDigits(cell)
    const mark = /^\d{1,3}([.,])\d{3}$/.exec(digits)?.[1]
    if (mark !== undefined) {
      marks.add(mark)
      marked++
    } else if (/^[1-9]\d{0,2}$/.test(digits)) small++
    else if (/[1-9]/.test(digits)) return null
  }
  if (marks.size !== 1) return null
  const [mark, other]: DecimalMark[] = marks.has(',') ? [',', '.'] : ['.', ',']
  if (small > 0) return other
  if (decimals === 3) return mark
  return decimals === 0 || (decimals !== null && marked >= manyAmounts) ? other : null
}

/** Whether a cell holds an amount, and no date that could be read as one. */
export function isAmount(cell: string): boolean {
  return parseAmount(cell) !== null && !isDateLike(cell)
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
  const side = writtenSide(text)
  if (side !== null) return side === 'out'
  return /^[-−(▲△]|[-−)]$/.test(text) || /^[^\d+−-]*[−-]\D*\d/.test(text)
}
