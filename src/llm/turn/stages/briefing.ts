import { monthOf, monthsFromTo } from '../../../bridge/days.ts'
import type { DoubledCharge } from '../../../budget/figures/briefing-charges.ts'
import { nextAmount } from '../../../budget/figures/charge-prices.ts'
import { formatMonthLabel } from '../../../budget/money/day-labels.ts'
import { joinWithAnd } from '../../../budget/names/joined-names.ts'
import { nameInAnswer } from '../../../budget/names/name-in-answer.ts'
import { collectClaims } from '../../../budget/query/claims.ts'
import type { Worksheet } from '../../../budget/query/worksheet.ts'
import { asksForReason } from '../../reader/fact-patterns.ts'
import { type MonthSubject, readWay } from '../../reader/month-questions.ts'
import { readQuestionQuery } from '../../reader/read-question.ts'
import { periodOf } from '../../reader/time-spans.ts'
import { words } from '../../reader/wording.ts'
import { runWorksheet } from '../../worksheet/run-worksheet.ts'
import {
  doubledCharges,
  monthGoing,
  monthHeaded,
  monthSummary,
  standingOut,
  whereToSave,
} from '../../written/month-told.ts'
import {
  comingCharges,
  hasMoved,
  mostMoved,
  nextDates,
  type PriceDetail,
  priceChanges,
  priceDetail,
  pricesOf,
  soonest,
} from '../../written/repeating-charges.ts'
import { briefingClaims } from '../briefing-claims.ts'
import {
  type BriefingQuestion,
  chargesLeftOut,
  readBriefingQuestion,
  readSameOfOther,
} from '../briefing-question.ts'
import { daysAhead, monthAsked, soon, timeBack } from '../briefing-times.ts'
import type { Reply, Stage, Turn } from '../turn.ts'
import type { Answer } from '../turn-records.ts'
import { lastWholeMonth, sumOf } from './thing-sums.ts'

/** How a month goes, what is odd in it, what is coming, and what repeating charges cost now and cost before. */
export const briefing: Stage = {
  name: 'briefing',
  when: ({ plan }) => plan.months.length > 0,
  steps: [moreOfTold, aboutMonth],
}

function aboutMonth(turn: Turn): Answer | null {
  const asked = readBriefingQuestion(turn)
  return asked && tell[asked.subject](turn, asked)
}

type Teller = (turn: Turn, asked: BriefingQuestion) => Answer | null

const tell: Readonly<Record<MonthSubject, Teller>> = {
  doubled,
  prices,
  coming,
  headed,
  new: newMerchants,
  odd,
  cut,
  summary,
  going,
}

/** An answer whose figures are claimed as they are written. */
function answer(
  about: MonthSubject,
  write: () => { text: string; tables?: string; about?: readonly { merchant: string }[] },
  more: { query?: Worksheet; claims?: Answer['claims'] } = {},
): Answer {
  const { value, claims } = collectClaims(write)
  const names = [...new Set((value.about ?? []).map(({ merchant }) => merchant))]
  return {
    path: 'briefing',
    kind: about,
    text: value.text,
    tables: value.tables,
    claims: [...claims, ...(more.claims ?? [])],
    state: {
      ...(more.query ? { query: more.query } : { noReferent: true, facts: true }),
      told: { about, names },
    },
  }
}

function briefingAsked(turn: Turn, asked: BriefingQuestion, usual?: string) {
  const month = monthAsked(turn, asked, usual)
  return month === null || month > monthOf(turn.context.todayIso) ? null : turn.context.briefing(month)
}

function going(turn: Turn, asked: BriefingQuestion): Answer | null {
  const found = briefingAsked(turn, asked)
  if (!found) return wholePeriod(turn, asked)
  const facts = turn.context.budgetFactsFor(found.month)
  return answer('going', () => ({ text: monthGoing(found, facts) }), { query: spendingIn(found.month) })
}

function summary(turn: Turn, asked: BriefingQuestion): Answer | null {
  const found = briefingAsked(turn, asked)
  if (!found) return wholePeriod(turn, asked)
  const facts = turn.context.budgetFactsFor(found.month)
  return answer('summary', () => monthSummary(found, facts), { query: spendingIn(found.month) })
}

/** How several months went: what came in and went out, and for what. */
function wholePeriod({ context }: Turn, { times: [time, ...others] }: BriefingQuestion): Answer | null {
  if (!time || others.length > 0 || time.unit !== 'month' || time.from === time.to) return null
  const period = periodOf(time)
  const net = runWorksheet({ ...sumOf('spend', period), metric: 'net' }, context.runQuery)
  const spent = runWorksheet({ ...sumOf('spend', period), groupBy: 'category' }, context.runQuery)
  if (net.path !== 'query' || spent.path !== 'query') return null
  return {
    ...spent,
    text: `${spent.text} ${net.text}`,
    results: [...(spent.results ?? []), ...(net.results ?? [])],
    readAs: '',
  }
}

