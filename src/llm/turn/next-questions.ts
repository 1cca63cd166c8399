/*
 * Proposes up to three follow-up questions for an answer. The answer's path picks their source:
 * one that asks back passes on its own offers or the starters, one from a query, budget or
 * briefing gets questions composed from what it told, and other paths get none. Composed questions
 * are sentences filled with names, accounts and months from the answer's worksheet and entities.
 * Each candidate must then differ from what the user already asked and, once read back into a
 * worksheet, from the answer itself.
 */
import { monthOf } from '../../bridge/days.ts'
import { comparableMonthBefore } from '../../budget/figures/whole-months.ts'
import { formatMonthLabel } from '../../budget/money/day-labels.ts'
import type { QueryEntities } from '../../budget/query/query-records.ts'
import { isPlan, type Metric, type Period, type Worksheet } from '../../budget/query/worksheet.ts'
import { plainKey } from '../reader/name-forms.ts'
import { readQuestionQuery } from '../reader/read-question.ts'
import { worksheetHasFigures } from '../worksheet/near-worksheets.ts'
import { starters } from './questions-to-begin.ts'
import type { Turn } from './turn.ts'
import type { Answer, TurnState } from './turn-records.ts'

const mostOffers = 3

/** What to ask next, to be pressed below an answer. A fault here must not cost the answer. */
export function nextQuestions(turn: Turn, answer: Answer): string[] {
  try {
    return offersBehind(turn, answer)
  } catch (error) {
    console.error('the next questions failed', error)
    return []
  }
}

function offersBehind(turn: Turn, answer: Answer): string[] {
  const { path, state } = answer
  const query = state?.query
  // The question just typed counts as asked too, beside the user's earlier ones in the history.
  const asked = [turn.typed, ...turn.history.flatMap(({ role, text }) => (role === 'user' ? [text] : []))]
  const known = new Set(asked.map(plainKey))
  // The lookup comes first because isNews reads the offer and may even run a worksheet.
  const isNew = (offer: string) => !known.has(plainKey(offer)) && isNews(turn, offer, answer)
  // A question of ours waits for its reply, and anything below it would look like one.
  if (path === 'clarify') return state?.pending ? [] : (answer.offers ?? starters(turn.context)).filter(isNew)
  if (path !== 'query' && path !== 'budget' && path !== 'briefing') return []
  const ofCharges = state?.told ? chargeOffers(state.told) : []
  // A plan worksheet, or a budget answer without any, leads to planOffers.
  const ofFigure =
    query && !isPlan(query)
      ? offersAfter(turn, query, state.entities ?? {})
      : path === 'briefing'
        ? []
        : planOffers(turn, query)
  // Filtering comes before the cut, so a dropped offer makes room for the next: of four candidates
  // with the first already asked, the other three are shown. Offers about charges stand first and
  // win the places.
  return [...new Set([...ofCharges, ...ofFigure])].filter(isNew).slice(0, mostOffers)
}

/** Behind what was told of repeating charges; none behind what was told of a month. */
function chargeOffers({ about, names }: NonNullable<TurnState['told']>): string[] {
  const byMonth = names.slice(0, 2).map((name) => `Show ${name} by month`)
  const rising = 'Did anything go up in price?'
  const coming = "What's coming up?"
  if (about === 'coming' || about === 'paid') return ['Which subscriptions am I paying for?', rising]
  if (about === 'prices') return [...byMonth, coming]
  // These can be four, so the second name only shows when an earlier offer is filtered out.
  if (about === 'cut') return [coming, rising, ...byMonth]
  return about === 'doubled' ? names.slice(0, 2).map((name) => `Find all my ${name} transactions`) : []
}

/** Whether an offer is read, and comes to something else than the answer. Some are answered by no worksheet. */
function isNews({ plan, context }: Turn, offer: string, { state, results }: Answer): boolean {
  const read = readQuestionQuery(offer, plan)
  // An unread "Show …" is dropped, while other wordings, such as "How much a day is left?", pass
  // without the checks below.
  if (!read) return !offer.startsWith('Show ')
  if (state?.query && whatIsAsked(read) === whatIsAsked(state.query)) return false
  // Only behind an empty first result is the offer tried for figures, so that one empty answer
  // does not lead to another.
  return !results?.[0]?.empty || worksheetHasFigures(read, context.runQuery)
}

/**
 * Worksheets that differ only in fields left out here, such as limit or ranked, count as the same
 * question.
 */
function whatIsAsked(query: Worksheet): string {
  const { metric, scope, period, groupBy, aggregate, category, account, compare } = query
  const name = scope.kind === 'all' ? '' : scope.name
  return JSON.stringify([metric, scope.kind, name, period, groupBy, aggregate, category, account, compare])
}

/**
 * Metrics not listed fall back to "spending". That word also steers offersAfter: it chooses "at"
 * over "from" and lets the why question through.
 */
