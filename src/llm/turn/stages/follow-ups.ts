import { changedFields } from '../../../budget/query/worksheet-fields.ts'
import { lastText } from '../../host/continuing.ts'
import { readWithPreviousQuestion } from '../../reader/read-question.ts'
import { words } from '../../reader/wording.ts'
import { editWorksheet } from '../../worksheet/apply-edit.ts'
import type { WorksheetEdit } from '../../worksheet/edits.ts'
import { explainAnswer } from '../../worksheet/explain-answer.ts'
import { followUpSentences } from '../../worksheet/follow-up-text.ts'
import { withoutIdleExclusions } from '../../worksheet/left-out.ts'
import { nearNames } from '../../worksheet/near-names.ts'
import { worksheetHasFigures } from '../../worksheet/near-worksheets.ts'
import { runInAnyTime } from '../../worksheet/other-times.ts'
import { readEdit } from '../../worksheet/read-edit.ts'
import { checkReading } from '../../worksheet/reading-check.ts'
import { noFigure, runWorksheet } from '../../worksheet/run-worksheet.ts'
import { rowAlone } from '../../worksheet/told-part.ts'
import { notInLedger } from '../../worksheet/unknown-names.ts'
import { asMoneyWent } from '../../worksheet/which-figure.ts'
import { askFor, offerChoice, optionLine, withNameFor } from '../asking-back.ts'
import { inLastPeriod } from '../steps/last-period.ts'
import { readWithRewording } from '../steps/reworded-question.ts'
import { toldBefore } from '../told-before.ts'
import type { Stage, Turn } from '../turn.ts'
import type { Answer } from '../turn-records.ts'

/** Changes the last answer: "and in April?", "without rent", "the second biggest". */
export const followUps: Stage = {
  name: 'followUps',
  when: (turn) => turn.last?.query !== undefined && !isWhole(turn),
  steps: [edit, clearer],
}

/** A whole question that leaves something open can still be read as a change of the last answer. */
function isWhole(turn: Turn): boolean {
  const reading = readWithRewording(turn)
  return reading !== null && 'worksheet' in reading
}

function edit(turn: Turn): Answer | null {
  const { question, typed, last, plan, context } = turn
  const told = toldBefore(turn)!
  const reading = readEdit(question, typed, told, plan, context.runQuery)
  if (!reading) return null
  if ('clarify' in reading) {
    const { clarify, pending } = reading
    return pending ? askForName(turn, clarify, pending) : { path: 'clarify', text: clarify, state: last }
  }
  if ('choice' in reading) {
    const { question: text, options } = reading.choice
    return { path: 'clarify', text: `${text} ${optionLine(options)}`, state: offerChoice(turn, options) }
  }
  const { edits, lead } = reading
  turn.trail.push(`read as ${edits.map(({ op }) => op).join(' + ')}`)
  const changes = edits.filter(({ op }) => op !== 'explain')
  const more = moreOfRow(turn, edits)
  if (more) return more
  const changed = editWorksheet(told.query, changes, plan)
  if ('clarify' in changed) return { path: 'clarify', text: changed.clarify, state: last }
  const isOther = edits.some(({ op }) => op === 'scope') && !edits.some(({ op }) => op === 'exclude')
  const kept = isOther ? withoutIdleExclusions(changed, context.runQuery) : changed
  const edited = (isOther && asMoneyWent(question, kept, context.runQuery)) || kept
  const front = lead === undefined ? {} : { lead }
  if (changes.length < edits.length)
    return { ...explainAnswer(edited, context.runQuery), readAs: '', ...front }
  const named =
    edits.some(({ op }) => op === 'scope' || op === 'kind') && !edits.some(({ op }) => op === 'period')
  const answer = named
    ? runInAnyTime(edited, question, context.runQuery)
    : runWorksheet(edited, context.runQuery)
  // What no ledger can tell has not changed what was told.
  const state = answer.path === 'decline' ? last : answer.state
  // Each of its words has become an edit, so none is left to be compared with the worksheet.
  return { ...answer, state, readAs: '', ...front }
}

const regroups = words('by|per|each|every|split|break|months?')

/** "Which card was that?" behind the biggest purchase is about that one, and "the next one" still goes on from the ranking. */
function moreOfRow(
  { question, last, context }: Turn,
  [edit, ...others]: readonly WorksheetEdit[],
): Answer | null {
  if (edit.op !== 'group' || others.length > 0 || regroups.test(question)) return null
  const row = rowAlone(last!.query!, context.runQuery)
  return (
    row && { ...runWorksheet({ ...row, groupBy: edit.groupBy }, context.runQuery), readAs: '', state: last }
  )
}

/** Offers the names that are near to one which the ledger lacks. */
function askForName(turn: Turn, text: string, asked: { token: string; kind: 'account' }): Answer {
  const { question, typed, plan, context } = turn
  const told = toldBefore(turn)!
  const options = nearNames(asked.token, plan).flatMap((label) => {
    const [named, written] = [question, typed].map((each) => withNameFor(asked.token, label, each))
    const reading = readEdit(named, written, told, plan, context.runQuery)
    const query = reading && 'edits' in reading ? editWorksheet(told.query, reading.edits, plan) : null
    return query && !('clarify' in query) && worksheetHasFigures(query, context.runQuery)
      ? [{ label, query }]
      : []
  })
  if (options.length > 0) {
    const question = `${notInLedger(asked.token)} Did you mean ${optionLine(options)}?`
    return { path: 'clarify', text: question, state: offerChoice(turn, options, asked.token) }
  }
  // What is asked next is about that name, and not about what was told before it.
  const { pending } = askFor(turn, asked)
  return { path: 'clarify', text, state: { ...noFigure, pending } }
}

/** "I mean for the car" behind "gas in May?" says the last question more clearly. */
function clearer(turn: Turn): Answer | null {
  const [sentence, ...others] = followUpSentences(turn.question)
  const previous = lastText(turn.history, 'user')
  if (!sentence?.corrects || others.length > 0 || previous === undefined) return null
  const question = `${previous.replace(/[?.!\s]+$/, '')} ${sentence.text}`
  const worksheet = readWithPreviousQuestion(sentence.text, previous, turn.plan)
  if (!worksheet || checkReading(question, worksheet, turn.plan).length > 0) return null
  const dated = inLastPeriod(turn, worksheet)
  // Who said no and reads the same again has not been understood.
  const isSame = turn.last?.query && changedFields(dated, turn.last.query).length === 0
  if (isSame && /^\s*no/i.test(turn.question)) return null
  return { ...runWorksheet(dated, turn.context.runQuery), readAs: question }
}
