import { isDeepStrictEqual } from 'node:util'
import { currencySymbolPattern, currencyWordsPattern } from '../../budget/money/money-text.ts'
import type { RunQuery } from '../../budget/query/query-records.ts'
import {
  isMoneyIn,
  isPlan,
  isState,
  type Worksheet,
  withAllRows,
  withoutComparison,
} from '../../budget/query/worksheet.ts'
import type { PlanContext } from '../../payloads/plan-context.ts'
import { readAmountBounds, withoutAmountBounds } from '../reader/amount-bounds.ts'
import { asksWhatIsLeftOfPay } from '../reader/fact-patterns.ts'
import { nameOfFee } from '../reader/fee-names.ts'
import { nameKey } from '../reader/name-forms.ts'
import { isReaderWord } from '../reader/reader-words.ts'
import { userCapitalisation } from '../reader/spellings.ts'
import { blank } from '../reader/text-spans.ts'
import { byRegion, whole, words } from '../reader/wording.ts'
import { askedKindIn } from './asked-kinds.ts'
import { comparisonAfter, dropsComparison } from './comparison-after.ts'
import { explanations, whatChanged } from './edit-rules/explain.ts'
import { counts, flows, measures } from './edit-rules/measures.ts'
import { plans } from './edit-rules/plans.ts'
import { rankings } from './edit-rules/rankings.ts'
import { accountGroups, beforeTimes, groupings, newest, rows } from './edit-rules/rows.ts'
import type { EditRule } from './edit-rules/rule.ts'
import { sorting } from './edit-rules/sorting.ts'
import type { EditReading, WorksheetEdit } from './edits.ts'
import { leftWords, onlyFillerWords } from './filler-words.ts'
import { type FollowUp, hasEdit, type PartReading, withEdits } from './follow-up.ts'
import { followUpSentences } from './follow-up-text.ts'
import { meantKinds } from './kind-worksheet.ts'
import { leftOutAfter } from './left-out-after.ts'
import { resolveThing } from './things.ts'
import { inOtherTime, thingsAfter } from './things-after.ts'
import { timeAfter } from './times-after.ts'
import type { Told } from './told.ts'
import { askForOtherName } from './unknown-names.ts'

/** Reads a follow-up as changes of the last answer; null when it says something that is none. */
export function readEdit(
  question: string,
  typed: string,
  told: Told,
  plan: PlanContext,
  runQuery: RunQuery,
): EditReading | null {
  if (asksWhatIsLeftOfPay(question)) return null
  const edits: WorksheetEdit[] = []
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
  const inOrder = inOtherTime(edits, { told, runQuery }).toSorted(
    (one, other) => order.indexOf(one.op) - order.indexOf(other.op),
  )
  return { edits: inOrder, ...(lead && { lead }) }
}

function picksOne(edits: readonly WorksheetEdit[]): boolean {
  return edits.some((edit) => edit.op === 'pick' && edit.position.count === 1)
}

function isToldByRow(edit: WorksheetEdit): boolean {
  return ['rows', 'measure'].includes(edit.op) || (edit.op === 'group' && edit.groupBy !== 'month')
}

const circumstance =
  /^(?:(?:i|we|he|she|they) (?:was|were|am|are|is|had|have|bought|paid|went|got)|my \p{L}+ (?:was|is|has|had|bought|paid|gave))(?!\p{L})/u

/** "More than in April? I mean March" takes back the time that was set against the last answer. */
function inPlaceOfTime(edits: readonly WorksheetEdit[], before: readonly WorksheetEdit[]): WorksheetEdit[] {
  const compared = before.findLast((edit) => edit.op === 'compare')
  return edits.map((edit) =>
    edit.op === 'period' && compared?.compareWith ? { ...compared, compareWith: edit.period } : edit,
  )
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
  (followUp) => shapes(followUp, explanations),
  (followUp) => (dropsComparison(followUp.text) ? comparison(followUp) : null),
  leftOutAfter,
  comparison,
  bounds,
  shareOfThat,
  (followUp) => shapes(followUp, beforeTimes),
  time,
  (followUp) => shapes(followUp, [...accountGroups, ...flows]),
  kind,
  thingsAfter,
  (followUp) => shapes(followUp, shapeRules),
]

