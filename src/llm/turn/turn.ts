import { nameInAnswer } from '../../budget/names/name-in-answer.ts'
import type { Worksheet } from '../../budget/query/worksheet.ts'
import type { PlanContext } from '../../payloads/plan-context.ts'
import { lastState } from '../host/continuing.ts'
import { withBothBalances } from '../reader/balance-questions.ts'
import { canonicalQuestion } from '../reader/canonical-question.ts'
import { withoutCountedIn } from '../reader/counted-in.ts'
import { withEnglishThings } from '../reader/everyday-things.ts'
import { fixSpelling } from '../reader/fix-spelling.ts'
import { monthNamesLower } from '../reader/month-words.ts'
import { normalizeQuotes } from '../reader/name-forms.ts'
import { inEnglish } from '../reader/own-language.ts'
import { readQuestionQuery } from '../reader/read-question.ts'
import { plainMessage } from '../reader/spoken-text.ts'
import { visibleText } from '../reader/visible-text.ts'
import { type AnswerForm, readAnswerForm, stripAnswerForm } from './answer-form.ts'
import { afterToExcluding } from './biggest-after.ts'
import type { Answer, ChatAnswer, ChatTurn, ChatTurnContext, TurnState } from './turn-records.ts'
import { notToWithout } from './what-is-denied.ts'

/** Several steps about one kind of question; `when` keeps it from looking at others. */
export type Stage = { name: string; when?: (turn: Turn) => boolean; steps: readonly Step[] }

/** Answers the questions that its name tells, and gives null for all others. */
type Step = (turn: Turn) => Reply | null | Promise<Reply | null>

/** An answer, or what another turn has made of the question. */
export type Reply = Answer | { finished: ChatAnswer }

/** One question on its way through the stages. What several of them ask is worked out at its first use. */
export type Turn = {
  context: ChatTurnContext
  history: readonly ChatTurn[]
  /** As the person typed it, but for the words on its form: the labels of options are compared with it. */
  typed: string
  /** The shape that the answer is to have: "in 3 bullets". */
  form: AnswerForm | null
  /** With its slips mended, and "after rent" told as what it leaves out: an answer is held against this. */
  said: string
  /** The same in plain words: this is what stages read. */
  question: string
  /** What the newest answer left behind. */
  last: TurnState | undefined
  plan: PlanContext
  /** The question as a worksheet, when it says itself what it asks for. */
  strict: () => Worksheet | null
  /** How slips were read, for the front of a figure. */
  spelling: string
  /** Puts another question in the place of this one, as a turn of its own that goes on from `history`. */
  anew: (question: string, history: readonly ChatTurn[]) => Promise<{ finished: ChatAnswer }>
  /** What changed the question; then who answered it. */
  trail: string[]
}

/** Makes a question ready for the stages. `form` is that of the question which it stands for. */
export function createTurn(
  context: ChatTurnContext,
  past: readonly ChatTurn[],
  message: string,
  anew: Turn['anew'],
  form: AnswerForm | null = readAnswerForm(message),
): Turn {
  const plan = context.planContext()
  const typed = withoutForm(message)
  // "Forget it. Rent?" goes on from nothing.
  const history = beginsAnew.test(typed) ? [] : past.map(asItWasRead)
  const english = withEnglishThings(inEnglish(normalizeQuotes(typed), plan), plan)
  const spelled = fixSpelling(plainMessage(english.text, plan), plan)
  const { text } = spelled
  const fixes = [...english.fixes, ...spelled.fixes]
  const said = withBothBalances(
    withoutCountedIn(notToWithout(afterToExcluding(text, plan), plan), plan),
    plan,
  )
  const question = canonicalQuestion(said, plan)
  return {
    context,
    history,
    typed,
    form,
    said,
    question,
    last: lastState(history),
    plan,
    strict: once(() => readQuestionQuery(question, plan, { allowDefault: false })),
    spelling: spellingNote(fixes),
    anew,
    trail: [
      ...fixes.map(({ from, to }) => `"${from}" is ${to}`),
      ...(question === text ? [] : [`read as "${question}"`]),
    ],
  }
}

function withoutForm(message: string): string {
  return stripAnswerForm(message) || message
}

function asItWasRead(turn: ChatTurn): ChatTurn {
  return turn.role === 'user' ? { ...turn, text: withoutForm(visibleText(turn.text)) } : turn
}

const beginsAnew =
  /^\s*(?:(?:ok|okay|ah|oh|well)[\s,]+)*(?:never ?mind|forget (?:it|that|about it)|scratch that)(?=[\s,.!-]+\S)/i

function spellingNote(fixes: readonly { from: string; to: string }[]): string {
  if (fixes.length === 0) return ''
  const asWritten = (to: string) => (monthNamesLower.includes(to) ? to[0].toUpperCase() + to.slice(1) : to)
  return `Reading ${fixes.map(({ from, to }) => `"${nameInAnswer(from)}" as ${nameInAnswer(asWritten(to))}`).join(' and ')}. `
}

function once<Value>(work: () => Value): () => Value {
  let known: { value: Value } | undefined
  return () => {
    known ??= { value: work() }
    return known.value
  }
}
