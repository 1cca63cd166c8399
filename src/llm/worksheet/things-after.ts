import {
  type AccountKind,
  isMoneyIn,
  isNamedMerchant,
  isState,
  type Worksheet,
} from '../../budget/query/worksheet.ts'
import type { PlanContext } from '../../payloads/plan-context.ts'
import { accountsThatAre } from '../reader/account-kinds.ts'
import { cutAccountWordRuns, cutNameFromText, cutTellingWords } from '../reader/account-names.ts'
import { findCategories } from '../reader/category-names.ts'
import { categoriesOf } from '../reader/content-words.ts'
import { cutMerchant } from '../reader/merchant-words.ts'
import { isAboutEverything, readScope, type ScopeReading } from '../reader/scope.ts'
import { blank } from '../reader/text-spans.ts'
import { everywhere, whole, words } from '../reader/wording.ts'
import { countThings, type Things, type ThingsRead, toldThing } from './counted-things.ts'
import type { WorksheetEdit } from './edits.ts'
import { leftWords } from './filler-words.ts'
import type { FollowUp } from './follow-up.ts'
import { otherThing, pointedPlace, pointedThing } from './pointed-things.ts'
import { resolveThing } from './things.ts'
import { asOneFigure } from './whole-list.ts'
import { inItsWay } from './with-thing.ts'

/** The names that a follow-up tells, or points at, as a change of what is counted. */
export function thingsAfter(followUp: FollowUp): ThingsRead | { clarify: string } | null {
  for (const rule of thingRules) {
    const found = rule(followUp)
    if (found) return found
  }
  return null
}

/** Asked in this order; the first that answers decides. */
const thingRules: readonly ((followUp: FollowUp) => ReturnType<typeof thingsAfter>)[] = [
  oneOrOther,
  allOfIt,
  everythingElse,
  othersOfKind,
  otherThing,
  pointedAtNothing,
  placeOfCategory,
  pointedThing,
  namedThing,
  plainThing,
]

const eitherThing = whole(
  '(was|is|were|are) (that|it|this|those|they|these) (for|mostly|all)? (?<things>.+ or .+)',
)

/** "Was that rides or food?" asks where its rows lie. */
function oneOrOther({ text, typed, plan }: FollowUp): ThingsRead | null {
  const { things } = eitherThing.exec(text)?.groups ?? {}
  const among = things && readScope(things, plan, typed).among
  return among && among.kind === 'category'
    ? { edits: [{ op: 'group', groupBy: 'category' }], rest: '' }
    : null
}

const leadIn = '((and|or|but|so|ok|also|please|what about|how about|tell me|give me|i mean),? )*'
const everything = whole(
  `${leadIn}(for|on)? everything`,
  `${leadIn}(all|the whole|the entire) (of)? (my|our|the)? (spending|expenses|costs)`,
)
const overall = whole(`${leadIn}overall`)

/** "And for everything?" behind groceries is all that was spent then; "overall" behind a shop may mean all time there. */
function allOfIt({ text, told: { query } }: FollowUp): ThingsRead | null {
  const isNarrow = query.scope.kind !== 'all' && !isState(query)
  const isAll = everything.test(text) || (query.scope.kind === 'category' && overall.test(text))
  return isNarrow && isAll ? { edits: [{ op: 'scope', scope: { kind: 'all' } }], rest: '' } : null
}

const boughtThings = words('what else (did|have) (i|we) (buy|bought|order|ordered)')
const anythingElse = words('(what|who|where|anything|something|how much) (all|more)? else')

/** "What else did I spend that month?" is about everything, "what else is on that card" about the card. */
function everythingElse(followUp: FollowUp): ThingsRead | { clarify: string } | null {
  const asked = anythingElse.exec(followUp.text)
  if (!asked) return null
  const narrower = { ...followUp, text: followUp.text.replace(asked[0], ' ') }
  const named = pointedThing(narrower) ?? namedThing(narrower)
  const { scope } = followUp.told.query
  if (!named && pointedPlace.test(narrower.text)) {
    // "What else did we buy there?" behind a shop lists it, and a category is no place.
    if (scope.kind === 'merchant')
      return { edits: [{ op: 'rows' }], rest: narrower.text.replace(pointedPlace, ' ') }
    if (scope.kind === 'category') return { clarify: 'Where do you mean? Name the shop, or the days.' }
  }
  const [thing] =
    named?.edits.flatMap((edit) => (edit.op === 'scope' && edit.scope ? [edit.scope] : [])) ?? []
  const others = thing?.kind === 'category' ? withoutTold(thing.name, followUp) : null
  if (named && others) return { edits: others, rest: named.rest }
  const { share, account, category, among, rows, ...whole } = asOneFigure(followUp.told.query)
  const everything: Worksheet = { ...whole, scope: { kind: 'all' } }
  // "What else came in?" behind a tax refund is about no more of them.
  const ofAnyKind: Worksheet = isMoneyIn(whole)
    ? { ...everything, metric: 'income', groupBy: 'merchant' }
    : { ...everything, metric: 'spend' }
  const all: WorksheetEdit = { op: 'delta', query: rows ? ofAnyKind : everything }
  const listed: WorksheetEdit[] = /^\s*(?:who|where)/.test(asked[0])
    ? [{ op: 'group', groupBy: 'merchant' }]
    : boughtThings.test(followUp.text)
      ? [{ op: 'rows' }]
      : []
  return { edits: [all, ...(named?.edits ?? []), ...listed], rest: named?.rest ?? narrower.text }
}

