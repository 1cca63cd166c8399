import { foldForKey, keyTokens } from '../../budget/names/merchant-key.ts'
import { genericWords } from '../../budget/names/merchant-key-words.ts'
import { wordPattern } from './word-pattern.ts'

/** Words for a payment that brings down the debt on a card. */
export const paymentWords = wordPattern(
  [
    ...['payment', 'payments', 'pmt', 'pymt', 'autopay', 'auto pay', 'auto-pay', 'paiement', 'zahlung'],
    ...['betaling', 'betalning', 'betalt', 'pago', 'pagamento', 'reglement', 'règlement', 'ödeme*', 'odeme*'],
    ...['innbetaling', 'inbetalning', 'indbetaling', 'wplata', 'wpłata', 'suoritus'],
    // On German and Dutch cards the bank collects what is due.
    ...['einzahlung', 'einzug', 'lastschrift', 'rechnungsausgleich', 'geincasseerd', 'incasso'],
    ...['口座振替', '引落', '引き落とし', 'ご入金', 'お支払い'],
  ],
  ['abrechnung'],
)

/** How a bank gives thanks; the single words of it stand below. */
export const thanks = wordPattern([
  ...['thank you', 'thankyou', 'payment - thank', 'thanks', 'merci', 'danke', 'dankend', 'vielen dank'],
  ...['besten dank', 'gracias', 'obrigado', 'grazie', 'bedankt', 'teşekkür', 'tesekkur'],
])
const thankingWords = new Set([
  ...['thank', 'you', 'thankyou', 'thanks', 'merci', 'dank', 'danke', 'dankend', 'gracias', 'obrigado'],
  ...['grazie', 'bedankt', 'tesekkur'],
])
const wordsOfBanks = new Set([
  ...['received', 'your', 'internet', 'web', 'phone', 'electronic', 'automatic', 'american', 'express'],
  ...['capital', 'one', 'ba', 'vielen', 'besten', 'erhalten', 'ihre', 'fur', 'fuer', 'recu', 'pour', 'votre'],
  ...['with', 'by', 'bpay', 'bbps', 'neft', 'preauthorized', 'preauthorised', 'differe', 'vorig', 'saldo'],
])

/** Whether a text that gives thanks is a friend's and not the bank's: then a name stands before the thanks or within. */
export function isFriendsThanks(text: string): boolean {
  const words = keyTokens(foldForKey(text), 'plain')
  const isThanks = (word: string) => thankingWords.has(word) || paymentWords.test(word)
  // What follows can be the same in another language, cut off or broken in the middle of a word.
  if (opensWithThanks(words)) return false
  const names = words
    .slice(0, words.findLastIndex(isThanks) + 1)
    .filter((word) => !isThanks(word) && !wordsOfBanks.has(word) && !genericWords.has(word))
  // A single word is the name of the bank.
  return names.length > 1
}

function opensWithThanks([first = '', second = '']: readonly string[]): boolean {
  return paymentWords.test(first) && thankingWords.has(second)
}

/** Whether a text speaks of a payment and names nobody who made it. */
export function isNamelessPayment(text: string): boolean {
  const words = keyTokens(foldForKey(text), 'plain')
  const isName = (word: string) =>
    !paymentWords.test(word) && !thankingWords.has(word) && !wordsOfBanks.has(word) && !genericWords.has(word)
  return paymentWords.test(text) && !words.some(isName)
}

/** Whether a text is how a bank thanks for the payment of a card. */
export function isBanksThanks(text: string): boolean {
  const words = keyTokens(foldForKey(text), 'plain')
  return words.some((word) => thankingWords.has(word)) && paymentWords.test(text) && !isFriendsThanks(text)
}
