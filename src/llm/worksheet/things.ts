import type { AccountKind } from '../../budget/query/worksheet.ts'
import type { PlanContext } from '../../payloads/plan-context.ts'
import { accountKindNamed, accountsThatAre } from '../reader/account-kinds.ts'
import { plainKey } from '../reader/name-forms.ts'
import { whole } from '../reader/wording.ts'
import { constraintsInText, type ThingConstraints } from './constraints.ts'

/** A thing as the ledger has it; `label` is what answers call it. */
type ResolvedThing = { constraints: ThingConstraints; label: string }

/** What a phrase like "Riverside Gym", "fees on my Visa" or "the credit cards" stands for; null when it is nothing. */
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

const keywordAtPlace = /^(?<word>fees?|interest)(?:\s+charges?)?\s+(?<place>(?:on|in|at|from)\s+\S.*)$/i

/** "Fees on my Visa". */
function keywordRows(name: string, plan: PlanContext): ResolvedThing | null {
  const { word, place } = keywordAtPlace.exec(name)?.groups ?? {}
  const there = place === undefined ? null : constraintsInText(`how much did i spend ${place}`, plan)
  // Only one scope can hold, and it looks for the word.
  if (!there || there.scope) return null
  const isFee = word.toLowerCase() !== 'interest'
  const label = `${isFee ? 'fees' : 'interest'} ${there.account ? 'on' : 'in'} ${there.account ?? there.category}`
  return {
    constraints: { scope: { kind: 'merchant', name: isFee ? 'fee' : 'interest', keyword: true }, ...there },
    label,
  }
}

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

const kindLabels: Readonly<Record<Exclude<AccountKind, 'investment'>, string>> = {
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
const steps: readonly Step[] = [keywordRows, wholeAccount, accountsOfKind, trips, asSpentOn, partOfCategory]