function comparison({ text, told, plan }: FollowUp): PartReading {
  const found = comparisonAfter(text, told, plan)
  if (!found) return null
  const { rest, period, lead, ...compared } = found
  const edits: WorksheetEdit[] = [
    ...(period ? [{ op: 'period', period } as const] : []),
    { op: 'compare', ...compared },
  ]
  return { edits, rest, ...(lead && { lead }) }
}

const currencyMark = byRegion(
  () => new RegExp(`(?<!\\p{L})(?:${currencySymbolPattern()}|${currencyWordsPattern()}|円)(?!\\p{L})`, 'giu'),
)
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
  return { edits, rest: withoutAmountBounds(text, plan).replace(currencyMark(), ' ') }
}

const inPercent = words(
  '(what|which|how much|how many|how big)? (of (that|it|this|those|them))? (in|as)? (an?|the|what)? (percent|percentage|(?<!ride )share|part|portion|fraction|proportion|%) (of (that|it|this|those|them))?',
)
const leadsToPart = /^\s*(?:was|is|were|are|went|goes|go|going|came|comes)?\s*(?:to|on|for|at|from|in|by)?\s*/

const onlyPart = words('(just|only) [^?]* part')

/** "What percentage was Amazon?", but not "just the groceries part" */
function shareOfThat({ text, typed, told, plan }: FollowUp): PartReading {
  const { query } = told
  const wantsSum = isState(query) || query.metric === 'net' || onlyPart.test(typed)
  const said = wantsSum ? null : inPercent.exec(text)
  if (!said) return null
  const name = text.replace(said[0], ' ').trim().replace(leadsToPart, '')
  const found = name === '' ? null : resolveThing(userCapitalisation(name, typed), plan)
  if (!found) return null
  const { scope, category, account } = found.constraints
  const part = { ...(scope && { scope }), ...(category && { category }), ...(account && { account }) }
  const whole: Worksheet = {
    ...withAllRows(withoutComparison(query)),
    groupBy: 'none',
    asCount: undefined,
    limit: 8,
  }
  const metric = query.metric === 'count' ? 'spend' : query.metric
  return { edits: [{ op: 'delta', query: { ...whole, metric, share: { parts: [part] } } }], rest: '' }
}

const itsYear = words('(in|over|for|during|through)? the (whole|entire|full)? year(?= *$)')
const inIt = words('(in|during|of) (it|that|that one|this one)')

const today = whole("(right)? now|currently|nowadays|these days|at the moment|today's")

/** "And now?" behind the rent of last year. */
function presentTime({ text, plan }: FollowUp) {
  const period = { kind: 'month', month: plan.screenMonth } as const
  return today.test(text) ? { period, rest: '' } : null
}

const thatTime = words('(in|during|of|for)? that (?<unit>year|month)')

/** "All restaurants that year" behind a shop where everything was bought in one year. */
function onlyTime({ text, told: { query }, runQuery }: FollowUp) {
  const said = thatTime.exec(text)
  if (!said || query.period.kind !== 'all' || isState(query)) return null
  const answer = runQuery({ ...withAllRows(withoutComparison(query)), groupBy: 'month' })
  const months =
    answer.error === undefined ? answer.result.rows.flatMap(({ key }) => key ?? []).toSorted() : []
  const [first, last] = [months[0], months.at(-1)]
  const rest = text.replace(said[0], ' ')
  if (first === undefined || last === undefined) return null
  if (first === last && said.groups!.unit === 'month')
    return { period: { kind: 'month', month: first } as const, rest }
  const year = first.slice(0, 4)
  if (year !== last.slice(0, 4) || said.groups!.unit === 'month') return null
  return { period: { kind: 'months', from: `${year}-01`, to: `${year}-12` } as const, rest }
}

/** "Show me August" wants no list. */
const toLook = /^\s*(?:show|check|see|look at|try|give|take)(?: me)?\s*$/

