import type { MerchantScope, Worksheet } from '../../budget/query/worksheet.ts'
import { isQuerySubjectGrounded } from '../host/grounded-subject.ts'
import { readWithChecker } from '../host/read-with-checker.ts'
import type { ReaderLists } from '../host/reader-lists.ts'
import {
  buildQueryMessage,
  type EarlierReading,
  queryWriterPrompt,
  readerSchemaFor,
} from '../host/reader-prompt.ts'
import {
  mapReaderQuery,
  parseReaderQuery,
  type ReaderQuery,
  serializeReaderQuery,
} from '../host/reader-query.ts'
import { isDecisionQuestion } from '../reader/decision-questions.ts'
import { merchantScope } from '../reader/merchants.ts'
import { readScope } from '../reader/scope.ts'
import { checkReading } from '../worksheet/reading-check.ts'
import { runWorksheet } from '../worksheet/run-worksheet.ts'
import { pricesOf } from '../written/changed-prices.ts'
import { correctReading } from './reading-corrections.ts'
import { briefingAnswer } from './steps/briefing-answers.ts'
import { isNarrow } from './steps/whole-question.ts'
import { toldBefore } from './told-before.ts'
import type { Turn } from './turn.ts'
import type { Answer } from './turn-records.ts'

/** A question as the checking model reads it, with the answer to that; null where it sees no look-up in it. */
export type SecondLookUp = { read: EarlierReading; reading: ReaderQuery; answer: Answer | null }

/** Has the checking model read the question. Null when there is none, when it fails, and when the person stops the answer. */
export async function secondLookUp(turn: Turn): Promise<SecondLookUp | null> {
  const { said, plan, history, context } = turn
  const { checker, signal } = context
  if (!checker) return null
  const lists = context.readerLists()
  const before = readBefore(history)
  const request = {
    systemPrompt: queryWriterPrompt(lists),
    message: buildQueryMessage(said, before),
    schema: readerSchemaFor(lists),
  }
  const json = await readWithChecker(checker, request, signal)
  const raw = json === null ? null : parseReaderQuery(json)
  if (!raw) return null
  const last = before.at(-1)
  const earlier = last ? parseReaderQuery(last.json) : null
  const reading = correctReading(raw, { question: said, month: lists.month, plan, before, earlier })
  return {
    read: { question: said, json: serializeReaderQuery(reading) },
    reading,
    answer: answerTo(turn, reading, lists, before),
  }
}

/** Answers without a figure carry the reading of an older question along. */
function readBefore(history: Turn['history']): EarlierReading[] {
  const read = history.flatMap(({ state }) => (state?.read ? [state.read] : []))
  return [...new Map(read.map((each) => [each.question, each])).values()]
}

function answerTo(
  turn: Turn,
  reading: ReaderQuery,
  lists: ReaderLists,
  before: readonly EarlierReading[],
): Answer | null {
  const { said, context } = turn
  if (isDecisionQuestion(said) || !isQuerySubjectGrounded(reading, said, before)) return null
  const lookUp = mapReaderQuery(reading, lists, (name) => merchantMeant(turn, name))
  if (!lookUp) return null
  if ('priceOf' in lookUp) return priceOf(turn, lookUp.priceOf)
  const answer = runWorksheet(lookUp.query, context.runQuery)
  return answer.path === 'query' && doesWhatIsSaid(turn, lookUp.query) ? answer : null
}

/** Whether a reading leaves out nothing that was said. This model may know a word that no rule does, where it names a thing. */
function doesWhatIsSaid(turn: Turn, query: Worksheet): boolean {
  const mismatches = checkReading(turn.said, query, turn.plan, { told: toldBefore(turn) })
  return mismatches.every(({ field }) => field === 'words' && isNarrow(query))
}

/** The merchant of that name, with the others that the question means as well: the list has each of them by itself. */
function merchantMeant({ said, plan }: Turn, name: string): MerchantScope | null {
  const one = merchantScope(name, name, plan)
  const { scope } = readScope(said.toLowerCase(), plan, said)
  const isAmong =
    scope.kind === 'merchant' && one?.members?.every((member) => scope.members?.includes(member))
  return isAmong ? scope : one
}

function priceOf({ context }: Turn, { name, members = [] }: MerchantScope): Answer | null {
  const found = context.pricedCharges().filter(({ merchant }) => [name, ...members].includes(merchant))
  return found.length > 0 ? briefingAnswer('prices', () => pricesOf(found, 'any', false)) : null
}
