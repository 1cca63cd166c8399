import { isMoneyIn, type Worksheet } from '../../../budget/query/worksheet.ts'
import { bothEnds } from '../../reader/ranking.ts'
import { toldAnswers } from '../../worksheet/alike-answers.ts'
import { askedKindsIn, worksheetOfKind } from '../../worksheet/asked-kinds.ts'
import { combineTurns, eachOnce } from '../../worksheet/combine-turns.ts'
import { combineFigures } from '../../worksheet/combined-figures.ts'
import { exclusionOf, hasExclusion } from '../../worksheet/left-out.ts'
import { timeIn } from '../../worksheet/named-time.ts'
import { runWorksheet } from '../../worksheet/run-worksheet.ts'
import { joinAnswers } from '../steps/joined-answers.ts'
import type { Turn } from '../turn.ts'
import { inPlainWords, withoutPlace } from './plain-words.ts'
import type { WorkedOut } from './sums-meant.ts'
import type { Meant } from './what-is-meant.ts'
import { worksheetsMeant } from './worksheets-meant.ts'

/** Several figures that a message means at once, each by itself, and together where no plain question adds them up. */
export function severalMeant(turn: Turn, meant: Meant, last?: Worksheet): WorkedOut[] {
  const { plan, context } = turn
  const read = (parts: Partial<Meant>) =>
    worksheetsMeant({ ...meant, near: [], ...parts }, last, plan)[0]?.worksheet ?? []
  const things = meant.listed.flatMap((name) => read({ things: [name] }))
  const kinds = askedKindsIn(meant.said, plan).flatMap(({ kind }) =>
    [read({ things: [] })].flat().map((all) => worksheetOfKind(kind, all)),
  )
  // "My pay plus Lumen"
  if (kinds.length === 1 && things.length === 1 && meant.reading.change.is === 'add')
    kinds.push({ ...things[0], metric: isMoneyIn(kinds[0]) ? 'income' : 'spend', rows: undefined })
  // "Is that more than the pizza?" sets what it names beside what was told.
  const isBeside = last !== undefined && meant.reading.change.is === 'more' && meant.things.length === 1
  const compared = isBeside ? [last, ...[read({})].flat()] : []
  const told = figuresTold(turn, meant, last)
  // "Lowest and highest this year"
  const ends = (bothEnds.test(meant.said) ? (['smallest', 'biggest'] as const) : []).flatMap((is) =>
    read({ reading: { ...meant.reading, pick: { ...meant.reading.pick, is } } }),
  )
  const times = meant.times.flatMap((time) => read({ time }))
  const added = [kinds, told, ...allTold(turn, meant)]
  return [things, times, compared, ends, ...added].flatMap((figures) => {
    if (figures.length < (figures === told ? 1 : 2)) return []
    const each = joinAnswers(figures.map((figure) => runWorksheet(figure, context.runQuery)))
    const isAdded = figures.length > 1 && added.includes(figures)
    const sum = isAdded && combineFigures({ figures, by: null }, { ask: 'sum' }, context.runQuery)
    const state = figures.length > 1 ? { combined: figures } : each.state
    const question = figures.map(inPlainWords).join(' and ')
    return [...(sum ? [sum] : []), { ...each, state }].map((answer) => ({ question, answer }))
  })
}

/** "Now add all of that up" means the last answers, each as a whole: two of them, or as many as there are. */
function allTold({ plan, history, context }: Turn, { reading, times }: Meant): Worksheet[][] {
  if (reading.change.is !== 'sum') return []
  const wholes = toldAnswers(history, context.runQuery).flatMap(({ whole }) => whole ?? [])
  const period = times.length === 1 ? { period: timeIn(times[0], plan).period } : {}
  const figures = eachOnce(wholes.map((whole) => ({ ...whole, ...period })))
  return figures.length > 2 ? [figures.slice(0, 2), figures] : [figures]
}

/** What was told, in another time or without something: "those three in May", "leave the rent out of both". */
function figuresTold({ plan, history, context }: Turn, meant: Meant, last?: Worksheet): Worksheet[] {
  const { count, reading, said, things, time, times } = meant
  const isOut = reading.change.is === 'out' || hasExclusion(said)
  if (!isOut && (times.length !== 1 || count === undefined)) return []
  const told = toldAnswers(history, context.runQuery)
  const several = count ? combineTurns({ ask: 'sum', count }, told)?.figures : told[0]?.parts
  const isThing = reading.spans.some(({ kind }) => kind === 'thing')
  const leftOut = isOut ? (isThing ? things : times) : []
  const exclude = leftOut.flatMap((name) => exclusionOf(withoutPlace(name), plan) ?? [])
  const period = times.length === 1 && (isThing || !isOut) ? { period: timeIn(time, plan).period } : {}
  return (several?.length ? several : last ? [last] : []).map((figure) => ({
    ...figure,
    ...period,
    ...(exclude.length > 0 && { exclude: [...(figure.exclude ?? []), ...exclude] }),
  }))
}
