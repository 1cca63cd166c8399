import type { Worksheet } from '../../budget/query/worksheet.ts'
import type { PlanContext } from '../../payloads/plan-context.ts'
import { readAccountNamed } from './account-names.ts'
import { holdsAmount } from './amount-bounds.ts'
import { amountsInDigits } from './amount-words.ts'
import { findCategory } from './category-names.ts'
import { contentWords, wordsBeyondScope } from './content-words.ts'
import { normalizeDateWords } from './date-words.ts'
import { readMetric } from './metric.ts'
import { isDateWordsOnly, monthWordPattern } from './month-words.ts'
import { newMerchantPattern } from './new-merchants.ts'
import { readPeriod } from './period.ts'
import { readQuestionQuery } from './read-question.ts'
import {
  againstUsualPattern,
  commonWords,
  ledgerTermWords,
  spendingVerbWords,
  wordSet,
} from './reader-words.ts'
import { readScope } from './scope.ts'
import { withoutTimes } from './time-names.ts'
import { words } from './wording.ts'

/** What a question about spending names that the ledger lacks, as written there. */
export function readUnknownSpendingSlot(question: string, context: PlanContext): string | null {
  const text = withoutEndMarks(question)
  const written = firstSlot(text, spendingSlots)
  if (written === null || startsNoThing.test(written) || newMerchantPattern.test(question)) return null
  const slot = written.replace(/^(?:my|our|any|all|some|the)\s+/i, '')
  if (slot === '' || isDateWordsOnly(slot) || isKnownSlot(slot, question, context)) return null
  // "At books" is the Book Shop, and "on books" what it sells.
  const isThing = new RegExp(`\\b(?:on|for)\\s+(?:(?:my|our|the)\\s+)?${RegExp.escape(slot)}`, 'i').test(text)
  const askedFor = isReadAs('on', slot, context) || (!isThing && isReadAs('at', slot, context))
  const isPlain = wordsBeyondScope(`how much did i spend on ${slot}`, { scope: { kind: 'all' } }).length === 0
  return askedFor || isPlain ? null : slot
}

const spendingVerb =
  '(?:spen[dt]|spending|pay|paid|paying|costs?|bought|buy|buying|purchas\\w*|charged|lost|wasted?|blew|splurged?)'
const slotEnd =
  '(?=\\s+(?:in|during|over|from|since|last|this|so far|until|between|across|throughout|(?:an?|per|each|every) (?:day|week|month|year)|the (?:most|least|highest|lowest))\\b|\\s*,|\\s*$)'
const thingPrefix = '(?:my|our|the)'
const spendingSlots = [
  `\\b${spendingVerb}\\b[^?]*?\\b(?:on|at|for|towards?)\\s+(\\S.*?)${slotEnd}`,
  `\\b(?:pay|paid|paying)\\s+in\\s+(\\S.*?)${slotEnd}`,
  `^(?:(?:and|so)\\s+)?how much(?: money)?\\s+(?:on|for|towards?)\\s+(\\S.*?)${slotEnd}`,
  `\\b(?:went|go|goes|going|gone)\\s+(?:to|on|towards?)\\s+(\\S.*?)${slotEnd}`,
  // Who charges must be found, or the question would be about everything.
  '\\b(?:did|does|do|has|have)\\s+(?!(?:i|we|they|you|it)\\b)(\\S.*?)\\s+(?:charged?|billed?)\\s+(?:me|us)\\b',
  `\\b${thingPrefix}\\s+(\\S.*?)\\s+(?:spend(?:ing)?|costs?|bills?|expenses?|purchases?|charges?|payments?)\\b`,
  // "Car expenses in May" are not all expenses.
  "(?<![\\p{L}\\p{N}'’-])(\\p{L}[\\p{L}'’-]+)\\s+(?:spending|expenses|costs)\\b",
  '\\bthe\\s+(\\S.*?)\\s+(?:i|we)\\s+(?:bought|paid for|purchased|got|ordered)\\b',
  '\\bhow\\s+(?:many times|often)\\s+(?:did|do|have)\\s+(?:i|we)\\s+(\\S.*?)(?=\\s+(?:in|during|over|last|this|since)\\b|\\s*,|\\s*$)',
  '\\bhow many\\s+(\\S.*?)\\s+(?:rides?|trips?|visits?|orders?|meals?|purchases?|charges?|transactions?|payments?)\\b',
  '^(?:what|how much)\\s+(?:did|do|does|has|have|had|would|will)\\s+(\\S.*?)\\s+(?:comes? to|costs?|adds? up to|amounts? to|total|run (?:me|us)|run to)(?=\\s+(?:in|during|over|since|last|this|so far)\\b|\\s*$)',
  `\\b(?:charged|billed)\\s+by\\s+(\\S.*?)${slotEnd}`,
  `^(?:and\\s+)?(\\p{L}[\\p{L}'’&. -]{1,40}?)\\s+(?:(?:in|during|for)\\s+(?:${monthWordPattern}(?:\\s+\\d{4})?|\\d{4}|last month|this month)|(?:last|this) (?:month|year))$`,
].map((source) => new RegExp(source, 'iu'))

