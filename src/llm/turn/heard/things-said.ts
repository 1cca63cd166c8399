import { taxonomyParentOf } from '../../../budget/names/taxonomy.ts'
import type { PlanContext } from '../../../payloads/plan-context.ts'
import type { Ask, Reading } from '../../host/message-reader.ts'
import { readAccountNamed } from '../../reader/account-names.ts'
import { withEnglishThings } from '../../reader/everyday-things.ts'
import { plainKey } from '../../reader/name-forms.ts'
import { countOf } from '../../worksheet/combine-wording.ts'
import { namesInQuestion } from '../../worksheet/names-in-question.ts'
import { isNameOfShop, namesMeant } from '../../worksheet/near-categories.ts'
import { shopsThatSay } from '../../worksheet/shops-by-meaning.ts'
import { isTime, splitThings } from '../../worksheet/thing-lists.ts'
import { resolveThing } from '../../worksheet/things.ts'
import type { HeardMessage } from './heard-message.ts'
import { startsWithPlace, withoutPlace } from './plain-words.ts'
import { pointing } from './shorter-message.ts'
import type { TalkedAbout } from './talked-about.ts'
import { spansOf } from './times-said.ts'
import { wordsLeft } from './words-left.ts'

type Named = { name: string; label: string }

/** What is asked about, as it was said and as the ledger calls it, and what the ledger lacks. */
export function thingsIn(
  heard: HeardMessage,
  talked: TalkedAbout | null,
  plan: PlanContext,
): { known: Named[]; unknown: string[]; things: string[] } {
  const { text, reading } = heard.asking
  const takesThing = reading.carries.includes('thing')
  // "Those three" are the last that were told.
  const told = (talked?.things ?? []).flatMap((name) => splitThings(name, plan))
  const count = countIn(heard)
  // "Our biggest order at Chewy" needs no name of another sentence.
  const isUnmarked = !reading.spans.some(({ kind }) => kind === 'thing') && namesIn(text, plan).length > 0
  const first = withoutPlace(talked?.first ?? '')
  // "When was I at the other one?" is about what did not come first, or was told before.
  const others = told.filter((name, place) => (told.includes(first) ? name !== first : place > 0))
  const other = theOther.test(text) ? others.slice(0, 1) : []
  const spans = isUnmarked || other.length > 0 ? [] : spansOf(heard, 'thing', plan)
  const marked = [...other, ...spans.map((span) => span.text)].flatMap((name) =>
    // "Salt & Cedar" is one sauna.
    resolveThing(name, plan)?.constraints.scope
      ? [name]
      : splitThings(name, plan).flatMap((part) => nameInside(part, plan)),
  )
  const isOfTold = marked.length === 0 && count !== undefined && told.length >= count
  const named =
    marked.length > 0 || isOfTold ? [...marked, ...cardBeside(text, marked, plan)] : unmarkedNames(text, plan)
  const isTold = takesThing || (pointing.test(text) && !allOfThem.test(text))
  // Only accounts have a balance: "what do I owe on that card?"
  const isOfAccount = ofAccounts.has(reading.ask.is) && pointing.test(text)
  const about = (isOfAccount && talked?.account) || talked?.thing
  const before = named.length === 0 && isTold ? (about ?? '') : ''
  const several = named.length > 0 ? [] : told.slice(0, count ?? (reading.change.is === 'sum' ? 2 : 0))
  // What a worksheet was about is known.
  if (several.length < 2 && startsWithPlace.test(before))
    return { known: [], unknown: [], things: splitThings(before, plan) }
  const known: Named[] = []
  const unknown: string[] = []
  for (const name of several.length > 1 ? several : before ? splitThings(before, plan) : named) {
    const label = labelOf(name, reading.ask.is, plan)
    if (label === undefined) unknown.push(name)
    else known.push({ name, label })
  }
  return { known, unknown, things: known.map(({ label }) => label) }
}

/** "Groceries at Safeway on the Visa" is about the card too. What is owed on a loan has its own questions. */
function cardBeside(text: string, marked: readonly string[], plan: PlanContext): string[] {
  const rest = marked.reduce((left, name) => left.replace(name, ' '), text)
  const account = marked.length > 0 ? readAccountNamed(rest, plan) : null
  return account !== null && plan.accountKinds[account] !== 'loan' ? [account] : []
}

const theOther = /\bthe other(?: one)?(?=\P{L}*$| (?:in|this|last)\b)/iu

/** "A Shell fill-up" has a shop in it. */
function nameInside(thing: string, plan: PlanContext): string[] {
  const shops = namesIn(thing, plan).flatMap(({ kind, said }) => (kind === 'merchant' ? [said] : []))
  return shops.length === 0 || resolveThing(thing, plan) ? [thing] : shops
}

/** Of how many it is, as "both" and "those three" tell. The last three months are no three things. */
export function countIn({ asking: { text, reading }, beside }: HeardMessage): number | undefined {
  const times = reading.spans.filter(({ kind }) => kind === 'time')
  const rest = times.reduce((left, time) => left.replace(time.text, ' '), text)
  // "She pays half of both. How much is it?"
  const lent = pointing.test(text) ? beside.filter((each) => /\bboth\b/i.test(each.text)) : []
  return countOf([rest, ...lent.map((each) => each.text)].join(' ').toLowerCase())
}

/** "For all these things that repeat" points at more than was told. */
const allOfThem = /\ball (?:my|our|the|this|these|those)\b/i

