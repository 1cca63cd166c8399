import { pdfCurrencyMarks } from './pdf-currencies.ts'

/** An amount as a line tells it. */
export type AmountMatch = {
  /** Whole thousandths, so that dinars count exactly as well. Never negative. */
  value: number
  /** What is written beside it, or null. */
  sign: 1 | -1 | null
  leadingMinus: boolean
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
  const count = (ending: RegExp) => texts.filter((text) => ending.test(text.slice(-40))).length
  const two = count(endings.two)
  if (texts.some((text) => oddDecimals.test(text))) return count(endings.three) > two ? 3 : 2
  return count(endings.none) > 5 * two ? 0 : 2
}

const directions = 'CR|DR|Cr|Dr|S|H|C|D|Soll|Haben|Af|Bij|Db|DB'

/** What may stand beside an amount as a text of its own: its direction or its currency. */
export const amountCompanion = new RegExp(`^(?:${directions}|[+-]|${pdfCurrencyMarks})$`, 'u')

function lineEndPattern(number: string): RegExp {
  const mark = pdfCurrencyMarks
  return new RegExp(
    String.raw`(?:^|\s)(\()?(?:(Af|Bij)\s+)?([+-]\s?|(?<=\s{3})[+-]\s{1,3})?(?:${mark}\s{0,3})?([+-]\s?)?(${number})(\))?(?:\s{0,3}([+-]))?(?:\s{0,3}${mark}\s?([+-])?)?(?:\s{0,3}(${directions}))?(?:\s{0,3}${mark})?\s*$`,
    'u',
  )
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

/** The value and the sign of an amount; null when it is too long to be money. */
export function parseAmountMatch(found: RegExpExecArray, decimals: Decimals = 2): AmountMatch | null {
  const [text, bracket, word, before, within, number, , after, last, letters] = found
  const plain = number.replace(/[\s'’]/g, '')
  const split = new RegExp(`^(.*)[.,](\\d{${decimals === 3 ? '3' : '1,2'}})$`).exec(plain)
  const whole = (split ? split[1] : plain).replace(/[.,]/g, '') || '0'
  if (!/^\d{1,12}$/.test(whole)) return null
  const value = Number(whole) * 1000 + Number((split?.[2] ?? '').padEnd(3, '0'))

  const minus = (before ?? within)?.startsWith('-') ?? false
  const plus = (before ?? within)?.startsWith('+') ?? false
  const side = letters ?? word
  let sign: AmountMatch['sign'] = null
  if (side && /^(?:cr|h|haben|c|bij)$/i.test(side)) sign = 1
  else if (side || after === '-' || last === '-' || bracket) sign = -1
  else if (after === '+' || last === '+' || plus) sign = 1
  else if (minus) sign = -1
  return { value, sign, leadingMinus: minus, text: text.trim() }
}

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
