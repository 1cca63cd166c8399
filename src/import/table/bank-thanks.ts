import { foldForKey, keyTokens } from '../../budget/names/merchant-key.ts'
import { genericWords } from '../../budget/names/merchant-key-words.ts'
import { wordPattern } from './word-pattern.ts'

/** Words for a payment that brings down the debt on a card. */
export const paymentWords = wordPattern([
  ...['payment', 'payments', 'pmt', 'pymt', 'autopay', 'auto pay', 'auto-pay', 'paiement', 'zahlung'],
  ...['betaling', 'betalning', 'pago', 'pagamento'],
  // On German cards the bank collects what is due.
  ...['einzahlung', 'einzug', 'lastschrift', 'rechnungsausgleich'],
])

const thankingWords = new Set(['thank', 'you', 'merci', 'dank', 'danke', 'dankend'])
const wordsOfBanks = new Set([
  ...['received', 'your', 'internet', 'web', 'phone', 'electronic', 'automatic', 'american', 'express'],
  ...['capital', 'one', 'vielen', 'besten', 'erhalten', 'ihre', 'fur', 'fuer', 'recu', 'pour', 'votre'],
])

/** Whether a text that gives thanks is a friend's and not the bank's: then a name stands before the thanks or within. */
export function isFriendsThanks(text: string): boolean {
  const words = keyTokens(foldForKey(text), 'plain')
  const isThanks = (word: string) => thankingWords.has(word) || paymentWords.test(word)
  const names = words
    .slice(0, words.findLastIndex(isThanks) + 1)
    .filter((word) => !isThanks(word) && !wordsOfBanks.has(word) && !genericWords.has(word))
  // A single word is the name of the bank.
  return names.length > 1
}
