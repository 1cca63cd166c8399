import { isMoneyIn, type Worksheet } from '../../../budget/query/worksheet.ts'
import { averageRow } from '../../reader/ranking.ts'
import { toldAnswers } from '../../worksheet/alike-answers.ts'
import { type CombinedTurns, combineTurns, eachOnce } from '../../worksheet/combine-turns.ts'
import { combineFigures } from '../../worksheet/combined-figures.ts'
import { exclusionOf, hasExclusion } from '../../worksheet/left-out.ts'
import { timeIn } from '../../worksheet/named-time.ts'
import type { Turn } from '../turn.ts'
import { aboutWords, withoutPlace } from './plain-words.ts'
import type { WorkedOut } from './sums-meant.ts'
import type { Meant } from './what-is-meant.ts'
import { worksheetsMeant } from './worksheets-meant.ts'

/** The figures that were told side by side, or one after the other: "both", "each of them". */
function sidesTold({ last, history, context }: Turn, { count, said, reading }: Meant): CombinedTurns | null {
  const told = last?.query || last?.combined ? toldAnswers(history, context.runQuery) : []
  const parts = told[0]?.parts ?? []
  const isGoingOn = reading.change.is !== 'new' && reading.change.is !== '-'
  if (isGoingOn && parts.length > 1 && (count ?? parts.length) === parts.length)
    return { figures: [...parts], by: null }
  const [each, time] = /\beach\b( (?:time|day|week|month|year)\b)?/i.exec(said) ?? []
  const alike = each && combineTurns({ ask: 'sum', between: time ? 'period' : 'thing' }, told)
  return alike || (each || count ? combineTurns({ ask: 'sum', count: count ?? 2 }, told) : null)
}

/** What is asked of each that was told: "how many was that each year?", and "the same two in 2025", which asks as before. */
export function askedOfEach(turn: Turn, meant: Meant): Worksheet[][] {
  const sides = sidesTold(turn, meant)?.figures ?? []
  // "The same for the metro card" is of that, but for two things that were told.
  const isNamed = meant.reading.spans.some(({ kind }) => kind === 'thing')
  const isOfOther = isNamed && new Set(sides.map(aboutWords)).size === 1
  const asked = sides.flatMap((side) => {
    const [read] = worksheetsMeant({ ...meant, near: [] }, side, turn.plan)
    if (!read) return []
    const { latest, metric, period } = read.worksheet
    const { scope, category, account, accountKind, among } = isOfOther ? read.worksheet : side
    const about = {
      scope,
      category,
      account,
      accountKind,
      among,
      period: meant.isTimed ? period : side.period,
    }
    const before = { ...side, ...about }
    // What came in has no purchases to count, and the newest is that of all time.
    if (metric === 'count' && isMoneyIn(side)) return [[before, { ...before, asCount: true as const }]]
    const time = latest && !meant.isTimed ? ({ kind: 'all' } as const) : about.period
    return [[before, { ...read.worksheet, ...about, period: time }]]
  })
  return [0, 1].map((place) => eachOnce(asked.map((both) => both[place])))
}

/** "Which of the three was the dearest on average, and by how much?" */
export function mostTold(turn: Turn, meant: Meant): WorkedOut[] {
  const { pick, change, against } = meant.reading
  const isExtreme = pick.is === 'biggest' || pick.is === 'smallest'
  const sides = isExtreme || change.is === 'gap' || against.is === 'thing' ? sidesTold(turn, meant) : null
  const asked = {
    ask: 'which' as const,
    ...(pick.is === 'smallest' && { lowest: true as const }),
    ...(averageRow.test(meant.said) && { measure: 'average' as const }),
  }
  const answer = sides && combineFigures(sides, asked, turn.context.runQuery)
  return answer ? [{ question: turn.typed, answer }] : []
}

/** "Now add all of that up" means the last answers, each as a whole: two of them, or as many as there are. */
export function allTold({ plan, history, context }: Turn, { reading, times }: Meant): Worksheet[][] {
  if (reading.change.is !== 'sum') return []
  const wholes = toldAnswers(history, context.runQuery).flatMap(({ whole }) => whole ?? [])
  const period = times.length === 1 ? { period: timeIn(times[0], plan).period } : {}
  const figures = eachOnce(wholes.map((whole) => ({ ...whole, ...period })))
  return figures.length > 2 ? [figures.slice(0, 2), figures] : [figures]
}

/** What was told without a part of it: "leave the rent out of both". */
export function toldWithout(turn: Turn, meant: Meant, last?: Worksheet): Worksheet[] {
  const { reading, said, things, times } = meant
  if (reading.change.is !== 'out' && !hasExclusion(said)) return []
  const isThing = reading.spans.some(({ kind }) => kind === 'thing')
  const leftOut = (isThing ? things : times).map(withoutPlace)
  const exclude = leftOut.flatMap((name) => exclusionOf(name, turn.plan) ?? [])
  const period = times.length === 1 && isThing ? { period: timeIn(times[0], turn.plan).period } : {}
  const several = sidesTold(turn, meant)?.figures ?? []
  return (several.length > 0 ? several : last ? [last] : []).map((figure) => ({
    ...figure,
    ...period,
    ...(exclude.length > 0 && { exclude: [...(figure.exclude ?? []), ...exclude] }),
  }))
}
