import { displayMerchant } from '../../budget/names/display-name.ts'
import type { PlanContext } from '../../payloads/plan-context.ts'
import { accountWord } from './account-kinds.ts'
import { readAccountNamed } from './account-names.ts'
import { asBalanceQuestion } from './balance-questions.ts'
import { findCategory } from './category-names.ts'
import { entityOfQuestion, type NamedEntity } from './entity-questions.ts'
import { withCostsForFees } from './fee-names.ts'
import { timeWord } from './month-words.ts'
import { nameKey } from './name-forms.ts'
import { inPlainWords } from './plain-wordings.ts'
import { withoutSteadyPrice } from './question-text.ts'
import { isReaderWord } from './reader-words.ts'
import { readScope } from './scope.ts'
import { rowKinds } from './unread-parts.ts'

type CanonicalRule = (question: string, context: PlanContext) => string | null

/** Questions about a balance or "X's total" in the words that the readers know; every other question as it is. */
export function canonicalQuestion(question: string, context?: PlanContext | null): string {
  if (!context) return question
  const plain = inPlainWords(withBothSides(withCostsForFees(withoutSteadyPrice(question), context), context))
  for (const rule of canonicalRules) {
    const canonical = rule(plain, context)
    if (canonical !== null) return canonical
  }
  return plain
}

const place = '(?:on|at|for|in|with|from)'
const than = '(?:than|compared (?:to|with)) (?:(?:i|we) (?:did|do|spent|paid) )?'
const higher = '(?:higher|lower|more|less|bigger|smaller|more expensive|dearer|cheaper)'
const otherSides: readonly [said: RegExp, plain: string][] = [
  [
    new RegExp(
      `\\b(${place} (?:(?!\\b(?:than|compared?)\\b)[^?!]){2,60}?) ${than}(?:${place} )?(?=\\S)`,
      'i',
    ),
    '$1 or ',
  ],
  [
    new RegExp(
      `^\\s*(?:is|are|was|were) ((?:(?!\\b${higher}\\b)[^?!]){2,60}?) ${higher} ${than}(?=\\S)`,
      'i',
    ),
    'How much was spent on $1 or ',
  ],
  [
    /\bcompar(?:e|ing) (?!.*\b(?:credit|debit) cards?\b)([^?!]{2,60}?) (?:with|to|against|and) (?=\S)|^\s*how (?:do|does|did) ([^?!]{2,60}?) compare (?:with|to|against) (?=\S)/i,
    'How much was spent on $1$2 or ',
  ],
  [/^\s*([^?!]{2,60}?) (?:compared (?:with|to)|against) (?=\S)/i, '$1 or '],
]

/** "More at Costco than at Trader Joe's" wants both, told one by one. Where the other side is a time, it stays one. */
function withBothSides(question: string, context: PlanContext): string {
  // "Were my fees on the Visa higher than on the Mastercard?" is no question about spending.
  if (rowKinds.test(question)) return question
  const namesIn = (text: string) => readScope(text.toLowerCase(), context, text).among?.names.length ?? 1
  for (const [said, plain] of otherSides) {
    const both = question.replace(said, plain)
    if (both !== question && namesIn(both) > namesIn(question)) return both
  }
  return question
}

const through =
  /\b(?:(?:went|go|goes|gone|going|came|come|comes|coming) (out) of|(?:came|come|comes|coming) in ?to) (?!(?:(?:my|the|our) )?savings\b)(?:(?:my|the|our) )?/i

/** "How much went out of checking?" asks what went out on that account. */
function throughAccount(question: string, context: PlanContext): string | null {
  const plain = question.replace(through, (_, out) => (out ? 'went out on my ' : 'came in on my '))
  const isAccount = accountWord.test(plain) || readAccountNamed(plain, context) !== null
  return plain !== question && isAccount ? plain : null
}

