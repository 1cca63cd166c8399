import { answersByText } from '../../budget/names/answers-by-text.ts'
import { type BankMeaning, bankWordsIn } from '../../budget/names/bank-words.ts'
import { pdfWordPattern, phrasePattern } from './pdf-word-pattern.ts'

/** What the words of a payment stand for, those of the ledger's country before all others. */
const meaningsIn = (text: string) => {
  const own = bankWordsIn(text)
  return (own.length > 0 ? own : bankWordsIn(text, 'anywhere')).map(({ meaning }) => meaning)
}

const meansOneOf =
  (...wanted: readonly BankMeaning[]) =>
  (text: string) =>
    meaningsIn(text).some((meaning) => wanted.includes(meaning))

/** Whether a text is how a bank thanks for a payment to the card. */
export const isCardThanks = meansOneOf('card-thanks')

/** Whether a text speaks of what one earns. That comes to an account, and never to a card. */
export const namesWages = meansOneOf('wages')

/** Whether a text is what a card statement calls a payment to the card, or money back on it. */
export const paysCard = answersByText(
  (text) => meansOneOf('card-thanks', 'card-bill', 'refund')(text) || bareCardPayment.test(text),
)

const bareCardPayment = pdfWordPattern(
  '^payment, *autopay*, *thank you*, *gutschrift*, *zahlungseingang*, *cash\\s*back*, pymt, pmt, *lastschrifteinzug*',
)

const isIncoming = meansOneOf('wages', 'pension', 'benefit', 'refund', 'interest-in', 'dividend', 'cash-in')
const isOutgoing = meansOneOf('fee', 'tax', 'loan', 'rent', 'interest-out', 'cash', 'purchase', 'debit-order')
const wordsForIn = phrasePattern(['money-in'])
const wordsForOut = phrasePattern(['money-out'])

/** Which way the words of a payment say that its money went; null where they say nothing. */
export function signInWords(text: string): 1 | -1 | null {
  if (isIncoming(text) || wordsForIn.test(text)) return 1
  return isOutgoing(text) || wordsForOut.test(text) ? -1 : null
}
