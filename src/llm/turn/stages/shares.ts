import { formatAmount, formatPercent, roundMoney, roundPercent } from '../../../budget/money/money-format.ts'
import { namesInterest } from '../../../budget/names/interest-words.ts'
import { joinWithAnd } from '../../../budget/names/joined-names.ts'
import { nameInAnswer } from '../../../budget/names/name-in-answer.ts'
import { categoryKind, taxonomyParentOf } from '../../../budget/names/taxonomy.ts'
import { claimMetric, claimMonths, moneyClaim, percentClaim } from '../../../budget/query/claims.ts'
import { monthsOfPeriod } from '../../../budget/query/periods.ts'
import type { QueryResult } from '../../../budget/query/query-records.ts'
import { periodPreposition } from '../../../budget/query/sentence-words.ts'
import type { Period, Worksheet } from '../../../budget/query/worksheet.ts'
import { withoutAllTime } from '../../reader/all-time.ts'
import { normalizeDateWords } from '../../reader/date-words.ts'
import { readPeriod } from '../../reader/period.ts'
import { tidy } from '../../reader/question-text.ts'
import { readQuestionQuery } from '../../reader/read-question.ts'
import {
  percentIn,
  readPercentOfFigure,
  readShareOfThing,
  readShareQuestion,
} from '../../reader/share-questions.ts'
import { readSupposedChange, withoutRate } from '../../reader/supposed-changes.ts'
import { withoutTimes } from '../../reader/time-names.ts'
import { whole, words } from '../../reader/wording.ts'
import { applyExclusions } from '../../worksheet/left-out.ts'
import { splitExclusionClause } from '../../worksheet/left-out-clause.ts'
import { nearNames } from '../../worksheet/near-names.ts'
import { noFigure, runWorksheet } from '../../worksheet/run-worksheet.ts'
import { isTime, type ThingWithPeriod, thingsWithPeriods, timeAtEnd } from '../../worksheet/thing-lists.ts'
import { notInLedger } from '../../worksheet/unknown-names.ts'
import { optionLine } from '../asking-back.ts'
import type { Stage, Turn } from '../turn.ts'
import type { Answer } from '../turn-records.ts'
import {
  isPlainSum,
  lastWholeMonth,
  nameOf,
  readThing,
  sumOf,
  usualPeriod,
  yearBefore,
} from './thing-sums.ts'

/** Works on from a figure of the ledger: what share it is, what a change of it would come to, a percentage of it. */
export const shares: Stage = {
  name: 'shares',
  steps: [sameOfAnother, supposedChange, shareOfAll, shareOfThing, percentOfFigure],
}

/** A question without its time, which the period tells; null where none is named. */
type Asked = { turn: Turn; text: string; period: Period | null }

function supposedChange(turn: Turn): Answer | null {
  const asked = partTime(turn, withoutRate(turn.question))
  return asked && tellChange(asked, turn.question)
}

function shareOfAll(turn: Turn): Answer | null {
  const asked = partTime(turn, turn.question)
  return asked && tellShare(asked)
}

/** "How much of my food was restaurants?" counts the rows of one within the other. */
function shareOfThing(turn: Turn): Answer | null {
  const asked = partTime(turn, turn.question)
  const named = asked && readShareOfThing(asked.text)
  if (!named) return null
  const told = turn.last?.query
  const whole = named.whole === '' ? told : readThing(named.whole, turn)
  const part = readThing(named.part, turn)
  if (!whole || !part || !isPlainSum(whole) || part.among) return null
  const { scope, category, account } = part
  const period = asked.period ?? (named.whole === '' ? whole.period : usualPeriod(turn))
  const parts = [
    { ...(scope.kind !== 'all' && { scope }), ...(category && { category }), ...(account && { account }) },
  ]
  return { ...runWorksheet({ ...whole, period, share: { parts } }, turn.context.runQuery), readAs: plain }
}

function percentOfFigure(turn: Turn): Answer | null {
  const asked = partTime(turn, turn.question)
  return asked && tellPercent(asked)
}

