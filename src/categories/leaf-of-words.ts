import { merchantKey } from '../budget/names/merchant-key.ts'
import { genericWords } from '../budget/names/merchant-key-words.ts'
import { taxonomyParentOf } from '../budget/names/taxonomy.ts'
import { classifyByKeywords, keywordLeaf } from './keywords.ts'

/**
 * The category that the words of a row tell, as one of the names that `known` has; "Other" where the person must say.
 * That goes for money sent to people too: it is no move between own accounts, and what it was for no word tells.
 */
export function leafOfWords(text: string, amount: number, known: { has(name: string): boolean }): string {
  // Behind it stands the street of the machine, or the shop that has it.
  if (amount < 0 && cashTaken.test(text)) return 'Other'
  const isSent = amount < 0 && taxonomyParentOf(classifyByKeywords(text, amount)) === 'Transfers'
  if (isSent && (servicesBetweenPeople.test(text) || !(ownAccount.test(text) || namesNobody(text)))) {
    return 'Other'
  }
  return keywordLeaf(text, known, amount)
}

/** Cash from a machine, but not what the bank charges for it. */
const cashTaken =
  /^(?!.{0,200}\b(?:fees?|entgelt)\b).{0,100}\b(?:(?:atm|cash)\b.{0,40}\b(?:withdraw(?:al|l)?|withdrwl|wthdrwl|wdl)|bargeld(?:auszahlung|abhebung|bezug)|geldautomat)\b/i

const servicesBetweenPeople = /\b(?:zelle|venmo|cash ?app|paypal)\b/i

/** An account by its kind, shortened only before its number, by a name in brackets or by its last digits. */
const ownAccount =
  /\b(?:savings?|saver|che(?:ck|qu)ing|accounts?|acct|a\/c|card|(?:sav|chk|crd) \d{4}|(?:tages|fest)geld(?:konto)?|(?:giro|spar)konto)\b|\[[^\]]{1,40}\]|(?:\.{2,}|\*+|\bx+) ?\d{3,6}\b/i

function namesNobody(text: string): boolean {
  const words = merchantKey(text).key?.split(' ') ?? []
  return words.every((word) => genericWords.has(word) || waysToSend.has(word))
}

const waysToSend = new Set(['bank', 'internet', 'xfer'])
