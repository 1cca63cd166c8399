/*
 * Works out what share one sum has of a larger one and words it as an answer, with the claims that
 * back its figures. The question is split into what is left out, the part and the whole; the part
 * becomes a worksheet, the whole is built for the same time, and both are run and divided. A
 * second way in counts one thing within another, and hands over to the first where the whole is
 * all spending. Null means that the question is not answered here, while a clarify or decline
 * answer ends it with a reason.
 */
import { monthOf } from '../../../bridge/days.ts'
import { formatAmount, formatPercent, roundPercent } from '../../../budget/money/money-format.ts'
import { namesInterest } from '../../../budget/names/interest-words.ts'
import { joinWithAnd } from '../../../budget/names/joined-names.ts'
import { nameInAnswer } from '../../../budget/names/name-in-answer.ts'
import { claimMetric, claimMonths, moneyClaim, percentClaim } from '../../../budget/query/claims.ts'
import type { ClaimMetric, RunQuery } from '../../../budget/query/query-records.ts'
import { capitalizeFirst, periodPreposition } from '../../../budget/query/sentence-words.ts'
import { isKeyword, type Period, type Worksheet } from '../../../budget/query/worksheet.ts'
import { pointingOrThere } from '../../reader/pointing-words.ts'
import { readQuestionQuery } from '../../reader/read-question.ts'
import { isAboutEverything } from '../../reader/scope.ts'
import { readShareOfThing, readShareQuestion } from '../../reader/share-questions.ts'
import { applyExclusions } from '../../worksheet/left-out.ts'
import { splitExclusionClause } from '../../worksheet/left-out-clause.ts'
import { noFigure, runWorksheet } from '../../worksheet/run-worksheet.ts'
import { splitThings, type ThingWithPeriod, thingsWithPeriods } from '../../worksheet/thing-lists.ts'
import { rowAlone } from '../../worksheet/told-part.ts'
import type { Turn } from '../turn.ts'
import type { Answer } from '../turn-records.ts'
import {
  type Asked,
  askForThing,
  inUsualTime,
  isPlainSum,
  nameOf,
  partsIn,
  readThing,
  sumOf,
  toldSum,
  usualPeriod,
} from './thing-sums.ts'

