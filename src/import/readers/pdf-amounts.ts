import { answersByText } from '../../budget/names/answers-by-text.ts'
import { pdfCurrencyMarks } from './pdf-currencies.ts'

/** An amount as a line tells it. */
export type AmountMatch = {
  /** Whole thousandths, so that dinars count exactly as well. Never negative. */
  value: number
  /** What is written beside it, or null. */
  sign: 1 | -1 | null
  /** Whether that is a minus, or brackets in its place. */
  isMinus: boolean
  text: string
}

/** How many decimals the amounts of a statement have. */
export type Decimals = 0 | 2 | 3

const grouped = String.raw`\d{1,3}(?:[.,'’ \u00a0\u202f]\d{3})+`
const numbers: Record<Decimals, string> = {
  // Where there are no decimals, a short number at the end of a line is an amount only when it stands apart.
  0: String.raw`${grouped}(?:[.,]00?)?|\d+[.,]00?|(?<=^|\s{3}|(?:^|\s)[+-]\s?|${pdfCurrencyMarks}\s?)\d{1,12}|\d{1,12}(?=\s?(?:${pdfCurrencyMarks}|DR$|CR$))`,
  2: String.raw`${grouped}(?:[.,]\d{1,2})?|\d{1,2}(?:,\d{2})+,\d{3}(?:\.\d{1,2})?|\d*[.,]\d{1,2}|\d+(?=\s(?:DR|CR)$)`,
  3: String.raw`\d{1,3}(?:[.,'’ \u00a0\u202f]\d{3})*[.,]\d{3}|\d+[.,]\d{3}`,
}

const oddDecimals = /(?<![\p{L}\d])(?:KWD|BHD|OMR|JOD|TND|LYD|IQD)(?![\p{L}\d])/u
const endings = {
  // The end of a date looks the same, but more digits stand before it.
  two: /(?<![\d.,])(?:\d{1,3}(?:,\d\d)*(?:[.,'’ \u00a0\u202f]\d{3})+|\d*)[.,]\d\d\D{0,6}$/,
  three: /\d[.,]\d{3}\D{0,6}$/,
  none: /(?:^|\s{3}|[¥₩￥])\s?[+-]?\d{1,3}(?:[., ]?\d{3})*\D{0,6}$/,
}

/** Yen and forints come without decimals, dinars with three. */
export function decimalsOf(texts: readonly string[]): Decimals {
  // A text may end with a day such as 02.03, but no column does.
  const columns = texts.filter((text) => /\s{3}\D{0,6}\d[^\p{L}]*\D{0,6}$/u.test(text.slice(-40)))
  const written = columns.length ? columns : texts
  const count = (ending: RegExp) => written.filter((text) => ending.test(text.slice(-40))).length
  const two = count(endings.two)
  if (texts.some((text) => oddDecimals.test(text))) return count(endings.three) > two ? 3 : 2
  return count(endings.none) > 5 * two ? 0 : 2
}

const moneyIn = 'CR|Cr|H|C|Haben|Bij'
const moneyOut = 'DR|Dr|S|D|Soll|Af|Db|DB|OD'

/** What may stand beside an amount as a text of its own: its direction or its currency. */
export const amountCompanion = new RegExp(`^(?:${moneyIn}|${moneyOut}|[+-]|${pdfCurrencyMarks})$`, 'u')

function lineEndPattern(number: string): RegExp {
  const currency = pdfCurrencyMarks
  const parts = [
    String.raw`(?:^|\s)(?<bracket>\()?(?:(?<word>Af|Bij)\s+)?`,
    String.raw`(?<before>[+-]\s?|(?<=\s{3})[+-]\s{1,3})?(?:${currency}\s{0,3})?(?<within>[+-]\s?)?`,
    String.raw`(?<number>${number})\)?`,
    String.raw`(?:\s{0,3}(?<after>[+-]))?(?:\s{0,3}${currency}\s?(?<last>[+-])?)?`,
    String.raw`(?:\s{0,3}(?<side>${moneyIn}|${moneyOut}))?(?:\s{0,3}${currency})?\s*$`,
  ]
  return new RegExp(parts.join(''), 'u')
}
const amountAtLineEnd: Record<Decimals, RegExp> = {
  0: lineEndPattern(numbers[0]),
  2: lineEndPattern(numbers[2]),
  3: lineEndPattern(numbers[3]),
}

/** The amount that a text ends with, and what stands before it. */
export function takeAmount(text: string, decimals: Decimals): { amount: AmountMatch; rest: string } | null {
  // The longest amount with its marks is far shorter.
  const tail = text.slice(-70)
  if (!/\d/.test(tail)) return null
  const found = amountAtLineEnd[decimals].exec(tail)
  if (!found || (found.index === 0 && tail.length < text.length && !/^\s/.test(found[0]))) return null
  const amount = parseAmountMatch(found, decimals)
  return amount && { amount, rest: text.slice(0, text.length - tail.length + found.index).trimEnd() }
}

const onlyMoneyIn = new RegExp(`^(?:${moneyIn})$`)

/** The value and the sign of an amount; null when it is too long to be money. */
function parseAmountMatch(found: RegExpExecArray, decimals: Decimals): AmountMatch | null {
  const { bracket, word, before, within, number, after, last, side = word } = found.groups!
  const plain = number.replace(/[\s'’]/g, '')
  const split = (decimals === 3 ? /^(.*)[.,](\d{3})$/ : /^(.*)[.,](\d{1,2})$/).exec(plain)
  const whole = (split ? split[1] : plain).replace(/[.,]/g, '') || '0'
  if (!/^\d{1,12}$/.test(whole)) return null
  const value = Number(whole) * 1000 + Number((split?.[2] ?? '').padEnd(3, '0'))

  const text = found[0].trim()
  if (side) return { value, sign: onlyMoneyIn.test(side) ? 1 : -1, isMinus: false, text }
  const mark = after ?? last ?? (bracket ? '-' : (before ?? within)?.trim())
  return { value, sign: mark ? (mark === '+' ? 1 : -1) : null, isMinus: mark === '-', text }
}

/** The value with its sign. A balance without one is above zero. */
export function signedValue({ value, sign }: Pick<AmountMatch, 'value' | 'sign'>): number {
  return value * (sign ?? 1)
}

/** Whether a text is nothing but an amount, such as a balance below zero. */
export function isPdfAmount(text: string): boolean {
  return wholeAmount(text) !== null
}

/** Whether it is an amount without a sign of its own, which its column gives a direction. */
export function isUnsignedAmount(text: string): boolean {
  return wholeAmount(text)?.sign === null
}

const wholeAmount = answersByText((text: string): AmountMatch | null => {
  if (text.length > 60 || !/\d/.test(text)) return null
  for (const decimals of [2, 0] as const) {
    const found = takeAmount(text.trim(), decimals)
    if (found?.rest === '') return found.amount
  }
  return null
})

/** Whether an amount is written with decimals. What stands beside one that is may be the number of a document. */
export function hasDecimals(text: string): boolean {
  return /[.,]\d\d?\D*$/.test(text)
}

/** A signed number of thousandths as decimal text. */
export function amountText(value: number): string {
  const digits = String(Math.abs(value)).padStart(4, '0')
  const fraction = digits.slice(-3)
  // Three decimals would look like a group of thousands.
  const decimals = fraction.endsWith('0') ? fraction.slice(0, 2) : `${fraction}0`
  return `${value < 0 ? '-' : ''}${digits.slice(0, -3)}.${decimals}`
}
