import { isNamedMerchant, type Scope, type Worksheet } from '../../budget/query/worksheet.ts'
import type { PlanContext } from '../../payloads/plan-context.ts'
import { cutNameFromText, readAccountNamed } from './account-names.ts'
import { groupBounded, readAmountBounds, withoutAmountBounds } from './amount-bounds.ts'
import { plainBalanceQuestion } from './balance-questions.ts'
import { categoriesOf } from './content-words.ts'
import { isExplanationQuestion } from './explanation-questions.ts'
import { merchantNames } from './ledger-names.ts'
import { cutMerchant, withoutPlainName } from './merchant-words.ts'
import { readMetric } from './metric.ts'
import { decideMetric, type MetricDecision, type QuestionReading } from './metric-decision.ts'
import {
  asPlainSpending,
  atNewMerchants,
  newMerchantPattern,
  stripNewMerchantWording,
} from './new-merchants.ts'
import { readPeriod } from './period.ts'
import { isRefused } from './question-refusals.ts'
import { normalizeQuestion, tidy, withoutQuoted, withoutUsual } from './question-text.ts'
import { groupNouns } from './reader-words.ts'
import { readScope, type ScopeReading } from './scope.ts'
import { withoutRate } from './supposed-changes.ts'
import { leavesPartUnread } from './unread-parts.ts'
import { words } from './wording.ts'
import { withoutOrder } from './worksheet-groups.ts'
import { withoutLastYearSide } from './worksheet-times.ts'
import { writeWorksheet } from './write-worksheet.ts'

/** What a bank of phrases knows of a question before its words are read. */
export type ReadingHint = Partial<
  Pick<Worksheet, 'metric' | 'groupBy' | 'aggregate' | 'compare' | 'onlyOver' | 'framing'>
> & { period?: 'all' }

export type ReaderOptions = {
  /** False: a question without a measure is not taken for one about spending. */
  allowDefault?: boolean
}

/** An English question as a query to the ledger; null when it is none, or cannot be read with confidence. */
export function readQuestionQuery(
  question: string,
  context: PlanContext,
  hint: ReadingHint | null = null,
  options: ReaderOptions = {},
): Worksheet | null {
  if (!newMerchantPattern.test(question)) return readWorksheet(question, context, hint, options)
  const plain = stripNewMerchantWording(question)
  const asSpending = { ...options, allowDefault: true }
  const worksheet =
    readWorksheet(plain, context, hint, asSpending) ??
    readWorksheet(asPlainSpending(plain), context, hint, asSpending)
  return worksheet && atNewMerchants(worksheet)
}

/** A short follow-up read together with the question before it. */
export function readWithPreviousQuestion(
  followUp: string,
  previous: string,
  context: PlanContext,
  hint: ReadingHint | null = null,
): Worksheet | null {
  if (isExplanationQuestion(followUp, context)) return null
  const worksheet = readQuestionQuery(`${previous} ${followUp}`, context, hint)
  const { period, explicit } = readPeriod(followUp.toLowerCase().trim(), context)
  return worksheet && explicit ? { ...worksheet, period } : worksheet
}

function readWorksheet(
  question: string,
  context: PlanContext,
  hint: ReadingHint | null,
  options: ReaderOptions,
): Worksheet | null {
  const plainBalance = plainBalanceQuestion(question, context)
  if (plainBalance !== null) return readWorksheet(plainBalance, context, hint, options)
  const text = normalizeQuestion(question)
  if (isRefused(text, question, context)) return null
  const reading = readThingsAndTime(question, text, context, hint, options)
  const decision = decideMetric(reading)
  if (decision.metric === null || !isLookup(reading, decision) || leavesPartUnread(reading, decision))
    return null
  return writeWorksheet(
    { ...reading, ...decision, lookup: withoutOrder(withoutAmountBounds(reading.text, context)) },
    decision.metric,
  )
}

function readThingsAndTime(
  question: string,
  text: string,
  context: PlanContext,
  hint: ReadingHint | null,
  options: ReaderOptions,
): QuestionReading {
  const lookup = withoutAmountBounds(text, context)
  const things = readThings(lookup, question, context)
  const { scope } = things
  const timeText = withoutLastYearSide(lookup)
  return {
    question,
    text: isNamedMerchant(scope) ? withoutPlainName(text, scope) : text,
    metricText: withoutNames(lookup, things, context),
    things,
    isNamed: isNamed(text, things),
    time: readPeriod(scope.kind === 'merchant' ? cutMerchant(timeText, scope) : timeText, context),
    bounds: readAmountBounds(text, context),
    context,
    hint,
    options,
  }
}

