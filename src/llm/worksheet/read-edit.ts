import { displayMerchant } from '../../budget/names/display-name.ts'
import { nameInAnswer } from '../../budget/names/name-in-answer.ts'
import type { RunQuery } from '../../budget/query/query-records.ts'
import type { PlanContext } from '../../payloads/plan-context.ts'
import { readAmountBounds, withoutAmountBounds } from '../reader/amount-bounds.ts'
import { isReaderWord } from '../reader/reader-words.ts'
import { userCapitalisation } from '../reader/spellings.ts'
import { blank } from '../reader/text-spans.ts'
import { words } from '../reader/wording.ts'
import { askedKindIn } from './asked-kinds.ts'
import { comparisonAfter, dropsComparison } from './comparison-after.ts'
import { explanations } from './edit-rules/explain.ts'
import { counts, flows, measures } from './edit-rules/measures.ts'
import { plans } from './edit-rules/plans.ts'
import { rankings } from './edit-rules/rankings.ts'
import { accountGroups, groupings, insideMonth, newest, rows } from './edit-rules/rows.ts'
import type { EditRule } from './edit-rules/rule.ts'
import type { EditReading, WorksheetEdit } from './edits.ts'
import { leftWords, onlyFillerWords } from './filler-words.ts'
import type { FollowUp, PartReading } from './follow-up.ts'
import { followUpSentences } from './follow-up-text.ts'
import { leftOutAfter } from './left-out-after.ts'
import { thingsAfter } from './things-after.ts'
import { timeAfter } from './times-after.ts'
import type { Told } from './told.ts'
import { notInLedger } from './unknown-names.ts'

/** Reads a follow-up as changes of the last answer; null when it says something that is none. */
export function readEdit(
  question: string,
  typed: string,
  told: Told,
  plan: PlanContext,
  runQuery: RunQuery,
): EditReading | null {
  const edits: WorksheetEdit[] = []
  let lead: string | undefined
  for (const sentence of followUpSentences(question)) {
    const found = readSentence({ ...sentence, typed, told, plan, runQuery, edits })
    if (!found || !('edits' in found)) return found
    edits.push(...found.edits)
    lead ??= found.lead
  }
  if (edits.length === 0) return null
  const inOrder = edits.toSorted((one, other) => order.indexOf(one.op) - order.indexOf(other.op))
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
    const text = found.rest.replace(/\s+/g, ' ').trim()
    followUp = { ...followUp, text, edits: [...followUp.edits, ...found.edits] }
    lead ??= found.lead
  }
  const edits = followUp.edits.slice(sentence.edits.length)
  if (!onlyFillerWords(followUp.text)) return unknownThing(followUp)
  return edits.length > 0 ? { edits, ...(lead && { lead }) } : null
}

const namesOnly = /^\W*(?:and|what about|how about|also|plus|or|only|just|at|on|in|from|the|no)\b/i

/** "And Zorblax?": what could only be a name is asked about. */
function unknownThing({ text, typed, plan }: FollowUp): EditReading | null {
  const left = leftWords(text)
  const isName =
    namesOnly.test(typed) &&
    left.length <= 3 &&
    left.every((word) => !isReaderWord(word)) &&
    onlyFillerWords(text.replace(left.join(' '), ' '))
  if (!isName) return null
  const name = userCapitalisation(left.join(' '), typed)
  const example = [
    plan.categories[0] && `"in ${nameInAnswer(plan.categories[0])}"`,
    plan.merchants[0] && `"at ${nameInAnswer(displayMerchant(plan.merchants[0]) || plan.merchants[0])}"`,
  ]
  const examples = example.filter((each) => each !== undefined).join(' or ')
  return {
    clarify: `${notInLedger(name)}${examples && ` Name one, for example ${examples}.`}`,
    pending: { token: name, kind: 'account' },
  }
}

type Part = (followUp: FollowUp) => PartReading

/** Read in this order, each from what the one before has left. */
const parts: readonly Part[] = [
  (followUp) => (dropsComparison(followUp.text) ? comparison(followUp) : null),
  leftOutAfter,
  comparison,
  bounds,
  (followUp) => shapes(followUp, insideMonth),
  time,
  (followUp) => shapes(followUp, [...accountGroups, ...flows]),
  kind,
  thingsAfter,
  (followUp) => shapes(followUp, shapeRules),
]

function comparison({ text, told, plan }: FollowUp): PartReading {
  const found = comparisonAfter(text, told, plan)
  if (!found) return null
  const { rest, period, ...compared } = found
  const edits: WorksheetEdit[] = [
    ...(period ? [{ op: 'period', period } as const] : []),
    { op: 'compare', ...compared },
  ]
  return { edits, rest }
}

const onlyBound = words('only|just')

function bounds({ text, plan }: FollowUp): PartReading {
  const found = readAmountBounds(text, plan)
  if (!found) return null
  const { minAmount, minInclusive = false, maxAmount, maxInclusive = false } = found
  const replace = onlyBound.test(text) && { replace: true as const }
  const edits: WorksheetEdit[] = []
  if (minAmount !== undefined) {
    edits.push({ op: 'threshold', bound: 'min', amount: minAmount, inclusive: minInclusive, ...replace })
  }
  if (maxAmount !== undefined) {
    const isSecond = edits.length > 0
    edits.push({
      op: 'threshold',
      bound: 'max',
      amount: maxAmount,
      inclusive: maxInclusive,
      ...(!isSecond && replace),
    })
  }
  return { edits, rest: withoutAmountBounds(text, plan) }
}

/** "Show me August" wants no list. */
const toLook = /^\s*(?:show|check|see|look at|try|give|take)(?: me)?\s*$/

function time({ text, told, plan }: FollowUp): PartReading {
  const found = timeAfter(text, told, plan)
  if (!found) return null
  const { rest, ...named } = found
  return { edits: [{ op: 'period', ...named }], rest: rest.replace(toLook, '') }
}

const howMany = words('how (many|often)|count|number of')

/** "And fees?", "what did I return". */
function kind({ text, plan }: FollowUp): PartReading {
  const found = askedKindIn(text, plan)
  if (!found) return null
  // "Any fees for that?" behind a number of rows asks how much they were.
  const money: WorksheetEdit[] = howMany.test(text) ? [] : [{ op: 'measure', metric: 'money' }]
  return { edits: [{ op: 'kind', kind: found.kind }, ...money], rest: blank(text, found) }
}

const shapeRules = [
  ...explanations,
  ...plans,
  ...newest,
  ...rankings,
  ...counts,
  ...groupings,
  ...rows,
  ...measures,
]

/** How it is to be told. A text can ask for two things: "by month, on average". */
function shapes(followUp: FollowUp, rules: readonly EditRule[]): PartReading {
  const edits: WorksheetEdit[] = []
  let { text } = followUp
  let lead: string | undefined
  for (const rule of rules) {
    if (text.trim() === '' || (edits.length > 0 && onlyFillerWords(text))) break
    const match = rule.says.exec(text)
    const found = match && rule.edits({ ...followUp, text, edits: [...followUp.edits, ...edits] }, match)
    if (!found) continue
    if ('clarify' in found) return found
    edits.push(...found)
    // "What do I usually spend per visit" says it twice.
    for (let said: RegExpExecArray | null = match; said; said = rule.says.exec(text)) {
      text = text.replace(said[0], ' ')
    }
    lead ??= rule.lead
  }
  return edits.length === 0 ? null : { edits, rest: text, ...(lead && { lead }) }
}
