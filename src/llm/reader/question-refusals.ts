import type { PlanContext } from '../../payloads/plan-context.ts'
import { holdsAmount, withoutAmountBounds } from './amount-bounds.ts'
import { readNameCorrection } from './entity-questions.ts'
import { isExplanationQuestion } from './explanation-questions.ts'
import { referentWordsPattern } from './follow-up-words.ts'
import { readUnknownMonthWord } from './month-mentions.ts'
import { withoutQuoted } from './question-text.ts'
import { readUnknownAccount } from './unknown-accounts.ts'
import { words } from './wording.ts'

type Refusal = (text: string, question: string, context: PlanContext) => boolean

/** Whether a question is none to the ledger, or points at something that has to be found out first. */
export function isRefused(text: string, question: string, context: PlanContext): boolean {
  return refusals.some((refusal) => refusal(text, question, context))
}

function isEmpty(text: string): boolean {
  return text === ''
}

function correctsName(_text: string, question: string, context: PlanContext): boolean {
  return readNameCorrection(question, context) !== null
}

const pricedName = /\b(?:at|from) (?:[$€£¥])\d+ (?=\p{L})/gu

/** "What is $40 at the grocer?": an amount that sets no bound would be lost. */
function holdsLooseAmount(text: string, _question: string, context: PlanContext): boolean {
  return holdsAmount(withoutQuoted(withoutAmountBounds(text, context)).replace(pricedName, ' '))
}

const daysOver = words(
  '(which|what|any|how many) (days?|weeks?)',
  'how many (categories|merchants|stores|shops|places|accounts)',
  '(days|weeks) (where|with|that|in which|when|over|above|under|below|i|we)',
  'in (a|any|one|a single) (day|week|year)',
)

/** "Which days were over $500?": a bound is for single rows, and there are no groups by day. */
function boundsDays(text: string, _question: string, context: PlanContext): boolean {
  return daysOver.test(text) && withoutAmountBounds(text, context) !== text
}

// What a person does with their money; all other "how do I" questions are about the application or the world.
const ownDoing =
  'spend|spent|pay|paid|buy|shop|eat|drink|go|get|have|owe|keep|save|cut|trim|reduce|lower|stand|do|compare|earn|order|use|fill|drive|travel|waste|lose|mostly|usually|normally|still|even|actually|really|most|often|always'
const howTo = words(
  `(how|where) (do|can|could|should|would|to) (i|we|you) (?!(${ownDoing})\\b)\\S+`,
  `(how|where) to (?!(${ownDoing})\\b)\\S+`,
)
const lengthOfTime = words('how many (days|weeks|months|years)')
// Rows know their day, and nothing chooses them by it.
const kindOfDay = words(
  'weekends|weekdays|evenings|mornings|nights|at night',
  '(?<!(last|this|next|the) )(weekend|weekday|evening|morning|night) (spending|expenses|purchases|transactions|costs)',
)
const command =
  /^(?:(?:please|can you|could you|now) )*(?:pay|set|transfer|send|move|cancel|change(?! in\b)|add(?! up\b)|delete|remove|hide|import|rename|file|put|create|remind)\b/
const ifFirst = /^(?:and |so |but )?if\b/
const supposing = words(
  'if (i|we) (cut|stop|skip|save|put|pay|spend|buy|cancel|move|keep|get|make|lose|lost)',
  'what if',
  `(other|most|many|some) people|people my age|(average|typical) (person|household(?! (goods|items|stuff))|family|american|german)|everyone|everybody`,
)

const rule = words(
  'counts? (as|in|towards?|for)',
  '(most|least) (i|we|you|one) (can|could|may)',
  'is it (better|smarter|cheaper|worth|wise|ok|okay|safe|good|bad|normal)',
  '(fixed|variable) (or|vs) (fixed|variable)',
)
// "What is a reverse mortgage?" asks for no rent.
const meaning = /^(?:what is|what are|what's|whats|define) an? (?!.*\b(?:my|mine|our|i|we)\b)/

/** "How do I import a file?", "pay my bill", "if I cut coffee by half": none of it stands in the ledger. */
function asksForNoFigure(text: string): boolean {
  return [howTo, lengthOfTime, kindOfDay, command, ifFirst, supposing, rule, meaning].some((wording) =>
    wording.test(text),
  )
}

function asksForReason(_text: string, question: string, context: PlanContext): boolean {
  return isExplanationQuestion(question, context)
}

const ofTwo = words(
  'the (two|three) (of them|months|shops|stores|merchants|categories|accounts)',
  'of the (two|three)',
)

function pointsBack(text: string): boolean {
  return referentWordsPattern.test(text) || ofTwo.test(text)
}

function namesUnknownMonth(_text: string, question: string, context: PlanContext): boolean {
  return readUnknownMonthWord(question, context) !== null
}

function namesUnknownAccount(_text: string, question: string, context: PlanContext): boolean {
  return readUnknownAccount(question, context) !== null
}

/** Asked in this order. */
const refusals: readonly Refusal[] = [
  isEmpty,
  correctsName,
  holdsLooseAmount,
  boundsDays,
  asksForNoFigure,
  asksForReason,
  pointsBack,
  namesUnknownMonth,
  namesUnknownAccount,
]
