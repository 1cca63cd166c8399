import type { Worksheet } from '../../../budget/query/worksheet.ts'
import { timeIn } from '../../worksheet/named-time.ts'
import { noFigure, runWorksheet } from '../../worksheet/run-worksheet.ts'
import { sizeOf, toldFigure } from '../../worksheet/told-figures.ts'
import { onlyTold, rowAlone } from '../../worksheet/told-part.ts'
import { answerRemark } from '../../written/small-talk.ts'
import { beyondLedger } from '../stages/out-of-reach.ts'
import type { Turn } from '../turn.ts'
import type { Answer, ChatTurn } from '../turn-records.ts'
import { accountQuestions } from './account-questions.ts'
import type { HeardMessage } from './heard-message.ts'
import { plainQuestions } from './plain-questions.ts'
import { inPlainWords } from './plain-words.ts'
import { severalMeant } from './several-meant.ts'
import { shorterMessage } from './shorter-message.ts'
import { sumsMeant } from './sums-meant.ts'
import type { Meant } from './what-is-meant.ts'
import { sinceWhen, worksheetsMeant } from './worksheets-meant.ts'

/** What a message may stand for. */
export type Way = {
  /**
   * As it was typed, in fewer words, without the talk before it, or a question in plain words; or worked out at once: all as
   * it was read, a part of it read otherwise, several figures, or a sum with one that was told.
   */
  how: 'typed' | 'shorter' | 'alone' | 'plain' | 'as read' | 'otherwise' | 'several' | 'sum'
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
    ...each('shorter', [shorterMessage(heard), text], history),
    ...(history.length > 0 ? each('alone', [text, typed], []) : []),
    ...each('plain', [...plainQuestions(meant, last?.query), ...accountQuestions(turn, meant)], []),
    // As many as were named may have been told, each in its own time.
    ...(history.length > 0 && count > 1 ? each('plain', [`All ${count} together`], history) : []),
  ]
  // As it was typed, it has been answered already.
  return ways.filter((way) => way.question !== typed || way.history.length < history.length)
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
    answer: runWorksheet(worksheet, runQuery),
  }))
  const queries = worksheets.flatMap(({ answer }) => answer.state?.query ?? [])
  const asked = queries.slice(0, 1)
  // "I should put 25% of this year's aside" is about what was told.
  if (before && meant.times.length === 1) asked.push({ ...before, period: timeIn(meant.time, plan).period })
  const newest = queries.filter(({ latest, rows, scope }) => latest && (rows || scope.kind !== 'all'))
  const sizes = (all: readonly Worksheet[]) => all.flatMap((each) => toldFigure(each, runQuery).map(sizeOf))
  const sums = sumsMeant(typed, history, meant.reading, {
    ...{ asked: sizes(asked), newest: sizes(newest.map((each) => ({ ...each, period: { kind: 'all' } }))) },
    ...{ found, thisMonth: plan.screenMonth },
  })
  // "Good, I will tell my wife" asks nothing; "do you have an address for them?" and "which of these were his?" do.
  const withoutFigure: Answer =
    meant.reading.ask.is === 'talk'
      ? { path: 'smalltalk', text: answerRemark(typed, { hasRows: plan.months.length > 0 }) }
      : { path: 'decline', text: beyondLedger, state: last ?? noFigure }
  return [
    ...worksheets,
    { how: 'as read', question: typed, answer: withoutFigure },
    ...severalMeant(turn, meant, before).map((each) => ({ how: 'several' as const, ...each })),
    ...sums.map((sum) => ({ how: 'sum' as const, ...sum })),
  ]
}

const thatDay = /\bthat (?:day|night|evening|morning|time)\b/i
