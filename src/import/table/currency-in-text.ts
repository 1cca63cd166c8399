import { regionByCode } from '../../budget/money/regions.ts'
import { isValidIban } from '../../budget/names/account-numbers.ts'
import { answersByText } from '../../budget/names/answers-by-text.ts'
import { isKnownCurrencyCode } from './cell-amounts.ts'
import { commonCode, currencyOfWord, knownCodes, namedCurrencies, onlyOne } from './currency-cells.ts'

// A bank says it in its first lines. The notes among the rows of a large file are megabytes.
const longestHeading = 20_000

/** The currency that the lines above a table name by a code, an account number or a word. */
export function headingCurrency(text: string): string | null {
  const lines = text.slice(0, longestHeading).split('\n')
  const otherLines = lines.filter((line) => !accountLine.test(line))
  // Several accounts: a list of what the person has there, not the account of this table.
  const told = (lines.length - otherLines.length > 1 ? otherLines : lines).join('\n')

  const codes = knownCodes(told)
  if (codes.length > 0) return onlyOne(codes)
  const currencies = ibanCurrencies(told)
  return currencies.length > 0 ? onlyOne(currencies) : currencyWord(told)
}

const accountLine = /(?<!\d)\d[\d ]{8,}\d(?!\d)|(?<![\p{L}\d])[A-Z]{2}\d{2}[A-Z\d]{10,30}(?![\p{L}\d])/u

/** The currencies of the countries whose account numbers stand in a text. */
export function ibanCurrencies(text: string): string[] {
  return ibansIn(text).flatMap((iban) => regionByCode(iban.slice(0, 2))?.currency ?? [])
}

/** The valid IBANs in a text, without their blanks. */
export function ibansIn(text: string): string[] {
  return Array.from(text.matchAll(ibanLike), ([, number]) => longestIban(number.split(/[ .-]/)) ?? []).flat()
}

// Looked for from each place on anew, since one number can run into the next.
const ibanLike = /(?<![A-Z\d])(?=([A-Z]{2}\d{2}(?:[ .-]?[A-Z\d]{2,4}){3,8}))/g

/** The longest IBAN that the pieces begin with: what follows it can look like a part of it. */
function longestIban(pieces: readonly string[]): string | null {
  for (let count = pieces.length; count > 0; count--) {
    const iban = pieces.slice(0, count).join('')
    if (isValidIban(iban)) return iban
  }
  return null
}

/** The one currency that a text names by a word, a sign, or a code beside "account" or the like. */
export const currencyWord = answersByText((text): string | null => {
  const besideAccount = Array.from(text.matchAll(accountOfCurrency), ([, code]) => commonCode(code) ?? [])
  return onlyOne([...knownCodes(text), ...namedCurrencies(text), ...besideAccount.flat()])
})

const accountOfCurrency =
  /(?<!\p{L})([a-z]{3})\s(?:account|konto|compte|cuenta|conto|rekening|pocket|balance|wallet)(?!\p{L})/giu

/** The one currency that the name of a file holds. */
export function titleCurrency(title: string): string | null {
  const words = title.replace(/\.[a-z\d]{2,5}$/i, '').match(/\p{L}+/gu) ?? []
  const named = words.map((word) => (word.length === 3 ? titleCode(word) : currencyOfWord(word)))
  return onlyOne(named.filter((currency) => currency !== null))
}

function titleCode(word: string): string | null {
  return isKnownCurrencyCode(word) ? word : commonCode(word)
}