/** "What percent of my income goes to rent?" */
export function tellShare(asked: Asked): Answer | null {
  const { turn, text, period } = asked
  const { runQuery } = turn.context
  // The exclusion has to come off first, because the share question is read from what remains and
  // the left out things are applied only once the part has its time.
  const { body, things } = partLeftOut(text, turn)
  const question = readShareQuestion(body)
  if (!question) return null
  const { of, pointsBack, bound } = question
  const sum = partAsked(question, asked)
  if (!sum) {
    // No sum was found for the part. Repeating charges get their own explanation, and keeping
    // `turn.last` as the state lets a next "that" still point at them.
    if (question.pointsBack && turn.last?.query?.metric === 'recurring')
      return { path: 'clarify', text: ofCharges + askForShare, state: turn.last }
    const charges = readQuestionQuery(question.part, turn.plan)
    if (charges?.metric === 'recurring')
      return { ...runWorksheet(charges, runQuery), lead: ofCharges, readAs: '' }
    // Up to three words that are no list are taken for a name the ledger lacks, which is worth
    // asking about. Anything longer gives null.
    const isName =
      !pointsBack && question.part.split(' ').length <= 3 && splitThings(question.part, turn.plan).length < 2
    return isName ? askForThing(question.part, 'so it cannot work out its share', turn) : null
  }
  const cameIn = question.isSource || comesIn(sum, runQuery)
  // What only brings money in has no share in spending.
  if (cameIn && of === 'spending') return null
  // `sum` keeps its own metric, since the metric of the whole is chosen from it further down; only
  // the copy that is run counts income.
  const measured: Worksheet = cameIn ? { ...sum, metric: 'income' } : sum
  // The time may be widened only where nobody chose it: a named period and the period of a told
  // sum both stay.
  const dated = period || pointsBack ? measured : inUsualTime(measured, turn)
  const less = applyExclusions(dated, things, turn.plan)
  if ('clarify' in less) return { path: 'clarify', text: less.clarify, state: noFigure }
  const part = less.worksheet
  const { exclude } = part
  // Part and whole have to be measured alike: a part counted as outflow is held against all
  // outflow, any other against spending, unless the share is of income.
  const metric = of === 'income' ? 'income' : sum.metric === 'outflow' ? 'outflow' : 'spend'
  const all = sumOf(metric, pointsBack && !period ? monthOfDay(dated.period) : dated.period)
  // What is left out shrinks the whole only for a share of spending. With 300 for groceries, 2,000
  // spent and 1,200 of it rent, leaving out rent makes it 300 of 800, or 37.5%. Income stays
  // whole, as rent takes nothing from what came in.
  const [partRun, allRun] = [
    runQuery(part),
    runQuery(of === 'spending' && exclude ? { ...all, exclude } : all),
  ]
  if (partRun.error !== undefined) return { path: 'decline', text: partRun.error, state: noFigure }
  if (allRun.error !== undefined) return { path: 'decline', text: allRun.error, state: noFigure }
  const results = [partRun.result, allRun.result]
  const [partTotal, total] = results.map((result) => result.total)
  const leftOut = exclude
    ? `, leaving out ${joinWithAnd(exclude.map(({ label }) => nameInAnswer(label)))}`
    : ''
  const when = `${periodPreposition(all.period)} ${allRun.result.periodLabel}${leftOut}`
  // Behind "that" the question holds no name, so the name comes from the told sum, and it replaces
  // the pointing word in the stored question.
  const thing = pointsBack ? nameOf(sum) : question.part
  const told: Omit<Answer, 'text'> = {
    path: 'query',
    // "And Target?" takes the place of what "that" stood for.
    state: {
      query: part,
      reckoned: { question: pointsBack ? text.replace(pointingOrThere, thing) : text, thing },
    },
    results,
    readAs: '',
  }
  // This has to come before the division, and it also covers refunds that outweigh the spending.
  if (total <= 0) {
    const nothing = of === 'income' ? 'Nothing came in' : 'Nothing was spent'
    return { ...told, text: `${nothing} ${when}, so there is no share to work out.` }
  }
  // What came back elsewhere makes all spending less than this part of it.
  if (of === 'spending' && partTotal > total) return null
  const percent = roundPercent((partTotal / total) * 100)
  // The comparison uses the rounded percent, so the verdict agrees with the figure shown. With 35%
  // against a bound of 30, "over" gets Yes and "under" gets No; a share equal to the bound counts
  // as not over.
  const verdict = bound ? (percent > bound.percent === bound.isOver ? 'Yes. ' : 'No. ') : ''
  const whole = `the ${formatAmount(total)} ${wholeWords[metric]} ${when}`
  // An empty part stands for all that was spent, which has no name to put before "took".
  const isAll = !pointsBack && question.part === ''
  // "Fees" are looked for as "fee".
  const name = isKeyword(sum.scope) ? capitalizeFirst(question.part) : nameOf(sum)
  const sentence = cameIn
    ? `Of ${whole}, ${formatAmount(partTotal)} was ${nameOf(sum)}: ${formatPercent(percent)}.`
    : `${isAll ? 'You spent' : `${name} took`} ${formatAmount(partTotal)} of ${whole}: ${formatPercent(percent)}.`
  const months = claimMonths(dated)
  // The part is claimed twice, under the metric of the whole and under its own, so that either way
  // of describing the amount is backed.
  const measures: ClaimMetric[] = [
    metric,
    cameIn && namesInterest(nameOf(sum)) ? 'interestIncome' : claimMetric(dated),
  ]
  return {
    ...told,
    text: verdict + sentence,
    claims: [
      ...measures.map((each) => moneyClaim(partTotal, each, { months, label: 'share.part' })),
      moneyClaim(total, metric, { months, label: 'share.whole' }),
      ...(isAll ? [moneyClaim(total, 'spend', { months, label: 'share.whole' })] : []),
      percentClaim(percent, { label: 'share' }),
    ],
  }
}

