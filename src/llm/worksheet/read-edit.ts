import type { RunQuery } from '../../budget/query/query-records.ts'
import { isMoneyIn, isPlan, plainTotal } from '../../budget/query/worksheet.ts'
import type { PlanContext } from '../../payloads/plan-context.ts'
import { asksForReason, setsMonthBesideOther } from '../reader/change-questions.ts'
import { asksWhatIsLeftOfPay } from '../reader/fact-patterns.ts'
import { isReaderWord } from '../reader/reader-words.ts'
import { userCapitalisation } from '../reader/spellings.ts'
import { words } from '../reader/wording.ts'
import { comparisonAfter, dropsComparison } from './comparison-after.ts'
import { boundsAsked } from './edit-rules/bounds.ts'
import { counts } from './edit-rules/counts.ts'
import { asksAnewWhatMoved, explanations, whatChanged } from './edit-rules/explain.ts'
import { flows } from './edit-rules/flows.ts'
import { accountGroups, groupings } from './edit-rules/groupings.ts'
import { kindAsked, otherInterest } from './edit-rules/kinds.ts'
import { measures } from './edit-rules/measures.ts'
import { newest } from './edit-rules/newest.ts'
import { plans } from './edit-rules/plans.ts'
import { rankings } from './edit-rules/rankings.ts'
import { rows } from './edit-rules/rows.ts'
import type { EditRule } from './edit-rules/rule.ts'
import { shareAsked } from './edit-rules/share.ts'
import { sorting } from './edit-rules/sorting.ts'
import { beforeTimes, timeAsked } from './edit-rules/times.ts'
import type { EditReading, WorksheetEdit } from './edits.ts'
import { leftWords, onlyFillerWords } from './filler-words.ts'
import { type FollowUp, type PartReading, withEdits } from './follow-up.ts'
import { followUpSentences } from './follow-up-text.ts'
import { leftOutAfter } from './left-out-after.ts'
import { namesTime } from './named-time.ts'
import { paycheckBeside } from './paycheck-beside.ts'
import { inOtherTime } from './pointed-things.ts'
import { thingsAfter } from './things-after.ts'
import { timeAfter } from './times-after.ts'
import type { Told } from './told.ts'
import { askForOtherName } from './unknown-names.ts'

/** Reads a follow-up as changes of the last answer; null when it says something that is none. */
export function readEdit(
  question: string,
  typed: string,
  before: Told,
  plan: PlanContext,
  runQuery: RunQuery,
): EditReading | null {
  if (asksWhatIsLeftOfPay(question) || asksAnewWhatMoved(question, before.query)) return null
  if (asksForReason(question) && setsMonthBesideOther(question, plan)) return null
  // What was expensive is no pay, whatever was told, and no target of a plan.
  const isOfTarget = isPlan(before.query) && before.query.scope.kind === 'category'
  const isOther =
    costly.test(question) && (isOfTarget || (isMoneyIn(before.query) && namesTime(question, plan)))
  const scope = isOfTarget ? before.query.scope : ({ kind: 'all' } as const)
  const query = isOther ? plainTotal('spend', scope, before.query.period) : before.query
  const told = isOther ? { ...before, query, entities: undefined } : before
  const edits: WorksheetEdit[] = isOther ? [{ op: 'delta', query }] : []
  let lead: string | undefined
  const sentences = followUpSentences(question)
  // "I was away until the 10th. How much after that?" names neither a shop nor the time that is asked about.
  if (sentences.length > 1 && circumstance.test(sentences[0].text)) return null
  for (const sentence of sentences) {
    const found = readSentence({ ...sentence, typed, told, plan, runQuery, edits })
    if (!found || !('edits' in found)) return found
    // "The first one, where?" is told by its row.
    if (told.query.groupBy === 'transaction' && picksOne(edits) && found.edits.every(isToldByRow)) continue
    edits.push(...(sentence.corrects ? inPlaceOfTime(found.edits, edits) : found.edits))
    lead ??= found.lead
  }
  if (edits.length === 0) return null
  const dated = inOwnYear(edits, question, told, plan)
  const inOrder = inOtherTime(dated, { told, runQuery }).toSorted(
    (one, other) => order.indexOf(one.op) - order.indexOf(other.op),
  )
  return { edits: inOrder, ...(lead && { lead }) }
}

const costly = words(
  '(most|least|more|less)? (expensive|dear|costly)|dearest|priciest|costliest|cheapest',
  '(biggest|largest|highest|smallest|top) (payment|purchase|expense|charge|bill)s?',
)

function picksOne(edits: readonly WorksheetEdit[]): boolean {
  return edits.some((edit) => edit.op === 'pick' && edit.position.count === 1)
}

function isToldByRow(edit: WorksheetEdit): boolean {
  return ['rows', 'measure'].includes(edit.op) || (edit.op === 'group' && edit.groupBy !== 'month')
}

