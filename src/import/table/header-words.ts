import type { HeaderMeaning } from '../../budget/names/header-meanings.ts'
import type { ImportField } from './table-records.ts'

/** What the headers of a field say, with how much less each counts, and what they must not say beside it. */
type FieldHeaders<Field> = {
  readonly field: Field
  readonly says: Partial<Record<HeaderMeaning, number>>
  readonly butNot?: readonly HeaderMeaning[]
  /** The first column counts, whichever phrase is the earlier one. */
  readonly isUnranked?: true
  /** The columns of programs that keep a budget, and of our own export. */
  readonly words?: readonly string[]
}

/** The fields of bank tables. Those of the first group choose their columns first. */
export const bankFields = [
  [
    // The day of a purchase rather than that of its booking, and the one from which it counts for interest last.
    { field: 'date', says: { date: 0, booked: 100, 'value-date': 1500 }, isUnranked: true },
    { field: 'description', says: { description: 0 }, butNot: ['amount', 'balance'] },
    { field: 'debit', says: { debit: 0 }, butNot: ['balance'] },
    { field: 'credit', says: { credit: 0 }, butNot: ['balance'] },
    { field: 'amount', says: { amount: 0, 'original-amount': 1500 }, butNot: ['balance', 'fee'] },
  ],
  [
    { field: 'merchant', says: { payee: 0, payer: 100 }, butNot: ['reference'] },
    { field: 'category', says: { category: 0 } },
    { field: 'categoryGroup', says: { 'category-group': 0 } },
    // That of the other side is none of ours, and all accounts of one holder would be one.
    {
      field: 'account',
      says: { account: 0 },
      butNot: ['other-account', 'payee', 'payer', 'holder', 'debit', 'credit'],
    },
    // "City/State"
    { field: 'status', says: { status: 0 }, butNot: ['place'] },
    { field: 'notes', says: {}, words: ['notes', 'note'] },
    { field: 'pending', says: {}, words: ['pending'] },
    { field: 'split', says: {}, words: ['split'] },
    { field: 'type', says: {}, words: ['type', 'transaction type'] },
    { field: 'review', says: {}, words: ['review', 'needs review'] },
    { field: 'hidden', says: {}, words: ['hidden', 'excluded'] },
    { field: 'sourceRef', says: {}, words: ['source ref', 'plaid id'] },
    { field: 'pfc', says: {}, words: ['plaid category', 'personal finance category', 'pfc'] },
    {
      field: 'pfcDetail',
      says: {},
      words: ['plaid detail', 'personal finance category detailed', 'pfc detailed'],
    },
    { field: 'entity', says: {}, words: ['plaid entity'] },
  ],
] as const satisfies readonly (readonly FieldHeaders<string>[])[]

/** The same, as the scores of headers take them. */
export const fieldGroups: readonly (readonly FieldHeaders<ImportField>[])[] = bankFields

/** All fields that a column can hold. */
export const importFields: readonly ImportField[] = fieldGroups.flat().map(({ field }) => field)
