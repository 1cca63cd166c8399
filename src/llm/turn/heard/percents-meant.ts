import { addMonths, monthsBetween } from '../../../bridge/days.ts'
import { formatAmount, formatPercent, roundPercent } from '../../../budget/money/money-format.ts'
import { joinWithAnd } from '../../../budget/names/joined-names.ts'
import { nameInAnswer } from '../../../budget/names/name-in-answer.ts'
import { percentClaim } from '../../../budget/query/claims.ts'
import { periodRange } from '../../../budget/query/periods.ts'
import type { RunQuery } from '../../../budget/query/query-records.ts'
import { periodPreposition } from '../../../budget/query/sentence-words.ts'
import {
  hasGroups,
  isMoneyIn,
  isPlan,
  isTimeless,
  type Period,
  plainTotal,
  type Worksheet,
  withAllRows,
} from '../../../budget/query/worksheet.ts'
import { lastText } from '../../host/continuing.ts'
import { kindsInText } from '../../reader/account-kinds.ts'
import { asksForShare, percentIn } from '../../reader/share-questions.ts'
import { words } from '../../reader/wording.ts'
import { isSameFigure, onlyDifference, toldAnswers } from '../../worksheet/alike-answers.ts'
import type { Combining } from '../../worksheet/combine-wording.ts'
import { combineFigures } from '../../worksheet/combined-figures.ts'
import { timeIn } from '../../worksheet/named-time.ts'
import { runWorksheet } from '../../worksheet/run-worksheet.ts'
import { toldFigure } from '../../worksheet/told-figures.ts'
import { lastWholeMonth, partsIn, readThing, sumOf, toldSum } from '../steps/thing-sums.ts'
import type { Turn } from '../turn.ts'
import { newest } from './measures-meant.ts'
import { ofIncome } from './plain-questions.ts'
import { inPlainWords, percentage, startsWithPlace, withoutPlace } from './plain-words.ts'
import type { WorkedOut } from './sums-meant.ts'
import type { Meant } from './what-is-meant.ts'

type Pair = [figure: Worksheet, other: Worksheet]

/**
 * What one figure is of another in percent, or how much more: what was named or told, in one time or beside another, of what
 * came in, of a plan, or of something larger. Each of what is `listed` is told with its share.
 */
export function percentsMeant(turn: Turn, meant: Meant, listed: Worksheet | undefined): WorkedOut[] {
  const { typed, last, history, context } = turn
  const { reading, said } = meant
  const { runQuery } = context
  const isOfTimes = timesAsMuch.test(said)
  const isShareAsked = [reading.ask, ...reading.otherAsks].some(({ is }) => is === 'share')
  const isAsked = isOfTimes || isShareAsked || asksForShare(typed) || percentIn(typed) !== null
  // "And in April?" behind a percentage asks for another one.
  const isBehind = percentage.test(lastText(history, 'assistant') ?? '')
  if (!isAsked && !isBehind) return []
  const { named, told, before, period } = figuresMeant(turn, meant)
  const tell = (inPercent: Combining['inPercent'], pairs: Pair[]) =>
    pairs.flatMap((pair) => {
      if (isSameFigure(...pair)) return []
      const answer = combineFigures({ figures: pair, by: null }, { ask: 'difference', inPercent }, runQuery)
      // No figure by itself goes on from several things.
      const state = { ...(!pair[0].share && { query: pair[0] }), combined: pair }
      return answer ? [{ question: pair.map(inPlainWords).join(' of '), answer: { ...answer, state } }] : []
    })
  const again =
    isBehind && last?.combined?.length === 2 ? [pairAgain(last.combined, named[0], meant, turn)] : []
  const times = timesCompared(named[0] ?? told ?? sumOf('spend', period), meant, turn)
  const goingOn = tell(again.some(isOfOneThing) ? 'more' : 'part', again)
  if (!isAsked) return [...goingOn, ...tell('more', times)]
  const [one, other] = [...named, told, before].filter((figure) => figure !== undefined)
  const beside: Pair[] = other && named.length < 3 ? [[one, other]] : []
  // What a loan takes is no spending.
  const all = { ...sumOf('outflow', period), share: { parts: named.flatMap(partsIn) } }
  const isOfOther = named.length === 0 || (other && isMoneyIn(other))
  return [
    ...goingOn,
    ...tell(isOfTimes ? 'times' : 'more', [...times, ...(isOfTimes || more.test(said) ? beside : [])]),
    ...tell('part', [...wholesMeant(said, named.length > 1 ? all : one), ...(isOfOther ? beside : [])]),
    ...insideMeant(named, told, last?.query).map((query) => ({
      question: `part of ${inPlainWords(query)}`,
      answer: runWorksheet(query, runQuery),
    })),
    ...(listed ? sharesOfEach(listed, runQuery) : []),
  ].filter(({ answer }) => /\d\s?%|times/.test(answer.text))
}

const timesAsMuch = words('times (as|more|higher|that|of|the)')
const more = words('more|less|higher|lower|over|under|above|below|cheaper|expensive')