function spendingIn(month: string): Worksheet {
  return sumOf('spend', { kind: 'month', month })
}

function odd(turn: Turn, asked: BriefingQuestion): Answer | null {
  const found = briefingAsked(turn, asked)
  if (!found) return null
  const told = answer('odd', () => ({ text: standingOut(found), about: found.duplicates }), {
    claims: briefingClaims(found),
    query: spendingIn(found.month),
  })
  if (found.duplicates.length !== 1) return told
  // "When?" and "show me the transactions" are about the doubled charge.
  const rows = runWorksheet(rowsOf(found.duplicates[0]), turn.context.runQuery)
  return { ...told, state: { ...rows.state, told: told.state?.told }, results: rows.results }
}

function cut(turn: Turn, asked: BriefingQuestion): Answer | null {
  const { plan, context } = turn
  // A month that has only begun shows no habit.
  const usual = lastWholeMonth(turn)
  const found = briefingAsked(turn, asked, usual.kind === 'month' ? usual.month : undefined)
  if (!found) return null
  const query = readQuestionQuery('Which subscriptions am I paying for?', plan) ?? undefined
  const charges = context.pricedCharges()
  return answer('cut', () => ({ text: whereToSave(found, charges), about: charges }), { query })
}

function headed(turn: Turn, asked: BriefingQuestion): Answer | null {
  const month = monthOf(turn.context.todayIso)
  if (monthAsked(turn, asked, month) !== month) return null
  const [found, facts] = [turn.context.briefing(month), turn.context.budgetFactsFor(month)]
  return (
    found &&
    facts &&
    answer('headed', () => ({ text: monthHeaded(facts, found) }), { query: spendingIn(month) })
  )
}

function newMerchants(turn: Turn, asked: BriefingQuestion): Answer | null {
  const month = monthAsked(turn, asked)
  const readAs = month && `Any new merchants in ${formatMonthLabel(month)}?`
  const worksheet = readAs && readQuestionQuery(readAs, turn.plan)
  return worksheet ? { ...runWorksheet(worksheet, turn.context.runQuery), readAs } : null
}

/** So many days back "lately" reaches. */
const lately = 90

function doubled(turn: Turn, asked: BriefingQuestion): Answer | null {
  const { context, plan } = turn
  const time = timeBack(turn, asked, lately)
  if (!time) return null
  const { from, to, when } = time
  const months = monthsFromTo(monthOf(from), monthOf(to)).filter((month) => plan.months.includes(month))
  const names = asked.named?.shops ?? []
  const found = months
    .flatMap((month) => context.briefing(month)?.duplicates ?? [])
    .filter(({ merchant, dates: [, later] }) => {
      return from <= later && later <= to && (names.length === 0 || names.includes(merchant))
    })
  return answer('doubled', () => ({ text: doubledCharges(found, when, names), about: found }), {
    query: found.length === 1 ? rowsOf(found[0]) : undefined,
  })
}

function rowsOf({ merchant, amount, dates: [from, to] }: DoubledCharge): Worksheet {
  return {
    ...sumOf('spend', { kind: 'range', from, to }),
    scope: { kind: 'merchant', name: merchant, members: [merchant] },
    groupBy: 'transaction',
    ...{ minAmount: amount, maxAmount: amount, minInclusive: true, maxInclusive: true },
  }
}

/** So many charges are told one by one. */
const toldSingly = 3

function prices(turn: Turn, asked: BriefingQuestion): Answer | null {
  const { text, named } = asked
  const way = readWay(text)
  if (named && named.charges.length <= toldSingly) {
    return answer('prices', () => pricesOf(named.charges, way, asksForReason(text)))
  }
  const most = /\bmost\b/.test(text) ? mostMoved(turn.context.pricedCharges(), way) : null
  if (most) return answer('prices', () => pricesOf([most], way, false))
  const time = timeBack(turn, asked, 365)
  return (
    time && answer('prices', () => priceChanges(named?.charges ?? turn.context.pricedCharges(), way, time))
  )
}

/** "What's my next bill?" */
const oneNext = /\bnext (?:\w+ )?(?:bill|charge|payment|renewal|subscription)\b|\b(?:is|comes) next\b/

function coming(turn: Turn, asked: BriefingQuestion): Answer | null {
  const { named, times } = asked
  if (named && times.length === 0) return answer('coming', () => nextDates(named.charges, soon(turn)))
  const next =
    oneNext.test(asked.text) && times.length === 0 ? soonest(turn.context.pricedCharges(), soon(turn)) : null
  if (next) return answer('coming', () => nextDates([next], soon(turn)))
  const days = daysAhead(turn, asked)
  return days && answer('coming', () => comingCharges(named?.charges ?? turn.context.pricedCharges(), days))
}

