import type { MerchantScope } from '../../budget/query/worksheet.ts'
import type { PlanContext } from '../../payloads/plan-context.ts'
import { categoryOfBankWord, findCategory } from './category-names.ts'
import { unexplainedWords } from './content-words.ts'
import { wholeNames } from './ledger-names.ts'
import { monthWordPattern } from './month-words.ts'
import { nameWords } from './name-forms.ts'
import { newMerchantPattern } from './new-merchant-wording.ts'
import { wordSet } from './reader-words.ts'
import { isAboutEverything, readScope } from './scope.ts'
import { type Span, spanOf } from './text-spans.ts'

/** What a question about spending names that the ledger lacks, as written there. */
export function readUnknownSpendingSlot(question: string, context: PlanContext): string | null {
  const text = question.trim().replace(/[?!.\s]+$/, '')
  const written = spendingSlots.map((pattern) => pattern.exec(text)?.[1]).find(Boolean)
  if (written === undefined || startsNoThing.test(written) || newMerchantPattern.test(question)) return null
  const slot = written.replace(/^(?:my|our|any|all|some|the)\s+/i, '')
  if (!isAboutEverything(readScope(text.toLowerCase(), context, text))) return null
  // Of the whole text, since "Christmas Eve spending" is about no Eve.
  const words = slot.toLowerCase().split(/\s+/)
  const unread = unexplainedWords(text, { scope: { kind: 'all' } }, context).filter((word) =>
    words.includes(word),
  )
  return unread.length > 0 && unread.length < 5 ? slot : null
}

const spent =
  'how much|spen[dt]|spending|pay|paid|paying|costs?|bought|buy|buying|purchas\\w*|charged|lost|wasted?|blew|went|go|goes|going|gone'
const slotEnd =
  '(?=\\s+(?:in|during|over|from|since|last|this|so far|until|between|across|throughout|(?:an?|per|each|every) (?:day|week|month|year))\\b|\\s*,|$)'
const spendingSlots = [
  `\\b(?:${spent})\\b[^?]*?\\b(?:on|at|for|to|towards?)\\s+(\\S.*?)${slotEnd}`,
  // Who charges must be found, or the question would be about everything.
  '\\b(?:did|does|do|has|have)\\s+(?!(?:i|we|they|you|it)\\b)(\\S.*?)\\s+(?:costs?|charged?|billed?|comes? to)\\b',
  '\\b(?:my|our|the)\\s+(\\S.*?)\\s+(?:spend(?:ing)?|costs?|bills?|expenses?|purchases?|charges?|payments?)\\b',
  // "Car expenses in May" are not all expenses.
  "(?<![\\p{L}\\p{N}'’-])(\\p{L}[\\p{L}'’-]+)\\s+(?:spending|expenses|costs)\\b",
  `^(?:and\\s+)?(\\p{L}[\\p{L}'’&. -]{1,40}?)\\s+(?:(?:in|during|for)\\s+(?:${monthWordPattern}|\\d{4}|last month|this month)|(?:last|this) (?:month|year))`,
].map((source) => new RegExp(source, 'iu'))

const startsNoThing =
  /^(?:how|what|which|when|where|why|who|is|are|was|were|do|does|did|can|could|should|will|would|show|list|tell|give|fixed)\b|\b(?:i|we)\b/i

/** A phrase that says more than the category which it was read as. */
type SlotBeyondCategory = { slot: string; category: string; extra: string[] }

/** "Organic groceries", "plane tickets for Portugal": a category, and the words beside it that it does not explain. */
export function readSlotBeyondCategory(question: string, context: PlanContext): SlotBeyondCategory | null {
  const text = question.toLowerCase()
  const things = readScope(text, context, question)
  const own = findCategory(text, context, question)
  const found = own ?? categoryOfBankWord(text, context)
  if (!found || things.scope.kind !== 'category' || things.account || things.among) return null
  const unread = new Set(unexplainedWords(text, things, context))
  const words = nameWords(text)
  let [first, last] = [found.at, found.end].map((place) =>
    words.findIndex(({ at, end }) => at === place || end === place),
  )
  const isUnread = (index: number) =>
    unread.has(text.slice(words[index]?.at, words[index]?.end)) || parting.has(words[index]?.word)
  const reach = (from: number, step: 1 | -1) =>
    isUnread(from + step) ? 1 : joining.has(words[from + step]?.word) && isUnread(from + 2 * step) ? 2 : 0
  for (let more = reach(first, -1); more > 0; more = reach(first, -1)) first -= more
  for (let more = reach(last, 1); more > 0; more = reach(last, 1)) last += more
  const { at, end } = spanOf(words.slice(first, last + 1))
  const slot = question.slice(at, end)
  const extra = words
    .filter((word, index) => index >= first && index <= last && !isWithin(word, found) && isUnread(index))
    .map((word) => question.slice(word.at, word.end))
  // "Shoes" are found by a word of bank files, and only a part of Clothing.
  return extra.length > 0 || !own ? { slot, category: found.category, extra } : null
}

/** "Target Optical" where the ledger has Target alone: a name with capitals that goes on behind that of the merchant. */
export function readLongerName(
  question: string,
  { members = [] }: MerchantScope,
  context: PlanContext,
): string | null {
  const found = wholeNames(question, context).find(({ merchants }) =>
    merchants.some(({ name }) => members.includes(name)),
  )
  if (!found) return null
  const { at, end } = spanOf(found.words)
  const [more = ''] = /^(?: \p{Lu}[\p{L}\p{N}'’&-]*)+/u.exec(question.slice(end)) ?? []
  const isOther = unexplainedWords(more, { scope: { kind: 'all' } }, context).length > 0
  return isOther ? question.slice(at, end) + more : null
}

function isWithin(word: Span, { at, end }: Span): boolean {
  return at <= word.at && word.end <= end
}

/** Words that elsewhere only shape a question: "car insurance" is not all of it. */
const parting = wordSet('car home house kids plan')
const joining = wordSet('for to of in and or plus at with using')