function withoutEndMarks(question: string): string {
  return question.trim().replace(/[?!.\s]+$/, '')
}

function firstSlot(text: string, patterns: readonly RegExp[]): string | null {
  const slots = patterns.map((pattern) => pattern.exec(text)?.[1].trim())
  // "The classes I paid for in May" names them elsewhere.
  return slots.find((slot) => slot && !/^(?:in|during|since)\b/i.test(slot)) ?? null
}

const startsNoThing =
  /^(?:this (?:point|time|stage)|once|rank|how|what|which|when|where|why|who|is|are|was|were|do|does|did|can|could|should|will|would|show|list|tell|give|and|actually|also|so|now|just|only|then|no|yes|ok|okay|please|same|still|even|maybe|hmm|well|left|remaining|remains|leftover|next|after|following|previous|before|other|anything|something|everything|nothing)\b|\b(?:i|we)\b/i

/** Whether a slot is a measure, a time or a name that the question is read by already. */
function isKnownSlot(slot: string, question: string, context: PlanContext): boolean {
  const text = slot.toLowerCase()
  const account = readAccountNamed(question.toLowerCase(), context)
  if (account?.toLowerCase().includes(text)) return true
  const content = contentWords(slot).filter((word) => !descriptors.has(word.toLowerCase()))
  if (content.length === 0 || content.length > 4 || holdsAmount(amountsInDigits(text))) return true
  if (readMetric(text) !== null || measureWords.test(text) || isTime(text, context)) return true
  if (isPartOfTime(text, question, context)) return true
  if (isOfLedger(readScope(question.toLowerCase(), context, question).scope)) return true
  const worksheet = readPlain(question, context)
  return worksheet !== null && (worksheet.scope.kind !== 'all' || isNarrowed(worksheet))
}

/** "Weekend" alone is a time only behind its preposition. */
function isTime(slot: string, context: PlanContext): boolean {
  return [slot, `on the ${slot}`].some((text) => readPeriod(normalizeDateWords(text), context).explicit)
}

/** "Christmas eve spending" is about no Eve. */
function isPartOfTime(slot: string, question: string, context: PlanContext): boolean {
  const text = normalizeDateWords(question.toLowerCase())
  return text.includes(slot) && !withoutTimes(text, context).includes(slot)
}

const descriptors =
  wordSet(`monthly weekly daily yearly annual average mean typical usual overall recent current latest total own regular normal
  discretionary essential fixed variable household personal everyday net gross actual real single biggest largest smallest
  highest lowest top bottom most least expensive priciest cheapest main first second third fourth fifth sixth seventh eighth
  ninth tenth next previous after before that those these this only one two three four five period span window range stretch`)

const measureWords = words(
  'fees?|interest|income|salary|pay|paychecks?|transfers?|refunds?|cash flow|cashflow|net|budget|plan|balance|debt|savings?',
  '(by|per|each) \\S+',
)

function readPlain(question: string, context: PlanContext): Worksheet | null {
  return readQuestionQuery(question, context, null, { allowDefault: false })
}

function isNarrowed({
  category,
  account,
  among,
}: Pick<Worksheet, 'category' | 'account' | 'among'>): boolean {
  return Boolean(category || account || (among && among.kind !== 'month'))
}

/** Whether the slot, asked for by itself, is something that the ledger has. */
function isReadAs(preposition: string, slot: string, context: PlanContext): boolean {
  const worksheet = readPlain(`How much did I spend ${preposition} ${slot}?`, context)
  if (worksheet && isNarrowed(worksheet)) return true
  const reading = readScope(`how much did i spend ${preposition} ${slot.toLowerCase()}`, context)
  return Boolean(reading.account || reading.among) || [worksheet?.scope, reading.scope].some(isOfLedger)
}