const totalOfName =
  /^\s*(?:what['’]?s|what is|what was|what were|show|show me|tell me) (?:the )?"?(.+?)"?(?:['’]s|(?<=s)['’]) (total|spending|spend|charges?|transactions?)\b\s*(.*?)[\s?.!]*$/i

/** "What's Blue Finch's total this month?" */
function possessiveTotal(question: string, context: PlanContext): string | null {
  const [, name, asked, rest] = totalOfName.exec(question) ?? []
  if (name === undefined) return null
  const thing = thingNamed(name, context)
  if (thing === null) return null
  const opening = /^(?:charge|transaction)/i.test(asked) ? 'Show my transactions' : 'How much did I spend'
  return `${opening} ${placeOf(thing)}${rest ? ` ${rest}` : ''}?`
}

function thingNamed(name: string, context: PlanContext): NamedEntity | null {
  const withEnding = name.endsWith('s') ? null : entityOfQuestion(`What is ${name}'s?`, context)
  const endsInIt = withEnding?.members?.some((member) => /['’]s$/i.test(displayMerchant(member) || member))
  if (endsInIt) return withEnding
  const category = context.categories.find((each) => nameKey(each) === nameKey(name))
  const found = entityOfQuestion(`What is ${name}?`, context)
  return category && found?.kind !== 'merchant' ? { kind: 'category', name: category } : found
}

function placeOf({ kind, name, members }: NamedEntity): string {
  if (kind === 'category') return `in ${name}`
  return members?.length ? `at ${name}` : `at "${name}"`
}

const beforeHowMuch =
  /^\s*(?:(?:and|so|ok|okay)[\s,]+)*(?<thing>(?!(?:after|before|without|except|minus|with|besides|from|at|in|on|then|than|per|one|each|only|just|not|no)\b)[\p{L}\p{N}][\p{L}\p{N}'’&ー -]{1,40}?),? how much(?: (?:is|was) it)?(?<rest>(?: (?:in|this|last|since|so far|per)\b.*)?[\s?.!]*)$/iu

/** "Books how much this year?" */
function thingFirst(question: string): string | null {
  const { thing, rest } = beforeHowMuch.exec(question)?.groups ?? {}
  if (thing === undefined || thing.split(/\s+/).every((word) => isReaderWord(word.toLowerCase()))) return null
  return `How much for ${thing}${rest}`
}

const besidePlan =
  /^\s*(?:(?:how (?:is|are|was|were|do|does|did)|compare|show)\s+)?(?:(?:my|the|our)\s+)?(?<thing>.+?) (?:compared? )?(?:vs\.?|versus|against|with|to) (?:(?:my|the|our|its|their)\s+)?(?:plan|budget|target)(?<time>(?:\s+(?:in|this|last|for)\b.*)?)[\s?.!]*$/i

const leftOfThing =
  /^\s*(?:(?:and|so)\s+)?(?:(?:my|the|our)\s+)?(?<thing>[^?]{2,40}?) (?:money )?(?:left|remaining)(?<time>(?:\s+(?:in|this|last|for)\b.*)?)[\s?.!]*$/i

/** "Groceries against the budget" and "groceries remaining" ask what is left there. */
function againstPlan(question: string, context: PlanContext): string | null {
  const { thing, time } = (besidePlan.exec(question) ?? bareThingLeft(question))?.groups ?? {}
  if (thing === undefined || timeWord.test(thing)) return null
  const found = findCategory(thing.toLowerCase(), context)
  // "Rent/Mortgage" would be asked for as a mortgage.
  return found && `How much is left in ${thing.slice(found.at, found.end)}${time}?`
}

function bareThingLeft(question: string): RegExpExecArray | null {
  const found = leftOfThing.exec(question)
  // "How much is left" is a sentence of its own.
  return found && !/\b(?:how|what|is|are|was|were|do|did|have|i|we)\b/i.test(found.groups!.thing)
    ? found
    : null
}

/** Asked in this order; the first that answers decides. */
const canonicalRules: readonly CanonicalRule[] = [
  againstPlan,
  throughAccount,
  asBalanceQuestion,
  possessiveTotal,
  thingFirst,
]