const details: readonly [detail: PriceDetail, wording: RegExp][] = [
  ['before', words('before|previous(ly)?|used to|original(ly)?|old price|from what|earlier|until then')],
  ['size', words('by how much|how much (more|less|higher|lower)|difference')],
  ['since', words('when|since|what (day|date|month)|how long')],
]
const shortWords = new Set(
  `and so ok okay but since from when was were is are did do does has have had that it they them those these this the a by how much
  what which day date month long go went gone going up down happen happened change changed start started each before previously previous used to cost be
  original originally old price prices earlier more less higher lower difference exactly pay paid i we charged charge charges then until for`.split(
    /\s+/,
  ),
)

/** "Since when?", "how much were they before?", "and in April?", "and Spotify?" behind one of these answers. */
function moreOfTold(turn: Turn): Reply | null | Promise<Reply> {
  const { last, said, context, history } = turn
  if (!last?.told || last.pending) return null
  const text = said.toLowerCase()
  const { about, names } = last.told
  if (about === 'coming' && inAll.test(text)) {
    const at = history.findLastIndex(({ role }) => role === 'user')
    return turn.anew(history[at].text, history.slice(0, at))
  }
  if (about === 'coming') {
    const less = comingWithout(turn, names) ?? dearestOf(turn, names)
    if (less) return less
  }
  const isShort = (text.match(/[\p{L}\p{N}']+/gu) ?? []).every((word) => shortWords.has(word))
  const detail = isShort ? details.find(([, wording]) => wording.test(text))?.[0] : undefined
  if (!detail) return sameOfOther(turn, about)
  const known = context.pricedCharges()
  const charges = names.flatMap((name) => known.find(({ merchant }) => merchant === name) ?? [])
  if (about === 'prices' && charges.length > 0) {
    const moved = charges.filter(hasMoved)
    return answer('prices', () =>
      moved.length > 0 ? priceDetail(moved, detail) : pricesOf(charges, 'any', false),
    )
  }
  if (about === 'coming' && charges.length > 0 && detail === 'since') {
    return answer('coming', () => nextDates(charges, soon(turn)))
  }
  const isDoubled = about === 'doubled' || (about === 'odd' && names.length === 1)
  return isDoubled && last.query && detail === 'since'
    ? { ...runWorksheet(last.query, context.runQuery), readAs: '' }
    : null
}

/** The sum stands in the answer itself, which is told again. */
const inAll =
  /^\W*(?:(?:and|so|ok) )?(?:how much|what) (?:is|are|does|do) (?:that|it|those|they|this)(?: come to)?(?: in total| in all| altogether| together)?\W*$/

const dearest =
  /^\W*(?:(?:and|so|which|what|one|bill|charge|is|was|will be|of (?:them|those|these)|the|my)\s+)*(?:biggest|largest|highest|most expensive|dearest|priciest)(?:\s+(?:one|bill|charge|of (?:them|those|these)))*\W*$/i

/** "Which is the biggest?" */
function dearestOf(turn: Turn, names: readonly string[]): Answer | null {
  const charges = turn.context.pricedCharges().filter(({ merchant }) => names.includes(merchant))
  const [first, ...others] = charges.toSorted((one, other) => nextAmount(other) - nextAmount(one))
  return dearest.test(turn.said) && first && others.length > 0
    ? answer('coming', () => nextDates([first], soon(turn)))
    : null
}

/** "Without the hairdresser" behind what is coming: the days are those that were asked for. */
function comingWithout(turn: Turn, names: readonly string[]): Answer | null {
  const left = chargesLeftOut(turn)
  const told = turn.context.pricedCharges().filter(({ merchant }) => names.includes(merchant))
  const charges = told.filter((charge) => !left?.includes(charge))
  if (!left || charges.length === 0 || charges.length === told.length) return null
  const asked = turn.history
    .flatMap(({ role, text }) =>
      role === 'user' ? (readBriefingQuestion({ ...turn, said: text }) ?? []) : [],
    )
    .findLast(({ subject }) => subject === 'coming')
  const days = asked && daysAhead(turn, asked)
  if (!days) return null
  const lead = `Without ${joinWithAnd(left.map(({ merchant }) => nameInAnswer(merchant)))}: `
  return answer('coming', () => {
    const { text, ...rest } = comingCharges(charges, days)
    return { ...rest, text: lead + text }
  })
}

/** The same question about another month or another charge. */
function sameOfOther(turn: Turn, about: string): Answer | null {
  const asked = isSubject(about) ? readSameOfOther(turn, about) : null
  return asked && tell[asked.subject](turn, asked)
}

function isSubject(about: string): about is MonthSubject {
  return Object.hasOwn(tell, about)
}
