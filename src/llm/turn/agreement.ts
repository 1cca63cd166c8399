import { roundMoney } from '../../budget/money/money-format.ts'
import { nameInAnswer } from '../../budget/names/name-in-answer.ts'
import { moneyTokens, percentTokens } from '../../budget/query/figures-in-text.ts'
import type { Receipt } from '../../budget/query/query-records.ts'
import { readingChips } from '../../budget/query/reading-chips.ts'
import type { Worksheet } from '../../budget/query/worksheet.ts'
import { plainKey } from '../reader/name-forms.ts'
import { noFigure } from '../worksheet/run-worksheet.ts'
import { offerChoice } from './asking-back.ts'
import { isFromLedger } from './finish.ts'
import { carries, releaseCheck } from './release-check.ts'
import { type SecondLookUp, secondLookUp } from './second-look-up.ts'
import { starters } from './starters.ts'
import type { Turn } from './turn.ts'
import type { Answer, Option } from './turn-records.ts'

/**
 * Lets a figure through only when the checking model, which reads the question by itself, comes to the same. Else the person
 * says which of the readings was meant. Without such a model, or when it fails, the rules answer alone.
 */
export async function checkAgreement(turn: Turn, answer: Answer): Promise<Answer> {
  if (!turn.context.checker || !isFromLedger(answer) || isKnown(turn, answer)) return answer
  const second = await secondLookUp(turn)
  if (!second) return answer
  const checked = releaseCheck(turn, answer)
  const isAgreed = saysTheSame(turn, checked, second)
  turn.trail.push(`checkAgreement › ${isAgreed ? 'agreed' : 'asked'}`)
  const given = isAgreed ? answer : askWhichReading(turn, checked, second.answer)
  return { ...given, state: { ...given.state, read: second.read } }
}

/** What the application offers itself, it reads right; and who asks how a figure came about has been shown it. */
function isKnown({ typed, last, context }: Turn, { state }: Answer): boolean {
  const offered = [...(last?.offered ?? []), ...starters(context)].map(plainKey)
  const isShown = last?.query !== undefined && last.query === state?.query && !last.unchecked
  return isShown || offered.includes(plainKey(typed))
}

function saysTheSame({ question }: Turn, own: Answer, { answer: other, reading }: SecondLookUp): boolean {
  const [result] = own.results ?? []
  const query = own.state?.query
  // "There is no plan for May."
  if (!query && moneyIn(own.text).length === 0) return true
  if (!other) {
    // The model has no words for "how long would my money last?", and cannot speak against what no worksheet holds.
    if (!query) return true
    // "What is Netflix?" asks for no figure, and is told all that there is of it.
    const { scope } = query
    return reading.act === 'other' && scope.kind === 'merchant' && isSame(scope.name, reading.subject)
  }
  const [otherResult] = other.results ?? []
  const figures = figuresIn(own.text, question)
  const isAlike = figures.length > 0 && `${figures}` === `${figuresIn(other.text, question)}`
  if (isAlike || isSame(labelOf(own), labelOf(other))) return true
  if (!otherResult) return false
  return result ? comesToTheSame(result, otherResult) : carries(otherResult, moneyIn(own.text))
}

function isSame(one: string, other: string): boolean {
  return one !== '' && plainKey(one) === plainKey(other)
}

function moneyIn(text: string): number[] {
  return moneyTokens(text).map(({ value }) => Math.abs(value))
}

const countPattern =
  /\b(\d[\d,]*) (?=(?:time|transaction|charge|payment|visit|purchase|deposit|fee|refund|row|categor|merchant|account|order|trip))/g

/** What a text states and the question did not: amounts, percentages and counts, in order. */
export function figuresIn(text: string, question: string): string[] {
  const stated = (from: string) => [
    ...moneyTokens(from).map(({ value }) => `${roundMoney(value)}`),
    ...percentTokens(from).map(({ value }) => `${value}%`),
  ]
  const asked = stated(question)
  const counts = Array.from(text.matchAll(countPattern), ([, count]) => `${count} rows`)
  return [...new Set([...stated(text).filter((figure) => !asked.includes(figure)), ...counts])].sort()
}

