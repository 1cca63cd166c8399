import type { Problem, ProblemFigure } from './problem-figures.ts'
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
import { betweenUnits, byTime, type Unit } from './time-units.ts'

/** "$27 an hour, what's that a year", "$9 a month for 2 years", "$45 an hour for 38 hours". */
export const overTime: WordProblem = (problem) => {
  const { marks, text } = problem
  if (!/^(?:R|RT|NR|HR|HRT)$/.test(marks) || aims.test(text)) return null
  const [rate] = marked(problem, 'R')
  const [time] = marked(problem, 'T')
  const [work] = marked(problem, 'H')
  const [count] = marked(problem, 'N')
  const asked = askedUnit(problem)
  if (work && (rate.unit !== 'hour' || work.unit === undefined)) return null
  if (count && !(/\bN (?:[a-z'-]+ ){1,3}(?:at|for|of|x) R\b/.test(text) && asked)) return null
  const from = work?.unit ?? rate.unit!
  const to = time ? time.unit! : (asked ?? work?.unit)
  // "$20 an hour for 8 hours, how much a week" lacks the days.
  if (!to || (time && asked && asked !== time.unit) || (from === to && !time && !work)) return null
  if (time && from !== to && (to === 'hour' || (from === 'month' && to !== 'year') || from === 'year'))
    return null
  const { factor, steps } = betweenUnits(from, to)
  const times = time && (time.value !== 1 || from === to) ? ` × ${timeText(time.value, to)}` : ''
  const value = rate.value * (count?.value ?? 1) * (work?.value ?? 1) * factor * (time?.value ?? 1)
  const start = `${count ? `${count.value} × ` : ''}${money(problem, rate.value)}${work ? ` × ${plainNumber(work.value)} hours` : ''}`
  return `${start}${steps}${times} = ${money(problem, value)}${byTime(time ? null : to)}.`
}

const aims =
  /\b(?:pay off|paid off|debt free|how long|last|goal|reach|loan|mortgage|extra|interest|when|percent|enough|afford|cheaper|better|off)\b|%/

/** "3 coffees a week at $4.50, how much a year" */
export const howOften: WordProblem = (problem) => {
  const { marks, text } = problem
  if (!/^(?:FM|FMT)$/.test(marks) || aims.test(text)) return null
  const [{ value: price }, { value: often, unit }] = oneOfEach(problem, 'M', 'F')
  const [time] = marked(problem, 'T')
  const to = time?.unit ?? askedUnit(problem)
  if (!to || !unit || (time && askedUnit(problem)) || (to === unit && !time)) return null
  if (time && (to === 'hour' || (unit === 'month' && to !== 'year' && to !== 'month'))) return null
  const { factor, steps } = betweenUnits(unit, to)
  const times = time && (time.value !== 1 || unit === to) ? ` × ${timeText(time.value, to)}` : ''
  return `${plainNumber(often)} × ${money(problem, price)}${steps}${times} = ${money(problem, price * often * factor * (time?.value ?? 1))}${byTime(time ? null : to)}.`
}

/** "$15 a month and $10 a month, together a year" */
export const ratesTogether: WordProblem = (problem) => {
  const { marks, text, figures } = problem
  const asked = askedUnit(problem)
  if (
    !/^R{2,}$/.test(marks) ||
    !asked ||
    aims.test(text) ||
    /\b(?:earn|make|save|spend|owe|from|than|or)\b/.test(text)
  )
    return null
  const [{ unit }] = figures
  if (!unit || figures.some((figure) => figure.unit !== unit)) return null
  const total = figures.reduce((sum, { value }) => sum + value, 0)
  const { factor, steps } = betweenUnits(unit, asked)
  return `(${figures.map(({ value }) => money(problem, value)).join(' + ')})${steps} = ${money(problem, total * factor)}${byTime(asked)}.`
}

const saving =
  /\b(?:save|saving|saved|goal|reach|set aside|put away|put aside|putting|afford|need|want|have|get to)\b/
const already = /\b(?:already|so far|currently|have|saved|got|start(?:ing)? with)\b[^.]{0,12}$/
const alreadyBehind = /^ (?:already|so far|saved|put aside|now)\b/

/** What a goal lacks, and how that is written. Of two amounts the smaller one must be said to be there already. */
function missingOf(problem: Problem): { missing: number; sum: string } | null {
  const [smaller, larger] = marked(problem, 'M').sort((one, other) => one.value - other.value)
  if (!larger) return { missing: smaller.value, sum: money(problem, smaller.value) }
  if (!told(problem, [smaller], { before: already, behind: alreadyBehind })) return null
  return {
    missing: larger.value - smaller.value,
    sum: `(${money(problem, larger.value)} − ${money(problem, smaller.value)} already saved)`,
  }
}

const howLong = /\b(?:how long|how many (?:months|weeks|years|days|payments)|how soon|when)\b/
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
  return `${goal.sum} ÷ ${money(problem, rate.value)} = ${plainNumber(exact, 1)}, so ${timeText(Math.ceil(exact - 1e-9), rate.unit!)}.`
}

/** "How long will $12,000 last if I spend $2,500 a month" */
export const runway: WordProblem = (problem) => {
  const { marks, text } = problem
  if (marks !== 'MR' || !lasting.test(text) || owing.test(text) || /\b(?:earn|make|save)\b/.test(text))
    return null
  const [{ value: have }, { value: cost, unit }] = oneOfEach(problem, 'M', 'R')
  if (cost <= 0 || unit === 'hour' || !(howLong.test(text) || /\brunway\b/.test(text))) return null
  return `${money(problem, have)} ÷ ${money(problem, cost)} = ${timeText(have / cost, unit!)}.`
}

/** "I need $4,500 in 9 months and have $900 already, how much a month"; "$36,000 over 12 months, how much a month". */
export const amountByTime: WordProblem = (problem) => {
  const { marks, text } = problem
  const asked = askedUnit(problem)
  if (!/^M{1,2}T$/.test(marks) || !asked || aimsBesideGoal.test(text)) return null
  const [time] = marked(problem, 'T')
  const goal = missingOf(problem)
  if (!goal) return null
  const { missing, sum } = goal
  if (/\bevery T\b/.test(text)) return marks === 'MT' ? everyFewWeeks(problem, missing, time, asked) : null
  const { factor } = betweenUnits(asked, time.unit!)
  const count = time.value * factor
  if (count <= 0 || missing <= 0 || (time.unit === 'hour') !== (asked === 'hour')) return null
  const note = owing.test(text) ? ', before interest' : ''
  return `${sum} ÷ ${timeText(count, asked)} = ${money(problem, missing / count)}${byTime(asked)}${note}.`
}

/** "$2,100 every two weeks, how much a year" */
function everyFewWeeks(
  problem: Problem,
  amount: number,
  { value, unit }: ProblemFigure,
  asked: Unit,
): string {
  const { factor, steps } = betweenUnits(unit!, asked)
  return `${money(problem, amount)} ÷ ${timeText(value, unit!)}${steps} = ${money(problem, (amount / value) * factor)}${byTime(asked)}.`
}

const aimsBesideGoal = /\b(?:interest|percent|extra|each|split|raise|more than|less than|last T)\b|%/
