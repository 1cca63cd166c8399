import { accountKindMatches } from '../../budget/query/row-choice.ts'
import {
  type AccountKind,
  type Among,
  hasGroups,
  isExtreme,
  isMoneyIn,
  isNamedMerchant,
  isOneRow,
  isState,
  type Worksheet,
  withAllRows,
  withoutComparison,
} from '../../budget/query/worksheet.ts'
import type { PlanContext } from '../../payloads/plan-context.ts'
import { cutAccountWordRuns, cutNameFromText, cutTellingWords } from '../reader/account-names.ts'
import { findCategories } from '../reader/category-names.ts'
import { categoriesOf } from '../reader/content-words.ts'
import { cutMerchant } from '../reader/merchant-words.ts'
import { ordinalWords } from '../reader/reader-words.ts'
import { isAboutEverything, readScope, type ScopeReading } from '../reader/scope.ts'
import { blank } from '../reader/text-spans.ts'
import { everywhere, whole, words } from '../reader/wording.ts'
import type { ScopeEdit, WorksheetEdit } from './edits.ts'
import { leftWords } from './filler-words.ts'
import { type FollowUp, hasEdit } from './follow-up.ts'
import { isNarrowing } from './follow-up-text.ts'
import { otherAccount } from './other-account.ts'
import { resolveThing } from './things.ts'
import { onlyTold, toldRow } from './told-part.ts'
import { asWholeSum, withoutExactAmount } from './whole-list.ts'

type ThingsRead = { edits: WorksheetEdit[]; rest: string }

/** The names that a follow-up tells, or points at, as a change of what is counted. */
export function thingsAfter(followUp: FollowUp): ThingsRead | { clarify: string } | null {
  for (const read of [
    oneOrOther,
    everythingElse,
    othersOfKind,
    otherThing,
    pointedThing,
    namedThing,
    plainThing,
  ]) {
    const found = read(followUp)
    if (found) return found
  }
  return null
}

type Things = Omit<ScopeEdit, 'op' | 'replace'>

/** Counts these things in the place of the last ones, or within them. */
function count(followUp: FollowUp, things: Things, text: string): ThingsRead {
  const { typed, corrects, isSame, adds, told } = followUp
  const { query, earlier } = told
  if (isWhatItCounts(followUp, things, text)) {
    // "Which dentist was that?"
    const isPlace = whichNoun.test(followUp.text)
    return { edits: isPlace ? [{ op: 'group', groupBy: 'merchant' }] : [], rest: text }
  }
  if (isSame) {
    const { category, account, among, exclude, ...last } = query
    const others = exclude?.filter(
      ({ label }) => things.scope?.kind === 'all' || label !== (things.scope ?? { name: '' }).name,
    )
    return {
      edits: [
        {
          op: 'delta',
          query: { ...last, scope: { kind: 'all' }, ...things, ...(others?.length && { exclude: others }) },
        },
      ],
      rest: text,
    }
  }
  // Nothing is bought on a loan: what is paid to it is meant.
  const onAccount = things.account ?? (things.scope?.kind === 'account' ? things.scope.name : undefined)
  if (
    onAccount &&
    !hasEdit(followUp, 'kind') &&
    query.metric !== 'balance' &&
    followUp.plan.accountKinds[onAccount] === 'loan'
  ) {
    // "And the car loan?" behind the interest of the cards is about none of these.
    const { account, accountKind, among, category, exclude, ...rest } = query
    const anywhere: WorksheetEdit = { op: 'delta', query: { ...rest, scope: { kind: 'all' } } }
    return { edits: [anywhere, { op: 'kind', kind: 'loan payments' }], rest: text }
  }
  const both = adds ? withTold(things, query) : null
  if (both) return { edits: [{ op: 'scope', among: both, replace: true }], rest: text }
  const isNarrower = !corrects && isNarrowing(typed)
  const ofAmount = isNarrower ? null : withoutExactAmount(query)
  if (ofAmount)
    return {
      edits: [
        { op: 'delta', query: ofAmount },
        { op: 'scope', ...things, replace: true },
      ],
      rest: text,
    }
  const edit: ScopeEdit = { op: 'scope', ...things, ...(!isNarrower && { replace: true }) }
  // "And coffee in May" behind the newest visit to the gym asks for no visit.
  const isNew = !isNarrower && query.pick !== undefined && hasEdit(followUp, 'period')
  if (isNew) return { edits: [{ op: 'delta', query: asWholeSum(query) }, edit], rest: text }
  // "Back to coffee" behind a balance goes on from the figure before that.
  const isOfRows = things.scope !== undefined && things.scope.kind !== 'account'
  const before = isOfRows && query.metric === 'balance' ? spendingBefore(earlier, followUp.plan) : null
  return { edits: before ? [{ op: 'delta', query: before }, edit] : [edit], rest: text }
}

