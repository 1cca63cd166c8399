import { joinWithAnd } from '../../../budget/names/joined-names.ts'
import { hasGroups, plainTotal, type Worksheet } from '../../../budget/query/worksheet.ts'
import type { Ask } from '../../host/message-reader.ts'
import { kindsInText } from '../../reader/account-kinds.ts'
import { onlyBought } from '../../worksheet/left-out.ts'
import { timeIn } from '../../worksheet/named-time.ts'
import { noFigure, runWorksheet } from '../../worksheet/run-worksheet.ts'
import { sizeOf, toldFigure } from '../../worksheet/told-figures.ts'
import { onlyTold, rowAlone } from '../../worksheet/told-part.ts'
import { ofWholeYear } from '../../worksheet/year-at-rate.ts'
import { answerRemark } from '../../written/small-talk.ts'
import { beyondLedger } from '../stages/out-of-reach.ts'
import { lastWholeMonth } from '../steps/thing-sums.ts'
import type { Turn } from '../turn.ts'
import type { Answer, ChatTurn, TurnState } from '../turn-records.ts'
import { accountQuestions } from './account-questions.ts'
import { adviceQuestions } from './advice-meant.ts'
import type { HeardMessage } from './heard-message.ts'
import { percentsMeant } from './percents-meant.ts'
import { plainQuestions } from './plain-questions.ts'
import { inPlainWords, withoutPlace } from './plain-words.ts'
import { severalMeant } from './several-meant.ts'
import { shorterMessage } from './shorter-message.ts'
import { sumsMeant } from './sums-meant.ts'
import type { Meant } from './what-is-meant.ts'
import { sinceWhen, worksheetsMeant } from './worksheets-meant.ts'

/** What a message may stand for. */
export type Way = {
  /**
   * As it was typed, in fewer words, without the talk before it, or a question in plain words; or worked out at once: all as
   * it was read, a part of it read otherwise, several figures, one part behind the other, or a sum with one that was told.
   */
  how: 'typed' | 'shorter' | 'alone' | 'plain' | 'as read' | 'otherwise' | 'several' | 'parts' | 'sum'
  question: string
  /** The part that was read otherwise. */
  otherwise?: string
}

/** A question for the rules, behind what it goes on from. */
export type AskedWay = Way & { history: readonly ChatTurn[] }

/** What the rules are asked besides the message itself. */
export function questionsMeant(turn: Turn, heard: HeardMessage, meant: Meant): AskedWay[] {
  const { typed, history, last } = turn
  const { text } = heard.asking
  const count = meant.count ?? meant.listed.length
  const each = (how: Way['how'], questions: string[], behind: readonly ChatTurn[]) =>
    [...new Set(questions)].map((question) => ({ how, question, history: behind }))
  const ways = [
    ...each('shorter', [shorterMessage(heard), text, ...followUp(meant, last)], history),
    ...(history.length > 0 ? each('alone', [text, typed], []) : []),
    ...each(
      'plain',
      [
        ...plainQuestions(meant, last?.query),
        ...accountQuestions(turn, meant),
        ...adviceQuestions(turn, meant),
      ],
      [],
    ),
    // Who doubts a figure wants to see how it came about.
    ...each(
      'plain',
      last?.query && meant.reading.spans.length === 0 ? ['Is that figure right?'] : [],
      history,
    ),
    // As many as were named may have been told, each in its own time.
    ...(history.length > 0 && count > 1 ? each('plain', [`All ${count} together`], history) : []),
  ]
  // As it was typed, it has been answered already.
  return ways.filter((way) => way.question !== typed || way.history.length < history.length)
}

/** "Same for the groceries of last month, please" says no more than "and groceries last month?" */
function followUp({ reading, things, time, isTimed }: Meant, last?: TurnState): string[] {
  const isNamed = reading.spans.some(({ kind }) => kind === 'thing') && things.length > 0
  // Behind a share "food is how many percent?" asks for the same share.
  const isSame = reading.carries.includes('ask') || (reading.carries.length > 0 && last?.reckoned)
  const isOther = isSame && (isNamed || (isTimed && time !== ''))
  const thing = isNamed ? joinWithAnd(things.map(withoutPlace)) : ''
  return isOther ? [`And ${[thing, isTimed ? time : ''].filter(Boolean).join(' ')}?`] : []
}

