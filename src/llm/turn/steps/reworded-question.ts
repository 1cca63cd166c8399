import { moneyMentions } from '../../../budget/money/money-text.ts'
import { numbersInText } from '../../../budget/money/number-text.ts'
import { type Worksheet, withAllRows } from '../../../budget/query/worksheet.ts'
import type { PlanContext } from '../../../payloads/plan-context.ts'
import { readQuestionQuery } from '../../reader/read-question.ts'
import { namesTime } from '../../worksheet/named-time.ts'
import type { WorksheetReading } from '../../worksheet/read-or-ask.ts'
import type { Turn } from '../turn.ts'
import { readWholeQuestion } from './whole-question.ts'

/** A reading, with the plainer words that were read in place of the question's. */
type Reading = WorksheetReading & { readAs?: string }

/** The worksheet of a question as it stands, or reworded: it may be polite, at length, or about an amount alone. */
export function readWithRewording(turn: Turn): Reading | null {
  // "Charges that come back every month" are no sums by month.
  const repeats = repeatsEachMonth.test(turn.question) ? readReworded(turn) : null
  return repeats ?? readWholeQuestion(turn) ?? readReworded(turn)
}

function readReworded(turn: Turn): Reading | null {
  const { question, said, plan } = turn
  const plain = plainQuestion(question)
  const reading = plain && readWholeQuestion(turn, plain)
  if (reading) return { ...reading, readAs: plainQuestion(said) ?? said }
  const worksheet = rowsOfAmount(question, plan)
  return worksheet && { worksheet, readAs: said }
}

const whereMoneyGoes =
  /^where(?:['’]?s| does| do| did| is| has)?(?: (?:most of|all of|all))? (?:my|the|our) money (?:end(?:s|ing)? up|disappear(?:s|ed|ing)?(?: to)?|vanish(?:es|ed|ing)?(?: to)?|go(?:es|ing)?|land(?:s|ing)?|went|gone)(?: (?:each|every) month)?/i
const politeStart =
  /^\s*(?:(?:(?:can|could|may|would) (?:i|you|we)|is there (?:a|any) way to|how (?:do|can|could|would) (?:i|we)|where (?:do|can|could) (?:i|we)|(?:i|we)(?:['’]d| would) like to) (?:please )?(?:see|show me|show|list|display|view|get|tell me|tell|know|find out|find|check|look up|look at|figure out|work out)(?: (?:whether|if)(?= ))?|is there (?:anything|something) that|are there any (?:charges|transactions) that)\s+/i
const repeatsEachMonth =
  /\b(?:repeats?|repeating|recurs?|recurring|comes?(?: (?:up|back|round))?) (?:every|each) (?:month|week)\b/i
const fixedCosts =
  /\b(?:fixed|regular) (?:(?:monthly|regular|household) )?(?:bills|costs?|expenses?|payments|charges|outgoings)\b/i
/** Rows without a category count under Other. */
const withoutCategory =
  /^.*?\b(?:uncategori[sz]ed|without (?:a|any) category|not (?:yet )?categori[sz]ed)\b(?: or (?:under|in|as) other)?/i

/** A question without its politeness, and with a plain word for what is said at length; null where nothing changes. */
function plainQuestion(question: string): string | null {
  const plain = question
    .replace(politeStart, '')
    .replace(repeatsEachMonth, 'recurring charges')
    .replace(whereMoneyGoes, 'How much did I spend by category')
    .replace(fixedCosts, 'recurring charges')
    .replace(withoutCategory, 'What is under Other')
    .trim()
  return plain !== question && plain.length > 3 ? plain : null
}

const amountAsked =
  /^\s*(?:(?:and|so) )?(?:what['’]?s|(?:what|which(?: one| purchase| payment| charge| transaction)?) (?:is|was|were)|where was|who was|what did (?:i|we) (?:buy|get|pay)(?: for)?)\s+(?:(?:the|that|this|those|exactly)\s+)?(?<amount>.*?\d[^\s?!]*(?:\s?[€£$¥円])?)(?<word>\s+(?:euros?|dollars?|yen|pounds?))?(?:\s+(?:charge|payment|purchase|transaction))?(?=\s|[?.!]|$)(?<rest>.*)$/i

/** "$61.18 on my Visa from Tuesday", "the $89.89 in June" */
const amountFirst =
  /^\s*(?:(?:and|so) )?(?:(?:the|that|this|an?) )?(?<amount>\S*\d\S*(?:\s?[€£$¥円])?)(?:\s+(?:charge|payment|purchase|transaction))?(?<rest>\s+(?:on|at|from|in|with|by|to|yesterday|today|last)\b.*)$/i

/** "What was the $42.17 at Costco?", "what is this charge on my card for $42.17?": the rows of exactly that amount. */
function rowsOfAmount(question: string, plan: PlanContext): Worksheet | null {
  const found = (amountAsked.exec(question) ?? amountFirst.exec(question))?.groups
  const { amount: text = '', word, rest: behind = '' } = found ?? {}
  const [amount, ...others] = word ? numbersInText(text) : moneyMentions(text).filter(({ money }) => money)
  if (!amount || others.length > 0) return null
  const [place = ''] = /\s(?:on|at|from|in) .*(?= (?:for|of)\s*$)/i.exec(text.slice(0, amount.start)) ?? []
  const rest = place + behind
  const worksheet = readQuestionQuery(`Show all my transactions${rest}`, plan, { allowDefault: false })
  if (!worksheet) return null
  return {
    ...withAllRows(worksheet),
    metric: 'any',
    period: namesTime(rest, plan) ? worksheet.period : { kind: 'all' },
    groupBy: 'transaction',
    compare: 'none',
    minAmount: amount.value,
    maxAmount: amount.value,
    minInclusive: true,
    maxInclusive: true,
  }
}
