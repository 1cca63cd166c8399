import { nameInAnswer } from '../../../budget/names/name-in-answer.ts'
import { accountKindNamed, accountsThatAre } from '../../reader/account-kinds.ts'
import { words } from '../../reader/wording.ts'
import type { FollowUp } from '../follow-up.ts'
import { accountOf } from '../with-thing.ts'

const asked = words(
  '(on|in|from|with)? (the|my|our) (?<which>other|second|2nd) (?<of>(credit|savings|checking|bank)? (card|account)|loan|savings|mortgage|one)',
  '(on|in|from|with)? (the|my|our) (?<which>other)(?= *$)',
)

/** Whether a text means an account by the one that was told: "what's on my other card?" */
export function namesOtherAccount(text: string): boolean {
  return asked.test(text)
}

/**
 * "And the other card?": the accounts that it can mean, what it calls them, and the words that say so. A sentence where
 * there is no other; null where a text asks for no other account.
 */
export function otherAccount({
  text,
  told,
  plan,
}: FollowUp): { names: string[]; of: string; said: string } | { clarify: string } | null {
  const { accounts, accountKinds } = plan
  const { accountKind } = told.query
  // "What is in checking?" asks for a kind of account, and can mean a single one.
  const [one, ...more] = accountKind ? accountsThatAre(accountKind, plan) : []
  const own = accountOf(told.query) ?? (more.length === 0 ? one : undefined)
  const { 0: said, groups } = asked.exec(text) ?? {}
  if (!said || !groups) return null
  const { which, of = 'one' } = groups
  const named = accountKindNamed(of)
  // "The second account" behind a list of them is one of the list.
  const kind = named ?? (own && accountKinds[own])
  if (!kind || (which !== 'other' && (own === undefined || of === 'one'))) return null
  const ofKind = accounts.filter((name) => accountKinds[name] === kind)
  const others = ofKind.filter((name) => name !== own)
  const rest = named || others.length > 0 ? others : accounts.filter((name) => name !== own)
  // It goes back to the one that was told before.
  const before = told.earlier
    .flatMap((worksheet) => accountOf(worksheet) ?? [])
    .find((name) => rest.includes(name))
  const names = before === undefined ? rest : [before]
  if (names.length > 0) return { names, of, said }
  const [only] = ofKind
  if (only === undefined) return null
  const what = of === 'one' ? 'account' : `${of.replace(/ account$/, '')} account`
  return {
    clarify: `There is only one ${what} in your ledger, ${nameInAnswer(only)}, and the last answer already showed it. Your accounts are ${accounts.map(nameInAnswer).join(', ')}.`,
  }
}