const onThat = words(
  '(spend|spent|pay|paid) (on|for) (that|it)(?= (in|this|last|so far|during|since)\\b| *$)',
)

/** "How much did I spend on that in May?" behind all that was spent names nothing. */
function pointedAtNothing({ text, typed, told: { query } }: FollowUp): { clarify: string } | null {
  const { scope, category, account, among, rows, groupBy, metric } = query
  const isOfAll = scope.kind === 'all' && !category && !account && !among && !rows && groupBy === 'none'
  const isAsked = [text, typed.toLowerCase().replace(/[\s?.!]+$/, '')].some((said) => onThat.test(said))
  return isOfAll && metric === 'spend' && isAsked
    ? { clarify: 'What do you mean by that? Name the category, the shop or the account.' }
    : null
}

const thatPlace = words('(?<!\\b(is|are|was|were|been|go|went) )there(?! (is|are|was|were|any)\\b)')

/** "How much did we eat out there?" behind hotels is no sum of all restaurants. */
function placeOfCategory({ text, typed, plan, told: { query } }: FollowUp): { clarify: string } | null {
  const isCategory = query.scope.kind === 'category' && query.groupBy === 'none'
  if (!isCategory || !thatPlace.test(text)) return null
  const { scope } = readScope(text.replace(thatPlace, ' '), plan, typed)
  return scope.kind === 'category' && scope.name !== toldThing(query)?.name
    ? { clarify: 'Where do you mean? Name the shop, or the days.' }
    : null
}

const otherOfKind = words('(the|my|our|any|what|some)? other (?<kind>\\p{L}+)')

/** "And the other insurance?" behind one of them is all of its kind but that one. */
function othersOfKind(followUp: FollowUp): ThingsRead | null {
  const { 0: said, groups } = otherOfKind.exec(followUp.text) ?? {}
  const { category, scope } = (said && resolveThing(groups!.kind, followUp.plan)?.constraints) || {}
  const kind = category ?? (scope?.kind === 'category' ? scope.name : undefined)
  const edits = said && kind ? withoutTold(kind, followUp) : null
  return edits && { edits, rest: followUp.text.replace(said!, ' ') }
}

/** A category without the shop that was told, where that is one of its shops. */
function withoutTold(category: string, { told: { query }, runQuery }: FollowUp): WorksheetEdit[] | null {
  if (!isNamedMerchant(query.scope)) return null
  const whole = asOneFigure(query)
  const inside = runQuery({ ...whole, category, period: { kind: 'all' } })
  if (inside.error !== undefined || inside.result.empty) return null
  const all = inItsWay({ ...whole, scope: { kind: 'category', name: category }, category: undefined })
  return [
    { op: 'delta', query: all },
    { op: 'exclude', things: [{ thing: query.scope.name }] },
  ]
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
  const others = withoutThings(text, reading, plan)
  // "And the banh mi place?"
  const rest = scope.kind === 'merchant' ? others.replace(calledPlace, ' ') : others
  // "Trader Joe's vs Costco" are two names, one by one.
  return countThings(followUp, things, among ? rest.replace(besideEachOther, ' ') : rest)
}

const calledPlace =
  /(?<=^\W*(?:(?:and|or|what about|how about|at|the|that)\s+)+)(?:place|joint|spot|guys)(?=\W|$)/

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
    (left, name) => cutTellingWords(cutAccountWordRuns(cutNameFromText(left, name, plan), name), name, plan),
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
  const at = text.indexOf(left[0])
  const end = text.lastIndexOf(left.at(-1)!) + left.at(-1)!.length
  const found = resolveThing(text.slice(at, end), plan)
  if (!found) return null
  const { scope, category, account, accountKind } = found.constraints
  const things = {
    ...(scope && { scope }),
    ...(category && (scope ? { category } : { scope: { kind: 'category' as const, name: category } })),
    ...(account && { account }),
    ...(accountKind && accountsOf(accountKind, told.query, plan)),
  }
  return countThings(followUp, things, blank(text, { at, end }))
}

/** Balances know the kinds of accounts; rows lie on the accounts themselves. */
function accountsOf(kind: AccountKind, { metric }: Worksheet, plan: PlanContext): Things {
  if (metric === 'balance') return { account: kind }
  const names = accountsThatAre(kind, plan)
  return names.length === 1 ? { account: names[0] } : { among: { kind: 'account', names } }
}
