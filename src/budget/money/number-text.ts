import { formatLedgerMoney } from './money-format.ts'
import { currencyDecimals, moneyStyle } from './money-style.ts'

export type DecimalMark = ',' | '.'

/** A number as it stands in a text: its own text within a longer one, such as the "12,50" of "12,50 €". */
type FoundNumber = { text: string; number: string; start: number; end: number }

export type NumberReading = {
  text: string
  /** Not finite when the text cannot be read. */
  value: number
  start: number
  /** Exclusive. */
  end: number
  /** Nothing in the text proves which mark is the decimal one, and it matters. */
  unproved: boolean
  /** What the number would be under the other reading, where there is one. */
  other: number | null
}

/** The blanks that hold a number together, as a part of a character class. */
export const hardBlanks = '\\u00a0\\u202f\\u2009'

// What may stand between two digits of one number.
const innerMark = `[.,'’${hardBlanks}]`

/** What stands before a number that is not the tail of a word or of another number. */
export const numberStart = `(?<![\\w.,'’])`

/** What follows a number that was taken whole. */
export const numberEnd = `(?!\\w|${innerMark}\\d)`

/** Every number of a text. */
export function numbersInText(text: string): NumberReading[] {
  const numbers = text.matchAll(new RegExp(numberStart + numberPattern() + numberEnd, 'g'))
  return readNumbers(
    Array.from(numbers, ({ 0: number, index }) => ({
      text: number,
      number,
      start: index,
      end: index + number.length,
    })),
  )
}

/** The pattern of one number, as a part of a larger one. */
export function numberPattern(): string {
  // No amount has so many groups. The bounds keep the time from growing with the square of a hostile text.
  const joined = `\\d+(?:${innerMark}\\d+){0,30}`
  const blankGroups = `(?<![\\d.,])\\d{1,3}(?:[ ${hardBlanks}]\\d{3}(?!\\d)){1,10}(?:[.,]\\d+)?`
  return /\s/.test(ledgerGroupMarks()) ? `(?:${blankGroups}|${joined})` : `(?:${joined})`
}

/** The marks between the thousands of the ledger's money. */
export function ledgerGroupMarks(): string {
  return formatLedgerMoney(1234567).replace(/^\D+|\d|\D+$/g, '')
}

/** Reads numbers that stand in one text together: a number that proves its decimal mark decides for the others. */
export function readNumbers(found: readonly FoundNumber[]): NumberReading[] {
  const numbers = found.map(({ number }) => number.replace(/[\s'’]/g, ''))
  const proofs = numbers.map(decimalSeparatorOf)
  const proved = new Set(proofs.filter((mark) => mark !== null))
  const shared = proved.size === 1 ? [...proved][0] : null
  const ledgerMark = ledgerDecimalMark()
  return found.map(({ text, start, end }, index) => {
    const number = numbers[index]
    const mark = proofs[index] ?? shared ?? ledgerMark
    const value = valueUnder(number, mark)
    const unsettled = proofs[index] === null && shared === null && /^\d{1,3}[.,]\d{3}$/.test(number)
    if (!unsettled) return { text, value, start, end, unproved: false, other: null }
    const readAsDecimal = mark !== null && number.includes(mark)
    const other = valueUnder(number, readAsDecimal ? null : number.includes(',') ? ',' : '.')
    // With thousandths in the currency, 1.234 can be an amount whatever the ledger's mark is.
    return { text, value, start, end, unproved: readAsDecimal || currencyDecimals() >= 3, other }
  })
}

/** The value of a number text under a decimal mark, every other mark passed over; NaN when the mark occurs twice. */
export function valueUnder(number: string, decimalMark: DecimalMark | null): number {
  const parts = decimalMark === null ? [number] : number.split(decimalMark)
  return parts.length > 2 ? Number.NaN : Number(parts.map((part) => part.replace(/\D/g, '')).join('.'))
}

/** The decimal mark that a number without blanks and apostrophes proves by its shape. */
export function decimalSeparatorOf(number: string): DecimalMark | null {
  if (commaProof.test(number)) return ','
  return pointProof.test(number) ? '.' : null
}

const commaProof = decimalProof(',', '\\.')
const pointProof = decimalProof('\\.', ',')

function decimalProof(decimal: string, group: string): RegExp {
  const shapes = [
    `\\d+${decimal}(?:\\d{1,2}|\\d{4,})`,
    `0${decimal}\\d+`,
    `\\d{1,3}(?:${group}\\d{3})+${decimal}\\d+`,
    `\\d{1,3}(?:${group}\\d{3}){2,}`,
  ]
  return new RegExp(`^(?:${shapes.join('|')})$`)
}

/** The mark before the decimals of the ledger's money; none for a currency without decimals. */
export function ledgerDecimalMark(): DecimalMark | null {
  const { decimal, decimals } = moneyStyle()
  if (decimals === 0) return null
  return decimal === ',' ? ',' : '.'
}
