import type { NumberReading } from '../../budget/money/number-text.ts'
import { expression } from './expressions.ts'
import { growth, interestByTime, loanPayment, payoffWithInterest } from './interest-problems.ts'
import { payoff } from './payoff.ts'
import {
  employerMatch,
  percentChange,
  percentOfAmount,
  savingsRate,
  shareOfWhole,
  yearlyFee,
} from './percent-problems.ts'
import { amongPeople, eachByTime, priceAndCount, sumOfList } from './price-problems.ts'
import { type Problem, type ProblemFigure, readProblem } from './problem-figures.ts'
import { asksByTime, plainNumber, type WordProblem } from './problem-text.ts'
import { amountByTime, overTime, runway, timeToGoal } from './time-problems.ts'
import { gain, netWorth, shareOfTotal } from './worth-problems.ts'

/** Asked in this order; the first that fits answers. Each takes exactly the figures that it uses. */
const wordProblems: readonly WordProblem[] = [
  ...[expression, employerMatch, netWorth, savingsRate],
  ...[payoffWithInterest, loanPayment, interestByTime, growth, yearlyFee],
  ...[payoff, timeToGoal, runway, amountByTime, eachByTime, overTime],
]

/** These give a result that is by no time, and pass over a question that wants one. */
const timelessProblems: readonly WordProblem[] = [
  ...[gain, shareOfTotal, shareOfWhole, percentChange, percentOfAmount],
  ...[amongPeople, priceAndCount, sumOfList],
]

type ArithmeticResult = {
  /** The working and the result in one line. */
  text: string
  /** A number can be read in two ways, and the text asks in which. */
  isQuestion?: true
}

/** Works out a sum whose figures all stand in the question; null for any other question. */
export function answerArithmetic(question: string): ArithmeticResult | null {
  const problem = readProblem(question)
  if (!problem) return null
  if ('unclear' in problem) {
    // Whoever asks the ledger hears nothing about sums.
    const plain = readProblem(question.replace(/(?<=\d)[.,](?=\d{3}(?!\d))/g, ''))
    const isSum = plain && !('unclear' in plain) && workOut(plain) !== null
    return isSum ? { text: askWhich(problem.unclear), isQuestion: true } : null
  }
  const text = workOut(problem)
  return text === null ? null : { text }
}

function workOut(problem: Problem): string | null {
  if (isForLedger.test(problem.text) || changesSum.test(problem.text)) return null
  for (const work of asksByTime(problem) ? wordProblems : [...wordProblems, ...timelessProblems]) {
    const text = work(problem)
    if (text !== null) return text
  }
  return null
}

// "Did I spend over $50 a month for 2 years?" has the figures of a sum, and asks for what happened.
const isForLedger =
  /\b(?:did|have|has|had|was|were) (?:i|we|my|our)\b(?! (?:gain|lose)\b)|^\s*(?:show|list|find|search|which|where|who)\b|\b(?:transactions?|purchases?|charges|charged|deposits|refunds?|ledger)\b|(?<!P )\b(?:more|less|fewer|higher|lower|greater|bigger|larger) than [MR]|\b(?:above|under|below|at least|at most|up to|no more than|exceeds?) [MR]|\b(?:last|past|previous|recent) T\b/

// Each of these is a number that no figure tells, or turns the sum round.
const changesSum =
  /\b(?:half|halve[ds]?|halving|doubled?|doubling|twice|triple[ds]?|thrice|thirds?|quarters?|both|the (?:rest|remainder|other half)|split\b.* with W|T (?:an?|per|each|every) (?:day|week|month|year)|dozens?|couple|hundred|thousand|(?<!P )coupons?|except|excluding|includ(?:es|ed|ing)|without|inflation|cents?|weekdays?|workdays?|working days?)\b|¢|\bP (?:(?!ap[ry]\b)[a-z]+ )?(?:monthly|weekly|daily|quarterly|(?:an?|per|each|every) (?:day|week|month|quarter))\b|\b(?:between|and) me\b.*W|W.*\b(?:me|wife|husband|partner)\b/

function askWhich([{ text, value, other }]: readonly NumberReading[]): string {
  return `"${text}" can be ${plainNumber(value)} or ${plainNumber(other ?? value)} here. Ask again with it written one of these ways.`
}

/** The question of a sum with another figure in it: "what about 400?", "and for 5 people?" Null for all else. */
export function changeSum(asked: string, followUp: string): string | null {
  const [before, change] = [asked, followUp].map(readProblem)
  if (!before || 'unclear' in before || !change || 'unclear' in change || !onlyFigure.test(change.text))
    return null
  const { source, figures } = before
  const [{ mark, value, unit }] = change.figures
  const isAlike = (figure: ProblemFigure) =>
    (amounts.includes(mark) ? amounts : mark).includes(figure.mark) && (!unit || unit === figure.unit)
  // A bare 5 is how many, where many are told of.
  const isCount = change.currency === null && value < 20 && amounts.includes(mark)
  const replaced =
    (isCount && figures.find((figure) => counts.includes(figure.mark))) || figures.findLast(isAlike)
  if (!replaced) return null
  const { start, end } = replaced
  // "3 friends and me" are four.
  const beside = replaced.mark === 'W' ? replaced.value - Number(source.slice(start, end)) : 0
  return `${source.slice(0, start)}${value - beside}${mark === 'P' ? '%' : ''}${source.slice(end)}`
}

const onlyFigure =
  /^(?:(?:and|so|ok|or|then|what|how|about|if|i|we|pay|it|is|was|only|with|at|for|on|a|the)\s+)*[A-Z]\W*$/
const amounts = 'MRN'
const counts = 'WNF'
