import { isMoneyIn, type Worksheet } from '../../../budget/query/worksheet.ts'
import { bothEnds } from '../../reader/ranking.ts'
import { askedKindsIn, worksheetOfKind } from '../../worksheet/asked-kinds.ts'
import { combineFigures } from '../../worksheet/combined-figures.ts'
import { timeIn } from '../../worksheet/named-time.ts'
import { runWorksheet } from '../../worksheet/run-worksheet.ts'
import { joinAnswers } from '../steps/joined-answers.ts'
import type { Turn } from '../turn.ts'
import { inPlainWords, timeWords } from './plain-words.ts'
import type { WorkedOut } from './sums-meant.ts'
import { allTold, askedOfEach, mostTold, toldWithout } from './told-again.ts'
import type { Meant } from './what-is-meant.ts'
import { worksheetsMeant } from './worksheets-meant.ts'

/** Several figures that a message means at once, each by itself, and together where no plain question adds them up. */
export function severalMeant(turn: Turn, heard: Meant, last?: Worksheet): WorkedOut[] {
  const { plan, context } = turn
  const meant = withNumberAndSum(heard)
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
  const told = toldWithout(turn, meant, last)
  // "Lowest and highest this year"
  const ends = (bothEnds.test(meant.said) ? (['smallest', 'biggest'] as const) : []).flatMap((is) =>
    read({ reading: { ...meant.reading, pick: { ...meant.reading.pick, is } } }),
  )
  const near = meant.things.length > 0 ? [] : meant.near
  // "April and May" are one time, and may be wanted one by one.
  const months = timeIn(meant.said, plan).months?.map((month) => timeWords({ kind: 'month', month }))
  const times = (months ?? meant.times).flatMap((time) => read({ time, near }))
  const added = [kinds, told, ...allTold(turn, meant)]
  const each = [things, times, compared, ends, ...askedOfEach(turn, meant), ...added].flatMap((figures) => {
    if (figures.length < (figures === told ? 1 : 2)) return []
    const joined = joinAnswers(figures.map((figure) => runWorksheet(figure, context.runQuery)))
    const isAdded = figures.length > 1 && added.includes(figures)
    const sum = isAdded && combineFigures({ figures, by: null }, { ask: 'sum' }, context.runQuery)
    const state = figures.length > 1 ? { combined: figures } : joined.state
    const question = figures.map(inPlainWords).join(' and ')
    return [...(sum ? [sum] : []), { ...joined, state }].map((answer) => ({ question, answer }))
  })
  return [...mostTold(turn, meant), ...each]
}

/** "The money and the number of trips" are both told by a list of them. */
function withNumberAndSum(meant: Meant): Meant {
  const { ask, otherAsks } = meant.reading
  const asked = [ask, ...otherAsks].flatMap(({ is, sure }) => (sure > 0.05 ? is : []))
  const isBoth = asked.includes('count') && asked.includes('spend')
  return isBoth ? { ...meant, reading: { ...meant.reading, ask: { ...ask, is: 'list' } } } : meant
}
