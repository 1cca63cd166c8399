import { namesNobody } from '../budget/names/name-pieces.ts'
import { paymentService } from '../budget/names/payment-services.ts'
import { paysOthers, type RowMeaning, rowMeaning } from '../budget/names/row-meaning.ts'
import { type BuiltInCategory, taxonomyParentOf } from '../budget/names/taxonomy.ts'
import { keywordLeaf } from './keywords.ts'
import { leafOfMeaning } from './leaf-of-meaning.ts'

/**
 * The category that the words of a row tell, as one of the names that `known` has; "Other" where the person must say.
 * That goes for money sent to people too: it is no move between own accounts, and what it was for no word tells.
 */
export function leafOfWords(text: string, amount: number, known: { has(name: string): boolean }): string {
  const meaning = rowMeaning([text], amount)
  const leaf = leafOfMeaning(meaning)
  if (leaf !== null && known.has(leaf)) return leaf
  const told = keywordLeaf(text, known, amount)
  // A shop's name says more than these words: "car", "school".
  const owed = told === 'Other' && amount < 0 && meaning !== null ? owedLeaves[meaning] : undefined
  if (owed && known.has(owed)) return owed
  return amount < 0 && taxonomyParentOf(told) === 'Transfers' && isBetweenPeople(text) ? 'Other' : told
}

const owedLeaves: Partial<Record<RowMeaning, BuiltInCategory>> = {
  loan: 'Other Debt Payment',
  tax: 'Taxes & Government',
}

/** Whether a transfer is between people: its words name somebody, and no account. */
export function isBetweenPeople(text: string): boolean {
  if (paymentService(text) !== null) return true
  return !namesOwnAccount(text) && (paysOthers(text) || !namesNobody(text))
}

function namesOwnAccount(text: string): boolean {
  const meaning = rowMeaning([text], -1)
  return numberedAccount.test(text) || (meaning !== null && ownAccounts.has(meaning))
}

const ownAccounts: ReadonlySet<RowMeaning> = new Set(['own-account', 'savings', 'investment', 'card-bill'])
/** A name in brackets, or the last digits and no others: banks show only one's own so. */
const numberedAccount = /\[[^\]]{1,40}\]|(?<![\d.*])(?:\.{2,}|\*+|\bx+) ?\d{3,6}\b/i
