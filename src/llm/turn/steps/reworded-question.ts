import { moneyMentions } from '../../../budget/money/money-text.ts'
import { numbersInText } from '../../../budget/money/number-text.ts'
import { type Worksheet, withAllRows } from '../../../budget/query/worksheet.ts'
import type { PlanContext } from '../../../payloads/plan-context.ts'
import { readQuestionQuery } from '../../reader/read-question.ts'
import { readSlotBeyondCategory } from '../../reader/unknown-things.ts'
import { namesTime } from '../../worksheet/named-time.ts'
import type { WorksheetReading } from '../../worksheet/read-or-ask.ts'
import type { Turn } from '../turn.ts'
import { readWholeQuestion } from './whole-question.ts'

/** A reading, with the plainer words that were read in place of the question's. */
type Reading = WorksheetReading & { readAs?: string }

/** The worksheet of a question as it stands, or reworded: it may be polite, at length, or about an amount alone. */
export function readWithRewording(turn: Turn): Reading | null {
  // "Charges that come back every month" are no sums by month, and "how long have I been paying?" asks for a day.
  const isOther = repeatsEachMonth.test(turn.question) || sinceWhen.test(turn.question)
  return (isOther ? readReworded(turn) : null) ?? readWholeQuestion(turn) ?? readReworded(turn)
}

/** "Where does my money disappear to?" asks for no lost row. */
export function asksWhereMoneyGoes(question: string): boolean {
  return whereMoneyGoes.test(question)
}

function readReworded(turn: Turn): Reading | null {
  const { question, said, plan } = turn
  const plain = plainQuestion(question)
  const hint = plain?.startsWith(whereItWent) ? ({ metric: 'spend', groupBy: 'category' } as const) : null
  const reading = plain && readWholeQuestion(turn, plain, hint)
  if (reading) return { ...reading, readAs: plainQuestion(said) ?? said }
  // "Health insurance in 2026" stands between two categories. A shop's name may hold one as well, "Pizzeria da Enzo".
  const part = readSlotBeyondCategory(question, plan)?.slot
  if (part !== undefined && insuranceOf.test(part) && question.trimStart().startsWith(part)) {
    const [asked, readAs] = [question, said].map((text) => `How much did I spend on ${text.trimStart()}`)
    const ofPart = readWholeQuestion(turn, asked)
    if (ofPart) return { ...ofPart, readAs }
  }
  const worksheet = rowsOfAmount(question.replace(fromDay, 'on '), plan)
  return worksheet && { worksheet, readAs: said.replace(fromDay, 'on ') }
}

