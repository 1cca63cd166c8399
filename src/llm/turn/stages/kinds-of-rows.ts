import type { Worksheet } from '../../../budget/query/worksheet.ts'
import type { PlanContext } from '../../../payloads/plan-context.ts'
import { isDecisionQuestion } from '../../reader/decision-questions.ts'
import { type AskedKind, askedKindIn } from '../../worksheet/asked-kinds.ts'
import { kindWorksheet } from '../../worksheet/kind-worksheet.ts'
import { namesPeriod } from '../../worksheet/named-time.ts'
import { noFigure, runWorksheet } from '../../worksheet/run-worksheet.ts'
import { askFor } from '../asking-back.ts'
import { joinAnswers } from '../steps/joined-answers.ts'
import { inLastPeriod } from '../steps/last-period.ts'
import { opening } from '../steps/whole-question.ts'
import type { Stage, Turn } from '../turn.ts'
import type { Answer } from '../turn-records.ts'

/**
 * Whole questions about fees, interest, refunds, pay, cash and payments: rows of many categories, or of none that is
 * spent. Behind an answer "any refunds?" is about the shop that was told.
 */
export const kindsOfRows: Stage = {
  name: 'kindsOfRows',
  when: ({ last, question, plan }) => !last?.query || (opening.test(question) && standsAlone(question, plan)),
  steps: [figureOfKind],
}

/** Those that changed no answer. */
export const shortKindsOfRows: Stage = { name: 'shortKindsOfRows', steps: [figureOfKind] }

/** Behind an answer these are asked of the shop or the time that it told. */
const goingOn: ReadonlySet<AskedKind> = new Set([
  'bonus',
  'refunds',
  'fees',
  'interest',
  'interest earned',
  'deposits',
])

function standsAlone(question: string, plan: PlanContext): boolean {
  const kind = askedKindIn(question, plan)?.kind
  // "The fees on it this year" are those of the account that was told.
  if (/\bon (?:it|them|that card|those cards)\b/i.test(question)) return false
  // "The same months last year" are those of the last answer.
  if (/\bthe same (?:months?|time|period|quarter)\b/i.test(question)) return false
  return kind !== undefined && (!goingOn.has(kind) || namesPeriod(question, plan))
}

function figureOfKind(turn: Turn): Answer | null {
  const { question, plan, said, typed, context } = turn
  if (isDecisionQuestion(said)) return null
  const reading = kindWorksheet(question, plan, typed)
  if (!reading) return null
  if ('clarify' in reading) {
    const { clarify, pending } = reading
    return { path: 'clarify', text: clarify, state: pending ? askFor(turn, pending) : noFigure }
  }
  const { kinds, isOpen, hasPeriod, readAs } = reading
  const timed = kinds.map(({ worksheet }) => (hasPeriod ? worksheet : inLastPeriod(turn, worksheet)))
  const inMonth = timed.map((worksheet) => runWorksheet(worksheet, context.runQuery))
  const isFound = hasPeriod || (isOpen && !inMonth.every(isNothing))
  const answers = inMonth.map((answer, at) =>
    isFound || timed[at].compare !== 'none' || !isNothing(answer)
      ? answer
      : withHistory(answer, timed[at], turn),
  )
  const found = answers.filter((answer) => !isNothing(answer))
  return { ...joinAnswers(isOpen && found.length > 0 ? found : answers), readAs }
}

function isNothing({ results }: Answer): boolean {
  return results?.[0]?.empty === true
}

/** Such rows are rare: where the month has none, nobody asked for the month. */
function withHistory(nothing: Answer, worksheet: Worksheet, { context }: Turn): Answer {
  const answer = runWorksheet({ ...worksheet, period: { kind: 'all' } }, context.runQuery)
  if (isNothing(answer) || answer.path !== 'query') return answer
  return joinAnswers([{ ...answer, text: `${firstSentence(nothing.text)} ${answer.text}` }])
}

function firstSentence(text: string): string {
  return /^.*?\.(?=\s|$)/s.exec(text)?.[0] ?? text
}