function isOfLedger(scope: Worksheet['scope'] | undefined): boolean {
  if (!scope || scope.kind === 'all') return false
  return scope.kind !== 'merchant' || scope.keyword === true || (scope.members ?? []).length > 0
}

/** A phrase that says more than the category which it was read as. */
export type SlotBeyondCategory = { slot: string; category: string; extra: string[] }

export function readSlotBeyondCategory(question: string, context: PlanContext): SlotBeyondCategory | null {
  const text = withoutEndMarks(question.replace(againstUsualPattern, ' ').replace(/\s+/g, ' '))
  const written = firstSlot(text, categorySlots)
  const slot = (written ?? bareThing.exec(text)?.[1])?.replace(aroundThing, '').trim()
  if (!slot || contentWords(slot).length === 0 || readAccountNamed(slot, context) !== null) return null
  const worksheet = readPlain(`How much did I spend on ${slot}?`, context)
  if (worksheet?.scope.kind !== 'category' || isNarrowed(worksheet)) return null
  const extra = wordsBeyondScope(`how much did i spend on ${slot}`, { scope: worksheet.scope }).filter(
    (word) => !descriptors.has(word.toLowerCase()),
  )
  // "The worst grocery month in 2025" and "rent transactions last month" name no other thing.
  if (written === null && extra.every(shapesFigure)) return null
  // "Shoes" are found by a word of bank files, and only a part of Clothing.
  const isPart = contentWords(slot).length === 1 && findCategory(slot.toLowerCase(), context) === null
  return extra.length === 0 && !isPart ? null : { slot, category: worksheet.scope.name, extra }
}

function shapesFigure(word: string): boolean {
  const lowerWord = word.toLowerCase()
  // "Brought home" speaks of pay, "home internet" does not.
  return (
    lowerWord !== 'home' &&
    [commonWords, spendingVerbWords, ledgerTermWords].some((set) => set.has(lowerWord))
  )
}

/** "Gifts for mom in 2025" */
const bareThing =
  /^(?:and\s+)?((?!(?:how|what|which|who|when|where|why|is|are|was|were|do|does|did|have|has|had|can|show|list|compare|tell|give|break|split|itemi[sz]e|i|we)\b)[\p{L}'’-]+(?:\s+(?!(?:and|or|vs|versus|by|per|than|without|at|from|i|we|so|too|now|just|only|please|again|total|altogether|overall|alone|together)\b)[\p{L}'’-]+){1,4}?)\s+(?:(?:in|during|since|over)\s+\S.*|(?:last|this)\s+\S+)$/iu

/** "On average at restaurants per visit" is about restaurants, and a grocery trip about groceries. */
const aroundThing =
  /^(?:any|my|the|average(?:\s+(?:at|on|for|in|from))?)\s+|\s+(?:(?:per|each)\s+(?:time|purchase|meal|order)|(?:(?:per|each)\s+)?(?:visits?|trips?|runs?))$/gi

const categorySlots = [
  `^(?:and\\s+)?how much\\s+(?:on|for|at)\\s+(?:(?:my|the|any)\\s+)?(\\S.*?)${slotEnd}`,
  `\\b(?:spen[dt]|spending|pay|paid|paying|costs?|bought|buy|buying|purchas\\w*)\\b[^?]*?\\b(?:on|for|at)\\s+(?:(?:my|the|any)\\s+)?(\\S.*?)(?=\\s+(?:in|during|over|from|since|last|this|so far)\\b|\\s*,|\\s*$)`,
  `\\b${thingPrefix}\\s+(\\S.*?)\\s+(?:spend(?:ing)?|costs?|expenses?|purchases?)\\b`,
  '\\bthe\\s+(\\S.*?)\\s+(?:i|we)\\s+(?:bought|paid for|purchased|got|ordered)\\b',
  `^(?:and\\s+)?(?:the\\s+)?([\\p{L}'’-]+(?:\\s+insurance)?)(?:\\s+(?:(?:in|during|since|over)\\s+\\S.*|for\\s+(?:${monthWordPattern}|\\d{4}|last|this)\\b.*|(?:last|this)\\s+\\S+))?$`,
].map((source) => new RegExp(source, 'iu'))
