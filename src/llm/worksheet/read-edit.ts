import type { RunQuery } from '../../budget/query/query-records.ts'
import { plainTotal } from '../../budget/query/worksheet.ts'
import type { PlanContext } from '../../payloads/plan-context.ts'
import { asksWhyMonth } from '../reader/change-questions.ts'
import { bothEnds } from '../reader/ranking.ts'
import { plans } from './edit-rules/beside-plan.ts'
import { boundsAsked } from './edit-rules/bounds.ts'
import { comparisonAsked, onItsOwn } from './edit-rules/comparisons.ts'
import { counts } from './edit-rules/counts.ts'
import { explanations } from './edit-rules/explain.ts'
import { flows } from './edit-rules/flows.ts'
import { accountGroups, groupings } from './edit-rules/groupings.ts'
import { kindAsked } from './edit-rules/kinds.ts'
import { leftOutAsked } from './edit-rules/left-out-asked.ts'
import { newest } from './edit-rules/newest.ts'
import { measures, paidOff } from './edit-rules/other-measures.ts'
import { listedInOtherTime } from './edit-rules/pointed-things.ts'
import { rankings } from './edit-rules/rankings.ts'
import { rows } from './edit-rules/rows.ts'
import type { EditRule } from './edit-rules/rule.ts'
import { sorting } from './edit-rules/sorting.ts'
import { thingsAsked } from './edit-rules/things-asked.ts'
import { beforeTimes, timeAsked } from './edit-rules/times.ts'
import type { EditReading, WorksheetEdit } from './edits.ts'
import { onlyFillerWords } from './filler-words.ts'
import { type FollowUp, type PartReading, withEdits } from './follow-up.ts'
import { followUpSentences } from './follow-up-text.ts'
import type { Told } from './told.ts'

type Part = (followUp: FollowUp) => PartReading

/** Who understands what of a follow-up, in this order: each reads the text that those before it have left. */
const parts: readonly Part[] = [
  // "Why?"
  byRules([...explanations, onItsOwn]),
  // "How much is on it now?"
  byRules(beforeTimes),
  // "Without rent", "put it back"
  leftOutAsked,
  // "Is that more than in March?"
  comparisonAsked,
  // "Only over $50"
  boundsAsked,
  // "And in April?"
  timeAsked,
  // "On which card?", "and what came in?"
  byRules([...accountGroups, ...flows]),
  // "Any fees?"
  kindAsked,
  // "When did I last pay it?" behind what is owed
  byRules(paidOff),
  // "And groceries?", "what did I pay there?"
  thingsAsked,
  // "By date", "how much is left?", "the last one", "the second biggest", "how often?", "by month", "list them", "in total"
  byRules([...sorting, ...plans, ...newest, ...rankings, ...counts, ...groupings, ...rows, ...measures]),
]

/** Reads a follow-up, like "and in April?", as changes of the last answer. Null when it says something that is none. */
export function readEdit(
  question: string,
  typed: string,
  told: Told,
  plan: PlanContext,
  runQuery: RunQuery,
): EditReading | null {
  // "Why was April higher than March?" is a question of its own, and two figures are no change of one.
  if (asksWhyMonth.test(question) || bothEnds.test(question)) return null
  const edits: WorksheetEdit[] = []
  let lead: string | undefined
  for (const sentence of followUpSentences(question)) {
    const found = readSentence({ ...sentence, typed, told, plan, runQuery, edits })
    if (!found || !('edits' in found)) return found
    edits.push(...found.edits)
    lead ??= found.lead
  }
  if (edits.length === 0) return null
  // "Coffee, how much this year?" behind what was paid with a card is a question of its own.
  const isWhole =
    edits.some((edit) => edit.op === 'scope' && edit.replace && !edit.account) &&
    edits.some((edit) => edit.op === 'measure' && edit.metric === 'money') &&
    edits.some(({ op }) => op === 'period') &&
    edits.every(({ op }) => op !== 'kind' && op !== 'delta')
  if (isWhole) edits.push({ op: 'delta', query: plainTotal('spend', { kind: 'all' }, told.query.period) })
  // "And groceries in April?" behind the fees of 2025 asks anew, and means the last April.
  const isNew = edits.some((edit) => edit.op === 'kind' || (edit.op === 'scope' && edit.replace))
  if (isNew && told.query.period.kind !== 'all') {
    const anyTime: Told = { ...told, query: { ...told.query, period: { kind: 'all' } }, entities: undefined }
    const anew = readEdit(question, typed, anyTime, plan, runQuery)
    const isDated = (edit: WorksheetEdit) => edit.op === 'period' && edit.period.kind !== 'all'
    if (anew && 'edits' in anew && anew.edits.some(isDated)) return anew
  }
  const inOrder = listedInOtherTime(edits, { told, runQuery }).toSorted(
    (one, other) => order.indexOf(one.op) - order.indexOf(other.op),
  )
  return { edits: inOrder, ...(lead && { lead }) }
}

/** First what is counted, then how it is told. */
const order: readonly WorksheetEdit['op'][] = [
  ...(['delta', 'metric', 'kind', 'scope', 'period', 'include', 'exclude', 'threshold'] as const),
  ...(['measure', 'aggregate', 'next', 'group', 'rows', 'sort', 'pick', 'compare', 'explain'] as const),
]

function readSentence(sentence: FollowUp): EditReading | null {
  let followUp = sentence
  let lead: string | undefined
  for (const part of parts) {
    const found = part(followUp)
    if (!found) continue
    if (!('rest' in found)) return found
    followUp = withEdits(followUp, found.edits, found.rest)
    lead ??= found.lead
  }
  const edits = followUp.edits.slice(sentence.edits.length)
  if (!onlyFillerWords(followUp.text)) return null
  // "The second one, what was it?" says nothing more behind its comma.
  return edits.length > 0 || sentence.edits.length > 0 ? { edits, ...(lead && { lead }) } : null
}

function byRules(rules: readonly EditRule[]): Part {
  return (followUp) => applyRules(followUp, rules)
}

/** A text can ask for two things: "by month, on average". */
function applyRules(asked: FollowUp, rules: readonly EditRule[]): PartReading {
  let followUp = asked
  let lead: string | undefined
  for (const rule of rules) {
    const { text, edits } = followUp
    if (text === '' || (edits.length > asked.edits.length && onlyFillerWords(text))) break
    const match = rule.says.exec(text)
    const found = match && rule.edits(followUp, match)
    if (!found) continue
    if (!Array.isArray(found)) return found
    // "What do I usually spend per visit" says it twice.
    let rest = text
    for (let said: RegExpExecArray | null = match; said; said = rule.says.exec(rest)) {
      rest = rest.replace(said[0], ' ')
    }
    followUp = withEdits(followUp, found, rest)
    lead ??= rule.lead
  }
  const edits = followUp.edits.slice(asked.edits.length)
  return edits.length === 0 && followUp.text === asked.text
    ? null
    : { edits, rest: followUp.text, ...(lead && { lead }) }
}