const whereMoneyGoes =
  /^where(?:['’]?s| does| do| did| is| has)?(?: (?:most of|all of|all))? (?:my|the|our) money (?:end(?:s|ing)? up|disappear(?:s|ed|ing)?(?: to)?|vanish(?:es|ed|ing)?(?: to)?|go(?:es|ing)?|land(?:s|ing)?|went|gone)(?: (?:each|every) month)?/i
const whereItWent = 'Where did my money go'
const insuranceOf = /\binsurance$/i
const politeStart =
  /^\s*(?:(?:(?:can|could|may|would) (?:i|you|we)|is there (?:a|any) way to|how (?:do|can|could|would) (?:i|we)|where (?:do|can|could) (?:i|we)|(?:i|we)(?:['’]d| would) like to) (?:please )?(?:see|show me|show|list|display|view|get|tell me|tell|know|find out|find|check|look up|look at|figure out|work out)(?: (?:whether|if)(?= ))?|is there (?:anything|something) that|are there any (?:charges|transactions) that)\s+/i
const repeatsEachMonth =
  /\b(?:repeats?|repeating|recurs?|recurring|comes?(?: (?:up|back|round))?) (?:every|each) (?:month|week)\b/i

const spendingAlone = /^\s*(?:spending|expenses)(?=[\s?.!]*$)/i
const burnRate = /\b(?:burn|spend|spending) rate\b/i
const fixedCosts =
  /\b(?:fixed|regular) (?:(?:monthly|regular|household) )?(?:bills|costs?|expenses?|payments|charges|outgoings)\b/i
/** Rows without a category count under Other. */
const withoutCategory =
  /^.*?\b(?:uncategori[sz]ed|without (?:a|any) category|not (?:yet )?categori[sz]ed)\b(?: or (?:under|in|as) other)?/i
const sinceWhen =
  /^.*?\b(?:how long have (?:i|we) had|since when do (?:i|we) have|(?:how long have (?:i|we) been|when did (?:i|we) (?:start|begin)|since when (?:have (?:i|we)(?: been)?|do (?:i|we)|am i|are we)) (?:going to|go to|pay(?:ing)?(?: for)?|with|us(?:e|ing)|shopping at|subscribed to|signed up (?:for|to|with)|an? (?:member|customer) (?:of|at))) ?(?:(?:my|our|the) )?(?<thing>[^?.!]+?)(?: (?:now|for))?(?=[\s?.!]*$)/i
const asksMoreNow =
  /\bhow much more (?:does|do|did|is|are) (?:(?:my|our|the) )?(?<thing>.+?) (?:want|cost|charge|take|ask for|asking for|charging)(?: (?:me|us|from me|from us))? this year\b/i

/** "The last vet visit" */
const newestVisit =
  /\b(?:the|my|our) (?:last|latest|most recent) (?<thing>\p{L}+(?: \p{L}+)?) (?:visits?|trips?|appointments?|orders?|runs?)\b/iu

/**
 * A question without its politeness, and with a plain word for what is said at length. Null where nothing changes, and no
 * word of it needs a hint.
 */
function plainQuestion(question: string): string | null {
  const plain = question
    .replace(politeStart, '')
    .replace(spendingAlone, 'How much did I spend')
    .replace(burnRate, 'average spending per month')
    .replace(repeatsEachMonth, 'recurring charges')
    .replace(whereMoneyGoes, whereItWent)
    .replace(fixedCosts, 'recurring charges')
    .replace(withoutCategory, 'What is under Other')
    .replace(sinceWhen, 'What was my first $<thing> payment')
    .replace(asksMoreNow, 'How much more did I spend on $<thing> this year than last year')
    .replace(newestVisit, 'the latest charge at $<thing>')
    .trim()
  const isNews = plain !== question || plain.startsWith(whereItWent)
  return isNews && plain.length > 3 ? plain : null
}

const amountAsked =
  /^\s*(?:(?:and|so) )?(?:what['’]?s|(?:what|which(?: one| purchase| payment| charge| transaction)?) (?:is|was|were)|where was|who was|what did (?:i|we) (?:buy|get|pay)(?: for)?)\s+(?:(?:the|that|this|those|exactly)\s+)?(?<amount>.*?\d[^\s?!]*(?:\s?[€£$¥円])?)(?<word>\s+(?:euros?|dollars?|yen|pounds?))?(?:\s+(?:charge|payment|purchase|transaction))?(?=\s|[?.!]|$)(?<rest>.*)$/i

/** "$61.18 on my Visa from Tuesday", "the $89.89 in June" */
const amountFirst =
  /^\s*(?:(?:and|so) )?(?:(?:the|that|this|an?) )?(?<amount>\S*\d\S*(?:\s?[€£$¥円])?)(?:\s+(?:charge|payment|purchase|transaction))?(?<rest>\s+(?:on|at|from|in|with|by|to|yesterday|today|last)\b.*)$/i
/** Who asks for one amount means that day, and not all days since. */
const fromDay = /\bfrom (?=(?:last |this )?(?:(?:mon|tues|wednes|thurs|fri|satur|sun)day|yesterday|today)\b)/i

/** "What was the $42.17 at Costco?", "what is this charge on my card for $42.17?": the rows of exactly that amount. */
function rowsOfAmount(question: string, plan: PlanContext): Worksheet | null {
  const found = (amountAsked.exec(question) ?? amountFirst.exec(question))?.groups
  const { amount: text = '', word, rest: behind = '' } = found ?? {}
  const [amount, ...others] = word ? numbersInText(text) : moneyMentions(text).filter(({ money }) => money)
  if (!amount || others.length > 0) return null
  const [place = ''] = /\s(?:on|at|from|in) .*(?= (?:for|of)\s*$)/i.exec(text.slice(0, amount.start)) ?? []
  const rest = place + behind
  const worksheet = readQuestionQuery(`Show all my transactions${rest}`, plan, null, { allowDefault: false })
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
