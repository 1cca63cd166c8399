import type { Worksheet } from '../../../budget/query/worksheet.ts'
import { runWorksheet } from '../../worksheet/run-worksheet.ts'
import { onlyTold } from '../../worksheet/told-part.ts'
import type { Turn } from '../turn.ts'
import type { Answer, ChatTurn } from '../turn-records.ts'
import type { HeardMessage } from './heard-message.ts'
import { plainQuestions } from './plain-questions.ts'
import { inPlainWords } from './plain-words.ts'
import { shorterMessages } from './shorter-messages.ts'
import type { TalkedAbout } from './talked-about.ts'
import { sumsMeant, toldFiguresMeant } from './told-figures-meant.ts'
import type { Meant } from './what-is-meant.ts'
import { sinceWhen, worksheetsMeant } from './worksheets-meant.ts'

/** What a message may stand for. */
export type Way = {
  /**
   * As it was typed, in fewer words, without the talk before it, or a question in plain words; or worked out at once: all as
   * it was read, a part of it read otherwise, figures that were told, or a sum with one of them.
   */
  how: 'typed' | 'shorter' | 'alone' | 'plain' | 'as read' | 'otherwise' | 'told' | 'sum'
  question: string
  /** The part that was read otherwise. */
  otherwise?: string
}

/** A question for the rules, behind what it goes on from. */
export type AskedWay = Way & { history: readonly ChatTurn[] }

/** What the rules are asked besides the message itself, each once. */
export function questionsMeant(
  { typed, history }: Turn,
  heard: HeardMessage,
  talked: TalkedAbout | null,
  meant: Meant,
): AskedWay[] {
  const asking = heard.asking.text
  const each = (how: Way['how'], questions: readonly string[], history: readonly ChatTurn[]) =>
    questions.map((question) => ({ how, question, history }))
  const ways = [
    ...each('shorter', [...shorterMessages(typed, heard, talked === null), asking], history),
    ...each('alone', history.length > 0 ? [asking, typed] : [], []),
    ...each('plain', plainQuestions(meant), []),
  ]
  const keyOf = ({ question, history }: Pick<AskedWay, 'question' | 'history'>) =>
    `${history.length > 0} ${question}`
  const isKnown = new Set([keyOf({ question: typed, history })])
  return ways.filter((way) => {
    const isNew = way.question !== '' && !isKnown.has(keyOf(way))
    isKnown.add(keyOf(way))
    return isNew
  })
}

/** What is worked out at once. `byRules` is what the rules have made of the message. */
export function answersMeant(
  turn: Turn,
  meant: Meant,
  byRules: readonly Worksheet[],
): (Way & { answer: Answer })[] {
  const { typed, history, last, plan, context } = turn
  // A charge that repeats began with a payment, which its own list does not tell.
  const isOfCharge = last?.query?.metric === 'recurring' && sinceWhen.test(meant.said)
  const before = isOfCharge ? onlyTold(last.query!, context.runQuery) : last?.query
  const worksheets = worksheetsMeant(meant, { last: before, byRules, plan }).map((each) => ({
    how: each.otherwise ? ('otherwise' as const) : ('as read' as const),
    otherwise: each.otherwise,
    question: inPlainWords(each.worksheet),
    answer: runWorksheet(each.worksheet, context.runQuery),
  }))
  const [asRead] = worksheets[0]?.answer.results ?? []
  return [
    ...worksheets,
    ...toldFiguresMeant(turn).map((told) => ({ how: 'told' as const, ...told })),
    ...sumsMeant(typed, history, asRead).map((sum) => ({ how: 'sum' as const, ...sum })),
  ]
}
