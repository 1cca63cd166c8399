/*
 * Solves word problems about money over time by arithmetic and writes out the working, or returns
 * null when a problem is not of its kind. Each solver first compares the string of marks with the
 * shapes it knows, then rules out wordings that mean something else, and only then takes the
 * marked amounts. `betweenUnits` supplies both the factor and the written steps, so the sum shown
 * and the value agree. The word patterns stand below their first use and are read only when a
 * solver is called.
 */
import type { Problem } from './problem-figures.ts'
import {
  askedUnit,
  marked,
  money,
  oneOfEach,
  plainNumber,
  timeText,
  told,
  type WordProblem,
} from './problem-text.ts'
import { betweenUnits, byTime } from './time-units.ts'

/** "$27 an hour, what's that a year", "$9 a month for 2 years", "$45 an hour for 38 hours", "3 coffees a week at $4.50". */
export const overTime: WordProblem = (problem) => {
  const { marks, text } = problem
  if (!/^(?:R|RT|NR|HR|HRT|FM|FMT)$/.test(marks) || aims.test(text)) return null
  // Each accepted shape holds exactly one R or M, so there is a price in all of them.
  const [price] = marked(problem, 'R', 'M')
  const [time] = marked(problem, 'T')
  const [work] = marked(problem, 'H')
  const [count] = marked(problem, 'N', 'F')
  const asked = askedUnit(problem)
  if (work && price.unit !== 'hour') return null
  // A bare count is taken only when the text ties it to the price, as in "N coffees at R", and
  // asks for a unit of time.
  if (count?.mark === 'N' && !(/\bN (?:[a-z'-]+ ){1,3}(?:at|for|of|x) R\b/.test(text) && asked)) return null
  const from = (work ?? count)?.unit ?? price.unit!
  // A stated span decides the unit before the one asked for. "3 coffees a week at $4.50" with
  // neither leaves none, and the result is null.
  const to = time ? time.unit! : (asked ?? work?.unit)
  // "$20 an hour for 8 hours, how much a week" lacks the days.
  if (!to || (time && asked && asked !== time.unit) || (from === to && !time && !work)) return null
  // Refuses to split a price into units too fine for it: a monthly one over weeks, a yearly one
  // over months, or a daily one over hours.
  if (time && from !== to && (to === 'hour' || (from === 'month' && to !== 'year') || from === 'year'))
    return null
  const { factor, steps } = betweenUnits(from, to)
  // A span of one is left out after a conversion, because "× 12 months" already says one year.
  const times = time && (time.value !== 1 || from === to) ? ` × ${timeText(time.value, to)}` : ''
  // Absent parts count as 1. "$9 a month for 2 years" gives 9 × 12 × 2 = 216, and "$27 an hour" by
  // the year gives 27 × 40 × 52 = 56,160.
  const value = price.value * (count?.value ?? 1) * (work?.value ?? 1) * factor * (time?.value ?? 1)
  const start = `${count ? `${plainNumber(count.value)} × ` : ''}${money(problem, price.value)}${work ? ` × ${plainNumber(work.value)} hours` : ''}`
  // A total over a span is no rate, so it gets no "a year" behind it.
  return `${start}${steps}${times} = ${money(problem, value)}${byTime(time ? null : to)}.`
}

/**
 * Without the i flag, as are the patterns below: words are expected in small letters, and capitals
 * are the marks.
 */
const aims =
  /\b(?:pay off|paid off|debt free|how long|last|goal|reach|loan|mortgage|extra|interest|when|percent|enough|afford|cheaper|better|off)\b|%/

const saving =
  /\b(?:save|saving|saved|goal|reach|set aside|put away|put aside|putting|afford|need|want|have|get to)\b/
const already = /\b(?:already|so far|currently|have|saved|got|start(?:ing)? with)\b[^.]{0,12}$/
const alreadyBehind = /^ (?:already|so far|saved|put aside|now)\b/

/** What a goal lacks, and how that is written. Of two amounts the smaller one must be said to be there already. */
function missingOf(problem: Problem): { missing: number; sum: string } | null {
  // Needs at least one M, which the shapes tested by both callers guarantee.
  const [smaller, larger] = marked(problem, 'M').sort((one, other) => one.value - other.value)
  if (!larger) return { missing: smaller.value, sum: money(problem, smaller.value) }
  if (!told(problem, [smaller], { before: already, behind: alreadyBehind })) return null
  // Equal amounts give 0 here, which both callers turn into null.
  return {
    missing: larger.value - smaller.value,
    sum: `(${money(problem, larger.value)} − ${money(problem, smaller.value)} already saved)`,
  }
}

const howLong = /\b(?:how long|how many (?:months|weeks|years|days|payments)|how soon|when)\b/
/**
 * `timeToGoal` refuses these words and `runway` demands them, so the two never answer the same
 * text.
 */
const lasting = /\b(?:last|lasts|run out|runs out|runway|cover|covers|live on|live off|get by|gone)\b/
const owing = /\b(?:pay off|paid off|pay back|pay it off|payoff|clear|debt|owe|loan|balance|card|mortgage)\b/

/** "How long to save $9,000 at $750 a month", with what is there already. */
export const timeToGoal: WordProblem = (problem) => {
  const { marks, text } = problem
  if (
    !/^M{1,2}R$/.test(marks) ||
    !howLong.test(text) ||
    !saving.test(text) ||
    lasting.test(text) ||
    owing.test(text)
  )
    return null
  const [rate] = marked(problem, 'R')
  const goal = missingOf(problem)
  if (!goal || rate.value <= 0 || goal.missing <= 0 || rate.unit === 'hour') return null
  const exact = goal.missing / rate.value
  // Rounded up, since a part of a month still takes a payment: 1,000 at 300 is 3.3, so 4. The tiny
  // deduction keeps a rounding error just above 12 from becoming 13.
  return `${goal.sum} ÷ ${money(problem, rate.value)} = ${plainNumber(exact, 1)}, so ${timeText(Math.ceil(exact - 1e-9), rate.unit!)}.`
}

/** "How long will $12,000 last if I spend $2,500 a month" */
export const runway: WordProblem = (problem) => {
  const { marks, text } = problem
  if (marks !== 'MR' || !lasting.test(text) || owing.test(text) || /\b(?:earn|make|save)\b/.test(text))
    return null
  const [{ value: have }, { value: cost, unit }] = oneOfEach(problem, 'M', 'R')
  if (cost <= 0 || unit === 'hour' || !(howLong.test(text) || /\brunway\b/.test(text))) return null
  // Not rounded up, unlike a goal: 12,000 at 2,500 lasts 4.8 months.
  return `${money(problem, have)} ÷ ${money(problem, cost)} = ${timeText(have / cost, unit!)}.`
}

/** "I need $4,500 in 9 months and have $900 already, how much a month"; "$2,100 every two weeks, how much a year". */
export const amountByTime: WordProblem = (problem) => {
  const { marks, text } = problem
  const asked = askedUnit(problem)
  if (!/^M{1,2}T$/.test(marks) || !asked || aimsBesideGoal.test(text)) return null
  const [time] = marked(problem, 'T')
  const goal = missingOf(problem)
  if (!goal) return null
  const { missing, sum } = goal
  const isRepeated = /\bevery T\b/.test(text)
  if (isRepeated && marks !== 'MT') return null
  if (time.value <= 0 || missing <= 0 || (time.unit === 'hour') !== (asked === 'hour')) return null
  // For a goal in 2 years asked by the month the factor is 1/12, so the span is written as 24
  // months. "$2,100 every two weeks" by the year keeps its steps: 2,100 ÷ 2 × 52 = 54,600.
  const { factor, steps } = betweenUnits(time.unit!, asked)
  // Two weeks are no round part of a month.
  const divided =
    isRepeated || factor > 1
      ? `${timeText(time.value, time.unit!)}${steps}`
      : timeText(time.value / factor, asked)
  const note = owing.test(text) ? ', before interest' : ''
  return `${sum} ÷ ${divided} = ${money(problem, (missing / time.value) * factor)}${byTime(asked)}${note}.`
}

const aimsBesideGoal = /\b(?:interest|percent|extra|each|split|raise|more than|less than|last T)\b|%/
