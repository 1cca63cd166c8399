import { type Problem, type ProblemFigure, readProblem } from './problem-figures.ts'
import { type Unit, unitOf, unitWord } from './time-units.ts'

/**
 * The question of a sum with what a follow-up changes about it: "what about 400?", "and for 5 people?", "and per month?"
 * "unclear" where it changes something, and nobody can tell what; null where it is about something else.
 */
export function changeSum(asked: string, followUp: string): string | 'unclear' | null {
  const before = readProblem(asked)
  if (!before || 'unclear' in before) return null
  const text = followUp.toLowerCase().replace(/[\s?.!]+$/, '')
  const [, unit] = otherTime.exec(text) ?? []
  if (unit) return byOtherTime(before, unitOf(unit))
  const change = readProblem(text)
  if (!change || 'unclear' in change || change.figures.length > 1) return null
  if (!changing.test(change.text)) return null
  return withFigure(before, change)
}

const otherTime =
  /^(?:(?:and|so|ok|then|what about|how about|how much|what|whats|what's|is|are|it|that|this|would|be|in|by)[\s,]+)*((?:an?|per|each|every) (?:day|week|month|year|hour)|hourly|daily|weekly|monthly|yearly|annually)$/
const changing =
  /^(?:(?:and|so|ok|but|or|then|what|how|about|if|it|it's|that|was|is|were|i|we|pay|paid|paying|put|only|with|at|for|by|on|a|the|to|make|use|instead|between|split|leave)[\s,]+)*[A-Z](?: (?:tip|off|interest|discount|instead|then|each))*$/

/** In the words of the question, since its kind of sum is known by them. */
function byOtherTime({ source, figures }: Problem, unit: Unit): string {
  const told = new Set(figures.flatMap((figure) => (figure.mark === 'T' ? [] : [figure.unit])))
  const rest = source
    .replace(/[\s?.!]+$/, '')
    .replace(oneTime, ' ')
    .replace(askedTime, (match) => (told.has(unitOf(match)) ? match : ' '))
  return `${rest} per ${unit}`
}

const oneTime = /\b(?:in|for|after|over|within) 1 (?:day|week|month|year)\b/g
const askedTime =
  /\b(?:an?|per|each|every) (?:hour|day|week|month|year)\b|\b(?:hourly|daily|weekly|monthly|yearly|annually)\b/g

function withFigure(before: Problem, change: Problem): string | 'unclear' {
  const { source, figures } = before
  const [figure] = change.figures
  const people = figures.find(({ mark }) => mark === 'W')
  const isBare = change.currency === null && (figure.mark === 'M' || figure.mark === 'N')
  if (figure.mark === 'W' || (isBare && people && /\bfor [MN]$/.test(change.text))) {
    if (!people) return `${source.replace(/[\s?.!]+$/, '')} split between ${figure.value} people`
    // "3 friends and me" are four.
    const typed = Number(source.slice(people.start, people.end))
    return put(source, people, String(figure.value - (people.value - typed)))
  }
  // A bare 5 may be people and things as well as money.
  const isCount = isBare && figure.value < 50 && figures.some(({ mark }) => mark === 'W' || mark === 'N')
  const replaced = isCount ? null : replacedBy(figure, before)
  if (!replaced) return 'unclear'
  if (figure.mark !== 'T') return put(source, replaced, change.source.slice(figure.start, figure.end))
  const [unit] = new RegExp(`^[ -]?(?:${unitWord})\\b`).exec(source.slice(replaced.end)) ?? ['']
  const end = replaced.end + unit.length
  return put(source, { start: replaced.start, end }, `${figure.value} ${figure.unit}s`)
}

function put(source: string, { start, end }: Pick<ProblemFigure, 'start' | 'end'>, text: string): string {
  return source.slice(0, start) + text + source.slice(end)
}

/** The one figure of its kind. A new amount is the payment, where the question was how long that takes. */
function replacedBy({ mark, unit }: ProblemFigure, { figures, text }: Problem): ProblemFigure | null {
  const isAmount = mark === 'M' || mark === 'N' || mark === 'R'
  const alike = figures.filter((figure) => (isAmount ? 'MR' : mark).includes(figure.mark))
  const rates = alike.filter((figure) => figure.mark === 'R')
  const [found, another] = alike.length > 1 && /\b(?:how|when)\b/.test(text) ? rates : alike
  return !found || another || (mark === 'R' && found.unit !== unit) ? null : found
}
