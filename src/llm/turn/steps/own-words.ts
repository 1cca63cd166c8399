/*
 * Turns a model's text and tool calls into an answer, once the figures in that text are held
 * against the question and the results of the calls that succeeded. A look-up may be told by a
 * ready sentence in place of the model's. Text with figures that nothing backs gives way to a
 * refusal, and the rest is trimmed and filtered.
 */
import { filterAdvice } from '../../host/advice.ts'
import { cutRepetition, dropUnfinishedSentence } from '../../host/looping-text.ts'
import { guessingRefusalText, notLookedUpText, whichDataRefusalText } from '../../host/refusal-texts.ts'
import type { ToolChatResult } from '../../host/tool-chat.ts'
import { isDecisionQuestion } from '../../reader/decision-questions.ts'
import { listsSeveralRows, tellToolResult } from '../../written/tool-results.ts'
import { figuresGrounded, figuresInText, replaceNoAccessClaim } from '../text-guards.ts'
import type { Turn } from '../turn.ts'
import type { Answer } from '../turn-records.ts'

/** What a model that was made for this application says, where each of its figures was given to it. */
export function ownWords(
  { typed, context }: Turn,
  { text, calls }: ToolChatResult,
): Pick<Answer, 'text' | 'tables' | 'written'> | null {
  if (text === whichDataRefusalText && calls.length === 0) return null
  const done = calls.filter(({ result }) => !('error' in result))
  // Passing over calculate keeps a sum worked out afterwards from hiding the look-up before it.
  const lookUp = done.findLast(({ name }) => name !== 'calculate')
  const sentence = lookUp && tellToolResult(lookUp.name, lookUp.result, typed)?.text
  const tables = done.map(({ name, result }) => tellToolResult(name, result, typed)?.table ?? '').join('')
  const given = JSON.stringify(done.map(({ result }) => result))
  // A row in the wrong place, or one of many, reads as right as the others.
  const isOurs = sentence && (listsSeveralRows(lookUp.result) || !figuresGrounded(text, [given]))
  if (isOurs) return { text: sentence, written: sentence, tables }
  const figures = figuresInText(text)
  // With no call made, the question alone can back a figure. One figure of 100 or more decides the
  // refusal: 3 and 250 count as guessing, 3 by itself as not looked up.
  if (calls.length === 0 && figures.length > 0 && !figuresGrounded(text, [typed])) {
    return { text: figures.some((figure) => figure >= 100) ? guessingRefusalText : notLookedUpText }
  }
  // Trimmed before the next check, so a figure in a dropped tail brings on no refusal.
  const whole = dropUnfinishedSentence(cutRepetition(text))
  if (!figuresGrounded(whole, [typed, given])) return { text: guessingRefusalText }
  const seen = replaceNoAccessClaim(whole, context.ledgerFacts())
  const isDecision = isDecisionQuestion(typed)
  return { text: filterAdvice(typed, seen, { isDecision, given }), tables }
}
