import { type AskedAccountKind, type Exclusion, isNamedMerchant } from '../../budget/query/worksheet.ts'
import type { PlanContext } from '../../payloads/plan-context.ts'
import { accountKindNamed, accountsThatAre } from '../reader/account-kinds.ts'
import { wordsBeyondScope } from '../reader/content-words.ts'
import { normalizeDateWords } from '../reader/date-words.ts'
import { plainKey } from '../reader/name-forms.ts'
import { categoryOf, readScope } from '../reader/scope.ts'
import { whole } from '../reader/wording.ts'
import { accountOf } from './with-thing.ts'

/** What narrows rows down: those that match all of it. */
export type ThingConstraints = Pick<Exclusion, 'scope' | 'category' | 'account' | 'accountKind'>

/** A thing as the ledger has it; `label` is what answers call it. */
type ResolvedThing = { constraints: ThingConstraints; label: string }

/** What a phrase like "Riverside Gym", "coffee on my Visa" or "the credit cards" stands for; null when it is nothing. */
export function resolveThing(phrase: string, plan: PlanContext): ResolvedThing | null {
  const name = phrase.trim().replace(/^["'“”‘’]+|["'“”‘’]+$/g, '')
  const plain = name.replace(opening, '').replace(/\s+(?:charge|row|line)s?$/i, '')
  if (plainKey(plain) === '') return null
  for (const step of steps) {
    const thing = step(plain, plan)
    if (thing) return thing
  }
  return null
}

const opening = /^(?:(?:all|any|every|the|my|our)\s+)+(?=\S)/i

type Step = (name: string, plan: PlanContext) => ResolvedThing | null

function wholeAccount(name: string, { accounts }: PlanContext): ResolvedThing | null {
  const account = accounts.find((other) => plainKey(other) === plainKey(name))
  return account === undefined ? null : { constraints: { account }, label: account }
}

function accountsOfKind(name: string, plan: PlanContext): ResolvedThing | null {
  const accountKind = accountKindNamed(name)
  // Investments are a category too.
  if (accountKind === null || accountKind === 'investment') return null
  const isHeld = accountsThatAre(accountKind, plan).length > 0
  return isHeld ? { constraints: { accountKind }, label: kindLabels[accountKind] } : null
}

const kindLabels: Readonly<Record<Exclude<AskedAccountKind, 'investment'>, string>> = {
  credit: 'the credit cards',
  loan: 'the loans',
  savings: 'the savings accounts',
  checking: 'the checking accounts',
  cash: 'the cash accounts',
  debt: 'the debts',
}

const trip = whole('trips?|vacations?|holidays?|getaways?|travels?')

function trips(name: string, { categories }: PlanContext): ResolvedThing | null {
  const category = trip.test(name) ? categories.find((other) => /\btravel\b/i.test(other)) : undefined
  return category === undefined ? null : { constraints: { category }, label: category }
}

/** What a question about spending would read there, so that leaving it out takes away what asking for it counts. */
function asSpentOn(name: string, plan: PlanContext): ResolvedThing | null {
  for (const preposition of ['at', 'on']) {
    const constraints = constraintsInText(`how much did i spend ${preposition} ${name}`, plan)
    if (constraints) return { constraints, label: labelOf(constraints) }
  }
  return null
}

/** The merchant, category and account of the ledger that a text names; null when it names none, or more than them. */
function constraintsInText(text: string, plan: PlanContext): ThingConstraints | null {
  const question = normalizeDateWords(text.toLowerCase())
  const reading = readScope(question, plan, text)
  const { scope, among } = reading
  // Several names are no one thing, and a merchant without members is only a word that stands where one could.
  if (among || (isNamedMerchant(scope) && !scope.members?.length)) return null
  if (wordsBeyondScope(text, reading).length > 0) return null
  const [category, account] = [categoryOf(reading), accountOf(reading)]
  const constraints = {
    ...(scope.kind === 'merchant' && { scope }),
    ...(category && { category }),
    ...(account && { account }),
  }
  return Object.keys(constraints).length > 0 ? constraints : null
}

function labelOf({ scope, category, account }: ThingConstraints): string {
  const merchant = scope && scope.kind !== 'all' ? scope.name : undefined
  const thing = category && merchant ? `${category} at ${merchant}` : (merchant ?? category)
  return thing && account ? `${thing} on ${account}` : (thing ?? account ?? '')
}

/** "Bills" is Bills & Utilities, when no other category has that part. */
function partOfCategory(name: string, { categories }: PlanContext): ResolvedThing | null {
  const isPart = (category: string) =>
    category.split(/\s*[&,/]\s*|\s+and\s+/).some((part) => plainKey(part) === plainKey(name))
  const [category, ...others] = categories.filter(isPart)
  return category === undefined || others.length > 0 ? null : { constraints: { category }, label: category }
}

/** Asked in this order; the first that answers decides. */
const steps: readonly Step[] = [wholeAccount, accountsOfKind, trips, asSpentOn, partOfCategory]
