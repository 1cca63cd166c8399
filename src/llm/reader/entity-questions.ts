/*
 * Matches what somebody typed to a merchant, category or account known from the context.
 * `entityNamed` takes a bare phrase, while `readNameCorrection` reads a sentence that also says
 * which kind the name is and searches only that kind. Categories and corrected names are compared
 * by `plainKey`, and null means that nothing fitted.
 */
import type { PlanContext } from '../../payloads/plan-context.ts'
import { merchantNames } from './ledger-names.ts'
import { resolveMerchant } from './merchants.ts'
import { plainKey } from './name-forms.ts'

type NamedEntity = { kind: 'merchant' | 'category'; name: string; members?: string[] }

/** The merchant or category that a phrase names. */
export function entityNamed(phrase: string, context: PlanContext): NamedEntity | null {
  // Merchants go first, so a phrase that fits both a merchant and a category is the merchant.
  const match = resolveMerchant(phrase, phrase, context)
  if (match) return { kind: 'merchant', name: match.label, members: match.members }
  const key = plainKey(phrase)
  const category = context.categories.find((name) => key !== '' && plainKey(name) === key)
  return category === undefined ? null : { kind: 'category', name: category }
}

type NameCorrection = { kind: 'category' | 'account' | 'merchant'; name: string }

/** Reads "no, Orbit is a merchant". */
export function readNameCorrection(question: string, context: PlanContext): NameCorrection | null {
  const [, typed, noun] = correctionShape.exec(question.toLowerCase()) ?? []
  if (typed === undefined) return null
  const kind = noun === 'account' ? noun : categoryNouns.has(noun) ? 'category' : 'merchant'
  const names = {
    category: context.categories,
    account: context.accounts,
    merchant: merchantNames(context).all.map(({ display }) => display),
  }[kind]
  const key = plainKey(typed.replace(/^(?:the|my)\s+/, ''))
  // An empty key would begin each name and so pick the first one.
  if (key === '') return null
  // An exact match anywhere in the list wins over a beginning. Beginnings count in both
  // directions, and the first in list order is taken.
  const name =
    names.find((known) => plainKey(known) === key) ??
    names.find(
      (known) => plainKey(known).startsWith(key) || (plainKey(known) && key.startsWith(plainKey(known))),
    )
  return name === undefined ? null : { kind, name }
}

const correctionShape =
  /^\s*(?:no[, ]+|but |actually[, ]+|i think )?(\S.{1,39}?)\s+is\s+(?:an?|the|my)\s+(category|subcategory|group|merchant|vendor|store|account)[.!\s]*$/
const categoryNouns = new Set(['category', 'subcategory', 'group'])
