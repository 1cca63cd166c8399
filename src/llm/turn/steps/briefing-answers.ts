/*
 * Answers questions about a month as a whole, and about charges that repeat or were doubled. A
 * table maps each subject to its teller, which settles the month or days that are meant, fetches
 * the briefing, budget facts or priced charges for them, and lets a writer put them into words.
 * The shared wrapper runs the writer, gathers the claims of its figures and attaches the state
 * that a follow-up question builds on. A teller returns null when the question does not fit it,
 * and some first fall back to plain worksheet queries.
 */
import { monthOf, monthStart, monthsFromTo } from '../../../bridge/days.ts'
import type { DoubledCharge } from '../../../budget/figures/briefing-charges.ts'
import { nameInAnswer } from '../../../budget/names/name-in-answer.ts'
import { collectClaims } from '../../../budget/query/claims.ts'
import type { Period, Worksheet } from '../../../budget/query/worksheet.ts'
import { asksForReason, readWay } from '../../reader/change-questions.ts'
import { earlierPrice, type MonthSubject } from '../../reader/month-questions.ts'
import { readQuestionQuery } from '../../reader/read-question.ts'
import { periodOf } from '../../reader/time-spans.ts'
import { words } from '../../reader/wording.ts'
import { runWorksheet } from '../../worksheet/run-worksheet.ts'
import { hasMoved, priceChanges, pricesOf } from '../../written/changed-prices.ts'
import {
  chargesPaid,
  comingCharges,
  nextByRhythm,
  nextDates,
  soonest,
  type ToldAhead,
} from '../../written/coming-charges.ts'
import {
  doubledCharges,
  monthGoing,
  monthHeaded,
  monthSummary,
  standingOut,
  whereToSave,
} from '../../written/month-told.ts'
import type { Turn } from '../turn.ts'
import type { Answer } from '../turn-records.ts'
import type { BriefingQuestion } from './briefing-question.ts'
import { daysAhead, monthAsked, soon, timeBack } from './briefing-times.ts'
import { joinAnswers } from './joined-answers.ts'
import { lastWholeMonth, sumOf } from './thing-sums.ts'

type Teller = (turn: Turn, asked: BriefingQuestion) => Answer | null

/** Who answers which question about a month or about what repeats. */
export const tell: Readonly<Record<MonthSubject, Teller>> = {
  doubled,
  prices,
  paid,
  coming,
  headed,
  odd,
  cut,
  summary,
  going,
}

/** An answer whose figures are claimed as they are written. */
export function briefingAnswer(
  about: MonthSubject,
  write: () => Pick<Answer, 'text' | 'written' | 'tables'> & { about?: readonly { merchant: string }[] },
  query?: Worksheet,
): Answer {
  // The writer is passed in as a function and run here, so that the figures it writes are
  // collected as claims. Text made before this call would bring none.
  const { value, claims } = collectClaims(write)
  const { text, written, tables } = value
  // A merchant with two doubled charges is named once in the state.
  const names = [...new Set((value.about ?? []).map(({ merchant }) => merchant))]
  return {
    path: 'briefing',
    kind: about,
    ...{ text, written, tables, claims },
    state: {
      ...(query ? { query } : { noReferent: true, facts: true }),
      told: { about, names },
    },
  }
}

/**
 * Null when no month can be settled or the month lies ahead of today. Months are compared as
 * strings, which needs them year first and zero-padded, as in "2024-09" before "2024-10".
 */
function briefingAsked(turn: Turn, asked: BriefingQuestion, usual?: string) {
  const month = monthAsked(turn, asked, usual)
  return month === null || month > monthOf(turn.context.todayIso) ? null : turn.context.briefing(month)
}

function going(turn: Turn, asked: BriefingQuestion): Answer | null {
  const found = briefingAsked(turn, asked)
  // The order matters: a span of several months is tried first, then the month on screen that has
  // no data yet. If neither fits, the question gets null.
  if (!found) return wholePeriod(turn, asked) ?? nothingYet(turn, asked)
  const facts = turn.context.budgetFactsFor(found.month)
  return briefingAnswer('going', () => ({ text: monthGoing(found, facts) }), spendingIn(found.month))
}

function summary(turn: Turn, asked: BriefingQuestion): Answer | null {
  const found = briefingAsked(turn, asked)
  if (!found) return wholePeriod(turn, asked) ?? nothingYet(turn, asked)
  const facts = turn.context.budgetFactsFor(found.month)
  return briefingAnswer('summary', () => monthSummary(found, facts), spendingIn(found.month))
}