/** The thing that was told and the one that comes to it. */
function withTold({ scope, account, category }: Things, query: Worksheet): Among | null {
  const own = thingOf(query)
  const isOther = scope !== undefined && scope.kind !== 'all' && !account && !category
  if (!own || !isOther || scope.kind !== own.kind || scope.name === own.name || isState(query)) return null
  return { kind: own.kind, names: [own.name, scope.name] }
}

function spendingBefore(earlier: readonly Worksheet[], { screenMonth }: PlanContext): Worksheet {
  return (
    earlier.find((each) => !isState(each)) ?? {
      ...{ metric: 'spend', scope: { kind: 'all' }, period: { kind: 'month', month: screenMonth } },
      ...{ groupBy: 'none', compare: 'none', aggregate: 'total', sort: 'amount', limit: 8 },
    }
  )
}

const whichNoun = words('which|what kind of')
const countedNoun = words(
  'how many|how often|per|each|every|average|which|last|latest|first|next|newest',
  '(most|least) expensive|biggest|largest|smallest|cheapest|priciest|highest|lowest',
)

const countsTold = words('how many \\S+ (was|were|is|are) (that|those|it|they|there)')

/** "How many rides is that?" behind Lyft counts the rows of Lyft, and no other rides. */
function isWhatItCounts({ text, told, runQuery }: FollowUp, things: Things, rest: string): boolean {
  const { scope, account, among, category } = things
  const { query } = told
  if (scope?.kind !== 'category' || account || among || category || isState(query)) return false
  if (rest === text || !countedNoun.test(text)) return false
  if (query.scope.kind === 'category') return query.scope.name === scope.name
  if (!isNamedMerchant(query.scope)) return false
  // "How many trips was that?" behind a coffee shop is no travel.
  if (countsTold.test(text)) return true
  const within = runQuery({ ...withAllRows(withoutComparison(query)), groupBy: 'none', category: scope.name })
  return within.error === undefined && !within.result.empty
}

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

const anythingElse = words('(what|who|where|anything|something|how much) (all|more)? else')

/** "What else did I spend that month?" is about everything, "what else is on that card" about the card. */
function everythingElse(followUp: FollowUp): ThingsRead | { clarify: string } | null {
  const asked = anythingElse.exec(followUp.text)
  if (!asked) return null
  const narrower = { ...followUp, text: followUp.text.replace(asked[0], ' ') }
  const named = pointedThing(narrower) ?? namedThing(narrower)
  const { scope } = followUp.told.query
  if (!named && place.test(narrower.text)) {
    // "What else did we buy there?" behind a shop lists it, and a category is no place.
    if (scope.kind === 'merchant') return { edits: [{ op: 'rows' }], rest: narrower.text.replace(place, ' ') }
    if (scope.kind === 'category') return { clarify: 'Where do you mean? Name the shop, or the days.' }
  }
  const { share, account, category, among, rows, ...whole } = withAllRows(
    withoutComparison(followUp.told.query),
  )
  const everything: Worksheet = { ...whole, scope: { kind: 'all' }, groupBy: 'none', limit: 8 }
  // "What else came in?" behind a tax refund is about no more of them.
  const ofAnyKind: Worksheet = isMoneyIn(whole)
    ? { ...everything, metric: 'income', groupBy: 'merchant' }
    : { ...everything, metric: 'spend' }
  const all: WorksheetEdit = { op: 'delta', query: rows ? ofAnyKind : everything }
  return { edits: [all, ...(named?.edits ?? [])], rest: named?.rest ?? narrower.text }
}

