import { holdingOf } from '../../../bridge/all-account-kinds.ts'
import type { AccountRecord } from '../../../budget/ledger/accounts.ts'
import { ownText } from '../../texts/own-text.ts'
import { uiTexts } from '../../texts/ui-language.ts'

/** What the balance sheet of an account opens with. */
export type AccountEntry = {
  /** Empty for a new account. */
  name: string
  kind: string
  balance: number
  limit: number | null
}

/** What a kind is called; one that is not ours keeps its name. */
export function accountKindLabel(kind: string): string {
  return ownText(uiTexts.habits.kinds, kind) ?? kind
}

export const newAccount: AccountEntry = { name: '', kind: 'checking', balance: 0, limit: null }

/** An account with all that is stored about it. */
export function storedEntry({ name, kind, balance, credit_limit }: AccountRecord): AccountEntry {
  return { name, kind: kind || newAccount.kind, balance, limit: credit_limit }
}

/**
 * An account that has rows but no balance. An import may have seen that it is a card: opened as a checking account, it
 * would be saved as one, and the debt would count as cash.
 */
export function missingEntry(name: string, accounts: readonly AccountRecord[]): AccountEntry {
  const stored = accounts.find((account) => account.name === name)
  if (!stored || stored.kind === 'unknown') return { ...newAccount, name }
  return { ...storedEntry(stored), balance: 0 }
}

/**
 * The first of the accounts without a balance that can hold the cash of a runway; a new one where all are debts. What an
 * import has seen goes first: the purse of rows added by hand is not where most of one's money is.
 */
export function firstCashEntry(names: readonly string[], accounts: readonly AccountRecord[]): AccountEntry {
  const entries = names
    .map((name) => missingEntry(name, accounts))
    .filter(({ kind }) => holdingOf(kind) === 'cash')
  const imported = entries.find(({ name }) => accounts.some((account) => account.name === name))
  return imported ?? entries[0] ?? newAccount
}
