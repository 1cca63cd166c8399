import type { NumberReading } from '../../budget/money/number-text.ts'
import { expression } from './expressions.ts'
import {
  growth,
  interestByTime,
  loanPayment,
  payoffWithInterest,
  savingWithInterest,
} from './interest-problems.ts'
import { payoff } from './payoff.ts'
import {
  discountThenTax,
  employerMatch,
  percentChange,
  percentOfAmount,
  savingsRate,
  shareOfWhole,
  yearlyFee,
} from './percent-problems.ts'
import {
  amongPeople,
  difference,
  eachByTime,
  listByTime,
  priceAndCount,
  sumOfList,
} from './price-problems.ts'
import { type Problem, readProblem } from './problem-figures.ts'
import { asksByTime, plainNumber, type WordProblem } from './problem-text.ts'
import { amountByTime, overTime, runway, timeToGoal } from './time-problems.ts'
import { gain, netWorth, shareOfTotal, whatIsLeft } from './worth-problems.ts'

/** Asked in this order; the first that fits answers. Each takes exactly the figures that it uses. */
const wordProblems: readonly WordProblem[] = [
  ...[expression, employerMatch, netWorth, savingsRate],
  ...[payoffWithInterest, loanPayment, savingWithInterest, interestByTime, growth, yearlyFee],
  ...[payoff, timeToGoal, runway, amountByTime, listByTime, eachByTime, overTime],
]

/** These give a result that is by no time, and pass over a question that wants one. */
const timelessProblems: readonly WordProblem[] = [
  ...[gain, shareOfTotal, shareOfWhole, percentChange, difference, discountThenTax, percentOfAmount],
  ...[amongPeople, priceAndCount, whatIsLeft, sumOfList],
]

type ArithmeticResult = {
  /** The working and the result in one line. */
  text: string
  /** Which kind of sum it was; null where a number can be read in two ways, which the text then asks about. */
  kind: string | null
}

/** Works out a sum whose figures all stand in the question; null for any other question. */
export function answerArithmetic(question: string): ArithmeticResult | null {
  const problem = readProblem(question)
  if (!problem) return null
  if ('unclear' in problem) {
    // Whoever asks the ledger hears nothing about sums.
    const plain = readProblem(question.replace(/(?<=\d)[.,](?=\d{3}(?!\d))/g, ''))
    return plain && !('unclear' in plain) && workOut(plain)
      ? { text: askWhich(problem.unclear), kind: null }
      : null
  }
  return workOut(problem)
}

function workOut(problem: Problem): ArithmeticResult | null {
  if (isForLedger.test(problem.text) || changesSum.test(problem.text)) return null
  for (const work of asksByTime(problem) ? wordProblems : [...wordProblems, ...timelessProblems]) {
    const text = work(problem)
    if (text !== null) return { text, kind: work.name }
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
