import { type AmountMatch, type Decimals, hasDecimals, takeAmount } from './pdf-amounts.ts'
import { takeTrailingDate } from './pdf-dates.ts'

/** What the end of a transaction's line tells. */
export type RowTail = {
  amount: AmountMatch
  balance: AmountMatch | null
  trailingDate: string | null
  /** A day that is named as the value date. */
  labelledDate: string | null
  /** What is left of the line. */
  text: string
  ref: string
}

/** What the headings and the rows of a statement show of its columns. */
export type Columns = {
  decimals: Decimals
  balance?: boolean
  valueDate?: boolean
  /** The date stands between the text and the amount. */
  dateLast?: boolean
  /** The day of booking stands before that of the purchase. */
  bookingDateFirst?: boolean
}

/** Reads amount, balance and dates off the end of a line; null for a line without an amount. */
export function parseRowTail(line: string, columns: Columns): RowTail | null {
  const text = line.trimEnd()
  let ref = ''
  let tail = splitTailAmounts(text, columns)
  if (!tail) {
    const reference = referenceAtEnd.exec(text.slice(-80))
    if (!reference || !/\d/.test(reference[1]) || /[.,]\d\d$/.test(reference[1])) return null
    tail = splitTailAmounts(text.slice(0, -reference[0].length).trimEnd(), columns)
    if (!tail) return null
    ref = reference[1]
  }
  // A statement with two columns may print 0,00 in the empty one.
  const before = takeAmount(tail.text, columns.decimals)
  if (before && tail.amount.value === 0) {
    tail.amount = before.amount
    tail.text = before.rest
  } else if (before?.amount.value === 0) tail.text = before.rest

  if (columns.valueDate && !tail.trailingDate && !tail.labelledDate) {
    // Without its year a day is told from the text by standing apart.
    const dated =
      takeTrailingDate(tail.text) ?? (/\s{3}/.test(text) ? takeTrailingDate(tail.text, true) : null)
    if (dated && isColumn(dated.rest, tail.text, text)) {
      tail.labelledDate = dated.date
      tail.text = dated.rest
    }
  }
  return { ...tail, ref }
}

const referenceAtEnd = /\s([\p{L}\d][\p{L}\d_/-]{5,60})$/u
const valueDateLabel = /(?:^|\s)(?:valuta|wertstellung|wert|value date|value|valeur|val\.?):?\s*$/iu

/** The same without the reference that may follow the amount. */
function splitTailAmounts(line: string, columns: Columns): Omit<RowTail, 'ref'> | null {
  const undated = { trailingDate: null, labelledDate: null }
  const ending = takeTrailingDate(line) ?? takeDayBehindAmount(line, columns)
  if (ending) {
    const amounts = takeAmounts(ending.rest, columns)
    return amounts && { ...amounts, ...undated, trailingDate: ending.date }
  }
  const last = takeAmount(line, columns.decimals)
  const dated = last && (takeTrailingDate(last.rest) ?? takeDayBehindAmount(last.rest, columns))
  if (!dated || !isColumn(dated.rest, last.rest, line)) {
    const amounts = takeAmounts(line, columns)
    return amounts && { ...amounts, ...undated }
  }

  const before = takeAmount(dated.rest, columns.decimals)
  if (before && isColumn(before.rest, dated.rest, line)) {
    const { amount, rest } = before
    return { ...undated, amount, balance: last.amount, trailingDate: dated.date, text: rest }
  }
  const alone = { ...undated, amount: last.amount, balance: null }
  if (columns.dateLast) {
    // The value date may stand before the day of booking.
    const { date, rest } = takeTrailingDate(dated.rest) ?? dated
    return { ...alone, trailingDate: date, text: rest }
  }
  const label = valueDateLabel.exec(dated.rest.slice(-40))?.[0] ?? ''
  if (!label && !columns.valueDate) return { ...alone, text: last.rest }
  const text = dated.rest.slice(0, dated.rest.length - label.length).trimEnd()
  return { ...alone, labelledDate: dated.date, text }
}

/** "12.50   MAR04": only behind an amount is a day without its year the date of the row, and no part of its text. */
function takeDayBehindAmount(text: string, { decimals }: Columns): ReturnType<typeof takeTrailingDate> {
  const ending = takeTrailingDate(text, true)
  return ending && takeAmount(ending.rest, decimals) ? ending : null
}

/** The amount at the end, and the balance that may follow it. */
function takeAmounts(
  line: string,
  { balance, decimals }: Columns,
): Pick<RowTail, 'amount' | 'balance' | 'text'> | null {
  let last = takeAmount(line, decimals)
  if (!last) return null
  let before = takeAmount(last.rest, decimals)
  // Some banks print two balances.
  if (before?.amount.text === last.amount.text && takeAmount(before.rest, decimals)) {
    last = before
    before = takeAmount(last.rest, decimals)
  }
  const alone = { amount: last.amount, balance: null, text: last.rest }
  if (!before || !isColumn(before.rest, last.rest, line)) return alone
  const isBalance = isInColumn(before.amount)
    ? balance || !isInColumn(last.amount)
    : // The number of a document may look like an amount without decimals.
      balance && hasDecimals(before.amount.text) === hasDecimals(last.amount.text)
  return isBalance ? { amount: before.amount, balance: last.amount, text: before.rest } : alone
}

/**
 * Whether what follows the beginning of a text is a column of its line. In "Invoice 12.03   72.63" columns stand apart,
 * and what does not is a part of the text.
 */
function isColumn(beginning: string, text: string, line: string): boolean {
  return beginning === '' || !/\s{3}/.test(line) || /^\D*\s{3}/.test(text.slice(beginning.length))
}

/** Whether an amount stands in a column for one direction. */
export function isInColumn({ text }: AmountMatch): boolean {
  return /\s(?:DR|CR)$/.test(text)
}
