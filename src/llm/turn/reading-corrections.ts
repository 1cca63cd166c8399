import type { PlanContext } from '../../payloads/plan-context.ts'
import { isQuerySubjectGrounded, subjectWords } from '../host/grounded-subject.ts'
import type { EarlierReading } from '../host/reader-prompt.ts'
import type { ReaderQuery } from '../host/reader-query.ts'
import { isDecisionQuestion } from '../reader/decision-questions.ts'
import { merchantScope } from '../reader/merchants.ts'
import { monthWordPattern } from '../reader/month-words.ts'
import { monthRankDirection } from '../reader/ranking.ts'
import { readScope } from '../reader/scope.ts'
import { whole, words } from '../reader/wording.ts'
import { splitExclusionClause } from '../worksheet/left-out-clause.ts'
import { descriptorIn } from '../written/statement-lines.ts'

/** The question that was read, with what it may go on from. */
export type ReadQuestion = {
  question: string
  /** The month on screen. */
  month: string
  plan: PlanContext
  /** The questions read before, the oldest first, and the newest of those readings. */
  before: readonly EarlierReading[]
  earlier: ReaderQuery | null
}

/** Mends the ways in which a small model is known to misread questions. */
export function correctReading(reading: ReaderQuery, asked: ReadQuestion): ReaderQuery {
  let read = reading
  for (const correct of corrections) read = { ...read, ...correct(read, asked) }
  return read
}

/** Gives the fields to change, or null. */
type Correction = (reading: ReaderQuery, asked: ReadQuestion) => Partial<ReaderQuery> | null

/** In this order: each sees what those before it have made of the reading. */
const corrections: readonly Correction[] = [
  subjectNobodyNamed,
  merchantOfQuestion,
  timeOfLastQuestion,
  firstQuestionWithoutTime,
  usualMonth,
  merchantWithoutTime,
  whichMonth,
  eachMonth,
  brokenDown,
  biggestOfThose,
  countOrKept,
  cashOnHand,
  partOfSpending,
  lineOfStatement,
  howOftenCharged,
  subscriptions,
  averageOfCounted,
]

const allTime = { period: 'all', month: '', from: '', to: '' } as const
const inMonth = (month: string) => ({ period: 'month', month, from: '', to: '' }) as const
const noSubject = { subject_kind: 'everything', subject: '' } as const
const oneFigure = { breakdown: 'none', pick: 'total' } as const

const timeWords = words(
  `${monthWordPattern}|(19|20)\\d\\d|(month|year|week)(s|ly)?|days?|daily|annual|today|yesterday|quarter`,
  'last|this|next|previous|prior|before|after|earlier|later|following|ago|since|until|through|from|to date|so far|ever|all time|overall|history',
)
const wholeWords = words(
  'all|every|everything|whole|entire|totals?|altogether|combined|lifetime|cumulative|in all',
)
const pointsElsewhere = words(
  "it|its|it's|that|this|those|these|them|they|there|ones?|same|other|another",
  '(card|loan|mortgage|account)s?|checking|savings?|visa|mastercard|amex|credit|debit|bank',
)
const flowMeasures = ['spend', 'income', 'money_out', 'kept', 'refunds', 'fees']

const isLookUp = ({ act }: ReaderQuery) => act === 'lookup'
const isFlow = ({ measure }: ReaderQuery) => flowMeasures.includes(measure)
const isOneFigure = ({ breakdown, pick }: ReaderQuery) => breakdown === 'none' && pick === 'total'

function subjectNobodyNamed(reading: ReaderQuery, { question, before }: ReadQuestion) {
  const isKept = isQuerySubjectGrounded(reading, question, before) || isDecisionQuestion(question)
  return isKept || pointsElsewhere.test(question) ? null : noSubject
}

/** The rules know merchants better, also by their short names. */
function merchantOfQuestion(reading: ReaderQuery, { question, plan, before, earlier }: ReadQuestion) {
  const { subject, subject_kind: kind, exclude } = reading
  const said = subjectWords(`${question} ${before.at(-1)?.question ?? ''}`)
  const isGuess =
    kind === 'category' &&
    subject !== earlier?.subject &&
    !subjectWords(subject).some((word) => said.includes(word))
  if (!isLookUp(reading) || !(kind === 'everything' || isGuess)) return null
  const { scope } = readScope(question.toLowerCase(), plan, question)
  if (scope.kind !== 'merchant' || scope.keyword) return null
  const isLeftOut = [scope.name, ...(scope.members ?? [])].some((name) => exclude.includes(name))
  return isLeftOut ? null : ({ subject_kind: 'merchant', subject: scope.name } as const)
}

