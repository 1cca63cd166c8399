/*
 * Answers questions about a month as a whole and about repeating charges, once the plan has
 * months. A follow-up to an earlier briefing answer is listed first and works from the subject and
 * merchant names in `last.told`. A fresh question is read next and goes to the function that
 * `tell` holds for its subject. Last comes a subscription name that the ledger does not know,
 * which is asked back. A step that does not recognise its question returns null.
 */
import { formatMonthLabel } from '../../../budget/money/day-labels.ts'
import { nameInAnswer } from '../../../budget/names/name-in-answer.ts'
import { costsThere } from '../../reader/fee-names.ts'
import type { MonthSubject } from '../../reader/month-questions.ts'
import { isPlainWord } from '../../reader/name-forms.ts'
import { whole } from '../../reader/wording.ts'
import { pricesOf } from '../../written/changed-prices.ts'
import { nextDates } from '../../written/coming-charges.ts'
import { askFor } from '../asking-back.ts'
import { briefingAnswer, tell } from '../steps/briefing-answers.ts'
import { readBriefingQuestion, readSameOfOther } from '../steps/briefing-question.ts'
import { monthAsked, monthBeside, soon } from '../steps/briefing-times.ts'
import type { Reply, Stage, Turn } from '../turn.ts'
import type { Answer } from '../turn-records.ts'

/** How a month goes, what is odd in it, what is coming, and what repeating charges cost now and cost before. */
export const briefing: Stage = {
  name: 'briefing',
  when: ({ plan }) => plan.months.length > 0,
  steps: [moreOfTold, aboutMonth, unknownCharge],
}

const moreOfPrices = whole(
  '(and|so|but|ok)* (since when|when (was|did) (that|it)|by how much|how much (was|were) (it|that|they) before)[?.!]*',
)
const biggest = whole(
  '(and|so|ok)* (which|what)? (one|bill|charge)? (is|will be)? (the)? (biggest|largest|highest|most expensive)( (one|bill|charge|of them))?[?.!]*',
)

/** "Since when?", "which is the biggest?", "and Spotify?" behind one of these answers. */
function moreOfTold(turn: Turn): Answer | null {
  const { last, said, context } = turn
  if (!last?.told || last.pending) return null
  const { about, names } = last.told
  // The charges are looked up again by merchant name, so a name that no longer has a priced charge
  // drops out, and with none left both special cases below are passed over.
  const charges = context.pricedCharges().filter(({ merchant }) => names.includes(merchant))
  if (about === 'prices' && charges.length > 0 && moreOfPrices.test(said))
    return briefingAnswer('prices', () => pricesOf(charges, 'any', false))
  // Among fewer than two charges there is no biggest to pick.
  if (about === 'coming' && charges.length > 1 && biggest.test(said)) {
    const [first] = charges.toSorted((one, other) => other.amount - one.amount)
    return briefingAnswer('coming', () => nextDates([first], soon(turn)))
  }
  // `about` can be a word that `tell` has no entry for. The own-property check comes before both
  // the cast and the lookup, so such a word ends in null.
  const asked = Object.hasOwn(tell, about) ? readSameOfOther(turn, about as MonthSubject) : null
  return asked && tell[asked.subject](turn, asked)
}

function aboutMonth(turn: Turn): Answer | null | Promise<Reply> {
  const asked = readBriefingQuestion(turn)
  const [month, other] = asked?.subject === 'going' ? [monthAsked(turn, asked), monthBeside(asked)] : []
  // Two different months make a comparison, which is put as a new question with the history kept.
  // The same month twice is told as one month.
  if (month && other && month !== other) {
    return turn.anew(`Compare ${formatMonthLabel(month)} with ${formatMonthLabel(other)}`, turn.history)
  }
  return asked && tell[asked.subject](turn, asked)
}

const subscriptionNamed = /\b(?:my|the|our) ([\p{L}\p{N}][\p{L}\p{N}'’&+-]*) (?:subscription|membership)\b/iu

/** "Did the acme subscription go up?" To the readers below it would be any subscription. */
function unknownCharge(turn: Turn): Answer | null {
  const name = subscriptionNamed.exec(turn.said)?.[1]
  if (name === undefined || isPlainWord(name.toLowerCase()) || costsThere(name, turn.plan)) return null
  return {
    path: 'clarify',
    text: `No repeating charge in your ledger is called "${nameInAnswer(name)}". Ask "What are my subscriptions?" for those that there are.`,
    state: askFor(turn, { token: name, kind: 'account' }),
  }
}
