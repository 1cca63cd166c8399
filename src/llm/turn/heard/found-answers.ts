/*
 * Gathers the candidate answers to one message, for a caller to weigh. The reader model's reading
 * gives both the plainer questions that the rules are asked and the meaning from which further
 * answers are worked out directly. Candidates are merged by their text, so an answer reached in
 * several ways is listed once with all of them. A message that asks several things is also
 * answered part by part, and a part that the rules give no figure for goes through the same
 * reading again.
 */
import { lastText } from '../../host/continuing.ts'
import type { ReadMessage } from '../../host/message-reader.ts'
import { withShopsOfThings } from '../../reader/everyday-things.ts'
import { fixSpelling } from '../../reader/fix-spelling.ts'
import { namesInQuestion } from '../../worksheet/names-in-question.ts'
import { runWorksheet } from '../../worksheet/run-worksheet.ts'
import { finishAnswer, hasFigures } from '../finish.ts'
import { toldBefore } from '../told-before.ts'
import { createTurn, type Turn } from '../turn.ts'
import type { ChatAnswer, ChatTurn } from '../turn-records.ts'
import { noteNear } from './advice-meant.ts'
import { type HeardMessage, hearMessage } from './heard-message.ts'
import { partByPart, partsOf } from './part-by-part.ts'
import { percentage } from './plain-words.ts'
import type { Found, Message } from './signs.ts'
import { talkedAbout } from './talked-about.ts'
import { type AskedWay, answersMeant, questionsMeant, type Way } from './ways-to-read.ts'
import { whatIsMeant } from './what-is-meant.ts'
import { worksheetsMeant } from './worksheets-meant.ts'

/** Has the rules answer a question behind a conversation. */
export type AnswerByRules = (question: string, history: readonly ChatTurn[]) => Promise<ChatAnswer>

/** Reads a message with the reader model, and lists what the rules can be asked for it. */
export async function readWithModel(
  turn: Turn,
  read: ReadMessage,
): Promise<{ heard: HeardMessage; message: Message; questions: AskedWay[]; read: ReadMessage }> {
  const { typed, history, plan, last } = turn
  const talked = await talkedAbout(read, turn)
  // Only the reader gets the corrected text. The places of its spans count in that text, not in
  // what was typed, which is kept for the names below.
  const { text } = withShopsOfThings(fixSpelling(typed, plan).text, plan)
  const heard = await hearMessage(read, text, talked?.before)
  const meant = await whatIsMeant(typed, heard, talked, toldBefore(turn), plan)
  const message = {
    ...{ text: typed, meant, alone: await read(heard.asking.text) },
    names: namesInQuestion(typed.toLowerCase(), typed, plan).map(({ name }) => name),
    ...{ isFollowUp: history.length > 0, hasSentencesBeside: heard.beside.length > 0 },
    isBehindPercent: percentage.test(lastText(history, 'assistant') ?? ''),
    parts: partsOf(heard),
    ...(last?.query && { last: last.query }),
    plan,
  }
  return { heard, message, questions: questionsMeant(turn, heard, meant), read }
}

/** The different answers that there are to a message, its own first, each with the ways that lead to it. */
export async function findAnswers(
  turn: Turn,
  own: ChatAnswer,
  { message, questions, read }: Awaited<ReturnType<typeof readWithModel>>,
  answerByRules: AnswerByRules,
): Promise<Found[]> {
  const found = new Map<string, Found>()
  const add = (way: Way, answer: ChatAnswer) => {
    // The first answer with a given text stays and later ones only lend it their way. As `own`
    // goes in first, it remains the same object, which `heardAnswer` relies on when it compares
    // with `===`.
    const known = found.get(answer.text)
    if (known) known.ways.push(way)
    else found.set(answer.text, { answer, ways: [way] })
  }
  add({ how: 'typed', question: turn.typed }, own)
  // Asked one after the other, so that the ways keep the order of the questions; the first way of
  // an answer is the one later named in its trail.
  for (const way of questions) add(way, await answerByRules(way.question, way.history))
  // Taken before anything worked out from the reading is added, so it holds just `own` and what
  // the rules said.
  const told = [...found.values()].map(({ answer }) => answer)
  for (const { answer, ...way } of answersMeant(turn, message.meant, told)) {
    add(way, { ...finishAnswer(turn, answer), trail: [way.how] })
  }
  for (const answer of await noteNear(turn, message.meant)) {
    add({ how: 'as read', question: turn.typed }, { ...finishAnswer(turn, answer), trail: ['as read'] })
  }
  for (const { question, answer } of await partByPart(turn, message.parts, answerPart)) {
    add({ how: 'parts', question }, { ...finishAnswer(turn, answer), trail: ['parts'] })
  }
  // Collected before the filter, so a question that only led to a question back counts as asked
  // too. An answer that begins with Ask "How much was gas?" is dropped if exactly that question is
  // among them.
  const asked = new Set([...found.values()].flatMap(({ ways }) => ways.map(({ question }) => question)))
  // A question back answers nothing, nor does what to ask where it is answered already.
  return [...found.values()].filter(({ answer: { path, text } }) => {
    return path !== 'clarify' && !asked.has(/^Ask "([^"]+)"/.exec(text)?.[1] ?? '')
  })

  /** By the rules, or else as the reader model takes it. */
  async function answerPart(part: string, before: readonly ChatTurn[]): Promise<ChatAnswer | null> {
    const byRules = await answerByRules(part, before)
    if (hasFigures(byRules)) return byRules
    const { context, plan, anew } = turn
    const behind = createTurn(context, before, part, anew, null)
    // Only the reading is repeated for a part, not the whole search, so a part is never split
    // again.
    const { message } = await readWithModel(behind, read)
    const [asRead] = worksheetsMeant(message.meant, behind.last?.query, plan)
    const answer = asRead && finishAnswer(behind, runWorksheet(asRead.worksheet, context.runQuery))
    // Null ends this run through the parts: `partByPart` joins answers only when every part has
    // one.
    return answer && hasFigures(answer) ? answer : null
  }
}
