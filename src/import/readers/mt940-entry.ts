import { calendarDate } from '../../bridge/days.ts'
import { isAccountNumber } from '../../budget/names/account-numbers.ts'
import { wordFile } from '../../budget/names/word-files.ts'
import type { Mt940Field } from './mt940-fields.ts'
import { mt940Information } from './mt940-information.ts'
import { decimalFromParts } from './statement-amounts.ts'
import { foldSpaces } from './statement-text.ts'
import type { BankStatement } from './statements-output.ts'

/** One transaction with the fields that tell of it. */
export type Mt940Entry = {
  date: string
  amount: string
  /** Three letters of the standard, such as INT for interest. */
  kind: string
  customerReference: string
  bankReference: string
  /** What the bank adds behind the references. */
  supplement: string
  information: Mt940Field[]
}

// Value date, booking date, mark, the third letter of the currency, amount, kind of transaction, references. Some banks
// leave the place of the booking date blank.
const entryLine =
  /^(\d{6})(\d{4}| {4})?(R?[CD])[A-Z]?(\d{1,30}(?:,\d{0,30}|\.\d\d?)?)(?![\d.,])\s*(?:[NSF]([A-Z\d]{3}))?(.*)$/

/** The entry of a 61 field, its 86 still to come; null when it cannot be read. */
export function parseMt940Entry({ lines: [first, ...more] }: Mt940Field): Mt940Entry | null {
  const parts = entryLine.exec(first.trim())
  if (!parts) return null
  const [, valueDay, bookingDay, mark, digits, kind = '', rest] = parts
  const date = entryDate(valueDay, bookingDay)
  // A credit that is taken back is money out.
  const amount = decimalFromParts(digits, mark === 'D' || mark === 'RC')
  if (!date || !amount) return null
  const { customerReference, bankReference, supplement } = splitReferences(rest)
  return {
    date,
    amount,
    kind,
    customerReference: givenReference(customerReference),
    bankReference: givenReference(bankReference),
    supplement: foldSpaces([supplement, ...more].join(' ')),
    information: [],
  }
}

/**
 * The value date. Banks that count every month as 30 days write 30 February, a day that only the booking date can
 * replace.
 */
function entryDate(valueDay: string, bookingDay: string | undefined): string | null {
  const twoDigits = Number(valueDay.slice(0, 2))
  const year = twoDigits + (twoDigits >= 80 ? 1900 : 2000)
  const month = Number(valueDay.slice(2, 4))
  const date = calendarDate(year, month, Number(valueDay.slice(4)))
  if (date || !bookingDay) return date
  const bookingMonth = Number(bookingDay.slice(0, 2))
  const yearsLater = Math.round((month - bookingMonth) / 12)
  return calendarDate(year + yearsLater, bookingMonth, Number(bookingDay.slice(2)))
}

const referenceLength = 16

function splitReferences(rest: string) {
  const slashes = rest.indexOf('//')
  if (slashes >= 0) {
    const afterSlashes = slashes + 2
    return {
      customerReference: rest.slice(0, slashes),
      bankReference: rest.slice(afterSlashes, afterSlashes + referenceLength),
      supplement: rest.slice(afterSlashes + referenceLength),
    }
  }
  // Some banks put the account of the other party here, which is longer.
  const [word] = /^\S*/.exec(rest)!
  const length = isAccountNumber(word) ? Math.max(word.length, referenceLength) : referenceLength
  return { customerReference: rest.slice(0, length), bankReference: '', supplement: rest.slice(length) }
}

function givenReference(text: string): string {
  const reference = text.trim()
  return reference.toUpperCase() === 'NONREF' ? '' : reference
}

/** The row of an entry, once its information is complete. */
export function entryRow(entry: Mt940Entry): BankStatement['rows'][number] {
  const { description, merchant } = mt940Information(entry.information, entry.supplement)
  const reference = entry.bankReference || entry.customerReference
  const kind = wordFile('bank-codes/mt940-kinds').get(entry.kind)?.[0] ?? (reference && 'Ref.')
  return {
    date: entry.date,
    description: description || `${kind} ${reference}`.trim(),
    merchant,
    amount: entry.amount,
    sourceRef: entry.bankReference,
  }
}
