import { noFigure, runWorksheet } from '../../worksheet/run-worksheet.ts'
import { onlyTold, rowAlone } from '../../worksheet/told-part.ts'
import { answerRemark } from '../../written/small-talk.ts'
import { beyondLedger } from '../stages/out-of-reach.ts'
import type { Turn } from '../turn.ts'
import type { Answer, ChatTurn } from '../turn-records.ts'
import { accountQuestions } from './account-questions.ts'
import type { HeardMessage } from './heard-message.ts'
import { plainQuestions } from './plain-questions.ts'
import { inPlainWords } from './plain-words.ts'
import { shorterMessage } from './shorter-message.ts'
import { sumsMeant } from './sums-meant.ts'
import type { Meant } from './what-is-meant.ts'
import { sinceWhen, worksheetsMeant } from './worksheets-meant.ts'

/** What a message may stand for. */
export type Way = {
  /**
   * As it was typed, in fewer words, without the talk before it, or a question in plain words; or worked out at once: all as
   * it was read, a part of it read otherwise, or a sum with a figure that was told.
   */
  how: 'typed' | 'shorter' | 'alone' | 'plain' | 'as read' | 'otherwise' | 'sum'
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
  const count = meant.listed.length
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

/** What is worked out at once; `together` tells what several things come to. */
export function answersMeant(
  { typed, history, last, plan, context }: Turn,
  meant: Meant,
  together: readonly string[],
): (Way & { answer: Answer })[] {
  // A charge that repeats began with a payment, which its own list does not tell.
  const isOfCharge = last?.query?.metric === 'recurring' && sinceWhen.test(meant.said)
  // "How much was dinner that night?"
  const ofDay = last?.query && thatDay.test(meant.said) ? rowAlone(last.query, context.runQuery) : null
  const before = isOfCharge ? onlyTold(last.query!, context.runQuery) : (ofDay ?? last?.query)
  const worksheets = worksheetsMeant(meant, before, plan).map((each) => ({
    how: each.otherwise ? ('otherwise' as const) : ('as read' as const),
    otherwise: each.otherwise,
    question: inPlainWords(each.worksheet),
    answer: runWorksheet(each.worksheet, context.runQuery),
  }))
  const [asRead] = worksheets[0]?.answer.results ?? []
  const sums = sumsMeant(typed, history, asRead, together)
  // "Good, I will tell my wife" asks nothing; "do you have an address for them?" and "which of these were his?" do.
  const withoutFigure: Answer =
    meant.reading.ask.is === 'talk'
      ? { path: 'smalltalk', text: answerRemark(typed, { hasRows: plan.months.length > 0 }) }
      : { path: 'decline', text: beyondLedger, state: last ?? noFigure }
  return [
    ...worksheets,
    { how: 'as read', question: typed, answer: withoutFigure },
    ...sums.map((sum) => ({ how: 'sum' as const, ...sum })),
  ]
}

const thatDay = /\bthat (?:day|night|evening|morning|time)\b/i