/** What is worked out at once; `found` are the answers that the rules gave. */
export function answersMeant(
  turn: Turn,
  meant: Meant,
  found: readonly Answer[],
): (Way & { answer: Answer })[] {
  const { typed, history, last, plan, context } = turn
  const { runQuery } = context
  // A charge that repeats began with a payment, which its own list does not tell.
  const isOfCharge = last?.query?.metric === 'recurring' && sinceWhen.test(meant.said)
  // "How much was dinner that night?"
  const ofDay = last?.query && thatDay.test(meant.said) ? rowAlone(last.query, runQuery) : null
  const before = isOfCharge ? onlyTold(last.query!, runQuery) : (ofDay ?? last?.query)
  const worksheets = worksheetsMeant(meant, before, plan).map(({ worksheet, otherwise }) => ({
    how: otherwise ? ('otherwise' as const) : ('as read' as const),
    otherwise,
    question: inPlainWords(worksheet),
    answer: runWorksheet(onlyBought(worksheet, meant.said, plan, runQuery), runQuery),
  }))
  const queries = worksheets.flatMap(({ answer }) => answer.state?.query ?? [])
  const spent = queries.find(({ metric, groupBy }) => metric === 'spend' && groupBy === 'none')
  const held = queries.find(
    ({ metric, scope, accountKind }) =>
      metric === 'balance' && (scope.kind === 'account' || accountKind === 'cash'),
  )
  const asked = [queries[0], spent, held].filter((each) => each !== undefined)
  // "I should put 25% of this year's aside" is about what was told.
  if (before && meant.times.length === 1) asked.push({ ...before, period: timeIn(meant.time, plan).period })
  // "If I pay both off from my savings, what is left?" is about what they hold.
  for (const [wording, accountKind] of kindsInText) {
    if (wording.test(typed))
      asked.push({ ...plainTotal('balance', { kind: 'all' }, { kind: 'all' }), accountKind })
  }
  // "If I went half as often, what would I save in a year?"
  const about = spent && spent.scope.kind !== 'all' ? spent : before
  const isPaid = about?.metric === 'recurring' || about?.metric === 'count'
  const inYear =
    about && about.metric !== 'balance' && /\b(?:year|yr|month)/i.test(typed)
      ? [ofWholeYear(isPaid ? { ...about, metric: 'spend' } : about)]
      : []
  const newest = queries
    .filter(({ latest, rows, scope }) => latest && (rows || scope.kind !== 'all'))
    .map((each): Worksheet => ({ ...each, period: { kind: 'all' } }))
  // "What remains of my salary after that?" is about that of a month.
  const pay = queries.find(({ rows }) => rows === 'pay' || rows === 'salary')?.rows
  if (pay) newest.push({ ...plainTotal('credit', { kind: 'all' }, lastWholeMonth(turn)), rows: pay })
  const sizes = (all: readonly Worksheet[]) => all.flatMap((each) => toldFigure(each, runQuery).map(sizeOf))
  const several = severalMeant(turn, meant, before)
  const together = [...found, ...several.map(({ answer }) => answer)].flatMap(({ state }) =>
    state?.combined ? [sizes(state.combined).reduce((sum, size) => sum + size, 0)] : [],
  )
  const sums = sumsMeant(typed, history, meant.reading, {
    ...{ asked: sizes(asked), newest: sizes(newest), inYear: sizes(inYear) },
    together: [...new Set(together)].slice(0, 3),
    ...{ sumBefore: last?.working && last.workedFrom, thisMonth: plan.screenMonth },
  })
  return [
    // That a shop pays nothing is no answer to who hardly asked for it: "did I ever buy anything at Etsy?"
    ...worksheets.filter(
      ({ otherwise, answer }) => otherwise !== 'measure' || !answer.text.startsWith('No '),
    ),
    ...answersInWords(turn, meant).map((answer) => ({ how: 'as read' as const, question: typed, answer })),
    ...several.map((each) => ({ how: 'several' as const, ...each })),
    ...percentsMeant(turn, meant, queries.find(hasGroups)).map((each) => ({
      how: 'several' as const,
      ...each,
    })),
    ...sums.map((sum) => ({ how: 'sum' as const, ...sum })),
  ]
}

const thatDay = /\bthat (?:day|night|evening|morning|time)\b/i

/** What is said to who may want no figure, or one that no ledger has. */
function answersInWords({ typed, last, plan }: Turn, { reading }: Meant): Answer[] {
  const asks = [reading.ask, ...reading.otherAsks].map(({ is }) => is)
  const remark: Answer = {
    path: 'smalltalk',
    text: answerRemark(typed, { hasRows: plan.months.length > 0 }),
  }
  const refusal: Answer = { path: 'decline', text: beyondLedger, state: last ?? noFigure }
  // "Hm, maybe I cancel it" and "that winter we were always ill" ask nothing, and sound as if they did.
  const isRemark = asks[0] === 'talk' || (!typed.includes('?') && asks.some((ask) => !explained.has(ask)))
  // "Do you have an address for them?", "which of these were his?"
  return [...(isRemark ? [remark] : []), ...(inWords.has(asks[0]) ? [] : [refusal])]
}

const explained: ReadonlySet<Ask> = new Set(['term', 'help', 'sum'])
/** What is answered in words that were written in advance, if at all. */
const inWords: ReadonlySet<Ask> = new Set(['talk', 'term', 'help', 'decision', 'sum'])