/** How several months went: what came in and went out, and for what. */
function wholePeriod({ context }: Turn, { times: [time, ...others] }: BriefingQuestion): Answer | null {
  // Takes exactly one time, in months, that covers more than one of them. A single month has from
  // equal to to and is left to the other tellers.
  if (!time || others.length > 0 || time.unit !== 'month' || time.from === time.to) return null
  const period = periodOf(time)
  const run = (fields: Partial<Worksheet>) =>
    runWorksheet({ ...sumOf('spend', period), ...fields }, context.runQuery)
  const answers = [run({ groupBy: 'category' }), run({ metric: 'net' })]
  // Both queries must succeed; if one fails there is no answer at all, rather than spending
  // without the net or the reverse.
  return answers.every(({ path }) => path === 'query') ? { ...joinAnswers(answers), readAs: '' } : null
}

/** The running month can be on screen before anything of it is imported. */
function nothingYet(turn: Turn, asked: BriefingQuestion): Answer | null {
  const { months, screenMonth } = turn.plan
  const isOnScreen = monthAsked(turn, asked) === screenMonth
  // A plan without months gives null, as does a screen month that has data.
  return isOnScreen && months.length > 0 && !months.includes(screenMonth)
    ? runWorksheet(spendingIn(screenMonth), turn.context.runQuery)
    : null
}

function spendingIn(month: string): Worksheet {
  return sumOf('spend', { kind: 'month', month })
}

function odd(turn: Turn, asked: BriefingQuestion): Answer | null {
  const found = briefingAsked(turn, asked)
  if (!found) return nothingYet(turn, asked)
  const told = briefingAnswer(
    'odd',
    () => ({ ...standingOut(found), about: found.duplicates }),
    spendingIn(found.month),
  )
  // With several doubled charges, or none, no single query could stand for them, so the month's
  // spending stays behind the answer.
  if (found.duplicates.length !== 1) return told
  // "When?" and "show me the transactions" are about the doubled charge.
  const rows = runWorksheet(rowsOf(found.duplicates[0]), turn.context.runQuery)
  // The state comes from the query for the charge, but told is put back from the briefing answer,
  // so that the subject and merchant names are not lost.
  return { ...told, state: { ...rows.state, told: told.state?.told }, results: rows.results }
}

function cut(turn: Turn, asked: BriefingQuestion): Answer | null {
  const { plan, context } = turn
  // A month that has only begun shows no habit.
  const usual = lastWholeMonth(turn)
  // The last whole month is only the default passed on to monthAsked. If lastWholeMonth gives
  // another kind of period, no default is passed.
  const found = briefingAsked(turn, asked, usual.kind === 'month' ? usual.month : undefined)
  if (!found) return null
  const query = readQuestionQuery('What are my recurring charges?', plan) ?? undefined
  const charges = context.pricedCharges()
  return briefingAnswer('cut', () => ({ text: whereToSave(found, charges), about: charges }), query)
}

function headed(turn: Turn, asked: BriefingQuestion): Answer | null {
  // The default is the month of today, whichever month is on screen.
  const found = briefingAsked(turn, asked, monthOf(turn.context.todayIso))
  const facts = found && turn.context.budgetFactsFor(found.month)
  return (
    facts && briefingAnswer('headed', () => ({ text: monthHeaded(facts, found) }), spendingIn(found.month))
  )
}

/** So many days back "lately" reaches. */
const lately = 90

function doubled(turn: Turn, asked: BriefingQuestion): Answer | null {
  const { context, plan } = turn
  const time = timeBack(turn, asked, lately)
  if (!time) return null
  const { from, to, when } = time
  // Briefings are kept by month, so whole months are fetched, limited to those in the plan. The
  // filter below then trims them to the exact days.
  const months = monthsFromTo(monthOf(from), monthOf(to)).filter((month) => plan.months.includes(month))
  const names = asked.named?.shops ?? []
  const found = months
    .flatMap((month) => context.briefing(month)?.duplicates ?? [])
    .filter(({ merchant, dates: [, later] }) => {
      // Only the later date of a pair counts. For June 1 to June 30, a pair on May 31 and June 2
      // passes, and one on June 30 and July 1 does not.
      return from <= later && later <= to && (names.length === 0 || names.includes(merchant))
    })
  // Finding nothing is still an answer, which doubledCharges words from an empty list. Null comes
  // only from a time that cannot be settled.
  return briefingAnswer(
    'doubled',
    () => ({ text: doubledCharges(found, when, names), about: found }),
    found.length === 1 ? rowsOf(found[0]) : undefined,
  )
}

