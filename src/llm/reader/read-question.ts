import { isNamedMerchant, type Metric, type Scope, type Worksheet } from '../../budget/query/worksheet.ts'
import type { PlanContext } from '../../payloads/plan-context.ts'
import { cutNameFromText } from './account-names.ts'
import { groupBounded, readAmountBounds, withoutAmountBounds } from './amount-bounds.ts'
import { categoriesOf } from './content-words.ts'
import { readNameCorrection } from './entity-questions.ts'
import { referentWordsPattern } from './follow-up-words.ts'
import { merchantNames } from './ledger-names.ts'
import { cutMerchant, withoutPlainName } from './merchant-words.ts'
import { readMetric } from './metric.ts'
import { decideMetric, type MetricDecision, type QuestionReading } from './metric-decision.ts'
import { habitualTimes } from './month-words.ts'
import {
  asPlainSpending,
  atNewMerchants,
  newMerchantPattern,
  stripNewMerchantWording,
} from './new-merchant-wording.ts'
import { readPeriod } from './period.ts'
import { normalizeQuestion, tidy, withoutQuoted } from './question-text.ts'
import { groupNouns, superlatives } from './reader-words.ts'
import { readScope, type ScopeReading } from './scope.ts'
import { withoutRate } from './supposed-changes.ts'
import { readUnknownAccount } from './unknown-accounts.ts'
import { readUnknownMonthWord } from './unknown-months.ts'
import { leavesPartUnread } from './unread-parts.ts'
import { words } from './wording.ts'
import { withoutOrder } from './worksheet-groups.ts'
import { withoutLastYearSide } from './worksheet-times.ts'
import { writeWorksheet } from './write-worksheet.ts'

export type ReaderOptions = {
  /** What is measured where the question does not say it. */
  metric?: Metric
  /** False: a question without a measure is not taken for one about spending. */
  allowDefault?: boolean
}

/** An English question as a query to the ledger; null when it is none, or cannot be read with confidence. */
export function readQuestionQuery(
  question: string,
  context: PlanContext,
  options: ReaderOptions = {},
): Worksheet | null {
  if (!newMerchantPattern.test(question)) return readWorksheet(question, context, options)
  const plain = stripNewMerchantWording(question)
  const asSpending = { ...options, allowDefault: true }
  const worksheet =
    readWorksheet(plain, context, asSpending) ?? readWorksheet(asPlainSpending(plain), context, asSpending)
  return worksheet && atNewMerchants(worksheet)
}

function readWorksheet(question: string, context: PlanContext, options: ReaderOptions): Worksheet | null {
  const text = normalizeQuestion(question)
  if (isRefused(text, question, context)) return null
  const reading = readThingsAndTime(question, text, context, options)
  const decision = decideMetric(reading)
  if (decision.metric === null || !isLookup(reading, decision) || leavesPartUnread(reading, decision))
    return null
  return writeWorksheet(
    { ...reading, ...decision, lookup: withoutOrder(withoutAmountBounds(reading.text, context)) },
    decision.metric,
  )
}

/** Whether a question is none to the ledger, or points at something that has to be found out first. */
function isRefused(text: string, question: string, context: PlanContext): boolean {
  return (
    text === '' ||
    noFigure.some((wording) => wording.test(text)) ||
    referentWordsPattern.test(text) ||
    ofTwo.test(text) ||
    readNameCorrection(question, context) !== null ||
    readUnknownMonthWord(question, context) !== null ||
    readUnknownAccount(question, context) !== null
  )
}

const noFigure = [
  words('why|how come', 'if (i|we)'),
  // "What is a reverse mortgage?" asks for no rent.
  /^(?:what is|what are|what's|whats|define) an? (?!.*\b(?:my|mine|our|i|we)\b)/,
  // Something is to be done.
  /^(?:(?:please|can you|could you|now) )*(?:pay|set|transfer|send|move|cancel|change(?! in\b)|add(?! up\b)|delete|remove|hide|import|rename|file|put|create|remind)\b/,
  words(habitualTimes),
]

const ofTwo = words('the (two|three) (of them|months|shops|stores|merchants|categories|accounts)')

function readThingsAndTime(
  question: string,
  text: string,
  context: PlanContext,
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
    options,
  }
}

const repeatingWord = words('subscriptions?|recurring|bills?|memberships?')
const singleLetter = /\b(?:at|from) ([B-HJ-Z])(?= (?:in|on|for|during|from|this|last|since)\b|[\s?.!]*$)/

function readThings(lookup: string, question: string, context: PlanContext): ScopeReading {
  const things = readScope(repeatingWord.test(lookup) ? tidy(withoutRate(lookup)) : lookup, context, question)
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

const ownFigure = words(
  "i|me|my|mine|we|us|our|i'm|im|i've|we've",
  `(${superlatives}|worst|best) (\\S+)? (purchase|payment|transaction|charge|expense|month)`,
)
const definitionStart =
  /^(?:what is|what are|what was|what's|whats|define|explain|how (?:does|do)\b.*\bwork)\b(?! (?:left |still )*(?:in|on|of) )(?!.*\b(?:my|mine|our|i)\b)/
const shapeWord = words(
  // By itself: "spending habits" are no figure.
  '^spending(?=\\W*$)',
  '(transactions?|purchases?|charges?|payments?|expenses|deposits)',
  '(average|avg|typical|usual|monthly|total|overall)\\b.*\\b(spend|spending|spent|expenses?|income|outgoings?|costs?)',
  `(by|which|what) (${groupNouns})`,
  `top (\\S+)? (${groupNouns})`,
)

/** Whether a question is about the ledger at all, and no "what is a budget?" */
function isLookup(reading: QuestionReading, { metric }: MetricDecision): boolean {
  const { text, isNamed, time, options, bounds, context } = reading
  if (ownFigure.test(text) || isNamed || time.explicit || options.metric) return true
  if (bounds || groupBounded(text, context) !== null || /^(?:show|list)\b/.test(text)) return true
  return !definitionStart.test(text) && (shapeWord.test(text) || (metric !== 'spend' && metric !== 'count'))
}
