/*
 * Answers a question for a percentage of some figure in the ledger. The figure's name is turned
 * into a worksheet, by way of the last answer for a pointing word, and that worksheet is run for
 * the total the percentage is taken of. Where no worksheet or no result comes of the name, the
 * reply asks for a clearer one instead.
 */
import { formatAmount, formatPercent, roundMoney } from '../../../budget/money/money-format.ts'
import { nameInAnswer } from '../../../budget/names/name-in-answer.ts'
import { claimMetric, claimMonths, moneyClaim, percentClaim } from '../../../budget/query/claims.ts'
import type { Worksheet } from '../../../budget/query/worksheet.ts'
import { amountsInDigits } from '../../reader/amount-words.ts'
import { pointerAlone } from '../../reader/pointing-words.ts'
import { readQuestionQuery } from '../../reader/read-question.ts'
import { readPercentOfFigure } from '../../reader/share-questions.ts'
import { whole } from '../../reader/wording.ts'
import { runWorksheet } from '../../worksheet/run-worksheet.ts'
import type { Turn } from '../turn.ts'
import type { Answer } from '../turn-records.ts'
import { type Asked, incomeWords, readThing, sumOf, toldSum, usualPeriod } from './thing-sums.ts'

/** "What is 15% of my savings?" */
export function tellPercent(asked: Asked): Answer | null {
  const { turn, text } = asked
  const read = readPercentOfFigure(amountsInDigits(text))
  if (!read) return null
  const { percent, typed } = read
  // "my savings" becomes "savings", and a preposition left hanging at the end goes too, so the
  // name can be put into the questions built below.
  const name = read.figure.replace(/^(?:my|our|the)\s+|\s+(?:in|for|from)$/gi, '')
  const worksheet = readFigure(name, asked)
  const answer = worksheet && runWorksheet(worksheet, turn.context.runQuery)
  const [result] = answer?.results ?? []
  if (!answer || !result || result.empty) return askForFigure(name, typed, turn)
  // The sign is dropped: 15% of a balance of -2,000 is told as 300 of 2,000.
  const total = Math.abs(result.total)
  const value = roundMoney((total * percent) / 100)
  const claim = (amount: number, label: string) =>
    moneyClaim(amount, claimMetric(result.query), { months: claimMonths(result.query), label })
  return {
    ...answer,
    text: `${answer.text} ${formatPercent(percent)} of ${formatAmount(total)} is ${formatAmount(value)}.`,
    state: {
      ...answer.state,
      ...(!pointerAlone.test(name) && { reckoned: { question: text, thing: name } }),
    },
    claims: [
      claim(total, 'pctOf.figure'),
      claim(value, 'pctOf.result'),
      percentClaim(percent, { label: 'pctOf' }),
    ],
    readAs: '',
  }
}

/** A sum of what was spent or came in, or a balance, which has no time. */
function readFigure(name: string, { turn, period }: Asked): Worksheet | null {
  if (pointerAlone.test(name)) {
    const { query, reckoned, each } = turn.last ?? {}
    // What was worked out from a figure stands in no worksheet.
    if (reckoned || each || query?.compare !== 'none') return null
    // A balance is taken over as it stands, since it has no time; a sum goes through toldSum.
    return query.metric === 'balance' ? query : toldSum(turn)
  }
  const time = period ?? usualPeriod(turn)
  if (incomeWords.test(name)) return sumOf('income', time)
  if (spendingWords.test(name)) return sumOf('spend', time)
  const balanceAsked = (question: string) => {
    // A named period rules a balance out, which leaves the name to be read as a thing with that
    // time.
    const worksheet = period ? null : readQuestionQuery(question, turn.plan)
    return worksheet?.metric === 'balance' ? worksheet : null
  }
  // The word is cut off first, so "savings balance" does not ask for a "balance balance".
  const balance = balanceAsked(`What is my ${name.replace(/\s+balance$/i, '')} balance?`)
  // A balance of no particular account or kind is not accepted yet: the name may be a thing, and
  // the looser question comes last.
  if (balance && (balance.scope.kind === 'account' || balance.accountKind)) return balance
  const thing = readThing(name, turn)
  return thing ? { ...thing, period: time } : balanceAsked(`What is my ${name}?`)
}

const spendingWords = whole('(total|overall|whole)? (spending|expenses|outgoings|costs)')

function askForFigure(name: string, size: string, { last }: Turn): Answer {
  const text = `I could not find "${nameInAnswer(name)}" as one figure in your ledger, so there is nothing to take ${size} of. Ask about a balance, or spending in a month, by name.`
  // The state stays that of the last answer, so a failed reading does not lose what was talked
  // about.
  return { path: 'clarify', text, state: last }
}
