import type { PlanContext } from '../../payloads/plan-context.ts'
import { readAccountNamed } from './account-names.ts'
import { categoryBesideMerchant, readCategoryNamed } from './category-names.ts'
import { contentWords } from './content-words.ts'
import { accountsOfKind } from './kind-accounts.ts'
import { namedMerchants } from './scope-wording.ts'

/** Whether a text names an account, a category or a merchant of the ledger. */
export function namesLedgerThing(text: string, context: PlanContext): boolean {
  const readers = [readAccountNamed, readCategoryNamed, categoryBesideMerchant]
  return (
    readers.some((read) => read(text, context) !== null) ||
    accountsOfKind(text.toLowerCase(), context) !== null ||
    namedMerchants({ text, typed: text, context }).length > 0
  )
}

/** Whether a text says more than the account that it names. */
export function hasWordsBeyondAccount(text: string, context: PlanContext): boolean {
  const account = readAccountNamed(text, context)?.toLowerCase().split(/\s+/) ?? []
  return contentWords(text).some((word) => !account.includes(word.toLowerCase()))
}
