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

/** What the headings of a statement say of its columns. */
export type Columns = {
  balance: boolean
  valueDate: boolean
  /** The date stands between the text and the amount. */
  dateLast: boolean
  decimals: Decimals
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
    const dated = takeTrailingDate(tail.text)
    if (dated) {
      tail.labelledDate = dated.date
      tail.text = dated.rest
    }
  }
  return { ...tail, ref }
}

const referenceAtEnd = /\s([\p{L}\d][\p{L}\d_/-]{5,60})$/u
const valueDateLabel = /(?:^|\s)(?:valuta|wertstellung|wert|value date|value|valeur|val\.?):?\s*$/iu

/** The same without the reference that may follow the amount. */
export function splitTailAmounts(text: string, columns: Columns): Omit<RowTail, 'ref'> | null {
  const { decimals } = columns
  const tail = (amount: AmountMatch, rest: string, more: Partial<RowTail> = {}) => ({
    amount,
    balance: null,
    trailingDate: null,
    labelledDate: null,
    text: rest,
    ...more,
  })

  const ending = takeTrailingDate(text)
  if (ending) {
    const found = takeAmounts(ending.rest, columns)
    return found && tail(found.amount, found.rest, { balance: found.balance, trailingDate: ending.date })
  }
  const last = takeAmount(text, decimals)
  if (!last) return null

  const dated = takeTrailingDate(last.rest)
  if (dated) {
    const found = takeAmount(dated.rest, decimals)
    if (found) return tail(found.amount, found.rest, { balance: last.amount, trailingDate: dated.date })
    if (columns.dateLast) {
      // The value date may stand before the day of booking.
      const { date, rest } = takeTrailingDate(dated.rest) ?? dated
      return tail(last.amount, rest, { trailingDate: date })
    }
    const label = valueDateLabel.exec(dated.rest.slice(-40))
    if (label || columns.valueDate) {
      const rest = label ? dated.rest.slice(0, dated.rest.length - label[0].length) : dated.rest
      return tail(last.amount, rest.trimEnd(), { labelledDate: dated.date })
    }
    return tail(last.amount, last.rest)
  }
  const found = takeAmounts(text, columns)!
  return tail(found.amount, found.rest, { balance: found.balance })
}

/** The amount at the end, and the balance that may follow it. */
function takeAmounts(text: string, { balance, decimals }: Columns) {
  let last = takeAmount(text, decimals)
  if (!last) return null
  let before = takeAmount(last.rest, decimals)
  // Some banks print two balances.
  if (before?.amount.text === last.amount.text && takeAmount(before.rest, decimals)) {
    last = before
    before = takeAmount(last.rest, decimals)
  }
  if (!before) return { ...last, balance: null }
  const isBalance = isInColumn(before.amount)
    ? balance || !isInColumn(last.amount)
    : // The number of a document may look like an amount without decimals.
      balance && hasDecimals(before.amount.text) === hasDecimals(last.amount.text)
  return isBalance ? { ...before, balance: last.amount } : { ...last, balance: null }
}

/** Whether an amount stands in a column for one direction. */
export function isInColumn({ text }: AmountMatch): boolean {
  return /\s(?:DR|CR)$/.test(text)
}