const otherOfKind = words('(the|my|our) other (?<kind>\\p{L}+)')

/** "And the other insurance?" behind one of them is all of its kind but that one. */
function othersOfKind({ text, told, plan, runQuery }: FollowUp): ThingsRead | null {
  const { 0: said, groups } = otherOfKind.exec(text) ?? {}
  const { query } = told
  const name = said && isNamedMerchant(query.scope) ? query.scope.name : undefined
  const category = name && resolveThing(groups!.kind, plan)?.constraints.category
  if (!said || !name || !category) return null
  const whole: Worksheet = { ...withAllRows(withoutComparison(query)), groupBy: 'none', limit: 8 }
  const inside = runQuery({ ...whole, category, period: { kind: 'all' } })
  if (inside.error !== undefined || inside.result.empty) return null
  return {
    edits: [
      { op: 'delta', query: { ...whole, scope: { kind: 'category', name: category }, category: undefined } },
      { op: 'exclude', things: [{ thing: name }] },
    ],
    rest: text.replace(said, ' '),
  }
}

const theOther = words('(the|my|our) other (one|shop|store|place|category)')

/** "And the other shop?" goes back to the one before. */
function otherThing(followUp: FollowUp): ThingsRead | { clarify: string } | null {
  const { text, told } = followUp
  const own = thingOf(told.query)
  const account = otherAccount(followUp, own?.kind === 'account' ? own.name : undefined)
  if (account && 'clarify' in account) return account
  if (account) return count(followUp, { account: account.name }, text.replace(account.said, ' '))
  const asked = theOther.exec(text)
  if (!asked || !own) return null
  const before = told.earlier
    .flatMap((worksheet) => thingOf(worksheet) ?? [])
    .find(({ kind, name }) => kind === own.kind && name !== own.name)
  return before ? count(followUp, thingsNamed(before.kind, before.name), text.replace(asked[0], ' ')) : null
}

type Named = { kind: Kind; name: string }
type Kind = 'merchant' | 'category' | 'account'

function thingOf({ scope, account }: Worksheet): Named | null {
  if (account !== undefined) return { kind: 'account', name: account }
  return scope.kind === 'all' ? null : scope
}

function thingsNamed(kind: Kind, name: string): Things {
  if (kind === 'account') return { account: name }
  return { scope: kind === 'merchant' ? { kind, name, members: [name] } : { kind, name } }
}

const ordinal = ['first', 'top', ...ordinalWords.keys(), 'last'].join('|')
const group = '(one|shop|store|place|merchant|category|account|card)'
const oneOfList = words(
  `(to|at|in|from|on|for|of|with) the (?<place>${ordinal}) ${group}?`,
  `(was|is|did) the (?<place>${ordinal}) ${group}`,
)
const toldPlace = words(
  '(over|in|out|up)? there(?! (is|are|was|were|any)\\b)',
  '(on|with|from|at|in|for)? (that|this|the same) (place|merchant|store|shop|company|category|one|card|account)',
  "(?<!\\b(what's|whats|is|was) )(at|from|with|to|by|in|on|for) (it|them|that)",
)

