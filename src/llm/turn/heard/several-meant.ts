import { formatAmount } from '../../../budget/money/money-format.ts'
import {
  isMoneyIn,
  isState,
  plainTotal,
  type Worksheet,
  withAllRows,
} from '../../../budget/query/worksheet.ts'
import { bothEnds } from '../../reader/ranking.ts'
import { words } from '../../reader/wording.ts'
import { answeredRows } from '../../worksheet/answered-rows.ts'
import { askedKindsIn, worksheetOfKind } from '../../worksheet/asked-kinds.ts'
import { comparativeWords } from '../../worksheet/combine-wording.ts'
import { combineFigures } from '../../worksheet/combined-figures.ts'
import { namesTime, timeIn } from '../../worksheet/named-time.ts'
import { runWorksheet } from '../../worksheet/run-worksheet.ts'
import { joinAnswers } from '../steps/joined-answers.ts'
import type { Turn } from '../turn.ts'
import { inPlainWords, timeWords } from './plain-words.ts'
import { setAgainst } from './set-against.ts'
import { aYear, type WorkedOut } from './sums-meant.ts'
import { allTold, askedOfEach, mostTold, toldWithout } from './told-again.ts'
import type { Meant } from './what-is-meant.ts'
import { worksheetsMeant } from './worksheets-meant.ts'

/** Several figures that a message means at once, each by itself, and together where no plain question adds them up. */
export function severalMeant(turn: Turn, heard: Meant, last?: Worksheet): WorkedOut[] {
  const { plan, context } = turn
  const meant = withYear(withNumberAndSum(heard))
  const read = (parts: Partial<Meant>) => {
    const [first] = worksheetsMeant({ ...meant, near: [], ...parts }, last, plan)
    if (!first) return []
    // "Last time at the dentist, and last time I got glasses?" lie as far back as they do.
    const isOfAll = first.worksheet.latest && !meant.isTimed
    return isOfAll ? { ...first.worksheet, period: { kind: 'all' } as const } : first.worksheet
  }
  const things = meant.listed.flatMap((name) => read({ things: [name] }))
  const kinds = askedKindsIn(meant.said, plan).flatMap(({ kind }) =>
    [read({ things: [] })].flat().map((all) => worksheetOfKind(kind, all)),
  )
  // "My pay plus Lumen"
  if (kinds.length === 1 && things.length === 1 && meant.reading.change.is === 'add')
    kinds.push({ ...things[0], metric: isMoneyIn(kinds[0]) ? 'income' : 'spend', rows: undefined })
  const told = toldWithout(turn, meant, last)
  // "Lowest and highest this year"
  const ends = (bothEnds.test(meant.said) ? (['smallest', 'biggest'] as const) : []).flatMap((is) =>
    read({ reading: { ...meant.reading, pick: { ...meant.reading.pick, is } } }),
  )
  // "What came back this year? Last year it was more, I think."
  const beside = turn.typed.includes(meant.said) ? turn.typed.replace(meant.said, ' ') : ''
  const remembered = comparativeWords.test(beside) && namesTime(beside, plan)
  const other = remembered && timeWords(timeIn(beside, plan).period)
  const doubted = other ? [read({}), read({ time: other, isTimed: true })].flat() : []
  const near = meant.things.length > 0 ? [] : meant.near
  // "April and May" are one time, and may be wanted one by one.
  const months = timeIn(meant.said, plan).months?.map((month) => timeWords({ kind: 'month', month }))
  const times = (months ?? meant.times).flatMap((time) => read({ time, near }))
  const added = [kinds, told, ...allTold(turn, meant)]
  const each = [things, times, doubted, ends, ...askedOfEach(turn, meant), ...added].flatMap((figures) => {
    if (figures.length < (figures === told ? 1 : 2)) return []
    const joined = joinAnswers(figures.map((figure) => runWorksheet(figure, context.runQuery)))
    const isAdded = figures.length > 1 && added.includes(figures)
    const sum = isAdded && combineFigures({ figures, by: null }, { ask: 'sum' }, context.runQuery)
    const state = figures.length > 1 ? { combined: figures } : joined.state
    const question = figures.map(inPlainWords).join(' and ')
    return [...(sum ? [sum] : []), { ...joined, state }].map((answer) => ({ question, answer }))
  })
  return [...mostTold(turn, meant), ...alwaysMeant(turn, meant, last), ...setAgainst(turn, meant), ...each]
}

/** "Is it always that much?" is told by the smallest and the biggest, and "is it always the Visa?" by all accounts. */
function alwaysMeant(
  { plan, context: { runQuery }, typed }: Turn,
  meant: Meant,
  last?: Worksheet,
): WorkedOut[] {
  const [read] = always.test(meant.said) ? worksheetsMeant(meant, last, plan) : []
  if (!read || isState(read.worksheet)) return []
  const { metric, rows, scope, category, account, among } = read.worksheet
  const measure = rows || isMoneyIn({ metric }) ? metric : 'spend'
  const all = { ...plainTotal(measure, scope, { kind: 'all' }), ...{ rows, category, account, among } }
  const isNamed = meant.reading.spans.some(({ kind }) => kind === 'thing')
  if (rows && isNamed && scope.kind === 'account') {
    const byAccount: Worksheet = { ...all, scope: { kind: 'all' }, groupBy: 'account' }
    return [{ question: inPlainWords(byAccount), answer: runWorksheet(byAccount, runQuery) }]
  }
  const list: Worksheet = { ...all, groupBy: 'transaction' }
  const amounts = answeredRows(withAllRows(list), runQuery).flatMap(({ amount }) =>
    amount > 0 ? amount : [],
  )
  if (amounts.length < 2 || (scope.kind === 'all' && !rows)) return []
  const [least, most] = [Math.min(...amounts), Math.max(...amounts)].map((each) => formatAmount(each))
  const text =
    least === most
      ? `It was the same each time: ${most}.`
      : `It varies: the smallest was ${least}, the biggest ${most}.`
  return [{ question: typed, answer: { ...runWorksheet(list, runQuery), text } }]
}

const always = words('always|(every|each) time|var(y|ies)|(the )?same (amount |price )?(every|each)')

/** "The money and the number of trips" are both told by a list of them. */
function withNumberAndSum(meant: Meant): Meant {
  const { ask, otherAsks } = meant.reading
  const asked = [ask, ...otherAsks].flatMap(({ is, sure }) => (sure > 0.05 ? is : []))
  const isBoth = asked.includes('count') && asked.includes('spend')
  return isBoth ? { ...meant, reading: { ...meant.reading, ask: { ...ask, is: 'list' } } } : meant
}

/** "Which of the two costs me more over a year?" is no matter of the month that was told. */
function withYear(meant: Meant): Meant {
  const isOfYear = !meant.isTimed && aYear.test(meant.said)
  return isOfYear ? { ...meant, time: 'in the last 12 months', isTimed: true } : meant
}
