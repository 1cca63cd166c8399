/*
 * Answers questions about rows of a certain kind with one worksheet per kind, run and joined into
 * one answer, and questions about essentials or luxuries with a table by category. Both stages try
 * the same two steps in the same order, but one of them runs only when the last answer left no
 * query. Either step gives null for what it does not read and for questions about a decision.
 * Where the question has no time of its own, its worksheets go through inLastPeriod before they
 * run.
 */
import { formatAmount, roundMoney } from '../../../budget/money/money-format.ts'
import { moneyClaim } from '../../../budget/query/claims.ts'
import { countsRows, hasGroups, type Worksheet } from '../../../budget/query/worksheet.ts'
import { isDecisionQuestion } from '../../reader/decision-questions.ts'
import { readQuestionQuery } from '../../reader/read-question.ts'
import { everywhere } from '../../reader/wording.ts'
import { kindWorksheet } from '../../worksheet/kind-worksheet.ts'
import { namesTime, timeIn } from '../../worksheet/named-time.ts'
import { noFigure, runWorksheet } from '../../worksheet/run-worksheet.ts'
import { askFor } from '../asking-back.ts'
import { joinAnswers } from '../steps/joined-answers.ts'
import { inLastPeriod } from '../steps/last-period.ts'
import { person } from '../steps/whole-question.ts'
import type { Stage, Turn } from '../turn.ts'
import type { Answer } from '../turn-records.ts'

/**
 * Questions about fees, interest, refunds, pay, cash and payments: rows of many categories, or of none that is spent. Behind
 * an answer "any refunds?" is about the shop that was told.
 */
export const kindsOfRows: Stage = {
  name: 'kindsOfRows',
  when: ({ last }) => !last?.query,
  steps: [figureOfKind, byCategory],
}

/** Those that changed no answer. */
export const shortKindsOfRows: Stage = { name: 'shortKindsOfRows', steps: [figureOfKind, byCategory] }

function figureOfKind(turn: Turn): Answer | null {
  const { question, plan, said, typed, context } = turn
  if (isDecisionQuestion(said)) return null
  const reading = kindWorksheet(question, plan, typed)
  if (!reading) return null
  if ('clarify' in reading) {
    const { clarify, pending } = reading
    return { path: 'clarify', text: clarify, state: pending ? askFor(turn, pending) : noFigure }
  }
  const { kinds, isOpen, hasPeriod, readAs } = reading
  const timed = kinds.map(({ worksheet }) => (hasPeriod ? worksheet : inLastPeriod(turn, worksheet)))
  const inMonth = timed.map((worksheet) => runWorksheet(worksheet, context.runQuery))
  // Answers stand as they are where the question had a period, or where it was open and at least
  // one kind has rows. Otherwise an empty answer without a comparison is told again over all time.
  const isFound = hasPeriod || (isOpen && !inMonth.every(isNothing))
  const answers = inMonth.map((answer, at) =>
    isFound || timed[at].compare !== 'none' || !isNothing(answer)
      ? answer
      : withHistory(answer, timed[at], turn),
  )
  const found = answers.filter((answer) => !isNothing(answer))
  // An open question drops its empty kinds once another has rows. Where all are empty, or the
  // question is not open, each kind is told.
  const joined = joinAnswers(isOpen && found.length > 0 ? found : answers)
  const isCharged = kinds.map(({ kind }) => kind).every((kind) => kind === 'fees' || kind === 'interest')
  // "And in 2026?" behind fees and interest asks for both.
  const isOfBoth = !isOpen && kinds.length > 1 && joined.state?.query !== undefined
  return {
    ...joined,
    ...(isCharged && found.length === 2 && inAll(joined)),
    ...(isOfBoth && { state: { ...joined.state, combined: timed } }),
    readAs,
  }
}

/** "Fees and interest" are what the bank took, and are asked for as one. */
function inAll({ text, results = [] }: Answer): Partial<Answer> {
  // Groups and counts of rows give no single amount to add. Otherwise signs are dropped first, so
  // -12.50 and -3.20 make 15.70, and the claim for that sum replaces those of the joined answer.
  if (results.some(({ query }) => hasGroups(query) || countsRows(query))) return {}
  const sum = roundMoney(results.reduce((total, result) => total + Math.abs(result.total), 0))
  return {
    text: `${text} Fees and interest together: ${formatAmount(sum)}.`,
    claims: [moneyClaim(sum, 'rows')],
  }
}

/**
 * Only a first result marked as empty counts: an answer without results, such as a question back,
 * is not nothing.
 */
function isNothing({ results }: Answer): boolean {
  return results?.[0]?.empty === true
}

/** Such rows are rare: where the month has none, nobody asked for the month. */
function withHistory(nothing: Answer, worksheet: Worksheet, { context }: Turn): Answer {
  const answer = runWorksheet({ ...worksheet, period: { kind: 'all' } }, context.runQuery)
  if (isNothing(answer) || answer.path !== 'query') return answer
  return joinAnswers([{ ...answer, text: `${firstSentence(nothing.text)} ${answer.text}` }])
}

/**
 * The full stop must stand before a space or the end, so the one in 12.50 closes no sentence.
 * Without such a stop the whole text comes back.
 */
function firstSentence(text: string): string {
  return /^.*?\.(?=\s|$)/s.exec(text)?.[0] ?? text
}

const judged = '(?<kind>(non-?)?essential|discretionary|variable|(un)?necessary|optional)'
/**
 * Each pattern fills one group, which the lead quotes later: "essential monthly costs" fills kind,
 * and "spend on my luxuries" fills thing.
 */
const judgedKinds = everywhere(
  `${judged} (\\S+)? (expenses?|costs?|spending|spend|bills|outgoings|purchases)`,
  'spen[dt](ing)? (\\S+ ){0,3}on (my|our|the)? (?<thing>(non-?)?essentials|needs|wants|necessities|luxuries)',
)

/** "How much do I spend on essentials?" No row says what it was to the person. */
function byCategory(turn: Turn): Answer | null {
  const { question, said, plan, context } = turn
  const [found] = question.matchAll(judgedKinds)
  if (!found || isDecisionQuestion(said)) return null
  if (!person.test(question) && !namesTime(question, plan)) return null
  // This fixed question is read in place of the typed one, which then gives only the time and the
  // quoted word.
  const readAs = 'How much did I spend by category?'
  const spending = readQuestionQuery(readAs, plan)
  if (!spending) return null
  const { explicit, period } = timeIn(question, plan)
  const answer = runWorksheet(
    explicit ? { ...spending, period } : inLastPeriod(turn, spending),
    context.runQuery,
  )
  const kind = found.groups!.kind ?? found.groups!.thing
  const lead = `Which expenses are "${kind}" is not marked in your ledger: Orvel only knows their category. Here are the categories, so that you can judge which count.`
  return { ...answer, text: `${lead} ${answer.text}`, readAs }
}
