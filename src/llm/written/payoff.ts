import { marked, money, type WordProblem } from './problem-text.ts'

const clearing =
  /\b(?:pay(?:ing)? (?:it |them |this |that |[A-Z] )?(?:off|down|back)|paid (?:off|back)|payoff|clear|cleared|clearing|is paid(?=[\s?.!]*$)|debt[- ]free|out of debt|gone|owe)\b/
const asksTime = /\b(?:how long|how many|how soon|when|until)\b/
/** "When did I last pay off my card?" looks back, and "what remains when it is paid?" asks for money. */
const otherQuestion =
  /\bhow much (?!time|longer)|\bwhat(?:'s| is| will be)? (?:left|remains?|stays?)\b|^\s*when (?:did|have)\b|\bextra\b|\binterest\b/

/** Whether a text asks how long a debt takes. */
export const payoffQuestion = new RegExp(
  `^(?!.*(?:${otherQuestion.source}))(?=.*(?:${clearing.source}))(?=.*(?:${asksTime.source}))`,
  'is',
)

/** "How long to pay off $2,118 at $300 a month": before interest, which nobody told. */
export const payoff: WordProblem = (problem) => {
  const { text, marks } = problem
  if (!payoffQuestion.test(text)) return null
  const isCounted = marks === 'MM' && /\bpayments of M\b/.test(text)
  if (marks !== 'MR' && !isCounted) return null
  const rate = isCounted
    ? problem.figures.find(({ place }) => text.slice(0, place).endsWith('payments of '))!
    : marked(problem, 'R')[0]
  const owed = problem.figures.find((figure) => figure !== rate)!.value
  return rate.unit === 'month' || isCounted
    ? payoffText(owed, rate.value, (amount) => money(problem, amount))
    : null
}

/** How many payments clear a debt; `source` tells where it was read. */
export function payoffText(
  owed: number,
  payment: number,
  write: (amount: number) => string,
  source = '',
): string | null {
  if (owed <= 0 || payment <= 0) return null
  // An exact multiple must not be rounded up.
  const count = Math.ceil(owed / payment - 1e-9)
  const last = owed - (count - 1) * payment
  const schedule =
    count === 1
      ? `one payment of ${write(owed)}`
      : Math.abs(last - payment) < 0.005
        ? `${count} payments of ${write(payment)}`
        : `${count - 1} payment${count === 2 ? '' : 's'} of ${write(payment)} and a last one of ${write(last)}`
  return `At ${write(payment)} a month, ${write(owed)}${source} takes ${count} month${count === 1 ? '' : 's'} to pay off: ${schedule}. That is before interest. Any interest charged is added to the balance, so it takes longer, and a bank export does not carry the rate.`
}
