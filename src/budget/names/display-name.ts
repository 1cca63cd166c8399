import { readableLetters } from '../../bridge/plain-letters.ts'
import { isAccountNumber, stripIbans } from './account-numbers.ts'
import { answersByText } from './answers-by-text.ts'
import { dayInWords, withoutCardUse, withoutPurchasePhrases } from './merchant-key.ts'

/**
 * The short name under which a merchant text or statement line is shown. It can be empty, when the text holds nothing
 * but numbers and labels.
 */
export const displayMerchant = answersByText((text) => {
  if (isAccountNumber(text)) return tidyBlanks(text)
  const line = stripIbans(before(text, text.indexOf(';')))
    .replace(/merchant name:/i, '')
    .trim()
  let name = withoutCardAndDay(
    withoutPaymentPrefix(withoutCardUse(withoutPurchasePhrases(readableLetters(line))).trim()),
  )
  // What ends the name is looked for from its first character on and the blanks before it go with trimEnd: a pattern
  // that begins with a run of blanks takes seconds on a long one.
  name = before(name, name.search(numberBehindName))
  name = before(name, name.search(/#\s*\d/))
  // German banks put the town and the country behind it.
  name = before(name, name.search(/(?<=[\p{L}\d.])\/\/(?=\p{L})/u))
  name = before(name, name.search(/\*\s*(?=[a-z]*\d)[a-z\d]{3,}$/i))
  name = tidyBlanks(name)
  return name === name.toUpperCase() ? recase(name) : name
}, 20_000)

/** The number of a branch, or the telephone number that American card lines give for a shop without one. */
const numberBehindName = /\s(?:\d{4}|(?:1-)?\d{3}-\d{3}|\+\d{7})/

/** A text without the mark of the payment service that it opens with, as "SQ *" does. */
export function withoutPaymentPrefix(text: string): string {
  return text.replace(/^(?:sq|tst|pp|paypal|sp|pos|py)\s*\*+\s*/i, '')
}

/** A text without the card and the day that British banks put before a name or behind it, and what follows. */
export function withoutCardAndDay(text: string): string {
  const name = text.replace(/^\d{4} \d\d[a-z]{3}\d\d(?: [a-z]{1,2})? , /i, '')
  return before(name, name.search(behindName))
}

const behindName = new RegExp(String.raw` , |\s${dayInWords}|\son \d\d-\d\d|\scd \d{4}$`, 'i')

/** The text that names the merchant of a row: the merchant where it has one, else the statement line. */
export function merchantText({ merchant, name }: { merchant: string | null; name: string }): string {
  return merchant?.trim() ? merchant : name
}

/** The name that a row is shown under: that of its merchant, else of its statement line, and never cut to nothing. */
export function rowMerchantLabel(row: { merchant: string | null; name: string }): string {
  const text = merchantText(row)
  return displayMerchant(text) || tidyBlanks(text)
}

/** The same for a list of rows, where nothing but its number tells one check from another. */
export function rowLabel(row: { merchant: string | null; name: string }): string {
  const label = rowMerchantLabel(row)
  const number =
    /^(?:check|cheque|chq)\b[^\p{L}\d]*(?:(?:paid|no|nr|number)\b[^\p{L}\d]*)?(\d{1,12})$/iu.exec(
      merchantText(row).trim(),
    )
  return number ? `${label.replace(/\W+$/, '')} #${number[1]}` : label
}

function before(text: string, end: number): string {
  return end < 0 ? text : text.slice(0, end).trimEnd()
}

function tidyBlanks(text: string): string {
  return text.trim().replace(/\s+/g, ' ')
}

const wordsInCapitals = new Set(['ACH', 'ATM', 'POS', 'USD', 'EUR', 'JPY', 'LLC', 'INC', 'LTD'])
const shortWords = new Set('TO OF AT IN ON BY OR AN AS IS IT MY NO UP DE LA LE EL DU A'.split(' '))

function recase(name: string): string {
  // Beside scripts without capitals, as in "NTTドコモ" and "NHK 放送受信料", they are no shouting.
  if (/[\p{Script=Han}\p{Script=Hiragana}\p{Script=Katakana}\p{Script=Hangul}]/u.test(name)) return name
  return name
    .split(' ')
    .map((word) => (wordsInCapitals.has(word) ? word : word.replace(/[^-−－&+/*]+/g, recasePiece)))
    .join(' ')
}

function recasePiece(piece: string): string {
  if (piece.length <= 2 && !shortWords.has(piece)) return piece
  // In small letters the Turkish "İ" would keep its dot as a mark of its own above the "i".
  return piece.charAt(0) + piece.slice(1).replaceAll('İ', 'i').toLowerCase()
}
