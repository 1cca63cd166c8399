import { moneyMentions } from '../../../budget/money/money-text.ts'
import type { Worksheet } from '../../../budget/query/worksheet.ts'
import { withoutAmountBounds } from '../../reader/amount-bounds.ts'
import { findCategory } from '../../reader/category-names.ts'
import { unexplainedWords } from '../../reader/content-words.ts'
import { namesLedgerThing } from '../../reader/named-things.ts'
import { readQuestionQuery } from '../../reader/read-question.ts'
import { timeIn } from '../../worksheet/named-time.ts'
import { checkReading } from '../../worksheet/reading-check.ts'
import type { Turn } from '../turn.ts'
import { inLastPeriod } from './last-period.ts'
import { readWholeQuestion } from './whole-question.ts'

/** The worksheet of a whole question, when it does all that the question says. */
export function readAll(turn: Turn, question = turn.question): Worksheet | null {
  const reading = readWholeQuestion(turn, question)
  if (!reading || !('worksheet' in reading)) return null
  return checkReading(question, reading.worksheet, turn.plan).length === 0 ? reading.worksheet : null
}

/** `plain` for the time of a question that names nothing of the ledger, and says nothing that the facts do not know. */
export function aboutAll(turn: Turn, plain: string): Worksheet | null {
  const { question, plan } = turn
  // "I make $6,100 a month" is a sum, and no question to the ledger.
  if (moneyMentions(question).length > 0 || largeNumber.test(question)) return null
  const text = question.toLowerCase()
  if (withoutAmountBounds(text, plan) !== text || findCategory(text, plan)) return null
  const rest = unexplainedWords(question, { scope: { kind: 'all' } }, plan)
  if (rest.some((word) => !wordsOfFacts.has(word.toLowerCase())) || namesLedgerThing(question, plan))
    return null
  const worksheet = readQuestionQuery(plain, plan)
  if (!worksheet) return null
  const { period, explicit } = timeIn(question, plan)
  return explicit ? { ...worksheet, period } : inLastPeriod(turn, worksheet)
}

const wordsOfFacts = new Set(
  `rate ratio percent percentage quota share part portion fraction proportion income salary pay paycheck earnings save saved
  saving savings keep kept keeping put puts putting set setting aside away by anything manage managed track plan budget target
  targets stay stayed staying within inside allowance budget ok okay fine alright good bad well holding doing going looking still stick stuck
  meet met hit over under utilisation utilization utilised used use using limit limits credit remain remained left
  drove drive caused cause made jump spike reason high low cheap cheaper expensive come explain ahead behind better worse
  unusual odd strange ordinary leak leaks`.split(/\s+/),
)

// 5000, but neither a day nor a year.
const largeNumber = /(?<![\d.,-])(?!(?:19|20)\d\d\b)\d{3,}/
