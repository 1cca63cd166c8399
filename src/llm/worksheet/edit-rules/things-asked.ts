import { type AskedAccountKind, isNamedMerchant, type Worksheet } from '../../../budget/query/worksheet.ts'
import type { PlanContext } from '../../../payloads/plan-context.ts'
import { accountsThatAre } from '../../reader/account-kinds.ts'
import { cutNameFromText, cutTellingWords } from '../../reader/account-names.ts'
import { findCategories } from '../../reader/category-names.ts'
import { categoriesOf } from '../../reader/content-words.ts'
import { goesOnAsOther } from '../../reader/ledger-names.ts'
import { cutMerchant } from '../../reader/merchant-words.ts'
import { isAboutEverything, readScope, type ScopeReading } from '../../reader/scope.ts'
import { blank } from '../../reader/text-spans.ts'
import { everywhere } from '../../reader/wording.ts'
import { countThings, type Things, type ThingsRead } from '../counted-things.ts'
import { leftWords } from '../filler-words.ts'
import type { FollowUp, PartReading } from '../follow-up.ts'
import { resolveThing } from '../things.ts'
import { accountOf } from '../with-thing.ts'
import { namesOtherAccount } from './other-account.ts'
import { otherThing, pointedThing } from './pointed-things.ts'

/** The names that a follow-up tells, or points at, as a change of what is counted. */
export function thingsAsked(followUp: FollowUp): PartReading {
  return otherThing(followUp) ?? pointedThing(followUp) ?? namedThing(followUp) ?? plainThing(followUp)
}

/** "Costco", "on the mastercard", "doordash and uber eats". */
function namedThing(followUp: FollowUp): ThingsRead | null {
  const { text, typed, plan, told } = followUp
  const found = readScope(text, plan, typed)
  // Behind balances "savings and checking" are accounts, as "on savings" is elsewhere.
  const isOfAccounts = told.query.metric === 'balance' && isAboutEverything(found)
  const reading = isOfAccounts ? readScope(`on ${text}`, plan, typed) : found
  const { scope, account, category, among } = reading
  const isOnlyWord = isNamedMerchant(scope) && !scope.members?.length
  if (isAboutEverything(reading) || isOnlyWord) return null
  const things = {
    ...(scope.kind !== 'all' && { scope }),
    ...(account && { account }),
    ...(category && { category }),
    ...(among && { among }),
  }
  const rest = withoutThings(text, reading, plan)
  // "Trader Joe's vs Costco" are two names, one by one.
  return countThings(followUp, things, among ? rest.replace(besideEachOther, ' ') : rest)
}

const besideEachOther = everywhere('vs\\.?|versus|against|or|compared (to|with)')

function withoutThings(text: string, reading: ScopeReading, plan: PlanContext): string {
  const { scope, account, among } = reading
  const merchants = [
    ...(among?.kind === 'merchant' ? among.names.map((name) => ({ kind: 'merchant', name }) as const) : []),
    ...(scope.kind === 'merchant' ? [scope] : []),
  ]
  const accounts = [
    ...(among?.kind === 'account' ? among.names : []),
    ...(scope.kind === 'account' ? [scope.name] : []),
    ...(account ? [account] : []),
  ]
  const named = new Set(categoriesOf(reading))
  const rest = accounts.reduce(
    (left, name) => cutTellingWords(cutNameFromText(left, name, plan), name, plan),
    merchants.reduce(cutMerchant, text),
  )
  const withoutNames = findCategories(rest, plan)
    .filter(({ category }) => named.has(category))
    .reduce(blank, rest)
  return accounts.length > 0 ? withoutNames.replace(accountWord, ' ') : withoutNames
}

const accountWord = everywhere(
  '(credit|savings|checking|current|bank)? (accounts?|cards?|balance)|savings|checking',
)

/** What is left of a text, where it is a name as a whole: "the vet". */
function plainThing(followUp: FollowUp): ThingsRead | null {
  const { text, plan, told } = followUp
  const left = leftWords(text)
  if (left.length === 0 || left.length > 4) return null
  // "The other one" is no category called Other.
  if (left[0] === 'other' && namesOtherAccount(text)) return null
  const at = text.indexOf(left[0])
  const end = text.lastIndexOf(left.at(-1)!) + left.at(-1)!.length
  const found = resolveThing(text.slice(at, end), plan)
  if (!found || goesOnAsOther(text, { at, end }, plan)) return null
  const { scope, category, account, accountKind } = found.constraints
  // "And what was charged to that card?" is about the one that was told.
  const own = accountOf(told.query)
  if (own && accountKind === plan.accountKinds[own] && /card$/.test(left.at(-1)!))
    return { edits: [], rest: blank(text, { at, end }) }
  const things = {
    ...(scope && { scope }),
    ...(category && (scope ? { category } : { scope: { kind: 'category' as const, name: category } })),
    ...(account && { account }),
    ...(accountKind && accountsOf(accountKind, told.query, plan)),
  }
  return countThings(followUp, things, blank(text, { at, end }))
}

/** Balances know the kinds of accounts; rows lie on the accounts themselves. */
function accountsOf(kind: AskedAccountKind, { metric }: Worksheet, plan: PlanContext): Things {
  if (metric === 'balance') return { account: kind }
  const names = accountsThatAre(kind, plan)
  return names.length === 1 ? { account: names[0] } : { among: { kind: 'account', names } }
}
