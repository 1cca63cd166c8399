import { isDeepStrictEqual } from 'node:util'
import { addMonths, monthOf } from '../../../bridge/days.ts'
import { movedBy, periodRange, previousPeriod } from '../../../budget/query/periods.ts'
import { isOneRow, type Period, plainTotal, type Worksheet } from '../../../budget/query/worksheet.ts'
import type { PlanContext } from '../../../payloads/plan-context.ts'
import { readCompareMode, readComparisonPeriods } from '../../reader/comparison.ts'
import { isSameFigure, toldAnswers } from '../../worksheet/alike-answers.ts'
import { sameOf } from '../../worksheet/beside-named.ts'
import { type CombinedTurns, combineTurns } from '../../worksheet/combine-turns.ts'
import { comparativeWords, oftenWords } from '../../worksheet/combine-wording.ts'
import { combineFigures } from '../../worksheet/combined-figures.ts'
import { timeIn } from '../../worksheet/named-time.ts'
import { toldFigure } from '../../worksheet/told-figures.ts'
import { worksheetOfAll } from '../../worksheet/worksheet-of-all.ts'
import type { Turn } from '../turn.ts'
import { timeWords, withoutPlace } from './plain-words.ts'
import type { WorkedOut } from './sums-meant.ts'
import { type Thing, thingCalled, thingsNamed } from './things-meant.ts'
import type { Meant } from './what-is-meant.ts'

/**
 * What was told beside what the message sets against it, both in one measure: "is that more than Lawson?", "has it gone up
 * since last year?", and "is it getting less?", which names neither a thing nor a time.
 */
export function setAgainst({ typed, history, last, plan, context }: Turn, meant: Meant): WorkedOut[] {
  if (!compares(meant)) return []
  const { runQuery } = context
  const { ask, pick, against } = meant.reading
  const answers = toldAnswers(history, runQuery)
  const several = combineTurns({ ask: 'sum' }, answers.slice(0, 1))
  const figure = answers[0]?.whole ?? (several && worksheetOfAll(several))
  const told = figure ? asOneFigure(figure) : plainTotal('spend', { kind: 'all' }, { kind: 'all' })
  // What a bill comes to is no matter of how many there were by now.
  const isBill = told.metric === 'recurring' || (last?.query !== undefined && isOneRow(last.query))
  const hasRows = (each: Worksheet) => toldFigure(each, runQuery).some(({ total }) => total !== 0)
  const things = thingsSetAgainst(meant, told, plan)
  const pairs: (CombinedTurns | null)[] = figure ? things.map(besideThing) : []
  const isOfTime = against.is === 'time' || (meant.isTimed && against.is !== 'thing')
  // "Am I spending more on coffee than I used to?" needs nothing that was told.
  if (things.length > 0 ? !figure || isOfTime : figure && meant.unknown.length === 0)
    pairs.push(besideTime(things[0]))
  const isOften = ask.is === 'count' || oftenWords.test(meant.said)
  return pairs.flatMap((pair) => {
    if (!pair || isSameFigure(pair.figures[0], pair.figures[1])) return []
    const isAverage = pick.is === 'average' || (isBill && pair.by === 'period')
    const measure = isOften ? ('count' as const) : isAverage ? ('average' as const) : undefined
    const answer = combineFigures(pair, { ask: 'difference', ...(measure && { measure }) }, runQuery)
    return answer ? [{ question: typed, answer }] : []
  })

  function besideThing(thing: Thing): CombinedTurns {
    const { metric, rows } = told
    const other = ofThing(thing, told)
    // The other journey was in another month, and what came in may be set against what it pays for.
    const periods: Period[] = [meant.isTimed ? timeIn(meant.time, plan).period : told.period, { kind: 'all' }]
    const others = periods.flatMap((period) => [
      { ...other, period, metric, rows },
      { ...other, period },
    ])
    return { figures: [told, others.find(hasRows) ?? other], by: 'thing' }
  }

  function besideTime(thing?: Thing): CombinedTurns | null {
    const before =
      thing || meant.isTimed ? null : combineTurns({ ask: 'difference', between: 'period' }, answers)
    if (before) return before
    const asked = thing ? ofThing(thing, told) : told
    const times = timesSetAgainst(meant, told.period, plan)
    const figures = (isBill ? times.toReversed() : times)
      .map((both) => both.map((period) => ({ ...asked, period })))
      .find((both) => both.every(hasRows))
    return figures ? { figures, by: 'period' } : null
  }
}

