import { taxonomyParentOf } from '../../budget/names/taxonomy.ts'
import type { PlanContext } from '../../payloads/plan-context.ts'
import { costsThere, nameOfFee } from '../reader/fee-names.ts'
import { wholeNames } from '../reader/ledger-names.ts'
import { whole, words } from '../reader/wording.ts'
import type { AskedKind, KindInText } from './asked-kinds.ts'

export type WithStandIn = {
  text: string
  kinds: readonly AskedKind[]
  /** A word that the rows must have in their text: "late" fees. */
  word: string | null
  /** A category that the kind lies in: "car" loans. */
  category: string | null
  /** Whether one row is asked for: "the late fee". */
  isOne: boolean
}

/** The question with a category in the place of its kinds; null where several of them do not stand in one list. */
export function withStandIn(
  said: string,
  found: readonly KindInText[],
  standIn: string,
  plan: PlanContext,
): WithStandIn | null {
  const [first] = found
  const kinds = [first.kind]
  let word: string | null = null
  let text = ''
  let at = 0
  for (const [index, { kind, isVerb, at: start, end }] of found.entries()) {
    const before = said.slice(at, start)
    const noun = said.slice(start, end)
    if (index === 0) {
      const named = kind === 'fees' ? nameOfFee(before) : null
      if (named && costsThere(named.name, plan)) return null
      word = named?.name ?? null
      text = before.slice(0, named?.at)
      text += isVerb ? `spend on ${standIn}` : nounWith(standIn, noun, text)
      // "Paid towards my Visa" is money on that card.
      if (kind === 'card payments' && !/^\s*(?:on|in|for|by|over|$)/i.test(said.slice(end))) text += ' on'
    } else if (kind === first.kind) {
      text += before + (isVerb ? 'spend' : '')
    } else if (/^\s*(?:,|and|or|&|plus|\+)+\s*(?:(?:my|our|the|any)\s+)?$/i.test(before)) {
      kinds.push(kind)
    } else {
      return null
    }
    at = end
  }
  const noun = said.slice(first.at, first.end).toLowerCase()
  return {
    text: asSpending(text + said.slice(at), plan),
    kinds,
    word,
    category: first.kind === 'loan payments' ? categoryOfLoan(noun, plan) : null,
    isOne: /\b(?:fee|tax refund|pay ?check|paycheque|pay ?slip)$/.test(noun) && !several.test(said),
  }
}

/** What is said in another order than about a category. */
export function inPlainOrder(question: string): string {
  return otherOrders.reduce((text, [order, plain]) => text.replace(order, plain), question)
}

/** "My Travel Visa payment" is one on that card, and nothing under Travel. */
export function withPaymentsOnCard(question: string, { accounts, accountKinds }: PlanContext): string {
  const card = accounts.find((name) => accountKinds[name] === 'credit' && paymentOn(name).test(question))
  return card === undefined ? question : question.replace(paymentOn(card), `card $1 on my ${card}`)
}

const paymentOn = (card: string) => new RegExp(`\\b${RegExp.escape(card)}(?: card)? (payments?)\\b`, 'i')

const otherOrders: readonly (readonly [RegExp, string])[] = [
  [
    /\b(salary|wages|paychecks?|pay)\b(.*?) (?:with|incl(?:uding|\.)?|plus) (?:(?:the|my|our|all) )*((?:\w+ )?bonus(?:es)?)\b/i,
    '$1 and $3$2',
  ],
  [/\b((?:which|what) month\b.*?)\b(?:biggest|largest|highest) /i, '$1most '],
  [/\b((?:which|what) month\b.*?)\b(?:smallest|lowest) /i, '$1least '],
  [
    /\b(?:which|what) (?!month\b)((?:\w+ )?\w+) (?:was|is|were) (?:the |my )?((?:\w+ )?(?:biggest|largest|highest|smallest|lowest))\b/i,
    'what was my $2 $1',
  ],
  [/\b(visa|mastercard|amex|american express)(?: card)? (payments?)\b/i, 'card $2 on my $1'],
  // Whoever paid the bill of a card paid the card.
  [
    /\b(pa(?:y|id) (?:\S+ ){0,4}(?:visa|mastercard|amex|american express|card)) (?:bills?|statements?)\b/i,
    '$1',
  ],
  [/\b(?:was|were|am|are) (i|we) last paid\b/i, 'did $1 last get paid'],
]

/** What came in is read like what went out, money from a shop like money spent there, and "the bank" is none of the shops. */
function asSpending(text: string, plan: PlanContext): string {
  const plain = otherVerbs.reduce((rest, [verb, spend]) => rest.replace(verb, spend), text)
  const shops = new Set(wholeNames(plain, plan).map(({ words: [first] }) => first.at))
  return plain.replace(/\bfrom (?=\S)/gi, (from, at: number) => (shops.has(at + from.length) ? 'at ' : from))
}

const otherVerbs: readonly (readonly [RegExp, string])[] = [
  [
    /\b(i|we|i've|we've|i have|we have) ((?:last |usually |normally |actually |ever )?)(?:get charged|got charged|been charged|pay|paid|earn|earned|get|got|gotten|receive|received|make|made|have|had|lose|lost)\b(?! paid)/gi,
    '$1 $2spend',
  ],
  [
    /\b(?:did|does|has|have)? ?(?:the|my|our) bank (?:pay|paid|give|gave|charge|charged) (?:me|us)\b/gi,
    'did i spend',
  ],
  [/\b(?<!compared? )(?:charged |paid |taken )?(?:to|from|into|off) (?=(?:my|our|the) )/gi, 'on '],
  [/\b(?:to|from|into|in|on) (savings|checking)\b/gi, 'on my $1'],
  [
    /\b(?:arrived?|land(?:ed)?|hit(?= (?:yet|already|today)\b|[\s?.!]*$)|come in|came in|come through|came through|go through)\b/gi,
    ' ',
  ],
]

/** A category that the question does not speak of, to stand for the kind while the rest is read. */
export function standInFor(question: string, { categories }: PlanContext): string | null {
  const asked = question.toLowerCase()
  const isFree = (name: string) => categories.includes(name) && !asked.includes(name.toLowerCase())
  return standIns.find(isFree) ?? null
}

const standIns = ['Groceries', 'Clothing', 'Electronics', 'Parking', 'Dental', 'Lodging']

const several = words('an?|any|all|every|each|list|which|ever')

/** A category in the words of the kind: as a sum, or as rows. */
function nounWith(name: string, noun: string, before: string): string {
  if (/\b(?:most|least|fewest)\s+$/i.test(before)) return `on ${name}`
  // "Fees in March" asks for their sum, "purchases in March" for a list.
  if (/s$/i.test(noun) && onlySmallWords.test(before)) return name
  return sums.test(noun) && !oneRow.test(before)
    ? name
    : `${name} ${/s$/i.test(noun) ? 'purchases' : 'purchase'}`
}

const onlySmallWords = /^\s*(?:(?:and|so|all|any|my|our|the)\s+)*$/i

/** "Car loan payments" are those of Car Payment. */
function categoryOfLoan(noun: string, { categories }: PlanContext): string | null {
  const debts = categories.filter(
    (name) => taxonomyParentOf(name) === 'Debt Payments' && name !== 'Debt Payments',
  )
  return debts.find((name) => noun.includes(name.toLowerCase().split(' ')[0])) ?? null
}

const oneRow = /\b(?:biggest|largest|highest|smallest|lowest|last|latest|newest|first)\s+$/i
const sums = whole('(.+ )?(interest|cash|back|pay|(take|takes|took|taking) ?-?home|salary|income|earned)')
