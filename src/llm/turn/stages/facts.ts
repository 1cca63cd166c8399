/*
 * Answers what takes a calculation or several look-ups: the savings rate, how long cash lasts,
 * what cards owe, how two months differ, what a figure is made of. The steps written here mostly
 * read the question as a worksheet, often by way of a plainer wording, and run it through the
 * turn's `runQuery`. Sentences made from computed figures go through `writtenAnswer` instead. A
 * step returns null when the question is not of its kind or the facts it needs are lacking.
 */
import { addMonths, monthOf, monthStart } from '../../../bridge/days.ts'
import { nameInAnswer } from '../../../budget/names/name-in-answer.ts'
import { collectClaims } from '../../../budget/query/claims.ts'
import type { Worksheet } from '../../../budget/query/worksheet.ts'
import { askedChange, asksForReason, asksWhyMonth, changedThing } from '../../reader/change-questions.ts'
import { readComparisonPeriods } from '../../reader/comparison.ts'
import { unexplainedWords } from '../../reader/content-words.ts'
import { normalizeDateWords } from '../../reader/date-words.ts'
import { isDecisionQuestion } from '../../reader/decision-questions.ts'
import {
  amountEachMonth,
  asksCardUse,
  asksHowLongCashLasts,
  asksSavingsRate,
  plainBreakdown,
  withoutPay,
} from '../../reader/fact-patterns.ts'
import { readGroupBy } from '../../reader/grouping.ts'
import { monthRankDirection } from '../../reader/ranking.ts'
import { readQuestionQuery } from '../../reader/read-question.ts'
import { timeNames } from '../../reader/time-names.ts'
import { words } from '../../reader/wording.ts'
import { applyExclusions, splitLeftOut } from '../../worksheet/left-out.ts'
import { namesTime } from '../../worksheet/named-time.ts'
import { runWorksheet } from '../../worksheet/run-worksheet.ts'
import { cardUse, cashRunway, monthChange, monthlyRates } from '../../written/month-facts.ts'
import { pointsBack } from '../steps/about-last-answer.ts'
import { eachDay } from '../steps/each-day.ts'
import { writtenAnswer } from '../steps/facts-answer.ts'
import { aboutAll, readAll } from '../steps/month-question.ts'
import { fitsPlan, linesOver, monthsOver, plannedIncome, wholePlan } from '../steps/plan-facts.ts'
import { isNarrow } from '../steps/whole-question.ts'
import type { Stage, Turn } from '../turn.ts'
import type { Answer } from '../turn-records.ts'

/** What no single look-up tells: how a plan stands, what a day may cost or does, how long the cash lasts, what changed. */
export const facts: Stage = {
  name: 'facts',
  // The decisions stage uses the same test the other way round, so "Should I...?" is left to it
  // even when the words fit a step here.
  when: ({ said }) => !isDecisionQuestion(said),
  steps: [
    fitsPlan,
    plannedIncome,
    eachDay,
    savingsRate,
    cashLasts,
    cardsOwed,
    monthsOver,
    linesOver,
    wholePlan,
    whatChanged,
    madeUpOf,
  ],
}

const atEndOf = /\b(?:at|by) the end of\b/i
const eachMonth = /\b(?:each|every|per|a) month\b/i

/**
 * The rate is net cash flow run with `asRate`, so scope and period are read as for any question
 * about net.
 */
function savingsRate(turn: Turn): Answer | null {
  if (!asksSavingsRate(turn.question)) return null
  const readAs = 'What is my net cash flow?'
  // What is left at the end of May is left of all of it, and not of its last days.
  const question = turn.question.replace(atEndOf, 'in')
  const net = aboutAll({ ...turn, question }, readAs)
  // "What do we put aside there?" means one place, and "in those two months" a time.
  if (!net || pointsBack(turn.question, net)) return null
  // Either the words "each month" or a grouping read from the question leads to a comparison of
  // months instead of one rate.
  const isByMonth =
    eachMonth.test(question) || readGroupBy(question.toLowerCase(), net.scope, net.metric) === 'month'
  if (isByMonth) return ratesByMonth(turn, net)
  return { ...runWorksheet({ ...net, asRate: true }, turn.context.runQuery), readAs }
}

