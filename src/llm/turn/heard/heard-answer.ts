import { formatAmount } from '../../../budget/money/money-format.ts'
import type { ReadMessage } from '../../host/message-reader.ts'
import { amountNamed } from '../../reader/amount-words.ts'
import { readMissingLoan } from '../../reader/loan-names.ts'
import { plannedSpend } from '../../reader/plan-patterns.ts'
import { type ReadingMismatch, refuseMismatch } from '../../worksheet/reading-check.ts'
import { notInLedger } from '../../worksheet/unknown-names.ts'
import { hasFigures, isFromLedger } from '../finish.ts'
import { ofMoneyLeft } from '../steps/money-left.ts'
import type { Turn } from '../turn.ts'
import type { ChatAnswer } from '../turn-records.ts'
import { type AnswerByRules, findAnswers, readWithModel } from './found-answers.ts'
import { askBack, offersOf } from './offered-answers.ts'
import { withoutPlace } from './plain-words.ts'
import { type Found, type Message, passedOver } from './signs.ts'
import { amountsIn } from './sums-meant.ts'
import type { Way } from './ways-to-read.ts'
import { type Weighed, weighAnswers } from './weigh-answers.ts'

/**
 * How likely an answer must be to be told: the rules' own `atOnce`, and any sum; `any`; the rules' own with a `lead` before the
 * others, or `farAhead`; a `friendly` word, which misleads nobody; why there is no figure. A `sum` is offered only where it is
 * likely at all.
 */
const sure = {
  atOnce: 0.9,
  any: 0.7,
  own: 0.55,
  lead: 0.15,
  farAhead: 0.35,
  friendly: 0.3,
  whyNot: 0.15,
  sum: 0.2,
}

/**
 * Tells the likeliest answer to a message: `own` is what the rules made of it as it was typed. They are asked again in the
 * plainer words that the reader model finds, and what is not sure even then is offered, to be pressed.
 */
export async function heardAnswer(
  turn: Turn,
  own: ChatAnswer,
  read: ReadMessage,
  answerByRules: AnswerByRules,
): Promise<ChatAnswer> {
  // "???" can be put in no other words.
  if (!/[\p{L}\d]/u.test(turn.typed)) return own
  // Nothing else is meant by "hmm" or "I doubt it", and no wording turns euros into dollars.
  if (own.trail.includes('read as explain') || own.trail.at(-1) === 'outOfReach › otherCurrency') return own
  // In other words it would be what came in so far less what went out, as if no bill were still due.
  if (own.kind === ofMoneyLeft) return own
  // "When is the gym due next?" was read to the last word, and would become a list of what it took.
  if (own.kind === 'coming') return own
  // The reader would take the car loan for the mortgage that there is not.
  if (lacksBalance(own) && readMissingLoan(turn.typed, turn.plan) !== null) return own
  const reading = await readWithModel(turn, read)
  const { message } = reading
  const typedAlone = { answer: own, ways: [{ how: 'typed' as const, question: turn.typed }] }
  const [alone] = own.path === 'clarify' ? [] : await weighAnswers(turn, message, [typedAlone])
  if (alone && alone.trust > sure.atOnce) return own

  // Whatever is to be bought, what the ledger has on it is the same.
  const { asking } = reading.heard
  const isDecision = message.meant.reading.ask.is === 'decision'
  const price = isDecision ? amountNamed(asking.text) : plannedSpend(asking.text)?.amount
  if (price) {
    const question = `Can I afford to spend ${formatAmount(price)}?`
    return heardAs(question, await answerByRules(question, []))
  }

  const found = await findAnswers(turn, own, reading, answerByRules)
  const likeliest = await weighAnswers(turn, message, found)
  const [best, next] = likeliest
  const lead = best?.answer === own ? best.trust - (next?.trust ?? 0) : 0
  const leads =
    (lead > sure.lead && best.trust > sure.own) ||
    lead > sure.farAhead ||
    (best?.answer === own && isShortEdit(turn, own))
  // Any two figures make a sum.
  const isSum = best?.ways.every(({ how }) => how === 'sum')
  const least = best?.answer.path === 'smalltalk' ? sure.friendly : isSum ? sure.atOnce : sure.any
  if (best && (best.trust > least || leads) && !isGuess(best, message)) {
    return best.answer === own ? own : heardAs(best.ways[0].question, best.answer)
  }
  return isBetterThanGuesses(turn, own, message, likeliest) ? own : askWhich(turn, own, message, likeliest)
}

/** "Show them" and "top 3" change the last answer, and say no more than the rules have read. */
function isShortEdit({ typed }: Turn, { trail }: ChatAnswer): boolean {
  return trail.at(-1) === 'followUps › edit' && typed.trim().split(/\s+/).length <= 3
}

