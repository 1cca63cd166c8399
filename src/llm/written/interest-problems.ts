/*
 * Solves four kinds of worded interest problems: interest over a year or month, yearly
 * compounding, loan payments and paying off a debt. Each solver first checks which figures the
 * question holds, then its words, and returns null when either does not fit. Only then does it
 * take the figures by their letters and write a sentence with the sum in it. The word lists keep
 * the solvers apart, so a word added to one can move questions between them.
 */
import type { ProblemFigure } from './problem-figures.ts'
import {
  askedUnit,
  givenPercent,
  marked,
  money,
  oneOfEach,
  percentText,
  timeText,
  type WordProblem,
} from './problem-text.ts'

// "I earn $5,000 and save 10%" bears none.
const interest =
  /\b(?:interest|apy|apr|yields?)\b|(?=.*\bat (?:an? )?(?:[a-z]+ ){0,2}P).*\b(?:savings|cd|bonds?|earns?)\b/
/**
 * Works in opposite ways: `growth` refuses these words, `loanPayment` needs one, and
 * `interestByTime` accepts them only beside the word "interest".
 */
const borrowing = /\b(?:loans?|mortgage|borrow|borrowed|borrowing|finance|financed|financing|car|auto)\b/
// "10% of my pay" is no rate of interest.
const unlike =
  /\b(?:P of|inflation|extra|tax|raise|tip|off|fee|fees|down payment|deposit of|salary|income|pay off|paid off|discount|ratio|refinance|points?)\b/

/** "$12,400 at 4.1% APY, what do I earn in a year?" */
export const interestByTime: WordProblem = (problem) => {
  const { text, marks } = problem
  const [time] = marked(problem, 'T')
  const asked = time?.unit ?? askedUnit(problem) ?? 'year'
  if (!/^MPT?$/.test(marks) || !interest.test(text) || unlike.test(text)) return null
  // Only one year or one month is answered here, since the sum below does not compound. "For 3
  // years" is left to `growth`.
  if ((asked !== 'year' && asked !== 'month') || (time && time.value !== 1)) return null
  if (borrowing.test(text) && !/\binterest\b/.test(text)) return null
  const [{ value: amount }, { value: rate }] = oneOfEach(problem, 'M', 'P')
  // $12,400 at 4.1% gives 12,400 × 4.1 / 100 = 508.40 a year, and a twelfth of it, about 42.37, a
  // month.
  const yearly = (amount * rate) / 100
  const monthly = money(problem, yearly / 12)
  const sum = `${money(problem, amount)} × ${givenPercent(rate)} = ${money(problem, yearly)}`
  return asked === 'month'
    ? `${sum} a year, which is ${monthly} a month.`
    : `${sum} in interest over one year, about ${monthly} a month.`
}

/** The months in a time of months or years; 0 for a shorter one, over which no interest is told. */
function monthsIn({ value, unit }: ProblemFigure): number {
  // The 0 makes `growth` and `loanPayment` return null, as both want at least one.
  return unit === 'year' ? value * 12 : unit === 'month' ? value : 0
}

const growing =
  /\b(?:will M be|grow|grows|growth|compound|compounded|compounding|worth|invest|invested|investing|return|returns|become|have|end up|turn into|increases|goes up|rises|interest|apy|savings|save|put|deposit|earn)\b/
/**
 * Anchored at both ends, because "$5,000 at 4% for 3 years" has no word of growing and is accepted
 * only when nothing else is said.
 */
