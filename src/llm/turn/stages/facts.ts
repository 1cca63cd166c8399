import { addMonths, monthStart } from '../../../bridge/days.ts'
import type { Worksheet } from '../../../budget/query/worksheet.ts'
import { asQuestionOfAllMonths } from '../../reader/all-months.ts'
import {
  askedChange,
  asksAboutMonth,
  asksForReason,
  changedThing,
  setsAgainst,
  wayAsked,
} from '../../reader/change-questions.ts'
import { readComparisonPeriods } from '../../reader/comparison.ts'
import { unexplainedWords } from '../../reader/content-words.ts'
import { normalizeDateWords } from '../../reader/date-words.ts'
import { isDecisionQuestion } from '../../reader/decision-questions.ts'
import {
  amountEachMonth,
  asksCardUse,
  asksHowLongCashLasts,
  asksSavingsRate,
  asksWhatIsLeftAfterAll,
  asksWhatIsLeftEachMonth,
  asksWhatWasPutAside,
  plainBreakdown,
} from '../../reader/fact-patterns.ts'
import { monthMentions } from '../../reader/month-mentions.ts'
import { timeNames } from '../../reader/time-names.ts'
import { whole, words } from '../../reader/wording.ts'
import { explainDifference } from '../../worksheet/explain-difference.ts'
import { namesPeriod } from '../../worksheet/named-time.ts'
import { runWorksheet } from '../../worksheet/run-worksheet.ts'
import { cardUse, cashRunway, monthChange } from '../../written/month-facts.ts'
import { factsClaims } from '../answer-claims.ts'
import { pointsBack } from '../steps/about-last-answer.ts'
import { changeInPercent } from '../steps/change-in-percent.ts'
import { eachDay } from '../steps/each-day.ts'
import { factsAnswer } from '../steps/facts-answer.ts'
import { aboutAll, readAll } from '../steps/month-question.ts'
import { fitsPlan, linesNear, linesOver, monthsOver, plannedIncome, wholePlan } from '../steps/plan-facts.ts'
import { isNarrow } from '../steps/whole-question.ts'
import type { Stage, Turn } from '../turn.ts'
import type { Answer } from '../turn-records.ts'

/** What no single look-up tells: how a plan stands, what a day may cost or does, how long the cash lasts, what changed. */
export const facts: Stage = {
  name: 'facts',
  when: ({ said }) => !isDecisionQuestion(said),
  steps: [
    fitsPlan,
    plannedIncome,
    eachDay,
    savingsRate,
    putAside,
    cashLasts,
    cardsOwed,
    monthsOver,
    linesOver,
    linesNear,
    wholePlan,
    againstItself,
    changeInPercent,
    amongAllMonths,
    whatChanged,
    changedInYear,
    madeUpOf,
  ],
}

function savingsRate(turn: Turn): Answer | null {
  return asksSavingsRate(turn.question) ? tellKept(turn, { asRate: true }) : null
}

function putAside(turn: Turn): Answer | null {
  const { question } = turn
  if (asksWhatIsLeftEachMonth(question)) return tellKept(turn, {}, 'How much do I save per month?')
  const isAsked = asksWhatIsLeftAfterAll(question) || (asksWhatWasPutAside(question) && !turn.strict())
  return isAsked ? tellKept(turn, {}) : null
}

const atEndOf = /\b(?:at|by) the end of\b/i
/** It names no time, and would be read as all of it. */
const eachMonth = /\b(?:each|every|per|a) month\b/i

function tellKept(
  turn: Turn,
  fields: Partial<Worksheet>,
  readAs = 'What is my net cash flow?',
): Answer | null {
  // What is left at the end of May is left of all of it, and not of its last days.
  const net = aboutAll(
    { ...turn, question: turn.question.replace(eachMonth, '').replace(atEndOf, 'in') },
    readAs,
  )
  // "What do we put aside there?" means one place, and "in those two months" a time.
  if (!net || pointsBack(turn.question, net)) return null
  return { ...runWorksheet({ ...net, ...fields }, turn.context.runQuery), readAs }
}