/** A purchase is held against what came in or was spent in its month: on its day that may be nothing. */
function monthOfDay(period: Period): Period {
  // A range from 14 May to 14 May becomes May; longer ranges and other kinds of period pass
  // unchanged.
  const isDay = period.kind === 'range' && period.from === period.to
  return isDay ? { kind: 'month', month: monthOf(period.from) } : period
}

/**
 * The trailing space matters, because `askForShare` is joined straight on.
 */
const ofCharges = 'What repeats is told by the month, and is no sum that was paid in one. '
const askForShare =
  'Ask for the share of a category or a merchant, for example "what share of my income went to rent last month".'

/**
 * Keyed by the metric of the whole, and worded to follow "the" and an amount.
 */
const wholeWords = { income: 'that came in', outflow: 'that went out', spend: 'you spent' }

/** "My spending excluding rent goes to groceries": the question goes on behind what is left out. */
function partLeftOut(text: string, { plan }: Turn): { body: string; things: ThingWithPeriod[] } {
  const { body, clause } = splitExclusionClause(text)
  if (clause === null) return { body: text, things: [] }
  // The clause is cut at its first verb: "rent goes to groceries" gives "rent" and "goes to
  // groceries", and the latter is put back behind the body. Without such a verb the whole clause
  // is left out and nothing is put back.
  const [, thing = clause, rest = ''] =
    /^(.*?)\s+((?:goes|go|went|gone|is|was|are|were|do|did)\b.*)$/i.exec(clause) ?? []
  return { body: `${body} ${rest}`, things: thingsWithPeriods(thing, plan) }
}

/** The sum whose share is asked for: what was told, a thing, or all that was spent. */
function partAsked(
  { part, pointsBack }: { part: string; pointsBack: boolean },
  { turn, period }: Asked,
): Worksheet | null {
  if (pointsBack) {
    const query = turn.last?.query
    const row = query ? rowAlone(query, turn.context.runQuery) : null
    // Nothing is left out of a single purchase.
    const told = toldSum(turn) ?? (row && { ...row, exclude: undefined })
    // `toldSum` also lets income through, which `isPlainSum` turns away here, so only spending or
    // outflow can be the part pointed at.
    return told && isPlainSum(told) ? { ...told, period: period ?? told.period } : null
  }
  const time = period ?? usualPeriod(turn)
  const thing = part === '' ? sumOf('spend', time) : readThing(part, turn)
  // `readThing` gives a sum without a time of its own, so the period must be set here.
  return thing && { ...thing, period: time }
}

/** An employer and a salary cost nothing, so that their share of the income is what they brought. */
function comesIn(sum: Worksheet, runQuery: RunQuery): boolean {
  // All time is asked, so that one month without purchases does not make a shop look like an
  // employer. A run that fails counts as 0, and without income above 0 the answer is no.
  const totalOf = (metric: 'spend' | 'income') => {
    const run = runQuery({ ...sum, metric, period: { kind: 'all' } })
    return run.error === undefined ? run.result.total : 0
  }
  return totalOf('spend') === 0 && totalOf('income') > 0
}

/** "How much of my food was restaurants?" counts the rows of one within the other. */
export function tellPart({ turn, text, period }: Asked): Answer | null {
  const named = readShareOfThing(text)
  if (!named) return null
  // An empty whole stands for the sum just told, which also lends its period when none is named.
  const isOfTold = named.whole === ''
  const whole = isOfTold ? turn.last?.query : readThing(named.whole, turn)
  const part = readThing(named.part, turn)
  if (!whole || !part || !isPlainSum(whole)) return null
  const time = period ?? (isOfTold ? whole.period : usualPeriod(turn))
  // "How much of that was fees?" Their rows lie in no one place.
  if (isKeyword(part.scope) && whole.metric === 'spend' && isAboutEverything(whole) && !whole.exclude) {
    // The time is passed on as if it had been named, so `tellShare` will not widen it.
    return tellShare({ turn, text: `how much of my spending was ${named.part}`, period: time })
  }
  // The whole stays the query and the part goes in as its share; a thing that covers several names
  // becomes one part for each.
  return {
    ...runWorksheet({ ...whole, period: time, share: { parts: partsIn(part) } }, turn.context.runQuery),
    readAs: '',
  }
}
