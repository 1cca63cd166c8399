import { readingChips } from '../../budget/query/reading-chips.ts'
import type { Worksheet } from '../../budget/query/worksheet.ts'
import type { WorksheetSummary } from '../../state/chat-items.ts'
import { suggestNextSteps } from '../worksheet/next-steps.ts'
import { figureFloor } from './figure-floor.ts'
import { finalState } from './final-state.ts'
import { inForm, inParts } from './in-form.ts'
import { nextQuestions } from './next-questions.ts'
import { releaseCheck } from './release-check.ts'
import { screenMonthLead } from './screen-month.ts'
import type { Turn } from './turn.ts'
import type { Answer, ChatAnswer } from './turn-records.ts'

/** Checks the figures of an answer, and makes of it what the chat shows and what the next question hears. */
export function finishAnswer(turn: Turn, given: Answer): ChatAnswer {
  const answer = figureFloor(turn, releaseCheck(turn, inParts(turn, given)))
  const told = inForm(turn, answer)
  const text = leadOf(turn, answer) + told.text
  const options = answer.path === 'clarify' ? answer.state?.pending?.options : undefined
  return {
    ...answer,
    text,
    tables: told.tables,
    followUps: options?.map(({ label }) => label) ?? [],
    newTurns: [{ role: 'assistant', text, state: finalState(answer, turn.last, hasFigures(answer)) }],
    leftOut: [],
    trail: [],
  }
}

/** Adds what can be asked next and changed about an answer. It takes a while, and of many answers one is told. */
export function withNextSteps(turn: Turn, answer: ChatAnswer): ChatAnswer {
  const { path, state, followUps } = answer
  return {
    ...answer,
    followUps: followUps.length > 0 ? followUps : nextQuestions(turn, answer),
    ...(state?.query && !state.pending && path !== 'clarify' && { worksheet: summaryOf(turn, state.query) }),
  }
}

/** What was counted, and what can be changed about it. A fault in the offers must not cost the answer. */
function summaryOf({ plan, context }: Turn, query: Worksheet): WorksheetSummary {
  const chips = readingChips(query)
  try {
    return { chips, controls: suggestNextSteps(query, plan, context.runQuery) }
  } catch (error) {
    console.error('the controls failed', error)
    return { chips, controls: [] }
  }
}

/** How the question was read, before a figure that could be taken for another. */
function leadOf(turn: Turn, answer: Answer): string {
  const { lead = turn.spelling } = answer
  if (!isFromLedger(answer)) return ''
  return screenMonthLead(turn, answer.state?.query) + lead
}

/** Whether an answer tells what the ledger holds. */
export function isFromLedger({ path }: Answer): boolean {
  return path === 'query' || path === 'budget' || path === 'briefing'
}

/** Whether an answer states anything that the ledger counted. */
export function hasFigures({ results, claims }: Answer): boolean {
  return Boolean(results?.length || claims?.length)
}
