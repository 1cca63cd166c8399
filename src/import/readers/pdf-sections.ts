import * as words from './pdf-words.ts'

/** What the part of the statement holds: payments to a card, or money in or out of an account. */
export type Section = 'pay' | 'in' | 'out' | null

/** The section that a short line without figures begins; undefined for any other line. */
export function sectionOf(text: string): Section | undefined {
  if (/\d/.test(text) || text.length > 100 || text.split(/\s+/).length > 5) return undefined
  if (words.moneyOutSection.test(text)) return 'out'
  if (words.moneyInSection.test(text)) return 'in'
  if (words.paymentSectionWords.test(text)) return 'pay'
  return words.purchaseSectionWords.test(text) ? null : undefined
}
