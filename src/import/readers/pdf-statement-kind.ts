import { isCardThanks, namesWages } from './pdf-sign-words.ts'
import { namesPayment } from './pdf-signs.ts'
import type { PdfTransaction } from './pdf-transactions.ts'
import * as words from './pdf-words.ts'

/** Whether a statement is that of a credit card. */
export function isCardStatement(texts: readonly string[], transactions: readonly PdfTransaction[]): boolean {
  const above = textAbove(texts, transactions)
  // The running balance of an account stands beside its rows.
  if (transactions.some(({ balance }) => balance)) return false
  if (words.cardStatementWords.test(above)) return true
  if (words.accountStatementWords.test(above)) return false
  if (transactions.some(({ first }) => namesWages(first.slice(0, 300)))) return false
  if (words.cardWords.test(above) || texts.some((text) => words.cardDue.test(text))) return true
  // An account has no thanks for money that went out.
  if (transactions.some(({ amount, first }) => amount.isMinus && isCardThanks(first.slice(0, 300))))
    return true
  if (!words.cardBrands.test(above)) return false
  // What a card marks with a minus is a payment to it.
  const marked = transactions.filter(({ amount }) => amount.isMinus)
  return !marked.length || marked.some(namesPayment)
}

/** The text of a statement above its transactions. */
export function textAbove(texts: readonly string[], [first]: readonly PdfTransaction[]): string {
  return texts.slice(0, first?.line ?? texts.length).join('\n')
}

/** Whether a statement is one of securities. */
export function isInvestmentStatement(
  texts: readonly string[],
  transactions: readonly PdfTransaction[],
): boolean {
  const naming = transactions.filter(({ first, more }) => investmentWordCount([first, ...more].join(' ')) > 0)
  if (transactions.length && naming.length * 2 >= transactions.length) return true
  return transactions.length < 3 && investmentWordCount(texts.join('\n')) >= 2
}

function investmentWordCount(text: string): number {
  const found = text.match(words.investmentWords) ?? []
  const distinct = new Set(found.map((word) => word.toLowerCase().replace(/\s+/g, ' ')))
  const codes = text.match(/(?<![\p{L}\d])[A-Z]{2}[A-Z\d]{9}\d(?![\p{L}\d])/gu) ?? []
  return distinct.size + (codes.some(isIsin) ? 1 : 0)
}

/** Many banks number their transactions in the same form, but without the check digit. */
function isIsin(code: string): boolean {
  const digits = [...code].map((each) => Number.parseInt(each, 36)).join('')
  let sum = 0
  for (let place = 0; place < digits.length; place++) {
    const digit = Number(digits.at(-1 - place)) * (1 + (place % 2))
    sum += digit > 9 ? digit - 9 : digit
  }
  return sum % 10 === 0
}