/** "Which month had the highest savings rate?" The running month has its pay, and not yet all of its bills. */
function ratesByMonth({ question, plan, context }: Turn, net: Worksheet): Answer {
  // With no time named, every month has to compete; a named time keeps the period that was read.
  const period = namesTime(question, plan) ? net.period : ({ kind: 'all' } as const)
  const monthly = (metric: 'income' | 'net') => {
    const worksheet = { ...net, metric, period, groupBy: 'month', sort: 'name' } as const
    return runWorksheet(worksheet, context.runQuery).results?.[0]?.rows ?? []
  }
  // The two runs are joined by month key. Net rows lead, so a month with spending and no pay stays
  // in with an income of 0: income of 4000 in March, and net of 1000 in March and -500 in April,
  // give 4000/1000 and 0/-500.
  const income = new Map(monthly('income').map(({ key, amount }) => [key, amount]))
  const months = monthly('net').flatMap(({ key, label, amount: kept }) =>
    key === monthOf(context.todayIso) ? [] : [{ label, income: income.get(key) ?? 0, kept }],
  )
  // Without a direction in the question, the highest rate is meant.
  return writtenAnswer(() => monthlyRates(months, monthRankDirection(question) ?? 'max'))
}

/**
 * Words that may be left over in a question about cash running out. They are compared in lower
 * case, so entries must be lower case too.
 */
const wordsOfCash = new Set(
  `runway last lasts survive manage live living get by hold out cover covers stretch carry cope sustain afford job jobs lost lose
  losing quit quitting laid fired off work working paycheck salary wage income without emergency fund nest egg cushion buffer reserve
  reserves cash money savings expenses bills costs outgoings spending unemployed financial stopped stop long longer`.split(
    /\s+/,
  ),
)