function ofThing(thing: Thing, told: Worksheet): Worksheet {
  return { ...sameOf(thing, told), among: thing.among }
}

function asOneFigure(figure: Worksheet): Worksheet {
  return figure.aggregate === 'total' ? { ...figure, groupBy: 'none' } : figure
}

/** "What I paid" may be read as a comparison too, and says none. */
function compares({ reading: { change, against }, said }: Meant): boolean {
  const isCompared = change.is === 'gap' || against.is !== '-' || comparativeWords.test(said)
  return isCompared || readCompareMode(said.toLowerCase()) !== 'none'
}

/** What is named beside what was told: several together, as "Chewy and the vet", or what a name may mean. */
function thingsSetAgainst(meant: Meant, told: Worksheet, plan: PlanContext): Thing[] {
  const { reading, said, things, near, unknown } = meant
  // "What's Costco next to that?" is read as if it came to what was told.
  const listed = reading.change.is === 'add' ? things : meant.listed
  const isNamed = unknown.length > 0 || reading.spans.some(({ kind }) => kind === 'thing')
  if (isNamed && listed.length > 1) {
    // "The swimming or the movies" are set against each other.
    const isOneOrOther = /\b(?:or|vs|versus)\b/i.test(said)
    return isOneOrOther ? [] : thingsNamed({ ...meant, things: listed, near: [] }, plan).slice(0, 1)
  }
  const named = [...things, ...(isNamed ? near : [])].flatMap(
    (name) => thingCalled(withoutPlace(name), plan) ?? [],
  )
  return named.filter(({ scope }) => scope && !isDeepStrictEqual(scope, told.scope)).slice(0, 2)
}

/** The two times that are compared, the likeliest first: as much of a year as was told, or the whole of it. */
function timesSetAgainst(meant: Meant, told: Period, plan: PlanContext): Period[][] {
  const { said, time, other, isTimed } = meant
  const named = timeIn(time, plan).period
  // "Do I spend less there lately?" asks about that time, and not about another one.
  const isPresent = named.kind !== 'all' && monthOf(periodRange(named).to) === plan.screenMonth
  if (isTimed && !other && told.kind === 'all' && isPresent)
    return timesSetAgainst({ ...meant, isTimed: false }, named, plan)
  const asked = (other && time) || (told.kind === 'all' ? 'this year' : timeWords(told))
  const before = told.kind === 'months' ? [movedBy(told, -12), previousPeriod(told)] : [previousPeriod(told)]
  // What began before the ledger did is less than it was.
  const inLedger = before.filter(
    (each) => each && monthOf(periodRange(each).from) >= plan.months.toSorted()[0],
  )
  const others = isTimed
    ? [other || time]
    : told.kind === 'all'
      ? ['last year']
      : /\bnow\b/i.test(said)
        ? ['this year']
        : inLedger.map((each) => timeWords(each!))
  const sides = [said, ...others.map((against) => `${asked} against ${against}`)].flatMap((text) => {
    const read = readComparisonPeriods(text.toLowerCase(), plan)
    return read && !(text === said && read.subjectDefaulted) ? [[read.subject, read.comparator]] : []
  })
  const wholes = others.map((against) => [asked, against].map((each) => timeIn(each, plan).period))
  // A young ledger has no last year.
  const months = [-1, -2].map((count): Period => {
    return { kind: 'month', month: addMonths(plan.screenMonth, count) }
  })
  return [...sides, ...wholes, ...(told.kind === 'all' && !isTimed ? [months] : [])]
}