const wordsOfCash = new Set(
  `runway last lasts survive manage live living get by hold out cover covers stretch carry cope sustain afford job jobs lost lose
  losing quit quitting laid fired off work working paycheck salary wage income without emergency fund nest egg cushion buffer reserve
  reserves cash money savings expenses bills costs outgoings spending unemployed financial stopped stop long longer`.split(
    /\s+/,
  ),
)

function cashLasts(turn: Turn): Answer | null {
  const { question, context, plan } = turn
  if (!asksHowLongCashLasts(question)) return null
  const others = unexplainedWords(question, { scope: { kind: 'all' } }, plan)
  if (others.some((word) => !wordsOfCash.has(word.toLowerCase()))) return null
  const monthly = amountEachMonth(question)
  const monthFacts = context.budgetFactsFor()
  if (!monthFacts || monthly === undefined) return null
  const { text, claims } = cashRunway(monthFacts, monthly)
  return factsAnswer({ text, claims: [...factsClaims(monthFacts), ...claims] })
}

/** What the cards owe, with how much of their limits that is. */
function cardsOwed(turn: Turn): Answer | null {
  const { question, context } = turn
  const isBalance = turn.strict()?.metric === 'balance'
  const worksheet = asksCardUse(question)
    ? aboutAll(turn, 'What is my credit card balance?')
    : isBalance
      ? readAll(turn)
      : null
  if (worksheet?.metric !== 'balance' || worksheet.accountKind !== 'credit') return null
  if (worksheet.pick || worksheet.ranked || worksheet.aggregate !== 'total') return null
  const monthFacts = context.budgetFactsFor()
  const use = monthFacts && cardUse(monthFacts)
  const answer = runWorksheet(worksheet, context.runQuery)
  if (!use || answer.path !== 'query') return answer
  return { ...answer, text: `${answer.text} ${use.text}`, claims: use.claims }
}

/** "Compare July with July" */
function againstItself(turn: Turn): Answer | null {
  const { question, plan } = turn
  const [first, second, ...others] = monthMentions(question, plan.screenMonth, plan.months)
  if (!second?.comparator || others.length > 0 || first.month !== second.month) return null
  const worksheet = askedChange(question) && aboutAll(turn, 'How much did I spend?')
  if (!worksheet) return null
  const period = { kind: 'month', month: first.month } as const
  const answer = runWorksheet({ ...worksheet, period }, turn.context.runQuery)
  return {
    ...answer,
    text: `${answer.text} A month against itself is no difference: name another one to set it against.`,
  }
}

/** "Which months were above average?" */
function amongAllMonths(turn: Turn): Answer | null {
  const plain = asQuestionOfAllMonths(turn.question, turn.plan)
  const worksheet = plain === null ? null : readAll(turn, plain)
  return plain === null || !worksheet
    ? null
    : { ...runWorksheet(worksheet, turn.context.runQuery), readAs: plain }
}

/** "Compare them" is about what was told, and not about two months. */
const severalTold = words('them|those|these')
const kindOfDay = words('weekends?|weekdays?|evenings?|mornings?|nights?')

function whatChanged(turn: Turn): Answer | null {
  const { question, context } = turn
  // "Do I spend more on weekends?" sets no month against another.
  if (kindOfDay.test(question)) return null
  // "What changed?" behind an answer is about that answer.
  const before = turn.last?.query
  const isWhole =
    !before ||
    (isNarrow(before)
      ? /\b(?:spending|overall|total|month)\b/i.test(question) || asksAboutMonth(question, turn.plan)
      : namesPeriod(question, turn.plan) || /\bspend(?:ing)?\b/i.test(question))
  const asked = isWhole ? askedChange(question) : null
  const worksheet = asked && !severalTold.test(question) ? aboutAll(turn, 'How much did I spend?') : null
  const months = worksheet && comparedMonths(turn, worksheet)
  const moves = months && context.monthMoves(...months)
  if (!asked || !moves) return null
  const [month, other] = months
  const thing = changedThing(question)
  const compared: Worksheet = {
    ...worksheet,
    ...(thing !== 'category' && { groupBy: thing }),
    period: { kind: 'month', month },
    compare: 'previous',
    ...(other !== addMonths(month, -1) && { compareWith: { kind: 'month', month: other } }),
    // "By how much?" behind it sets the same days side by side.
    ...(moves.upTo && {
      period: { kind: 'range', from: monthStart(month), to: moves.upTo.day },
      compareWith: { kind: 'range', from: monthStart(other), to: moves.upTo.otherDay },
    }),
  }
  // Why a month was so dear is no question when it was not.
  const isMistaken = asksForReason(question) && (asked === 'up' ? moves.delta < 0 : moves.delta > 0)
  const { text, claims } = monthChange(moves, isMistaken ? 'any' : asked, thing)
  return { path: 'budget', text, claims, state: runWorksheet(compared, context.runQuery).state }
}