/** What the message names, each by itself, and the last two figures that were told. */
function figuresMeant(turn: Turn, { things, listed, time }: Meant) {
  const { last, history, plan, context } = turn
  const [newest, before] = toldAnswers(history, context.runQuery).flatMap(({ whole }) => whole ?? [])
  const timeBefore = last?.query && !isTimeless(last.query) ? last.query.period : lastWholeMonth(turn)
  const period = time ? timeIn(time, plan).period : timeBefore
  // What was told has kept its "on" or "at".
  const names = things.some((name) => startsWithPlace.test(name)) ? [] : listed.map(withoutPlace)
  const named = names.flatMap((name) => readThing(name, turn) ?? []).map((each) => ({ ...each, period }))
  return { named, told: toldSum(turn) ?? newest, before, period }
}

/** The same two figures for another thing or time: "and February?" behind January against the one before. */
function pairAgain(
  [first, second]: Worksheet[],
  thing: Worksheet | undefined,
  meant: Meant,
  { plan }: Turn,
): Pair {
  const { scope, among, category, account, share } = thing ?? first
  const about = { scope, among, category, account, share }
  const isShared = isOfOneThing([first, second]) || isPlan(second)
  const figures: Pair = [
    { ...first, ...about },
    { ...second, ...(isShared && about) },
  ]
  if (!meant.isTimed || !meant.time) return figures
  const { period } = timeIn(meant.time, plan)
  const months = [first, second, { period }].flatMap(({ period }) =>
    period.kind === 'month' ? period.month : [],
  )
  const month = months.length === 3 && addMonths(months[2], monthsBetween(months[0], months[1]))
  const other: Period = month ? { kind: 'month', month } : period
  return [
    { ...figures[0], period },
    { ...figures[1], period: other },
  ]
}

function isOfOneThing([first, second]: readonly Worksheet[]): boolean {
  return onlyDifference(first, second) === 'period'
}

/** One figure in the two times that are named. */
function timesCompared(figure: Worksheet, { time, times, other, isTimed }: Meant, { plan }: Turn): Pair[] {
  const [one, another] = (other ? [time, other] : times).map((each) => ({
    ...figure,
    period: timeIn(each, plan).period,
  }))
  return isTimed && another ? [[one, another]] : []
}

/** What came in, one paycheck, what was planned, or the accounts that the message speaks of. */
function wholesMeant(said: string, part: Worksheet | undefined): Pair[] {
  const everything = plainTotal('balance', { kind: 'all' }, { kind: 'all' })
  const [first, second] = kindsInText.flatMap(([wording, accountKind]) =>
    wording.test(said) ? [{ ...everything, accountKind }] : [],
  )
  const wholes: Worksheet[] = part
    ? [
        ...(ofPlan.test(said) ? [{ ...part, metric: 'planned', groupBy: 'category' } as const] : []),
        ...(ofIncome.test(said) ? [sumOf('income', part.period)] : []),
        // One paycheck, or all of a month
        ...(ofPay.test(said)
          ? [newest, { period: part.period }].map(
              (which) => ({ ...everything, ...which, metric: 'credit', rows: 'pay' }) as const,
            )
          : []),
      ]
    : []
  return [...wholes.map((whole): Pair => [part!, whole]), ...(second ? [[second, first] satisfies Pair] : [])]
}

const ofPay = words('salary|pay|pay ?checks?|wages?')
const ofPlan = words('budgets?|plan(ned)?|targets?|limits?')

/** "Shell of my gas", "how much of that was rent and Netflix?": what lies in the other, or in the list that it leads. */
function insideMeant(named: readonly Worksheet[], told?: Worksheet, list?: Worksheet): Worksheet[] {
  const [one, other] = named
  const toldParts = told ? [told] : []
  const pairs: [whole: Worksheet | undefined | false, parts: readonly Worksheet[]][] = [
    [named.length === 2 && one, [other]],
    [named.length === 2 && other, [one]],
    [told && one && { ...told, period: one.period }, named],
    [named.length === 1 && one, toldParts],
    [!one && list && hasGroups(list) && { ...withAllRows(list), groupBy: 'none' }, toldParts],
  ]
  return pairs.flatMap(([whole, parts]) =>
    whole && parts.length > 0 ? [{ ...whole, share: { parts: parts.flatMap(partsIn) } }] : [],
  )
}

/** "Top three categories with their share", "the split between the two". */
function sharesOfEach(listed: Worksheet, runQuery: RunQuery): WorkedOut[] {
  const [{ result, answer, total } = {}] = toldFigure(listed, runQuery)
  const rows = result?.rows.slice(0, listed.limit) ?? []
  // What is left of a plan, or below nothing, has no shares.
  if (!answer || !total || rows.length < 2 || isPlan(listed) || rows.some(({ amount }) => amount < 0))
    return []
  const percents = rows.map(({ amount }) => roundPercent((amount / total) * 100))
  const each = rows.map(({ label, amount }, at) => {
    return `${nameInAnswer(label)} ${formatAmount(amount)} (${formatPercent(percents[at])})`
  })
  const when = `${periodPreposition(listed.period)} ${periodRange(listed.period).label}`
  const claims = percents.map((percent) => percentClaim(percent, { label: 'share' }))
  const text = `Of ${formatAmount(total)} ${when}: ${joinWithAnd(each)}.`
  return [{ question: `shares, ${inPlainWords(listed)}`, answer: { ...answer, text, tables: '', claims } }]
}
