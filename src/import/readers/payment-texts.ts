import { saysOnlyWays } from '../../budget/names/ways-of-paying.ts'

/**
 * The texts of a row from the name and the memo that its file gives it. Many banks write "Paiement par carte" where the
 * name of the other party belongs, and the party into the memo.
 */
export function paymentTexts(name: string, memo: string): { description: string; merchant: string } {
  const isKind = /\p{L}/u.test(name) && tellsNoParty(name)
  if (memo === '' || !isKind) return { description: name || memo, merchant: name }
  return {
    description: memo.includes(name) ? memo : `${name} ${memo}`,
    merchant: tellsNoParty(memo) ? name : memo,
  }
}

/** Whether a text holds nothing but the kind of a payment, days and numbers. */
export function tellsNoParty(text: string): boolean {
  const bare = text.replace(/#\d+/g, '')
  // A cheque is known by its number alone.
  return saysOnlyWays(bare) || /^\P{L}*$/u.test(bare)
}