const wholeYear = whole('(in|for|during)? (this year|last year|20\\d\\d)')

const setAgainst = /\b(?:since|from|than|over|on|to|with|vs\.?|versus|against) $/

/** "Which category grew the most this year?" */
function changedInYear(turn: Turn): Answer | null {
  const { question, plan, context } = turn
  const text = normalizeDateWords(question.toLowerCase())
  const [time, ...others] = timeNames(text, plan)
  if (!time || others.length > 0 || !wholeYear.test(text.slice(time.start, time.end))) return null
  if (!askedChange(question) || changedThing(question) !== 'category') return null
  if (!aboutAll(turn, 'How much did I spend?')) return null
  // "Since last year" sets this one against it.
  const isOther = setAgainst.test(text.slice(0, time.start))
  const year = Number(time.from.slice(0, 4)) + (isOther ? 1 : 0)
  if (year > Number(plan.screenMonth.slice(0, 4))) return null
  const plain = `How much did I spend in ${year} compared to ${year - 1}?`
  const worksheet = readAll(turn, plain)
  const changes = worksheet && explainDifference(worksheet, context.runQuery, wayAsked(question))
  return changes && { ...changes, readAs: plain }
}

const ownAccount = words('(my|our|the) (\\S+)? (cards?|accounts?)|checking')

/** The month that a question is about, and the one that it is set against: the one before, unless another is named. */
function comparedMonths({ question, plan }: Turn, { period }: Worksheet): [string, string] | null {
  // What changed is known from month to month.
  const text = normalizeDateWords(question.toLowerCase())
  const times = timeNames(text, plan)
  if (times.some(({ unit, from, to }) => unit !== 'month' || from !== to)) return null
  // "April with the two months before"
  const other = readComparisonPeriods(text, plan)?.comparator
  if (other && other.kind !== 'month') return null
  if (ownAccount.test(question)) return null
  const mentions = monthMentions(question, plan.screenMonth, plan.months)
  // Of three months two would be told as if there were no third.
  if (new Set(mentions.map(({ month }) => month)).size > 2) return null
  const [first, second] = mentions.filter(({ comparator }) => !comparator).map(({ month }) => month)
  // "May with two months before" names one month, and tells the other from it.
  const comparator =
    mentions.find((mention) => mention.comparator)?.month ?? (second ? undefined : other?.month)
  // "Am I ahead of last month?" is about this one.
  if (first && !second && setsAgainst(question))
    return first < plan.screenMonth ? [plan.screenMonth, first] : null
  if (first && second) return first > second ? [first, second] : [second, first]
  if (!first && !comparator && period.kind !== 'month') return null
  const month = first ?? (comparator || period.kind !== 'month' ? plan.screenMonth : period.month)
  return [month, comparator && comparator !== month ? comparator : addMonths(month, -1)]
}

function madeUpOf(turn: Turn): Answer | null {
  const plain = plainBreakdown(turn.question)
  const worksheet = plain === null ? null : readAll(turn, plain)
  if (plain === null || !worksheet || worksheet.scope.kind === 'all') return null
  return { ...runWorksheet(worksheet, turn.context.runQuery), readAs: plain }
}