/** What makes two sums of the same rows other figures. */
const calculation = [
  ...(['metric', 'groupBy', 'compare', 'aggregate', 'rank'] as const),
  ...(['asCount', 'share', 'ranked', 'pick', 'yearly', 'latest', 'asRate'] as const),
]

function comesToTheSame(one: Receipt, other: Receipt): boolean {
  if (one.empty || other.empty) {
    const [asked, read] = [one.query, other.query]
    const isWithin = read.period.kind === 'all' || isEqual(asked.period, read.period)
    return one.empty && other.empty && isWithin && aboutOf(asked) === aboutOf(read)
  }
  const told = ({ total, against, rows: [first], query }: Receipt) => [
    roundMoney(total),
    against ? roundMoney(against.total) : null,
    query.groupBy !== 'none' && first ? [first.label, roundMoney(first.amount)] : null,
    calculation.map((field) => query[field] ?? null),
  ]
  return isEqual(told(one), told(other))
}

function aboutOf({ metric, scope, rows, exclude = [] }: Worksheet): string {
  return JSON.stringify([metric, rows, scope.kind === 'all' ? null : plainKey(scope.name), exclude])
}

function isEqual(one: unknown, other: unknown): boolean {
  return JSON.stringify(one) === JSON.stringify(other)
}

/** Asks which of two readings was meant, or whether the only one was. Nobody is offered one that comes to nothing. */
function askWhichReading(turn: Turn, own: Answer, other: Answer | null): Answer {
  const readings = other ? [own, other].filter(({ results }) => !results?.[0]?.empty) : [own]
  const options = readings.flatMap(optionOf)
  return options.length > 0 ? askForReading(turn, options, own) : unsure
}

const unsure: Answer = {
  path: 'clarify',
  kind: 'agree-unsure',
  text: 'I am not sure which figure you mean, so I will not guess. Ask again and name the merchant, category, account or month, for example "groceries in June".',
  state: noFigure,
}

/** Offers readings before their figures are shown; a follow-up may go on from what `own` was about all the same. */
export function askForReading(turn: Turn, options: Option[], { state }: Answer, text?: string): Answer {
  const [first, second] = options.map(inSentence)
  const question =
    second === undefined
      ? `Before I show a figure: do you mean ${first}?`
      : `I can read this two ways. Do you mean ${first}, or ${second}?`
  return {
    path: 'clarify',
    kind: second === undefined ? 'agree-confirm' : 'agree-choose',
    text: text ?? question,
    state: {
      ...offerChoice(turn, options),
      ...(state?.query && { query: state.query, entities: state.entities, unchecked: true }),
    },
  }
}

/** The label of a reading, inside a question of ours. */
export function inSentence({ label }: Option): string {
  return nameInAnswer(label[0].toLowerCase() + label.slice(1))
}

/** An answer as something to pick, when a worksheet holds it. */
export function optionOf(answer: Answer): Option[] {
  const query = answer.state?.query
  return query ? [{ label: labelOf(answer), query }] : []
}

/** What an answer counts: "Spending for Groceries in June 2026". */
function labelOf({ state }: Answer): string {
  if (!state?.query) return ''
  const chips = readingChips(state.query)
  const labels = Object.fromEntries(chips.map(({ key, label }) => [key, label]))
  const { measure, scope, period, ...others } = labels
  const about = scope && scope !== 'All accounts' ? ` for ${scope.replaceAll(' · ', ', ')}` : ''
  // "Money in" has its "in" already.
  const preposition = /\bin$/.test(measure + about) ? 'during' : 'in'
  const when = period === 'All time' ? 'across all time' : `${preposition} ${period}`
  return [`${measure}${about} ${when}`, ...Object.values(others)].join(', ')
}
