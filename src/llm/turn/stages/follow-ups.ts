import { explainAnswer } from '../../worksheet/explain-answer.ts'
import { readEdit } from '../../worksheet/read-edit.ts'
import { runWorksheet } from '../../worksheet/run-worksheet.ts'
import { editWorksheet } from '../../worksheet/worksheet-turn.ts'
import { askFor, offerChoice, optionLine } from '../asking-back.ts'
import { toldBefore } from '../told-before.ts'
import type { Stage, Turn } from '../turn.ts'
import type { Answer } from '../turn-records.ts'
import { readWholeQuestion } from '../whole-question.ts'

/** Changes the last answer: "and in April?", "without rent", "the second biggest". */
export const followUps: Stage = {
  name: 'followUps',
  when: (turn) => turn.last?.query !== undefined && !isWhole(turn),
  steps: [edit],
}

/** A whole question that leaves something open can still be read as a change of the last answer. */
function isWhole(turn: Turn): boolean {
  const reading = readWholeQuestion(turn)
  return reading !== null && 'worksheet' in reading
}

function edit(turn: Turn): Answer | null {
  const { question, typed, last, plan, context } = turn
  const told = toldBefore(turn)!
  const reading = readEdit(question, typed, told, plan, context.runQuery)
  if (!reading) return null
  if ('clarify' in reading) {
    const { clarify, pending } = reading
    return { path: 'clarify', text: clarify, state: pending ? askFor(turn, pending) : last }
  }
  if ('choice' in reading) {
    const { question: text, options } = reading.choice
    return { path: 'clarify', text: `${text} ${optionLine(options)}`, state: offerChoice(turn, options) }
  }
  const { edits, lead } = reading
  turn.trail.push(edits.map(({ op }) => op).join(' + '))
  const changes = edits.filter(({ op }) => op !== 'explain')
  const edited = editWorksheet(told.query, changes, plan)
  if ('clarify' in edited) return { path: 'clarify', text: edited.clarify, state: last }
  if (changes.length < edits.length) return { ...explainAnswer(edited, context.runQuery), readAs: '' }
  // Each of its words has become an edit, so none is left to be compared with the worksheet.
  return { ...runWorksheet(edited, context.runQuery), readAs: '', ...(lead !== undefined && { lead }) }
}