/** "There" behind a ranking is the place that it named, and "the first one" behind a list the first of it. */
function pointedThing(followUp: FollowUp): ThingsRead | null {
  const { text, told } = followUp
  const { query, entities } = told
  // "And Costco, what do I pay there?" means Costco.
  if (hasEdit(followUp, 'scope', 'kind')) return null
  if (isOneRow(query)) return placeOfRow(followUp)
  // "How much did we pay for that?" behind one of the repeating charges is about its shop.
  const [only, ...others] = isState(query) ? (entities?.set?.names ?? []) : []
  if (only !== undefined && others.length === 0 && toldPlace.test(text)) {
    const told = thingsNamed(entities!.set!.kind as Kind, only)
    return { edits: [{ op: 'scope', ...told, replace: true }], rest: text.replace(toldPlace, ' ') }
  }
  if (!hasGroups(query) || query.groupBy === 'month') return null
  const kind = query.groupBy as Kind
  const listed = oneOfList.exec(text)
  if (listed) {
    const names = shownRows(followUp).map(({ label }) => label)
    const { place } = listed.groups!
    const name = place === 'last' ? names.at(-1) : names[(ordinalWords.get(place) ?? 1) - 1]
    return name === undefined
      ? null
      : { edits: [{ op: 'scope', ...thingsNamed(kind, name) }], rest: text.replace(listed[0], ' ') }
  }
  const said = toldPlace.exec(text)
  const isOne = isExtreme(query) || (entities?.set?.names.length ?? 1) === 1
  if (!said || !isOne || !entities?.top || entities.top.kind === 'month') return null
  const rest = text.replace(said[0], ' ')
  // Of the dearest shop nothing is the dearest.
  if (isExtreme(query)) return { edits: [{ op: 'delta', query: onlyTold(query, followUp.runQuery) }], rest }
  return { edits: [{ op: 'scope', ...thingsNamed(kind, entities.top.name) }], rest }
}

const place = words(
  '(over|in|out|up)? there(?! (is|are|was|were|any)\\b)',
  '(?<=(at|from|to|by|pay|paid|paying|give|gave) )them',
  '(at|from|to|by)? that (place|shop|store)',
)

/** "How often was I there?" behind the biggest purchase asks about its shop. */
function placeOfRow(followUp: FollowUp): ThingsRead | null {
  const said = place.exec(followUp.text)
  const { query } = followUp.told
  const row = said && toldRow(query, followUp.runQuery)
  if (!row) return null
  return {
    edits: [
      {
        op: 'delta',
        query: { ...withAllRows(withoutComparison(query)), groupBy: 'none', latest: undefined, limit: 8 },
      },
      { op: 'scope', ...thingsNamed('merchant', row.merchant), replace: true },
    ],
    rest: followUp.text.replace(said[0], ' '),
  }
}

/** "The third one, how much last year?" is about that shop, wherever it stood last year. */
export function inOtherTime(edits: readonly WorksheetEdit[], asked: Listed): WorksheetEdit[] {
  const { query } = asked.told
  const { groupBy } = query
  const isOther = edits.some(({ op }) => op === 'period')
  if (!isOther || groupBy === 'none' || groupBy === 'month' || groupBy === 'transaction') return [...edits]
  const whole: Worksheet = { ...withAllRows(withoutComparison(query)), groupBy: 'none', limit: 8 }
  return edits.flatMap((edit): WorksheetEdit | WorksheetEdit[] => {
    const at = edit.op === 'pick' && edit.position.kind === 'nth' ? edit.position.start : -1
    const name = shownRows(asked)[at]?.label
    if (name === undefined) return edit
    return [
      { op: 'delta', query: whole },
      { op: 'scope', ...thingsNamed(groupBy, name) },
    ]
  })
}

type Listed = Pick<FollowUp, 'told' | 'runQuery'>

function shownRows({ told, runQuery }: Listed) {
  const answer = runQuery(told.query)
  return answer.error === undefined ? answer.result.rows : []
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
  return count(followUp, things, withoutThings(text, reading, plan))
}

function withoutThings(text: string, reading: ScopeReading, plan: PlanContext): string {
  const { scope, account, among } = reading
  const merchants =
    among?.kind === 'merchant' ? among.names.map((name) => ({ kind: 'merchant' as const, name })) : []
  const accounts = among?.kind === 'account' ? among.names : []
  if (scope.kind === 'merchant') merchants.push(scope)
  if (scope.kind === 'account') accounts.push(scope.name)
  if (account) accounts.push(account)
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
  return count(followUp, things, blank(text, { at, end }))
}

/** Balances know the kinds of accounts; rows lie on the accounts themselves. */
function accountsOf(
  kind: AccountKind,
  { metric }: Worksheet,
  { accounts, accountKinds }: PlanContext,
): Things {
  if (metric === 'balance') return { account: kind }
  const names = accounts.filter((name) => accountKindMatches(accountKinds[name], kind))
  return names.length === 1 ? { account: names[0] } : { among: { kind: 'account', names } }
}