/** "And groceries?" is about the time that was just told. */
function timeOfLastQuestion(reading: ReaderQuery, { question, earlier }: ReadQuestion) {
  if (!isLookUp(reading) || !earlier || !isLookUp(earlier) || timeWords.test(question)) return null
  const { period, month, from, to } = earlier
  return { period, month, from, to }
}

function firstQuestionWithoutTime(reading: ReaderQuery, { question, month, earlier }: ReadQuestion) {
  const { measure, period, breakdown } = reading
  const isSum = isFlow(reading) || measure === 'count' || measure === 'savings_rate'
  const saysTime = timeWords.test(question) || wholeWords.test(question)
  const isOpen = isLookUp(reading) && !earlier && period === 'all' && isSum && breakdown !== 'by_month'
  return isOpen && !saysTime ? inMonth(month) : null
}

const usual = words('(monthly|average) (income|spend|spending|expenses?|earnings|take-home|take home) (pay)?')

function usualMonth(reading: ReaderQuery, { question, month, earlier }: ReadQuestion) {
  const fits = isLookUp(reading) && !earlier && isOneFigure(reading) && isFlow(reading)
  return fits && usual.test(question) ? ({ pick: 'average', ...inMonth(month) } as const) : null
}

function merchantWithoutTime(reading: ReaderQuery, asked: ReadQuestion) {
  const isOfMerchant = isLookUp(reading) && reading.subject_kind === 'merchant' && reading.period !== 'all'
  return isOfMerchant && !timeWords.test(asked.question) && isNewQuestion(reading, asked) ? allTime : null
}

const question = /^\s*(?:how|what|show|list|tell|did|do|does|which|when|where)\b(?:\s+\S+){3}/i

/** Whether a question goes on from nothing: it is the first, or a whole one that names its subject. */
function isNewQuestion({ subject }: ReaderQuery, { question: text, earlier }: ReadQuestion): boolean {
  if (!earlier) return true
  const said = subjectWords(text)
  const namesSubject = subjectWords(subject).some((word) => said.includes(word))
  return question.test(text) && !pointsElsewhere.test(text) && namesSubject
}

const monthOrYear = words(`${monthWordPattern}|(19|20)\\d\\d|(this|last) year|so far|since`)

function whichMonth(reading: ReaderQuery, { question }: ReadQuestion) {
  const direction = monthRankDirection(question)
  const pick = direction === 'max' ? 'biggest' : 'smallest'
  const isRight = reading.breakdown === 'by_month' && reading.pick === pick
  if (!isLookUp(reading) || direction === null || isRight) return null
  return { breakdown: 'by_month', pick, ...(!monthOrYear.test(question) && allTime) } as const
}

const byMonth = words('(by|each|per) month|month by month')
const average = words('average|avg|typical|typically|usually|normally')

function eachMonth(reading: ReaderQuery, asked: ReadQuestion) {
  const { question } = asked
  if (!isLookUp(reading) || !byMonth.test(question) || average.test(question)) return null
  const isSum = isOneFigure(reading) && isFlow(reading)
  if (!isSum && reading.breakdown !== 'by_month') return null
  const saysTime = timeWords.test(question.replace(byMonth, ' '))
  return { breakdown: 'by_month', ...(!saysTime && isNewQuestion(reading, asked) && allTime) } as const
}

const breakDown = whole(
  '(and|now|ok|okay)?,? (?<again>(break|split) (it|that|this)? (down|up)?)? by (?<part>merchant|categor)(s|y|ies)?[.?!]*',
)

function brokenDown(_: ReaderQuery, { question, earlier }: ReadQuestion) {
  const { again, part } = breakDown.exec(question)?.groups ?? {}
  if (part === undefined || !earlier || !isLookUp(earlier) || earlier.breakdown === 'list') return null
  const breakdown = part.toLowerCase() === 'merchant' ? 'by_merchant' : 'by_category'
  return { ...earlier, breakdown, pick: again ? earlier.pick : 'total', rank: 1 } as const
}