/** Names of the ledger that the reader model has passed over. */
function unmarkedNames(text: string, plan: PlanContext): string[] {
  const own = namesIn(text, plan)
  if (own.length > 0) return own.map(({ said }) => said)
  // "Our trip" is no name, and still all that was spent on travel.
  return (text.match(ownThing) ?? []).filter((name) => resolveThing(name, plan))
}

function namesIn(text: string, plan: PlanContext) {
  return namesInQuestion(text.toLowerCase(), text, plan).map(({ kind, at, end }) => {
    return { kind, said: text.slice(at, end) }
  })
}

const ownThing = /(?<=\b(?:the|my|our|everything) )(?!other\b)\p{L}{3,}/giu

/** What the ledger calls a thing; undefined for one that it lacks. */
function labelOf(name: string, ask: Ask, plan: PlanContext): string | undefined {
  // What is owed on the car is owed on its loan.
  const key = ` ${plainKey(name.replace(/^(?:the|my|our) | account$/gi, ''))} `
  const accounts = ofAccounts.has(ask)
    ? plan.accounts.filter((account) => ` ${plainKey(account)} `.includes(key))
    : []
  if (accounts.length === 1) return accounts[0]
  // "The car insurance" is Geico, as the rules have it.
  const shop = resolveThing(withEnglishThings(name, plan).text, plan)
  return (shop?.constraints.scope ? shop : resolveThing(name, plan))?.label
}

const ofAccounts: ReadonlySet<Ask> = new Set(['balance', 'debt'])

/** "My Mastercard statement" names an account in a part of it; else what the whole may mean. */
export async function namesNear(name: string, plan: PlanContext): Promise<string[]> {
  // "The delivery apps" are several shops, and "a minshuku in Izu" is Lodging.
  const { text: english } = withEnglishThings(name, plan)
  if (english !== name && splitThings(english, plan).length > 1) return [english]
  const words = english.split(/\s+/)
  const found =
    words.length > 1 || english !== name ? words.flatMap((word) => resolveThing(word, plan) ?? []) : []
  // Whole Foods is a shop, and not all that is eaten.
  const isShop = isNameOfShop(name)
  const parts = found.flatMap(({ label, constraints: { scope, category } }) =>
    isShop && (category || scope?.kind === 'category') ? [] : label,
  )
  const said = [...shopsThatSay(name), ...parts]
  return said.length > 0 ? [...new Set(said)] : namesMeant(name, plan)
}

/** "Geico too, please. What was the last bill?" Beside a thing only a shop tells more of it: "bus tickets? VAG, I mean." */
export function namesBeside({ asking, beside }: HeardMessage, plan: PlanContext): string[] {
  const isNamed = asking.reading.spans.some(({ kind }) => kind === 'thing')
  return beside.flatMap(({ text }) => [
    ...namesIn(text, plan).flatMap(({ kind, said }) => (!isNamed || kind === 'merchant' ? [said] : [])),
    ...(text.match(/\p{Lu}\p{L}{2,}/gu) ?? []).filter((word) => resolveThing(word, plan)?.constraints.scope),
  ])
}

/** "Power bill. Seems high to me. What was the last one?" asks for what another sentence names, and "when did I refuel?" in a verb. */
export async function namedInPassing({ asking, beside }: HeardMessage, left: string[], plan: PlanContext) {
  // "The flights to Portugal" are marked by the place alone.
  if (asking.reading.spans.some(({ kind }) => kind === 'thing'))
    return left
      .map((name) => withEnglishThings(name, plan).text)
      .filter((name) => resolveThing(name, plan)?.constraints.category)
  const others = beside.map(async ({ text, reading }) => [
    ...reading.spans.flatMap((span) => (span.kind === 'thing' ? span.text : [])),
    ...(await wordsLeft(text, reading, [], plan, true)),
  ])
  const names = [...left, ...(await Promise.all(others)).flat()].filter((name) => /\p{L}{3}/u.test(name))
  const meant = names.slice(0, 5).map(async (name) => {
    const { text } = withEnglishThings(name, plan)
    return text !== name || resolveThing(name, plan) ? text : namesNear(name, plan)
  })
  return (await Promise.all(meant)).flat()
}

/** "What has the car cost me? Gas, Geico and parking, this year", "all my car costs: gas, Geico and parking" */
export function listBeside({ asking, beside }: HeardMessage, plan: PlanContext): string[] | undefined {
  const lists = [asking, ...beside].flatMap((each) => {
    if (each === asking && !each.text.includes(': ')) return []
    const list = each.text.replace(aroundList, '')
    const parts = splitThings(withEnglishThings(list, plan).text, plan)
    return [parts.filter((part) => !isTime(part, plan)).flatMap((part) => nameInside(part, plan))]
  })
  const labels = lists.map((names) => names.map((name) => resolveThing(name, plan)?.label))
  return labels.find((each): each is string[] => each.length > 1 && !each.includes(undefined))
}

const aroundList = /^.*: |^(?:(?:i|we) mean|(?:that|this|it)(?:['’]s| is)|so) |(?: all)? together\b|[.!?]+$/gi

/** "Add the parking", "and without the flights?" */
export function together(names: string[], change: Reading['change']['is'], before: string[]): string[] {
  if (change === 'out') return before.filter((name) => !names.includes(name))
  const isAdded = change === 'add' || (change === 'sum' && names.length < 2)
  const all = [...new Set([...(isAdded ? before : []), ...names])]
  // "The car, so fuel, insurance and parking" has its name and its parts.
  return all.filter(
    (name) => all.filter((other) => other !== name && taxonomyParentOf(other) === name).length < 2,
  )
}