const bare =
  /^(?:(?:what is|what's|whats|how much is|calculate|and) )?M at P (?:interest )?(?:for|over) T[\s?.!]*$/

const aYear =
  /\bat (?:an? )?(?:[a-z]+ ){0,2}P|\bP (?:[a-z]+ ){0,2}(?:an?|per|each|every) year\b|\bP (?:annual|yearly|apy|interest|returns?|increases)\b|\b(?:annual|yearly|apy)\b/

/** "$5,000 at 4% for 3 years" */
export const growth: WordProblem = (problem) => {
  const { text, marks } = problem
  if (marks !== 'MPT' || borrowing.test(text) || unlike.test(text)) return null
  if (!growing.test(text) && !bare.test(text)) return null
  // "It grew 10% over 2 years" may tell the whole growth.
  if (!aYear.test(text) || /\b(?:monthly|daily|quarterly|weekly|simple)\b/.test(text)) return null
  const [{ value: amount }, { value: rate }, time] = oneOfEach(problem, 'M', 'P', 'T')
  const years = monthsIn(time) / 12
  // Whole years only: 36 months pass as 3, but 18 months give 1.5 and are refused.
  if (years < 1 || !Number.isInteger(years) || years > 100) return null
  // Compounds once a year: 5,000 × 1.04^3 = 5,624.32, which is 624.32 more.
  const later = amount * (1 + rate / 100) ** years
  return `${money(problem, amount)} × (1 + ${givenPercent(rate)})^${years} = ${money(problem, later)} after ${timeText(years, 'year')}, ${money(problem, later - amount)} more.`
}

/** "What is the monthly payment on a $20,000 car loan at 6% for 5 years" */
export const loanPayment: WordProblem = (problem) => {
  const { text, marks } = problem
  if (marks !== 'MPT' || !borrowing.test(text) || /\b(?:extra|down|off|tax|still owe|left)\b/.test(text))
    return null
  if (!/\b(?:payments?|pay|cost|costs|instalments?|installments?)\b/.test(text)) return null
  const [{ value: amount }, { value: rate }, time] = oneOfEach(problem, 'M', 'P', 'T')
  const months = monthsIn(time)
  if (months < 1 || !Number.isInteger(months) || months > 600) return null
  const step = rate / 1200
  // At 0% the formula would divide 0 by 0, so the amount is simply shared out. $20,000 at 6% over
  // 60 months has a step of 0.005 and comes to about 386.66 a month, with 3,199.36 in interest.
  const payment = step === 0 ? amount / months : (amount * step) / (1 - (1 + step) ** -months)
  return `${money(problem, amount)} at ${givenPercent(rate)} a year over ${months} months comes to ${money(problem, payment)} a month, and ${money(problem, payment * months - amount)} in interest over the whole time.`
}

const clearing = /\b(?:pay off|paid off|pay it off|pay back|payoff|clear|cleared|debt free|gone|owe|debt)\b/

/** "How long to pay off $5,000 at 20% interest paying $200 a month" */
export const payoffWithInterest: WordProblem = (problem) => {
  const { text, marks } = problem
  if (marks !== 'MPR' || !clearing.test(text) || /\bextra\b/.test(text)) return null
  if (!/\b(?:how long|how many|when|how soon)\b/.test(text)) return null
  const [{ value: owed }, { value: rate }, payment] = oneOfEach(problem, 'M', 'P', 'R')
  if (payment.unit !== 'month' || owed <= 0) return null
  const step = rate / 1200
  // Has to come before the loop, which would not end if the payment only met the interest. $5,000
  // at 20% costs 83.33 in the first month, so 83 a month never clears it.
  if (payment.value <= owed * step) {
    return `${money(problem, owed)} × ${givenPercent(rate)} ÷ 12 months = ${money(problem, owed * step)} in interest a month, so ${money(problem, payment.value)} a month never pays it off.`
  }
  let [left, months, charged] = [owed, 0, 0]
  // Half a cent counts as paid, so that a rest from rounding adds no month. At 200 a month, $5,000
  // at 20% takes 33 rounds; the last may take `left` below zero, but `charged` holds interest
  // alone and is not affected.
  while (left > 0.005) {
    charged += left * step
    left = left * (1 + step) - payment.value
    months++
  }
  return `At ${money(problem, payment.value)} a month, with ${percentText(rate / 12, 3)} interest added each month (${givenPercent(rate)} ÷ 12), ${money(problem, owed)} takes ${timeText(months, 'month')} to pay off, ${money(problem, charged)} of it interest.`
}