const bare = whole(
  "(and|so|ok|okay)? ((what|which)('s| is| was)?)? (the)? (biggest|largest|highest|most|top|(?<least>smallest|lowest|least)) (one)?[.?!]*",
)

function biggestOfThose(_: ReaderQuery, { question, earlier }: ReadQuestion) {
  const found = bare.exec(question)
  if (!found || !earlier || !isLookUp(earlier) || earlier.breakdown === 'none') return null
  return { ...earlier, pick: found.groups?.least ? 'smallest' : 'biggest', rank: 1 } as const
}

const howMany = words('how many (transactions?|charges?|purchases?|payments?|times)')
const amISaving = whole('(am i|are we) (actually)? saving (any)? (money|anything)? [?]*')

function countOrKept({ act, measure }: ReaderQuery, { question }: ReadQuestion) {
  if (act !== 'lookup' && act !== 'decision') return null
  if (howMany.test(question)) return measure === 'count' ? null : asks('count')
  return amISaving.test(question) ? asks('kept') : null
}

function asks(measure: ReaderQuery['measure']) {
  return { act: 'lookup', measure, ...oneFigure } as const
}

const cash = words('how much cash|cash (do (i|we)|on hand|balance)|my cash')
const otherCash = words('cash (back|withdrawals?|out)')

function cashOnHand({ act }: ReaderQuery, { question }: ReadQuestion) {
  const isAsked = (act === 'lookup' || act === 'decision') && cash.test(question) && !otherCash.test(question)
  return isAsked ? ({ ...asks('balance'), subject_kind: 'cash_accounts', subject: '' } as const) : null
}

const part = words('(share|percent|percentage|proportion|portion|fraction) of\\b.*\\b(spend|spent|spending)')

function partOfSpending(reading: ReaderQuery, { question, month }: ReadQuestion) {
  if (!isLookUp(reading) || !part.test(question)) return null
  return { ...asks('spend'), ...(!timeWords.test(question) && inMonth(month)) }
}

/** "What is this charge: WL *VALVE" asks what was spent there. */
function lineOfStatement({ act }: ReaderQuery, { question, plan }: ReadQuestion) {
  const line = act === 'other' ? descriptorIn(question) : null
  const merchant = line === null ? null : merchantScope(line, line, plan)
  return (
    merchant && ({ ...asks('spend'), ...allTime, subject_kind: 'merchant', subject: merchant.name } as const)
  )
}

const charged = '(charge|bill|debit|collect)(s|d|ed|ing)?|charging|pay|paid|paying|take|takes|taken'
const howOften = words(
  `how (often|frequently|regularly)\\b.*\\b(${charged})`,
  `(every how (many|often)|how many times (a|an|per) (month|year|week))\\b.*\\b(${charged})`,
)

function howOftenCharged(reading: ReaderQuery, { question }: ReadQuestion) {
  const { subject, subject_kind: kind, measure } = reading
  const isOfMerchant = isLookUp(reading) && kind === 'merchant' && subject !== '' && measure !== 'recurring'
  return isOfMerchant && howOften.test(question) ? { ...asks('recurring'), ...allTime } : null
}

const subscription = words('subscriptions?|memberships?|recurring (charge|payment|bill)s?|repeating charges?')
const asksForList = /^\s*(?:what|which|show|list|tell)\b/i

function subscriptions({ act, measure, subject_kind: kind }: ReaderQuery, { question }: ReadQuestion) {
  const isRight = act === 'lookup' && (measure === 'recurring' || measure === 'yearly_cost')
  if (isRight || !subscription.test(question)) return null
  const isList = asksForList.test(question) && splitExclusionClause(question).clause === null
  if (act !== 'lookup' && !(act === 'other' && isList)) return null
  return { ...asks('recurring'), ...(kind !== 'merchant' && noSubject) }
}

/** "And on average?" behind a number of purchases is what one of them cost. */
function averageOfCounted(reading: ReaderQuery, { earlier }: ReadQuestion) {
  const { pick, breakdown, subject, subject_kind: kind } = reading
  const isSame = earlier?.subject === subject && earlier.subject_kind === kind
  const fits = isLookUp(reading) && earlier?.measure === 'count' && pick === 'average' && breakdown === 'none'
  return fits && isSame ? ({ breakdown: 'list' } as const) : null
}
