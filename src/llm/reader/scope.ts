import type { Among, Scope } from '../../budget/query/worksheet.ts'
import type { PlanContext } from '../../payloads/plan-context.ts'
import { cutNameFromText, cutTellingWords, readScopeAccount } from './account-names.ts'
import { scopeOfName } from './at-names.ts'
import { categoryBesideMerchant } from './category-names.ts'
import { cutMerchant } from './merchant-words.ts'
import { namedMerchants } from './named-things.ts'
import { merchantAt, newShopAt, readScopeWording } from './scope-wording.ts'
import { accountsListed, accountsSpentFrom } from './several-accounts.ts'
import { readSeveralNames } from './several-names.ts'

/** What a question is about, and what constrains it besides. */
export type ScopeReading = {
  scope: Scope
  account?: string
  category?: string
  /**
   * Several names beside one another. Merchants and categories are told one by one, by groups of their kind; the
   * accounts of a kind, as in "from my credit cards", together.
   */
  among?: Among
}

/** Reads a question in small letters; `typed` is the same question with its capitals. */
export function readScope(text: string, context: PlanContext, typed = text): ScopeReading {
  const listed = accountsListed(text, context)
  if (listed) {
    const reading = readThing(withoutPlaceWords(listed.rest), context, typed)
    return { among: { kind: 'account', names: listed.accounts }, ...reading }
  }
  const account = readScopeAccount(text, context)
  if (account) {
    const withoutName = cutNameFromText(text, account, context)
    const rest = withoutName === text ? cutTellingWords(text, account, context) : withoutName
    const reading = readThing(withoutPlaceWords(rest), context, typed)
    return onAccount(account, reading)
  }
  const ofKind = accountsSpentFrom(text, context)
  if (!ofKind) return readThing(text, context, typed)
  const reading = readThing(ofKind.rest, context, typed)
  const [only, ...others] = ofKind.accounts
  if (others.length > 0) return { among: { kind: 'account', names: ofKind.accounts }, ...reading }
  return onAccount(only, reading)
}

function onAccount(account: string, reading: ScopeReading): ScopeReading {
  return isAboutEverything(reading) ? { scope: { kind: 'account', name: account } } : { ...reading, account }
}

/** "Travel on my" would be no category, and "travel" is one: the words before an account go with it. */
function withoutPlaceWords(cut: string): string {
  return cut.replace(placeWords, '')
}

const placeWords =
  /(?<![\p{L}\p{N}])(?:(?:on|from|with|using)(?:\s+(?:my|our|the|both))*|(?<=\s{3})(?:and|or|plus|&))(?=\s{3})/gu

/** The merchant or category of a text, and the category beside a merchant. */
function readThing(text: string, context: PlanContext, typed: string): ScopeReading {
  const among = readSeveralNames(text, context, typed)
  if (among) {
    const category = among.kind === 'merchant' ? categoryBesideMerchants(text, among.names, context) : null
    return { scope: { kind: 'all' }, among, ...(category && { category }) }
  }
  const scope = readScopeWording(text, context, typed)
  if (scope.kind === 'merchant') {
    const category = categoryBesideMerchant(cutMerchant(text, scope), context)
    return category ? { scope, category } : { scope }
  }
  if (scope.kind !== 'category') return { scope }
  const [found] = namedMerchants(cutNameFromText(text, scope.name), context)
  const shop = found ? scopeOfName(found) : (merchantAt(text, context, typed) ?? newShopAt(text, context))
  return shop ? { scope: shop, category: scope.name } : { scope }
}

/** "Groceries at Costco and Target" */
function categoryBesideMerchants(text: string, names: readonly string[], context: PlanContext) {
  const rest = names.reduce((rest, name) => cutMerchant(rest, { kind: 'merchant', name }), text)
  return categoryBesideMerchant(rest, context)
}

/** The one category of a question, by itself or beside a merchant. */
export function categoryOf({ scope, category }: ScopeReading): string | undefined {
  return scope.kind === 'category' ? scope.name : category
}

/** Whether a question names no account, category or merchant. */
export function isAboutEverything({ scope, account, among }: ScopeReading): boolean {
  return scope.kind === 'all' && !account && !among
}