const figures: Partial<Record<Metric, string>> = {
  income: 'income',
  credit: 'income',
  outflow: 'money out',
  debit: 'money out',
  net: 'net cash flow',
}

/**
 * The first branch that fits wins: metric before scope, and scope before grouping.
 */
function offersAfter(turn: Turn, query: Worksheet, entities: QueryEntities): string[] {
  const { metric, scope, groupBy, period } = query
  const { merchants = [], categories = [], months = [] } = entities
  const figure = figures[metric] ?? 'spending'
  const account = query.account ?? (scope.kind === 'account' ? scope.name : undefined)
  // Each piece brings its own leading blank, so it can be appended or left empty: " in Groceries
  // on Joint Savings".
  const where = `${query.category ? ` in ${query.category}` : ''}${account ? ` on ${account}` : ''}`
  const when = periodPhrase(period)
  const month = period.kind === 'month' ? period.month : turn.plan.screenMonth
  const inMonth = ` in ${formatMonthLabel(month)}`
  // It asks about all spending: behind what came in, or one card, it would tell another thing.
  const why = figure === 'spending' && !account ? whyQuestion(turn, month) : []
  const aboutMonth = [`What did I spend the most on${inMonth}?`, `What were my biggest purchases${inMonth}?`]

  if (metric === 'recurring') return merchants.slice(0, 2).map((merchant) => `Show ${merchant} by month`)
  if (metric === 'balance') return [`What is my cash flow${inMonth}?`, 'What is my cash runway?']
  if (scope.kind === 'merchant') {
    if (scope.keyword) return []
    const preposition = figure === 'spending' ? 'at' : 'from'
    return [
      `Show my ${figure} ${preposition} ${scope.name}${where} by month`,
      `Find all my ${scope.name} transactions`,
    ]
  }
  if (scope.kind === 'category') {
    const byMonth = `Show my ${figure} in ${scope.name}${where} by month`
    // A list by merchant already shows what is inside the category.
    return groupBy === 'merchant' ? [byMonth] : [...insideQuestion(scope.name, figure, where, when), byMonth]
  }
  if (groupBy === 'category' && categories[0]) {
    // Only the account is carried along, since `where` could name a second category behind this
    // one.
    return [...insideQuestion(categories[0], figure, account ? ` on ${account}` : '', when), ...why]
  }
  if ((groupBy === 'merchant' || groupBy === 'transaction') && merchants[0]) {
    return [`Show ${merchants[0]} by month`, ...why]
  }
  if (groupBy === 'month') {
    // They stand in the order of time, unless they are ranked.
    const top = months.at(query.ranked ? 0 : -1)
    return [...(top ? [`What did I spend the most on in ${formatMonthLabel(top)}?`] : []), ...why]
  }
  if (account || figure !== 'spending') return [`Show my ${figure}${where} by month`, ...aboutMonth]
  return [...why, ...aboutMonth]
}

function insideQuestion(category: string, figure: string, where: string, when: string | null): string[] {
  // Without its period the question would be read for the month on screen, so a range of days gets
  // none.
  if (when === null) return []
  return figure === 'spending'
    ? [`What is in ${category}${where}${when}?`]
    : [`Show my ${figure} in ${category}${where}${when} by merchant`]
}

/** A question without a period is about the month on screen. A few days have no short name: null. */
function periodPhrase(period: Period): string | null {
  if (period.kind === 'all') return ' of all time'
  if (period.kind === 'month') return ` in ${formatMonthLabel(period.month)}`
  if (period.kind === 'range') return null
  return ` from ${formatMonthLabel(period.from)} to ${formatMonthLabel(period.to)}`
}

/** Why a month differs from the one before, by the same day while it runs. */
function whyQuestion({ context }: Turn, month: string): string[] {
  const before = comparableMonthBefore(month)
  // No comparison counts as no change, and a zero ends without a question, so the sign alone
  // decides the wording: -120 gives "lower".
  const change = before === null ? 0 : (context.monthMoves(month, before)?.delta ?? 0)
  if (before === null || change === 0) return []
  return [
    `Why is ${formatMonthLabel(month)} ${change > 0 ? 'higher' : 'lower'} than ${formatMonthLabel(before)}?`,
  ]
}

function planOffers(turn: Turn, query: Worksheet | undefined): string[] {
  const month = query?.period.kind === 'month' ? query.period.month : turn.plan.screenMonth
  const facts = turn.context.budgetFactsFor(month)
  if (!facts) return []
  const { planned, daysRemaining, categories, monthLabel } = facts
  // A category without a plan cannot be over it: planned 200 with -15 remaining counts, planned 0
  // with -15 does not.
  const isOver = categories.some((category) => category.planned > 0 && category.remaining < 0)
  return [
    ...(planned > 0 && daysRemaining > 0 && month === monthOf(turn.context.todayIso)
      ? ['How much a day is left?']
      : []),
    ...(isOver ? [`Which categories are over plan in ${monthLabel}?`] : []),
    ...whyQuestion(turn, month),
  ]
}