const repeatingWord = words('subscriptions?|recurring|bills?|memberships?')
const singleLetter = /\b(?:at|from) ([B-HJ-Z])(?= (?:in|on|for|during|from|this|last|since)\b|[\s?.!]*$)/

function readThings(lookup: string, question: string, context: PlanContext): ScopeReading {
  const plain = withoutUsual(lookup)
  const things = readScope(repeatingWord.test(plain) ? tidy(withoutRate(plain)) : plain, context, question)
  const letter = things.scope.kind === 'all' ? singleLetter.exec(question)?.[1] : undefined
  return letter ? { ...things, scope: shopOfLetter(letter, context) } : things
}

/** "At K" is Circle K, and not every shop that begins with the letter. */
function shopOfLetter(letter: string, context: PlanContext): Scope {
  const shops = merchantNames(context).byWord.get(letter.toLowerCase()) ?? []
  const found = shops.length > 0 ? { members: shops.map(({ name }) => name) } : { exact: true as const }
  return { kind: 'merchant', name: letter, ...found }
}

/** Whether a name in the text itself led to the scope, and no likeness. */
function isNamed(text: string, { scope, account, category, among }: ScopeReading): boolean {
  if (scope.kind === 'all') return among !== undefined
  if (scope.kind !== 'merchant' || account !== undefined || category !== undefined) return true
  return cutMerchant(text, scope) !== text
}

/** A shop called "Savings Mart" or a category "Water Bill" must not decide what is measured. */
function withoutNames(text: string, things: ScopeReading, context: PlanContext): string {
  const { scope, account, among } = things
  const merchants = among?.kind === 'merchant' ? among.names : []
  const names = [
    ...(scope.kind === 'account' ? [scope.name] : []),
    ...(account ? [account] : []),
    // "Cash Back Mastercard" speaks of no cash beside another card either.
    ...(among?.kind === 'account' ? among.names : []),
    ...categoriesOf(things).filter((name) => !['income', null].includes(readMetric(name.toLowerCase()))),
  ]
  const scopes =
    scope.kind === 'merchant' ? [scope] : merchants.map((name) => ({ kind: 'merchant' as const, name }))
  return withoutQuoted(
    names.reduce((rest, name) => cutNameFromText(rest, name, context), scopes.reduce(cutMerchant, text)),
  )
}

const person = words("i|me|my|mine|we|us|our|i'm|im|i've|we've")
const definitionStart =
  /^(?:what is|what are|what was|what's|whats|define|explain|how (?:does|do)\b.*\bwork)\b(?! (?:left |still )*(?:in|on) )(?!.*\b(?:my|mine|our|i)\b)/
const figureWord = words(
  '(biggest|largest|smallest|cheapest|priciest|most expensive|highest|lowest|worst) (\\S+)? (purchase|payment|transaction|charge|expense|month)',
  'left over',
  '(average|avg|typical|usual|total|overall)\\b.*\\b(spend|spending|spent|expenses?|income|outgoings?|costs?)',
  '(spend|spending|spent|expenses?|income|outgoings?|costs?)\\b.*\\b(average|avg|typical|usual|total|overall)',
)
const shapeWord = words(
  '(transactions?|purchases?|charges?|payments?|expenses|deposits)',
  `by (${groupNouns})`,
  'top (\\S+)? (merchants|stores|shops|places|categories|payees)',
  '(which|what) (months?|category|categories|merchants?|stores?|shops?|accounts?)',
  '(biggest|largest|smallest|cheapest|priciest|most expensive) (things?|items?|orders?|trips?)',
  'over time|month over month|trends?|historically',
)

const leftOfPlan = words('left (of|in|on) (the|this)? (budget|plan|target)')

/** Whether a question is about the ledger at all, and no "what is a budget?" */
function isLookup(reading: QuestionReading, { metric }: MetricDecision): boolean {
  const { text, isNamed, time, hint, bounds, things, context } = reading
  if (person.test(text) || isNamed || time.explicit || hint) return true
  if (bounds || groupBounded(text, context) !== null || /^(?:show|list)\b/.test(text)) return true
  // "What is left of the budget?" asks for no meaning.
  const isDefinition = definitionStart.test(text) && !leftOfPlan.test(text)
  if (!isDefinition && (shapeWord.test(text) || (metric !== 'spend' && metric !== 'count'))) return true
  if (figureWord.test(text)) return true
  return metric === 'balance' && (things.scope.kind === 'account' || readAccountNamed(text, context) !== null)
}