/** Null for a list of months, which are no one time. */
function partTime(turn: Turn, question: string): Asked | null {
  const { plan } = turn
  const lookup = normalizeDateWords(question.toLowerCase())
  const { period, explicit, months } = readPeriod(lookup, plan)
  if (months) return null
  if (!explicit) return { turn, text: question, period: null }
  const rest = withoutAllTime(withoutTimes(lookup, plan)).replace(/\bso far\b|(?<=\s)['’]s\b/g, ' ')
  return { turn, text: tidy(rest), period }
}

// What share it is

function tellShare({ turn, text, period }: Asked): Answer | null {
  const { plan, context, last } = turn
  const { body, things } = partLeftOut(text, turn)
  const asked = readShareQuestion(body)
  if (!asked) return null
  const { of, pointsBack, isSource, bound } = asked
  const told = last?.query
  if (pointsBack && !(told && isPlainSum(told))) return null
  const time = period ?? usualPeriod(turn)
  const all = sumOf('spend', time)
  const part = pointsBack
    ? { ...told!, period: period ?? told!.period }
    : asked.part
      ? readThing(asked.part, turn)
      : all
  if (!part && asked.part.split(' ').length > 3) return null
  if (!part) return askForThing(asked.part, 'so it cannot work out its share', turn)
  const cameIn = isSource || isOfIncome(part)
  const measured: Worksheet = cameIn ? { ...part, metric: 'income' } : part
  const dated = pointsBack ? measured : usualTimeOf({ ...measured, period: time }, period !== null, turn)

  if (cameIn && of === 'spending') return null
  const wholeMetric = of === 'income' ? 'income' : part.metric === 'outflow' ? 'outflow' : 'spend'
  const less = applyExclusions(dated, things, plan)
  if ('clarify' in less) return { path: 'clarify', text: less.clarify, state: noFigure }
  const { exclude } = less.worksheet
  const base = sumOf(wholeMetric, dated.period)
  const [partRun, wholeRun] = [
    context.runQuery(less.worksheet),
    context.runQuery(of === 'income' || !exclude ? base : { ...base, exclude }),
  ]
  const state = { query: less.worksheet, ...again(text, asked.part) }
  if (partRun.error !== undefined) return { path: 'decline', text: partRun.error, state: noFigure }
  if (wholeRun.error !== undefined) return { path: 'decline', text: wholeRun.error, state: noFigure }
  const results = [partRun.result, wholeRun.result]
  const [partTotal, total] = results.map((result) => result.total)
  const leftOut = exclude
    ? `, leaving out ${joinWithAnd(exclude.map(({ label }) => nameInAnswer(label)))}`
    : ''
  const when = `${periodPreposition(dated.period)} ${wholeRun.result.periodLabel}${leftOut}`
  if (total <= 0) {
    const nothing = of === 'income' ? 'Nothing came in' : 'Nothing was spent'
    return {
      path: 'query',
      text: `${nothing} ${when}, so there is no share to work out.`,
      state,
      results,
      readAs: plain,
    }
  }
  // What came back elsewhere makes all spending less than this part of it.
  if (of === 'spending' && partTotal > total) return null
  const percent = roundPercent((partTotal / total) * 100)
  const wholeWords = { income: 'that came in', outflow: 'that went out', spend: 'you spent' }[wholeMetric]
  const verdict = bound ? (percent > bound.percent === bound.isOver ? 'Yes. ' : 'No. ') : ''
  const [partText, wholeText] = [formatAmount(partTotal), `the ${formatAmount(total)} ${wholeWords} ${when}`]
  const sentence = cameIn
    ? `Of ${wholeText}, ${partText} was ${nameOf(part)}: ${formatPercent(percent)}.`
    : `${part === all ? 'You spent' : `${nameOf(part)} took`} ${partText} of ${wholeText}: ${formatPercent(percent)}.`
  const months = claimMonths(dated)
  return {
    path: 'query',
    text: verdict + sentence,
    state,
    results,
    claims: [
      moneyClaim(partTotal, wholeMetric, { months, label: 'share.part' }),
      moneyClaim(partTotal, cameIn && namesInterest(nameOf(part)) ? 'interestIncome' : claimMetric(dated), {
        months,
        label: 'share.part',
      }),
      moneyClaim(total, wholeMetric, { months, label: 'share.whole' }),
      ...(part === all ? [moneyClaim(total, 'spend', { months, label: 'share.whole' })] : []),
      percentClaim(percent, { label: 'share' }),
    ],
    readAs: plain,
  }
}

/** "My spending excluding rent goes to groceries": the question goes on behind what is left out. */
function partLeftOut(text: string, { plan }: Turn): { body: string; things: ThingWithPeriod[] } {
  const { body, clause } = splitExclusionClause(text)
  if (clause === null) return { body: text, things: [] }
  const [, thing = clause, rest = ''] =
    /^(.*?)\s+((?:goes|go|went|gone|is|was|are|were|do|did)\b.*)$/i.exec(clause) ?? []
  return { body: `${body} ${rest}`, things: thingsWithPeriods(thing, plan) }
}

/** What is held against a worksheet whose question was read in parts: all of them were. */
const plain = 'How much did I spend?'

function isOfIncome({ scope, metric }: Worksheet): boolean {
  if (metric === 'income') return true
  if (scope.kind !== 'category') return false
  return categoryKind({ name: scope.name, parentName: taxonomyParentOf(scope.name) }) === 'income'
}

// What a change would come to

function tellChange({ turn, text, period }: Asked, question: string): Answer | null {
  const change = readSupposedChange(text)
  if (!change) return null
  const { thing, isUp, percent, amount } = change
  const aYear = readSupposedChange(question)?.aYear ?? false
  const time = period ?? lastWholeMonth(turn)
  const read =
    thing === ''
      ? allOf(text, time)
      : incomeWords.test(thing)
        ? sumOf('income', time)
        : readThing(thing, turn)
  if (!read) return askForThing(thing, 'so there is no figure to work that out from', turn)
  let worksheet: Worksheet = { ...read, period: time }
  let run = turn.context.runQuery(worksheet)
  if (!period && run.error === undefined) {
    const wholeYear = { ...read, period: yearBefore(time, turn) }
    const other = turn.context.runQuery(wholeYear)
    if (
      other.error === undefined &&
      isPaidNowAndThen(run.result.total, other.result.total, aYear && isWholeYear(wholeYear.period))
    ) {
      ;[worksheet, run] = [wholeYear, other]
    }
  }
  if (run.error !== undefined) return { path: 'decline', text: run.error, state: noFigure }
  const { result } = run
  const name = nameOf(worksheet)
  const state = { query: worksheet, ...again(question, thing) }
  const when = `${periodPreposition(worksheet.period)} ${result.periodLabel}`
  const { total } = result
  if (total <= 0) {
    const nothing = `${name} was ${formatAmount(total)} ${when}, so there is nothing to scale. Ask with a month that has ${name} in it.`
    return { path: 'query', text: nothing, state, results: [result], readAs: plain }
  }
  const delta = roundMoney(amount ?? (total * percent!) / 100)
  if (!isUp && delta > total) return null
  const changed = roundMoney(total + (isUp ? delta : -delta))
  const direction = isUp ? 'more' : 'less'
  const isMonth = worksheet.period.kind === 'month'
  const size = percent === undefined ? formatAmount(delta) : formatPercent(percent)
  const first =
    percent === 100 && !isUp
      ? `Without it, that is ${formatAmount(delta)} less`
      : `${size} ${direction} is ${formatAmount(changed)}, ${formatAmount(delta)} ${direction}`
  const yearly = aYear && isMonth ? ` Over a year that comes to ${formatAmount(roundMoney(delta * 12))}.` : ''
  const rate = isMonth ? ' a month at that level' : ''
  const metric = claimMetric(worksheet)
  const claim = (value: number, label: string) =>
    moneyClaim(value, metric, { months: claimMonths(worksheet), label })
  return {
    path: 'query',
    text: `${name} was ${formatAmount(total)} ${when}. ${first}${rate}.${yearly} Arithmetic on your figure, not a recommendation.`,
    state,
    results: [result],
    claims: [
      claim(total, 'whatif.figure'),
      claim(changed, 'whatif.changed'),
      claim(delta, 'whatif.diff'),
      claim(roundMoney(delta * 12), 'whatif.year'),
      ...(percent === undefined ? [] : [percentClaim(percent, { label: 'whatif' })]),
    ],
    readAs: plain,
  }
}

const incomeWords = whole('(gross|net|take-?home)? (income|pay|salary|wages?|paychecks?|earnings)')
const aboutIncome = words('raise|income|salary|pay rise|pay cut|earn\\w*')

function allOf(text: string, period: Period): Worksheet {
  return sumOf(aboutIncome.test(text) ? 'income' : 'spend', period)
}

/** The whole year before, for what had nothing in the month that nobody named. */
function usualTimeOf(worksheet: Worksheet, isNamed: boolean, turn: Turn): Worksheet {
  if (isNamed || worksheet.period.kind !== 'month') return worksheet
  const run = turn.context.runQuery(worksheet)
  return run.error === undefined && run.result.total === 0
    ? { ...worksheet, period: yearBefore(worksheet.period, turn) }
    : worksheet
}

/** Insurance is due once or twice a year: a month without it is no measure, nor is one for a year. */
function isPaidNowAndThen(month: number, year: number, aYear: boolean): boolean {
  return month === 0 || (aYear && Math.abs(year - month * 12) > year / 4)
}

function isWholeYear(period: Period): boolean {
  return monthsOfPeriod(period).length === 12
}

// A percentage of a figure

function tellPercent({ turn, text, period }: Asked): Answer | null {
  const asked = readPercentOfFigure(text)
  if (!asked) return null
  const { percent, typed, figure } = asked
  const name = figure.replace(/^(?:my|our|the)\s+/i, '')
  const worksheet = readFigure(name, period, turn)
  const answer = worksheet && runWorksheet(worksheet, turn.context.runQuery)
  const [result] = answer?.results ?? []
  if (!answer || !result || result.empty) return askForFigure(name, typed, turn)
  const total = Math.abs(result.total)
  const value = roundMoney((total * percent) / 100)
  const size = formatPercent(percent)
  const metric = claimMetric(result.query)
  return {
    ...answer,
    text: `${answer.text} ${size} of ${formatAmount(total)} is ${formatAmount(value)}.`,
    state: { ...answer.state, ...again(text, name) },
    claims: [
      moneyClaim(total, metric, { months: claimMonths(result.query), label: 'pctOf.figure' }),
      moneyClaim(value, metric, { months: claimMonths(result.query), label: 'pctOf.result' }),
      percentClaim(percent, { label: 'pctOf' }),
    ],
    readAs: plainFigure(result, name),
  }
}

function plainFigure({ query }: QueryResult, name: string): string {
  return query.metric === 'balance'
    ? `What is my ${name} balance?`
    : query.metric === 'income'
      ? 'What is my income?'
      : plain
}

function readFigure(name: string, period: Period | null, turn: Turn): Worksheet | null {
  const time = period ?? usualPeriod(turn)
  if (incomeWords.test(name)) return sumOf('income', time)
  if (spendingWords.test(name)) return sumOf('spend', time)
  const balance = period
    ? null
    : readQuestionQuery(`What is my ${name.replace(/\s+balance$/i, '')} balance?`, turn.plan)
  const isAccount = balance?.metric === 'balance' && (balance.scope.kind === 'account' || balance.accountKind)
  if (balance && isAccount) return balance
  const thing = readThing(name, turn)
  if (thing) return { ...thing, period: time }
  const worth = period ? null : readQuestionQuery(`What is my ${name}?`, turn.plan)
  return worth?.metric === 'balance' ? worth : null
}

const spendingWords = whole('(total|overall|whole)? (spending|expenses|outgoings|costs)')

function askForFigure(name: string, size: string, { last }: Turn): Answer {
  const text = `I could not find "${nameInAnswer(name)}" as one figure in your ledger, so there is nothing to take ${size} of. Ask about a balance, or spending in a month, by name.`
  return { path: 'clarify', text, state: last }
}

function askForThing(thing: string, consequence: string, { plan }: Turn): Answer {
  const near = nearNames(thing, plan)
  const nearest =
    near.length > 0
      ? ` The nearest is ${optionLine(near.map((label) => ({ label })))}; ask about it by name.`
      : ''
  return {
    path: 'clarify',
    text: `${notInLedger(thing).slice(0, -1)}, ${consequence}.${nearest}`,
    state: noFigure,
  }
}

// The same of another thing, another time, another percentage

function again(question: string, thing: string) {
  return { reckoned: { question, thing } }
}

const opening =
  /^\s*(?:(?:and|but|ok|okay|so|then|now|what about|how about|(?:the )?same(?: thing)?|what if it(?:['’]s| is| was)?|or|for|by|on)\b[\s,]*)+/i

const sameFigure = /^(?:how (?:much|many)(?: percent)?|what)(?: (?:was|is|were|are))?(?: (?:it|that))?\b\s*/i

/** "And groceries?", "and in May?", "and by 30%?" behind such an answer. */
function sameOfAnother(turn: Turn): Answer | null {
  const { last, question, plan } = turn
  const before = last?.reckoned
  if (!before || !last.query) return null
  const text = question.replace(/[\s?.!]+$/, '')
  if (readShareQuestion(text) || readSupposedChange(text) || readPercentOfFigure(text)) return null
  const rest = text
    .replace(opening, '')
    .replace(sameFigure, '')
    .replace(/\s+(?:then|too|instead)$/i, '')
  if (rest === '' || rest.split(/\s+/).length > 5) return null
  const { period } = last.query
  const told = percentIn(before.question)
  const percent = percentIn(rest)
  if (percent && told && percent.start === 0 && percent.end === rest.length) {
    const { start, end } = told
    return tellAgain(turn, before.question.slice(0, start) + rest + before.question.slice(end), period)
  }
  if (isTime(rest, plan)) {
    return tellAgain(turn, before.question, readPeriod(normalizeDateWords(rest.toLowerCase()), plan).period)
  }
  if (before.thing === '' || (rest === text && turn.strict())) return null
  const { thing, time } = timeAtEnd(rest, plan)
  if (!readThing(thing, turn)) return null
  const other = before.question.replace(before.thing, () => thing)
  return tellAgain(
    turn,
    other,
    time ? readPeriod(normalizeDateWords(time.toLowerCase()), plan).period : period,
  )
}

function tellAgain(turn: Turn, text: string, period: Period): Answer | null {
  const asked = { turn, text, period }
  return tellChange(asked, text) ?? tellShare(asked) ?? tellPercent(asked)
}