function cashLasts({ question, typed, context, plan, last }: Turn): Answer | null {
  const isWhole = withoutPay.test(question)
  // Where `withoutPay` matches, nothing is split off as a thing to leave out, and the question is
  // read whole.
  const { body, things } = isWhole ? { body: question, things: [] } : splitLeftOut(question, plan, typed)
  if (!asksHowLongCashLasts(body)) return null
  const others = unexplainedWords(body, { scope: { kind: 'all' } }, plan)
  // One leftover word outside the list is enough to give the question up, as it may be about
  // something else.
  if (others.some((word) => !wordsOfCash.has(word.toLowerCase()))) return null
  const monthly = amountEachMonth(question)
  const monthFacts = context.budgetFactsFor()
  // Undefined ends the step, null means that no monthly amount was stated, and a number is the
  // amount to reckon with.
  if (!monthFacts || monthly === undefined) return null
  // A stated amount wins over things left out, since it already says what a month costs.
  if (things.length === 0 || monthly !== null || monthFacts.runwayMonths === null)
    return writtenAnswer(() => cashRunway(monthFacts, monthly))
  // The `!` relies on this fixed sentence being readable as a query; change the wording only
  // together with that reader.
  const usual = readQuestionQuery('Money out per month on average', plan)!
  const left = applyExclusions(usual, things, plan)
  if ('clarify' in left) return { path: 'clarify', text: left.clarify, state: last }
  const average = runWorksheet(left.worksheet, context.runQuery)
  const total = average.results?.[0]?.total ?? 0
  const names = left.worksheet.exclude?.map(({ label }) => nameInAnswer(label)).join(' and ')
  // If 3000 goes out in a usual month and 500 of it is travel, leaving out travel hands 2500 to
  // `cashRunway`. With a total of 0 there is nothing to stretch the cash over, so the average
  // itself is the answer.
  return total > 0 ? writtenAnswer(() => `Leaving out ${names}: ${cashRunway(monthFacts, total)}`) : average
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
  // From here on both routes are held to the same rule: a balance, and of credit accounts only.
  if (worksheet?.metric !== 'balance' || worksheet.accountKind !== 'credit') return null
  // `cardUse` sees the month's facts and not the worksheet, so its sentence would not fit one
  // picked card, a ranking or an average.
  if (worksheet.pick || worksheet.ranked || worksheet.aggregate !== 'total') return null
  const monthFacts = context.budgetFactsFor()
  const { value: use, claims } = collectClaims(() => monthFacts && cardUse(monthFacts))
  const answer = runWorksheet(worksheet, context.runQuery)
  // Without a use to tell, or when the run gave no query answer, the balance stands by itself.
  if (!use || answer.path !== 'query') return answer
  return { ...answer, text: `${answer.text} ${use}`, claims }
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
  // Behind a narrow answer, "Why did it go up?" stays with that answer unless words such as
  // "overall" or "month" widen it. Behind a broad one, a named time or "spend" is needed. With
  // nothing before, the question is about the whole.
  const isWhole =
    !before ||
    (isNarrow(before)
      ? /\b(?:spending|overall|total|month)\b/i.test(question) || asksWhyMonth.test(question)
      : namesTime(question, turn.plan) || /\bspend(?:ing)?\b/i.test(question))
  const asked = isWhole ? askedChange(question) : null
  const worksheet = asked && !severalTold.test(question) ? aboutAll(turn, 'How much did I spend?') : null
  const months = worksheet && comparedMonths(turn, worksheet)
  if (!asked || !months) return null
  const [month, other] = months
  const period = { kind: 'month', month } as const
  // Caught before `monthMoves`, as there would be no move to tell; the month's spending is given
  // instead.
  if (month === other) {
    const spent = runWorksheet({ ...worksheet, period }, context.runQuery)
    const text = `${spent.text} A month against itself is no difference: name another one to set it against.`
    return { ...spent, text }
  }
  const moves = context.monthMoves(month, other)
  if (!moves) return null
  const thing = changedThing(question)
  // The order of the spreads matters, as later ones win. The month before is the default, another
  // named month replaces it, and `upTo` replaces both periods with day ranges: June up to the 10th
  // is set against May up to its matching day, not against all of May.
  const compared: Worksheet = {
    ...worksheet,
    ...(thing !== 'category' && { groupBy: thing }),
    period,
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
  // Asked why a month was dear when it came out 200 lower, the answer tells moves in any direction
  // instead of only rises.
  const told = writtenAnswer(() => monthChange(moves, isMistaken ? 'any' : asked, thing))
  // The comparison is run for its state alone, which gives the next question a query to build on;
  // the text comes from `monthChange`.
  return { ...told, state: runWorksheet(compared, context.runQuery).state }
}

/**
 * `monthMoves` takes two months and no account, so a question about one's own card or account
 * cannot be answered from it.
 */
const ownAccount = words('(my|our|the) (\\S+)? (cards?|accounts?)|checking')

/** The month that a question is about, and the one that it is set against: the one before, unless another is named. */
function comparedMonths({ question, plan }: Turn, { period }: Worksheet): [string, string] | null {
  // What changed is known from month to month.
  const text = normalizeDateWords(question.toLowerCase())
  const times = timeNames(text, plan)
  // More than two times, or one that is not a single whole month, cannot be put as one month
  // against another.
  if (times.length > 2 || times.some(({ unit, from, to }) => unit !== 'month' || from !== to)) return null
  if (ownAccount.test(question)) return null
  const sides = readComparisonPeriods(text, plan)
  // An outright comparison fixes which side is the subject, so its order is kept and not sorted.
  if (sides) {
    const { subject, comparator } = sides
    return subject.kind === 'month' && comparator.kind === 'month' ? [subject.month, comparator.month] : null
  }
  // The later month becomes the subject whatever the order of naming: "March and May" gives May
  // against March. With no month named, the worksheet's period must be one.
  const [month = period.kind === 'month' ? period.month : null, other] = times
    .map(({ from }) => from)
    .sort()
    .reverse()
  return month === null ? null : [month, other ?? addMonths(month, -1)]
}

/**
 * Runs the plain wording of a breakdown. One that covers the whole ledger is turned away, so only
 * a narrower scope is answered here.
 */
function madeUpOf(turn: Turn): Answer | null {
  const plain = plainBreakdown(turn.question)
  const worksheet = plain === null ? null : readAll(turn, plain)
  if (plain === null || !worksheet || worksheet.scope.kind === 'all') return null
  return { ...runWorksheet(worksheet, turn.context.runQuery), readAs: plain }
}