/**
 * Equal inclusive bounds pin the amount: for 12.50 charged on May 3 and May 4, the query lists
 * purchases of exactly 12.50 at that merchant from May 3 to May 4.
 */
function rowsOf({ merchant, amount, dates: [from, to] }: DoubledCharge): Worksheet {
  return {
    ...purchasesAt(merchant, { kind: 'range', from, to }),
    ...{ minAmount: amount, maxAmount: amount, minInclusive: true, maxInclusive: true },
  }
}

function purchasesAt(merchant: string, period: Period): Worksheet {
  const scope = { kind: 'merchant' as const, name: merchant, members: [merchant] }
  return { ...sumOf('spend', period), scope, groupBy: 'transaction' }
}

/** So many charges are told one by one. */
const toldSingly = 3

const before = words('before', earlierPrice)

function prices(turn: Turn, asked: BriefingQuestion): Answer | null {
  const { text, named } = asked
  const way = readWay(text)
  // What the light cost before is no price, but the bill of the time before.
  if (named && before.test(text) && !named.charges.some(hasMoved)) return null
  // Up to three named charges are told with their prices whatever the time. Four or more go on to
  // the summary of changes, which looks at the time asked, or 365 days by default.
  if (named && named.charges.length <= toldSingly) {
    return briefingAnswer('prices', () => pricesOf(named.charges, way, asksForReason(text)))
  }
  const charges = named?.charges ?? turn.context.pricedCharges()
  const time = timeBack(turn, asked, 365)
  return time && briefingAnswer('prices', () => priceChanges(charges, way, time))
}

/** "Which bills have I paid already?" */
function paid(turn: Turn, asked: BriefingQuestion): Answer | null {
  // Only the running month can be answered; a question about another one gets null.
  const month = monthOf(turn.context.todayIso)
  if (monthAsked(turn, asked, month) !== month) return null
  const charges = asked.named?.charges ?? turn.context.pricedCharges()
  return briefingAnswer('paid', () => chargesPaid(charges, monthStart(month)))
}

/** "What's my next bill?" */
const oneNext = /\bnext (?:\w+ )?(?:one|bill|charge|payment|renewal|subscription)\b|\b(?:is|comes) next\b/

function coming(turn: Turn, asked: BriefingQuestion): Answer | null {
  const tellComing = whatComes(turn, asked)
  return tellComing && briefingAnswer('coming', tellComing)
}

/** What a question for charges to come is told; null for days that are over. */
export function whatComes(turn: Turn, asked: BriefingQuestion): (() => ToldAhead) | null {
  const charges = asked.named?.charges ?? turn.context.pricedCharges()
  // Named shops without a repeating charge cannot be looked up in the list, so their own purchases
  // have to show the rhythm.
  if (charges.length === 0 && asked.named) return ofOwnRhythm(turn, asked)
  if (asked.times.length === 0) {
    const next = oneNext.test(asked.text) ? soonest(charges, soon(turn)) : null
    // Without a time, the answer is the soonest charge if "next" was asked and one is found, or
    // else the dates of all named charges. A general question with neither goes on to the days
    // ahead.
    if (next || asked.named) return () => nextDates(next ? [next] : charges, soon(turn))
  }
  const days = daysAhead(turn, asked)
  return days && (() => comingCharges(charges, days))
}

/** When a shop that is in no list of repeating charges takes money next: an insurer does so twice a year. */
function ofOwnRhythm({ context }: Turn, { times, named }: BriefingQuestion): (() => ToldAhead) | null {
  // The assertion holds because the only caller has tested named. Several shops, or any time in
  // the question, give null.
  const [shop, ...others] = named!.shops
  if (!shop || others.length > 0 || times.length > 0) return null
  const listed = { ...purchasesAt(shop, { kind: 'all' }), sort: 'date' } as const
  const [charges] = runWorksheet(listed, context.runQuery).results ?? []
  return charges ? nextByRhythm(`${nameInAnswer(shop)} is due`, charges.rows, context.todayIso) : null
}