function time(followUp: FollowUp): PartReading {
  const { text, told, plan } = followUp
  // "How much at Costco in it?" behind the dearest month.
  const said = told.query.groupBy === 'month' ? text.replace(inIt, 'in that month') : text
  const found =
    timeAfter(said.replace(itsYear, 'in that year'), told, plan) ??
    presentTime(followUp) ??
    onlyTime(followUp)
  if (!found) return null
  const { rest, ...named } = found
  // "Why less in May?" behind May against April goes on from both.
  const isSame = hasEdit(followUp, 'explain') && isDeepStrictEqual(named, { period: told.query.period })
  return { edits: isSame ? [] : [{ op: 'period', ...named }], rest: rest.replace(toLook, '') }
}

const forThat = words('(for|on|from|of|with) (that|it|those|them|these)')
const whichOnes = whole('(which|what) (of)? (my|the|our)?')
const inCash = words(
  '(in|with|by) cash',
  '(spend|spent|use|used|buy|bought)\\b[^?]* (that|the|this|my) cash',
  'cash (go|went|gone) (on|to|for)',
)
const howMany = words('how (many|often)|count|number of')
const pointsAtThem = words('those|these|the|that|this|they')

/** "And fees?", "what did I return". */
function kind({ text, typed, told, plan }: FollowUp): PartReading {
  const first = askedKindIn(text, plan)
  const [meant, other] = first ? meantKinds([first.kind], typed, told.query, plan) : []
  // Of what came in "any interest?" is what was earned.
  const found = first && meant && { ...first, kind: (isMoneyIn(told.query) && other) || meant }
  // "And cash?" behind balances means the accounts that hold it.
  if (!found || (found.kind === 'cash' && !found.isVerb && told.query.metric === 'balance')) return null
  if (inCash.test(text)) {
    return {
      clarify: 'What was paid in cash is not in the ledger: it holds only the cash that you took out.',
    }
  }
  // "What were those fees?" behind a plan that is over its Fees & Charges.
  const said = text.slice(found.at, found.end)
  const line = isPlan(told.query) && told.entities?.categories?.find((name) => nameKey(name).includes(said))
  if (line && pointsAtThem.test(text)) {
    const scope = { kind: 'category', name: line } as const
    const edits: WorksheetEdit[] = [
      { op: 'metric', metric: 'spend' },
      { op: 'scope', scope, replace: true },
    ]
    return { edits, rest: blank(text, found) }
  }
  const { rows } = told.query
  const isOther = rows !== found.kind && !(rows === 'pay' && found.kind === 'salary')
  // Which fees belong to the cash that was taken out, no row says either.
  if (rows !== undefined && isOther && found.kind !== 'bonus' && forThat.test(text)) {
    return {
      clarify:
        'No row says which of these belong to that. Ask about all of them, for example "fees this year".',
    }
  }
  const ofKind: WorksheetEdit[] = isOther ? [{ op: 'kind', kind: found.kind }] : []
  // "Which fees were those?" behind their sum.
  if (whichOnes.test(text.slice(0, found.at)))
    return { edits: [...ofKind, { op: 'rows' }], rest: blank(text, found) }
  const fee = found.kind === 'fees' ? nameOfFee(text.slice(0, found.at)) : null
  if (fee) {
    const scope = { kind: 'merchant', name: fee.name, keyword: true } as const
    return { edits: [...ofKind, { op: 'scope', scope }], rest: blank(text, { at: fee.at, end: found.end }) }
  }
  // "Any fees for that?" behind a number of rows asks how much they were.
  const money: WorksheetEdit[] = howMany.test(text) ? [] : [{ op: 'measure', metric: 'money' }]
  return { edits: [{ op: 'kind', kind: found.kind }, ...money], rest: blank(text, found) }
}

const shapeRules = [
  ...sorting,
  ...plans,
  ...newest,
  ...rankings,
  ...counts,
  ...groupings,
  ...rows,
  ...measures,
]

/** How it is to be told. A text can ask for two things: "by month, on average". */
function shapes(asked: FollowUp, rules: readonly EditRule[]): PartReading {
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