const circumstance =
  /^(?:(?:i|we|he|she|they) (?:was|were|am|are|is|had|have|bought|paid|went|got)|my \p{L}+ (?:was|is|has|had|bought|paid|gave)|(?:that|it|this)(?:['’]s| is| was| (?:would|must|will|may|might) (?:be|have been)) (?:because|the|my|our|his|her))(?!\p{L})/u

/** "More than in April? I mean March" takes back the time that was set against the last answer. */
function inPlaceOfTime(edits: readonly WorksheetEdit[], before: readonly WorksheetEdit[]): WorksheetEdit[] {
  const compared = before.findLast((edit) => edit.op === 'compare')
  return edits.map((edit) =>
    edit.op === 'period' && compared?.compareWith ? { ...compared, compareWith: edit.period } : edit,
  )
}

/** "And what were the tickets on May 22?" behind another thing of last year asks anew, and that is the last May 22. */
function inOwnYear(
  edits: readonly WorksheetEdit[],
  question: string,
  told: Told,
  plan: PlanContext,
): readonly WorksheetEdit[] {
  const isNew = edits.some((edit) => edit.op === 'kind' || (edit.op === 'scope' && edit.replace))
  const times = edits.filter(({ op }) => op === 'period')
  if (!isNew || times.length !== 1) return edits
  const anew = { ...told, query: { ...told.query, period: { kind: 'all' } }, entities: undefined } as const
  const text = question.toLowerCase()
  // "Groceries in April vs March" names two times, both of their own year.
  const sides = edits.some((edit) => edit.op === 'compare') ? comparisonAfter(text, anew, plan) : null
  const period = sides?.period ?? timeAfter(text, anew, plan)?.period
  // "So far" is the time that was told.
  if (!period || period.kind === 'all') return edits
  return edits.map((edit) => {
    if (edit.op === 'compare' && sides?.period) return { ...edit, compareWith: sides.compareWith }
    return edit.op === 'period' ? { ...edit, period } : edit
  })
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
  if (!onlyFillerWords(followUp.text)) return unknownThing(followUp, sentence.text)
  // "The second one, what was it?" says nothing more behind its comma.
  return edits.length > 0 || sentence.edits.length > 0 ? { edits, ...(lead && { lead }) } : null
}

const leadsToName =
  /(?:^|\s)(?:and|what about|how about|also|plus|or|only|just|at|on|in|from|to|for|the|no|was|is)[\s,]+(?:(?:the|my|at|on|in|from)\s+)*$/i
const leadsToGroups = /^\s+(?:broken down\s+)?(?:by|per)\s/i
const kindOfThing = /^(?:account|card|category|merchant|shop|store)$/

/** "And Zorblax?", "Zorblax by month", "how much of it was delivery?": what could only be a name is asked about. */
function unknownThing({ text, typed, plan, edits }: FollowUp, asked: string): EditReading | null {
  const words = leftWords(asked)
  // "Corner Bocks" is no Corner Books, though its first word is.
  const isPart = edits.at(-1)?.op === 'scope' && words.join(' ') === asked
  const all = isPart ? words : leftWords(text)
  const left = all.length > 1 && kindOfThing.test(all.at(-1)!) ? all.slice(0, -1) : all
  const at = typed.toLowerCase().indexOf(left.join(' '))
  const isNamed =
    (at > 0 && leadsToName.test(typed.slice(0, at))) ||
    (at >= 0 && leadsToGroups.test(typed.slice(at + left.join(' ').length)))
  const isName =
    left.length <= 3 &&
    isNamed &&
    left.every((word) => !isReaderWord(word)) &&
    (isPart || onlyFillerWords(text.replace(all.join(' '), ' ')))
  if (!isName) return null
  const name = userCapitalisation(left.join(' '), typed)
  return { clarify: askForOtherName(name, plan), pending: { token: name, kind: 'account' } }
}

type Part = (followUp: FollowUp) => PartReading

/** Read in this order, each from what the one before has left. */
const parts: readonly Part[] = [
  whatChanged,
  byRules(explanations),
  (followUp) => (dropsComparison(followUp.text) ? comparison(followUp) : null),
  leftOutAfter,
  comparison,
  boundsAsked,
  shareAsked,
  byRules(beforeTimes),
  timeAsked,
  otherInterest,
  byRules([...accountGroups, ...flows]),
  kindAsked,
  thingsAfter,
  byRules([...sorting, ...plans, ...newest, ...rankings, ...counts, ...groupings, ...rows, ...measures]),
]

function comparison({ text, told, plan, runQuery }: FollowUp): PartReading {
  const found = comparisonAfter(text, told, plan)
  if (!found) return null
  const { rest, lead, ...named } = found
  const beside = named.compareWith ? paycheckBeside(told.query, named.compareWith, runQuery) : null
  const { period, ...compared } = { ...named, ...beside }
  const edits: WorksheetEdit[] = [
    ...(period ? [{ op: 'period', period } as const] : []),
    { op: 'compare', ...compared },
  ]
  return { edits, rest, ...(lead && { lead }) }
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