/** Whether what the rules made of a message is worth more than offers, though it may not be what was asked for. */
function isBetterThanGuesses(turn: Turn, own: ChatAnswer, message: Message, likeliest: readonly Weighed[]) {
  const likely = likeliest[0]?.trust ?? 0
  // Why there is no such figure
  const said = hasFigures(own) ? undefined : likeliest.find(({ answer }) => answer === own)
  if (said && said.trust > sure.whyNot && likely - said.trust < sure.lead) return true
  const isRead = !own.trail.at(-1)?.startsWith('nothingRead')
  if (isRead && likely < sure.whyNot) return true
  return isPlainlyNone(likeliest, own, message) || asksBack(turn, own) || lacksBalance(own)
}

/** Offers what may be meant, and says what stood in the way of an answer. */
function askWhich(turn: Turn, own: ChatAnswer, message: Message, likeliest: readonly Weighed[]): ChatAnswer {
  const [best] = likeliest
  // "If I pay 100 of it, what is left?" is not answered by all that is owed.
  const [others, ofAmount] = [false, true].map((isOfIt) =>
    likeliest.filter(
      ({ ways, trust }) =>
        usesAmount(message.meant.said, ways) === isOfIt &&
        (trust > sure.sum || ways.some(({ how }) => how !== 'sum')),
    ),
  )
  const offers = offersOf([...ofAmount, ...others], message.meant)
  const isLacking = best !== undefined && isGuess(best, message)
  const isRead = own.path !== 'clarify' && !isFromLedger(own)
  if (offers.length === 0 && (isRead || !isLacking)) return own
  if (own.kind === 'refused') return askBack(turn, own, offers)
  // The rules can take any word for a name: "did I get hit with a fee?"
  const [lacked] = message.meant.unknown
  const [missed] = best ? passedOver(message, best.answer).filter((each) => narrows(each, message)) : []
  const text = isLacking ? notInLedger(lacked) : missed ? refuseMismatch(missed) : lacked ? own.text : ''
  return askBack(turn, { ...own, text }, offers)
}

/** "Gas for the party" is not all of it; "gas, lol" is. */
function narrows({ field, said }: ReadingMismatch, { meant }: Message): boolean {
  const [word] = said.split(' ')
  const behind = `\\b(?:${narrowing}) (?:(?:the|my|our|an?|his|her|their) )?${RegExp.escape(word)}\\b`
  return field !== 'words' || new RegExp(behind, 'i').test(meant.said)
}

const narrowing = 'for|with|without|on|in|at|by|from|before|after|during|using'

/** Where the ledger lacks a name that was said, no rule has read what is worked out without it, or what is near it. */
function isGuess({ answer, ways }: Found, { meant }: Message): boolean {
  const said = answer.text.toLowerCase()
  const isTold = (name: string) => said.includes(withoutPlace(name).toLowerCase())
  // A tax refund is no name, and told all the same.
  const lacks = meant.unknown.some((name) => !isTold(name)) && !meant.near.some(isTold)
  return lacks && answer.path !== 'smalltalk' && ways.every(({ how }) => workedOut.has(how))
}

const workedOut: ReadonlySet<Way['how']> = new Set(['plain', 'as read', 'otherwise', 'several'])

/**
 * The models have learned from questions about what is there, and trust no answer that there is none. It still holds where a
 * thing was named and both readings say so.
 */
function isPlainlyNone(found: readonly Found[], own: ChatAnswer, { names }: Message): boolean {
  const { results = [] } = own
  const isNone = results.length > 0 && results.every(({ empty }) => empty)
  const isAsRead = found.some(
    ({ answer, ways }) => answer === own && ways.some(({ how }) => how === 'as read'),
  )
  return isNone && isAsRead && names.length > 0
}

/** Whether an answer is a question back that a word or a press answers, asked of this message and not of one before. */
function asksBack({ last }: Turn, { path, state, text }: ChatAnswer): boolean {
  const pending = state?.pending
  const asksWhich = Boolean(pending?.options?.length) || /Which (?:month|one) did you mean\?$/.test(text)
  return path === 'clarify' && asksWhich && pending !== last?.pending
}

/** Nothing stands for an account that is not there, or has no balance yet. */
function lacksBalance({ path, state, trail }: ChatAnswer): boolean {
  const isUnentered = path === 'decline' && state?.query?.metric === 'balance'
  return isUnentered || trail.at(-1) === 'namedBalances › balanceOfOther'
}

/** Whether a way to an answer takes up an amount of the message. */
function usesAmount(said: string, ways: Found['ways']): boolean {
  const amounts = amountsIn(said)
  return ways.some(({ question }) => amountsIn(question).some((each) => amounts.includes(each)))
}

function heardAs(message: string, answer: ChatAnswer): ChatAnswer {
  return { ...answer, trail: [`heard as "${message}"`, ...answer.trail] }
}
