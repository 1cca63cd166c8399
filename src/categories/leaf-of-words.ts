import { namesCashTaken, namesMachineFee } from '../budget/names/cash-words.ts'
import { merchantKey } from '../budget/names/merchant-key.ts'
import { genericWords } from '../budget/names/merchant-key-words.ts'
import { paymentService } from '../budget/names/payment-services.ts'
import { taxonomyParentOf } from '../budget/names/taxonomy.ts'
import { classifyByKeywords, keywordLeaf } from './keywords.ts'

/**
 * The category that the words of a row tell, as one of the names that `known` has; "Other" where the person must say.
 * That goes for money sent to people too: it is no move between own accounts, and what it was for no word tells. Some
 * banks say how one paid, as with cash from a machine, only beside these words.
 */
export function leafOfWords(
  text: string,
  amount: number,
  known: { has(name: string): boolean },
  wayOfPaying = '',
): string {
  // Behind it stands the street of the machine, or the shop that has it.
  if (amount < 0 && namesCashTaken(text, wayOfPaying)) return 'Other'
  if (amount < 0 && namesMachineFee(text)) return keywordLeaf('手数料', known, amount)
  const isSent = amount < 0 && taxonomyParentOf(classifyByKeywords(text, amount)) === 'Transfers'
  if (isSent && isBetweenPeople(text)) return 'Other'
  return keywordLeaf(text, known, amount)
}

/** Whether a transfer is between people: its words name somebody, and no account. */
export function isBetweenPeople(text: string): boolean {
  return paymentService(text) !== null || !(ownAccount.test(text) || namesNobody(text))
}

/** An account by its kind, shortened only before its number, by a name in brackets or by its last digits. */
const ownAccount =
  /\b(?:savings?|saver|che(?:ck|qu)ing|accounts?|acct|a\/c|card|(?:sav|chk|crd) \d{4}|(?:tages|fest)geld(?:konto)?|(?:giro|spar)konto|livret|entre cuentas|traspaso propio)\b|(?:定期|積立)預金|積立定期|\[[^\]]{1,40}\]|(?:\.{2,}|\*+|\bx+) ?\d{3,6}\b/i

function namesNobody(text: string): boolean {
  const words = merchantKey(text).key?.split(' ') ?? []
  return words.every((word) => genericWords.has(word) || waysToSend.has(word))
}

const waysToSend = new Set(['bank', 'internet', 'xfer', 'standard', 'instant'])
