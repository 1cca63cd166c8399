/*
 * Answers short follow-ups that would change the last answer where that answer has nothing of the
 * kind to change. Both steps read the message through editsOf, as if a list of transactions stood
 * behind it, and use the edits found only to choose a refusal; none is applied here. noList takes
 * a last answer with a worksheet query, noFigure one without a query or no answer at all. A step
 * returns null to pass, and a refusal hands the last state on as it was, so a later follow-up
 * still works on it.
 */
import { formatMonthLabel, plainDayLabel } from '../../../budget/money/day-labels.ts'
import type { Worksheet } from '../../../budget/query/worksheet.ts'
import { pointingOrThere } from '../../reader/pointing-words.ts'
import { words } from '../../reader/wording.ts'
import type { WorksheetEdit } from '../../worksheet/edits.ts'
import { namesTime } from '../../worksheet/named-time.ts'
import { readEdit } from '../../worksheet/read-edit.ts'
import { sumOf } from '../steps/thing-sums.ts'
import { person } from '../steps/whole-question.ts'
import type { Stage, Turn } from '../turn.ts'
import type { Answer, TurnState } from '../turn-records.ts'

/** "By category", "the second one", "more" where the last answer has nothing of that kind: says so, and what would help. */
export const nothingToChange: Stage = {
  name: 'nothingToChange',
  // With no months in the plan, or with nine words or more, the stage is skipped. asksMeaning is
  // declared further down, which works because this function runs only after the module has
  // loaded.
  when: ({ plan, question }) =>
    plan.months.length > 0 && question.trim().split(/\s+/).length <= 8 && !asksMeaning.test(question),
  steps: [noList, noFigure],
}

/** "What does it mean?" wants no average. */
const asksMeaning = /\bdo(?:es)?\b.*\bmean\b/i

function noList(turn: Turn): Answer | null {
  const query = turn.last?.query
  if (!query) return null
  // Only picking a row or moving to the next one needs a list. Another edit, such as a sort,
  // passes with null even though the query was read as a list.
  const isPicked = editsOf(turn, query).some(({ op }) => op === 'pick' || op === 'next')
  if (!isPicked) return null
  return { path: 'clarify', kind: 'refused', text: notAList, state: turn.last }
}

const notAList =
  'My last answer was not a list, so there is no first or last row to pick. Ask to list the rows first, for example "show those transactions", or ask with what and when.'

/**
 * Without a last answer, a message that names a time counts as a new question unless one of these
 * words ties it to something said before.
 */
const pointingBack = words('there|it|that|them|they|those')

/** "What did I order?" is a question of its own that nobody could read. */
function isOwnQuestion(question: string): boolean {
  // A person alone is not enough: a message that also points at something is still a follow-up.
  return person.test(question) && !pointingOrThere.test(question)
}

function noFigure(turn: Turn): Answer | null {
  const { last, question, plan } = turn
  if (last?.query || isOwnQuestion(question)) return null
  // "Which stores rose this quarter?" goes on from nothing.
  if (!last && namesTime(question, plan) && !pointingBack.test(question)) return null
  // No worksheet exists to read the edits against, so spending in the month on the screen takes
  // its place. The same month fills the example in the text below.
  const month = { kind: 'month', month: plan.screenMonth } as const
  const edits = editsOf(turn, sumOf('spend', month)).map(verbOf)
  // An edit other than a period, scope or kind is enough by itself. Those three also fit a fresh
  // question, so they count only behind an answer and with a word such as "and" or "what about".
  const verb =
    edits.find((each) => each !== furthest) ?? (last && goesOn.test(question) ? edits[0] : undefined)
  if (verb === undefined) return null
  const text = last
    ? whyNothing(turn, last, verb)
    : `There is no answer yet to ${verb}. Ask a question first, for example "spending in ${formatMonthLabel(month.month)}", and then "${question.trim()}" works on it.`
  // It tells no figure, and repeats the question with the amounts as they were typed.
  return { path: 'clarify', kind: 'refused', text, written: text, state: last }
}

/**
 * The first mark that fits decides the text, so the order matters: "written into Orvel" is told
 * only after the worked-out and imported kinds are ruled out.
 */
function whyNothing({ context }: Turn, last: TurnState, verb: string): string {
  const { working, facts, combined, imported, declined } = last
  if (combined)
    return 'My last answer set several figures side by side. Name the one you mean, for example a category, a merchant or an account.'
  if (working) {
    return 'That figure was worked out from the numbers in your question, not read from your ledger. I can show how it was worked out ("show your working"), or you can ask a new question with the figures, or about a month, a category or a merchant.'
  }
  if (facts) {
    const change = verb === verbs.explain ? 'open' : 'edit'
    return `That answer was worked out from the whole month's figures, not from a worksheet Orvel can ${change}. Ask about a month, a category or a merchant to see a worksheet with its rows.`
  }
  if (imported && verb === verbs.explain) {
    const { firstDate, lastDate } = context.ledgerFacts()
    return `That is the count of every row in your ledger, ${plainDayLabel(firstDate!)} to ${plainDayLabel(lastDate!)}: purchases, refunds, money in and transfers alike.`
  }
  if (imported) {
    return 'That was the count of everything in your ledger. To take it further, ask about a month, a category or a merchant, for example "show my transactions in May".'
  }
  if (!declined && verb === verbs.explain) {
    return 'That answer was written into Orvel, not worked out from your ledger, so there are no figures behind it to show. Ask about a month, a category or a merchant to see your own numbers.'
  }
  return `My last answer gave no figure, so there is nothing to ${verb}. Ask about a month, a category or a merchant to see your own numbers.`
}

/** What a follow-up would change about an answer, if that had been a list. */
function editsOf({ question, typed, plan, context }: Turn, worksheet: Worksheet): readonly WorksheetEdit[] {
  // The two fields stand after the spread to override it, while period and filters stay those of
  // the worksheet.
  const query: Worksheet = { ...worksheet, groupBy: 'transaction', aggregate: 'total' }
  const reading = readEdit(question, typed, { query, earlier: [] }, plan, context.runQuery)
  return reading && 'edits' in reading ? reading.edits : []
}

function verbOf(edit: WorksheetEdit): string {
  return edit.op === 'measure' && edit.metric === 'count' ? 'count' : verbs[edit.op]
}

/**
 * Doubles as a mark: noFigure compares against it to tell weak edits from the rest. It must be
 * declared before verbs, which reads it while the module loads.
 */
const furthest = 'take further'
const goesOn = words('and|also|then|now|but|only|just|what about|how about')

/**
 * Each phrase has to fit behind "to", as in "nothing to sort". The Record type makes the compiler
 * ask for a phrase when an op is added.
 */
const verbs: Readonly<Record<WorksheetEdit['op'], string>> = {
  sort: 'sort',
  pick: 'pick from',
  next: 'pick from',
  delta: 'pick from',
  measure: 'total up',
  group: 'break down',
  rows: 'list',
  explain: 'explain',
  include: 'put back into',
  compare: 'compare',
  threshold: 'filter',
  exclude: 'leave something out of',
  metric: 'change the measure of',
  aggregate: 'average or rank',
  period: furthest,
  scope: furthest,
  kind: furthest,
}
