import { nameInAnswer } from '../../../budget/names/name-in-answer.ts'
import type { PlanContext } from '../../../payloads/plan-context.ts'
import { wayAsked } from '../../reader/change-questions.ts'
import { readNameCorrection } from '../../reader/entity-questions.ts'
import { asksPlannedIncome } from '../../reader/plan-patterns.ts'
import { words } from '../../reader/wording.ts'
import { editWorksheet } from '../../worksheet/apply-edit.ts'
import type { WorksheetEdit } from '../../worksheet/edits.ts'
import { explainAnswer } from '../../worksheet/explain-answer.ts'
import { onlyBought, withoutIdleExclusions } from '../../worksheet/left-out.ts'
import { runInAnyTime } from '../../worksheet/other-times.ts'
import { readEdit } from '../../worksheet/read-edit.ts'
import { runWorksheet } from '../../worksheet/run-worksheet.ts'
import { rowAlone } from '../../worksheet/told-part.ts'
import { asMoneyWent } from '../../worksheet/which-figure.ts'
import { offerChoice, optionLine } from '../asking-back.ts'
import { byEach } from '../steps/each-day.ts'
import { readWithRewording } from '../steps/reworded-question.ts'
import { toldBefore } from '../told-before.ts'
import type { Stage, Turn } from '../turn.ts'
import type { Answer } from '../turn-records.ts'

/** Changes the last answer: "and in April?", "without rent", "the second biggest". */
export const followUps: Stage = {
  name: 'followUps',
  when: (turn) => turn.last?.query !== undefined && !asksPlannedIncome(turn.question) && !isWhole(turn),
  steps: [edit],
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
  if ('clarify' in reading) return { path: 'clarify', kind: 'refused', text: reading.clarify, state: last }
  if ('choice' in reading) {
    const { question: text, options } = reading.choice
    // Whoever picks none, and asks "and restaurants?", still goes on from what was told.
    const state = { ...last, ...offerChoice(turn, options) }
    return { path: 'clarify', text: `${text} ${optionLine(options)}`, state }
  }
  const { edits, lead } = reading
  turn.trail.push(`read as ${edits.map(({ op }) => op).join(' + ')}`)
  const changes = edits.filter(({ op }) => op !== 'explain')
  const more = moreOfRow(turn, edits)
  if (more) return more
  const changed = editWorksheet(told.query, changes, plan)
  if ('clarify' in changed) {
    return { path: 'clarify', kind: 'refused', text: changed.clarify, state: last }
  }
  const isOther = edits.some(({ op }) => op === 'scope') && !edits.some(({ op }) => op === 'exclude')
  const kept = isOther ? withoutIdleExclusions(changed, context.runQuery) : changed
  const asked = (isOther && asMoneyWent(question, kept, context.runQuery)) || kept
  const edited = onlyBought(asked, question, plan, context.runQuery)
  const confirmed = lead ?? confirmName(question, plan)
  const front = confirmed === undefined ? {} : { lead: confirmed }
  // "How did you get that by month?" wants the months.
  const isGrouped = edits.some(({ op }) => op === 'group')
  if (changes.length < edits.length && !isGrouped) {
    const way = wayAsked(question)
    return { ...explainAnswer(edited, context.runQuery, way), readAs: '', ...front }
  }
  // "And only for groceries?" behind an amount a week asks for theirs.
  const isSameFigure = edits.every(({ op }) => otherRows.has(op))
  const each = last?.each && isSameFigure ? byEach(turn, edited, last.each) : null
  if (each) return { ...each, readAs: '', ...front }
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

/** "No, Orbit is a merchant" wants to hear that it is one, and its figure. */
function confirmName(question: string, plan: PlanContext): string | undefined {
  const correction = readNameCorrection(question, plan)
  if (!correction) return undefined
  const { kind, name } = correction
  return `${nameInAnswer(name)} is ${kind === 'account' ? 'an' : 'a'} ${kind}, yes. `
}

/** They change what is counted, and not how it is told. */
const otherRows: ReadonlySet<WorksheetEdit['op']> = new Set(['scope', 'period', 'exclude', 'include'])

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
